-- The buttons beside what the player holds: one building or statue, or a row of roads.
local city = require("ui/building/city")
local keepInView = require("ui/keep_in_view")
local part = require("ui/part")
local text = require("ui/text")

local Confirm = {panel = {}}

-- What each button asks of the scene.
local operations = {
  UI_SYSTEM_BUILDING_CONFIRM = {ConfirmButton = "OnPanelClickConfirm", CancelButton = "OnPanelClickCancel"},
  UI_SYSTEM_ROAD_CONFIRM = {
    ConfirmButton = "OnRoadPanelClickConfirm", CancelButton = "OnRoadPanelClickCancel",
    RotateButton = "RotateColumnRoad",
  },
}

function Confirm.SetUIType(id) Confirm.id = id end

local function Recycle()
  UI_TipManager.Instance:ShowCommonTips(text.Of(20003028), function() city.Scene():RecyclingColumnRoad() end, nil, {})
end

-- A panel of that size stands above what the player holds, or below it where the main screen leaves no room above.
-- `move` gets its place, counted from the root.
local function Follow(root, size, move)
  local ABOVE, BELOW = 130, -220
  local above, below = {AnchoredPosition = Vector2(0, ABOVE), Size = size}, {AnchoredPosition = Vector2(0, BELOW), Size = size}
  local keepAbove, keepBelow = keepInView(root:GetTransform(), above), keepInView(root:GetTransform(), below)
  return function()
    keepAbove()
    keepBelow()
    move((above.AnchoredPosition.y < ABOVE and below or above).AnchoredPosition)
  end
end

function Confirm.OnCreate(root)
  local panel = Confirm.panel.value
  Confirm.button = part(panel, "ConfirmButton"):Get("Button")
  for name, operation in pairs(operations[Confirm.id]) do
    part(panel, name):Get("Button").Clicked:Add(function()
      local scene = city.Scene()
      scene[operation](scene)
    end)
  end
  if Confirm.id == "UI_SYSTEM_ROAD_CONFIRM" then
    part(panel, "RecycleButton"):Get("Button").Clicked:Add(Recycle)
    local row = panel:GetTransform()
    Confirm.follow = Follow(root, row.Size, function(place) row.AnchoredPosition = place end)
  else
    -- Guides look for the buttons right below the root, so there is no panel around these two that could be moved.
    local cancel, confirm = part(root, "CancelButton"):GetTransform(), part(root, "ConfirmButton"):GetTransform()
    Confirm.follow = Follow(root, Vector2(280, 120), function(place)
      cancel.AnchoredPosition, confirm.AnchoredPosition = place - Vector2(80, 0), place + Vector2(80, 0)
    end)
  end
  Frame.LateStep:Add(Confirm.follow)
end

function Confirm.OnClose()
  Frame.LateStep:Remove(Confirm.follow)
end

function Confirm.SetConfirmBtnInteractive(isFree)
  Confirm.button.Interactable = isFree
end

return Confirm
