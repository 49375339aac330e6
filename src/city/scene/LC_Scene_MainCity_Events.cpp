// The events and land plots of the city.
#include "app/pools/UT_PrefabPoolManager.h"
#include "city/events/LC_MainCityEventObject.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBManager.h"
#include "engine/graphics/Screen.h"
#include "protocol/City.h"
#include "stores/city/AS_MainCityEvent.h"
#include "util/UT_Helper.h"

using engine::Ref;
using engine::Vector2;
using enum UT_PrefabPoolManager::PrefabType;

// Empty when the table lacks the event.
static std::string ModelOf(const Protocol::ST_MainCityEvent_PB& event, bool isRandom) {
  const auto modelIn = [&](const auto* table) {
    const auto* row = table->GetEntryPtr(static_cast<int32_t>(event.eventID));
    return row ? std::string(row->MODLE) : std::string();
  };
  const LC_DBManager& tables = *LC_DBManager::Instance();
  return isRandom ? modelIn(tables.m_kCSVEventConfig) : modelIn(tables.m_kCSVInitialization);
}

void LC_Scene_MainCity::_refreshCityEventObjectView() {
  const Ref<AS_MainCityEvent> store = Store<AS_MainCityEvent>();
  const std::pair<AS_MainCityEvent::Events, bool> lists[] = {{store->randomEventList, true},
                                                             {store->staticEventList, false}};
  std::set<uint64_t> listed;
  for (const auto& [records, isRandom] : lists)
    for (const auto& record : records) listed.insert(record->id);
  std::vector<Ref<LC_MainCityEventObject>> gone;
  for (const auto& [id, object] : CityEventObjectDic)
    if (!listed.contains(id)) gone.push_back(object);
  for (LC_MainCityEventObject* object : gone) deleteEventObject(object);

  for (const auto& [records, isRandom] : lists)
    for (const auto& record : records) {
      if (const auto* object = CityEventObjectDic.Find(record->id)) {
        (*object)->IsRandom = isRandom;
        (*object)->SetPBData(record);
        (*object)->RefreshView();
      } else {
        createEventObject(record, isRandom);
      }
    }

  Footprints present;
  for (const auto& [id, object] : CityEventObjectDic)
    present.insert(CommonUtil::ToRectInt(object->GetPosRect()));
  _setObstacles(m_kMainCityEventObstacle, std::move(present));
}

void LC_Scene_MainCity::createEventObject(std::shared_ptr<Protocol::ST_MainCityEvent_PB> pb, bool IsRandom) {
  const std::string model = ModelOf(*pb, IsRandom);
  if (model.empty()) return;
  const auto pools = UT_PrefabPoolManager::Instance();
  const auto object = pools->Alloc<engine::SceneObject>(PT_ART_CITY, model, m_kEventObjectRoot);
  if (!object) return;
  const auto event = object->Get<LC_MainCityEventObject>();
  if (!event) return pools->Dealloc(PT_ART_CITY, object);

  CityEventObjectDic.Set(pb->id, event);
  event->IsRandom = IsRandom;
  event->SetPBData(std::move(pb));
  event->RefreshView();
}

void LC_Scene_MainCity::deleteEventObject(LC_MainCityEventObject* eventObject) {
  if (curSelectCityObject == eventObject) curSelectCityObject = nullptr;
  if (eventObject->PBData()) CityEventObjectDic.Remove(eventObject->PBData()->id);
  eventObject->Reuse();
  UT_PrefabPoolManager::Instance()->Dealloc(PT_ART_CITY, eventObject->Owner());
}

Ref<LC_MainCityEventObject> LC_Scene_MainCity::GetCurrentSelectUnLockLand() const {
  for (const auto& [id, object] : CityEventObjectDic)
    if (object->EventType() == uint64_t(EnumMainCityEventType::LandUnlockClean) && object->IsSelected())
      return object;
  return {};
}

Vector2 LC_Scene_MainCity::GetNearestEventObjectPos() const {
  const engine::Screen& screen = engine::Screen::Current();
  const Vector2 middle = UT_Helper::CityPosToTile(
      UT_Helper::GetMainCityCameraByMousePos({float(screen.Width() / 2), float(screen.Height() / 2)}));
  std::optional<Vector2> nearest;
  for (const auto& [id, object] : CityEventObjectDic) {
    const Vector2 tile{float(object->PBData()->px), float(object->PBData()->py)};
    if (!nearest || (tile - middle).Length() < (*nearest - middle).Length()) nearest = tile;
  }
  return nearest.value_or(Vector2{-1, -1});
}

void LC_Scene_MainCity::LookAtCityEvent(int32_t px, int32_t py) const {
  _lookAt({float(px), 0, float(py)});
}
