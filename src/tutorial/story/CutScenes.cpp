#include "tutorial/story/CutScenes.h"

#include "app/GameMain.h"
#include "app/lua/LC_LuaComponent.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/Pv_SceneLoaderUtils.h"
#include "engine/core/Class.h"
#include "render/camera/CA_GameCamera.h"

// ---------------------------------------------------------------- by a script

void LC_CutScene_LuaScript::StartCutScene() {
  m_kLuaFunc_UpdateCutScene.Release();
  m_kLuaComponent = Get<LC_LuaComponent>();
  if (!m_kLuaComponent) return;
  m_kLuaFunc_UpdateCutScene = m_kLuaComponent->GetLuaFunction("UpdateCutScene");
  m_kLuaComponent->CallLuaFunction("StartCutScene");
}

bool LC_CutScene_LuaScript::UpdateCutScene(double) {
  return m_kLuaComponent &&
         engine::FromValue<bool>(m_kLuaFunc_UpdateCutScene(m_kLuaComponent->LuaModule(), Owner()));
}

void LC_CutScene_LuaScript::EndCutScene() {
  if (m_kLuaComponent) m_kLuaComponent->CallLuaFunction("EndCutScene");
}

// ---------------------------------------------------------------- by timelines

static void HideGameCamera() {
  GameMain::Instance()->m_kMainCamera->Owner()->SetActive(false);
}

void LC_CutScene_TimeLine::Init() {
  HideGameCamera();
}

void LC_CutScene_TimeLine::StartCutScene() {
  Init();
  Play(iCurrentTimeline);
}

void LC_CutScene_TimeLine::EndCutScene() {
  _stop();
  if (const auto loader = Pv_SceneLoaderUtils::GetLoader()) loader->SetRootUIEnable(true);
  HideGameCamera();
}

void LC_CutScene_TimeLine::Play(int32_t index) {
  if (!_has(index)) return;
  _stop();
  iCurrentTimeline = index;
  diretor[index]->Play();
}

void LC_CutScene_TimeLine::PlayNext() {
  _has(iCurrentTimeline + 1) ? Play(iCurrentTimeline + 1) : EndCutScene();
}

void LC_CutScene_TimeLine::_stop() const {
  if (_has(iCurrentTimeline) && diretor[iCurrentTimeline]) diretor[iCurrentTimeline]->Stop();
}

void Describe(engine::Class<LC_CutScene_Base>& type) {
  using T = LC_CutScene_Base;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Method<&T::Init>()
      .Method<&T::StartCutScene>()
      .Method<&T::UpdateCutScene>()
      .Method<&T::EndCutScene>();
}

void Describe(engine::Class<LC_CutScene_LuaScript>& type) {
  type.Base<LC_CutScene_Base>().Scriptable();
}

void Describe(engine::Class<LC_CutScene_TimeLine>& type) {
  using T = LC_CutScene_TimeLine;
  type.Base<LC_CutScene_Base>()
      .Scriptable()
      .Field<&T::diretor>()
      .Field<&T::camera>()
      .Method<&T::Play>()
      .Method<&T::PlayNext>();
}
