// What templates and scripts reach of the city.
#include "city/buildings/LC_Building_Base.h"
#include "city/ground/CityMaze.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/core/Class.h"
#include "engine/gestures/Gestures.h"
#include "engine/graphics/Material.h"
#include "protocol/March.h"

void Describe(engine::Class<LC_Scene_MainCity>& type) {
  using engine::Overload;
  using T = LC_Scene_MainCity;
  using Protocol::ActionType;
  using Parameters = const engine::Value::List&;

  type.Base<LC_SceneBase>()
      .Scriptable()
      .Field<&T::m_kMainCityNode>()
      .Field<&T::m_kPlaneMaterial>()
      .Field<&T::m_kWall>()
      .Field<&T::m_kGrid>()
      .Field<&T::m_bShowMaze>()
      .Field<&T::m_bIsFight>()
      .Field<&T::MovingBuildingSpeed>()
      .Property<[](T& city) { return city.m_kMaze; }>("m_kMaze")
      .Property<&T::pro_SceneRoot>()
      .Property<&T::UnitFlagPos>()
      .Property<&T::IsShowSmallMap>()
      .Event<&T::reshowRD>()
      .Method<&T::InSmallWorldMap>()
      .Method<&T::ShowBuildTitle>()
      .Method<&T::HideBuildTitle>()
      .Method<[](T& city, T::LeagueBoxMap boxMap) {
        city.SetLaeagueBoxMap(std::make_shared<T::LeagueBoxMap>(std::move(boxMap)));
      }>("SetLaeagueBoxMap");

  // Seasons, details and effects
  type.Field<&T::m_kSeasonList>()
      .Field<&T::m_kSummerTexList>()
      .Field<&T::m_kWinterTexList>()
      .Field<&T::m_kDesertTexList>()
      .Field<&T::m_kTerrainDataList>()
      .Field<&T::m_kTerrainSummerTex>()
      .Field<&T::m_kTerrainWinterTex>()
      .Field<&T::m_kTerrainDesertTexList>()
      .Field<&T::m_fLodDistance>()
      .Field<&T::m_kLodList>()
      .Field<&T::m_kSceneGfxSet>()
      .Method<&T::SummerIsComing>()
      .Method<&T::WinterIsComing>()
      .Method<&T::DesertIsComing>()
      .Method<&T::CheckLod>()
      .Method<&T::RecordSceneGfx>();

  // Buildings
  type.Method<&T::OnBuildingChange>()
      .Method<&T::GetBuildingBase>()
      .Method<&T::GetBuildingBaseByType>()
      .Method<&T::GetBuildingBasePos>()
      .Method<&T::CanReceiveUnitInBuilding>()
      .Method<&T::CanReceiveEquipInBuilding>()
      .Method<&T::LookAtBuilding>()
      .Method<&T::LookAtMainBuilding>();

  // The selection
  type.Property<&T::CurSelectCityObject, &T::SetCurSelectCityObject>()
      .AllowNil()
      .Property<&T::SelectBuildingID>()
      .Property<&T::CurSelectStatueActionID>()
      .Method<&T::GetCityObjectListByRect>()
      .Method<&T::UnOverlapWithObjectByRect>()
      .Method<Overload<int32_t, int32_t, int32_t, int32_t>(&T::CheckBuildingPosition)>()
      .Method<Overload<const T::Movables&>(&T::CheckBuildingPosition)>()
      .Method<Overload<const IMovableCityObject*>(&T::CheckBuildingPosition)>()
      .Method<&T::OnSelectBuilding>()
      .Method<&T::GetCurBuildingData>()
      .Method<&T::MoveToViewCenter>()
      .Method<&T::OnTap>()
      .Method<&T::OnTapSelectable>()
      .Method<&T::OnLongPress>();

  // Placing and moving
  type.Property<&T::CurMovingCityObject, &T::SetCurMovingCityObject>()
      .AllowNil()
      .Method<Overload<ISelectableCityObject*>(&T::StartDraging)>()
      .AllowNil()
      .Method<&T::RemoveDraging>()
      .AllowNil()
      .Method<&T::OnDrag>()
      .Method<&T::CanMoveCamera>()
      .Method<Overload<int32_t>(&T::BuildNewBuilding)>()
      .Method<Overload<int32_t, float, float>(&T::BuildNewBuilding)>()
      .Method<&T::CancelBuildNew>()
      .AllowNil()
      .Method<&T::OnPanelClickConfirm>()
      .Method<&T::OnPanelClickCancel>()
      .Method<&T::SetMainCityBuildBtnState>()
      .Method<&T::SetBuildingMoveArrowVisible>()
      .Method<[](T&, int32_t /*buildingID*/) {}>("MoveBuilding");  // older scripts still call it

  // Columns of roads
  type.Property<&T::CurMovingCityObjectList, &T::SetCurMovingCityObjectList>()
      .Method<&T::SelectColumnRoad>()
      .Method<Overload<ISelectableCityObject*, T::Movables>(&T::StartDraging)>()
      .AllowNil(1)
      .Method<&T::CheckSelectInMoveList>()
      .AllowNil()
      .Method<&T::TryDragCityObjectListBySelect>()
      .AllowNil()
      .Method<&T::RotateColumnRoad>()
      .Method<&T::RecyclingColumnRoad>()
      .Method<&T::OnRoadPanelClickConfirm>()
      .Method<&T::OnRoadPanelClickCancel>()
      .Method<&T::CancelPlane>()
      .AllowNil()
      .Method<&T::CheckBuildingPositionIsRoad>();

  // Jobs in buildings
  type.Method<Overload<int32_t, ActionType, Parameters>(&T::RequestStartActionOnBuildingSlot)>()
      .Method<Overload<int32_t, ActionType, T::ActionCallback, Parameters>(
          &T::RequestStartActionOnBuildingSlot)>()
      .Method<&T::ShowBuildEmpty>()
      .Method<&T::HideBuildEmpty>()
      .Method<&T::ShowUpgradeBuild>()
      .Method<&T::HideUpgradeBuild>()
      .Method<&T::StopPlayBuildingSound>()
      .Method<&T::ReceiveUnit>()
      .Method<&T::ReceiveEquip>();

  // Routes, events and statues
  type.Field<&T::IsPathDirty>()
      .Method<&T::FindPath>()
      .Method<&T::GetCurrentSelectUnLockLand>()
      .Method<&T::GetNearestEventObjectPos>()
      .Method<&T::LookAtCityEvent>()
      .Method<&T::PlaceNewStatue>();
}
