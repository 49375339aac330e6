-- The picture of the whole world.
local window = require("ui/window")

local WorldMap = {close = {}}

function WorldMap.OnCreate()
  window(WorldMap, "UI_SYSTEM_WORLDMAP")
end

return WorldMap
