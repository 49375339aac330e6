-- The buttons below the selected building or statue.
local ask = require("ui/ask")
local city = require("ui/building/city")
local keepInView = require("ui/keep_in_view")
local orders = require("ui/building/orders")
local player = require("player")
local text = require("ui/text")

local Ring = {background = {}, grid = {}}

local ROAD, HERO_HALL, EQUIPMENT_FACTORY = 1200000, 1350000, 1290000
local BUTTON_WIDTH = 180
local ActionType = Protocol.ActionType

-- The button for each action that a building may offer. Actions without one are not part of this game.
local buttons = {
  [ActionType.AT_BUILD_EMPTY] = "Info", -- offered by all that is built
  [ActionType.AT_BUILD_LEVELUP] = "Upgrade",
  [ActionType.AT_BUILD_ACTIVATE] = "Activate",
  [ActionType.AT_PRODUCTION_UNIT] = "Train",
  [ActionType.AT_PRODUCTION_PITFALL] = "Trap",
  [ActionType.AT_PRODUCTION_STATUE] = "Statue",
  [ActionType.AT_PRODUCTION_LEAGUE_BOX] = "LeagueBox",
  [ActionType.AT_PRODUCTION_COLLECT_RESOURCE] = "Collect",
  [ActionType.AT_PRODUCTION_HOSPITAL] = "Heal",
  [ActionType.AT_PRODUCTION_CITYINFO] = "CityInfo",
  [ActionType.AT_WORLDMAP_SPY] = "Radar",
  [ActionType.AT_RESEARCH_START] = "Research",
  [ActionType.AT_MISC_BUILD_DESTROY] = "Destroy",
  [ActionType.AT_MISC_SPEEDUP_CASH] = "SpeedUp",
  [ActionType.AT_MISC_DAILY_AWARD] = "DailyAward",
  [ActionType.AT_MISC_SUPPLY] = "Supply",
  [ActionType.AT_MISC_PUSH_MAP] = "PushMap",
}

local function Opens(id)
  return function(building) UI_Manager.Instance:LoadUISystemLua(id, {building and building.BuildingID}) end
end
local function Request(id, action, ...) city.Scene():RequestStartActionOnBuildingSlot(id, action, ask.OnAnswer, {...}) end

-- Each gets the building, or nil for a statue.
local actions = {
  Info = Opens("UI_SYSTEM_BUILDING_INFO"), Activate = Opens("UI_SYSTEM_ACTIVE_TIP"), Statue = Opens("UI_SYSTEM_STATUE"),
  SpeedUp = Opens("UI_SYSTEM_BUILDING_SPEEDUP"), CityInfo = Opens("UI_SYSTEM_PLAYERINFO"), Radar = Opens("UI_SYSTEM_RADAR"),
  LeagueBox = Opens("UI_SYSTEM_LEAGUE_TREASURE_BOX"),
  DailyAward = Opens("UI_SYSTEM_WALFARE"), Supply = Opens("UISYSTEM_SUPPLY_MAIN"), PushMap = Opens("UI_SYSTEM_PUSHMAP_MAIN"),
  Upgrade = orders.Upgrade, Train = orders.Train, Heal = orders.Heal, Trap = orders.Trap, Research = orders.Research,
  EquipFactory = orders.EquipFactory,
}

function actions.DrawCard() LC_SceneManager.Instance:LoadDrawCard() end
function actions.Collect(building) building:OnButtonCollectResource() end

function actions.Destroy(building)
  local id, name = building.BuildingID, text.Of(building.pro_BuildingConfig.Name)
  local function Destroy() Request(id, ActionType.AT_MISC_BUILD_DESTROY) end
  UI_TipManager.Instance:ShowCommonTips(text.Of(20003056, name), Destroy, nil, {})
end

local isPickedUp

-- What is picked up stays selected, and so does a statue until the player has confirmed that it goes.
local function Press(name, building)
  local scene = city.Scene()
  local selected = scene.CurSelectCityObject
  isPickedUp = name == "Move" or name == "Row"
  if name == "Move" then return scene:StartDraging(selected) end
  if name == "Row" then return scene:SelectColumnRoad(building.BuildingID) end
  if name == "Destroy" and not building then return UT_Helper.ShowRecoverStatuePanel(selected.Data.actionID) end
  scene.CurSelectCityObject = nil
  actions[name](building)
end

local function Offered(selected, building)
  local offered = {Move = not building or building.pro_BuildingConfig.CanMove == 1}
  for _, action in ipairs(selected:GetValidActionTypeList()) do offered[buttons[action] or "None"] = true end
  offered.DailyAward = offered.DailyAward and player.gift.dailyLoginId ~= 0
  offered.Supply = offered.Supply and player.supplies.freeTimes ~= 0
  offered.Heal = offered.Heal and #player.wounded.units > 0
  local type = building and building.BuildingLevel > 0 and building.BuildingTypeID
  offered.Destroy = offered.Destroy or not building
  offered.Row, offered.DrawCard, offered.EquipFactory = type == ROAD, type == HERO_HALL, type == EQUIPMENT_FACTORY
  return offered
end

function Ring.OnCreate(root)
  local scene = city.Scene()
  local selected = scene.CurSelectCityObject
  local building = scene.SelectBuildingID ~= 0 and selected or nil
  local byName = {}
  for _, button in ipairs(Ring.grid.value:GetAllBelow("Button", true)) do
    local name = button.Owner.Name:match("^Btn_Action_(.+)")
    byName[name] = button.Owner
    button.Clicked:Add(function() Press(name, building) end)
  end
  -- A job that begins or ends changes what is offered.
  function Ring.Show()
    if IsNil(selected) then return end -- the game is about to begin anew
    local offered, count = Offered(selected, building), 0
    for name, button in pairs(byName) do
      button:SetActive(offered[name] or false)
      if offered[name] then count = count + 1 end
    end
    Ring.background.value.Owner:SetActive(count > 0)
    Ring.background.value.SizeDelta = Vector2(count * BUTTON_WIDTH + 24, Ring.background.value.SizeDelta.y)
  end
  -- The back key closes the ring alone, but the object's mark has to go, too.
  function Ring.Deselect()
    if not isPickedUp and not IsNil(scene) and scene.CurSelectCityObject == selected then scene.CurSelectCityObject = nil end
  end
  Ring.Show()
  Frame.Step:Add(Ring.Show)
  Ring.keepInView = keepInView(root:GetTransform(), Ring.background.value)
  Frame.LateStep:Add(Ring.keepInView)
end

-- Once the ring stands at its building.
function Ring.UpdatePos() Ring.keepInView() end

function Ring.OnClose()
  Frame.Step:Remove(Ring.Show)
  Frame.LateStep:Remove(Ring.keepInView)
  Ring.Deselect()
end

return Ring
