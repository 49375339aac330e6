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

-- Guides look for the buttons right below the root, so there is no panel around these two that could be moved.
local function KeepBothInView(root)
  local cancel, confirm = part(root, "CancelButton"):GetTransform(), part(root, "ConfirmButton"):GetTransform()
  local place = {AnchoredPosition = Vector2(0, 130), Size = Vector2(280, 120)}
  local follow = keepInView(root:GetTransform(), place)
  return function()
    follow()
    cancel.AnchoredPosition = place.AnchoredPosition - Vector2(80, 0)
    confirm.AnchoredPosition = place.AnchoredPosition + Vector2(80, 0)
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
    Confirm.follow = keepInView(root:GetTransform(), panel:GetTransform())
  else
    Confirm.follow = KeepBothInView(root)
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
