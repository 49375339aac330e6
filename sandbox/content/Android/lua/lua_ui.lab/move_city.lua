-- The buttons below the ghost of the city, while the player looks for a new place.
local text = require("ui/text")
local world = require("ui/world")

local MoveCity = {confirm = {}, cancel = {}, place = {}}

function MoveCity.OnCreate()
  MoveCity.confirm.value.Clicked:Add(function() world.Scene():OnPanelClickConfirm() end)
  MoveCity.cancel.value.Clicked:Add(function() world.Scene():OnPanelClickCancel() end)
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
