// The one object that the player is placing or moving.
#include "app/GameMain.h"
#include "city/buildings/ActionRing.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/ground/CityMaze.h"
#include "city/scene/ConfirmPanel.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/statues/LC_StatueObject.h"
#include "config/LC_DBManager.h"
#include "engine/gestures/Gestures.h"
#include "protocol/City.h"
#include "render/camera/CA_Controller_Base.h"
#include "ui/core/UI_Manager.h"
#include "ui/lua/ScreenScript.h"
#include "util/UT_Helper.h"

using engine::GesturePhase;
using engine::Ref;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr const char* confirmPanel = "UI_SYSTEM_BUILDING_CONFIRM";

void LetCameraMove(bool allow) {
  if (const Ref<CA_Controller_Base> camera = GameMain::Instance()->GetMainCameraCtrl())
    allow ? camera->EnableMove() : camera->DisableMove();
}

Vector2 EvenTile(Vector2 tile) {
  return {std::trunc(tile.x / 2) * 2, std::trunc(tile.y / 2) * 2};
}

// The area's far edges belong to it.
Vector2 Clamped(Vector2 tile, const RectInt& area) {
  return {std::clamp(tile.x, float(area.x), float(area.x + area.width)),
          std::clamp(tile.y, float(area.y), float(area.y + area.height))};
}

}  // namespace

// ---------------------------------------------------------------- picking up and putting down

bool LC_Scene_MainCity::HoldsSomething() const {
  return curMovingCityObject || !curMovingCityObjectList.empty();
}

void LC_Scene_MainCity::StartDraging(ISelectableCityObject* target) {
  ActionRing::Close();
  auto* object = dynamic_cast<IMovableCityObject*>(target);
  if (!object || curMovingCityObject == object) return;
  if (curMovingCityObject && curMovingCityObject->IsBuildNew()) return;
  SetCurMovingCityObject(object);
  CancelPlane(object);
  object->SeparateModel();
}

void LC_Scene_MainCity::RemoveDraging(ISelectableCityObject* target) {
  if (target && curMovingCityObject == target) SetCurMovingCityObject(nullptr);
}

void LC_Scene_MainCity::SetCurMovingCityObject(IMovableCityObject* object) {
  const Ref<IMovableCityObject> previous = curMovingCityObject;
  _replaceMovingObject(object);
  if (!previous || previous == object || previous->IsBuildNew()) return;
  _putDown(previous);
  refreshPanelBtnState();  // it may have gone back to where the other one stands
}

// The one before stays where it is drawn, and nothing is sent for it.
void LC_Scene_MainCity::_replaceMovingObject(IMovableCityObject* object) {
  const Ref<IMovableCityObject> previous = std::exchange(curMovingCityObject, object);
  if (previous && previous != object) {
    previous->HideMovingArrow();
    previous->SetIsDraging(false);
    previous->SetCanDrag(false);
  }
  if (object) {
    object->SetCanDrag(true);
    object->ShowMovingArrow();
  }
  setBuildingConfirmPanelVisible(object);
  refreshPanelBtnState();
  SetMainCityBuildBtnState(!HoldsSomething());
}

// Where it stands if that place is free. If not, a new object goes, and another returns to its old place.
void LC_Scene_MainCity::_putDown(IMovableCityObject* object) {
  if (!object->TryConfirmPos()) {
    if (object->IsBuildNew()) return CancelBuildNew(object);
    object->CancelMove();
  }
  object->MergeModel();
  CancelPlane(object);
}

void LC_Scene_MainCity::OnPanelClickConfirm() {
  IMovableCityObject* object = curMovingCityObject;
  if (!object) return;
  _replaceMovingObject(nullptr);
  _putDown(object);
}

void LC_Scene_MainCity::OnPanelClickCancel() {
  IMovableCityObject* object = curMovingCityObject;
  if (!object) return;
  _replaceMovingObject(nullptr);
  if (object->IsBuildNew()) return CancelBuildNew(object);
  object->CancelMove();
  _putDown(object);
}

void LC_Scene_MainCity::SetBuildingMoveArrowVisible(bool /*visible*/) {
  if (auto* object = dynamic_cast<IMovableCityObject*>(curSelectCityObject.Get())) object->HideMovingArrow();
}

// ---------------------------------------------------------------- new buildings

void LC_Scene_MainCity::BuildNewBuilding(int32_t iBuildingTypeID) {
  _buildNew(iBuildingTypeID, std::nullopt);
}

void LC_Scene_MainCity::BuildNewBuilding(int32_t iBuildingTypeID, float x, float z) {
  _buildNew(iBuildingTypeID, Vector2{x, z});
}

void LC_Scene_MainCity::_buildNew(int32_t iBuildingTypeID, std::optional<Vector2> tile) {
  auto* building = dynamic_cast<LC_Building_Base*>(curMovingCityObject.Get());
  if (!building || !building->IsBuildNew() || building->BuildingTypeID() != iBuildingTypeID) {
    _endPlacement();
    building = _allocBuilding(iBuildingTypeID, 0);
    if (!building) return;
    if (!tile)
      tile = m_kMaze->GetEmptyTile(
          LC_DBManager::Instance()->m_kCSVBuildingConfig->GetEntryPtr(iBuildingTypeID)->Width);

    const auto record = std::make_shared<AS_Building::DataEntry>();
    record->m_iBuildingID = ~static_cast<int32_t>(m_kBuildingList.Size());
    record->m_iBuildingTypeID = iBuildingTypeID;
    record->m_PosX = static_cast<int32_t>(tile->x);
    record->m_PosY = static_cast<int32_t>(tile->y);
    m_kUnfinishedBuildingList.push_back(building);
    building->Init(record, false);
  }
  StartDraging(building);
  _lookAt(building->GetTransform().Position());
}

void LC_Scene_MainCity::_endPlacement() {
  if (curMovingCityObject && curMovingCityObject->IsBuildNew())
    OnPanelClickCancel();
  else
    OnPanelClickConfirm();
}

void LC_Scene_MainCity::CancelBuildNew(IMovableCityObject* object) {
  if (auto* building = dynamic_cast<LC_Building_Base*>(object)) {
    const bool isRoad = building->ShowPanelMesh();
    _releaseBuilding(building);
    if (m_bHasWaitingRecord)
      OnBuildingChange();
    else if (isRoad)
      _reDrawRoadPanelMesh();
  } else if (const auto* statue = dynamic_cast<const LC_StatueObject*>(object)) {
    if (statue->Data() && statueObjectDic.Has(statue->Data()->actionID))
      removeStatue(statue->Data()->actionID);
  }
}

// ---------------------------------------------------------------- dragging

bool LC_Scene_MainCity::CanMoveCamera(Vector2 /*screenPos*/) const {
  return !curMovingCityObject || !curMovingCityObject->IsDraging();
}

void LC_Scene_MainCity::OnDrag(const engine::DragGesture& gesture) {
  if (gesture.beganOnUi || InSmallWorldMap()) return;
  switch (gesture.phase) {
    case GesturePhase::Started:
      return _beginDrag(gesture.startPosition);
    case GesturePhase::Updated:
      return _dragTo(gesture.position);
    case GesturePhase::Ended:
      return _endDrag();
  }
}

void LC_Scene_MainCity::_beginDrag(Vector2 screenPos) {
  if (!HoldsSomething()) return;
  auto* target = dynamic_cast<IMovableCityObject*>(GetSelectCityObjectByMousePos(screenPos).Get());
  if (!target) return;
  const Vector2 tile = UT_Helper::CityPosToTile(UT_Helper::GetMainCityCameraByMousePos(screenPos));
  if (CheckSelectInMoveList(target)) {
    LetCameraMove(false);
    _selectMovableCityObject = target;
    TryDragCityObjectListBySelect(target, tile, GesturePhase::Started);
  } else if (curMovingCityObject == target) {
    LetCameraMove(false);
    target->SetIsDraging(true);
    target->OnDragBegin(tile);
  }
}

void LC_Scene_MainCity::_dragTo(Vector2 screenPos) {
  const bool holdsColumn = CheckSelectInMoveList(_selectMovableCityObject.Get());
  IMovableCityObject* held = holdsColumn ? _selectMovableCityObject : curMovingCityObject;
  if (!held || !(holdsColumn || held->IsDraging())) return;
  if (holdsColumn) LetCameraMove(false);

  const Vector3 ground = UT_Helper::GetMainCityCameraByMousePos(screenPos);
  if (ground.x <= 0) return;  // beside the ground
  const Vector2 under = UT_Helper::CityPosToTile(ground);
  const Vector2 tile = Clamped(holdsColumn ? under : EvenTile(under), m_kMaze->CanPlaceRect);
  // Most movements stay on the tile, and redrawing the roads is costly.
  if (const engine::Rect place = held->GetPosRect(); tile == Vector2{place.x, place.y}) return;

  if (holdsColumn) {
    TryDragCityObjectListBySelect(held, tile, GesturePhase::Updated);
    _refreshRoadPanelBtnState();
  } else {
    held->OnDraging(tile);
    CancelPlane(held);
    refreshPanelBtnState();
  }
}

void LC_Scene_MainCity::_endDrag() {
  LetCameraMove(true);
  _selectMovableCityObject = nullptr;
  if (curMovingCityObject) curMovingCityObject->SetIsDraging(false);
}

// ---------------------------------------------------------------- the panel

void LC_Scene_MainCity::setBuildingConfirmPanelVisible(bool visible) {
  if (!visible) {
    _clearMovingRoadGfx();
    buildingConfirmPanel = nullptr;
    return UI_Manager::Instance()->UnLoadUISystem(confirmPanel);
  }
  ConfirmPanel::Open(confirmPanel, {this, [this](SceneObject* panel) {
                                      buildingConfirmPanel = panel;
                                      refreshPanelPosition();
                                      refreshPanelBtnState();
                                    }});
}

void LC_Scene_MainCity::refreshPanelBtnState() {
  if (!curMovingCityObject) return;
  const bool isFree = CheckBuildingPosition(curMovingCityObject.Get());
  ConfirmPanel::SetCanConfirm(buildingConfirmPanel, isFree);
  curMovingCityObject->SetCanDrop(isFree);
}

void LC_Scene_MainCity::refreshPanelPosition() {
  if (!buildingConfirmPanel || !curMovingCityObject) return;
  const engine::Rect place = curMovingCityObject->GetPosRect();
  ConfirmPanel::Place(buildingConfirmPanel, curMovingCityObject->GetTransform().Position() +
                                                Vector3(place.height / 2, 2, place.width / 2));
  const auto* building = dynamic_cast<const LC_Building_Base*>(curMovingCityObject.Get());
  if (building && building->ShowPanelMesh()) _refreshRoadGfx({curMovingCityObject});
}

void LC_Scene_MainCity::SetMainCityBuildBtnState(bool active) {
  ScreenScript::Call("UI_SYSTEM_MAINCITYUI", "SetBuildBtnState", active);
}
