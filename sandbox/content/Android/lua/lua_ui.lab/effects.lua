-- One effect of each kind, before the camera for models. The developers' console opens it: ui UI_SYSTEM_EFFECTS
local route = require("ui/building/route")
local window = require("ui/window")

local Effects = {view = {}, close = {}, mark = {}}

function Effects.OnCreate()
  window(Effects, "UI_SYSTEM_EFFECTS")
  local game = GameMain.Instance
  game.m_kUI3DRenderNode.LocalAngles = Vector3(0, 45, 0) -- as the world's camera, for which the sprites are drawn
  local camera = game.m_kUI3DRenderCamera:GetTransform()
  camera.LocalAngles = Vector3(45, 45, 0)
  camera.LocalPosition = Vector3(-30, 42.4, -30)
  Effects.clearColor = game.m_kUI3DRenderCamera.ClearColor
  game.m_kUI3DRenderCamera.ClearColor = Color(0.1, 0.14, 0.19, 1) -- what adds light needs something behind it
  Effects.view.value.Texture = UI_Manager.Instance.m_kTargetTexture
  Effects.shown = UI_Helper.AllocGFX("FX_Showcase", game.m_kUI3DRenderNode, 0, true)
  route(Effects.mark.value)
end

function Effects.OnClose()
  UI_Helper.DeallocGFX(Effects.shown)
  GameMain.Instance.m_kUI3DRenderCamera.ClearColor = Effects.clearColor
end

return Effects
