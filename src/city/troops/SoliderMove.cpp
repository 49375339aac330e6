#include "city/troops/SoliderMove.h"

#include "app/log/GS_GameLog.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/troops/RegroupManager.h"
#include "city/troops/TableLength.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "protocol/Common.h"
#include "protocol/Unit.h"
#include "render/units/RD_SpriteManager.h"
#include "render/units/Rts_AnimationBase.h"
#include "util/UT_Helper.h"

using engine::Ref;
using engine::Vector3;

constexpr float secondsApart = 1.5f;
constexpr float degreesPerSecond = 300;
const Vector3 gate{60, 0, 42};

bool SoliderMove::MoveTo(const Vector3& start, const Protocol::ST_UnitAsset_PB& units) {
  if (units.units.size() != 1) {
    GS_GameLog::Log(engine::Concat("Error! 收取兵力种类个数不对:", units.units.size()));
    return false;
  }
  const Protocol::ST_Unit_PB& unit = *units.units[0];
  curUnitCF = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(static_cast<int32_t>(unit.unitid));
  if (!curUnitCF) return false;
  const int32_t displayNum = UT_Helper::GetUnitDisplayNum(curUnitCF->ID, unit.unitnum, "CollectNumber");

  const auto inlet = UT_Helper::ParseVectorInt2Parameter(curUnitCF->InletCoordinate);
  const Vector3 corner = RegroupManager::GetUnitMatrixStartPos(curUnitCF->ID);
  const auto& ends = RegroupManager::Instance()->UnitTypeEndPos;
  const auto end = ends.find(curUnitCF->Type);
  m_kRoute = {start, gate, Vector3(2 * float(inlet->X), 0, 2 * float(inlet->Y)),
              end != ends.end() ? end->second : Vector3(corner.x, 0, corner.z)};

  m_iUnfinished = displayNum;
  for (int32_t i = 0; i < displayNum; ++i)
    UT_CoroutineManager::Instance()->StartCast(_walk(float(i) * secondsApart), coroutList);
  return displayNum > 0;
}

void SoliderMove::Reuse() {
  for (const engine::TaskHandle& task : std::exchange(coroutList, {})) EndTask(task);
  for (const auto& soldier : std::exchange(ballList, {}))
    if (soldier) soldier->RemoveFromScene();
}

engine::Task SoliderMove::_walk(float delay) {
  if (delay > 0) co_await engine::Seconds(delay);
  if (const Ref<Rts_AnimationBase> soldier = _makeSoldier()) {
    ballList.push_back(soldier);
    for (const Vector3& waypoint : m_kRoute)
      for (bool hasArrived = false; soldier && !hasArrived;) {
        hasArrived = _step(soldier->GetTransform(), waypoint);
        co_await engine::NextFrame();
      }
    std::erase(ballList, soldier);
    if (soldier) soldier->RemoveFromScene();
  }
  if (--m_iUnfinished == 0) RegroupManager::Instance()->OnSoliderMoveDone(this);
}

Ref<Rts_AnimationBase> SoliderMove::_makeSoldier() {
  const auto soldier = RD_SpriteManager::Instance()->CreateSprite(curUnitCF->ID, SpriteColor::blue, true);
  if (!soldier) {
    engine::Log::Error(engine::Concat("找不到士兵模型: ", curUnitCF->MatrixResName));
    return {};
  }
  soldier->InitRtsData(curUnitCF->ID, SpriteColor::blue, SpriteAnimation::run, 0, 1, 1, false);
  engine::Transform& place = soldier->GetTransform();
  place.SetParent(&LC_SceneManager::Instance()->GetMainCity()->GetTransform());
  place.SetLocalScale(Vector3::One() * TableLength(curUnitCF->ModelZoom));
  place.SetPosition(m_kRoute[0]);
  return soldier;
}

bool SoliderMove::_step(engine::Transform& soldier, const Vector3& waypoint) const {
  using enum Protocol::UnitType;
  const auto kind = static_cast<Protocol::UnitType>(curUnitCF->Type);
  const bool turnsOnTheSpot = kind == UT_NORMAL_TANK || kind == UT_NORMAL_JIJIA;
  if (!turnsOnTheSpot && kind != UT_NORMAL_BUBING && kind != UT_NORMAL_FEIJI) return true;

  const float seconds = engine::Clock::Delta();
  const Vector3 way = waypoint - soldier.Position();
  // Rounding leaves him a hair beside a waypoint that he stands on.
  const bool isFacing =
      way.LengthSquared() < 1e-8f || RotateTowardsHorizontal(&soldier, way, degreesPerSecond * seconds, 1);
  if (turnsOnTheSpot && !isFacing) return false;

  Vector3 next;
  const float surplus = CommonUtil::MoveToPoint(soldier.Position(), waypoint, m_WalkSpeed * seconds, next);
  soldier.SetPosition(next);
  return surplus > 0;
}

bool SoliderMove::RotateTowardsHorizontal(engine::Transform* transform, const Vector3& direction,
                                          float rotateSpeed, float deviationDegree) {
  const float angle = GetHorizontalAngleBetween(transform->Forward(), direction);
  if (std::abs(angle) <= deviationDegree) return true;
  transform->Turn({0, std::copysign(std::min(std::abs(angle), rotateSpeed), angle), 0}, false);
  return std::abs(angle) <= rotateSpeed;
}

float SoliderMove::GetHorizontalAngleBetween(const Vector3& a, const Vector3& b) {
  return std::remainder(CommonUtil::GetRotateY(b) - CommonUtil::GetRotateY(a), 360.0f);
}

void Describe(engine::Class<SoliderMove>& type) {
  type.Base<engine::Behaviour>().Field<&SoliderMove::m_WalkSpeed>();
}
