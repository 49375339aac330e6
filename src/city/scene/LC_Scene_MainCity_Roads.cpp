// The plate under the roads, and the straight run of them that the player moves as one.
#include "city/buildings/ActionRing.h"
#include "city/buildings/BuildingEffects.h"
#include "city/buildings/kinds/LC_Building_Road.h"
#include "city/ground/CityMaze.h"
#include "city/ground/LC_Scene_MainCityPlane.h"
#include "city/scene/ConfirmPanel.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/gestures/Gestures.h"
#include "net/NW_Request.h"
#include "protocol/Amounts.h"
#include "protocol/City.h"
#include "protocol/March.h"
#include "render/audio/AD_AudioManager.h"
#include "render/effects/RD_Gfx.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "util/UT_Helper.h"

using engine::Rect;
using engine::Ref;
using engine::Vector2;
using enum Protocol::ActionType;

namespace {

using Roads = std::vector<Ref<LC_Building_Road>>;

constexpr const char* roadPanel = "UI_SYSTEM_ROAD_CONFIRM";

bool IsRoad(const LC_Building_Base& building) {
  const auto* row = building.pro_BuildingConfig();
  return row && row->Type == int32_t(Protocol::BuildingType::BT_ROAD);
}

Vector2 CornerOf(const ISelectableCityObject& object) {
  const Rect place = object.GetPosRect();
  return {place.x, place.y};
}

Roads RoadsAmong(const LC_Scene_MainCity::Movables& objects) {
  Roads roads;
  for (const auto& object : objects)
    if (auto* road = dynamic_cast<LC_Building_Road*>(object.Get())) roads.push_back(road);
  return roads;
}

template <class F>
NW_Param::Field ListField(const char* key, const Roads& roads, F valueOf) {
  std::vector<uint64_t> values;
  for (const auto& road : roads) values.push_back(static_cast<uint64_t>(valueOf(*road)));
  return NW_Param::Numbers(key, std::move(values));
}

NW_Param::Field IdsOf(const Roads& roads) {
  return ListField("buildingidlist", roads, [](const LC_Building_Road& road) { return road.BuildingID(); });
}

// The result takes the answer to the one request for all of their places.
auto AwaitAnswer(const Roads& roads) {
  std::vector<std::pair<Ref<LC_Building_Road>, std::shared_ptr<void>>> asked;
  for (const auto& road : roads) asked.emplace_back(road, road->AwaitPlaceAnswer());
  return [asked](bool isAccepted) {
    for (const auto& [road, request] : asked)
      if (road) road->TakePlaceAnswer(request, isAccepted);
  };
}

}  // namespace

// ---------------------------------------------------------------- the plate

void LC_Scene_MainCity::_reDrawRoadPanelMesh() {
  m_kPlane->ClearCellData();
  for (const auto& [id, building] : m_kBuildingList)
    if (IsRoad(*building)) m_kPlane->SetCellData(building->GetPosRect(), 1);
  for (const Ref<LC_Building_Base>& building : m_kUnfinishedBuildingList)
    if (IsRoad(*building)) m_kPlane->SetCellData(building->GetPosRect(), 1);
  m_kPlane->UpdateMesh();
}

void LC_Scene_MainCity::CancelPlane(ISelectableCityObject* object) {
  const auto* building = dynamic_cast<const LC_Building_Base*>(object);
  if (building && building->ShowPanelMesh()) _reDrawRoadPanelMesh();
}

bool LC_Scene_MainCity::CheckBuildingPositionIsRoad(int32_t x, int32_t y, int32_t width, int32_t height) {
  const Rect rect{float(x), float(y), float(width), float(height)};
  const auto isRoad = [](const auto& object) { return dynamic_cast<LC_Building_Road*>(object.Get()); };
  return m_kMaze->CheckTilePos(rect) && std::ranges::any_of(GetCityObjectListByRect(rect), isRoad);
}

// ---------------------------------------------------------------- picking a column up

void LC_Scene_MainCity::SelectColumnRoad(int32_t buildingID) {
  LC_Building_Base* selected = FindBuilding(buildingID);
  if (!selected) return;
  Movables column{selected};
  // It grows at both ends at once, in the order in which the roads are listed.
  const auto takeRun = [&](Vector2 step) {
    Vector2 low = selected->TilePos() - step, high = selected->TilePos() + step;
    for (size_t known = 0; known != column.size();) {
      known = column.size();
      for (const auto& [id, building] : m_kBuildingList) {
        const Vector2 tile = building->TilePos();
        if (!IsRoad(*building) || (tile != low && tile != high)) continue;
        tile == low ? low = low - step : high = high + step;
        column.push_back(building);
      }
    }
  };
  constexpr float side = LC_Building_Road::Side;
  takeRun({side, 0});
  if (column.size() == 1) takeRun({0, side});
  StartDraging(selected, std::move(column));
}

void LC_Scene_MainCity::StartDraging(ISelectableCityObject* /*target*/, Movables list) {
  ActionRing::Close();
  SetCurMovingCityObjectList(std::move(list));
  for (const auto& member : curMovingCityObjectList) member->SeparateModel();
  _reDrawRoadPanelMesh();
}

void LC_Scene_MainCity::SetCurMovingCityObjectList(Movables list) {
  for (const auto& member : std::exchange(curMovingCityObjectList, std::move(list))) {
    if (!member->IsBuildNew()) member->TryConfirmPos();
    member->SetIsDraging(false);
    member->SetCanDrag(false);
  }
  for (const auto& member : curMovingCityObjectList) member->SetCanDrag(true);
  _setRoadConfirmPanelVisible(!curMovingCityObjectList.empty());
}

LC_Scene_MainCity::Movables LC_Scene_MainCity::_letColumnGo() {
  const Movables column = std::exchange(curMovingCityObjectList, {});
  for (const auto& member : column) {
    member->SetIsDraging(false);
    member->SetCanDrag(false);
  }
  _setRoadConfirmPanelVisible(false);
  return column;
}

bool LC_Scene_MainCity::CheckSelectInMoveList(const ISelectableCityObject* object) const {
  const auto isIt = [object](const auto& member) { return member.Get() == object; };
  return object && std::ranges::any_of(curMovingCityObjectList, isIt);
}

// ---------------------------------------------------------------- moving it

void LC_Scene_MainCity::TryDragCityObjectListBySelect(IMovableCityObject* held, Vector2 tile,
                                                      engine::GesturePhase phase) {
  if (!held || curMovingCityObjectList.empty()) return;
  const Vector2 offset = tile - CornerOf(*held);
  for (const auto& member : curMovingCityObjectList) {
    if (phase == engine::GesturePhase::Updated) member->OnDraging(CornerOf(*member) + offset);
    if (phase == engine::GesturePhase::Started) member->OnDragBegin(CornerOf(*member) + offset);
    member->SetIsDraging(true);
  }
  _reDrawRoadPanelMesh();
}

void LC_Scene_MainCity::RotateColumnRoad() {
  if (curMovingCityObjectList.size() < 2) return;
  const Vector2 pivot = CornerOf(*curMovingCityObjectList.front());
  for (const auto& member : curMovingCityObjectList) {
    const Vector2 offset = CornerOf(*member) - pivot;
    member->SetPos(pivot + Vector2{offset.y, -offset.x});
  }
  _reDrawRoadPanelMesh();
  _refreshRoadPanelBtnState();
}

// ---------------------------------------------------------------- the buttons of its panel

void LC_Scene_MainCity::OnRoadPanelClickConfirm() {
  if (curMovingCityObjectList.empty()) return;
  Roads roads;
  for (const auto& road : RoadsAmong(_letColumnGo())) {
    if (road->TryCheckMoveConfirm())
      roads.push_back(road);
    else
      road->CancelBuilding();
  }

  const auto tileOf = [](const LC_Building_Road& road) {
    return UT_Helper::CityPosToTileID(road.GetTransform().Position());
  };
  const auto onAnswer = [takeAnswer = AwaitAnswer(roads)](NW_Task* task) {
    const bool isAccepted = NW_Request::IsAccepted(*task);
    if (!isAccepted) engine::Log::Error(LC_Building_Base::MoveRefusedError);
    takeAnswer(isAccepted);
    return false;
  };
  NW_Request::Send("actioncommand",
                   {NW_Param::UInt("actiontype", AT_MISC_MOVEBUILDING_LIST), IdsOf(roads),
                    ListField("tileidlist", roads, tileOf)},
                   {this, onAnswer});
  AD_AudioManager::Instance()->PlaySFX(LC_Building_Base::PlacedSound);
  _reDrawRoadPanelMesh();
}

void LC_Scene_MainCity::OnRoadPanelClickCancel() {
  if (curMovingCityObjectList.empty()) return;
  for (const auto& member : _letColumnGo()) {
    if (member->IsBuildNew()) {
      CancelBuildNew(member);
    } else {
      member->CancelMove();
      member->MergeModel();
    }
  }
  _reDrawRoadPanelMesh();
}

void LC_Scene_MainCity::RecyclingColumnRoad() {
  if (curMovingCityObjectList.empty()) return;
  const Roads roads = RoadsAmong(_letColumnGo());
  // They may have been dragged before.
  const auto onAnswer = [takeAnswer = AwaitAnswer(roads)](NW_Task* task) {
    const bool isAccepted = NW_Request::IsAccepted(*task);
    takeAnswer(isAccepted);
    if (!isAccepted) return false;
    if (const auto reward = task->m_kResponseData->GetProtocolBuff<Protocol::ST_CashAsset_PB>("reward"))
      UI_Helper::ShowGetItemWindow(Protocol::ToQuadruples(*reward), true);
    return false;
  };
  NW_Request::Send("actioncommand",
                   {NW_Param::UInt("actiontype", AT_MISC_BUILD_RECYCLING_LIST), IdsOf(roads)},
                   {this, onAnswer});
}

// ---------------------------------------------------------------- the panel and the arrows

void LC_Scene_MainCity::_setRoadConfirmPanelVisible(bool visible) {
  SetMainCityBuildBtnState(!HoldsSomething());
  if (!visible) {
    _clearMovingRoadGfx();
    roadConfirmPanel = nullptr;
    return UI_Manager::Instance()->UnLoadUISystem(roadPanel);
  }
  ConfirmPanel::Open(roadPanel, {this, [this](engine::SceneObject* panel) {
                                   roadConfirmPanel = panel;
                                   _refreshRoadPanelPosition();
                                   _refreshRoadPanelBtnState();
                                 }});
}

void LC_Scene_MainCity::_refreshRoadPanelBtnState() {
  if (curMovingCityObjectList.empty()) return;
  const bool isFree = CheckBuildingPosition(curMovingCityObjectList);
  ConfirmPanel::SetCanConfirm(roadConfirmPanel, isFree);
  for (const auto& member : curMovingCityObjectList) member->SetCanDrop(isFree);
}

void LC_Scene_MainCity::_refreshRoadPanelPosition() {
  if (curMovingCityObjectList.empty()) return;
  const IMovableCityObject& first = *curMovingCityObjectList.front();
  const Rect place = first.GetPosRect();
  ConfirmPanel::Place(roadConfirmPanel,
                      first.GetTransform().Position() + engine::Vector3(place.height, 0, place.width));
  _refreshRoadGfx(curMovingCityObjectList);
}

void LC_Scene_MainCity::_refreshRoadGfx(const Movables& list) {
  if (list.empty()) return;
  Vector2 low = CornerOf(*list.front()), high = low;
  for (const auto& member : list) {
    const Rect place = member->GetPosRect();
    low = {std::min(low.x, place.x), std::min(low.y, place.y)};
    high = {std::max(high.x, place.Right()), std::max(high.y, place.Top())};
  }

  struct Mark {
    float x, z;  // fractions of the covered area
    float degrees;
  };
  static constexpr Mark arrows[] = {{0.5f, 1, -90}, {0, 0.5f, -180}, {0.5f, 0, 90}, {1, 0.5f, 0}};
  static constexpr Mark corners[] = {{1, 1, 0}, {0, 1, -90}, {0, 0, -180}, {1, 0, 90}};
  const auto place = [&](Ref<RD_Gfx>& effect, const char* name, const Mark& mark) {
    if (!effect) effect = UI_Helper::AllocGFX(name, &GetTransform(), -1, true);
    if (!effect) return;
    effect->GetTransform().SetPosition(
        {std::lerp(low.x, high.x, mark.x), 0, std::lerp(low.y, high.y, mark.z)});
    effect->GetTransform().SetAngles({0, mark.degrees, 0});
  };
  for (size_t i = 0; i < 4; ++i) {
    place(m_kMovingRoadGfxEdgeDic[i], "SFX_BuildingArrow_daolu_02", corners[i]);
    place(m_kMovingRoadGfxArrowDic[i], "SFX_BuildingArrow_daolu_03", arrows[i]);
  }
}

void LC_Scene_MainCity::_clearMovingRoadGfx() {
  for (Ref<RD_Gfx>& arrow : m_kMovingRoadGfxArrowDic) BuildingEffects::Release(arrow);
  for (Ref<RD_Gfx>& corner : m_kMovingRoadGfxEdgeDic) BuildingEffects::Release(corner);
}
