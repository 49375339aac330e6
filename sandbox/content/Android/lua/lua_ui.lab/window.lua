-- What windows have in common: they close with their cross and, unless they fill the screen, with a tap beside them.
return function(window, id)
  local function Close() UI_Manager.Instance:UnLoadUISystem(id) end
  window.close.value:Get("Button").Clicked:Add(Close)
  if window.mask then window.mask.value:Get("Button").Clicked:Add(Close) end
end
