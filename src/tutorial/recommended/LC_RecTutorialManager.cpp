#include "tutorial/recommended/LC_RecTutorialManager.h"

#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "app/scenes/LC_SceneManager.h"
#include "config/BuildingTypes.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "stores/city/AS_Building.h"
#include "stores/city/AS_MainCityEvent.h"
#include "tutorial/TutorialScreens.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "tutorial/recommended/GoalKinds.h"
#include "tutorial/recommended/LC_MissionTutorial.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"
#include "util/UT_Helper.h"

using Goal = LC_RecTutorialManager::Goal;
using Tutorial = LC_RecTutorialManager::Tutorial;
using enum LC_RecTutorialBase::TutorialType;

namespace {

constexpr int32_t changeNameTask = 107, changeNameTutorial = 100000000;
// The kinds of tasks' goals.
constexpr int32_t buildingGoal = 3, technologyGoal = 7, unitGoal = 8;
// Texts
constexpr int32_t needsCityTip = 20002687, buildsAlreadyTip = 11000053, researchesAlreadyTip = 11000054,
                  trainsAlreadyTip = 11000464, campIsBeingBuiltTip = 71042;

const LC_DBManager& Tables() {
  return *LC_DBManager::Instance();
}

bool IsCityShown() {
  return LC_SceneManager::Instance()->GetCurrentShowSceneType() == SceneType::ST_MAIN_CITY;
}

Tutorial Refuse(int32_t tip) {
  UI_TipManager::Instance()->RegisterTipTask(tip);
  return nullptr;
}

// False, too, when it throws.
template <class F>
bool Attempt(F part) {
  try {
    return part();
  } catch (const std::exception& error) {
    engine::Log::Error(engine::Concat("A guide is dropped: ", error.what()));
    return false;
  }
}

bool Begin(LC_RecTutorialBase& tutorial) {
  tutorial.ReloadAction();
  tutorial.PreStart();
  tutorial.Start();
  return true;
}

// ---------------------------------------------------------------- the guide for a goal, or null

template <class Kind, class... A>
Tutorial New(const Goal& goal, LC_RecTutorialBase::TutorialType type, A... arguments) {
  Tutorial tutorial = engine::Make<Kind>(arguments...);
  tutorial->InitByCondition(0, goal, 0, type);
  return tutorial;
}

Tutorial UnlessInAction(Tutorial tutorial, int32_t tip) {
  return tutorial->InAction() ? Refuse(tip) : tutorial;
}

Tutorial ForBuilding(const Goal& goal, bool mayUpgrade) {
  const AS_Building& buildings = *Store<AS_Building>();
  const bool upgrades = mayUpgrade && goal.Z != 1 &&
                        buildings.FindDataEntry(buildings.GetMaxLevelBuildingSlotID(goal.Y, goal.Z));
  return UnlessInAction(upgrades ? New<LC_RecTutorial_BuildingUpgrade>(goal, TT_UPGRADE_BUILDING)
                                 : New<LC_RecTutorial_CreateBuilding>(goal, TT_CREATE_BUILDING),
                        buildsAlreadyTip);
}

Tutorial ForMissingBuilding(int32_t type, int32_t tip) {
  return UnlessInAction(
      New<LC_RecTutorial_CreateBuilding>({.X = 1, .Y = type, .Z = 1, .W = 1}, TT_CREATE_BUILDING), tip);
}

Tutorial ForRecruits(const Goal& goal, int32_t camp) {
  return UnlessInAction(New<LC_RecTutorial_Recruit>(goal, TT_RECRUIT, camp), trainsAlreadyTip);
}

// Whatever the task asks for, the guide trains what the first task of the unit's camp does.
Tutorial ForUnitsOfTask(const Goal& goal) {
  const auto* unit = Tables().m_kCSVUnitConfig->GetEntryPtr(goal.Y);
  if (!unit)
    return goal.Y == LC_RecTutorial_AirShipProgram::m_iBuildingTypeID
               ? New<LC_RecTutorial_AirShipProgram>(goal, TT_AIRSHIP_PROGRAM)
               : nullptr;

  constexpr std::pair<int32_t, int32_t> camps[]{{BuildingTypes::MainBase, 6505001},
                                                {BuildingTypes::InfantryCamp, 6504201},
                                                {BuildingTypes::MechaWorks, 6505701},
                                                {BuildingTypes::Airfield, 6506201}};
  const auto [camp, taskID] =
      camps[unit->UnitPosType >= 1 && unit->UnitPosType <= 4 ? unit->UnitPosType - 1 : 1];
  if (!Store<AS_Building>()->HaveBuildingByType(camp)) return ForMissingBuilding(camp, campIsBeingBuiltTip);
  const auto* task = Tables().m_kCSVTask->GetEntryPtr(taskID);
  return task ? ForRecruits(*UT_Helper::ParseVectorInt4Parameter(task->TaskObject), camp) : nullptr;
}

Tutorial ForTask(const Goal& goal) {
  if (goal.X != buildingGoal && goal.X != technologyGoal && goal.X != unitGoal) return nullptr;
  if (!IsCityShown()) return Refuse(needsCityTip);
  if (goal.X == buildingGoal) return ForBuilding(goal, true);
  if (goal.X == unitGoal) return ForUnitsOfTask(goal);
  return UnlessInAction(New<LC_RecTutorial_TechnologyUpgrade>(goal, TT_TECH_UPGRADE, true),
                        researchesAlreadyTip);
}

Tutorial ForUnitsOfMission(const Goal& goal) {
  const auto* unit = Tables().m_kCSVUnitConfig->GetEntryPtr(goal.Y);
  if (!unit) return nullptr;
  const int32_t camp =
      LC_RecTutorial_Recruit::CampOf(unit->UnitPosType).value_or(BuildingTypes::InfantryCamp);
  return Store<AS_Building>()->HaveBuildingByType(camp) ? ForRecruits(goal, camp)
                                                        : ForMissingBuilding(camp, campIsBeingBuiltTip);
}

Tutorial ForMission(const Goal& goal) {
  constexpr int32_t inCity[]{1, 3, 5, 6, 7, 15, 18, 22, 23};
  constexpr int32_t laboratory = LC_RecTutorial_TechnologyUpgrade::m_iBuildingTypeID;
  if (std::ranges::count(inCity, goal.X) && !IsCityShown()) return Refuse(needsCityTip);
  // clang-format off
  switch (goal.X) {
    case 1: return ForBuilding(goal, goal.W <= 1);  // W: how many of them
    case 2: case 14: case 24: case 26:
      return IsCityShown() ? New<LC_RecTutorial_FightMonster>(goal, TT_FIGHT_MONSTER) : nullptr;
    case 3: case 22: return New<LC_RecTutorial_AirShipProgram>(goal, TT_AIRSHIP_PROGRAM);
    case 4: case 16: case 17: case 19: return New<LC_RecTutorial_Hero>(goal, TT_HERO);
    case 5:
      if (!Store<AS_Building>()->HaveBuildingByType(laboratory))
        return ForMissingBuilding(laboratory, buildsAlreadyTip);
      return New<LC_RecTutorial_TechnologyUpgrade>(goal, TT_TECH_UPGRADE, false);
    case 6: return ForUnitsOfMission(goal);
    case 7: return New<LC_RecTutorial_UnlockLand>(goal, TT_UNLOCK_LAND);
    case 8: return New<LC_RecTutorial_SendTask>(goal, TT_SEND_TASK);
    case 9: return New<LC_RecTutorial_HeroTalent>(goal, TT_HERO_TALENT);
    case 10: case 11: case 12: case 13: return New<LC_RecTutorial_LeagueBase>(goal, TT_LEAGUE_BASE);
    case 15: case 23: return New<LC_RecTutorial_HeroRecruit>(goal, TT_HERO);
    case 18: return New<LC_RecTutorial_ProduceEquip>(goal, TT_PRODUCE_EQUIP);
    case 20: return New<LC_RecTutorial_Commander>(goal, TT_COMMANDER);
    case 21: UI_Helper::ShowChangeNameFirst(); return nullptr;
    case 25: return New<LC_RecTutorial_Backpack>(goal, TT_BACKPACK);
    default: return nullptr;
  }
  // clang-format on
}

}  // namespace

// ---------------------------------------------------------------- starting

void LC_RecTutorialManager::Init() {
  ForceEndTutorial(true);
  const Tutorial changeName = engine::Make<LC_RecTutorial_ChangeName>();
  changeName->Init(changeNameTutorial, changeNameTask, "", TT_CHANGE_NAME);
  m_kRecTaskTutorialMap = {{changeNameTask, changeName}};
}

bool LC_RecTutorialManager::_mayInstall(const Goal& kGoal) const {
  return !LC_BeginnerTutorialManager::Instance()->InTutorial() &&
         !(m_kConditionTutorial && m_kConditionTutorial->TaskObjectCheck(kGoal));
}

bool LC_RecTutorialManager::_install(Tutorial kTutorial) {
  if (!kTutorial) return false;
  ForceEndTutorial(false);  // it takes over the overlay
  m_kConditionTutorial = std::move(kTutorial);
  return true;
}

bool LC_RecTutorialManager::StartConditionTutorial(int32_t iTaskID) {
  constexpr int32_t unlockLand = 40, airshipFirst = 43, airshipLast = 44;  // what tasks are about
  const auto* task = Tables().m_kCSVTask->GetEntryPtr(iTaskID);
  return task && Attempt([&] {
           Goal goal = *UT_Helper::ParseVectorInt4Parameter(task->TaskObject);
           if (task->AchieveType == unlockLand) {
             goal.Y = static_cast<int32_t>(Store<AS_MainCityEvent>()->m_kCurrentInitializationID);
             return _install(New<LC_RecTutorial_UnlockLand>(goal, TT_UNLOCK_LAND));
           }
           if (goal.X == unitGoal && task->AchieveType >= airshipFirst && task->AchieveType <= airshipLast) {
             goal.Y = LC_RecTutorial_AirShipProgram::m_iBuildingTypeID;
           } else if (goal.X == unitGoal && Tables().m_kCSVTechnologyLeveluUp->GetEntryPtr(goal.Y)) {
             goal.X = technologyGoal;
           } else if (goal.X != buildingGoal &&
                      !(goal.X == unitGoal && Tables().m_kCSVUnitConfig->GetEntryPtr(goal.Y))) {
             GS_GameLog::Log(engine::Concat("推荐引导暂时不支持的任务目标类型:TaskID=", iTaskID,
                                            "|TaskObject=", task->TaskObject));
             return false;
           }
           return StartConditionTutorial(goal);
         });
}

bool LC_RecTutorialManager::StartConditionTutorial(const Goal& kCondition) {
  return _mayInstall(kCondition) && Attempt([&] { return _install(ForTask(kCondition)); });
}

bool LC_RecTutorialManager::StartMissionConditionTutorial(int32_t missionID) {
  const auto* mission = Tables().m_kCSVBeginnerMissionTutorialTask->GetEntryPtr(missionID);
  return mission && Attempt([&] {
           return StartMissionConditionTutorial(*UT_Helper::ParseVectorInt4Parameter(mission->TaskObject));
         });
}

bool LC_RecTutorialManager::StartMissionConditionTutorial(const Goal& kCondition) {
  return _mayInstall(kCondition) && _install(ForMission(kCondition));
}

void LC_RecTutorialManager::StartMissionTutorial(int32_t missionTutorialID) {
  const Tutorial tutorial = engine::Make<LC_MissionTutorial>(missionTutorialID);
  if (Attempt([&] { return Begin(*tutorial); })) _install(tutorial);
}

bool LC_RecTutorialManager::StartChaneName() {
  if (LC_BeginnerTutorialManager::Instance()->InTutorial()) return false;
  if (m_kCurrentRecTutorial && m_kCurrentRecTutorial->RecTaskID() == changeNameTask) return true;
  const Tutorial* prepared = m_kRecTaskTutorialMap.Find(changeNameTask);
  if (!prepared || !*prepared || !(*prepared)->CanStart()) return false;
  // Beside another guide it would get no turn.
  const Tutorial tutorial = *prepared;
  ForceEndTutorial(false);
  m_kCurrentRecTutorial = tutorial;
  return Begin(*tutorial);
}

// ---------------------------------------------------------------- running

void LC_RecTutorialManager::ForceEndTutorial(bool bUnloadUI) {
  for (Tutorial* slot : {&m_kConditionTutorial, &m_kCurrentRecTutorial})
    if (const Tutorial tutorial = std::exchange(*slot, nullptr)) tutorial->End(bUnloadUI);
}

void LC_RecTutorialManager::UpdateLogic(double fCurrentTime) {
  if (GameMain::Instance()->GetPlayerId() == 0) return;
  if (HaveTutorial())
    _step(m_kConditionTutorial ? m_kConditionTutorial : m_kCurrentRecTutorial, fCurrentTime);
  else
    _showLevelUp();
}

void LC_RecTutorialManager::_step(Tutorial& kSlot, double fCurrentTime) {
  const Tutorial tutorial = kSlot;  // scripts that it calls may put another one there
  const bool goesOn = Attempt([&] {
    return tutorial->pro_StartState() ? tutorial->Update(fCurrentTime)
                                      : !tutorial->CanStart() || Begin(*tutorial);
  });
  if (!goesOn && kSlot == tutorial) std::exchange(kSlot, nullptr)->End(true);
}

void LC_RecTutorialManager::NeedShowLevelUpUIWhenAfterFree(int32_t curLevel, int32_t tarLevel) {
  cacheLevelUp_CurLevel = curLevel;
  cacheLevelUp_TarLevel = tarLevel;
}

void LC_RecTutorialManager::_showLevelUp() {
  if (cacheLevelUp_CurLevel < cacheLevelUp_TarLevel &&
      !UI_Manager::Instance()->IsUIOpened(TutorialScreens::levelUpNotice))
    TutorialScreens::ShowLevelUp(std::exchange(cacheLevelUp_CurLevel, cacheLevelUp_TarLevel),
                                 cacheLevelUp_TarLevel);
}

void Describe(engine::Class<LC_RecTutorialManager>& type) {
  using T = LC_RecTutorialManager;
  using engine::Overload;
  type.Scriptable()
      .StaticProperty<&T::Instance>()
      .Field<&T::m_kRecTaskTutorialMap>()
      .Method<&T::Init>()
      .Method<&T::UpdateLogic>()
      .Method<&T::HaveTutorial>()
      .Method<&T::HaveTutorial>("IsInRectTutorial")
      .Method<&T::ForceEndTutorial>()
      .Method<Overload<int32_t>(&T::StartConditionTutorial)>()
      .Method<Overload<const Goal&>(&T::StartConditionTutorial)>()
      .Method<Overload<int32_t>(&T::StartMissionConditionTutorial)>()
      .Method<Overload<const Goal&>(&T::StartMissionConditionTutorial)>()
      .Method<&T::StartMissionTutorial>()
      .Method<&T::StartChaneName>()
      .Method<&T::NeedShowLevelUpUIWhenAfterFree>();
}
