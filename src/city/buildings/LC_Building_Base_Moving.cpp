// Where a building stands, and how it is moved.
#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/BuildingTypes.h"
#include "engine/core/Log.h"
#include "net/NW_Request.h"
#include "protocol/March.h"
#include "render/RD_Helper.h"
#include "render/audio/AD_AudioManager.h"
#include "stores/city/AS_LocalAction.h"
#include "ui/core/UI_TipManager.h"
#include "util/UT_Helper.h"

using engine::Ref;
using engine::Vector2;
using engine::Vector3;
using Protocol::ActionType;

namespace {

Ref<LC_Scene_MainCity> City() {
  return LC_SceneManager::Instance()->GetMainCity();
}

}  // namespace

void LC_Building_Base::SetPos(Vector2 tile) {
  if (!City()) return;
  m_TilePos = tile;
  m_PosRect = m_kBuildingConfig
                  ? engine::Rect{tile.x, tile.y, float(BuildintWidth()), float(BuildingHeight())}
                  : engine::Rect();
  GetTransform().SetPosition(UT_Helper::CityTileToPos(tile) +
                             Vector3(0, m_bMoving ? m_fMovingDeltaHeight : 0, 0));
}

bool LC_Building_Base::PlaceOverMaze() const {
  constexpr int32_t types[] = {BuildingTypes::ObservationTower, BuildingTypes::AirPlane, BuildingTypes::Wall};
  return std::ranges::find(types, m_iBuildingTypeID) != std::end(types);
}

// ---------------------------------------------------------------- while it is moved

void LC_Building_Base::SetCanDrag(bool value) {
  canDrag = value;
  SetMovingState(value);
}

void LC_Building_Base::SetMovingState(bool moving) {
  if (std::exchange(m_bMoving, moving) == moving) return;
  const Vector3 position = GetTransform().Position();
  GetTransform().SetPosition({position.x, moving ? m_fMovingDeltaHeight : 0, position.z});
  if (!moving && !IsBuildNew()) _playEffect("FangZhiFX", 10);
}

void LC_Building_Base::SetCanDrop(bool value) {
  canDrop = value;
  m_kGroundMark.SetFree(value);
}

void LC_Building_Base::ShowMovingArrow() {
  m_kGroundMark.Show([this](std::string_view name) { return _playEffect(name, 0); });
  const Ref<LC_Scene_MainCity> city = City();
  SetCanDrop(city && city->CheckBuildingPosition(this));
}

void LC_Building_Base::_resetMoving() {
  HideMovingArrow();
  SetIsDraging(false);
  m_bMoving = canDrag = canDrop = false;
  m_kPlaceRequest.Forget();
}

// ---------------------------------------------------------------- confirming its place

std::optional<Vector2> LC_Building_Base::_ownTile() const {
  const AS_Building::Entry record = Store<AS_Building>()->FindDataEntry(m_iBuildingID);
  if (!record) return std::nullopt;
  return m_kPlaceRequest.Tile().value_or(Vector2{float(record->m_PosX), float(record->m_PosY)});
}

bool LC_Building_Base::_isOnOwnTile() const {
  return _ownTile() == m_TilePos;
}

bool LC_Building_Base::TryConfirmPos() {
  if (!ConfirmBuildingPos()) {
    CancelBuilding();
    return false;
  }
  SetMovingState(false);
  AD_AudioManager::Instance()->PlaySFX(PlacedSound);
  return true;
}

bool LC_Building_Base::ConfirmBuildingPos() {
  if (_isOnOwnTile()) return true;
  const Ref<LC_Scene_MainCity> city = City();
  const bool isFree = city && city->CheckBuildingPosition(this);
  if (isFree && m_iBuildingID == 0) return true;
  if (isFree) _sendPlace();
  SetMovingState(false);
  return isFree;
}

void LC_Building_Base::_sendPlace() {
  const bool isNew = IsBuildNew();
  const NW_Params fields{
      NW_Param::UInt("actiontype", isNew ? ActionType::AT_BUILD_EMPTY : ActionType::AT_MISC_MOVEBUILDING),
      isNew ? NW_Param::UInt("buildingtype", m_iBuildingTypeID) : NW_Param::UInt("buildingid", m_iBuildingID),
      NW_Param::UInt("tileid", UT_Helper::CityPosToTileID(GetTransform().Position()))};
  const auto onAnswer = [this, isNew, request = AwaitPlaceAnswer()](NW_Task* task) {
    if (m_kPlaceRequest.TakeAnswer(request)) isNew ? _onBuildAnswer(*task) : _onMoveAnswer(*task);
    return false;
  };
  NW_Request::Send(isNew ? "actionstart" : "actioncommand", fields, {this, onAnswer});
}

void LC_Building_Base::TakePlaceAnswer(const std::shared_ptr<void>& request, bool isAccepted) {
  if (m_kPlaceRequest.TakeAnswer(request) && !isAccepted && !m_bMoving) CancelBuilding();
}

void LC_Building_Base::_onBuildAnswer(const NW_Task& task) {
  constexpr int32_t buildersBusyTip = 11000053;
  if (NW_Request::IsAccepted(task) || !IsBuildNew()) return;
  // The player could choose it, as the answers for what he had placed before were still to come.
  const int32_t constructions =
      Store<AS_LocalAction>()->GetActionCountInRange(ActionType::AT_BUILD_BEGIN, ActionType::AT_BUILD_END);
  const bool needsBuilder = m_kLevelUpConfig && m_kLevelUpConfig->RequestTime > 0;  // a road doesn't
  if (needsBuilder && constructions > 1) UI_TipManager::Instance()->RegisterTipTask(buildersBusyTip);
  if (const Ref<LC_Scene_MainCity> city = City()) city->CancelBuildNew(this);
}

void LC_Building_Base::_onMoveAnswer(const NW_Task& task) {
  const bool isAccepted = NW_Request::IsAccepted(task);
  Store<AS_Building>()->ParseResponData(*task.m_kResponseData);
  if (isAccepted) return;
  engine::Log::Error(MoveRefusedError);
  if (!m_bMoving) CancelBuilding();  // or the player has picked it up again
}

// If the server has taken the request after all, the store will tell.
void LC_Building_Base::_onPlaceUnanswered() {
  m_kPlaceRequest.GiveUp();
  if (m_bMoving) return;  // the player has picked it up again
  if (!IsBuildNew()) return _returnToOwnTile();
  if (const Ref<LC_Scene_MainCity> city = City()) city->CancelBuildNew(this);
}

void LC_Building_Base::CancelBuilding() {
  _returnToOwnTile();
  SetMovingState(false);
}

void LC_Building_Base::CancelMove() {
  if (!IsBuildNew()) {
    canDrag = false;
    CancelBuilding();
  }
  SetDynamicObstacleEnable(false);
}

void LC_Building_Base::_returnToOwnTile() {
  const std::optional<Vector2> tile = _ownTile();
  const Ref<LC_Scene_MainCity> city = City();
  if (!tile || !city || tile == m_TilePos) return;
  SetPos(*tile);
  city->CancelPlane(this);
}

// ---------------------------------------------------------------- on the screen

bool LC_Building_Base::IsClickOnByMousePos(Vector2 screenPos) const {
  return IsClickOnByTilePos(UT_Helper::CityPosToTile(UT_Helper::GetMainCityCameraByMousePos(screenPos)));
}

bool LC_Building_Base::IsClickOnByTilePos(Vector2 tile) const {
  return GetPosRect().Contains(tile);
}

Vector3 LC_Building_Base::GetScreenPosition() const {
  const engine::Rect place = GetPosRect();
  const Vector3 corner =
      RD_Helper::TransWorldPosToUIPos(GetTransform().Position() + Vector3(place.width, 0, place.height));
  return {corner.x, corner.y, 0};
}
