-- What windows have in common: they close with their cross and, unless they fill the screen, with a tap beside them. A tap
-- right after they have opened was meant for the button that has opened them.
local SECONDS_TO_SEE = 0.7

return function(window, id)
  local opened = Clock.Real
  local function Close() UI_Manager.Instance:UnLoadUISystem(id) end
  window.close.value:Get("Button").Clicked:Add(Close)
  if not window.mask then return end
  window.mask.value:Get("Button").Clicked:Add(function()
    if Clock.Real - opened > SECONDS_TO_SEE then Close() end
  end)
end
