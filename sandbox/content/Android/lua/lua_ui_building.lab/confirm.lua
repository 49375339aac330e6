-- The buttons beside what the player holds: one building or statue, or a row of roads.
local city = require("ui/building/city")
local part = require("ui/part")

local Confirm = {}

-- What each button asks of the scene.
local operations = {
  UI_SYSTEM_BUILDING_CONFIRM = {ConfirmButton = "OnPanelClickConfirm", CancelButton = "OnPanelClickCancel"},
  UI_SYSTEM_ROAD_CONFIRM = {
    ConfirmButton = "OnRoadPanelClickConfirm", CancelButton = "OnRoadPanelClickCancel",
    RotateButton = "RotateColumnRoad", RecycleButton = "RecyclingColumnRoad",
  },
}

function Confirm.SetUIType(id) Confirm.id = id end

function Confirm.OnCreate(root)
  Confirm.button = part(root, "ConfirmButton"):Get("Button")
  for name, operation in pairs(operations[Confirm.id]) do
    part(root, name):Get("Button").Clicked:Add(function()
      local scene = city.Scene()
      scene[operation](scene)
    end)
  end
end

function Confirm.SetConfirmBtnInteractive(isFree)
  Confirm.button.Interactable = isFree
end

return Confirm
