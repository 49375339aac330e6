#include "world/marches/RD_WorldLineBase.h"

#include "app/GameMain.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "protocol/Marches.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_League.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"
#include "world/marches/LC_GlobalAction_Base.h"
#include "world/marches/RD_WorldLineAttack.h"
#include "world/marches/RD_WorldLineVehicle.h"
#include "world/marches/TroopFigures.h"
#include "world/scene/LC_Scene_World.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using enum Protocol::ActionType;
using enum Protocol::MapStageType;
using enum UT_PrefabPoolManager::PrefabType;

template <class Kind>
static Ref<RD_WorldLineBase> TakeLine(const char* kTemplate) {
  const Ref<SceneObject> object = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(PT_TERRAIN, kTemplate);
  if (!object) return nullptr;
  engine::Transform& place = object->GetTransform();
  place.SetLocalPosition({});
  place.SetLocalRotation({});
  place.SetLocalScale(Vector3::One());
  const Ref<Kind> line = object->Get<Kind>();
  return line ? line.Get() : &object->Add<Kind>();
}

Ref<RD_WorldLineBase> RD_WorldLineBase::CreateWorldLine(Action* kAction) {
  const Protocol::ActionType type = kAction->m_eActionType;
  const Ref<RD_WorldLineBase> line = type == AT_WORLDMAP_COLLECT || type == AT_WORLDMAP_TRANSPORT
                                         ? TakeLine<RD_WorldLineGather>("WorldLine_Gather")
                                     : type == AT_WORLDMAP_SPYINTO || type == AT_WORLDMAP_SPY
                                         ? TakeLine<RD_WorldLineSpy>("WorldLine_Spy")
                                         : TakeLine<RD_WorldLineAttack>("WorldLine_Attack");
  if (!line) return nullptr;
  line->m_kBatchLine = line->Get<engine::LineRenderer>();
  line->m_kTip = line->GetTransform().ChildAt(0);
  if (line->m_kTip->ChildCount() > 0) engine::Log::Error("RD_WorldLineBase is not New");
  line->_layFor(*kAction);
  line->UpdateData(kAction);
  return line;
}

engine::Color RD_WorldLineBase::GetLineColor(const Action& kAction) {
  if (GameMain::Instance()->IsMyID(kAction.m_ullUserID)) return {0, 1, 0, 1};
  if (Store<AS_League>()->IsMyFriend(kAction.m_ullUserID)) return {0, 0, 1, 1};
  const int32_t target = kAction.m_iWorldTileID_End;
  if (Store<AS_UserInfo>()->IsAttackMyCity(target) || LC_WorldManager::Instance()->IsAttackMyUnit(target))
    return {1, 0, 0, 1};
  return engine::Color::White();
}

void RD_WorldLineBase::_paint(const Action& kAction) {
  engine::Gradient gradient;
  gradient.SetColors({{0, GetLineColor(kAction)}});
  m_kBatchLine->SetGradient(std::move(gradient));
}

void RD_WorldLineBase::_layFor(const Action& kAction) {
  SetLinePos(kAction.m_iWorldTileID_Start, kAction.m_iWorldTileID_End, Protocol::Side(kAction.m_iStartScope),
             Protocol::Side(kAction.m_iEndScope), kAction.m_kAS_Unit);
}

void RD_WorldLineBase::_setPoints() {
  constexpr float pointGap = 50;
  const Vector3 lift{0, 0.1f, 0};
  std::vector<Vector3> points;
  for (float along = 0; along <= m_fLineLength; along += pointGap)
    points.push_back(m_kLinePos_Start + m_kLineDir * along + lift);
  points.push_back(m_kLinePos_End + lift);
  m_kBatchLine->SetPoints(std::move(points));
}

void RD_WorldLineBase::SetLinePos(int32_t iStartTile, int32_t iEndTile, int32_t iStartScope,
                                  int32_t iEndScope, Units kUnits) {
  m_bInUse = true;
  eStage = {};
  m_eActionType = {};
  m_lGlobalActionID = 0;
  m_kUnitAsset = std::move(kUnits);
  m_iStartTile = iStartTile;
  m_iEndTile = iEndTile;
  m_kLinePos_Start = LC_Helper::GetWorldTilePosition(iStartTile, std::clamp(iStartScope, 0, 100));
  m_kLinePos_End = LC_Helper::GetWorldTilePosition(iEndTile, std::clamp(iEndScope, 0, 100));
  const Vector3 way = (m_kLinePos_End - m_kLinePos_Start) * Vector3(1, 0, 1);
  m_fLineLength = way.Length();
  m_kLineDir = way.Normalized();
  _setPoints();
  _show(true);  // it may have gone back to its pool while it was hidden
  m_kTip->SetPosition(m_kLinePos_Start);
  m_kTip->SetForward(m_kLineDir);
}

void RD_WorldLineBase::UpdateData(Action* kAction) {
  if (!LC_SceneManager::Instance()->GetWorldScene()) return;
  Action& action = *kAction;
  // When a city at one of its ends has moved, the troops go on, fight or come home along the new line.
  if (action.m_iWorldTileID_Start != m_iStartTile || action.m_iWorldTileID_End != m_iEndTile) _layFor(action);
  CalcSpeed(action);
  _paint(action);  // what stands at its target may become known only now
  m_lGlobalActionID = action.m_ullActionID;
  m_lUserID = action.m_ullUserID;
  m_eActionType = action.m_eActionType;

  OnBeginUpdate(action);
  const Protocol::MapStageType stage = action.m_eActionStage;
  const bool isNew = stage != eStage;
  if (isNew) m_fActionRemainTime = -1;  // so that the tip sets off
  if (stage == MST_MARCH) {
    m_kTip->SetForward(m_kLineDir);
    if (isNew) OnEnterMarch(action);
    OnUpdateMarch(action);
  } else if (stage == MST_WORKING) {
    if (isNew) OnEnterWorking(action);
    OnUpdateWorking(action);
  } else if (stage == MST_BACK) {
    m_kTip->SetForward(-m_kLineDir);
    if (isNew) OnEnterBack(action);
    OnUpdateBack(action);
  }
  if (!m_bInUse) return;  // it has given itself back
  eStage = stage;
  OnUpdate(action);
}

void RD_WorldLineBase::CalcSpeed(const Action& kAction) {
  const Vector3 way = m_kLinePos_End - m_kLinePos_Start;
  const auto seconds = static_cast<float>(std::max(1, kAction.GetActionTotalTime()));
  const float speed = std::clamp((std::abs(way.x) + std::abs(way.z)) * 100 / seconds / 20, 1.0f, 20.0f);
  if (std::exchange(m_kLineSpeed, speed) != speed) OnSpeedChanged(speed);
}

void RD_WorldLineBase::OnSpeedChanged(float fSpeed) {
  const int32_t level = fSpeed <= 1 ? 1 : fSpeed >= 2.5f ? 8 : fSpeed >= 2 ? 4 : 2;
  m_kBatchLine->SetSharedMaterial(LC_SceneManager::Instance()->GetWorldScene()->GetLineMat(level));
}

void RD_WorldLineBase::OnEnterMarch(Action& kAction) {
  _show(true);
  m_kTip->SetPosition(m_kLinePos_Start + m_kLineDir * (m_fLineLength * kAction.GetProgress()));
}

void RD_WorldLineBase::OnUpdateMarch(Action& kAction) {
  if (_takeRemainTime(kAction)) TroopFigures::Glide(*m_kTip, m_kLinePos_End, kAction.GetActionLeftTime());
}

void RD_WorldLineBase::OnEnterBack(Action& kAction) {
  // Those in view turn round where they are, unless the computer has slept meanwhile.
  constexpr float mostAside = 10;
  const Vector3 place = m_kLinePos_End - m_kLineDir * (m_fLineLength * kAction.GetProgress());
  if (eStage == Protocol::MapStageType() || !m_kTip->Owner()->ActiveSelf() ||
      Distance(m_kTip->Position(), place) > mostAside)
    m_kTip->SetPosition(place);
  _show(true);
  const std::vector<Vector3>& points = m_kBatchLine->Points();
  m_kBatchLine->SetPoints({points.rbegin(), points.rend()});
}

void RD_WorldLineBase::OnUpdateBack(Action& kAction) {
  if (_takeRemainTime(kAction)) TroopFigures::Glide(*m_kTip, m_kLinePos_Start, kAction.GetActionLeftTime());
}

void RD_WorldLineBase::DeleteWorldLine() {
  m_bInUse = false;
  engine::Tweens::Kill(m_kTip);
  m_kTip->Owner()->SetActive(false);
  UT_PrefabPoolManager::Instance()->Dealloc(PT_TERRAIN, Owner());
}

int32_t RD_WorldLineBase::GetUnitAngle() const {
  return m_kTip ? TroopFigures::AngleOf(*m_kTip) : 0;
}

void RD_WorldLineBase::_show(bool bShow) {
  m_kTip->Owner()->SetActive(bShow);
  m_kBatchLine->SetEnabled(bShow);
}

bool RD_WorldLineBase::_takeRemainTime(const Action& kAction) {
  if (std::exchange(m_fActionRemainTime, kAction.m_iActionRemainTime) != kAction.m_iActionRemainTime)
    return true;
  constexpr int32_t mostLate = 3;  // in seconds; the server's clock always leaps a little
  const int32_t left = kAction.GetActionLeftTime();
  return left > 0 && TroopFigures::SecondsToGo(*m_kTip) > left + mostLate;
}

bool RD_WorldLineBase::_isTipInView() const {
  const Vector3 place = m_kTip->Position();
  return LC_WorldManager::Instance()->CurViewRect().Contains({place.x, place.z});
}

void Describe(engine::Class<RD_WorldLineBase>& type) {
  type.Base<engine::Behaviour>().Field<&RD_WorldLineBase::m_kTip>();
}
