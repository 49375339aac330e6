// What templates and scripts reach of a building.
#include "city/buildings/LC_Building_Base.h"
#include "engine/core/Class.h"

void Describe(engine::Class<LC_Building_Base>& type) {
  using T = LC_Building_Base;
  using enum T::EnumBuildingEffect;

  type.Base<IMovableCityObject>()
      .Scriptable()
      .Enum<None, BuildEmpty, Upgrading>()
      .Field<&T::m_kModelNode>()
      .Field<&T::m_kLevelNode>()
      .Field<&T::m_kEffectNode>()
      .Field<&T::m_kUITransform>()
      .Field<&T::m_kDummyTop2>()
      .Field<&T::m_kDummyPoint2>()
      .Field<&T::m_kPlane>()
      .Field<&T::m_kPlaneRender>()
      .Property<[](T& building) { return building.m_kModelNode; }>("m_kMeshRoot")
      .Property<&T::BuildingID, &T::SetBuildingID>()
      .Property<&T::BuildingTypeID>()
      .Property<&T::BuildingLevel>()
      .Property<&T::IsActive>()
      .Property<&T::pro_BuildingConfig>()
      .Property<&T::pro_LevelUpConfig>()
      .Property<&T::BuildintWidth>()
      .Property<&T::BuildingHeight>()
      .Method<&T::Init>()
      .Method<&T::SetData>()
      .AllowNil()
      .Method<&T::ReUse>()
      .Method<&T::LoadModel>()
      .Method<&T::DestroyModel>()
      .Method<&T::SetDynamicObstacleEnable>()
      .Method<&T::OnSelectBuilding>()
      .Method<&T::ChangeShaderToSelect>()
      .Method<&T::ChangeShaderToNormal>();

  // Its place
  type.Property<&T::TilePos>()
      .Property<&T::IsMoving>()
      .Method<&T::PlaceOverMaze>()
      .Method<&T::ShowPanelMesh>()
      .Method<&T::SetMovingState>()
      .Method<&T::ConfirmBuildingPos>()
      .Method<&T::CancelBuilding>()
      .Method<&T::IsClickOnByMousePos>()
      .Method<&T::IsClickOnByTilePos>()
      .Method<&T::GetScreenPosition>();

  // What waits to be done in it
  type.Field<&T::m_bReceiveEquipment>()
      .Property<&T::pro_CanUseFreeAcceleration>()
      .Property<&T::pro_CanHelp>()
      .Property<&T::pro_CanCollectResource>()
      .Property<&T::pro_CanMarketReceive>()
      .Property<&T::pro_ShowFixCityBurable>()
      .Property<&T::pro_CanReceiveUnit>()
      .Property<&T::pro_CanReceiveEquip>()
      .Property<&T::pro_CanActive>()
      .Method<&T::GetValidActionTypeList>()
      .Method<&T::IsInAccelerationTutorial>()
      .Method<&T::StartAction>()
      .Method<&T::UpdateAction>()
      .Method<&T::EndAction>()
      .Method<&T::PlayActionAnim_Start>()
      .Method<&T::PlayActionAnim_Update>()
      .Method<&T::PlayActionAnim_End>();

  // Its titles and their buttons
  type.Method<&T::EnableAllTitle>()
      .Method<&T::DisableAllTitle>()
      .Method<&T::ShowProgress>()
      .Method<&T::HideProgress>()
      .Method<&T::ShowTitle>()
      .Method<&T::HideTitle>()
      .Method<&T::GetTitleUI>()
      .Method<&T::GetActiveWallUI>()
      .Method<&T::OnButtonAcceleration>()
      .Method<&T::RequestFreeAcceleration>()
      .Method<&T::OnButtonHelper>()
      .Method<&T::RequestHelp>()
      .Method<&T::OnButtonCollectResource>()
      .Method<&T::OnButtonMarketReceive>()
      .Method<&T::OnButtonReceiveUnit>()
      .Method<&T::OnButtonReceiveEquip>()
      .Method<&T::OnButtonFixCityDurable>()
      .Method<&T::OnButtonOpenStatuePage>()
      .Method<&T::OnButtonActive>();

  // How work and construction look
  type.Property<&T::IsInWorking, &T::SetIsInWorking>()
      .Property<&T::CurBuildingEffect, &T::SetCurBuildingEffect>()
      .Method<&T::PlayUpgradNow>()
      .Method<&T::PlayGfx>()
      .Method<&T::PlayBeSelectedSound>();
}
