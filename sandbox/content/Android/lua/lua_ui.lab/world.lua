-- What the screens of the world map have in common: the way there, tiles, and orders for marches.
local city = require("ui/building/city")
local player = require("player")
local text = require("ui/text")

local world = {STATION = 401, ATTACK = 402, TRANSPORT = 409, SPY = 462, SPEED_UP = 1004, RECALL = 1005}

local SceneType = LC_SceneManager.SceneType
-- Every march takes these, or as many of them as are at home.
local TROOP = {[3101001] = 10, [3102001] = 30, [3103001] = 6, [3104001] = 2}

function world.Scene() return LC_SceneManager.Instance:GetWorldScene() end
function world.IsShown() return LC_SceneManager.Instance:GetCurrentShowSceneType() == SceneType.ST_WORLD end

-- Not on a battle's field, and not between two scenes.
function world.IsCityOrWorldShown()
  return world.IsShown() or LC_SceneManager.Instance:GetCurrentShowSceneType() == SceneType.ST_MAIN_CITY
end

-- Clouds gather, and when they part the player is elsewhere. A late answer may have begun a battle meanwhile.
local function BehindClouds(switch)
  local clouds = UT_AnimaManager.Instance
  clouds:ShowCurtain(true, function()
    if world.IsCityOrWorldShown() then switch(LC_SceneManager.Instance) end
    clouds:ShowCurtain(false, nil, nil)
  end, nil)
end

-- Without a tile it begins at the player's city.
function world.Show(tile)
  if world.IsShown() then return LC_Helper.GoToPos(tile or player.basic.location) end
  BehindClouds(function(scenes) scenes:ShowScene(SceneType.ST_WORLD, tile or 0) end)
end

function world.ShowCity()
  if not LC_WorldManager.Instance:IsInMyServer() then LC_Helper.GoToPos(player.basic.location) end
  BehindClouds(function(scenes) scenes:ShowScene(SceneType.ST_MAIN_CITY) end)
end

function world.XY(tile)
  local place = LC_Helper.ComputeWorldTile2DPos(tonumber(tile))
  return place.x, place.z
end

function world.TileText(tile) return text.Of(20017030, world.XY(tile)) end

-- ---- Marches

local function Troop()
  local units = {}
  for _, held in ipairs(player.units.units) do
    if TROOP[held.unitid] then
      local unit = Protocol.ST_Unit_PB.New()
      unit.unitid, unit.unitnum = held.unitid, math.min(TROOP[held.unitid], tonumber(held.unitnum))
      units[#units + 1] = unit
    end
  end
  return units
end

function world.March(action, tile)
  local troop = Protocol.ST_UnitAsset_PB.New()
  if action ~= world.SPY and action ~= world.TRANSPORT then
    troop.units = Troop()
    if #troop.units == 0 then return city.Tell(text.Of(20017031)) end
  end
  LC_Scene_World.RequestStartActionOnWorldTile(tonumber(tile), action, troop)
end

function world.Command(action, march) city.Ask("actioncommand", {actiontype = action, actionid = tonumber(march)}) end

-- The id of the player's march that stays at an entry, or nil.
function world.MarchAt(entry)
  for _, march in ipairs(LC_GlobalActionManager.Instance:GetAllMyActionList()) do
    if march:GetWorldEntryID() == entry and march:GetActionStage() == 2 then return march:GetActionID() end
  end
end

return world
