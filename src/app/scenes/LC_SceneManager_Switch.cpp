#include <span>

#include "app/device/UT_MemoryManager.h"
#include "app/scenes/BattleScenes.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/lua/LuaTable.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/NW_Param.h"
#include "net/NW_Request.h"
#include "stores/player/AS_UserInfo.h"
#include "tutorial/chapter/Lc_Scene_Chapter.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"
#include "world/overview/LC_SmallWorldMapController.h"

using engine::Ref;
using engine::Scenes;
using PrefabType = UT_PrefabPoolManager::PrefabType;

namespace {

void LogError(std::string_view text) {
  UT_Helper::Log(UT_Helper::LogLevel::LL_ERROR, text);
}

std::span<const PrefabType> BundlesOf(SceneType eType) {
  static constexpr PrefabType world[] = {PrefabType::PT_TERRAIN, PrefabType::PT_ART_WORLD};
  static constexpr PrefabType classicBattle[] = {PrefabType::PT_GFX_RTS};
  if (eType == SceneType::ST_WORLD) return world;
  if (eType == SceneType::ST_FIGHT_SAND || eType == SceneType::ST_FIGHT_REPLAY) return classicBattle;
  return {};
}

void GoToTile(int32_t iTileId) {
  if (iTileId > 0) LC_Helper::GoToPos(iTileId);
}

}  // namespace

void LC_SceneManager::ShowScene(SceneType eSceneType, int32_t iDefaultTileID) {
  m_iDefaultTileID = iDefaultTileID;
  ShowScene(eSceneType);
}

void LC_SceneManager::ShowSceneWithTask(SceneType eSceneType, int32_t iDefaultTask) {
  m_iDefaultTask = iDefaultTask;
  ShowScene(eSceneType);
}

void LC_SceneManager::ShowScene(SceneType eSceneType, const engine::LuaFunction& callbackFunc) {
  m_kLuaCallBackFunc = callbackFunc;
  ShowScene(eSceneType);
}

void LC_SceneManager::ShowScene(SceneType eSceneType) {
  // Whatever goes wrong on leaving, the player gets to where he wants to go.
  try {
    if (eSceneType == SceneType::ST_WORLD && UI_Helper::ShowChangeNameFirst()) return;
    _prepareSwitch(eSceneType);
  } catch (const std::exception& error) {
    _report(error);
  }
  _showOrLoad(eSceneType);
}

void LC_SceneManager::_report(const std::exception& error) {
  LogError(error.what());
  if (const auto* inScript = dynamic_cast<const engine::ScriptError*>(&error)) LogError(inScript->Stack());
}

void LC_SceneManager::_prepareSwitch(SceneType eSceneType) {
  if (const auto reports = UT_ReportManagerImpl::Instance())
    reports->ReportAverageFPS();
  else
    LogError("UT_ReportManagerImpl.Instance = null");

  NotifySceneStartChange(eSceneType);

  const Ref<AS_UserInfo> user = Store<AS_UserInfo>();
  if (!user) LogError("m_kAS_UserInfo = null");
  if (user && eSceneType == SceneType::ST_WORLD && user->MainCityTileID() == -1)
    NW_Request::SendIdLast("firstenterworldmap", {});

  _leaveFor(eSceneType);
}

void LC_SceneManager::_leaveFor(SceneType eSceneType) {
  // Between two scenes, the one that was left is still the last. Nor does a battle lead back to a battle.
  if (!m_kWantedLevel && !(IsBattle(m_eCurrentShowScene) && IsBattle(eSceneType)))
    m_eLastShowScene = m_eCurrentShowScene;
  if (!_find(eSceneType)) m_bMapLoading = true;
  _hideScene(m_eCurrentShowScene);
}

void LC_SceneManager::_hideScene(SceneType eType) {
  const Ref<LC_SceneBase> scene = _find(eType);
  if (!scene) return;
  LC_SmallWorldMapController::CloseOverview();  // it shows a part of this scene
  m_eCurrentShowScene = SceneType::ST_NONE;
  scene->HideScene();
}

void LC_SceneManager::_showOrLoad(SceneType eType) {
  if (_find(eType)) return _showScene(eType);
  if (const std::string* name = m_kSceneResConfigMap.Find(eType)) return _loadLevel(eType, *name);
  LogError("Can't Load Scene " + NameOf(eType));
  _goBack();
}

void LC_SceneManager::_loadLevel(SceneType eType, const std::string& kSceneResName) {
  if (!m_kUILoader) {
    LogError("m_kUILoader = null");
    return _goBack();
  }
  m_kWantedLevel = Level{eType, kSceneResName};
  if (!m_kLoadingLevel) _startWantedLoad();
}

void LC_SceneManager::_startWantedLoad() {
  m_kLoadingLevel = m_kWantedLevel;
  _loadBundles(m_kLoadingLevel->type);
  m_kUILoader->LoadLevel(m_kLoadingLevel->name);
}

void LC_SceneManager::_stopWaiting() {
  m_bMapLoading = false;
  m_kWantedLevel.reset();
}

// To where the player was, without what was meant for the other scene.
void LC_SceneManager::_goBack() {
  _stopWaiting();
  m_iDefaultTileID = m_iDefaultTask = 0;
  m_kLuaCallBackFunc.Release();
  _showScene(m_eLastShowScene);
}

void LC_SceneManager::OnLoadSceneFailed() {
  const std::optional<Level> failed = std::exchange(m_kLoadingLevel, std::nullopt);
  if (failed) _releaseBundles(failed->type);
  if (!m_kWantedLevel) {
    _stopWaiting();
  } else if (m_kWantedLevel != failed) {
    _startWantedLoad();
  } else {
    _goBack();
  }
  if (failed) GiveUpBattleScreen(failed->type, m_kWantedLevel ? m_kWantedLevel->type : m_eCurrentShowScene);
}

void LC_SceneManager::_loadBundles(SceneType eType) {
  for (const PrefabType bundle : BundlesOf(eType)) AssetBundleManager::Instance()->LoadAssetBundle(bundle);
}

void LC_SceneManager::_releaseBundles(SceneType eType) {
  for (const PrefabType bundle : BundlesOf(eType))
    AssetBundleManager::Instance()->UnloadAssetBundle(bundle, true);
}

void LC_SceneManager::_showScene(SceneType eType) {
  const Ref<LC_SceneBase> scene = _find(eType);
  if (!scene) return;
  _stopWaiting();
  if (const std::string* name = m_kSceneResConfigMap.Find(eType))
    if (const Ref<engine::Scene> loaded = Scenes::Find(*name)) Scenes::SetActive(loaded);

  const int32_t tile = _takeStartTile();
  try {
    std::exchange(m_kLuaCallBackFunc, {})();
  } catch (const std::exception& error) {
    _report(error);
  }
  m_eCurrentShowScene = eType;
  scene->AddLoadFinishCallback(&GoToTile, tile);
  scene->ShowScene();
  NotifySceneChanged(eType);
  UT_CoroutineManager::Instance()->StartCast(_clearMemory());
  if (eType == SceneType::ST_3D_CHAPTER) _applyChapterDefaults();
}

int32_t LC_SceneManager::_takeStartTile() {
  if (m_iDefaultTask >= 1) {
    _findMonster(std::exchange(m_iDefaultTask, 0));
    return 0;
  }
  return m_iDefaultTileID >= 1 ? std::exchange(m_iDefaultTileID, 0) : 0;
}

// Asks the server for the nearest monster of the kind that the task wants defeated.
void LC_SceneManager::_findMonster(int32_t iTask) {
  const auto* task = LC_DBManager::Instance()->m_kCSVTask->GetEntryPtr(iTask);
  if (!task) return;
  const auto goal = UT_Helper::ParseVectorInt4Parameter(task->TaskObject);
  int32_t entryType = 0, level = 0;
  if (task->AchieveType == 27) {
    entryType = goal->Y;
    level = goal->Z;
  } else if (task->AchieveType == 10) {
    level = goal->Z;
    if (const auto* entry = LC_DBHelper::Instance()->GetWorldEntryLevelUpEntry(goal->Y, level))
      entryType = entry->EntryType;
  }
  NW_Request::Send("findmonster", {NW_Param::UInt("entrytype", entryType), NW_Param::UInt("level", level)});
}

engine::Task LC_SceneManager::_clearMemory() {
  const engine::Ref<UI_Manager> screens = UI_Manager::Instance();
  while (screens && screens->m_kLoadTask && screens->m_kLoadTask->GetTaskQueenNum() >= 1)
    co_await engine::NextFrame();
  UT_MemoryManager::Instance()->ClearMemoryOnChangeMap();
}

// ---- The chapters of the story

void LC_SceneManager::LoadChapterScene(int32_t index, int32_t difficuly, int32_t mapId) {
  m_iDefaultIndex = index;
  m_iDefaultDifficulty = difficuly;
  m_iDefaultMapId = mapId;
  NotifySceneStartChange(SceneType::ST_3D_CHAPTER);
  _leaveFor(SceneType::ST_3D_CHAPTER);
  _showOrLoad(SceneType::ST_3D_CHAPTER);
}

void LC_SceneManager::_applyChapterDefaults() {
  const auto chapters = GetScene<Lc_Scene_Chapter>(SceneType::ST_3D_CHAPTER);
  if (!chapters) return;
  if (m_iDefaultMapId >= 1) {
    m_iDefaultIndex = m_iDefaultDifficulty = 0;
    chapters->SetDefaultIndex(0, 0, std::exchange(m_iDefaultMapId, 0));
  } else if (m_iDefaultIndex >= 1 && m_iDefaultDifficulty >= 1) {
    const int32_t index = std::exchange(m_iDefaultIndex, 0);
    chapters->SetDefaultIndex(index, std::exchange(m_iDefaultDifficulty, 0), 0);
  }
}

void LC_SceneManager::UnloadChapterScene(bool remove) {
  if (m_eCurrentShowScene != SceneType::ST_3D_CHAPTER) return;
  ShowScene(SceneType::ST_MAIN_CITY);
  if (!remove) return;
  OnUnLoadScene(SceneType::ST_3D_CHAPTER);
  Pv_SceneLoader::UnloadLevel("3DUI");
}
