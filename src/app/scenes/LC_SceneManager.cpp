#include "app/scenes/LC_SceneManager.h"

#include "app/GameMain.h"
#include "app/scenes/BattleScenes.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "protocol/Battle.h"
#include "render/camera/CA_Controller_Base.h"
#include "util/UT_Helper.h"
#include "world/scene/LC_Scene_World.h"

using engine::Ref;
using engine::Scene;
using engine::Scenes;

namespace {

void LogError(std::string_view text) {
  UT_Helper::Log(UT_Helper::LogLevel::LL_ERROR, text);
}

// The one that was loaded last: an older one of that name has been registered already.
Ref<Scene> NewestScene(std::string_view name) {
  Ref<Scene> newest;
  for (const Ref<Scene>& scene : Scenes::All())
    if (scene->Name() == name && scene->IsOpen()) newest = scene;
  return newest;
}

Ref<LC_SceneBase> ControllerOf(const Scene& scene) {
  for (const engine::Transform* root : scene.Roots())
    if (const Ref<LC_SceneBase> controller = root->Get<LC_SceneBase>()) return controller;
  return {};
}

}  // namespace

void LC_SceneManager::Init() {
  m_kSceneResConfigMap = {
      {SceneType::ST_GAME_START, "GameStart"},
      {SceneType::ST_MAIN_CITY, "MainCity_02"},
      {SceneType::ST_FIGHT_SAND, "BattleScenes"},
      {SceneType::ST_FIGHT_REPLAY, "FightTest"},
      {SceneType::ST_FIGHT_REPLAY_AR, "VR_Replay"},
      {SceneType::ST_WORLD, "World"},
      {SceneType::ST_3D_CHAPTER, "3DUI"},
      {SceneType::ST_ECS_DESERT_BATTLE, "Desert_Battle"},
      {SceneType::ST_ECS_PLAIN_BATTLE, "Plain_Battle"},
      {SceneType::ST_ECS_CITY_BATTLE, "City_Battle"},
  };
  m_SceneStartChangeNotify.Clear();
  m_SceneChangeNotify.Clear();
  m_kSceneMap.Clear();
  m_eCurrentShowScene = SceneType::ST_NONE;
  m_iDefaultTileID = 0;
  m_iDefaultTask = 0;
  m_kLuaCallBackFunc.Release();
}

Ref<LC_SceneBase> LC_SceneManager::_find(SceneType eType) const {
  const Ref<LC_SceneBase>* scene = m_kSceneMap.Find(eType);
  return scene ? *scene : nullptr;
}

Ref<LC_SceneBase> LC_SceneManager::GetScene(SceneType eType) const {
  const Ref<LC_SceneBase> scene = _find(eType);
  return scene && scene->Owner()->ActiveSelf() ? scene : nullptr;
}

std::string LC_SceneManager::NameOf(SceneType eType) {
  const auto value = static_cast<int64_t>(eType);
  const std::string* name = engine::enumOf<SceneType> ? engine::enumOf<SceneType>->NameOf(value) : nullptr;
  return name ? *name : std::to_string(value);
}

void LC_SceneManager::_reportMissingComponent(SceneType eType) {
  LogError("Scene Component Error " + NameOf(eType));
}

Ref<LC_Scene_MainCity> LC_SceneManager::GetMainCity() {
  if (!_kMainCity) _kMainCity = dynamic_cast<LC_Scene_MainCity*>(GetScene(SceneType::ST_MAIN_CITY).Get());
  return _kMainCity;
}

Ref<LC_Scene_World> LC_SceneManager::GetWorldScene() {
  if (!_kMainWorld) _kMainWorld = dynamic_cast<LC_Scene_World*>(GetScene(SceneType::ST_WORLD).Get());
  return _kMainWorld;
}

std::shared_ptr<AS_Building::DataEntry> LC_SceneManager::GetCurBuildingData() const {
  const Ref<LC_SceneBase> scene = _find(SceneType::ST_MAIN_CITY);
  if (!scene) return nullptr;
  if (const auto city = scene->Get<LC_Scene_MainCity>()) return city->GetCurBuildingData();
  _reportMissingComponent(SceneType::ST_MAIN_CITY);
  return nullptr;
}

void LC_SceneManager::ZoomCamera() {
  if (m_eCurrentShowScene != SceneType::ST_MAIN_CITY) return;
  if (const Ref<CA_Controller_Base> controller = GameMain::Instance()->GetMainCameraCtrl())
    controller->StartZoom();
}

void LC_SceneManager::OnLoadScene(const std::string& kSceneResName) {
  const Ref<Scene> scene = NewestScene(kSceneResName);
  const Ref<LC_SceneBase> controller = scene ? ControllerOf(*scene) : nullptr;
  if (!controller) {
    LogError("Load Scene Error " + kSceneResName);
    if (scene) Pv_SceneLoader::UnloadLevel(kSceneResName);
    return OnLoadSceneFailed();
  }
  const bool isWanted = !m_kLoadingLevel || m_kLoadingLevel == m_kWantedLevel;
  if (!isWanted && IsBattle(m_kLoadingLevel->type)) {  // it can't wait hidden, as other scenes do
    controller->Owner()->SetActive(false);
    Pv_SceneLoader::UnloadLevel(kSceneResName);
    return OnLoadSceneFailed();
  }
  const std::optional<Level> level = std::exchange(m_kLoadingLevel, std::nullopt);
  if (isWanted) _stopWaiting();

  const Ref<Scene> former = &Scenes::Active();
  Scenes::SetActive(scene);
  try {
    controller->OnInit();
  } catch (const std::exception& error) {
    _report(error);
    if (controller) controller->Owner()->SetActive(false);
    Scenes::SetActive(former);
    Pv_SceneLoader::UnloadLevel(kSceneResName);
    m_kLoadingLevel = level;
    if (isWanted) m_kWantedLevel = level;
    return OnLoadSceneFailed();
  }
  const SceneType type = controller->m_eSceneType;
  if (_find(type))
    LogError("Duplicate Load Scene " + NameOf(type));
  else
    m_kSceneMap.Set(type, controller);
  if (isWanted) return _showScene(type);

  controller->HideScene();
  Scenes::SetActive(former);
  if (m_kWantedLevel) _startWantedLoad();
}

void LC_SceneManager::OnUnLoadScene(SceneType eType) {
  const Ref<LC_SceneBase> scene = _find(eType);
  if (!scene) return;
  scene->OnUnInit();
  _releaseBundles(eType);
  if (scene) engine::Destroy(scene->Owner(), 0.2f);
  m_kSceneMap.Remove(eType);
}

void Describe(engine::Class<LC_SceneManager>& type) {
  using engine::Overload;
  using T = LC_SceneManager;
  using enum SceneType;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Enum<ST_NONE, ST_GAME_START, ST_MAIN_CITY, ST_WORLD, ST_FIGHT_SAND, ST_FIGHT_REPLAY,
            ST_FIGHT_REPLAY_AR, ST_3D_CHAPTER, ST_ECS_DESERT_BATTLE, ST_ECS_PLAIN_BATTLE, ST_ECS_CITY_BATTLE>(
          "LC_SceneManager.SceneType")
      .StaticProperty<&T::Instance>()
      .Method<&T::Init>()
      .Method<&T::GetCurrentShowSceneType>()
      .Method<&T::GetCurrentShowSceneTypeLua>()
      .Method<&T::GetSceneType>()
      .Method<&T::GetLastShowSceneType>()
      .Method<&T::IsMapLoading>()
      .Method<static_cast<engine::Ref<LC_SceneBase> (T::*)(SceneType) const>(&T::GetScene)>("GetScene")
      .Method<&T::GetMainCity>()
      .Method<&T::GetWorldScene>()
      .Method<&T::GetCurBuildingData>()
      .Method<&T::ZoomCamera>()
      .Method<&T::SetActiveTrue>()
      .Method<Overload<SceneType>(&T::ShowScene)>()
      .Method<Overload<SceneType, int32_t>(&T::ShowScene)>()
      .Method<Overload<SceneType, const engine::LuaFunction&>(&T::ShowScene)>()
      .Method<&T::ShowSceneLua>()
      .Method<&T::ShowSceneWithTask>()
      .Method<&T::LoadChapterScene>()
      .Method<&T::UnloadChapterScene>()
      .Method<&T::OnLoadScene>()
      .Method<&T::OnUnLoadScene>()
      .Method<&T::AddSceneStartChangeNotify>()
      .Method<&T::RemoveSceneStartChangeNotify>()
      .Method<&T::AddSceneChangeNotify>()
      .Method<&T::RemoveSceneChangeNotify>()
      .Method<&T::NotifySceneStartChange>()
      .Method<&T::NotifySceneChanged>()
      .Property<&T::BattleMailID>()
      .Property<&T::DefIsCommander>()
      .Property<&T::AtkUID>()
      .Property<&T::TargetCityID>()
      .Property<&T::TargetUID>()
      .Method<&T::GetDefIsCommander>()
      .Method<&T::GetAtkID>()
      .Method<&T::GetDefID>()
      .Method<&T::StartFight>()
      .Method<&T::TryGetBattleInfoIfNotExist>()
      .Method<&T::LoadScene_ECS_Battle>()
      .Method<&T::LoadScene_ECS_PvE>()
      .AllowNil()
      .Method<Overload<>(&T::LoadScene_ECS)>()
      .Method<Overload<SceneType>(&T::LoadScene_ECS)>()
      .Method<&T::ReplayECSBattle>()
      .Method<&T::UnloadECSBattleScene>()
      .Method<&T::ReplayBattle>()
      .Method<&T::PlayBattle>()
      .Method<&T::ReplayCityEventBattle>()
      .Method<&T::LoadBattleScene>()
      .Method<&T::LoadDrawCard>()
      .Method<&T::ClearModel>()
      .Field<&T::m_kUILoader>()
      .Field<&T::m_AudioRoot>()
      .Field<&T::m_LoadRoot>()
      .Field<&T::m_RenderLight>()
      .Field<&T::m_LowLayCanvas>()
      .Field<&T::m_Model>()
      .Field<&T::m_iDefaultTileID>()
      .Field<&T::m_iDefaultTask>()
      .Field<&T::m_iDefaultIndex>()
      .Field<&T::m_iDefaultMapId>()
      .Field<&T::m_iDefaultDifficulty>()
      .Field<&T::m_iBattleMailID>()
      .Field<&T::m_iAtkUID>()
      .Field<&T::m_bDefIsCommander>()
      .Field<&T::m_iTargetCityID>()
      .Field<&T::m_iTargetUid>()
      .Field<&T::m_bUserAR>()
      .Field<&T::CityAmbientMode>()
      .Field<&T::CityAmbientSkyColor>()
      .Field<&T::WorldAmbientMode>()
      .Field<&T::WorldShadowDistance>()
      .Field<&T::WorldAmbientSkyColor>()
      .Field<&T::WorldAmbientIntensity>()
      .Field<&T::FightAmbientMode>()
      .Field<&T::FightAmbientSkyColor>()
      .Field<&T::FightFogColor>()
      .Field<&T::FightFogMode>()
      .Field<&T::FightFogLinearStart>()
      .Field<&T::FightFogLinearEnd>()
      .Field<&T::CutSceneAmbientMode>()
      .Field<&T::CutSceneAmbientSkyColor>()
      .Field<&T::FogColor>()
      .Field<&T::FogMode>()
      .Field<&T::FogLinearStart>()
      .Field<&T::FogLinearEnd>();
}
