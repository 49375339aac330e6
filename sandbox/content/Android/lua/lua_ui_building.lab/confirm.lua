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

-- Heights and places are those on a canvas whose middle is 0, 0.
local function HeightOf(object)
  local seen = RD_Helper.TransWorldPosToViewportPos(object:GetTransform().Position)
  return (seen.y - 0.5) * UI_Manager.Instance:GetCanvasSize().y
end

-- Where the main screen lets a panel stand that shall be there, and how much higher that is.
local function InView(size, x, y)
  local panel = {AnchoredPosition = Vector2(0, y), Size = size}
  keepInView({AnchoredPosition = Vector2(x, 0)}, panel)()
  return panel.AnchoredPosition + Vector2(x, 0), panel.AnchoredPosition.y - y
end

-- A panel of that size stands above what the player holds. If there is no room it stands below, and if there is none
-- either, above and to the right of the marches. `move` gets its place, counted from the root.
local function Follow(root, size, move)
  return function()
    local scene, at = city.Scene(), root.AnchoredPosition
    local held = scene.CurMovingCityObject or scene.CurMovingCityObjectList[1]
    local building = held:Get("LC_Building_Base")
    local bubble = building and building.m_kUITransform -- over the roof
    local above = 130 + math.max(at.y, bubble and HeightOf(bubble) or at.y)
    local place, rise = InView(size, at.x, above)
    if rise < 0 then
      place, rise = InView(size, at.x, HeightOf(held) - 80)
      if rise > 0 then place = InView(size, 500, above) end
    end
    move(place - at)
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
    Confirm.follow = Follow(root:GetTransform(), row.Size, function(place) row.AnchoredPosition = place end)
  else
    -- Guides look for the buttons right below the root, so there is no panel around these two that could be moved.
    local cancel, confirm = part(root, "CancelButton"):GetTransform(), part(root, "ConfirmButton"):GetTransform()
    Confirm.follow = Follow(root:GetTransform(), Vector2(280, 120), function(place)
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
