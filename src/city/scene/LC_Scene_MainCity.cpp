#include "city/scene/LC_Scene_MainCity.h"

#include "app/GameMain.h"
#include "app/SM_Define.h"
#include "app/SM_Machine_Base.h"
#include "city/buildings/LC_Building_Base.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "render/camera/CA_GameCamera.h"

using engine::Ref;

void LC_Scene_MainCity::OnInit() {
  m_eSceneType = SceneType::ST_MAIN_CITY;
}

void LC_Scene_MainCity::ShowScene() {
  LC_SceneBase::ShowScene();
  Owner()->SetActive(true);
  GameMain::Instance()->m_kStateMachine_GameAPP->SetNextState(SM_Define::StateType_GameApp_Playing);
}

void LC_Scene_MainCity::HideScene() {
  Owner()->SetActive(false);
}

void LC_Scene_MainCity::ShowSmallMap() {
  LoadSmallWorldMapVisibleData();
  m_bSmallMapVisable = true;
}

void LC_Scene_MainCity::HideSmallMap() {
  UnLoadSmallWorldMapVisibleData();
  m_bSmallMapVisable = false;
}

Ref<LC_Building_Base> LC_Scene_MainCity::GetBuildingBase(int32_t iBuildingID) const {
  for (const Ref<LC_Building_Base>& building : Owner()->GetAllBelow<LC_Building_Base>(true))
    if (building->m_iBuildingID == iBuildingID) return building;
  engine::Log::Error(engine::Concat("Can't Find Building", iBuildingID));
  return {};
}

void LC_Scene_MainCity::LookAtBuilding(int32_t buildID) const {
  const Ref<LC_Building_Base> building = GetBuildingBase(buildID);
  const Ref<CA_Controller_Base> camera = GameMain::Instance()->GetMainCameraCtrl();
  if (building && camera) camera->LookAt(building->GetTransform().Position(), false);
}

void LC_Scene_MainCity::SetCurSelectCityObject(LC_Building_Base* kObject) {
  m_kSelected = kObject;
}

void LC_Scene_MainCity::CancelPlane(LC_Building_Base* kObject) {
  if (kObject) kObject->m_bPlaneShown = false;
}

std::shared_ptr<AS_Building::DataEntry> LC_Scene_MainCity::GetCurBuildingData() const {
  const Ref<AS_Building> buildings = Store<AS_Building>();
  return m_kSelected && buildings ? buildings->FindDataEntry(m_kSelected->m_iBuildingID) : nullptr;
}

void Describe(engine::Class<LC_Scene_MainCity>& type) {
  using T = LC_Scene_MainCity;
  type.Base<LC_SceneBase>()
      .Scriptable()
      .Field<&T::m_SceneRoot>()
      .Property<&T::CurSelectCityObject, &T::SetCurSelectCityObject>()
      .AllowNil()
      .Method<&T::GetBuildingBase>()
      .Method<&T::LookAtBuilding>()
      .Method<&T::CancelPlane>()
      .AllowNil();
}
