-- What the main screen has in front of the scene: buttons at the right, bars at the bottom.
local BUTTONS, BARS = 174, 300

-- The root follows something in the scene. The function, to be called in each frame, keeps the panel below it in view.
return function(root, panel)
  local offset = panel.AnchoredPosition.y
  return function()
    local at, canvas = root.AnchoredPosition, UI_Manager.Instance:GetCanvasSize()
    local side = math.max(canvas.x - panel.Size.x, 0) / 2
    local lowest = (panel.Size.y - canvas.y) / 2 + BARS
    local x, y = math.max(-side, math.min(at.x, side - BUTTONS)), math.max(at.y + offset, lowest)
    panel.AnchoredPosition = Vector2(x - at.x, y - at.y)
  end
end
