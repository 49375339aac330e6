-- The bag: what the player has, by kinds. What is selected is described, and can be used if it has a use here.
local ask = require("ui/ask")
local part = require("ui/part")
local player = require("player")
local text = require("ui/text")
local window = require("ui/window")

local Backpack = {
  mask = {}, close = {}, tabs = {}, list = {}, empty = {},
  detail = {}, picture = {}, name = {}, about = {}, chooser = {}, use = {},
}
-- The main types of items that each tab shows; the first one shows all.
local kinds = {{}, {[1] = true}, {[5] = true}, {[4] = true, [16] = true}}
local tab, items, selected
local bulkUses = 0 -- of several boxes at a time: unlike single ones, a double click opens them once

local function Row(item) return LC_DBManager.Instance:GetEntryPtr("CF_ItemList", tonumber(item.itemId)) end
local function Sprite(item) return UI_SpriteManager.Instance:LoadAtlasSprite("CommonAtlas", Row(item).ItemIcon) end

-- Boxes of supplies tell what is in them: "addcash=1 2 0 1000" is 1,000 of the currency 2.
local function Contents(item)
  local kind, amount = Row(item).ItemFunction:match("^addcash=1 (%d+) 0 (%d+)$")
  return tonumber(kind), tonumber(amount)
end

-- The number is how many of a box's kind the player has chosen to open. One that he is typing stays as it is.
local function ShowDetail(chosen)
  Backpack.detail.value:SetActive(selected ~= nil)
  if not selected then return end
  local row = Row(selected)
  Backpack.picture.value.Sprite = Sprite(selected)
  Backpack.name.value.Content = text.Of(row.ItemName)
  Backpack.about.value.Content = row.ItemDes ~= "" and text.Of(row.ItemDes) or ""
  local isBox = Contents(selected) ~= nil
  Backpack.use.value:SetActive(isBox)
  TapMeaning.Set(Backpack.use.value, "use " .. selected.itemId .. " after " .. bulkUses)
  Backpack.chooser.value.Owner:SetActive(isBox)
  if chosen and Backpack.chooser.value.isFocused then return end
  local count = tonumber(selected.itemNum)
  Backpack.chooser.value:SetValueThresholdWithoutAction(count, count, 1, 1, math.min(chosen or 1, count), true)
end

local function ShowCell(cell, index)
  local item = items[index + 1]
  TapMeaning.Set(cell, "item " .. item.itemId)
  part(cell, "Mark"):SetActive(item == selected)
  part(cell, "Icon"):Get("Image").Sprite = Sprite(item)
  part(cell, "Count"):Get("Text").Content = text.Number(item.itemNum)
  local button = cell:Get("Button")
  button.Clicked:Clear()
  button.Clicked:Add(function()
    selected = item
    Backpack.list.value:Refresh()
    ShowDetail()
  end)
end

local function Show()
  local before = selected and selected.itemId
  items, selected = {}, nil
  for _, item in ipairs(player.items.itemList) do
    local row = Row(item)
    if row and (tab == 1 or kinds[tab][row.ItemMainType]) then
      items[#items + 1] = item
      if item.itemId == before then selected = item end
    end
  end
  table.sort(items, function(one, other) return one.itemId < other.itemId end) -- boxes, which can be used here, first
  selected = selected or items[1]
  Backpack.empty.value:SetActive(#items == 0)
  Backpack.list.value.Count = #items
  Backpack.list.value:Refresh()
  ShowDetail(selected and selected.itemId == before and Backpack.chooser.value:GetCurValue())
end

-- The mines bring something all the time; what the player has chosen stays meanwhile.
local function OnNews(news)
  if news.items then Show() end
end

-- What was in the boxes flies to where the player keeps it.
local function Use()
  ShowDetail(Backpack.chooser.value:GetCurValue()) -- he may have fewer than when he began to type
  local kind, amount = Contents(selected)
  local count = Backpack.chooser.value:GetCurValue()
  if count > 1 then bulkUses = bulkUses + 1 end
  local from = Backpack.picture.value:GetTransform().Position
  ask.From(Backpack.use.value, "useitem", {itemid = selected.itemId, num = count}, function()
    UI_TipManager.Instance:RegisterTipTask(text.Of(20002005))
    UT_AnimaManager.Instance:PlayGetAsset(kind, 8, from, function() end)
  end, 11000284)
end

function Backpack.OnCreate()
  window(Backpack, "UI_SYSTEM_BACKPACK")
  Backpack.list.value.Bound:Add(ShowCell)
  Backpack.use.value:Get("Button").Clicked:Add(Use)
  tab = 1
  for i, toggle in ipairs(Backpack.tabs.value) do
    toggle.Changed:Add(function(on)
      if on then tab = i; Show() end
    end)
  end
  player.Changed:Add(OnNews)
  Show()
end

function Backpack.OnClose()
  player.Changed:Remove(OnNews)
  Backpack.list.value:Clear()
end

return Backpack
