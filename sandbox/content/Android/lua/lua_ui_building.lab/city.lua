-- What the screens of the city have in common: the scene, the tables, and whether the player can afford something.
local pb = require("messages")
local player = require("player")
local text = require("ui/text")

local city = {MAIN_BASE = 1010000}

local BUILDERS = 2
local ActionType = Protocol.ActionType
local BUILD, UPGRADE, MINING = ActionType.AT_BUILD_EMPTY, ActionType.AT_BUILD_LEVELUP, ActionType.AT_PRODUCTION_RESOURCE

function city.Scene() return LC_SceneManager.Instance:GetMainCity() end
function city.Row(name, id) return LC_DBManager.Instance:GetEntryPtr("CF_" .. name, tonumber(id)) end
function city.Icon(name) return UI_SpriteManager.Instance:LoadAtlasSprite("CommonAtlas", name) end
function city.Tell(words) UI_TipManager.Instance:RegisterTipTask(words) end
-- Asks before something starts. ui/building/order.lua tells what an offer is.
function city.Order(offers) UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_ORDER", offers) end

-- ---- Buildings and jobs

function city.Building(id)
  for _, building in ipairs(player.buildings.buildings) do
    if building.buildingID == id then return building end
  end
end

-- How many the player has of a type, and the level of the highest.
function city.Count(type)
  local count, highest = 0, 0
  for _, building in ipairs(player.buildings.buildings) do
    if building.buildingtype == type then
      count, highest = count + 1, math.max(highest, tonumber(building.buildinglevel))
    end
  end
  return count, highest
end

function city.MostOf(type)
  local _, level = city.Count(city.MAIN_BASE)
  return tonumber(city.Row("Unlock", level + 1).MaxCount:match("3 " .. type .. " 0 (%d+)")) or 1
end

-- The first job in a building that ends by itself.
function city.JobIn(id)
  for _, job in ipairs(player.jobs.actionList) do
    if job.buildingID == id and job.actiontype ~= MINING then return job end
  end
end

-- ---- Prices

-- The tables' "1 2 0 50|2 5210001 0 1": kind, id, level and amount of each.
function city.Goods(cell, times)
  local goods = {}
  for kind, id, level, amount in cell:gmatch("(%d+) (%d+) (%d+) (%d+)") do
    goods[#goods + 1] = {X = tonumber(kind), Y = tonumber(id), Z = tonumber(level), W = amount * (times or 1)}
  end
  return goods
end

-- Each currency of a price, with all that is needed of it.
local function Sums(cell, times)
  local sums, byKind = {}, {}
  for _, good in ipairs(city.Goods(cell, times)) do
    if not byKind[good.Y] then
      byKind[good.Y] = {kind = good.Y, amount = 0}
      sums[#sums + 1] = byKind[good.Y]
    end
    byKind[good.Y].amount = byKind[good.Y].amount + good.W
  end
  return sums
end

function city.PriceText(cell, times)
  local words = {}
  for i, sum in ipairs(Sums(cell, times)) do words[i] = text.Number(sum.amount) .. " " .. UI_Helper.GetCashName(sum.kind) end
  return table.concat(words, " · ")
end

-- Why the player can't pay that so many times, or nil.
function city.Lack(cell, times)
  for _, sum in ipairs(Sums(cell, times)) do
    if tonumber(player.cash["cash" .. sum.kind]) < sum.amount then return text.Of(20003041, UI_Helper.GetCashName(sum.kind)) end
  end
end

-- What an answer has given, for requests that don't tell it beforehand.
function city.ShowGift(answer, isOnMainScreen)
  local gift = pb.decode("Protocol.ST_Vector4IntList_PB", answer:GetBytes("gift")).reward
  UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_ANIMATOR_ITEM", BuildGetItemTable(gift, isOnMainScreen))
end

-- Which building of a condition's is too low, or nil.
function city.Need(condition)
  for _, needed in ipairs(city.Goods(condition)) do
    if select(2, city.Count(needed.Y)) < needed.Z then
      return text.Of(20003042, text.Of(city.Row("BuildingConfig", needed.Y).Name), needed.Z)
    end
  end
end

-- Why no building of a type can leave that level now, or nil.
function city.Obstacle(type, level)
  local row = city.Row("BuildingLevelUp", type + level)
  local need = city.Need(row.LevelUpCondition)
  if need then return need end
  local busy = 0
  for _, job in ipairs(player.jobs.actionList) do
    if job.actiontype == BUILD or job.actiontype == UPGRADE then busy = busy + 1 end
  end
  if busy >= BUILDERS and row.RequestTime > 0 then return text.Of(11000053) end
  return city.Lack(row.AssetsRequire)
end

return city
