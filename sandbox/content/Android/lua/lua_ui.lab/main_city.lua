-- The main screen, in front of the city: who the player is and what he owns.
local player = require("player")
local news = require("ui/activity/news")
local text = require("ui/text")

local MainCity = {
  portrait = {}, initial = {}, name = {}, rank = {}, metal = {}, gas = {}, gems = {},
  news = {}, newsText = {}, bag = {}, settings = {},
}

local function Show()
  MainCity.name.value.Content = player.basic.charname
  MainCity.initial.value.Content = player.basic.charname:match("^[%z\1-\127\194-\244][\128-\191]*") or ""
  MainCity.rank.value.Content =
    text.Of(20002001, tonumber(player.experience.level), text.Number(player.figures.power))
  for counter, amount in pairs({metal = "cash1", gas = "cash2", gems = "cash100"}) do
    local label = MainCity[counter].value:GetTransform():Child("Amount").Owner
    label:Get("Text").Content = text.Number(player.cash[amount])
  end
end

local function Opens(button, id, label)
  text.Label(button, label)
  button:Get("Button").Clicked:Add(function() UI_Manager.Instance:LoadUISystem(id) end)
end

function MainCity.OnCreate()
  Opens(MainCity.bag.value, "UI_SYSTEM_BACKPACK", 20002002)
  Opens(MainCity.settings.value, "UI_SYSTEM_SETTING", 20002003)
  local headline = news[LC_DBManager.m_iLanguageId] or news[3]
  MainCity.news.value:SetActive(headline ~= nil)
  MainCity.newsText.value.Content = headline or ""
  player.Changed:Add(Show)
  Show()
end

function MainCity.OnClose()
  player.Changed:Remove(Show)
end

-- Where things fly that the player gets. Money is asked for by its kind.
local counters = {[1] = MainCity.metal, [2] = MainCity.gas, [100] = MainCity.gems}
function MainCity.GetCashGo(kind) return (counters[kind] or MainCity.bag).value end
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
