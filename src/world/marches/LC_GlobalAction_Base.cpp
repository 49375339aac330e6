/*
 * Holds one march as the server last described it, and works out from the server's clock how far
 * it has come. SetActionData copies the entry into plain fields, refreshes the time left and tells
 * the update listeners; UpdateAction refreshes that time again and shows the march when it may be
 * seen. Showing, updating and ending are passed on to scripts through LC_GlobalActionManager. The
 * time left feeds GetProgress, which in turn places the camera when LookAtWorldLine has no line to
 * follow. SetActionData has to run before the other methods have anything to work with.
 */
#include "world/marches/LC_GlobalAction_Base.h"

#include "app/GameMain.h"
#include "app/scenes/LC_SceneBase.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "net/NW_Helper.h"
#include "protocol/Marches.h"
#include "protocol/Times.h"
#include "protocol/Unit.h"
#include "render/camera/CA_Controller_Base.h"
#include "ui/core/UI_Manager.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/marches/RD_WorldLineBase.h"

using engine::SceneObject;
using engine::Vector3;
using namespace Protocol;

// The object that the camera follows is made under GameMain, not under the march, so it would
// outlive the march if it weren't destroyed here.
LC_GlobalAction_Base::~LC_GlobalAction_Base() {
  if (m_kObejctCameraLookAt) engine::Destroy(m_kObejctCameraLookAt);
}

// The entry must not be null. It is kept in m_kPB as well, because the version, the hit value and
// the serialized text are read from it later.
void LC_GlobalAction_Base::SetActionData(Entry kEntry) {
  m_kPB = std::move(kEntry);
  const ST_GlobalActionEntry_PB& entry = *m_kPB;
  m_ullActionID = entry.actionid;
  m_ullUserID = entry.uid;
  m_eActionType = static_cast<ActionType>(entry.actiontype);
  m_eOriActionType = static_cast<ActionType>(entry.oriActionType);
  m_eActionStage = static_cast<MapStageType>(entry.stage);
  m_ullActionStartServerTime = entry.starttime;
  m_iActionRemainTime = static_cast<int32_t>(entry.remaintime);
  m_ulTotalTime = entry.totaltime;
  m_ullTargetWorldEntryID = entry.worldDataID;
  m_iWorldTileID_Start = static_cast<int32_t>(entry.startTileID);
  m_iWorldTileID_End = static_cast<int32_t>(entry.endTileID);
  m_iStartScope = entry.startScope;
  m_iEndScope = entry.endScope;
  m_kAS_Unit = entry.units;
  m_kAppendData = entry.appenddata;
  m_iParentID = entry.parentID;
  m_ullLeagueID = entry.leagueID;
  int32_t* const heroes[] = {&m_iHeroID_1, &m_iHeroID_2, &m_iHeroID_3};
  // There are only three slots, so a longer list is ignored as a whole instead of running past the
  // array.
  if (entry.heroIDList.size() <= std::size(heroes))
    for (size_t i = 0; i < entry.heroIDList.size(); ++i)
      *heroes[i] = static_cast<int32_t>(entry.heroIDList[i]);
  // Only collecting marches have their speed read from the appended text; for other types it is 0.
  // The test needs m_eActionType, which is set above.
  m_iCollectSpeed =
      m_eActionType == ActionType::AT_WORLDMAP_COLLECT ? AppendedNumber(m_kAppendData, "collectspeed") : 0;
  // The time left is worked out before the listeners are told, so that they don't read the value
  // of the former entry.
  _updateActionLeftTime();
  LC_GlobalActionManager::Instance()->NotifyUpdate(this);
}

void LC_GlobalAction_Base::_updateActionLeftTime() {
  const auto passed =
      static_cast<int32_t>(UT_TimeManager::Instance()->GetServerTime() - m_ullActionStartServerTime);
  // With 120 seconds remaining at 1000, the time left is 75 at 1045 and 0 at 1130, not -10. If the
  // client's idea of server time lags and says 998, it is 122, more than the whole stage. The
  // subtraction is done in 64 bits so that it can't overflow.
  m_iActionLeftTime =
      static_cast<int32_t>(std::clamp<int64_t>(int64_t{m_iActionRemainTime} - passed, 0, INT32_MAX));
}

float LC_GlobalAction_Base::GetProgress() const {
  // Guards the division for a stage without a length, which counts as not begun.
  if (m_iActionRemainTime < 1) return 0;
  // 75 seconds left of 120 give 0.375. The clamp keeps the result at 0 when the time left is
  // greater than the stage, as happens while the clock lags behind the start.
  return engine::Clamp01(1 - static_cast<float>(m_iActionLeftTime) / static_cast<float>(m_iActionRemainTime));
}

uint64_t LC_GlobalAction_Base::GetActionSpeedUpTime() const {
  return SecondsUntil(m_ulTotalTime, static_cast<uint64_t>(m_iActionRemainTime));
}

bool LC_GlobalAction_Base::ActionFinished() const {
  // The shorter duration decides: 90 remaining of a total of 120 gives 90. A negative remaining
  // time becomes a huge unsigned number here, so the total is taken instead.
  const uint64_t length = std::min(m_ulTotalTime, static_cast<uint64_t>(m_iActionRemainTime));
  // Asks the clock itself, so the result doesn't depend on when UpdateAction last ran. The moment
  // of the end doesn't count as finished yet, only what comes after it.
  return UT_TimeManager::Instance()->GetServerTime() > Later(m_ullActionStartServerTime, length);
}

// Gives 0 for a march that came without unit data.
uint64_t LC_GlobalAction_Base::GetUnitCount() const {
  uint64_t count = 0;
  if (m_kAS_Unit)
    for (const auto& unit : m_kAS_Unit->units) count += unit->unitnum;
  return count;
}

std::string LC_GlobalAction_Base::GetActionLuaBuffer() const {
  // Empty both when no entry has been set and when it can't be serialized, so a caller can't tell
  // the two apart.
  return m_kPB ? NW_Helper::SerializeProtocol(*m_kPB).value_or("") : "";
}

void LC_GlobalAction_Base::EndAction() {
  // The listeners are told before the line is hidden, so they can still read it. The march itself
  // stays in the manager's map, from which the caller has to remove it.
  LC_GlobalActionManager::Instance()->NotifyEnd(this);
  HideAction();
}

bool LC_GlobalAction_Base::UpdateAction() {
  _updateActionLeftTime();
  // Returns false once the time is up, but neither hides nor ends the march; that waits for word
  // from the server.
  if (m_iActionLeftTime < 1) return false;
  // IsShowAction is false in this class, so a kind has to override it, or ShowAction would run,
  // and tell scripts, at each update while the march is in sight.
  if (!IsShowAction() && CanShowAction()) ShowAction();
  return true;
}

// Tells the show listeners and makes no line itself.
void LC_GlobalAction_Base::ShowAction() {
  LC_GlobalActionManager::Instance()->NotifyShow(this);
}

// The world scene must exist and neither of the two screens named below may be open. The view is
// asked last, after these simpler conditions.
bool LC_GlobalAction_Base::CanShowAction() const {
  const engine::Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  if (!scenes || !scenes->GetScene(SceneType::ST_WORLD)) return false;
  const UI_Manager& screens = *UI_Manager::Instance();
  if (screens.GetUISystem("UI_SYSTEM_WORLDMAP") || screens.GetUISystem("UI_SYSTEM_SERVERLIST")) return false;
  const LC_WorldManager& world = *LC_WorldManager::Instance();
  return world.IsInMyServer() && world.ActionIsInsight(world.CurViewRect(), this);
}

void LC_GlobalAction_Base::_hideWorldLine() {
  // The member is emptied before the line is deleted, so a second call finds nothing to do. That
  // matters because ending a march and then removing it hides it twice.
  if (const engine::Ref<RD_WorldLineBase> line = std::exchange(m_kWorldLine, nullptr))
    line->DeleteWorldLine();
}

SceneObject* LC_GlobalAction_Base::GetWorldLineVisibleData() const {
  return m_kWorldLine && m_kWorldLine->m_kTip ? m_kWorldLine->m_kTip->Owner() : nullptr;
}

// Works in three steps when there is no line: the first call looks at the point reached by now,
// the second makes an object there and sets it gliding, and later ones follow that object. As soon
// as a line has a tip, the view follows the tip instead.
void LC_GlobalAction_Base::LookAtWorldLine(CA_Controller_Base* kCamera) {
  if (const SceneObject* tip = GetWorldLineVisibleData()) {
    // The tip takes over, so the glide is dropped and the flag cleared; if the line goes away
    // later, a new glide starts from the progress at that time. The Ref isn't reset by hand, so
    // the test for it further down relies on its reading null once the object is destroyed.
    if (m_kObejctCameraLookAt) engine::DestroyNow(m_kObejctCameraLookAt);
    m_kHasSetTargetTile = false;
    return kCamera->LookAt(tip->GetTransform().Position(), true);
  }
  if (!std::exchange(m_kHasSetTargetTile, true)) {
    Vector3 from = LC_Helper::GetWorldTilePosition(m_iWorldTileID_Start, Side(m_iStartScope));
    m_kTargetTilePosition = LC_Helper::GetWorldTilePosition(m_iWorldTileID_End, Side(m_iEndScope));
    // The start and end tiles stay those of the way out, so on the way back the two points change
    // places.
    if (m_eActionStage == MapStageType::MST_BACK) std::swap(from, m_kTargetTilePosition);
    if (m_eActionStage == MapStageType::MST_WORKING) from = m_kTargetTilePosition;  // it is there
    // At a progress of 0.375 on a route from x = 0 to x = 80, this is x = 30.
    m_kPointCameraLookAt = Lerp(from, m_kTargetTilePosition, GetProgress());
    return kCamera->LookAt(m_kPointCameraLookAt, true);
  }
  if (!m_kObejctCameraLookAt) {
    m_kObejctCameraLookAt = &SceneObject::New("CameraLookAt", &GameMain::Instance()->GetTransform());
    engine::Transform& point = m_kObejctCameraLookAt->GetTransform();
    point.SetPosition(m_kPointCameraLookAt);
    // Covers the rest of the route in the time left: 50 units in 75 seconds is the same pace as 80
    // in 120, so the view keeps step with the march. That holds only with linear easing.
    engine::Tweens::Move(&point, m_kTargetTilePosition, static_cast<float>(m_iActionLeftTime))
        .SetEase(engine::Ease::Linear);
  }
  kCamera->LookAt(m_kObejctCameraLookAt->GetTransform().Position(), true);
}

void Describe(engine::Class<LC_GlobalAction_Base>& type) {
  using T = LC_GlobalAction_Base;
  // Two names differ by one letter's case and give different things: GetActionTotalTime is the
  // length of the present stage from m_iActionRemainTime, while GetActionTotalTIme is
  // m_ulTotalTime as text. GetMapStageType is a second name for GetActionStage.
  type.Scriptable()
      .Field<&T::m_ullActionID>()
      .Field<&T::m_ullUserID>()
      .Field<&T::m_eActionType>()
      .Field<&T::m_eOriActionType>()
      .Field<&T::m_eActionStage>()
      .Field<&T::m_ullActionStartServerTime>()
      .Field<&T::m_iActionRemainTime>()
      .Field<&T::m_iActionLeftTime>()
      .Field<&T::m_ullTargetWorldEntryID>()
      .Field<&T::m_iWorldTileID_Start>()
      .Field<&T::m_iWorldTileID_End>()
      .Field<&T::m_iHeroID_1>()
      .Field<&T::m_iHeroID_2>()
      .Field<&T::m_iHeroID_3>()
      .Field<&T::m_iParentID>()
      .Field<&T::m_ullLeagueID>()
      .Field<&T::m_iStartScope>()
      .Field<&T::m_iEndScope>()
      .Field<&T::m_ulTotalTime>()
      .Field<&T::m_fLastRequestEndTime>()
      .Field<&T::m_kAppendData>()
      .Field<&T::m_iCollectSpeed>()
      .Field<&T::m_kAS_Unit>()
      .Field<&T::m_kWorldLine>()
      .Field<&T::m_kPB>()
      .Method<&T::StartAction>()
      .Method<&T::EndAction>()
      .Method<&T::CancelAction>()
      .Method<&T::UpdateAction>()
      .Method<&T::ShowAction>()
      .Method<&T::HideAction>()
      .Method<&T::IsShowAction>()
      .Method<&T::CanShowAction>()
      .Method<&T::GetActionDescribtion>()
      .Method<&T::_hideWorldLine>()
      .Method<&T::GetActionID>()
      .Method<&T::GetParentID>()
      .Method<&T::GetWorldEntryID>()
      .Method<&T::GetActionType>()
      .Method<&T::GetActionStage>()
      .Method<&T::GetVersion>()
      .Method<&T::GetUnitCount>()
      .Method<&T::GetActionLuaBuffer>()
      .Method<&T::GetActionLeftTime>()
      .Method<&T::GetActionTotalTime>()
      .Method<&T::GetProgress>()
      .Method<&T::GetActionSpeedUpTime>()
      .Method<&T::ActionFinished>()
      .Method<&T::GetWorldLineVisibleData>()
      .Method<&T::LookAtWorldLine>()
      .Method<&T::GetActionStage>("GetMapStageType")
      .Method<[](T& a, const ST_GlobalActionEntry_PB& entry) {
        // Scripts pass an entry by reference, so it is copied into one that the march can own;
        // later changes to the script's entry don't reach the march.
        a.SetActionData(std::make_shared<ST_GlobalActionEntry_PB>(entry));
      }>("SetActionData")
      .Method<[](const T& a) { return a.m_iHeroID_1; }>("GetHeroID_1")
      .Method<[](const T& a) { return a.m_iHeroID_2; }>("GetHeroID_2")
      .Method<[](const T& a) { return a.m_iHeroID_3; }>("GetHeroID_3")
      .Method<[](const T& a) { return a.m_kAppendData; }>("GetAppendData")
      .Method<[](const T& a) { return a.m_iCollectSpeed; }>("GetCollectSpeed")
      .Method<[](const T& a) { return a.m_kAS_Unit; }>("GetUnitData")
      .Method<[](const T& a) {
        // Empty when the march has no unit data or it can't be serialized.
        return a.m_kAS_Unit ? NW_Helper::SerializeProtocol(*a.m_kAS_Unit).value_or("") : "";
      }>("GetUnitDataLua")
      .Method<[](const T& a) { return a.m_kPB ? a.m_kPB->hit : 0; }>("GetActionHit")
      .Method<[](const T& a) { return engine::ToText(a.m_ullActionStartServerTime); }>(
          "GetActionStartServerTime")
      .Method<[](const T& a) { return engine::ToText(a.m_ulTotalTime); }>("GetActionTotalTIme")
      .Method<[](const T& a) { return engine::ToText(a.m_iActionRemainTime); }>("GetActionRemainTime")
      .Method<[](const T&, const std::string& source, const std::string& key) {
        // Reads only the text and key passed in; the march it is called on plays no part.
        return AppendedNumber(source, key);
      }>("_parseAppendDataV2");
}
