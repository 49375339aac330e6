#include "city/Classes.h"

#include "city/buildings/LC_Building_Base.h"
#include "city/buildings/LC_StatueObject.h"
#include "city/jobs/UI_Component_Acceleration.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "city/scene/LC_Scene_MainCity.h"

void Describe(engine::Class<LC_Building_Base>& type) {
  using T = LC_Building_Base;
  type.Base<engine::Behaviour>()
      .Field<&T::m_iBuildingID>("m_iBuildingID")
      .Method<&T::PlayUpgradNow>("PlayUpgradNow");
}

void Describe(engine::Class<LC_StatueObject>& type) {
  type.Base<LC_Building_Base>();
}

void Describe(engine::Class<CA_Controller_MainCity>& type) {
  type.Base<CA_Controller_Base>().Method<&CA_Controller_MainCity::CameraMoveTo>("CameraMoveTo");
}

void Describe(engine::Class<LC_Scene_MainCity>& type) {
  using T = LC_Scene_MainCity;
  type.Base<LC_SceneBase>()
      .Property<&T::CurSelectCityObject, &T::SetCurSelectCityObject>("CurSelectCityObject")
      .Method<&T::GetBuildingBase>("GetBuildingBase")
      .Method<&T::LookAtBuilding>("LookAtBuilding")
      .Method<&T::CancelPlane>("CancelPlane");
}

void RegisterCityClasses() {
  engine::Register<LC_Building_Base>("LC_Building_Base");
  engine::Register<LC_StatueObject>("LC_StatueObject");
  engine::Register<CA_Controller_MainCity>("CA_Controller_MainCity");
  engine::Register<LC_Scene_MainCity>("LC_Scene_MainCity");
  engine::Register<UI_Component_Acceleration>("UI_Component_Acceleration");
}
