-- The main screen, in front of the city and the world: who the player is, what he owns, and the way to all other screens.
local player = require("player")
local gate = require("ui/battle/gate")
local news = require("ui/activity/news")
local city = require("ui/building/city")
local ends = require("ui/ends")
local missionButton = require("ui/beginnermission/button")
local part = require("ui/part")
local portrait = require("ui/portrait")
local text = require("ui/text")
local worldBar = require("ui/world_bar")

local MainCity = {
  player = {}, portrait = {}, picture = {}, frame = {}, name = {}, rank = {}, metal = {}, gas = {}, gems = {},
  news = {}, newsStrip = {}, newsText = {}, build = {},
  troops = {}, bag = {}, letters = {}, allies = {}, ranking = {}, world = {}, settings = {},
  campaign = {}, missions = {},
  map = {}, home = {}, abroad = {}, marches = {},
}

local screens = {
  player = "UI_SYSTEM_PLAYERINFO", portrait = "UI_SYSTEM_PLAYERINFO", build = "UI_SYSTEM_FREE_STYLE_BUILD",
  troops = "UI_SYSTEM_UNITS", letters = "UI_SYSTEM_LETTERS",
  bag = "UI_SYSTEM_BACKPACK", allies = "UI_SYSTEM_LEAGUE_HELP", ranking = "UI_SYSTEM_RANKING", settings = "UI_SYSTEM_SETTING",
  campaign = "UI_SYSTEM_PUSHMAP_MAIN", missions = "UI_SYSTEM_BEGINNER_MISSION",
}
local watch, reminders, allianceReminder
local counters = {metal = {1, "cash1"}, gas = {2, "cash2"}, gems = {100, "cash100"}}
local counted = {}

-- From what there was before; what flies in is waited for.
local function CountUp(counter, amount)
  if amount == counted[counter] then return end
  MainCity[counter].value:Get("UI_IncreaseAssetAnimation"):SetData(amount, counted[counter] or amount, 0, false)
  counted[counter] = amount
end

-- What a reminder calls with its number.
local function Badge(button)
  return function(_, _, number)
    part(button.value, "Badge"):SetActive(number > 0)
    part(button.value, "Badge/Number"):Get("Text").Content = tostring(number)
  end
end

local function Remind()
  local manager, notify, logic = LC_HotRemindManager.Instance, HotRemindDefine.NotifyType, HotRemindDefine.RemindLogicType
  local number = HotRemindDefine.RemindLogicStandard.RTT_NUM_TIPS
  reminders = {
    manager:RegistRemind(notify.RT_MAIL, logic.RLT_NEW_MAIL, number, true, nil, Badge(MainCity.letters), {}),
    manager:RegistRemind(notify.RT_BUILDING, logic.RLT_CAN_BUILD_BUILDING, number, true, nil, Badge(MainCity.build), {}),
  }
  local group = manager:GetEmptyGroupData()
  group:AddData(logic.RLT_LEAGUE_HELP, number, {})
  group:AddData(logic.RLT_LEAGUE_GIFT, number, {})
  allianceReminder = manager:RegisterRemindGroup(group, true, nil, Badge(MainCity.allies))
end

local function Show()
  portrait(player.basic, MainCity.picture.value, MainCity.frame.value)
  MainCity.name.value.Content = player.basic.charname
  MainCity.rank.value.Content =
    text.Of(20002001, tonumber(player.experience.level), text.Number(player.figures.power))
  for counter, cash in pairs(counters) do CountUp(counter, player.cash[cash[2]]) end
end

-- The next level of the main base that the player can't pay yet, and its price. One that is being built is paid.
local function NextGoal(kind, owned)
  local goal, price = tonumber(player.experience.level), 0
  if city.JobIn(city.Scene():GetBuildingBaseByType(city.MAIN_BASE)[1].BuildingID) then goal = goal + 1 end
  for level = goal, math.huge do
    local row = city.Row("BuildingLevelUp", city.MAIN_BASE + level)
    local amount = row and tonumber(row.AssetsRequire:match("1 " .. kind .. " 0 (%d+)"))
    if not amount or price > owned then return goal, price end
    goal, price = level + 1, amount
  end
end

-- Supplies that bring what is lacking.
local function GetMore(kind, cash)
  local id = "UI_SYSTEM_QUICK_USE_ITEM"
  local level, price = NextGoal(kind, tonumber(player.cash[cash]))
  UI_GlobalParameters.SetGlobalParameter("QuickUseItemType", kind)
  UI_GlobalParameters.SetGlobalParameter("QuickUseItemTargetCount", price + 0ULL)
  UI_Manager.Instance:LoadUISystem(id)
  local lack = part(UI_Manager.Instance:GetUISystem(id), "Panel/Amounts")
  part(lack, "Goal"):Get("Text").Content = text.Of(20002098, text.Of(20000004), level)
  local function ShowLack()
    if IsNil(lack) then return player.Changed:Remove(ShowLack) end
    lack:SetActive(tonumber(player.cash[cash]) < price)
  end
  player.Changed:Add(ShowLack)
  ShowLack()
end

function MainCity.RefreshMissionBtn() missionButton(MainCity.missions.value) end
MainCity.RefreshTaskUI = MainCity.RefreshMissionBtn

function MainCity.OnCreate(root)
  -- From now on Frame.Step is raised for all scripts, also while this screen is hidden.
  root:Get("LC_LuaComponent"):AddLuaLooper(UI_Manager.Instance.Owner)
  watch = function() gate.Watch(root:GetTransform()) end
  Frame.Step:Add(watch)
  worldBar.Bind(MainCity)
  Frame.Step:Add(worldBar.Step)
  Frame.Step:Add(ends)
  for _, name in ipairs({"metal", "gas"}) do
    part(MainCity[name].value, "More"):Get("Button").Clicked:Add(function() GetMore(unpack(counters[name])) end)
  end
  for name, id in pairs(screens) do
    MainCity[name].value:Get("Button").Clicked:Add(function() UI_Manager.Instance:LoadUISystem(id) end)
  end
  local headline = news[GameMain.Instance.m_LanguageId] or news[3]
  MainCity.newsStrip.value:SetActive(headline ~= nil) -- it goes by itself after a while
  MainCity.newsText.value.Content = headline or ""
  player.Changed:Add(Show)
  counted = {}
  Show()
  Remind()
  MainCity.RefreshMissionBtn()
  LC_SceneManager.Instance:AddSceneChangeNotify(MainCity.RefreshMissionBtn)
  -- The program counts before it knows the player. One who comes a second time is spared the first tutorial.
  local tutorials = LC_BeginnerTutorialManager.Instance
  tutorials.EnterGameCount = tutorials.EnterGameCount + 1
end

function MainCity.OnClose()
  Frame.Step:Remove(watch)
  Frame.Step:Remove(worldBar.Step)
  Frame.Step:Remove(ends)
  player.Changed:Remove(Show)
  LC_SceneManager.Instance:RemoveSceneChangeNotify(MainCity.RefreshMissionBtn)
  for _, id in ipairs(reminders) do LC_HotRemindManager.Instance:UnregistRemind(id) end
  LC_HotRemindManager.Instance:UnregisterRemindGroup(allianceReminder)
end

function MainCity.ShowGoBackServer() worldBar.ShowServer(true) end
function MainCity.HideGoBackServer() worldBar.ShowServer(false) end

-- Off while the player holds a building.
function MainCity.SetBuildBtnState(isOn)
  MainCity.build.value:Get("Button").Interactable = isOn
end

-- Where things fly that the player gets. Money is asked for by its kind.
local places = {[1] = MainCity.metal, [2] = MainCity.gas, [100] = MainCity.gems}
function MainCity.GetCashGo(kind) return (places[kind] or MainCity.bag).value end
function MainCity.GetBagGo() return MainCity.bag.value end
function MainCity.GetExpGo() return MainCity.portrait.value end
function MainCity.GetRoleGo() return MainCity.portrait.value end
MainCity.GetCashComp = MainCity.GetCashGo
for _, what in ipairs({"Cash", "Bag", "Exp", "Role"}) do
  MainCity["Get" .. what .. "Pos"] = function(kind)
    return MainCity["Get" .. what .. "Go"](kind):GetTransform().Position
  end
end

return MainCity
