// Where a statue stands, and how it is placed and moved.
#include "city/buildings/BuildingEffects.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/statues/LC_StatueObject.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "net/NW_Request.h"
#include "protocol/City.h"
#include "render/effects/RD_Gfx.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

using engine::Vector2;

static constexpr uint32_t placeCommand = 3;

bool LC_StatueObject::IsBuildNew() const {
  return !m_kStatuePB ||
         m_kStatuePB->statueStatus != static_cast<uint32_t>(Protocol::StatueStatus::SS_BUILD_PLACED);
}

Vector2 LC_StatueObject::_ownTile() const {
  return m_kPlaceRequest.Tile().value_or(
      Vector2{float(m_kStatuePB->locationX), float(m_kStatuePB->locationY)});
}

void LC_StatueObject::SetPos(Vector2 tile) {
  TilePos = tile;
  m_PosRect = m_kStatueConfig ? engine::Rect{tile.x, tile.y, float(m_kStatueConfig->Width),
                                             float(m_kStatueConfig->Height)}
                              : engine::Rect();
  GetTransform().SetPosition(UT_Helper::CityTileToPos(tile) +
                             engine::Vector3(0, m_bCanDrag ? m_fMovingDeltaHeight : 0, 0));
}

// ---------------------------------------------------------------- while it is moved

void LC_StatueObject::SetCanDrag(bool value) {
  if (!std::exchange(m_bCanDrag, value) && value) UT_Helper::DoShake(Owner());
  SetPos(TilePos);
  _setMovingState(value);
}

void LC_StatueObject::_setMovingState(bool moving) {
  if (std::exchange(m_bIsMoving, moving) == moving || !m_kBuildingPlane || !kMainCityScene) return;
  if (moving) {
    m_kOriginalPlaneMat = m_kPanelRender->SharedMaterial();
    _colorPlate(true);
  } else {
    _playEffect("FangZhiFX", 10);
    m_kPanelRender->SetSharedMaterial(std::exchange(m_kOriginalPlaneMat, {}));
  }
}

void LC_StatueObject::SetCanDrop(bool value) {
  canDrop = value;
  _colorPlate(value);
  m_kGroundMark.SetFree(value);
}

void LC_StatueObject::_colorPlate(bool isGreen) {
  if (m_kPanelRender && m_kStatueConfig)
    m_kPanelRender->SetSharedMaterial(LC_Helper::GetBuildingPlaneMat(m_kStatueConfig->Width, isGreen));
}

void LC_StatueObject::ShowMovingArrow() {
  m_kGroundMark.Show([this](std::string_view name) { return _playEffect(name, 0); });
  SetCanDrop(kMainCityScene && kMainCityScene->CheckBuildingPosition(this));
}

void LC_StatueObject::_resetMoving() {
  HideMovingArrow();
  if (const auto plate = std::exchange(m_kOriginalPlaneMat, {}); plate && m_kPanelRender)
    m_kPanelRender->SetSharedMaterial(plate);
  SetIsDraging(false);
  m_bIsMoving = m_bCanDrag = canDrop = false;
  m_kPlaceRequest.Forget();
}

// ---------------------------------------------------------------- confirming its place

bool LC_StatueObject::TryConfirmPos() {
  if (!kMainCityScene || !m_kStatuePB || (!IsBuildNew() && TilePos == _ownTile())) return false;
  if (!kMainCityScene->CheckBuildingPosition(this)) return false;
  _sendPlace();
  _setMovingState(false);
  return true;
}

void LC_StatueObject::CancelMove() {
  if (!IsBuildNew()) SetPos(_ownTile());
}

void LC_StatueObject::_sendPlace() {
  const NW_Params fields{NW_Param::UInt("statueID", m_kStatuePB->actionID),
                         NW_Param::UInt("ctrl_type", placeCommand), NW_Param::UInt("x", TilePos.x),
                         NW_Param::UInt("y", TilePos.y)};
  const auto onAnswer = [this, request = m_kPlaceRequest.Begin(TilePos)](NW_Task* task) {
    if (m_kPlaceRequest.TakeAnswer(request) && !NW_Request::IsAccepted(*task)) _undoPlace();
    return false;
  };
  NW_Request::Send("handleStatue", fields, {this, onAnswer});
}

// After a refusal, or without an answer. If the server has taken the request after all, the store will tell.
void LC_StatueObject::_undoPlace() {
  m_kPlaceRequest.GiveUp();
  if (m_bCanDrag || !kMainCityScene) return;  // the player has picked it up again
  if (IsBuildNew())
    kMainCityScene->CancelBuildNew(this);
  else
    CancelMove();
}
