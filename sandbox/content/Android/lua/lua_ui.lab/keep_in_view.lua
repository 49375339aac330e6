-- The root follows something in the scene; the panel below it stays between the screen's sides.
return function(root, panel)
  local x = root.AnchoredPosition.x
  local room = math.max(UI_Manager.Instance:GetCanvasSize().x - panel.Size.x, 0) / 2
  panel.AnchoredPosition = Vector2(math.max(-room, math.min(x, room)) - x, panel.AnchoredPosition.y)
end
