#include "city/Classes.h"

#include "city/buildings/LC_Building_Base.h"
#include "city/buildings/LC_StatueObject.h"
#include "city/jobs/LC_LocalAction_Base.h"
#include "city/jobs/UI_Component_Acceleration.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/core/Class.h"

void RegisterCityClasses() {
  engine::Register<LC_Building_Base>();
  engine::Register<LC_StatueObject>();
  engine::Register<CA_Controller_MainCity>();
  engine::Register<LC_Scene_MainCity>();
  engine::Register<LC_LocalAction_Base>();
  engine::Register<UI_Component_Acceleration>();
}
