-- A small plan of the city with a route that its path finder has found, for the developers' screen of effects.
local city = require("ui/building/city")
local player = require("player")

local YARD, PIXELS = Vector2(56, 20), 4 -- where the path finder's coordinates begin; of a tile
local FROM, TO = Vector2(82, 24), Vector2(82, 36) -- a street lies between

-- `mark` is copied for each thing on the plan.
return function(mark)
  local function Draw(x, y, width, height, color)
    local copy = SceneObject.Copy(mark, mark:GetTransform().Parent)
    copy:SetActive(true)
    copy:GetTransform().AnchoredPosition = Vector2(x, y) * PIXELS
    copy:GetTransform().SizeDelta = Vector2(width, height) * PIXELS
    copy:Get("Image").Color = color
  end
  for _, building in ipairs(player.buildings.buildings) do
    local row, x, y = city.Row("BuildingConfig", building.buildingtype), tonumber(building.x), tonumber(building.y)
    if x >= YARD.x then Draw(x - YARD.x, y - YARD.y, row.Width, row.Height, Color(0.32, 0.44, 0.6, 1)) end
  end
  for _, point in ipairs(city.Scene():FindPath(FROM, TO) or {}) do
    Draw(point.X - 0.5, point.Y - 0.5, 1, 1, Color(1, 0.8, 0.3, 1))
  end
end
