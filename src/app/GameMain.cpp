#include "app/GameMain.h"

#include "app/SM_Machine_Base.h"
#include "app/UT_EnterGamePostMessage.h"
#include "app/device/UT_MemoryManager.h"
#include "app/log/GS_GameLog.h"
#include "app/lua/LC_LuaManager.h"
#include "app/pools/UT_PrefabLoadingQueueManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "app/time/UT_TimeManager.h"
#include "chat/public/LC_ChatController.h"
#include "city/reminders/LC_HotRemindManager.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/core/Class.h"
#include "engine/input/Input.h"
#include "engine/platform/services/MobileServices.h"
#include "engine/scene/App.h"
#include "net/NW_NetworkManager.h"
#include "net/NW_Param.h"
#include "net/NW_Request.h"
#include "net/transfer/UT_CustomFileUploadManager.h"
#include "render/RD_ShaderManager.h"
#include "render/audio/AD_AudioManager.h"
#include "render/camera/CA_GameCamera.h"
#include "render/effects/RD_GfxManager.h"
#include "stores/AllStores.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_League.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "tutorial/chapter/CA_Controller_Chapter.h"
#include "tutorial/recommended/LC_RecTutorialManager.h"
#include "ui/screens/UISystem_DebugConsole.h"
#include "ui/widgets/FW_Manager.h"
#include "world/alliance/LC_LeagueIndependDataManager.h"
#include "world/data/LC_WorldManager.h"
#include "world/marches/LC_GlobalActionManager.h"

using engine::Bind;
using engine::Ref;

// Under which the service for crash reports knows this program.
static constexpr const char* crashReportId = "varnmark48";

void GameMain::OnCreated() {
  GS_GameLog::Init();
  engine::MobileServices::Instance().crashReports.Tell("Start", {crashReportId});

  engine::App& app = engine::App::Current();
  app.FocusChanged.Add(Bind<&GameMain::OnFocus>(this));
  app.PauseChanged.Add(Bind<&GameMain::OnPause>(this));
  app.Quitting.Add(Bind<&GameMain::OnQuit>(this));
}

void GameMain::OnStep() {
  if (IsForUIView || !m_bGameStart) return;
  if (m_bInitFinish) _stepManagers(UT_TimeManager::Instance()->GetProcessTime());

  // For developers; the loader's thread fills the table of words until then.
  if (engine::Input::Current().IsReleased(engine::Key::Space) &&
      LC_DBManager::Instance()->IsAsyncLoadFinish())
    FW_Manager::Instance()->Init();
}

void GameMain::_stepManagers(double fProcessTime) {
  UT_PrefabLoadingQueueManager::Instance()->OnUpdate();
  AD_AudioManager::Instance()->Update();
  LC_GlobalActionManager::Instance()->UpdateLogic();
  LC_WorldManager::Instance()->UpdateLogic();
  RD_ShaderManager::Instance()->UpdateLogic(fProcessTime);
  LC_ChatController::Instance()->UpdateLogic(fProcessTime);
  LC_RecTutorialManager::Instance()->UpdateLogic(fProcessTime);
  LC_BeginnerTutorialManager::Instance()->UpdateLogic(fProcessTime);
  UT_CustomFileUploadManager::Instance()->Update();
  UT_EnterGamePostMessage::Instance()->UpdateLogic(fProcessTime);
  LC_LeagueIndependDataManager::Instance()->UpdateLogic(fProcessTime);
  LC_HotRemindManager::Instance()->UpdateLogic(fProcessTime);
  m_kStateMachine_GameAPP->UpdateMachine(fProcessTime);
  RD_GfxManager::Instance()->Update();
  _updateAsset();
  UT_MemoryManager::Instance()->OnUpdate(fProcessTime);
}

void GameMain::_updateAsset() {
  const Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  if (scenes && scenes->IsMapLoading()) return;
  m_kAS_LocalAction->UpdateAsset();

  const double fNow = UT_TimeManager::Instance()->GetProcessTime();
  const bool isDue = fNow > m_fLastUpdateDirtyDataTime + m_fUpdateDirtyDataDuration;
  if (!isDue || !NW_NetworkManager::Instance()->SessionKey()) return;
  m_fLastUpdateDirtyDataTime = fNow;
  NW_Request::Send("getdirtydata", {NW_Param::UInt("versionid", m_kAS_League->GetLeagueDetailVersion())});
}

void GameMain::OnQuit() {
  UISystem_DebugConsole::CHANGED_USERID_DEBUG.clear();
  LC_LuaManager::OnQuit();
  GS_GameLog::CloseLogStream();
  LC_DBHelper::Instance()->SaveEquipFavorites();
}

engine::Task GameMain::WaitToRun(float fSeconds) {
  co_await engine::Seconds(fSeconds);
}

void GameMain::QuitGame() {
  engine::App::Current().Quit();
}

std::shared_ptr<NW_Param_ULong> GameMain::GetUidParam() const {
  return std::make_shared<NW_Param_ULong>("uid", m_kAS_UserInfo->UserID());
}

uint64_t GameMain::GetPlayerId() const {
  return m_kAS_UserInfo ? m_kAS_UserInfo->UserID() : 0;
}

const std::string& GameMain::GetPlayerName() const {
  return m_kAS_UserInfo->UserName();
}

bool GameMain::IsMyCityTileID(int32_t iTileID) const {
  return m_kAS_UserInfo->MainCityTileID() == iTileID;
}

void GameMain::ResetLastAutoUpdateTime() {
  m_fLastUpdateDirtyDataTime = UT_TimeManager::Instance()->GetProcessTime();
}

Ref<CA_Controller_Base> GameMain::GetMainCameraCtrl() const {
  return m_kMainCamera->GetCameraController();
}

void GameMain::SetChapterCameraController(CA_Controller_Chapter* kController) {
  m_kChapterCameraController = kController;
}

void Describe(engine::Class<GameMain>& type) {
  using T = GameMain;
  using engine::Overload;
  using engine::Transform;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Field<&T::m_kMainCamera>()
      .Field<&T::m_kUI2DRenderCamera>()
      .Field<&T::m_kUI3DRenderCamera>()
      .Field<&T::m_kUI3DRenderNode>()
      .Field<&T::m_kUI3DBackGround>()
      .Field<&T::m_kUnitLight>()
      .Field<&T::m_kModelLight>()
      .Field<&T::m_kUISystem_SceneLoader>()
      .Field<&T::m_kOBBDownload>()
      .Field<&T::m_kIphoneXBoderUI>()
      .Field<&T::IsForUIView>()
      .Field<&T::m_bShowVipPopup>()
      .Property<[](const T& game) { return game.m_LanguageId; }>("m_LanguageId")
      .Method<&T::Get3DRenderTexture>()
      .Method<&T::Get3DRenderTextureWithoutReset>()
      .Method<&T::SetUIRenderTexture>()
      .Method<&T::Set3DUICameraFOV>()
      .Method<&T::SetBGAndLayer>()
      .Method<&T::SetBloomOptimizedVisible>()
      .Method<&T::SetBloomOptimizedInvisible>()
      .Method<&T::Close3DUICamera>()
      .Method<Overload<Transform*>(&T::AddRenderModel)>()
      .Method<Overload<Transform*, bool>(&T::AddRenderModel)>()
      .Method<&T::ClearRenderNode>()
      .Method<&T::SetUI3DRenderLight>()
      .Method<&T::ReuseModelLight>()
      .Method<&T::SetModelLight>()
      .StaticProperty<&T::Instance>()
      .Static<[] { UT_CoroutineManager::Instance()->StartCast(T::UnloadAll()); }>("UnloadAll");
  ForEachStore([&]<class, auto field>(const char*, const char* name) {
    type.Property<[](const T& game) { return game.*field; }>(name);
  });
}
