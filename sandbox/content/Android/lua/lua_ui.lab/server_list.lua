-- The globe, and a button for each server. A tap on a building of the globe leads to that city on the chosen one.
local part = require("ui/part")
local window = require("ui/window")

local Servers = {close = {}, view = {}, buttons = {}, button = {}}

local MODEL = UT_PrefabPoolManager.PrefabType.PT_MODEL
local DEPTH = -100 -- far from the miniature of the map, which would take the taps
local globe, buttons

local function Choose(id)
  globe:Get("LC_Earth_Controller"):EarthReset(id)
  for each, button in pairs(buttons) do part(button, "Chosen"):SetActive(each == id) end
end

function Servers.OnCreate()
  window(Servers, "UI_SYSTEM_SERVERLIST")
  local game, map = GameMain.Instance, LC_WorldManager.Instance
  game.m_kUI3DRenderNode.LocalAngles = Vector3(0, 0, 0)
  globe = UT_PrefabPoolManager.Instance:Alloc(MODEL, "Earth", game.m_kUI3DRenderNode, true, false)
  globe:GetTransform().LocalPosition = Vector3(0, DEPTH, 0)
  local camera = game.m_kUI3DRenderCamera:GetTransform()
  camera.LocalPosition, camera.LocalAngles = Vector3(0, DEPTH, -13.5), Vector3(0, 0, 0)
  game:SetBloomOptimizedVisible(0, 0)
  Servers.view.value.Texture = UI_Manager.Instance.m_kTargetTexture

  buttons = {}
  for _, server in ipairs(map:GetServerList()) do
    local button = SceneObject.Copy(Servers.button.value, Servers.buttons.value)
    button:SetActive(true)
    part(button, "Label"):Get("Text").Content = map:GetServerName(server.sid)
    button:Get("Button").Clicked:Add(function() Choose(server.sid) end)
    buttons[server.sid] = button
  end
  Choose(map:GetSelectServerID())
end

function Servers.OnClose()
  GameMain.Instance:SetBloomOptimizedInvisible()
  globe:Get("LC_Earth_Controller"):OnDealloc()
  UT_PrefabPoolManager.Instance:Dealloc(MODEL, globe)
end

return Servers
