#include <algorithm>

#include "app/GameMain.h"
#include "app/lua/LC_LuaManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/jobs/LC_LocalAction_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "config/cells/Building.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Param.h"
#include "net/NW_Task.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/city/AS_Statue.h"
#include "stores/progress/AS_Task.h"
#include "stores/social/AS_League.h"
#include "stores/world/AS_GlobalAction.h"
#include "ui/core/UI_TipManager.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "util/UT_Math.h"

using engine::Ref;

namespace {

constexpr int32_t statueQuestion = 20000086, statueGone = 11000026;  // texts

void ForgetSelectedObject() {
  const auto city = LC_SceneManager::Instance()->GetMainCity();
  if (!city) return;
  city->CancelPlane(city->CurSelectCityObject());
  city->SetCurSelectCityObject(nullptr);
}

bool OnStatueGone(const std::string& name, NW_Task* task) {
  if (task->m_kResponseData->GetInt32("status") == 1)
    UI_TipManager::Instance()->RegisterTipTask(LC_DBHelper::GetString(statueGone, {name}));
  ForgetSelectedObject();
  return true;
}

}  // namespace

// ---- Tasks and jobs

LC_Helper::TaskState LC_Helper::CheckTaskState(int32_t iTaskID) {
  if (GameMain::Instance()->m_kAS_Task->IsFinishedAndRewarded(static_cast<uint64_t>(iTaskID)))
    return TaskState::TS_FINSH_REWARDED;
  return CheckTaskFinishState(iTaskID) ? TaskState::TS_FINISH_CAN_REWARD : TaskState::TS_TAKEN;
}

bool LC_Helper::CheckTaskFinishState(int32_t iTaskID) {
  return GameMain::Instance()->m_kAS_Task->GetTaskCanGetReward(iTaskID);
}

bool LC_Helper::CheckActionCanHelp(int32_t iBuildingSlotID, Protocol::ActionType eActionType,
                                   std::vector<engine::Ref<LC_LocalAction_Base>>& kCurActionList) {
  const Ref<GameMain> game = GameMain::Instance();
  if (!game->m_kAS_League || !game->m_kAS_League->InLeague() || !game->m_kAS_LocalAction) return false;
  game->m_kAS_LocalAction->GetActionBySlotIDAndActionType(iBuildingSlotID, eActionType, kCurActionList);
  return std::ranges::any_of(kCurActionList, [](const auto& action) { return !action->m_bIsHelped; });
}

bool LC_Helper::CheckBitMask(int32_t bit, const engine::Value& taskMaskList) {
  const engine::Value& word = taskMaskList.Items().at(static_cast<size_t>((bit - 1) / 32));
  // Scripts may write a number with a fraction, or as a text.
  const std::string text = word.IsText() ? word.Text() : engine::ExactText(word.Number());
  const auto bits = engine::ParseNumber<uint32_t>(std::string_view(text).substr(0, text.find('.')));
  return bits >> ((bit - 1) & 31) & 1;
}

// ---- The player

bool LC_Helper::IS_GAME_PLAYER_ID(uint64_t ullUserID) {
  return GameMain::Instance()->IsMyID(ullUserID);
}

bool LC_Helper::IS_PLAYER_GLOBALACTION_ID(uint64_t ulGlobalActionID) {
  const Ref<AS_GlobalAction> marches = GameMain::Instance()->m_kAS_GlobalAction;
  return marches && std::ranges::count(marches->GetGlobalActionIDList(), ulGlobalActionID) > 0;
}

bool UT_Helper::CheckStampOneDay(int64_t stamp1, int64_t stamp2) {
  const engine::LocalTime a = engine::WallClock::At(stamp1), b = engine::WallClock::At(stamp2);
  return a.year == b.year && a.month == b.month && a.day == b.day;
}

// ---- Buildings

bool UT_Helper::ChechBuildingOtherCondition(std::string_view kCondition) {
  constexpr int32_t aBuilding = 3;
  if (kCondition.empty()) return true;
  const Ref<AS_Building> buildings = GameMain::Instance()->m_kAS_Building;
  if (!buildings) return false;
  for (const auto& condition : ParseVectorInt4List(kCondition)) {
    if (condition->X != aBuilding) continue;
    const auto best = buildings->FindDataEntry(buildings->GetMaxLevelBuildingSlotID(condition->Y));
    if (!best || best->m_iBuildingLevel < condition->Z) return false;
  }
  return true;
}

float LC_Helper::GetMineEnergyTowerBuff(int32_t buildingID) {
  const auto* tower = GameMain::Instance()->m_kAS_Building->m_kMine2TowerDic.Find(buildingID);
  if (!tower) return 0;
  return cells::TowerBonus(LC_DBHelper::Instance()->GetBuildingLevelUpEntry((*tower)->m_iBuildingTypeID,
                                                                            (*tower)->m_iBuildingLevel));
}

// ---- Statues

void UT_Helper::ShowRecoverStatuePanel(uint32_t statueActionID) {
  const auto& statues = GameMain::Instance()->m_kAS_Statue->statuePBList;
  const auto found =
      std::ranges::find(statues, statueActionID, [](const auto& each) { return each->actionID; });
  if (found == statues.end()) return;
  const Protocol::ST_Statue_PB& statue = **found;
  const LC_DBManager& tables = *LC_DBManager::Instance();
  const auto* row = tables.m_kCSVStatueConfig->GetEntryPtr(static_cast<int32_t>(statue.statueID));
  if (!row) return;

  const engine::Value name = LC_LuaManager::Instance()->GetFunction("logic_statue.GetStatueNameByClassLevel")(
      statue.statueClass, statue.statueLevel);
  const std::string statueName = name.IsText() ? name.Text() : std::string();
  const auto worth = ParseVectorInt4Parameter(row->Resolve);
  const auto* item = tables.m_kCSVItemList->GetEntryPtr(worth->Y);
  const std::string itemName =
      item ? LC_DBHelper::GetString(UT_Math::ParseInt(item->ItemName)) : std::string();

  const auto confirm = [statueActionID, statueName](const engine::Value::List&) {
    constexpr uint32_t giveBack = 2;
    NW_NetworkManager::Instance()->SendMessageToGameServerWithCallback(
        "handleStatue", [statueName](NW_Task* task) { return OnStatueGone(statueName, task); },
        {std::make_shared<NW_Param_UInt>("ctrl_type", giveBack),
         std::make_shared<NW_Param_UInt>("statueID", statueActionID)});
  };
  UI_TipManager::Instance()->ShowCommonTips(
      LC_DBHelper::GetString(statueQuestion, {statueName, engine::ToText(worth->W), itemName}),
      UI_TipManager::TipsCallBack(confirm),
      UI_TipManager::TipsCallBack([](const engine::Value::List&) { ForgetSelectedObject(); }));
}
