/*
 * Registers the render, audio and shadow classes with the engine, one call for each, so that they
 * are known by name. Nothing is gathered automatically: a new class needs its header included
 * above and its own line in the function, or it stays unknown. CityShadowUnit has a line of its
 * own although no header above bears its name.
 */
#include "render/Classes.h"

#include "engine/core/Class.h"
#include "render/RD_AutoRatioToScreen.h"
#include "render/RD_AutoSetChildCanvasLayer.h"
#include "render/RD_Helper.h"
#include "render/RD_MeshFullRect.h"
#include "render/RD_RendererCombineManager.h"
#include "render/RD_RigidRotation.h"
#include "render/RD_ScreenEffectSetting.h"
#include "render/RD_TestSceneMain.h"
#include "render/UT_LOD.h"
#include "render/audio/AD_AudioManager.h"
#include "render/shadows/CityShadowData.h"
#include "render/shadows/RD_BakeShadowManager.h"
#include "render/shadows/RD_BakeShadowPlane.h"
#include "render/shadows/RD_RenderVisDetect.h"

void RegisterRenderClasses() {
  engine::Register<RD_AutoRatioToScreen>();
  engine::Register<RD_AutoSetChildCanvasLayer>();
  engine::Register<RD_Helper>();
  engine::Register<RD_MeshFullRect>();
  engine::Register<RD_RendererCombineManager>();
  engine::Register<RD_RigidRotation>();
  engine::Register<RD_ScreenEffectSetting>();
  engine::Register<RD_TestSceneMain>();
  engine::Register<UT_LOD>();
  engine::Register<AD_AudioManager>();
  engine::Register<CityShadowUnit>();
  engine::Register<CityShadowData>();
  engine::Register<RD_BakeShadowManager>();
  engine::Register<RD_BakeShadowPlane>();
  engine::Register<RD_RenderVisDetect>();
}
