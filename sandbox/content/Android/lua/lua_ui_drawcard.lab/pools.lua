-- Over the card show: a button for each hero who can still join, with the badges that he wants. The show's timelines
-- call back when the card flies and when it is drawn.
local ask = require("ui/ask")
local city = require("ui/building/city")
local part = require("ui/part")
local player = require("player")
local text = require("ui/text")

local Pools = {cover = {}, choices = {}, close = {}, buttons = {}, heroes = {}}

-- By the number of the button: who he is, and his timeline.
local offers = {{hero = 4500002, timeline = "OnPlayDrawCardNormalPool"}, {hero = 4500016, timeline = "OnPlayDrawCardHighPool"}}
local chosen

local function OnDais(name) return part(LC_DrawCardDirector.Instance:GetParent(), name) end

local function IsHere(hero)
  for _, own in ipairs(player.heroes.heroList) do
    if own.id == hero then return true end
  end
  return false
end

local function BadgesHeld(id)
  for _, item in ipairs(player.items.itemList) do
    if item.itemId == id then return tonumber(item.itemNum) end
  end
  return 0
end

local function Show()
  for i, button in ipairs(Pools.heroes.value) do
    local row, isHere = city.Row("HeroList", offers[i].hero), IsHere(offers[i].hero)
    local badges = city.Goods(row.SyntheticQuantity)[1]
    local held = BadgesHeld(badges.Y)
    part(button, "Label"):Get("Text").Content = text.Of(isHere and 20021019 or 20021010, text.Of(row.HeroName))
    part(button, "Label"):GetTransform().OffsetMin = Vector2(12, isHere and 0 or 50)
    part(button, "Badges"):SetActive(not isHere)
    part(button, "Badges"):Get("Text").Content = text.Of(20021011, held, badges.W)
    button:Get("Button").Interactable = not isHere and held >= badges.W
  end
end

-- The show brings one hero at a time, so both buttons wait.
local function Recruit(index)
  local offer = offers[index]
  ask.From(Pools.buttons.value, "recruithero", {id = offer.hero}, function(_, isOpen)
    local show = LC_DrawCardDirector.Instance
    if not isOpen or not show then return end -- he has left meanwhile, or the show isn't there yet
    chosen = index
    Pools.choices.value:SetActive(false)
    for _, each in ipairs(offers) do OnDais("Hero/" .. each.hero):SetActive(each == offer) end
    show[offer.timeline](show)
  end)
end

-- The show may have gone before the result's screen.
local function Reset()
  if not LC_DrawCardDirector.Instance then return end
  OnDais("Hero"):SetActive(false)
  LC_DrawCardDirector.Instance:OnPlayRobotIdle()
  Pools.choices.value:SetActive(true)
end

-- The show comes a moment after its screen, and behind it is only the sky.
local function Cover() Pools.cover.value:SetActive(not LC_DrawCardDirector.Instance) end

function Pools.GetPoolCardID() return tostring(chosen) end

function Pools.LoadTailGfx() OnDais("Trail"):SetActive(true) end

function Pools.OnClickDrawCard()
  OnDais("Trail"):SetActive(false)
  UI_Manager.Instance:LoadUISystemLua("UI_SYSTEM_NEWDRAWCARD_ITEMSHOW", {hero = offers[chosen].hero, onClose = Reset})
  LC_DrawCardDirector.Instance:OnPlayDrawCardResult()
end

function Pools.OnCreate()
  for i, button in ipairs(Pools.heroes.value) do button:Get("Button").Clicked:Add(function() Recruit(i) end) end
  Pools.close.value:Get("Button").Clicked:Add(function() UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_NEWDRAWCARD") end)
  player.Changed:Add(Show)
  Frame.LateStep:Add(Cover)
  Show()
end

-- The program has hidden the main screen and set up the show.
function Pools.OnClose()
  player.Changed:Remove(Show)
  Frame.LateStep:Remove(Cover)
  LC_SceneManager.Instance:ClearModel()
  UI_Manager.Instance:ShowSystemUI("UI_SYSTEM_MAINCITYUI")
end

return Pools
