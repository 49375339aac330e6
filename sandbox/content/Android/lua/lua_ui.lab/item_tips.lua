-- A note beside an item: what it is, where it comes from, and until when the player has it. Any tap closes it.
local ItemTips = {mask = {}, panel = {}, name = {}, about = {}, ends = {}}

-- Beside it, from its edge towards the middle of the screen.
local function Place(panel, item, screen)
  local middle = item.Area:Center()
  local point = screen:ToLocal(item:ToWorld(Vector3(middle.x, middle.y, 0)))
  local right, up = point.x <= 0, point.y <= 0
  panel.Pivot = Vector2(right and 0 or 1, up and 0 or 1)
  panel.AnchoredPosition = Vector2(point.x + (right and 1 or -1) * (item.Size.x / 2 + 8),
    point.y + (up and -1 or 1) * item.Size.y / 2)
end

function ItemTips.OnCreate(root, data)
  ItemTips.mask.value:Get("Button").Clicked:Add(function()
    UI_Manager.Instance:UnLoadUISystem("UI_SYSTEM_ITEM_TIPS")
  end)
  ItemTips.name.value.Content = data.name
  ItemTips.about.value.Content = data.about
  local endTime = tonumber(data.endTime) or 0
  ItemTips.ends.value.Owner:SetActive(endTime > 0)
  if endTime > 0 then
    ItemTips.ends.value.Content = data.label .. ": " .. os.date("%Y-%m-%d %H:%M", endTime)
  end
  Place(ItemTips.panel.value:GetTransform(), data.object:GetTransform(), root:GetTransform())
end

return ItemTips
