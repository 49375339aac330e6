-- The screen of the classic replay: it lines up the two armies of a letter's fight.
local panels = require("ui/battle/panels")
local pb = require("messages")
local replay = require("ui/battle/replay")
local text = require("ui/text")

local Armies = panels {names = {}, leave = {}}
local isLinedUp

function GetBattleReplayLuaTable(bytes)
  return pb.decode("Protocol.ST_MailData_PB", bytes)
end

function Armies:Start()
  isLinedUp = false
  Armies.leave.value:Get("Button").Clicked:Add(function()
    LC_BattleManager.Instance:Exit()
    if replay.BackToLetter then replay.BackToLetter() end -- the console leads here, too
  end)
end

-- The letter may still be on its way from the server.
function Armies:Update()
  local isShown = LC_SceneManager.Instance:GetCurrentShowSceneType() == LC_SceneManager.SceneType.ST_FIGHT_REPLAY
  if isShown and not isLinedUp then LC_BattleManager.Instance:OnCreateUI() end
end

function Armies.OnShow(letter)
  local report = letter.battleReport
  if not report then return end
  isLinedUp = true
  -- The left side is blue, and so the player's, or his ally's.
  local left, right = report.atkInfo[1], report.defInfo[1]
  if replay.IsFriend(right.commanderReport) then left, right = right, left end
  for _, side in ipairs {left, right} do
    local units = {}
    for i, unit in ipairs(side.unitListReport) do units[i] = {unitid = unit.unitID, unitnum = unit.join} end
    LC_BattleManager.Instance:CreateReinForceGroup(side == right, {units = units})
  end
  Armies.names.value.Content = text.Of(20019009, replay.NameIn(letter, left.commanderReport),
    replay.NameIn(letter, right.commanderReport))
end

return Armies
