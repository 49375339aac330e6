-- What can be built: first what the player may have more of.
local city = require("ui/building/city")
local part = require("ui/part")
local text = require("ui/text")
local window = require("ui/window")

local BuildList = {mask = {}, close = {}, content = {}, card = {}}

local ID = "UI_SYSTEM_FREE_STYLE_BUILD"
local CARD = "UIComponent_FreedomBuild|"
local FIRST_TYPE, LAST_TYPE, TYPE_STEP = 1010000, 1990000, 10000 -- all that the table may hold

local function Choose(offer)
  local obstacle = offer.isFull and text.Of(20003057) or city.Obstacle(offer.row.ID, 0)
  if obstacle then return city.Tell(obstacle) end
  UI_Manager.Instance:UnLoadUISystem(ID)
  local scene = city.Scene()
  scene.CurSelectCityObject = nil
  scene:BuildNewBuilding(offer.row.ID)
end

local function Offers()
  local offers = {}
  for type = FIRST_TYPE, LAST_TYPE, TYPE_STEP do
    local row = city.Row("BuildingConfig", type)
    if row and row.TagType > 0 then
      local count, most = city.Count(type), city.MostOf(type)
      offers[#offers + 1] = {row = row, count = count, most = most, isFull = count >= most}
    end
  end
  table.sort(offers, function(a, b)
    if a.isFull ~= b.isFull then return b.isFull end
    return a.row.ID < b.row.ID
  end)
  return offers
end

local function AddCard(offer)
  local row = offer.row
  local card = SceneObject.Copy(BuildList.card.value, BuildList.content.value)
  card.Name = CARD .. row.ID
  card:SetActive(true)
  card:Get("CanvasGroup").Alpha = offer.isFull and 0.45 or 1
  part(card, "Icon"):Get("Image").Sprite = city.Icon(row.IconName)
  part(card, "Name"):Get("Text").Content = text.Of(row.Name)
  part(card, "Count"):Get("Text").Content = offer.count .. " / " .. offer.most
  part(card, "Price"):Get("Text").Content = city.PriceText(city.Row("BuildingLevelUp", row.ID).AssetsRequire)
  part(card, "BtnSelf"):Get("Button").Clicked:Add(function() Choose(offer) end)
end

function BuildList.OnCreate()
  window(BuildList, ID)
  for _, offer in ipairs(Offers()) do AddCard(offer) end
end

-- For guides, which hold the list at its top.
function BuildList.JumpToPageWithTargetID(type)
  local card = BuildList.content.value:Child(CARD .. type)
  if card then card:SetSiblingIndex(0) end
end

return BuildList
