#include "city/buildings/kinds/LC_Building_Road.h"

#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/BuildingEffects.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "net/NW_Request.h"
#include "render/effects/RD_Gfx.h"
#include "ui/helpers/UI_Helper.h"

using engine::Ref;
using engine::Vector2;

// The square that goes on in the line of the road before, or else the first free one beside it.
static std::optional<Vector2> NextSquare(LC_Scene_MainCity& city, Vector2 last) {
  constexpr int32_t side = LC_Building_Road::Side;
  const Vector2 steps[] = {{-side, 0}, {side, 0}, {0, -side}, {0, side}};
  const auto isFree = [&](Vector2 tile) {
    return city.CheckBuildingPosition(int32_t(tile.x), int32_t(tile.y), side, side);
  };
  const auto leadsToRoad = [&](Vector2 step) {
    return city.CheckBuildingPositionIsRoad(int32_t(last.x + step.x), int32_t(last.y + step.y), side, side);
  };
  const Vector2* back = std::ranges::find_if(steps, leadsToRoad);
  if (back != std::end(steps) && isFree(last - *back)) return last - *back;
  for (const Vector2 step : steps)
    if (isFree(last + step)) return last + step;
  return std::nullopt;
}

void LC_Building_Road::SetData(const AS_Building::Entry& entry, bool bColliderEnable) {
  LC_Building_Base::SetData(entry, bColliderEnable);
  if (m_kLevelNode) m_kLevelNode->Owner()->SetActive(false);
}

void LC_Building_Road::ReUse() {
  ChangeShaderToNormal();
  LC_Building_Base::ReUse();
}

void LC_Building_Road::OnDestroyed() {
  m_kMovingRoadGfxMain = nullptr;  // it is being destroyed, too
  LC_Building_Base::OnDestroyed();
}

// Like the ring of actions, its arrow doesn't outlast the move for which the player selected it.
void LC_Building_Road::SetMovingState(bool moving) {
  if (!moving)
    ChangeShaderToNormal();
  else if (const auto city = LC_SceneManager::Instance()->GetMainCity())
    m_kSelectedBefore = city->CurSelectCityObject();
  LC_Building_Base::SetMovingState(moving);
}

void LC_Building_Road::ChangeShaderToSelect() {
  if (m_kMovingRoadGfxMain) return;
  m_kMovingRoadGfxMain = UI_Helper::AllocGFX("SFX_BuildingArrow_daolu_01",
                                             m_kEffectNode ? m_kEffectNode.Get() : &GetTransform(), 0, true);
}

void LC_Building_Road::ChangeShaderToNormal() {
  BuildingEffects::Release(m_kMovingRoadGfxMain);
}

bool LC_Building_Road::TryCheckMoveConfirm() {
  if (_isOnOwnTile()) return true;
  const Ref<LC_Scene_MainCity> city = LC_SceneManager::Instance()->GetMainCity();
  const bool isFree = city && city->CheckBuildingPosition(this);
  if (!isFree || m_iBuildingID >= 1) SetMovingState(false);
  return isFree;
}

void LC_Building_Road::_onBuildAnswer(const NW_Task& task) {
  const int32_t type = m_iBuildingTypeID;
  const Vector2 tile = TilePos();
  AS_Building& buildings = *Store<AS_Building>();
  buildings.ParseResponData(*task.m_kResponseData);  // so that this road is counted
  if (!NW_Request::IsAccepted(task)) return LC_Building_Base::_onBuildAnswer(task);

  // The player may have left the city meanwhile, or turned to something else in it.
  const auto city = LC_SceneManager::Instance()->GetScene<LC_Scene_MainCity>(SceneType::ST_MAIN_CITY);
  if (!city || city->HoldsSomething()) return;
  const Ref<ISelectableCityObject> selected = city->CurSelectCityObject();
  if (selected && selected != m_kSelectedBefore) return;
  if (buildings.GetBuildingCount(type) >= buildings.GetBuildingMaxCount(type)) return;
  if (const auto next = NextSquare(*city, tile)) city->BuildNewBuilding(type, next->x, next->y);
}
