#include "battle/classic/prototypes/LC_Scene_Fight.h"

#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "battle/classic/prototypes/LC_Unit_Base.h"
#include "engine/core/Class.h"
#include "engine/graphics/Atmosphere.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/social/AS_Mail.h"

using enum UT_PrefabPoolManager::PrefabType;

void EarlyBattleScene::OnInit() {
  engine::Scenes::Keep(*Owner());
}

void EarlyBattleScene::ShowScene() {
  LC_SceneBase::ShowScene();
  Owner()->SetActive(true);
  if (const engine::Ref<CA_GameCamera> camera = GameMain::Instance()->m_kMainCamera)
    camera->SetCameraControllerType(CA_GameCamera::ControllerType::CT_NONE);
  float& shadowDistance = engine::Atmosphere::Current().shadowDistance;
  if (!m_fFormerShadowDistance) m_fFormerShadowDistance = shadowDistance;
  shadowDistance = 200;
  m_kBattleInfoPB = Store<AS_Mail>()->GetBattleInfo(LC_SceneManager::Instance()->BattleMailID());
}

// Hidden, or destroyed while it is shown.
void EarlyBattleScene::OnDisabled() {
  if (m_fFormerShadowDistance) engine::Atmosphere::Current().shadowDistance = *m_fFormerShadowDistance;
  m_fFormerShadowDistance.reset();
}

void EarlyBattleScene::HideScene() {
  Owner()->SetActive(false);
  _setStage(StageType::ST_FIGHT_END);
}

void EarlyBattleScene::StartPlayBack(std::shared_ptr<Protocol::ST_BattleInfo_PB> report) {
  m_kBattleInfoPB = std::move(report);
  _setStage(StageType::ST_FIGHTING);
}

void EarlyBattleScene::_setStage(StageType stage) {
  if (std::exchange(m_eCurrentStageType, stage) == stage) return;
  if (stage == StageType::ST_FIGHTING) {
    m_iCurrentRound = 0;
    m_fCurrentRoundStartTime = 0;
  }
  if (stage != StageType::ST_FIGHT_END) return;
  for (UnitsMap* side : {&m_kUnitsMap_FactionA, &m_kUnitsMap_FactionB})
    for (const auto& [type, entry] : std::exchange(*side, {}))
      if (entry.m_kUnit) UT_PrefabPoolManager::Instance()->Dealloc(PT_MODEL, entry.m_kUnit->Owner());
}

void EarlyBattleScene::NotifyUnitBeHit(int32_t unitTypeID, int32_t factionIndex) {
  UnitEntry* entry = (factionIndex == 0 ? m_kUnitsMap_FactionA : m_kUnitsMap_FactionB).Find(unitTypeID);
  if (!entry) return;
  const int32_t gap = entry->m_iUnitShowCount - entry->m_iUnitLeftCount;
  if (gap > 0) entry->m_iUnitShowCount -= gap < 3 ? gap : gap / 2;
}

engine::Ref<engine::SceneObject> EarlyBattleScene::CreateUnit(const std::string& name) {
  return UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(PT_ART_CHARACTER_ARMS, name,
                                                                      &GetTransform());
}

void LC_Scene_Fight::SetRound(int32_t round) {
  if (round <= m_iCurrentRound) return;
  m_iCurrentRound = round;
  m_fCurrentRoundStartTime = UT_TimeManager::Instance()->GetProcessTime();
}

bool LC_Scene_BattleReplay::IsRoundOver() const {
  constexpr float roundTime = 3;
  return CurrentStageType() == StageType::ST_FIGHTING &&
         UT_TimeManager::Instance()->GetProcessTime() >= m_fCurrentRoundStartTime + roundTime;
}

void Describe(engine::Class<LC_Scene_Fight>& type) {
  type.Base<LC_SceneBase>();
}

void Describe(engine::Class<LC_Scene_BattleReplay>& type) {
  type.Base<LC_SceneBase>();
}
