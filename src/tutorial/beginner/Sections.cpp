#include "tutorial/beginner/Sections.h"

#include "app/scenes/LC_SceneManager.h"
#include "battle/replay/front/LC_ECSBattleManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/events/LC_MainCityEventObject.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "render/effects/RD_GfxManager.h"
#include "tutorial/TutorialScreens.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;

// ---------------------------------------------------------------- the camera

std::optional<Vector3> LC_BeginnerTutorialSection_FoucsOn::_findTarget() {
  const auto city = LC_SceneManager::Instance()->GetScene<LC_Scene_MainCity>(SceneType::ST_MAIN_CITY);
  if (!city) return {};
  if (Type() == SectionType::ST_WALL) return Vector3(56, 0, 32);
  const engine::Component* target = _findBuilding();
  if (Type() == SectionType::ST_FOUCS_ON_MAINCITY_UNLOCK_LAND) {
    if (LC_SceneManager::Instance()->GetCurrentShowSceneType() != SceneType::ST_MAIN_CITY) return {};
    target = city->GetCurrentSelectUnLockLand();
  }
  return target ? std::optional(target->GetTransform().Position()) : std::nullopt;
}

void LC_BeginnerTutorialSection_FoucsOn::Start() {
  LC_BeginnerTutorialSectionBase::Start();
  UI_Manager::Instance()->UnLoadAllTopUIEx({TutorialScreens::overlay});
  if (Type() == SectionType::ST_FOUCS_ON_MAINCITY_BUILDING && !_needBuilding())
    UI_TipManager::Instance()->RegisterTipTask(11000043);
}

// The mask is up meanwhile, so the player couldn't make a missing target himself: it isn't waited for long.
bool LC_BeginnerTutorialSection_FoucsOn::UpdateLogic(double fProcessTime) {
  if (Type() == SectionType::ST_FOUCS_ON_MAINCITY_BUILDING && m_kRow.TargetBuildingTypeID < 1) return false;
  const std::optional<Vector3> target = _findTarget();
  if (!target) return !_hasRunFor(searchPatience, fProcessTime);
  if (const auto camera = CA_Controller_MainCity::OfGame()) camera->CameraMoveTCurrent(*target, 0.5f);
  return false;
}

// ---------------------------------------------------------------- screens

bool LC_BeginnerTutorialSection_OpenUI::UpdateLogic(double fProcessTime) {
  if (m_kRow.UIType.empty() || m_kRow.TargetNode.empty()) return false;
  const Ref<SceneObject> screen = _findScreen(), node = _findNode(screen);
  if (!node) return screen || !_hasRunFor(3, fProcessTime);
  if (!_press(*node)) engine::Log::Error("Open ui error,can't find response component.");
  return false;
}

void LC_BeginnerTutorialSection_ShowUI::Start() {
  LC_BeginnerTutorialSectionBase::Start();
  ScreenScript::Call(TutorialScreens::overlay, "SetMaskEnable", false);
  if (const int32_t tutorial = LC_BeginnerTutorialManager::Instance()->pro_CurrentTutorialID(); tutorial > 0)
    ScreenScript::Open(std::string(m_kRow.UIType), "lua_UT_Helper.CreateTutorialData", 1, tutorial);
}

bool LC_BeginnerTutorialSection_ShowUI::UpdateLogic(double fProcessTime) {
  if (m_kRow.UIType.empty()) return false;
  if (!m_bFindTarget) {
    m_kTargetObject = _findNode(_findScreen());
    m_bFindTarget = bool(m_kTargetObject);
    return m_bFindTarget || !_hasRunFor(searchPatience, fProcessTime);
  }
  if (!_findScreen()) return false;
  if (!m_kTargetObject) Interrupt();
  return true;
}

void LC_BeginnerTutorialSection_ShowUI::End() {
  LC_BeginnerTutorialSectionBase::End();
  ScreenScript::Call(TutorialScreens::overlay, "SetMaskEnable", true);
}

void LC_BeginnerTutorialSection_Transform::Start() {
  LC_BeginnerTutorialSectionBase::Start();
  if (m_kRow.TutorialLiveTime < 1) engine::Log::Error("Transfom tutorial config error,need alive time.");
}

bool LC_BeginnerTutorialSection_Transform::UpdateLogic(double fProcessTime) {
  const bool namesNothing =
      m_kRow.UIType.empty() && m_kRow.TargetNode.empty() && m_kRow.TargetBuildingTypeID < 1;
  if (m_kRow.TutorialLiveTime < 1 || namesNothing) return false;
  if (const Ref<SceneObject> node = m_kTarget ? nullptr : _findNode(_findScreen())) {
    m_kTarget = &node->GetTransform();
    m_kOldPose.position = m_kTarget->LocalPosition();
    m_kOldPose.rotation = m_kTarget->LocalAngles();
    m_kOldPose.scale = m_kTarget->LocalScale();
  }
  if (!m_kTarget && _hasRunFor(searchPatience, fProcessTime)) return false;
  _transfer(m_kPose);
  return !_hasLivedItsTime(fProcessTime);
}

// As much of the pose as the row names.
void LC_BeginnerTutorialSection_Transform::_transfer(const Offsets& kPose) const {
  if (!m_kTarget) return;
  if (!m_kRow.LocationOffset.empty()) m_kTarget->SetLocalPosition(kPose.position);
  if (!m_kRow.RotateOffset.empty()) m_kTarget->SetLocalAngles(kPose.rotation);
  if (!m_kRow.ScaleOffset.empty()) m_kTarget->SetLocalScale(kPose.scale);
}

void LC_BeginnerTutorialSection_Transform::End() {
  LC_BeginnerTutorialSectionBase::End();
  _transfer(m_kOldPose);
}

// ---------------------------------------------------------------- effects and sounds

bool LC_BeginnerTutorialSection_PlayGfx::UpdateLogic(double fProcessTime) {
  const bool namesNothing =
      m_kRow.UIType.empty() && m_kRow.TargetNode.empty() && m_kRow.TargetBuildingTypeID < 1;
  if (m_kRow.GfxName.empty() || namesNothing) return false;
  if (m_iGfxID < 1) _playGfx(fProcessTime);
  if (!m_fEndTime) return !_hasRunFor(searchPatience, fProcessTime);
  if (m_kRow.TutorialLiveTime < 1) return RD_GfxManager::Instance()->FindGfxAttachedData(m_iGfxID);
  return fProcessTime <= *m_fEndTime;
}

void LC_BeginnerTutorialSection_PlayGfx::_playGfx(double fProcessTime) {
  const std::string name(m_kRow.GfxName);
  const double end = m_fEndTime.value_or(fProcessTime + m_kRow.TutorialLiveTime);
  if (m_kRow.TargetBuildingTypeID >= 1) {
    const Ref<LC_Building_Base> building = _needBuilding() ? _findBuilding() : nullptr;
    if (!building) return;
    m_iGfxID = building->PlayGfx(name, true, end);
  } else {
    const Ref<SceneObject> node = _findNode(_findScreen());
    if (!node) return;
    m_iGfxID =
        UI_Helper::AttachGfxInUI(name, &node->GetTransform(), {}, {350, 350, 350}, {}, true, end, false, 1);
  }
  m_fEndTime = end;
}

bool LC_BeginnerTutorialSection_PlayAudio::UpdateLogic(double fProcessTime) {
  return m_kRow.AudioID >= 1 &&
         !_hasRunFor(std::max(static_cast<float>(m_kRow.TutorialLiveTime), 0.5f), fProcessTime);
}

// ---------------------------------------------------------------- the first raid

void LC_BeginnerTutorialSection_RadarWarning::Start() {
  LC_BeginnerTutorialSectionBase::Start();
  UI_Manager::Instance()->SetBeginnerWarningEffect();
  // Without a radar there is nothing to tap.
  m_bComplete = !UI_Manager::Instance()->SetRadarWarningEnable(true, {this, [this] { m_bComplete = true; }});
}

void LC_BeginnerTutorialSection_RadarWarning::End() {
  LC_BeginnerTutorialSectionBase::End();
  UI_Manager::Instance()->SetRadarWarningEnable(false, {});
}

void LC_BeginnerTutorialSection_Fighting::Start() {
  LC_BeginnerTutorialSectionBase::Start();
  LC_ECSBattleManager::Instance()->ShowTutorialBattle();
}
