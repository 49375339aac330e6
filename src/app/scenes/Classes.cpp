#include "app/scenes/Classes.h"

#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/LC_Scene_GameStart.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/Pv_SceneLoaderBackGround.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "launcher/hotupdate/UI_GameStartProgress.h"
#include "net/NW_Task.h"
#include "protocol/Battle.h"
#include "render/effects/RD_Gfx.h"
#include "world/LC_Scene_World.h"

using engine::Overload;

void Describe(engine::Class<UT_CoroutineManager>& type) {
  type.Base<engine::Behaviour>();
}

void Describe(engine::Class<LC_SceneBase>& type) {
  using T = LC_SceneBase;
  type.Base<engine::Behaviour>()
      .Field<&T::m_eSceneType>("m_eSceneType")
      .Field<&T::m_kGlobalCubeMap>("m_kGlobalCubeMap")
      .Field<&T::m_kSmallWorldMapRoot>("m_kSmallWorldMapRoot")
      .Field<&T::m_kSmallWorldMap>("m_kSmallWorldMap")
      .Field<&T::m_kSmallMapPlane>("m_kSmallMapPlane")
      .Field<&T::m_kSmallMapCurLocationGfx>("m_kSmallMapCurLocationGfx")
      .Field<&T::m_kSmallMapRightTop>("m_kSmallMapRightTop")
      .Field<&T::m_kSmallMapLeftBottom>("m_kSmallMapLeftBottom")
      .Field<&T::m_bSmallMapVisable>("m_bSmallMapVisable")
      .Method<&T::OnInit>("OnInit")
      .Method<&T::OnUnInit>("OnUnInit")
      .Method<&T::ShowScene>("ShowScene")
      .Method<&T::HideScene>("HideScene")
      .Method<&T::ShowSmallMap>("ShowSmallMap")
      .Method<&T::HideSmallMap>("HideSmallMap")
      .Method<&T::AddLoadFinishCallback>("AddLoadFinishCallback")
      .Method<&T::LoadSmallWorldMapVisibleData>("LoadSmallWorldMapVisibleData")
      .Method<&T::UnLoadSmallWorldMapVisibleData>("UnLoadSmallWorldMapVisibleData");
}

void Describe(engine::Class<LC_Scene_GameStart>& type) {
  type.Base<LC_SceneBase>().Field<&LC_Scene_GameStart::m_kCutScene_Start>("m_kCutScene_Start");
}

void Describe(engine::Class<LC_SceneManager>& type) {
  using T = LC_SceneManager;
  type.Base<engine::Behaviour>()
      .StaticProperty<&T::Instance>("Instance")
      .Method<&T::Init>("Init")
      .Method<&T::GetCurrentShowSceneType>("GetCurrentShowSceneType")
      .Method<&T::GetCurrentShowSceneTypeLua>("GetCurrentShowSceneTypeLua")
      .Method<&T::GetSceneType>("GetSceneType")
      .Method<&T::GetLastShowSceneType>("GetLastShowSceneType")
      .Method<&T::IsMapLoading>("IsMapLoading")
      .Method<static_cast<engine::Ref<LC_SceneBase> (T::*)(SceneType) const>(&T::GetScene)>("GetScene")
      .Method<&T::GetMainCity>("GetMainCity")
      .Method<&T::GetWorldScene>("GetWorldScene")
      .Method<&T::GetCurBuildingData>("GetCurBuildingData")
      .Method<&T::ZoomCamera>("ZoomCamera")
      .Method<&T::SetActiveTrue>("SetActiveTrue")
      .Method<Overload<SceneType>(&T::ShowScene)>("ShowScene")
      .Method<Overload<SceneType, int32_t>(&T::ShowScene)>("ShowScene")
      .Method<Overload<SceneType, const engine::LuaFunction&>(&T::ShowScene)>("ShowScene")
      .Method<&T::ShowSceneLua>("ShowSceneLua")
      .Method<&T::ShowSceneWithTask>("ShowSceneWithTask")
      .Method<&T::LoadChapterScene>("LoadChapterScene")
      .Method<&T::UnloadChapterScene>("UnloadChapterScene")
      .Method<&T::OnLoadScene>("OnLoadScene")
      .Method<&T::OnUnLoadScene>("OnUnLoadScene")
      .Method<&T::AddSceneStartChangeNotify>("AddSceneStartChangeNotify")
      .Method<&T::RemoveSceneStartChangeNotify>("RemoveSceneStartChangeNotify")
      .Method<&T::AddSceneChangeNotify>("AddSceneChangeNotify")
      .Method<&T::RemoveSceneChangeNotify>("RemoveSceneChangeNotify")
      .Method<&T::NotifySceneStartChange>("NotifySceneStartChange")
      .Method<&T::NotifySceneChanged>("NotifySceneChanged")
      .Property<&T::BattleMailID>("BattleMailID")
      .Property<&T::DefIsCommander>("DefIsCommander")
      .Property<&T::AtkUID>("AtkUID")
      .Property<&T::TargetCityID>("TargetCityID")
      .Property<&T::TargetUID>("TargetUID")
      .Method<&T::GetDefIsCommander>("GetDefIsCommander")
      .Method<&T::GetAtkID>("GetAtkID")
      .Method<&T::GetDefID>("GetDefID")
      .Method<&T::StartFight>("StartFight")
      .Method<&T::TryGetBattleInfoIfNotExist>("TryGetBattleInfoIfNotExist")
      .Method<&T::LoadScene_ECS_Battle>("LoadScene_ECS_Battle")
      .Method<&T::LoadScene_ECS_PvE>("LoadScene_ECS_PvE")
      .Method<Overload<>(&T::LoadScene_ECS)>("LoadScene_ECS")
      .Method<Overload<SceneType>(&T::LoadScene_ECS)>("LoadScene_ECS")
      .Method<&T::ReplayECSBattle>("ReplayECSBattle")
      .Method<&T::UnloadECSBattleScene>("UnloadECSBattleScene")
      .Method<&T::ReplayBattle>("ReplayBattle")
      .Method<&T::PlayBattle>("PlayBattle")
      .Method<&T::ReplayCityEventBattle>("ReplayCityEventBattle")
      .Method<&T::LoadBattleScene>("LoadBattleScene")
      .Method<&T::LoadDrawCard>("LoadDrawCard")
      .Method<&T::ClearModel>("ClearModel")
      .Field<&T::m_kUILoader>("m_kUILoader")
      .Field<&T::m_AudioRoot>("m_AudioRoot")
      .Field<&T::m_LoadRoot>("m_LoadRoot")
      .Field<&T::m_RenderLight>("m_RenderLight")
      .Field<&T::m_LowLayCanvas>("m_LowLayCanvas")
      .Field<&T::m_Model>("m_Model")
      .Field<&T::m_iDefaultTileID>("m_iDefaultTileID")
      .Field<&T::m_iDefaultTask>("m_iDefaultTask")
      .Field<&T::m_iDefaultIndex>("m_iDefaultIndex")
      .Field<&T::m_iDefaultMapId>("m_iDefaultMapId")
      .Field<&T::m_iDefaultDifficulty>("m_iDefaultDifficulty")
      .Field<&T::m_iBattleMailID>("m_iBattleMailID")
      .Field<&T::m_iAtkUID>("m_iAtkUID")
      .Field<&T::m_bDefIsCommander>("m_bDefIsCommander")
      .Field<&T::m_iTargetCityID>("m_iTargetCityID")
      .Field<&T::m_iTargetUid>("m_iTargetUid")
      .Field<&T::m_bUserAR>("m_bUserAR")
      .Field<&T::CityAmbientMode>("CityAmbientMode")
      .Field<&T::CityAmbientSkyColor>("CityAmbientSkyColor")
      .Field<&T::WorldAmbientMode>("WorldAmbientMode")
      .Field<&T::WorldShadowDistance>("WorldShadowDistance")
      .Field<&T::WorldAmbientSkyColor>("WorldAmbientSkyColor")
      .Field<&T::WorldAmbientIntensity>("WorldAmbientIntensity")
      .Field<&T::FightAmbientMode>("FightAmbientMode")
      .Field<&T::FightAmbientSkyColor>("FightAmbientSkyColor")
      .Field<&T::FightFogColor>("FightFogColor")
      .Field<&T::FightFogMode>("FightFogMode")
      .Field<&T::FightFogLinearStart>("FightFogLinearStart")
      .Field<&T::FightFogLinearEnd>("FightFogLinearEnd")
      .Field<&T::CutSceneAmbientMode>("CutSceneAmbientMode")
      .Field<&T::CutSceneAmbientSkyColor>("CutSceneAmbientSkyColor")
      .Field<&T::FogColor>("FogColor")
      .Field<&T::FogMode>("FogMode")
      .Field<&T::FogLinearStart>("FogLinearStart")
      .Field<&T::FogLinearEnd>("FogLinearEnd");
}

void Describe(engine::Class<Pv_SceneLoader>& type) {
  using T = Pv_SceneLoader;
  type.Base<engine::Behaviour>()
      .Field<&T::SkipType>("SkipType")
      .Field<&T::SceneSmoothLoad>("SceneSmoothLoad")
      .Field<&T::FadeInSpeed>("FadeInSpeed")
      .Field<&T::FadeOutSpeed>("FadeOutSpeed")
      .Field<&T::useTimeScale>("useTimeScale")
      .Field<&T::FadeLoadingBarOnFinish>("FadeLoadingBarOnFinish")
      .Field<&T::loadingSpaceTime>("loadingSpaceTime")
      .Field<&T::AudioVolume>("AudioVolume")
      .Field<&T::FadeAudioSpeed>("FadeAudioSpeed")
      .Field<&T::FinishSoundVolume>("FinishSoundVolume")
      .Field<&T::FinishSound>("FinishSound")
      .Field<&T::BackgroundAudio>("BackgroundAudio")
      .Field<&T::LoadBarSlider>("LoadBarSlider")
      .Field<&T::RootUI>("RootUI")
      .Field<&T::m_kLauncherProgressUI>("m_kLauncherProgressUI")
      .Field<&T::m_kLoadSceneProgressUI>("m_kLoadSceneProgressUI")
      .Field<&T::FlashImage>("FlashImage")
      .Field<&T::LoadingTipText>("LoadingTipText")
      .Field<&T::FadeImageCanvas>("FadeImageCanvas")
      .Property<&T::pro_FinishedLoad>("pro_FinishedLoad")
      .Property<&T::IsOperationStarted, &T::SetIsOperationStarted>("IsOperationStarted")
      .Method<&T::LoadNextScene>("LoadNextScene")
      .Method<&T::SetRootUIEnable>("SetRootUIEnable");
}

void Describe(engine::Class<Pv_SceneLoaderBackGround>& type) {
  using T = Pv_SceneLoaderBackGround;
  type.Base<engine::Behaviour>()
      .StaticProperty<&T::Instance>("Instance")
      .Field<&T::m_kRoot>("m_kRoot")
      .Field<&T::m_kRawImage>("m_kRawImage")
      .Field<&T::m_kLogoGroup>("m_kLogoGroup")
      .Method<&T::ShowOrHide>("ShowOrHide")
      .Method<&T::Dissolve>("Dissolve")
      .Method<&T::Release>("Release");
}

void RegisterScenesClasses() {
  engine::RegisterEnum<SceneType>("LC_SceneManager.SceneType", {{"ST_NONE", 0},
                                                                {"ST_GAME_START", 1},
                                                                {"ST_MAIN_CITY", 2},
                                                                {"ST_WORLD", 3},
                                                                {"ST_FIGHT_SAND", 4},
                                                                {"ST_FIGHT_REPLAY", 5},
                                                                {"ST_FIGHT_REPLAY_AR", 6},
                                                                {"ST_3D_CHAPTER", 7},
                                                                {"ST_ECS_DESERT_BATTLE", 8},
                                                                {"ST_ECS_PLAIN_BATTLE", 9},
                                                                {"ST_ECS_CITY_BATTLE", 10}});
  engine::RegisterEnum<Pv_SceneLoader::SceneSkipType>(
      "Pv_SceneLoader.SceneSkipType", {{"Button", 0}, {"Instant", 1}, {"InstantComplete", 2}, {"AnyKey", 3}});
  engine::Register<UT_CoroutineManager>("UT_CoroutineManager");
  engine::Register<LC_SceneManager>("LC_SceneManager");
  engine::Register<LC_SceneBase>("LC_SceneBase");
  engine::Register<LC_Scene_GameStart>("LC_Scene_GameStart");
  engine::Register<Pv_SceneLoader>("Pv_SceneLoader");
  engine::Register<Pv_SceneLoaderBackGround>("Pv_SceneLoaderBackGround");
}
