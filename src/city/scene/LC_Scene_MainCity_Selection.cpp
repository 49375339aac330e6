// What stands on which tiles, and what a tap on it does.
#include "city/buildings/LC_Building_Base.h"
#include "city/events/LC_MainCityEventObject.h"
#include "city/ground/CityMaze.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/statues/LC_StatueObject.h"
#include "engine/gestures/Gestures.h"
#include "engine/physics/Physics.h"
#include "protocol/City.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "world/alliance/LC_LeagueBoxObject.h"

using engine::Rect;
using engine::Ref;

// Whether the test holds for an object that overlaps the rectangle; it ends at the first one.
template <class F>
bool LC_Scene_MainCity::_anyObjectIn(const Rect& rect, F test) const {
  const auto passes = [&](ISelectableCityObject* object) {
    return object && CommonUtil::Overlap(object->GetPosRect(), rect) && test(object);
  };
  const auto anyOf = [&](const auto& objects) {
    for (const auto& [id, object] : objects)
      if (passes(object.Get())) return true;
    return false;
  };
  return std::ranges::any_of(m_kUnfinishedBuildingList, passes, &Ref<LC_Building_Base>::Get) ||
         anyOf(m_kBuildingList) || anyOf(CityEventObjectDic) || anyOf(statueObjectDic) ||
         anyOf(*m_kLeagueBoxObjectMap);
}

const LC_Scene_MainCity::Selectables& LC_Scene_MainCity::GetCityObjectListByRect(const Rect& rect) {
  objlist.clear();
  _anyObjectIn(rect, [this](ISelectableCityObject* object) {
    objlist.push_back(object);
    return false;
  });
  return objlist;
}

bool LC_Scene_MainCity::UnOverlapWithObjectByRect(const Rect& rect) const {
  return !_anyObjectIn(rect, [](const ISelectableCityObject*) { return true; });
}

bool LC_Scene_MainCity::CheckBuildingPosition(int32_t x, int32_t y, int32_t width, int32_t height) const {
  const Rect rect{float(x), float(y), float(width), float(height)};
  return m_kMaze->CheckTilePos(rect) && UnOverlapWithObjectByRect(rect);
}

bool LC_Scene_MainCity::CheckBuildingPosition(const IMovableCityObject* object) const {
  const Rect rect = object->GetPosRect();
  return m_kMaze->CheckTilePos(rect) &&
         !_anyObjectIn(rect, [object](const ISelectableCityObject* other) { return other != object; });
}

bool LC_Scene_MainCity::CheckBuildingPosition(const Movables& objects) const {
  return std::ranges::all_of(objects, [this](const auto& object) { return CheckBuildingPosition(&*object); });
}

// What is high hides tiles behind it, which the player doesn't mean.
static Ref<ISelectableCityObject> ObjectDrawnAt(engine::Vector2 screenPos) {
  const engine::Camera* camera = engine::Camera::Main();
  if (!camera) return {};
  const auto hit =
      engine::Physics::Cast(camera->ScreenRay(screenPos), 1000, 1u << int(LC_Helper::Layer::LY_DEFAULT));
  return hit ? hit->object->GetAbove<ISelectableCityObject>() : nullptr;
}

Ref<ISelectableCityObject> LC_Scene_MainCity::GetSelectCityObjectByMousePos(engine::Vector2 screenPos) {
  const engine::Vector2 tile = UT_Helper::CityPosToTile(UT_Helper::GetMainCityCameraByMousePos(screenPos));
  const Selectables& found = GetCityObjectListByRect({tile.x, tile.y, 1, 1});
  const auto held = std::ranges::find_if(found, [this](const auto& object) {
    return object.Get() == curMovingCityObject.Get() || CheckSelectInMoveList(object.Get());
  });
  if (held != found.end()) return *held;
  if (const auto drawn = ObjectDrawnAt(screenPos)) return drawn;
  return found.empty() ? Ref<ISelectableCityObject>() : found.front();
}

// ---------------------------------------------------------------- the selection

void LC_Scene_MainCity::SetCurSelectCityObject(ISelectableCityObject* object) {
  const Ref<ISelectableCityObject> previous = std::exchange(curSelectCityObject, object);
  if (previous && previous != object) previous->SetIsSelected(false);
  if (object) object->SetIsSelected(true);
}

void LC_Scene_MainCity::OnSelectBuilding(int32_t buildID) {
  if (LC_Building_Base* building = FindBuilding(buildID)) SetCurSelectCityObject(building);
}

int32_t LC_Scene_MainCity::SelectBuildingID() const {
  const auto* building = dynamic_cast<const LC_Building_Base*>(curSelectCityObject.Get());
  return building ? building->BuildingID() : 0;
}

AS_Building::Entry LC_Scene_MainCity::GetCurBuildingData() const {
  const Ref<AS_Building> store = Store<AS_Building>();
  const int32_t id = SelectBuildingID();
  return store && id != 0 ? store->FindDataEntry(id) : nullptr;
}

int32_t LC_Scene_MainCity::CurSelectStatueActionID() const {
  const auto* statue = dynamic_cast<const LC_StatueObject*>(curSelectCityObject.Get());
  return statue && statue->Data() ? static_cast<int32_t>(statue->Data()->actionID) : -1;
}

void LC_Scene_MainCity::MoveToViewCenter() const {
  if (SelectBuildingID() != 0) _lookAt(curSelectCityObject->GetTransform().Position());
}

// ---------------------------------------------------------------- taps

void LC_Scene_MainCity::OnTap(const engine::TapGesture& gesture) {
  if (gesture.picked) return;
  ISelectableCityObject* target = GetSelectCityObjectByMousePos(gesture.startPosition);
  if (!curMovingCityObjectList.empty()) {
    if (CheckSelectInMoveList(target)) return;
    for (const Ref<IMovableCityObject>& member : curMovingCityObjectList) member->SetIsDraging(false);
    _selectMovableCityObject = nullptr;
  } else if (curMovingCityObject) {
    if (curMovingCityObject != target) curMovingCityObject->SetIsDraging(false);
  } else if (target) {
    OnTapSelectable(target);
  } else {
    SetCurSelectCityObject(nullptr);
  }
}

void LC_Scene_MainCity::OnTapSelectable(ISelectableCityObject* target) {
  if (auto* event = dynamic_cast<LC_MainCityEventObject*>(target)) return event->DoAnimaSelect();
  auto* building = dynamic_cast<LC_Building_Base*>(target);
  if (building && !checkTapBuildingCanSelect(building)) return;

  const bool isChange = curSelectCityObject != target;
  SetCurSelectCityObject(target);
  if (building) building->PlayBeSelectedSound();

  const auto camera = CA_Controller_MainCity::OfGame();
  if (!isChange || !camera) return;
  const RectInt area = CommonUtil::ToRectInt(target->GetPosRect());
  camera->MoveCloseToPostion(UT_Helper::TitleToCityPos(area.x + area.width / 2, area.y + area.height / 2),
                             area.width, area.height);
}

// A tap does the first thing that waits in the building. Only when nothing does may it be selected.
bool LC_Scene_MainCity::checkTapBuildingCanSelect(LC_Building_Base* building) {
  if (building->pro_CanUseFreeAcceleration())
    building->RequestFreeAcceleration();
  else if (building->pro_ShowFixCityBurable())
    building->OnButtonFixCityDurable();
  else if (building->pro_CanHelp() && !building->IsInAccelerationTutorial())
    building->RequestHelp();
  else if (building->pro_CanCollectResource())
    building->OnButtonCollectResource();
  else if (building->pro_CanActive())
    building->OnButtonActive();
  else if (building->pro_CanReceiveUnit())
    building->OnButtonReceiveUnit(true);
  else if (building->pro_CanMarketReceive())
    building->OnButtonMarketReceive();
  else if (building->pro_CanReceiveEquip())
    building->OnButtonReceiveEquip(true);
  else
    return true;
  return false;
}
