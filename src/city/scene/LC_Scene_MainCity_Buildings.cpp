// The building objects, and how they follow the store.
#include "app/pools/UT_PrefabPoolManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "tutorial/recommended/LC_BeginnerMissionManager.h"

using engine::Concat;
using engine::Log;
using engine::Ref;
using engine::SceneObject;
static constexpr auto PT_MODEL = UT_PrefabPoolManager::PrefabType::PT_MODEL;

void LC_Scene_MainCity::OnBuildingChange() {
  const Ref<AS_Building> store = Store<AS_Building>();
  if (!store || store->GetAllBuildingMap().Empty()) return;
  const AS_Building::Entries& records = store->GetAllBuildingMap();

  Footprints obstacles;
  const size_t newBuildings = m_kUnfinishedBuildingList.size();
  m_bHasWaitingRecord = false;
  for (const auto& [id, record] : records) {
    Ref<LC_Building_Base> building = FindBuilding(id);
    if (building)
      building->SetData(record, true);
    else if ((building = _takeObjectFor(record)))
      m_kBuildingList.Set(id, building);
    if (building && !building->PlaceOverMaze())
      obstacles.insert(CommonUtil::ToRectInt(building->GetPosRect()));
  }
  // A record may have waited for a building whose own record came after it.
  if (m_bHasWaitingRecord && m_kUnfinishedBuildingList.size() < newBuildings) return OnBuildingChange();
  for (const auto& [id, building] : m_kBuildingList)
    if (!records.Has(id)) _releaseBuilding(building);

  _setObstacles(m_kBuildingObstacle, std::move(obstacles));
  _reDrawRoadPanelMesh();
  CheckMissionTutorial();
}

// The server doesn't tell which of the player's new buildings a record stands for. They are taken in the
// order in which he placed them, and while one waits, records of other types wait, too. Of one type, that on
// the record's tile comes first, since requests get lost. The one in his hand isn't placed yet.
Ref<LC_Building_Base> LC_Scene_MainCity::_takeObjectFor(const AS_Building::Entry& record) {
  if (m_kUnfinishedBuildingList.empty() || m_kUnfinishedBuildingList.front() == curMovingCityObject) {
    const Ref<LC_Building_Base> building =
        record->IsWall() ? m_kWall : _allocBuilding(record->m_iBuildingTypeID, record->m_iBuildingLevel);
    if (building) building->Init(record, true);
    return building;
  }
  if (m_kUnfinishedBuildingList.front()->BuildingTypeID() != record->m_iBuildingTypeID) {
    m_bHasWaitingRecord = true;
    return {};
  }
  const auto standsThere = [&](const Ref<LC_Building_Base>& each) {
    return each->BuildingTypeID() == record->m_iBuildingTypeID && each != curMovingCityObject &&
           each->TilePos() == engine::Vector2{float(record->m_PosX), float(record->m_PosY)};
  };
  auto taken = std::ranges::find_if(m_kUnfinishedBuildingList, standsThere);
  if (taken == m_kUnfinishedBuildingList.end()) taken = m_kUnfinishedBuildingList.begin();
  const Ref<LC_Building_Base> building = *taken;
  m_kUnfinishedBuildingList.erase(taken);
  building->SetData(record, true);
  return building;
}

Ref<SceneObject> LC_Scene_MainCity::LoadBuildingPrefab(int32_t iBuildingTypeID) {
  const auto* config = LC_DBManager::Instance()->m_kCSVBuildingConfig->GetEntryPtr(iBuildingTypeID);
  if (!config) {
    Log::Error(Concat("BuildingConfig ID not found ", iBuildingTypeID));
    return {};
  }
  const Ref<SceneObject> object = UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(
      PT_MODEL, std::string(config->ResName), m_kBuildingRoot);
  if (!object) Log::Error("Can't alloc PT_MODEL");
  return object;
}

Ref<LC_Building_Base> LC_Scene_MainCity::_allocBuilding(int32_t iBuildingTypeID, int32_t iLevel) {
  const Ref<SceneObject> object = LoadBuildingPrefab(iBuildingTypeID);
  if (!object) return {};
  object->GetTransform().SetLocalPosition({});
  object->GetTransform().SetLocalRotation({});
  const Ref<LC_Building_Base> building = object->Get<LC_Building_Base>();
  if (!building) {
    Log::Error(Concat("Can't find building base script!", iBuildingTypeID, "  ", iLevel));
    UT_PrefabPoolManager::Instance()->Dealloc(PT_MODEL, object);
  }
  return building;
}

// Takes a building out of the city, whether the server knew it or not. Nothing is sent for it.
void LC_Scene_MainCity::_releaseBuilding(LC_Building_Base* building) {
  if (curMovingCityObject == building) _replaceMovingObject(nullptr);
  if (std::erase(curMovingCityObjectList, building) && curMovingCityObjectList.empty())
    SetCurMovingCityObjectList({});
  if (curSelectCityObject == building) SetCurSelectCityObject(nullptr);
  m_kBuildingList.Remove(building->BuildingID());
  std::erase(m_kUnfinishedBuildingList, building);

  building->ReUse();
  if (m_kWall != building) UT_PrefabPoolManager::Instance()->Dealloc(PT_MODEL, building->Owner());
}

void LC_Scene_MainCity::UnLoadBuilding() {
  for (const auto& [id, building] : m_kBuildingList) building->DestroyModel();
}

void LC_Scene_MainCity::CheckMissionTutorial() {
  LC_BeginnerMissionManager::Instance()->ShowChapterTip();
}

// ---------------------------------------------------------------- finding them

Ref<LC_Building_Base> LC_Scene_MainCity::FindBuilding(int32_t iBuildingID) const {
  const Ref<LC_Building_Base>* building = m_kBuildingList.Find(iBuildingID);
  return building ? *building : nullptr;
}

Ref<LC_Building_Base> LC_Scene_MainCity::GetBuildingBase(int32_t iBuildingID) const {
  const Ref<LC_Building_Base> building = FindBuilding(iBuildingID);
  if (!building) Log::Error(Concat("Can't Find Building", iBuildingID));
  return building;
}

std::vector<Ref<LC_Building_Base>> LC_Scene_MainCity::GetBuildingBaseByType(int32_t iBuildingTypeID) const {
  std::vector<Ref<LC_Building_Base>> found;
  for (const auto& [id, building] : m_kBuildingList)
    if (building->BuildingTypeID() == iBuildingTypeID) found.push_back(building);
  return found;
}

Ref<engine::Transform> LC_Scene_MainCity::GetBuildingBasePos(int32_t iBuildingID) const {
  if (const Ref<LC_Building_Base> building = FindBuilding(iBuildingID)) return &building->GetTransform();
  if (!m_kUnfinishedBuildingList.empty()) return &m_kUnfinishedBuildingList.front()->GetTransform();
  Log::Error(Concat("Can't find building ", iBuildingID));
  return &GetTransform();
}

bool LC_Scene_MainCity::CanReceiveUnitInBuilding(int32_t iBuildingID) const {
  const Ref<LC_Building_Base> building = GetBuildingBase(iBuildingID);
  return building && building->pro_CanReceiveUnit();
}

bool LC_Scene_MainCity::CanReceiveEquipInBuilding(int32_t iBuildingID) const {
  const Ref<LC_Building_Base> building = GetBuildingBase(iBuildingID);
  return building && building->pro_CanReceiveEquip();
}

void LC_Scene_MainCity::LookAtBuilding(int32_t buildID) const {
  if (const Ref<LC_Building_Base> building = FindBuilding(buildID))
    _lookAt(building->GetTransform().Position());
}

void LC_Scene_MainCity::LookAtMainBuilding() const {
  LookAtBuilding(Store<AS_Building>()->GetMainBuildingID());
}
