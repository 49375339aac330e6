// How work and construction look and sound.
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "city/buildings/BuildingEffects.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/buildings/RD_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "protocol/March.h"
#include "render/audio/AD_AudioManager.h"
#include "render/effects/RD_Gfx.h"
#include "render/effects/RD_GfxManager.h"
#include "stores/city/AS_LocalAction.h"
#include "util/LC_Helper.h"

using engine::Ref;
using enum LC_Building_Base::EnumBuildingEffect;

// ---------------------------------------------------------------- work

void LC_Building_Base::SetIsInWorking(bool value) {
  const bool isChange = std::exchange(isInWorking, value) != value;
  if (isChange || !hasWorkGfxInit) value ? _playWorkingEffect() : _stopWorkingEffect();
  hasWorkGfxInit = true;
}

void LC_Building_Base::_checkWorkingState() {
  const Ref<AS_LocalAction> jobs = Store<AS_LocalAction>();
  SetIsInWorking(jobs && jobs->HaveActionInBuilding(m_iBuildingID, false));
}

bool LC_Building_Base::_hasAnimatedModel() const {
  return m_kBuildingRenderModel && m_kBuildingRenderModel->m_kVisibleAnimator;
}

bool LC_Building_Base::_hasStillModel() const {
  return m_kModelNode && m_kBuildingRenderModel && m_kBuildingRenderModel->Enabled() && !_hasAnimatedModel();
}

void LC_Building_Base::_playAnimation() {
  if (!_hasAnimatedModel()) return;
  const AnimationName name = isInWorking ? AnimationName::Building_Work : AnimationName::Building_Idle;
  m_kBuildingRenderModel->PlayAnimation(name, false, true);
}

void LC_Building_Base::_playWorkingEffect() {
  using enum RD_Building_Base::BuildingState;
  if (!_hasStillModel()) return;
  for (const auto state : {BS_WORK, BS_STANDBY})
    if (m_kBuildingRenderModel->ContainStateGfxConfig(state))
      return m_kBuildingRenderModel->SwitchState(state);
}

void LC_Building_Base::_stopWorkingEffect() {
  if (_hasStillModel()) m_kBuildingRenderModel->ResetState();
}

Protocol::ActionType LC_Building_Base::_getPlayEffectAction() const {
  return Protocol::ActionType::AT_PRODUCTION_BEGIN;
}

// ---------------------------------------------------------------- construction

void LC_Building_Base::SetCurBuildingEffect(EnumBuildingEffect value) {
  const EnumBuildingEffect before = std::exchange(curBuildingEffect, value);
  if (value != Upgrading) BuildingEffects::Release(m_kBuildingUpgradeEffect);
  if (value != BuildEmpty) BuildingEffects::Release(m_kBuildingBuildEmptyEffect);

  if (value == Upgrading) {
    levelBeforeUpgrade = m_iBuildingLevel;
    if (m_kBuildingUpgradeEffect)
      LC_Helper::StartGfxEffect(m_kBuildingUpgradeEffect);
    else
      m_kBuildingUpgradeEffect = _playEffect("UpGreadingFX", 0);
  } else if (value == BuildEmpty) {
    if (m_kBuildingBuildEmptyEffect)
      LC_Helper::StartGfxEffect(m_kBuildingBuildEmptyEffect);
    else
      m_kBuildingBuildEmptyEffect = _playEffect("BuildingFX", 0);
  } else if (before == BuildEmpty || (before == Upgrading && m_iBuildingLevel > levelBeforeUpgrade)) {
    PlayUpgradNow();
  } else if (before == Upgrading) {
    _stopConstructionSound();
  }
}

void LC_Building_Base::PlayUpgradNow() {
  constexpr int32_t finishedSound = 246;
  _playEffect("UpGreadDoneFX", 10);
  _stopConstructionSound();
  AD_AudioManager::Instance()->PlaySFX(finishedSound);
}

void LC_Building_Base::_stopConstructionSound() const {
  const Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  if (const auto city = scenes ? scenes->GetMainCity() : nullptr) city->StopPlayBuildingSound(m_iBuildingID);
}

void LC_Building_Base::_resetWorking() {
  if (std::exchange(curBuildingEffect, None) != None) _stopConstructionSound();
  BuildingEffects::Release(m_kBuildingUpgradeEffect);
  BuildingEffects::Release(m_kBuildingBuildEmptyEffect);
  isInWorking = hasWorkGfxInit = false;
}

// ---------------------------------------------------------------- other effects and sounds

int32_t LC_Building_Base::PlayGfx(const std::string& kName, bool bAutoDestory, double fDestoryTime) {
  constexpr auto PT_GFX = UT_PrefabPoolManager::PrefabType::PT_GFX;
  const Ref<UT_PrefabPoolManager> pools = UT_PrefabPoolManager::Instance();
  const Ref<engine::SceneObject> object = pools->Alloc<engine::SceneObject>(PT_GFX, kName, m_kEffectNode);
  if (!object) return 0;
  const Ref<RD_Gfx> effect = object->Get<RD_Gfx>();
  if (!effect) {
    pools->Dealloc(PT_GFX, object);
    return 0;
  }
  object->GetTransform().SetLocalPosition({});
  object->GetTransform().SetLocalRotation({});
  effect->Init();
  effect->Active(UT_TimeManager::Instance()->GetProcessTime(), 0);
  return RD_GfxManager::Instance()->RegisterActiveGfx(effect, bAutoDestory, fDestoryTime, 1, true, PT_GFX);
}

void LC_Building_Base::PlayBeSelectedSound() const {
  if (!m_kBuildingConfig) return;
  const CF_BuildingConfig::DataEntry& row = *m_kBuildingConfig;
  const int32_t usual = isInWorking ? row.ClickSoundWork : row.ClickSoundFree;
  AD_AudioManager::Instance()->PlaySFX(curBuildingEffect != None ? row.ClickSoundBuild : usual);
}
