-- What all windows have: they close with their cross, and with a tap beside them.
return function(window, id)
  local function Close() UI_Manager.Instance:UnLoadUISystem(id) end
  window.close.value:Get("Button").Clicked:Add(Close)
  window.mask.value:Get("Button").Clicked:Add(Close)
end
