-- What windows have in common: they close with their cross and, unless they fill the screen, with a tap beside them.
return function(window, id)
  local function Close() UI_Manager.Instance:UnLoadUISystem(id) end
  window.close.value:Get("Button").Clicked:Add(Close)
  if not window.mask then return end
  local opened = Clock.Now
  window.mask.value:Get("Button").Clicked:Add(function()
    if Clock.Now - opened > 0.4 then Close() end -- or else it is the second click of a pair that opened it
  end)
end
