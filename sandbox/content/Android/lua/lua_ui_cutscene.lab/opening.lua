-- On the opening show. When the console starts it in the middle of a game, the city's screens must make way.
local Opening = {}

local function ShowCity(isShown)
  local screens = UI_Manager.Instance
  if not screens then return end -- the game is ending
  screens.m_kLowScreenUIRoot.Owner:SetActive(isShown)
  local mainScreen = screens:GetUISystem("UI_SYSTEM_MAINCITYUI")
  if mainScreen then mainScreen:SetActive(isShown) end
end

function Opening.OnEnable() ShowCity(false) end
function Opening.OnDisable() ShowCity(true) end

return Opening
