#include "world/entries/Monsters.h"

#include "app/device/UT_PerformanceSettings.h"
#include "app/lua/LC_LuaHelper.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "protocol/March.h"
#include "protocol/WorldEntries.h"
#include "ui/core/UI_Manager.h"
#include "util/UT_Helper.h"
#include "world/scene/LC_Scene_World.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

using engine::Random;
using engine::Ref;
using engine::SceneObject;
using engine::Tweens;
using engine::Vector3;
using enum LC_WorldEntry_MonsterBase::MeshAnimaState;

void LC_WorldEntry_MonsterBase::PlayDeath() {
  // Troops ask for it in every frame; begun anew each time, it would never get beyond its start.
  if (std::exchange(curAnimaState, Die) == Die) return;
  if (m_kAnimaModel) Tweens::Kill(m_kAnimaModel);  // it may have been on its way
  PlayAnimation(AnimationName::DEAD_1, true, false);
}

void LC_WorldEntry_MonsterBase::PlayIdle() {
  if (curAnimaState == Attack) curAnimaState = Idle;
}

void LC_WorldEntry_MonsterBase::RefreshSimpleData(const SimpleInfo& kSimple) {
  LC_WorldEntryBase::RefreshSimpleData(kSimple);
  if (curAnimaState != Die || !kSimple || Has(*kSimple, Protocol::WorldDataStatus::WDS_Delete)) return;
  curAnimaState = Idle;  // another one has come while nobody looked
  PlayAnimation(AnimationName::IDLE_1, true, true);
}

void LC_WorldEntry_MonsterBase::_onMeshLoaded(SceneObject* kMesh) {
  LC_WorldEntryBase::_onMeshLoaded(kMesh);
  if (m_kMesh && m_kMesh->GetTransform().ChildCount() > 0) m_kAnimaModel = m_kMesh->GetTransform().ChildAt(0);
  curAnimaState = Idle;
}

void LC_WorldEntry_MonsterBase::UpdateLogic() {
  const Ref<UI_WorldEntryTitleBase> title = m_kUI_WorldEntryBaseTitle;
  if (m_kAnimaModel && title && title->BottomTransform)
    title->BottomTransform->SetPosition(m_kAnimaModel->Position() - TitleOffsetFromModel);
}

bool LC_WorldEntry_MonsterBase::_takesTaps() {
  return UI_Manager::Instance()->IsMainUIInTop() && LC_WorldManager::Instance()->IsInMyServer();
}

void LC_WorldEntry_MonsterBase::_openScreen(const std::string& kScreen) const {
  LC_LuaHelper::OpenScreenWith(kScreen, {m_ullID});
  LC_SceneManager::Instance()->GetWorldScene()->ClearFollowID();
}

// ---------------------------------------------------------------- a single one

void LC_WorldEntry_WildMonster::resetAnima() {
  curAnimaState = Idle;
  // Neighbours are not to wander in step.
  m_flastUpdateTime = -Random::Range(0.0f, m_fIdleUpdateDuration + m_fMoveUpdateDuration);
  if (!m_kAnimaModel) return;
  Tweens::Kill(m_kAnimaModel);
  m_kAnimaModel->SetLocalPosition({});
  m_kAnimaModel->SetLocalRotation({});
}

void LC_WorldEntry_WildMonster::_onMeshLoaded(SceneObject* kMesh) {
  LC_WorldEntry_MonsterBase::_onMeshLoaded(kMesh);
  resetAnima();
  const Ref<UI_WorldEntryTitleBase> title = m_kUI_WorldEntryBaseTitle;
  if (!m_kAnimaModel || !title) return;
  const Vector3 body = m_kAnimaModel->Position();
  if (title->BottomTransform) TitleOffsetFromModel = body - title->BottomTransform->Position();
  if (title->TopTransform) BarOffsetFromModel = body - title->TopTransform->Position();
}

void LC_WorldEntry_WildMonster::PlayAttack(const Vector3& faceTo) {
  if (curAnimaState == Attack || curAnimaState == Die) return;
  curAnimaState = Attack;
  PlayAnimation(AnimationName::ATTACK_1, false, true);
  if (!m_kAnimaModel) return;
  Tweens::Kill(m_kAnimaModel);
  m_kAnimaModel->SetForward(faceTo);
}

void LC_WorldEntry_WildMonster::UpdateLogic() {
  if (!m_kAnimaModel) return;
  m_flastUpdateTime += engine::Clock::Delta();
  if (curAnimaState == Idle && m_flastUpdateTime > m_fIdleUpdateDuration &&
      UT_PerformanceSettings::Instance()->CurrentQuality() > UT_Helper::LOW_QUALITY) {
    _wander();
  } else if (curAnimaState == Move && m_flastUpdateTime > m_fMoveUpdateDuration) {
    curAnimaState = Idle;
    m_flastUpdateTime = 0;
  }
  static constexpr AnimationName byState[] = {AnimationName::IDLE_1, AnimationName::WALK_1,
                                              AnimationName::ATTACK_1, AnimationName::DEAD_1};
  PlayAnimation(byState[static_cast<size_t>(curAnimaState)], false, curAnimaState != Die);  // it falls once

  LC_WorldEntry_MonsterBase::UpdateLogic();
  if (const Ref<UI_WorldEntryTitleBase> title = m_kUI_WorldEntryBaseTitle; title && title->TopTransform)
    title->TopTransform->SetPosition(m_kAnimaModel->Position() - BarOffsetFromModel);
}

void LC_WorldEntry_WildMonster::_wander() {
  constexpr float reach = 0.5f, turnSeconds = 0.3f;
  curAnimaState = Move;
  m_flastUpdateTime = 0;
  const engine::Transform& home = *m_kAnimaModel->Parent();
  Vector3 target = home.Position() + Vector3{Random::Range(-reach, reach), 0, Random::Range(-reach, reach)};
  target.y = m_kAnimaModel->Position().y;
  Tweens::Face(m_kAnimaModel, target, turnSeconds);
  // Locally, since the entry may be moved out of the way meanwhile.
  Tweens::MoveLocal(m_kAnimaModel, home.ToLocal(target), m_fMoveUpdateDuration);
}

void LC_WorldEntry_WildMonster::OnTap(const engine::TapGesture& kGesture) {
  if (!_takesTaps()) return;
  LC_WorldEntryBase::OnTap(kGesture);
  if (!_showGuide(Guide::Monster)) _openScreen("UI_SYSTEM_BIGMAP_MONSTER_TIP");
}

void LC_WorldEntry_WildMonster::GetValidActionTypeList(Actions& kActions) const {
  if (_currentInfo()) kActions.push_back(Protocol::ActionType::AT_WORLDMAP_ATTCK);
}

// ---------------------------------------------------------------- one for rallies

void LC_WorldEntry_WildMonster_Multi::_onMeshLoaded(SceneObject* kMesh) {
  LC_WorldEntry_MonsterBase::_onMeshLoaded(kMesh);
  TitleOffsetFromModel = {0.6f, 0.6f, 0.6f};
  UpdateLogic();
}

void LC_WorldEntry_WildMonster_Multi::OnTap(const engine::TapGesture& kGesture) {
  if (!_takesTaps() || _showGuide(Guide::Monster)) return;
  LC_WorldEntryBase::OnTap(kGesture);
  _openScreen("UI_SYSTEM_BIGMAP_MONSTER_MULTI");
}

void LC_WorldEntry_WildMonster_Multi::GetValidActionTypeList(Actions& kActions) const {
  if (_currentInfo()) kActions.push_back(Protocol::ActionType::AT_WORLDMAP_MASS);
}

void Describe(engine::Class<LC_WorldEntry_MonsterBase>& type) {
  type.Base<LC_WorldEntryBase>();
}
void Describe(engine::Class<LC_WorldEntry_WildMonster>& type) {
  type.Base<LC_WorldEntry_MonsterBase>();
}
void Describe(engine::Class<LC_WorldEntry_WildMonster_Multi>& type) {
  type.Base<LC_WorldEntry_MonsterBase>();
}
