#include <algorithm>

#include "app/lua/LC_LuaManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "net/NW_Param.h"
#include "net/NW_Request.h"
#include "net/NW_Task.h"
#include "stores/city/AS_Building.h"
#include "stores/city/AS_Statue.h"
#include "ui/core/UI_TipManager.h"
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
  if (NW_Request::IsAccepted(*task))
    UI_TipManager::Instance()->RegisterTipTask(LC_DBHelper::GetString(statueGone, {name}));
  ForgetSelectedObject();
  return true;
}

}  // namespace

bool UT_Helper::CheckStampOneDay(int64_t stamp1, int64_t stamp2) {
  const engine::LocalTime a = engine::WallClock::At(stamp1), b = engine::WallClock::At(stamp2);
  return a.year == b.year && a.month == b.month && a.day == b.day;
}

bool UT_Helper::ChechBuildingOtherCondition(std::string_view kCondition) {
  constexpr int32_t aBuilding = 3;
  if (kCondition.empty()) return true;
  const Ref<AS_Building> buildings = Store<AS_Building>();
  if (!buildings) return false;
  for (const auto& condition : ParseVectorInt4List(kCondition)) {
    if (condition->X != aBuilding) continue;
    const auto best = buildings->FindDataEntry(buildings->GetMaxLevelBuildingSlotID(condition->Y));
    if (!best || best->m_iBuildingLevel < condition->Z) return false;
  }
  return true;
}

void UT_Helper::ShowRecoverStatuePanel(uint32_t statueActionID) {
  const auto& statues = Store<AS_Statue>()->statuePBList;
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
    NW_Request::SendIdLast(
        "handleStatue", {NW_Param::UInt("ctrl_type", giveBack), NW_Param::UInt("statueID", statueActionID)},
        [statueName](NW_Task* task) { return OnStatueGone(statueName, task); });
  };
  UI_TipManager::Instance()->ShowCommonTips(
      LC_DBHelper::GetString(statueQuestion, {statueName, engine::ToText(worth->W), itemName}),
      UI_TipManager::TipsCallBack(confirm),
      UI_TipManager::TipsCallBack([](const engine::Value::List&) { ForgetSelectedObject(); }));
}
