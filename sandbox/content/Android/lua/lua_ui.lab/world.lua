-- What the screens of the world map have in common: the way there, tiles, and orders for marches.
local ask = require("ui/ask")
local city = require("ui/building/city")
local player = require("player")
local text = require("ui/text")

local SceneType, ActionType = LC_SceneManager.SceneType, Protocol.ActionType

local world = {
  STATION = ActionType.AT_WORLDMAP_BESTATIONED, ATTACK = ActionType.AT_WORLDMAP_ATTCK,
  GATHER = ActionType.AT_WORLDMAP_COLLECT, GARRISON = ActionType.AT_WORLDMAP_GARRISON,
  TRANSPORT = ActionType.AT_WORLDMAP_TRANSPORT, EXPLORE = ActionType.AT_WORLDMAP_EXPLORE,
  SPY = ActionType.AT_WORLDMAP_SPY, SPEED_UP = ActionType.AT_MISC_SPEEDUP_ITEM, RECALL = ActionType.AT_MISC_RECALL,
}

local MOST_METAL = 2000 -- that a transport takes
local ATTACKS = {25, 26, 28, 27} -- the attributes of tanks, infantry, mechas and aircraft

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

-- Without a tile it begins at the player's city, or at what a mission wants: world.goal, until the world is shown.
function world.Show(tile)
  if world.IsShown() then return LC_Helper.GoToPos(tile or player.basic.location) end
  local map = LC_WorldManager.Instance
  if not map:IsInMyServer() then map:GoToMySever() end -- he has chosen another one before he had a name
  BehindClouds(function(scenes) scenes:ShowScene(SceneType.ST_WORLD, tile or world.goal or 0) end)
end

function world.ShowCity()
  if not LC_WorldManager.Instance:IsInMyServer() then LC_Helper.GoToPos(player.basic.location) end
  BehindClouds(function(scenes) scenes:ShowScene(SceneType.ST_MAIN_CITY) end)
end

-- For when a tapped entry's window closes: the tap has hidden its title and framed its tiles.
function world.Deselect()
  world.Scene():HideWorldTileGrid()
  UI_Helper.OnMapActionClose(world.Scene().SelectWorldEntryID)
end

function world.XY(tile)
  local place = LC_Helper.ComputeWorldTile2DPos(tonumber(tile))
  return place.x, place.z
end

function world.TileText(tile) return text.Of(20017030, world.XY(tile)) end

-- Gives a function that tells whether an entry has moved or changed hands since then. Without one (0) it tells
-- whether the tile has been taken or cleared. At a shared mine allies may come and go.
function world.Watch(entry, tile)
  local function Present()
    local manager = LC_WorldManager.Instance
    if tonumber(entry) == 0 then return manager:CheckTileIsToken(tile, 1, 1, false, true) end
    local data = manager:GetWorldEntryData(entry + 0ULL)
    local info = data and data.m_kSimpleDataInfo
    if not info then return end
    local holder, view = info.uid, data.m_kVisibleData
    if view and view:Get("LC_WorldEntry_MultiMine") and GameMain.Instance.m_kAS_League:IsMyFriend(holder) then
      holder = world.MarchAt(data.m_ullID) or 0 -- the player's own troops, if any
    end
    return info.tileId .. " " .. tostring(holder + 0ULL)
  end
  local before = Present()
  return function() return Present() ~= before end
end

-- ---- Marches

-- Those of a team that are at home.
local function AtHome(team)
  local units = {}
  for _, wanted in ipairs(team.unitList.units) do
    for _, held in ipairs(player.units.units) do
      if held.unitid == wanted.unitid then
        local unit = Protocol.ST_Unit_PB.New()
        unit.unitid, unit.unitnum = held.unitid, math.min(tonumber(wanted.unitnum), tonumber(held.unitnum))
        units[#units + 1] = unit
      end
    end
  end
  return units
end

-- In so many lines at most, where that is given.
function world.UnitsText(units, most)
  local lines = {}
  for i, unit in ipairs(units) do
    if i == most and #units > most then
      lines[i] = text.Of(20003079, #units - i + 1)
      break
    end
    lines[i] = text.Number(unit.unitnum) .. " × " .. text.Of(city.Row("UnitConfig", unit.unitid).Name)
  end
  return table.concat(lines, "\n")
end

-- Of the first kind. A march without troops has a tank's.
function world.UnitsIcon(units)
  local first = units[1] and city.Row("UnitConfig", units[1].unitid)
  return first and first.IconName or "icon_unit_tank_1"
end

-- As the server counts it.
local function PowerOf(units)
  local power = 0
  for _, unit in ipairs(units) do
    local row, strength = city.Row("UnitConfig", unit.unitid), 10000
    for _, attribute in ipairs(player.attributes.list) do
      if attribute.type == ATTACKS[row.UnitPosType] then strength = strength + attribute.value end
    end
    power = power + tonumber(unit.unitnum) * row.Power * strength / 10000
  end
  return math.floor(power)
end

local function Send(action, tile, units)
  local troop = Protocol.ST_UnitAsset_PB.New()
  troop.units = units
  LC_Scene_World.RequestStartActionOnWorldTile(tonumber(tile), action, troop, ask.OnAnswer)
end

local function SendMetal(tile, hasChanged)
  local most = math.min(MOST_METAL, tonumber(player.cash.cash1))
  if most == 0 then return city.Tell(text.Of(20003041, UI_Helper.GetCashName(1))) end
  city.Order {{
    title = text.Of(20003016), icon = "icon_cash_1", words = text.Of(20017050), price = "1 1 0 1", most = most,
    count = math.min(500, most), go = 20003016,
    start = function(count) ask.Server("actionstart", {actiontype = world.TRANSPORT, endid = tonumber(tile), metal = count}) end,
    isOutdated = hasChanged,
  }}
end

-- The player chooses one of his teams, unless nobody has to go; for an attack the strongest is offered first. The
-- button has the text of that id, and below the team's power may stand a hint.
function world.March(action, tile, button, hint)
  if action == world.SPY then return Send(action, tile, {}) end
  local hasChanged = world.Watch(world.Scene().SelectWorldEntryID, tile)
  if action == world.TRANSPORT then return SendMetal(tile, hasChanged) end
  local offers, most = {}, 0
  for _, team in ipairs(player.teams.confList) do
    local units = AtHome(team)
    if #units > 0 then
      local power = PowerOf(units)
      offers[#offers + 1] = {
        title = text.Of(20002066, team.confid), icon = world.UnitsIcon(units), go = button,
        words = world.UnitsText(units, hint and 4 or 5) .. "\n\n" .. text.Of(20003078, text.Number(power)) ..
          (hint and "\n" .. text.Of(hint) or ""),
        start = function() Send(action, tile, units) end, isOutdated = hasChanged,
      }
      if action == world.ATTACK and power > most then offers.first, most = #offers, power end
    end
  end
  if #offers == 0 then return city.Tell(text.Of(#player.units.units > 0 and 20017037 or 20017031)) end
  city.Order(offers)
end

function world.Command(action, march) ask.Server("actioncommand", {actiontype = action, actionid = tonumber(march)}) end

-- Whether it stays where it is until it is recalled.
function world.HasSettled(march)
  return (march:GetActionType() == world.STATION or march:GetActionType() == world.GARRISON) and march:GetActionStage() == 2
end

-- The id of the player's march that stays at an entry, or nil.
function world.MarchAt(entry)
  for _, march in ipairs(LC_GlobalActionManager.Instance:GetAllMyActionList()) do
    if march:GetWorldEntryID() == entry and march:GetActionStage() == 2 then return march:GetActionID() end
  end
end

return world
