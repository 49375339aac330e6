#include "city/Classes.h"

#include "city/buildings/LC_Building_Base.h"
#include "city/buildings/RD_Building_Base.h"
#include "city/buildings/kinds/Classes.h"
#include "city/events/LC_MainCityEventObject.h"
#include "city/events/UI_MainCityEventTitle.h"
#include "city/ground/CityMaze.h"
#include "city/ground/IAStarPoint.h"
#include "city/ground/NavigationGrid.h"
#include "city/jobs/LC_ActionFactory.h"
#include "city/jobs/LC_LocalAction_Base.h"
#include "city/jobs/UI_BuildingEmptyProgress.h"
#include "city/jobs/UI_Component_Acceleration.h"
#include "city/jobs/UI_Main_AccelerationItem.h"
#include "city/jobs/UI_ProductionResoureProcess.h"
#include "city/jobs/UI_ProductionUnitProgress.h"
#include "city/reminders/LC_HotRemindManager.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/scene/SimpleDeco.h"
#include "city/scene/UI_MoveBuildingArrow.h"
#include "city/statues/LC_StatueObject.h"
#include "city/statues/UI_StatueTitle.h"
#include "city/titles/Bubbles.h"
#include "city/titles/UI_BuildingTitle.h"
#include "city/titles/UI_BuildingTitleName_3D.h"
#include "city/titles/UI_Component_BuildingIconEntry.h"
#include "city/troops/SoliderMove.h"
#include "city/troops/UI_System_Building_UnitTotalInfo.h"
#include "city/wall/LC_MainCityOrnamentBase.h"
#include "city/wall/LC_MainCitySkin_WallNode.h"
#include "engine/core/Class.h"

void RegisterCityClasses() {
  // The scene
  engine::Register<ISelectableCityObject>();
  engine::Register<IMovableCityObject>();
  engine::Register<LC_Scene_MainCity>();
  engine::Register<NavigationGrid>();
  engine::Register<IAStarPoint>();
  engine::Register<SimpleDeco>();
  engine::Register<UI_MoveBuildingArrow>();

  // The ground and the camera
  engine::Register<CityMaze>();
  engine::Register<CA_Controller_MainCity>();

  // The models of buildings
  engine::Register<RD_Building_Base>();
  engine::Register<RD_Building_Base::StateGfx>();
  engine::Register<RD_Building_Base::AttachGfxConfig>();

  // Buildings
  engine::Register<LC_Building_Base>();
  RegisterBuildingKinds();

  // Their titles and bubbles
  engine::Register<UI_BuildingTitle>();
  engine::Register<UI_BuildingTitleName_3D>();
  engine::Register<UI_BuildingActive>();
  engine::Register<UI_BuildingMarketReceive>();
  engine::Register<UI_BuildingHelpAll>();
  engine::Register<UI_BuildingBlackMarket>();
  engine::Register<UI_BuildingLeagueBox>();
  engine::Register<UI_Building_CommonTitle>();
  engine::Register<UI_Component_BuildingIconEntry>();

  // Statues
  engine::Register<LC_StatueObject>();
  engine::Register<UI_StatueTitle>();

  // Events
  engine::Register<LC_MainCityEventObject>();
  engine::Register<UI_MainCityEventTitle>();

  // The wall
  engine::Register<LC_MainCityOrnamentBase>();
  engine::Register<LC_MainCitySkin_WallNode>();

  // Troops
  engine::Register<SoliderMove>();
  engine::Register<UI_System_Building_UnitTotalInfo>();

  // Jobs
  engine::Register<LC_LocalAction_Base>();
  RegisterJobKinds();
  engine::Register<UI_BuildingEmptyProgress>();
  engine::Register<UI_Component_Acceleration>();
  engine::Register<UI_Main_AccelerationItem>();
  engine::Register<UI_ProductionResoureProcess>();
  engine::Register<UI_ProductionUnitProgress>();

  // Reminders
  engine::Register<HotRemindDefine>();
  engine::Register<LC_HotRemindManager>();
  engine::Register<LC_HotRemindManager::RemindGroupData>();
}
