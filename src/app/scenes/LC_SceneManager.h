#pragma once

#include <memory>
#include <optional>
#include <string>

#include "app/scenes/LC_SceneBase.h"
#include "engine/lua/LuaTable.h"
#include "stores/city/AS_Building.h"

class LC_Scene_MainCity;
class LC_Scene_World;
class NW_Task;
class Pv_SceneLoader;
namespace Protocol {
struct ST_BattleInfo_PB;
struct ST_Vector4IntList_PB;
}  // namespace Protocol

// Knows the game's scenes and which of them is shown. Once loaded, most stay loaded and are only hidden:
//
//   LC_SceneManager::Instance()->ShowScene(SceneType::ST_WORLD);
//
// hides the present scene and shows the world, now or once the loading screen has loaded it.
class LC_SceneManager : public engine::Behaviour {
 public:
  using SceneType = ::SceneType;
  using Listener = engine::Event<int32_t>::Listener;  // gets the scene's type

  static engine::Ref<LC_SceneManager> Instance() { return engine::Single<LC_SceneManager>(); }

  void Init();

  // ---- What there is. A hidden scene isn't found, unless it says otherwise.
  SceneType GetCurrentShowSceneType() const { return m_eCurrentShowScene; }
  SceneType GetSceneType() const { return m_eCurrentShowScene; }
  int32_t GetCurrentShowSceneTypeLua() const { return static_cast<int32_t>(m_eCurrentShowScene); }
  SceneType GetLastShowSceneType() const { return m_eLastShowScene; }
  // Whether a change waits for a scene that isn't loaded yet.
  bool IsMapLoading() const { return m_bMapLoading; }
  bool IsLoading(SceneType eType) const { return m_kWantedLevel && m_kWantedLevel->type == eType; }
  engine::Ref<LC_SceneBase> GetScene(SceneType eType) const;
  template <class T>
  engine::Ref<T> GetScene(SceneType eType) const {
    const engine::Ref<LC_SceneBase> scene = GetScene(eType);
    if (!scene) return {};
    const engine::Ref<T> wanted = scene->Get<T>();
    if (!wanted) _reportMissingComponent(eType);
    return wanted;
  }
  // Also while it is hidden, once it has been found.
  engine::Ref<LC_Scene_MainCity> GetMainCity();
  engine::Ref<LC_Scene_World> GetWorldScene();
  // Of the building that is selected in the city, or null.
  std::shared_ptr<AS_Building::DataEntry> GetCurBuildingData() const;
  void ZoomCamera();
  void SetActiveTrue() {}

  // ---- From one scene to another (LC_SceneManager_Switch.cpp)
  void ShowScene(SceneType eSceneType);
  // On a tile of the world.
  void ShowScene(SceneType eSceneType, int32_t iDefaultTileID);
  void ShowSceneLua(SceneType eSceneType, int32_t iDefaultTileID) { ShowScene(eSceneType, iDefaultTileID); }
  // On the monsters that a task is about.
  void ShowSceneWithTask(SceneType eSceneType, int32_t iDefaultTask);
  // Calls the function just before the scene is shown.
  void ShowScene(SceneType eSceneType, const engine::LuaFunction& callbackFunc);

  void LoadChapterScene(int32_t index, int32_t difficuly, int32_t mapId);
  void UnloadChapterScene(bool remove);

  // For the loading screen: the engine's scene is there, or won't come.
  void OnLoadScene(const std::string& kSceneResName);
  void OnLoadSceneFailed();
  // Forgets a scene and what it needed. Its engine scene is unloaded by the caller.
  void OnUnLoadScene(SceneType eType);

  // Scripts hear when a change begins and when the scene is shown.
  void AddSceneStartChangeNotify(const Listener& fn) { m_SceneStartChangeNotify.Add(fn); }
  void RemoveSceneStartChangeNotify(const Listener& fn) { m_SceneStartChangeNotify.Remove(fn); }
  void AddSceneChangeNotify(const Listener& fn) { m_SceneChangeNotify.Add(fn); }
  void RemoveSceneChangeNotify(const Listener& fn) { m_SceneChangeNotify.Remove(fn); }
  void NotifySceneStartChange(SceneType eType) {
    m_SceneStartChangeNotify.Raise(static_cast<int32_t>(eType));
  }
  void NotifySceneChanged(SceneType eType) { m_SceneChangeNotify.Raise(static_cast<int32_t>(eType)); }

  // ---- Battles (LC_SceneManager_Battles.cpp)
  uint64_t BattleMailID() const { return m_iBattleMailID; }  // 0 for a stage
  bool DefIsCommander() const { return m_bDefIsCommander; }
  uint32_t AtkUID() const { return m_iAtkUID; }
  uint32_t TargetCityID() const { return m_iTargetCityID; }
  uint32_t TargetUID() const { return m_iTargetUid; }
  bool GetDefIsCommander() const { return m_bDefIsCommander; }
  uint32_t GetAtkID() const { return m_iAtkUID; }
  uint32_t GetDefID() const { return m_bDefIsCommander ? m_iTargetUid : m_iTargetCityID; }

  void StartFight(uint64_t mailid, uint32_t targetcityid, bool bUseAR);
  // Asks the server for a battle report that isn't there yet.
  void TryGetBattleInfoIfNotExist(uint64_t mailID);
  // The battle of a mail. The id is that of a player or of a city.
  void LoadScene_ECS_Battle(uint64_t mailid, uint32_t atkId, bool defIsCommander, uint32_t id);
  // The battle of a stage, which the server has decided.
  void LoadScene_ECS_PvE(int32_t mapID, bool isWin, std::shared_ptr<Protocol::ST_BattleInfo_PB> battleInfo,
                         std::shared_ptr<Protocol::ST_Vector4IntList_PB> rewards, int32_t star);
  // The battle that has been prepared; without a type, where it belongs.
  void LoadScene_ECS() { LoadScene_ECS(SceneType::ST_NONE); }
  void LoadScene_ECS(SceneType eSceneType);
  void ReplayECSBattle();
  void UnloadECSBattleScene(bool onlyUnload);
  // Plays the battle in an answer of the server.
  bool ReplayBattle(NW_Task* data);
  bool PlayBattle(NW_Task* data);
  bool ReplayCityEventBattle(NW_Task* data);
  // A classic battle, by the name of its engine scene.
  void LoadBattleScene(const std::string& kSceneResName, bool unLoadCurScene);

  // ---- The model of the card pool (LC_SceneManager_DrawCard.cpp)
  void LoadDrawCard();
  void OnCreateModelAsyncCallback(engine::Object* model);
  void ClearModel();

  // ---- Set by the scene, or by scripts
  engine::Ref<Pv_SceneLoader> m_kUILoader;
  engine::Ref<engine::Transform> m_AudioRoot;  // below it are the sounds
  engine::Ref<engine::Transform> m_LoadRoot;   // below it is the model of the card pool
  engine::Ref<engine::SceneObject> m_RenderLight;
  engine::Ref<engine::SceneObject> m_LowLayCanvas;
  engine::Ref<engine::SceneObject> m_Model;

  // The light of each kind of scene. Modes are those of scripts: 3 is light of one colour from everywhere,
  // 1 is fog that grows with the distance.
  static constexpr int32_t FLAT = 3, LINEAR = 1;
  int32_t CityAmbientMode = FLAT;
  engine::Color CityAmbientSkyColor{0.452f, 0.612f, 0.992f};
  int32_t WorldAmbientMode = FLAT;
  float WorldShadowDistance = 50;
  engine::Color WorldAmbientSkyColor{0.22f, 0.61f, 0.94f};
  float WorldAmbientIntensity = 1;
  int32_t FightAmbientMode = FLAT;
  engine::Color FightAmbientSkyColor{0.452f, 0.612f, 0.992f};
  engine::Color FightFogColor{0.49f, 0.72f, 1};
  int32_t FightFogMode = LINEAR;
  float FightFogLinearStart = 0;
  float FightFogLinearEnd = 300;
  int32_t CutSceneAmbientMode = FLAT;
  engine::Color CutSceneAmbientSkyColor{0.452f, 0.612f, 0.992f};
  engine::Color FogColor{0.49f, 0.72f, 1};
  int32_t FogMode = LINEAR;
  float FogLinearStart = 0;
  float FogLinearEnd = 300;

 private:
  friend void Describe(engine::Class<LC_SceneManager>& type);

  static std::string NameOf(SceneType eType);
  // The controller, shown or not.
  engine::Ref<LC_SceneBase> _find(SceneType eType) const;
  static void _reportMissingComponent(SceneType eType);
  static void _report(const std::exception& error);
  void _prepareSwitch(SceneType eSceneType);
  void _leaveFor(SceneType eSceneType);
  void _hideScene(SceneType eType);
  void _showScene(SceneType eType);
  void _showOrLoad(SceneType eType);
  void _loadLevel(SceneType eType, const std::string& kSceneResName);
  void _startWantedLoad();
  void _stopWaiting();
  void _goBack();
  static void _loadBundles(SceneType eType);  // that the scene needs beside its own
  static void _releaseBundles(SceneType eType);
  int32_t _takeStartTile();
  void _applyChapterDefaults();
  static void _findMonster(int32_t iTask);
  engine::Task _clearMemory();

  int m_AsyncTaskID = 0;  // while the model of the card pool is being loaded
  engine::OrderedMap<SceneType, std::string> m_kSceneResConfigMap;  // the engine's scene of each type
  engine::OrderedMap<SceneType, engine::Ref<LC_SceneBase>> m_kSceneMap;
  SceneType m_eCurrentShowScene = SceneType::ST_NONE;
  SceneType m_eLastShowScene = SceneType::ST_NONE;
  bool m_bMapLoading = false;

  // One scene loads at a time, to its end. If another was asked for meanwhile, it arrives hidden.
  struct Level {
    SceneType type;
    std::string name;
    bool operator==(const Level&) const = default;
  };
  std::optional<Level> m_kLoadingLevel;
  std::optional<Level> m_kWantedLevel;  // asked for last, and not there yet

  // Where the next scene opens.
  int32_t m_iDefaultTileID = 0;
  int32_t m_iDefaultTask = 0;
  engine::LuaFunction m_kLuaCallBackFunc;
  int32_t m_iDefaultIndex = 0, m_iDefaultMapId = 0, m_iDefaultDifficulty = 0;

  engine::Event<int32_t> m_SceneStartChangeNotify;
  engine::Event<int32_t> m_SceneChangeNotify;

  // The battle that is shown.
  uint64_t m_iBattleMailID = 0;
  uint32_t m_iAtkUID = 0;
  bool m_bDefIsCommander = false;
  uint32_t m_iTargetCityID = 0;
  uint32_t m_iTargetUid = 0;
  bool m_bUserAR = false;

  engine::Ref<LC_Scene_MainCity> _kMainCity;
  engine::Ref<LC_Scene_World> _kMainWorld;
};
