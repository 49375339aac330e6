-- The buttons below the ghost of the city, while the player looks for a new place.
local keepInView = require("ui/keep_in_view")
local text = require("ui/text")
local world = require("ui/world")

local MoveCity = {panel = {}, confirm = {}, cancel = {}, place = {}}

function MoveCity.OnCreate(root)
  MoveCity.confirm.value.Clicked:Add(function() world.Scene():OnPanelClickConfirm() end)
  MoveCity.cancel.value.Clicked:Add(function() world.Scene():OnPanelClickCancel() end)
  MoveCity.keepInView = keepInView(root:GetTransform(), MoveCity.panel.value)
  Frame.LateStep:Add(MoveCity.keepInView)
end

function MoveCity.OnClose()
  Frame.LateStep:Remove(MoveCity.keepInView)
end

function MoveCity.SetTargetPos(_, x, y)
  MoveCity.place.value.Content = text.Of(20017030, x, y)
end

-- Comes with each step of the ghost.
function MoveCity.SetConfirmBtnInteractive(fits)
  MoveCity.confirm.value.Interactable = fits
  MoveCity.SetTargetPos(1, world.XY(world.Scene().CurMoveTileID))
end

return MoveCity
