#include "tutorial/recommended/GoalKinds.h"

#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/jobs/LC_LocalAction_ProductionUnit.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/BuildingTypes.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "config/cells/Map.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/city/AS_Research.h"
#include "stores/economy/AS_Resource.h"
#include "stores/player/AS_UserInfo.h"
#include "tutorial/recommended/Actions.h"
#include "util/UT_Helper.h"

using namespace targets;
using engine::Concat;
using enum Protocol::ActionType;
using Click = LC_RecTutorialAction_Click;
using FocusOn = LC_RecTutorialAction_FocusOn;
using OpenUI = LC_RecTutorialAction_OpenUI;

namespace {

// The kinds of requirements: "kind id level 0|...".
constexpr int32_t aBuilding = 3, aTechnology = 6;

// The cell is "0 resource 0 amount|...". What has no price isn't for sale.
bool CanPay(std::string_view price, int64_t times = 1) {
  return !price.empty() && Store<AS_Resource>() &&
         std::ranges::all_of(UT_Helper::ParseVectorInt4List(price), [times](const auto& cost) {
           return std::cmp_greater_equal(Store<AS_Resource>()->GetCash(cost->Y), cost->W * times);
         });
}

bool HasBuilding(int32_t type, int32_t level) {
  return Store<AS_Building>()->GetBuildingCount(type) > 0 &&
         Store<AS_Building>()->GetBuildingMaxLevel(type) >= level;
}

bool Meets(std::string_view requirements, bool withTechnologies) {
  if (requirements.empty()) return true;
  return std::ranges::all_of(UT_Helper::ParseVectorInt4List(requirements),
                             [withTechnologies](const auto& each) {
                               if (each->X == aBuilding) return HasBuilding(each->Y, each->Z);
                               if (each->X == aTechnology && withTechnologies)
                                 return Store<AS_Research>()->IncludeTechnology(each->Y);
                               engine::Log::Error(Concat("Unsupported condition type:", each->X));
                               return true;
                             });
}

bool CanLeaveLevel(int32_t buildingType, int32_t level) {
  const auto* row = LC_DBHelper::Instance()->GetBuildingLevelUpEntry(buildingType, level);
  return row && CanPay(row->AssetsRequire) && UT_Helper::ChechBuildingOtherCondition(row->LevelUpCondition);
}

const CF_TechnologyLevelUp::DataEntry* Technology(int64_t id) {
  return LC_DBManager::Instance()->m_kCSVTechnologyLeveluUp->GetEntryPtr(static_cast<int32_t>(id));
}

const CF_UnitConfig::DataEntry* Unit(int32_t id) {
  return LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(id);
}

bool Runs(Protocol::ActionType job) {
  return bool(Store<AS_LocalAction>()->GetActionByType(job));
}

}  // namespace

// ---------------------------------------------------------------- a new building

void LC_RecTutorial_CreateBuilding::_addActions() {
  _add<Click>(MainButton("BuildButton"));
  _add<OpenUI>(buildList.id, m_eType, m_kTaskObject);
  Click& card = _add<Click>(buildList(
      Concat("Scroll View/Viewport/Content/UIComponent_FreedomBuild|", m_kTaskObject.Y, "/BtnSelf")));
  card.m_bCheckCondition = true;
  card.m_kSrollRectNode = buildList("Scroll View").path;
  _add<Click>(confirmation("ConfirmButton"));
}

void LC_RecTutorial_CreateBuilding::_checkCondition() {
  m_bCondition = CanLeaveLevel(m_kTaskObject.Y, 0);
}

bool LC_RecTutorial_CreateBuilding::Update(double fCurrentTime) {
  constexpr int32_t confirmStep = 3;
  if (!LC_RecTutorialBase::Update(fCurrentTime) ||
      !Store<AS_LocalAction>()->FindBuildEmptyAction(m_kTaskObject.Y).empty())
    return false;
  return m_iCurActionIndex < confirmStep || !(Runs(AT_BUILD_EMPTY) || Runs(AT_BUILD_LEVELUP));
}

// ---------------------------------------------------------------- a building's next level

void LC_RecTutorial_BuildingUpgrade::_addActions() {
  _add<FocusOn>(m_kTaskObject.Y, m_kTaskObject.Z);
  _add<Click>(RingButton("Upgrade"));

  const AS_Building& buildings = *Store<AS_Building>();
  const auto building =
      buildings.FindDataEntry(buildings.GetMaxLevelBuildingSlotID(m_kTaskObject.Y, m_kTaskObject.Z));
  const auto* row =
      building ? LC_DBHelper::Instance()->GetBuildingLevelUpEntry(m_kTaskObject.Y, building->m_iBuildingLevel)
               : nullptr;
  if (!row) return;
  for (const auto& needed : UT_Helper::ParseVectorInt4List(row->LevelUpCondition)) {
    if (needed->X != aBuilding || HasBuilding(needed->Y, needed->Z)) continue;
    _add<Click>(
        levelUp(Concat("BottomNode/LevelUp/Scroll View/Viewport/Content/UIComponent_BuildResource_New|",
                       needed->Y, "/GoButton")));
    return;
  }
}

void LC_RecTutorial_BuildingUpgrade::PreStart() {
  const auto city = LC_SceneManager::Instance()->GetMainCity();
  const auto building =
      city ? city->FindBuilding(Store<AS_Building>()->GetSlotIDByBuildTypeID(m_kTaskObject.Y)) : nullptr;
  if (!building) return;
  if (building->pro_CanReceiveUnit())
    building->OnButtonReceiveUnit(true);
  else if (building->pro_CanCollectResource())
    building->OnButtonCollectResource();
}

int32_t LC_RecTutorial_BuildingUpgrade::_slot() {
  if (m_iBuildingSlotID == -1)
    m_iBuildingSlotID = Store<AS_Building>()->GetMaxLevelBuildingSlotID(m_kTaskObject.Y);
  return m_iBuildingSlotID;
}

void LC_RecTutorial_BuildingUpgrade::_checkCondition() {
  const auto building = Store<AS_Building>()->FindDataEntry(_slot());
  if (!building || building->m_iBuildingLevel == m_iBuildingLastLevel) return;
  m_iBuildingLastLevel = building->m_iBuildingLevel;
  m_bCondition = CanLeaveLevel(m_kTaskObject.Y, m_iBuildingLastLevel);
}

bool LC_RecTutorial_BuildingUpgrade::_inAction() {
  constexpr Protocol::ActionType jobs[]{AT_BUILD_LEVELUP,      AT_PRODUCTION_UNIT,   AT_PRODUCTION_CURE,
                                        AT_PRODUCTION_PITFALL, AT_PRODUCTION_STATUE, AT_PRODUCTION_LEVELUP,
                                        AT_RESEARCH_START,     AT_EQUIP_FACTORY_MAKE};
  return std::ranges::any_of(
      jobs, [this](auto job) { return Store<AS_LocalAction>()->HaveActionInBuildingByType(_slot(), job); });
}

bool LC_RecTutorial_BuildingUpgrade::Update(double fCurrentTime) {
  constexpr int32_t requirementStep = 2;
  if (!LC_RecTutorialBase::Update(fCurrentTime)) return false;
  if (m_iCurActionIndex >= requirementStep) {
    _checkCondition();
    if (m_bCondition) return false;  // he finds the rest by himself
  }
  return m_iCurActionIndex == 0 || !_inAction();
}

// ---------------------------------------------------------------- research

void LC_RecTutorial_TechnologyUpgrade::_addActions() {
  _add<FocusOn>(m_iBuildingTypeID);
  _add<LC_RecTutorialAction_3DClick>(m_iBuildingTypeID);
  _add<Click>(RingButton("Research"));
  if (!m_bShowDetailTutorial) return;

  constexpr const char* branches[]{"Resources", "Development", "Military", "Defence"};
  const auto* row = Technology(m_kTaskObject.Y);
  const int32_t tab = row ? row->LabelType : 1, family = m_kTaskObject.Y / 10 * 10;
  std::string node;
  if (row && tab >= 1 && tab <= 4)
    node = Concat(branches[tab - 1], "_ResearchNode/Viewport/Content/", family, "/UIComponent_ResearchEntry|",
                  family);
  if (row) node += "/MainButton";

  _add<Click>(ResearchTab(tab));
  _add<OpenUI>(researchTree.id, m_eType, m_kTaskObject);
  _add<Click>(researchTree("Background/MainNode/" + node));
  _add<Click>(researchDetail("Background/NormalNode/Bottom/UpgradButton")).m_bCheckCondition = true;
}

void LC_RecTutorial_TechnologyUpgrade::_checkCondition() {
  const auto* row = Technology(int64_t{m_kTaskObject.Y} + std::max(m_kTaskObject.Z, 1) - 1);
  m_bCondition = row && CanPay(row->AssetsRequire) && Meets(row->LevelUpCondition, true);
}

bool LC_RecTutorial_TechnologyUpgrade::_inAction() const {
  return Technology(int64_t{m_kTaskObject.Y} + m_kTaskObject.Z) && Runs(AT_RESEARCH_START);
}

// ---------------------------------------------------------------- training

std::optional<int32_t> LC_RecTutorial_Recruit::CampOf(int32_t iUnitPosType) {
  constexpr int32_t camps[]{BuildingTypes::TankFactory, BuildingTypes::InfantryCamp,
                            BuildingTypes::MechaWorks, BuildingTypes::Airfield};
  return iUnitPosType >= 1 && iUnitPosType <= 4 ? std::optional(camps[iUnitPosType - 1]) : std::nullopt;
}

void LC_RecTutorial_Recruit::_addActions() {
  if (const auto* unit = Unit(m_kTaskObject.Y))
    m_iBuildingTypeID = CampOf(unit->UnitPosType).value_or(m_iBuildingTypeID);
  _add<FocusOn>(m_iBuildingTypeID);
  _add<Click>(RingButton("Train"));
  _add<OpenUI>(arsenal.id, TutorialType::TT_RECRUIT, m_kTaskObject);
  _add<Click>(arsenal("BackGround/BottomPanel/ButtonNode/ButtonRight"));
}

void LC_RecTutorial_Recruit::Start() {
  LC_RecTutorialBase::Start();
  if (m_iBuildingTypeID < 1) engine::Log::Error("Can't find target building type id.");
}

bool LC_RecTutorial_Recruit::Update(double fCurrentTime) {
  return m_iBuildingTypeID >= 1 && LC_RecTutorialBase::Update(fCurrentTime) && !_inAction();
}

void LC_RecTutorial_Recruit::_checkCondition() {
  const auto* unit = Unit(m_kTaskObject.Y);
  m_bCondition = unit && CanPay(unit->AssetsRequire, m_kTaskObject.Z) && Meets(unit->ProduceCondition, false);
}

bool LC_RecTutorial_Recruit::_inAction() const {
  if (!Store<AS_LocalAction>()) return true;
  const auto* wanted = Unit(m_kTaskObject.Y);
  AS_LocalAction::Jobs jobs;
  Store<AS_LocalAction>()->GetAllActionList(AT_PRODUCTION_UNIT, jobs);
  return wanted && std::ranges::any_of(jobs, [wanted](const auto& job) {
           const auto* training = dynamic_cast<const LC_LocalAction_ProductionUnit*>(job.Get());
           const auto* unit = training ? Unit(training->m_iUnitID) : nullptr;
           return unit && unit->Type == wanted->Type;
         });
}

// ---------------------------------------------------------------- the short ones

bool LC_RecTutorial_ChangeName::CanStart() {
  return LC_RecTutorialBase::CanStart() && Store<AS_UserInfo>() && !Store<AS_UserInfo>()->m_bUseChangeName;
}

void LC_RecTutorial_ChangeName::_addActions() {
  _add<LC_RecTutorialAction_Talk>("UI_SYSTEM_CHANGENAME", 20001192, "Dc=DC_Robot_01|39991|#4490c0|0|1|81");
}

void LC_RecTutorial_UnlockLand::_addActions() {
  const auto* plot = LC_DBManager::Instance()->m_kCSVInitialization->GetEntryPtr(m_kTaskObject.Y);
  if (!plot) return;
  const RectInt area = cells::EventArea(plot);
  FocusOn& focus = _add<FocusOn>();
  focus.m_bUnLockLand = true;
  focus.m_v3UnLockLandPos = UT_Helper::TitleToCityPos(area.x + area.width / 2, area.y + area.height / 2);
}

void LC_RecTutorial_AirShipProgram::_addActions() {
  _add<FocusOn>(m_iBuildingTypeID);
  _add<Click>(RingButton("PushMap"));
}

void LC_RecTutorial_HeroRecruit::_addActions() {
  _add<FocusOn>(BuildingTypes::DrawCard);
  _add<Click>(RingButton("DrawCard"));
}

void LC_RecTutorial_ProduceEquip::_addActions() {
  _add<FocusOn>(BuildingTypes::EquipFactory);
  _add<Click>(RingButton("EquipFactory"));
}

void LC_RecTutorial_SendTask::_addActions() {
  _add<Click>(mainScreen("dynamicUI/TaskGroup/TaskBtn"));
  _add<Click>(tasks("BackGround/GroupTogle/Toggle_Dispatch"));
}

static constexpr char portrait[] = "HeaderNode/UIComponent_PlayerHead|/HeadTexture";

void LC_RecTutorial_HeroTalent::_addActions() {
  _add<Click>(mainScreen(portrait, lower)).m_eArrowDirection =
      UI_System_RecommendTutorial::ArrowDirection::AD_RIGHT;
  _add<Click>(player("BottomNode/BtnNode/SkillBtn", lower));
}

void LC_RecTutorial_Commander::_addActions() {
  _add<Click>(mainScreen(portrait));
  _add<Click>(player("BottomNode/MyInfoNode/LevelNode/PlusImage"));
}

void LC_RecTutorial_Hero::_addActions() {
  _add<Click>(MainButton("HeroButton"));
}

void LC_RecTutorial_LeagueBase::_addActions() {
  _add<Click>(MainButton("LeagueButton"));
}

void LC_RecTutorial_Backpack::_addActions() {
  _add<Click>(MainButton("BackageButton"));
}

void LC_RecTutorial_FightMonster::_addActions() {
  _add<Click>(mainScreen("BottomNode/MapButton", {50, 50}));
}
