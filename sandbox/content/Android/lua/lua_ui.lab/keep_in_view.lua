-- What the main screen has in front of the scene: figures at the top, buttons at the right, bars at the bottom, and
-- at the left a row for each march.
local part = require("ui/part")

local FIGURES, BUTTONS, BARS, BARS_WITH_MISSIONS = 260, 174, 300, 414
local MARCHES, MARCH, MARCHES_WIDTH = 450, 100, 430
local TOLERATED = 60 -- that a panel is out of place

local function HeightOfBars()
  local screen = UI_Manager.Instance:GetUISystem("UI_SYSTEM_MAINCITYUI")
  return screen and part(screen, "MissionButton").ActiveSelf and BARS_WITH_MISSIONS or BARS
end

-- The root follows something in the scene. The function, to be called in each frame, keeps the panel below it in view.
-- Where it would have to move over what it belongs to, it stands at the height `other`, if one is given.
return function(root, panel, other)
  local own = panel.AnchoredPosition.y
  return function()
    local at, canvas = root.AnchoredPosition, UI_Manager.Instance:GetCanvasSize()
    local side = math.max(canvas.x - panel.Size.x, 0) / 2
    local height = (canvas.y - panel.Size.y) / 2
    local x = math.max(-side, math.min(at.x, side - BUTTONS))
    local marches = #LC_GlobalActionManager.Instance:GetAllMyActionList()
    local isBesideMarches = marches > 0 and canvas.x / 2 + x - panel.Size.x / 2 < MARCHES_WIDTH
    local top = isBesideMarches and MARCHES + math.min(marches, 5) * MARCH or FIGURES
    local function Kept(offset) return math.max(HeightOfBars() - height, math.min(at.y + offset, height - top)) - at.y end
    local y = Kept(own)
    if other and math.abs(Kept(other) - other) + TOLERATED < math.abs(y - own) then y = Kept(other) end
    panel.AnchoredPosition = Vector2(x - at.x, y)
  end
end
