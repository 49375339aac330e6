#pragma once

#include "engine/graphics/Camera.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/scene/Scene.h"
#include "stores/ClientStores.h"

class CA_Controller_Base;
class CA_Controller_Chapter;
class CA_GameCamera;
class Launcher;
class NW_Param_ULong;
class OBBDownloader;
class SM_Machine_Base;

// The root of the game, on the object "GameAPP" of the first scene: starts everything in order, steps it in
// each frame and holds what all parts share, the player's state first of all.
class GameMain : public engine::Behaviour, public ClientStores {
 public:
  static engine::Ref<GameMain> Instance() { return engine::Single<GameMain>(); }

  // Whether everything has started; until then nothing is stepped.
  bool InitFinish() const { return m_bInitFinish; }

  // ---- The player
  std::shared_ptr<NW_Param_ULong> GetUidParam() const;  // for requests
  uint64_t GetPlayerId() const;                         // 0 before anything is known
  bool IsMyID(uint64_t ullID) const { return ullID == GetPlayerId(); }
  const std::string& GetPlayerName() const;
  bool IsMyCityTileID(int32_t iTileID) const;

  // ---- The start, in the order of its steps (GameMain_Start.cpp)
  void _startGameWithOBB();
  engine::Task GameStart();
  void StartLauncher();
  engine::Task InitGameStep1_1();
  void InitGameStep1();
  void InitGameStep2();
  engine::Task _doInit();
  // Ends the running tasks of the launcher and of the hot update.
  void ClearLauncherCoroutine();
  // A fraction of what the launcher's progress bar still lacks.
  float GetMainProgress(float fProgress) const;
  void PlayCGVideo();

  // ---- The end
  // Throws away all that was loaded and starts again from the first scene. To be run by the task runner.
  static engine::Task UnloadAll();
  void QuitGame();

  // ---- While it runs
  // An answer has brought the latest changes: the server is asked for others two seconds later.
  void ResetLastAutoUpdateTime();
  static engine::Task WaitToRun(float fSeconds);  // of game time
  void CheckGM() { IsGMConsole = false; }
  static constexpr bool GMFileExists = true;  // no file needs to be there for the console
  bool IsGamePaused() const { return m_bIsGamePause; }
  void SetIsGamePaused(bool bPaused) { m_bIsGamePause = bPaused; }
  engine::Ref<CA_Controller_Base> GetMainCameraCtrl() const;
  void SetChapterCameraController(CA_Controller_Chapter* kController);
  engine::Ref<CA_Controller_Chapter> GetChapterCameraController() const { return m_kChapterCameraController; }

  // ---- Models within screens (GameMain_ModelView.cpp)
  engine::RenderTexture* Get3DRenderTexture();  // also lets the camera draw on the one there was
  engine::RenderTexture* Get3DRenderTextureWithoutReset();
  void SetUIRenderTexture();
  void Set3DUICameraFOV(float fFieldOfView);
  void SetBGAndLayer(int32_t iShowBackGround, int32_t iOverUI);
  void SetBloomOptimizedVisible(int32_t iShowBackGround, int32_t iOverUI);
  void SetBloomOptimizedInvisible();
  void Close3DUICamera();
  void AddRenderModel(engine::Transform* kModel);
  void AddRenderModel(engine::Transform* kModel, bool bHero);
  void ClearRenderNode();
  void SetUI3DRenderLight(bool bUnit);
  void ReuseModelLight();
  // "color=#FFF2E9|pos=0 2.8 1.7|intensity=0.9"
  void SetModelLight(std::string_view kConfig);
  // A hero in the picture of the device's camera. No device offers that, so it neither begins nor ends.
  void ShowARHero();
  void BeginARHero() {}
  void EndARHero() {}
  void DeleteMainCameraAR() {}

  // ---- Set by the scene
  engine::Ref<CA_GameCamera> m_kMainCamera;
  engine::Ref<engine::Camera> m_kUI2DRenderCamera;
  engine::Ref<engine::Camera> m_kUI3DRenderCamera;
  engine::Ref<engine::Transform> m_kUI3DRenderNode;
  engine::Ref<engine::SceneObject> m_kUI3DBackGround;
  engine::Ref<engine::Transform> m_kUnitLight;
  engine::Ref<engine::Light> m_kModelLight;
  engine::Ref<engine::SceneObject> m_kUISystem_SceneLoader;  // the loading screen
  engine::Ref<OBBDownloader> m_kOBBDownload;
  engine::Ref<engine::SceneObject> m_kIphoneXBoderUI;
  bool IsForUIView = false;  // only shows screens; nothing else starts
  bool m_bShowVipPopup = false;

  engine::Ref<SM_Machine_Base> m_kStateMachine_GameAPP;
  int32_t m_LanguageId = 0;
  uint64_t m_ShowSceneTime = 0;  // when the player entered the game, by the server's clock
  bool IsGMConsole = false;      // developers may open the console
  bool m_bShowBattleReply = true;
  bool isShowARHero = false;

 private:
  friend void Describe(engine::Class<GameMain>& type);

  void OnCreated() override;
  void OnStarted() override;
  void OnStep() override;
  void OnFocus(bool bHasFocus) { m_bIsGamePause = !bHasFocus; }
  void OnPause(bool bPaused) { m_bIsGamePause = bPaused; }
  void OnQuit();

  engine::Task SetScreenResolution();
  engine::Task AsyncStartLauncher();
  void _initAssetBundles();
  void _addProgress(float fProgress);
  void _stepManagers(double fProcessTime);
  void _updateAsset();
  void AllocRT();

  // Changes are asked for after two seconds without any answer: each answer brings them, too.
  static constexpr float m_fUpdateDirtyDataDuration = 2;
  double m_fLastUpdateDirtyDataTime = 0;  // or that of a later answer
  engine::Ref<CA_Controller_Chapter> m_kChapterCameraController;
  engine::Ref<Launcher> m_kLauncher;
  engine::Held<engine::RenderTexture> m_kUIRt;
  bool m_bIsGamePause = false;
  bool m_bGameStart = false;
  bool m_bManagersStarted = false;
  bool m_bInitFinish = false;
  bool m_bUnloading = false;
};
