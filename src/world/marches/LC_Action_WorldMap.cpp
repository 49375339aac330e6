/*
 * Makes the actions for marches on the world map and ties each to the line that shows it.
 * CreateGlobalAction picks the class by type, SetActionData fills the action, ShowAction creates
 * the line and UpdateAction hands it the action while it may be shown. The kinds share this path
 * and add their own texts, data or last steps. Which text is given, and mostly whether there is a
 * line, depends on the stage of the march.
 */
#include "world/marches/LC_Action_WorldMap.h"

#include "app/GameMain.h"
#include "city/jobs/LC_ActionFactory.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/core/ClassInfo.h"
#include "engine/core/Log.h"
#include "net/NW_Request.h"
#include "protocol/Marches.h"
#include "protocol/WorldEntries.h"
#include "stores/LC_UserInfoManager.h"
#include "ui/core/UI_TipManager.h"
#include "util/LC_Helper.h"
#include "world/data/LC_WorldManager.h"
#include "world/marches/RD_WorldLineBase.h"

using engine::Make;
using Protocol::ActionType;
using enum Protocol::ActionType;
using enum Protocol::MapStageType;

static constexpr const char* goingBack = "Go back to base";
static constexpr int32_t garrisonEndedTip = 11000123;

// Several types share a class, so code that has to tell them apart reads m_eActionType. A type
// without a case gives null.
static engine::Owned<LC_GlobalAction_Base> MakeKind(ActionType eType) {
  switch (eType) {
    case AT_WORLDMAP_BESTATIONED:
      return Make<LC_Action_WorldMap_Station>();
    case AT_WORLDMAP_ATTCK:
    case AT_WORLDMAP_MASS:
    case AT_WORLDMAP_JOINMASS:
    case AT_WORLDMAP_HERO_HOLD:
      return Make<LC_Action_WorldMap_Attack>();
    case AT_WORLDMAP_COLLECT:
      return Make<LC_Action_WorldMap_Collect>();
    case AT_WORLDMAP_SPYINTO:
    case AT_WORLDMAP_SPY:
      return Make<LC_Action_WorldMap_Spy>();
    case AT_WORLDMAP_GARRISON:
      return Make<LC_Action_WorldMap_Garrison>();
    case AT_WORLDMAP_TRANSPORT:
      return Make<LC_Action_WorldMap_ResourcesTransport>();
    case AT_WORLDMAP_EXPLORE:
      return Make<LC_Action_WorldMap_Explore>();
    default:
      return nullptr;
  }
}

engine::Owned<LC_GlobalAction_Base> LC_ActionFactory::CreateGlobalAction(ActionType eType) {
  engine::Owned<LC_GlobalAction_Base> action = MakeKind(eType);
  if (!action) {
    const auto number = static_cast<int32_t>(eType);
    // The list of names may be missing, or lack this number; the log then shows the number.
    const std::string* name =
        engine::enumOf<ActionType> ? engine::enumOf<ActionType>->NameOf(number) : nullptr;
    engine::Log::Error("Can't Create Global Action " + (name ? *name : engine::ToText(number)));
    return nullptr;
  }
  // Both spy types are kept as one, so later checks need to know only AT_WORLDMAP_SPY.
  action->m_eActionType = eType == AT_WORLDMAP_SPYINTO ? AT_WORLDMAP_SPY : eType;
  return action;
}

// The entry is moved into the base, so the check afterwards reads m_kPB and not kEntry.
void LC_Action_WorldMap::SetActionData(Entry kEntry) {
  LC_GlobalAction_Base::SetActionData(std::move(kEntry));
  if (Protocol::HidesLine(*m_kPB)) HideAction();
}

bool LC_Action_WorldMap::IsShowAction() const {
  return bool(m_kWorldLine);
}

bool LC_Action_WorldMap::UpdateAction() {
  LC_GlobalAction_Base::UpdateAction();
  if (IsShowAction() && CanShowAction()) m_kWorldLine->UpdateData(this);
  return true;
}

// A line that exists is kept, so repeated calls do not make a second one.
void LC_Action_WorldMap::ShowAction() {
  if (IsShowAction() || !IsAlive() || !CanShowAction()) return;  // a script may just have removed it
  _showWorldLine();
  LC_GlobalAction_Base::ShowAction();
}

// Kinds without a line in every stage get one only on the way there and back. In other stages
// m_kWorldLine stays empty, and a later ShowAction tries again.
void LC_Action_WorldMap::_showWorldLine() {
  if (_hasLineInEveryStage() || m_eActionStage == MST_MARCH || m_eActionStage == MST_BACK)
    m_kWorldLine = RD_WorldLineBase::CreateWorldLine(this);
}

std::string LC_Action_WorldMap::_targetText(std::string_view kPrefix) const {
  LC_WorldManager& world = *LC_WorldManager::Instance();
  // Asks for the snapshot and then reads what is already there. Until it has come the text is
  // empty, so a caller has to ask again later.
  world.RequestWorldDataSnap(m_ullTargetWorldEntryID, nullptr, {});
  const LC_WorldManager::Snapshot target = world.GetWorldDataSnap(m_ullTargetWorldEntryID);
  if (!target || !target->simpleEntry) return {};
  const auto* row = LC_DBHelper::Instance()->GetWorldEntryLevelUpEntryBySimpleData(*target->simpleEntry);
  return row ? engine::Concat(kPrefix, row->Name, " ( Lv.", row->EntryLevel, " ) ") : "";
}

// The target is named while the troops march, fight or gather; on the way back a fixed text will
// do, and other stages give an empty one.
std::string LC_Action_WorldMap::_attackText() const {
  if (m_eActionStage == MST_MARCH || m_eActionStage == MST_WORKING) return _targetText("Attacking");
  if (m_eActionStage == MST_WAITMASS) return _targetText("Concentrate for");
  return m_eActionStage == MST_BACK ? goingBack : "";
}

std::string LC_Action_WorldMap::_placeText() const {
  if (m_eActionStage == MST_WORKING) return "Stationing";
  if (m_eActionStage == MST_BACK) return "Go back to city";
  if (m_eActionStage != MST_MARCH) return {};
  // The tile id is split into its two coordinates, which are shown as whole numbers.
  const engine::Vector2 tile = LC_Helper::ComputeWorldTile2DPos2(m_iWorldTileID_End);
  return engine::Concat("Station to (", static_cast<int>(tile.x), " , ", static_cast<int>(tile.y), ")");
}

void LC_Action_WorldMap_Collect::SetActionData(Entry kEntry) {
  // Passed on as a copy, not moved, because the details are read from it below.
  LC_Action_WorldMap::SetActionData(kEntry);
  // The first detail is the capacity. With no details the earlier value stays.
  if (!kEntry->details.empty()) m_lUnitTotalCapacity = static_cast<int32_t>(kEntry->details.front());
}

std::string LC_Action_WorldMap_Collect::GetActionDescribtion() const {
  if (m_eActionStage == MST_MARCH || m_eActionStage == MST_WORKING) return _targetText("Collecting");
  return m_eActionStage == MST_BACK ? goingBack : "";
}

void LC_Action_WorldMap_Collect::_requestWorldData() const {
  NW_Request::SendIdLast("getworldentrydata", {NW_Param::Int("dataid", m_ullTargetWorldEntryID)});
}

// The tip is only for the player's own troops, and only if the action ends on their way back. The
// stage is read before the base ends the action.
void LC_Action_WorldMap_Garrison::EndAction() {
  if (m_eActionStage == MST_BACK && GameMain::Instance()->IsMyID(m_ullUserID))
    UI_TipManager::Instance()->RegisterTipTask(garrisonEndedTip);
  LC_Action_WorldMap::EndAction();
}

// Who has got the goods is looked up, so that his name is known afterwards.
void LC_Action_WorldMap_ResourcesTransport::HideAction() {
  // It captures nothing, since the answer may come when this action is already gone. A snapshot
  // can lack its simple entry, and then there is no owner to look up.
  const auto lookUpOwner = [](const LC_WorldManager::Snapshot& target) {
    if (target->simpleEntry)
      LC_UserInfoManager::Instance()->RequestUserInfo(target->simpleEntry->uid, false, {}, {});
  };
  // Only on the way back, when the goods have been handed over; in other stages the action is just
  // hidden.
  if (m_eActionStage == MST_BACK)
    LC_WorldManager::Instance()->RequestWorldDataSnap(m_ullTargetWorldEntryID, lookUpOwner, {});
  LC_Action_WorldMap::HideAction();
}
