#include "city/Classes.h"

#include "city/buildings/LC_Building_Base.h"
#include "city/ground/NavigationGrid.h"
#include "city/jobs/LC_LocalAction_Base.h"
#include "city/jobs/UI_Component_Acceleration.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/scene/SimpleDeco.h"
#include "city/scene/UI_MoveBuildingArrow.h"
#include "city/statues/LC_StatueObject.h"
#include "engine/core/Class.h"

void RegisterCityClasses() {
  // The scene
  engine::Register<ISelectableCityObject>();
  engine::Register<IMovableCityObject>();
  engine::Register<LC_Scene_MainCity>();
  engine::Register<NavigationGrid>();
  engine::Register<SimpleDeco>();
  engine::Register<UI_MoveBuildingArrow>();

  // The ground and the camera
  engine::Register<CA_Controller_MainCity>();

  // Buildings
  engine::Register<LC_Building_Base>();

  // Statues
  engine::Register<LC_StatueObject>();

  // Jobs
  engine::Register<LC_LocalAction_Base>();
  engine::Register<UI_Component_Acceleration>();
}
