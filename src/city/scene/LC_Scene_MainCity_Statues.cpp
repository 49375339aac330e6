// The statues of the city.
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/time/UT_TimeManager.h"
#include "city/ground/CityMaze.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/statues/LC_StatueObject.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "protocol/Times.h"
#include "stores/city/AS_Statue.h"

using engine::Concat;
using engine::Log;
using engine::Ref;
using enum UT_PrefabPoolManager::PrefabType;

void LC_Scene_MainCity::refreshStatue() {
  const uint64_t now = UT_TimeManager::Instance()->GetServerTime();
  std::set<uint32_t> placed;
  for (const auto& record : Store<AS_Statue>()->statuePBList) {
    const auto* statue = statueObjectDic.Find(record->actionID);
    const bool isBeingPlaced = statue && (*statue)->IsBuildNew();
    if (!isBeingPlaced &&
        record->statueStatus != static_cast<uint32_t>(Protocol::StatueStatus::SS_BUILD_PLACED))
      continue;
    placed.insert(record->actionID);
    if (statue)
      (*statue)->SetData(record);
    else if (now >= Protocol::Later(record->buildStartTime, record->buildRemainTime))
      createStatue(record);
  }

  std::vector<uint32_t> gone;
  for (const auto& [id, statue] : statueObjectDic)
    if (!placed.contains(id)) gone.push_back(id);
  for (const uint32_t id : gone) removeStatue(id);

  Footprints present;
  for (const auto& [id, statue] : statueObjectDic)
    present.insert(CommonUtil::ToRectInt(statue->GetPosRect()));
  _setObstacles(m_kStatueObstacle, std::move(present));
}

Ref<LC_StatueObject> LC_Scene_MainCity::createStatue(std::shared_ptr<Protocol::ST_Statue_PB> pb) {
  const auto* row =
      LC_DBManager::Instance()->m_kCSVStatueConfig->GetEntryPtr(static_cast<int32_t>(pb->statueID));
  if (!row) return {};
  const auto pools = UT_PrefabPoolManager::Instance();
  const auto object =
      pools->Alloc<engine::SceneObject>(PT_MODEL, std::string(row->FloorResName), m_kStatueRoot);
  if (!object) return {};
  const auto statue = object->Get<LC_StatueObject>();
  if (!statue) {
    Log::Error(Concat("雕像未挂脚本: ", object->Name(), ", statueID:", pb->statueID,
                      ", FloorResName:", row->FloorResName));
    pools->Dealloc(PT_MODEL, object);
    return {};
  }

  statue->SetData(pb);
  if (!statueObjectDic.Add(pb->actionID, statue)) {
    const std::string entries = CommonUtil::ForeachToString(statueObjectDic, ", ", [](const auto& entry) {
      return Concat('[', entry.first, ", ", entry.second->Label(), ']');
    });
    Log::Error(Concat("same key in dic,", pb->actionID, "-", entries));
  }
  return statue;
}

void LC_Scene_MainCity::removeStatue(uint32_t id) {
  if (!statueObjectDic.Has(id)) return Log::Error(Concat("RemoveStatue fail! cant find id = ", id));
  LC_StatueObject* statue = statueObjectDic[id];
  if (curMovingCityObject == statue) _replaceMovingObject(nullptr);  // no move is sent for it
  if (curSelectCityObject == statue) SetCurSelectCityObject(nullptr);
  statueObjectDic.Remove(id);
  statue->SeparateModel();
  statue->Reuse();
  UT_PrefabPoolManager::Instance()->Dealloc(PT_MODEL, statue->Owner());
}

void LC_Scene_MainCity::PlaceNewStatue() {
  const auto record = Store<AS_Statue>()->LastStatue;
  if (!record) return;
  SetBuildingMoveArrowVisible(false);
  _endPlacement();
  // It is there already when the server has refused its place, or hasn't answered yet.
  const auto* present = statueObjectDic.Find(record->actionID);
  const Ref<LC_StatueObject> statue = present ? *present : createStatue(record);
  if (!statue) return;

  StartDraging(statue);
  statue->SetPos(m_kMaze->GetEmptyTile(static_cast<int32_t>(statue->GetPosRect().width)));
  refreshPanelPosition();
  refreshPanelBtnState();
  _lookAt(statue->GetTransform().Position());
}
