#include "city/jobs/LC_LocalAction_ProduceResoure.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "app/time/UT_TimeManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/jobs/UI_ProductionResoureProcess.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBHelper.h"
#include "config/cells/Building.h"
#include "config/cells/Settings.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Log.h"
#include "protocol/City.h"
#include "protocol/Marches.h"
#include "stores/city/AS_LocalAction.h"
#include "ui/core/UI_Manager.h"

using engine::Ref;
using engine::SceneObject;

namespace {

constexpr auto PT_UI = UT_PrefabPoolManager::PrefabType::PT_UI;
constexpr float usualCollectTime = 3600;
constexpr float restSeconds = 3;

// Read once for all jobs.
struct CollectSettings {
  engine::OrderedMap<int32_t, float> m_kCollectMinTimeDic = cells::CollectTimes();
  float minValue = cells::CollectMinValue();
};

double Now() {
  return UT_TimeManager::Instance()->GetProcessTime();
}

}  // namespace

void LC_LocalAction_ProduceResoure::SetActionData(const Protocol::ST_LocalActionEntry_PB& kEntry) {
  LC_LocalAction_Base::SetActionData(kEntry);
  m_iCapacity = Protocol::Detail(kEntry.details, 0);
  _readCashType();
}

void LC_LocalAction_ProduceResoure::_readCashType() {
  const auto building = Store<AS_Building>()->FindDataEntry(m_iBuildingID);
  if (!building) return;
  const auto* level = LC_DBHelper::Instance()->GetBuildingLevelUpEntry(building->m_iBuildingTypeID,
                                                                       building->m_iBuildingLevel);
  if (const int32_t type = cells::ProducedCash(level)) m_iCashType = type;
}

float LC_LocalAction_ProduceResoure::GetCollectMinTime() const {
  const float* seconds = engine::PerGame<CollectSettings>()->m_kCollectMinTimeDic.Find(m_iCashType);
  return seconds ? *seconds : usualCollectTime;
}

float LC_LocalAction_ProduceResoure::collectMinValue() {
  return engine::PerGame<CollectSettings>()->minValue;
}

// ---------------------------------------------------------------- the bubble

bool LC_LocalAction_ProduceResoure::CanShowAction() const {
  using enum Protocol::ActionType;
  if (m_bPlaying || !_isCityShown()) return false;
  for (const auto construction : {AT_BUILD_EMPTY, AT_BUILD_LEVELUP})
    if (Store<AS_LocalAction>()->HaveActionInBuildingByType(m_iBuildingID, construction)) return false;
  const float minTime = GetCollectMinTime();
  if (m_kLastPlayCollectTime && Now() - *m_kLastPlayCollectTime < minTime) return false;
  return float(int64_t{static_cast<int32_t>(m_ulActionTotalTime)} - m_iActionLeftTime) > minTime;
}

bool LC_LocalAction_ProduceResoure::UpdateAction() {
  LC_LocalAction_Base::UpdateAction();
  if (m_iCashType == 0) _readCashType();  // the job may have come before its building
  if (!CanShowAction()) {
    _hideUI_Progress();
    return true;
  }
  if (!m_kUI_Bubble) _showUI_Progress();
  if (!m_kUI_Bubble) return true;
  m_kUI_Bubble->UpdateAction(float(m_iActionRemainTime), float(m_iActionLeftTime), true);
  const bool isCovered = UI_Manager::Instance()->GetUISystem("UI_SYSTEM_WORLDMAP");
  if (std::exchange(m_bInWorldMapModel, isCovered) != isCovered) m_kUI_Bubble->SetEnable(!isCovered);
  return true;
}

void LC_LocalAction_ProduceResoure::_showUI_Progress() {
  LC_Building_Base* building = GetRelativeBuilding();
  if (!building) return _reportShowError();
  const Ref<UT_PrefabPoolManager> pools = UT_PrefabPoolManager::Instance();
  const auto object = pools->Alloc<SceneObject>(PT_UI, "UI_ProductionResourceProcess");
  if (!object) return;
  m_kUI_Bubble = object->Get<UI_ProductionResoureProcess>();
  if (!m_kUI_Bubble) return pools->Dealloc(PT_UI, object);
  object->GetTransform().SetParent(UI_Manager::Instance()->m_kLowScreenUIRoot, false);
  object->GetTransform().SetLocalPosition({});
  m_bInWorldMapModel = false;
  m_kUI_Bubble->InitData(m_uiActionID, float(m_iActionRemainTime), float(m_iActionLeftTime), m_iCapacity,
                         m_iCashType);
  m_kUI_Bubble->FollowBuilding(building);
}

void LC_LocalAction_ProduceResoure::_hideUI_Progress() {
  const Ref<UI_ProductionResoureProcess> bubble = std::exchange(m_kUI_Bubble, {});
  if (!bubble) return;
  if (const auto pools = UT_PrefabPoolManager::Instance()) pools->Dealloc(PT_UI, bubble->Owner());
}

// ---------------------------------------------------------------- collecting

void LC_LocalAction_ProduceResoure::PlayAnimation() {
  m_bPlaying = true;
  m_kLastPlayCollectTime = Now();
  bool isFlying = false;
  if (m_kUI_Bubble) engine::Guarded(*this, [&] { isFlying = m_kUI_Bubble->PlayAnimation(); });
  if (!isFlying) OnPlayFinished();
}

void LC_LocalAction_ProduceResoure::OnPlayFinished() {
  engine::Tweens::Call(restSeconds, {this, [this] { m_bPlaying = false; }});
}
