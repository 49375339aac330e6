-- The tables that a replayed battle makes of its figures, for the screens. A side's units are armour, infantry,
-- planes and tanks.

-- Gives the arguments one by one, or so many as a list.
local function Reader(...)
  local values, at = {...}, 0
  return function(count)
    at = at + (count or 1)
    return count and {unpack(values, at - count + 1, at)} or values[at]
  end
end

function lua_UT_Helper.CreateECSBattleInitData(_, battleType, isStage, _, rounds, ...)
  local Next = Reader(...)
  local start = {battleType = battleType, isStage = isStage, rounds = rounds, round = 0}
  for side = 1, 2 do
    local _, power, units = Next(), Next(), Next(8) -- each count is followed by its level
    start[side] = {percent = 100, power = power, units = {units[1], units[3], units[5], units[7]}, heroes = Next(3)}
  end
  start.wall = Next()
  return start
end

-- Without the percentages the battle begins anew.
function lua_UT_Helper.CreateECSBattleRoundData(round, ...)
  local Next = Reader(...)
  local figures = {round = round, isStart = select("#", ...) == 11}
  for side = 1, 2 do
    figures[side] = {percent = figures.isStart and 100 or Next(), power = Next(), units = Next(4)}
  end
  figures.wall = Next()
  return figures
end

function lua_UT_Helper.CreateECSBattlePvPResultData(isAtkWin, atkLoss, defLoss)
  return {isAtkWin = isAtkWin, losses = {atkLoss, defLoss}}
end

function lua_UT_Helper.CreateItemData(kind, id, level, count) return {X = kind, Y = id, Z = level, W = count} end

function lua_UT_Helper.CreateECSBattlePvEResultData(stage, isWin, stars, _, _, _, ...)
  return {stage = stage, isWin = isWin, stars = stars, rewards = {...}}
end
