-- Asks before something starts: what it brings, what it costs, and how many it shall be. The data is a list of offers
-- to choose from; its `first` may be the number of the one to begin with. Each has
--   title, icon, words   what it is
--   price                of one piece, a cell of the tables; without it the offer is free
--   most, count          how many there may be, and how many it begins with; without them it is a single thing
--   go, start(count)     the button's text, and what it does
--   condition            the buildings that it needs, a cell of the tables; one that is too low shows below the words
--   obstacle()           why else it can't be started now, or nil
--   isOutdated()         whether its price or its target has changed since; then the window closes
local city = require("ui/building/city")
local text = require("ui/text")
local window = require("ui/window")

local Order = {
  mask = {}, close = {}, title = {}, icon = {}, words = {}, pages = {}, page = {}, previous = {}, next = {},
  chooser = {}, price = {}, go = {}, goLabel = {},
}
local ID = "UI_SYSTEM_ORDER"
local HEIGHT, ROW = 760, 108 -- of the window without choices, and of each row of them
local offers, chosen

local function Offer() return offers[chosen] end
local function Count() return Offer().most and Order.chooser.value:GetCurValue() or 1 end

-- Who presses Go agrees to what is shown, not to a number that he has just typed.
local function ShowPrice()
  TapMeaning.Set(Order.go.value, "offer " .. chosen .. ", " .. Count() .. " times")
  Order.price.value.Content = Offer().price and text.Of(20003045, city.PriceText(Offer().price, Count())) or ""
end

local function ShowNeed()
  local need = Offer().condition and city.Need(Offer().condition)
  Order.words.value.Content = Offer().words .. (need and "\n\n" .. need or "")
  Order.go.value:Get("Button").Interactable = not need
end

local function Show(number)
  chosen = (number - 1) % #offers + 1
  local offer = Offer()
  Order.title.value.Content = offer.title
  Order.icon.value.Sprite = city.Icon(offer.icon)
  ShowNeed()
  Order.goLabel.value.Content = text.Of(offer.go)
  Order.page.value.Content = chosen .. " / " .. #offers
  Order.pages.value:SetActive(#offers > 1)
  Order.chooser.value.Owner:SetActive(offer.most ~= nil)
  if offer.most then
    Order.chooser.value:SetValueThresholdWithoutAction(offer.most, offer.most, 1, 1, offer.count, true)
  end
  local panel = Order.go.value:GetTransform().Parent
  panel.SizeDelta = Vector2(panel.SizeDelta.x, HEIGHT + (#offers > 1 and ROW or 0) + (offer.most and ROW or 0))
  ShowPrice()
end

local function Start()
  local offer, count = Offer(), Count()
  local obstacle = offer.obstacle and offer.obstacle() or offer.price and city.Lack(offer.price, count)
  if obstacle then return city.Tell(obstacle) end
  UI_Manager.Instance:UnLoadUISystem(ID)
  offer.start(count)
end

local function Step()
  if Offer().isOutdated and Offer().isOutdated() then return UI_Manager.Instance:UnLoadUISystem(ID) end
  ShowNeed()
end

function Order.OnCreate(_, data)
  window(Order, ID)
  offers = data
  Order.previous.value.Clicked:Add(function() Show(chosen - 1) end)
  Order.next.value.Clicked:Add(function() Show(chosen + 1) end)
  Order.chooser.value.OnValueChange = ShowPrice
  Order.go.value:Get("Button").Clicked:Add(Start)
  Show(offers.first or 1)
  Frame.Step:Add(Step)
end

function Order.OnClose()
  Frame.Step:Remove(Step)
end

return Order
