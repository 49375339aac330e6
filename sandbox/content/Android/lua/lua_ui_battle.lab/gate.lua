-- The fight at the gate: once raiders have arrived, a sign stands over the city on the world map.
-- Whoever touches it asks for the fight; when the server has told its end, it is shown.
local part = require("ui/part")
local player = require("player")
local world = require("ui/world")

local Gate = {}
local icon, place
local isAwaited, isShown = false, false -- the fight

local function Await() isAwaited = true end

local function Arrived()
  local march = player.radar.radarList[1]
  if march and march.startInfo.arriveTime <= UT_TimeManager.Instance:GetServerTime() then return march end
end

local function Raise(march, parent)
  local pools = UT_PrefabPoolManager.Instance
  local object = pools:Alloc(UT_PrefabPoolManager.PrefabType.PT_UI, "UI_ZireraIcon", parent, true, false)
  place = SceneObject.New("Gate", nil)
  local x, y = world.XY(march.endInfo.endTileID)
  place:GetTransform().Position = Vector3(x + 1, 2.2, y + 1)
  object:GetTransform():MakeFirst() -- behind all buttons
  icon = object:Get("UI_ZireraIcon")
  icon:Init()
  icon:ShowIcon()
  part(object, "Mark"):Get("Button").Clicked:Add(Await)
  icon.m_iTileID = march.endInfo.endTileID
  icon.m_kFollow.TargetTransform = place:GetTransform()
end

-- With every frame, below the main screen.
function Gate.Watch(parent)
  local march = Arrived()
  if not world.IsShown() or not LC_WorldManager.Instance:IsInMyServer() then
    if icon then Gate.End() end
  elseif march and not icon then
    Raise(march, parent)
  elseif icon and march and march.endInfo.endTileID ~= icon.m_iTileID then
    Gate.End() -- the city has moved, and gets a new sign
  elseif icon and not march and not isShown then
    isShown = isAwaited and UI_Manager.Instance:IsMainUIInTop() -- otherwise the player has gone on
    if isShown then icon:OnZireraBegin() else Gate.End() end
  end
end

function Gate.End()
  icon:OnZireraFinish()
  SceneObject.Destroy(place)
  icon, isAwaited, isShown = nil, false, false
end

return Gate
