#include "app/InstalledGame.h"
#include "app/SM_Machine_Base.h"
#include "app/UT_EnterGamePostMessage.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "chat/private/LC_SingleChatController.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Screen.h"
#include "launcher/hotupdate/GS_CDNManager.h"
#include "net/NW_NetworkManager.h"
#include "net/accounts/LC_SdkManager.h"
#include "render/audio/AD_AudioChannel.h"
#include "render/audio/AD_AudioClip.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/LC_UserInfoManager.h"
#include "stores/player/AS_CharBasic.h"
#include "stores/player/AS_UserInfo.h"
#include "ui/core/UI_GlobalParameters.h"
#include "ui/core/UI_Manager.h"
#include "world/data/LC_WorldManager.h"

namespace {

using engine::Preferences;
using engine::Ref;
using engine::Scenes;
using testing::Contains;

struct GameStart : InstalledGame {
  void Start() {
    PackageScreenScripts();
    ASSERT_TRUE(Scenes::Load("GameApp"));
    Frame();
    game = GameMain::Instance();
    ASSERT_TRUE(game);
  }
  void StartWhole() {
    for (const char* name : neededBundles) Package(name);
    Start();
    ASSERT_TRUE(Await([&] { return game->InitFinish(); }));
    Frame();
  }
  // One of them.
  static std::string LeaveFilesOfOlderPackage() {
    const std::string settings = GS_BuildConfigManager::pro_PersistBuildConfigPath();
    const std::string update = GS_CDNManager::pro_HotUpdateBundlePersistPath();
    engine::Files::CreateFolder(settings.substr(0, settings.rfind('/')));
    engine::Files::CreateFolder(update);
    GS_BuildConfigManager::WriteBuidConfig(settings, "older", "1.8.3");
    engine::Files::Write(update + "/pt_ui.bd", "");
    return update + "/pt_ui.bd";
  }
  static bool IsOpen(const char* id) { return bool(UI_Manager::Instance()->GetUISystem(id)); }
  static float Progress() { return GS_ProgressController::Instance()->GetMainProgress(); }
  // The bar grows by a fraction of what it lacks, and then stands still.
  void ExpectGrowth(float fraction) {
    progress += (1 - progress) * fraction;
    EXPECT_TRUE(Await([&] { return Progress() > progress - 0.0001f; }));
    Frames(5);
    EXPECT_NEAR(Progress(), progress, 0.0001f);
    EXPECT_FALSE(game->InitFinish());
  }

  void TearDown() override {
    if (HasFailure())
      std::cerr << "launcher state " << int(GS_ProgressController::Instance()->m_eCurrentState) << std::endl;
    if (HasFailure())
      for (const std::string& line : log) std::cerr << line << std::endl;
  }

  Ref<GameMain> game;
  float progress = 0.075f;  // once the content server was asked
};

TEST_F(GameStart, WaitsForEachThingInItsTurn) {
  Start();
  EXPECT_TRUE(game->m_kUISystem_SceneLoader->ActiveSelf());
  EXPECT_EQ(engine::Clock::TargetRate(), 35);
  EXPECT_FALSE(engine::Screen::Current().MaySleep());
  EXPECT_FALSE(game->m_kAS_UserInfo) << "stores come with the launcher";
  EXPECT_EQ(game->GetPlayerId(), 0u);

  progress += (1 - progress) * 0.25f;  // the launcher's second half
  progress += (1 - progress) * 0.25f;  // and its last call
  ExpectGrowth(0.05f);
  EXPECT_EQ(Preferences::Shared().GetText("SaveLuaBundle"), "Done");
  EXPECT_TRUE(game->m_kAS_UserInfo && game->m_kAS_CharBasic);
  EXPECT_TRUE(game->m_kMainCamera->Owner()->ActiveSelf());

  Arrive("pt_shader.bd");
  ExpectGrowth(0.15f);
  EXPECT_THAT(log, Contains("shaderVariantCollection.WarmUp()  error!"));

  Arrive("pt_atlas_common.bd");
  Arrive("worlddata.bd");
  Frames(5);
  EXPECT_NEAR(Progress(), progress, 0.0001f);
  Arrive("citymaze.bd");
  ExpectGrowth(0.2f);

  Arrive("lua/lua.lab");
  Arrive("lua/lua_ui.lab");
  Arrive("pt_ui.bd");
  Frames(5);
  EXPECT_NEAR(Progress(), progress, 0.0001f);
  EXPECT_EQ(game->m_kStateMachine_GameAPP->CurrentStateType(), SM_Define::StateType_GameApp_Launch);
  Arrive("pt_audio.bd");
  EXPECT_TRUE(Await([&] { return game->InitFinish(); }));
  EXPECT_EQ(Progress(), 1);
  const auto music =
      AD_AudioManager::Instance()->GetChannelByType(AD_AudioManager::AudioChannelType::ACT_BGM);
  EXPECT_EQ(music->Clips().at(0)->AudioResName(), "bgm_loding");
  EXPECT_EQ(game->m_kStateMachine_GameAPP->CurrentStateType(), SM_Define::StateType_GameApp_Launch)
      << "the machine stands still until everything has started";
  Frame();
  EXPECT_EQ(game->m_kStateMachine_GameAPP->CurrentStateType(), SM_Define::StateType_GameApp_Login);
  EXPECT_EQ(Preferences(folder / "data/preferences.json").GetText("CG_PLAYED"), "yes")
      << "kept before the film";
}

TEST_F(GameStart, StartsAnewAfterAFullUnload) {
  for (const char* name : neededBundles) Package(name);
  Start();
  const Ref<LC_SdkManager> kept = LC_SdkManager::Instance();
  size_t objects = 0;
  for (int i = 0; i < 10; ++i) {
    ASSERT_TRUE(Await([&] { return game->InitFinish(); })) << i;
    LC_WorldManager::Instance()->SetSelectServer(7);
    LC_SingleChatController::Instance()->m_kTranslateDataMap[{1, 2}] = "Hello";
    const auto parameter = std::make_shared<int>();
    UI_GlobalParameters::SetGlobalParameter("hero", engine::Record{parameter, nullptr});
    const Ref<LC_UserInfoManager> others = LC_UserInfoManager::Instance();
    const Ref<AS_UserInfo> player = game->m_kAS_UserInfo;
    const Ref<UT_CoroutineManager> runner = UT_CoroutineManager::Instance();
    LC_LuaManager::Instance()->LuaState()->RunText("GameMain.UnloadAll()", "test");
    runner->StartCast(GameMain::UnloadAll());  // ignored
    ASSERT_TRUE(Await([&] { return !game && GameMain::Instance(); })) << i;
    game = GameMain::Instance();
    EXPECT_FALSE(game->InitFinish());
    EXPECT_FALSE(player);
    EXPECT_FALSE(others);
    EXPECT_NE(LC_WorldManager::Instance()->GetSelectServerID(), 7);
    EXPECT_THAT(LC_SingleChatController::Instance()->m_kTranslateDataMap, testing::IsEmpty());
    EXPECT_EQ(parameter.use_count(), 1);
    EXPECT_TRUE(kept);
    if (i == 0) objects = Scenes::FindAll<engine::Transform>().size();
    EXPECT_EQ(Scenes::FindAll<engine::Transform>().size(), objects);
    EXPECT_EQ(Scenes::FindAll<GameMain>().size(), 1u);
    EXPECT_EQ(Scenes::FindAll<AssetBundleManager>().size(), 1u);
    EXPECT_EQ(Scenes::FindAll<UT_CoroutineManager>().size(), 1u);
  }
}

TEST_F(GameStart, CopiesAgainWhatCouldNotBeCopied) {
  const std::string tables = folder / "package/GameData/GameLogicData.db3";
  engine::Files::Move(tables, tables + ".away");
  Start();
  ASSERT_TRUE(Await([&] { return Progress() > 0.46f; }));
  EXPECT_EQ(Preferences::Shared().GetText("SaveLuaBundle"), "");
}

TEST_F(GameStart, DeletesWhatAnOlderPackageHasLeft) {
  const std::string left = LeaveFilesOfOlderPackage();
  Start();
  ASSERT_TRUE(Await([&] { return Progress() > 0.07f; }));
  EXPECT_FALSE(engine::Files::Exists(left));
}

TEST_F(GameStart, TakesNoUnreadablePackageForANewOne) {
  const std::string left = LeaveFilesOfOlderPackage();
  engine::Files::Delete(folder / "package/BuildConfig.txt");
  Start();
  ASSERT_TRUE(Await([&] { return Progress() > 0.07f; }));
  EXPECT_TRUE(engine::Files::Exists(left));
}

TEST_F(GameStart, CopiesWhatIsMissingThoughItWasNotedAsDone) {
  Preferences::Shared().SetText("SaveLuaBundle", "Done");
  StartWhole();
}

TEST_F(GameStart, KeepsMarkedEquipmentWhenThePlayerQuitsEarly) {
  Preferences::Shared().SetText("EquipFavorites", "5|7|");
  Start();
  app.Quitting.Raise();
  EXPECT_EQ(Preferences::Shared().GetText("EquipFavorites"), "5|7|");
}

TEST_F(GameStart, GoesOnOnceThePlayerHasAgreed) {
  server.On("/initialization.txt", {"RemoteVersion=1.8.3\nForeUpdateVersion=9.0.0"});
  Start();
  GS_ProgressController& launcher = *GS_ProgressController::Instance();
  using State = GS_ProgressController::LauncherState;
  ASSERT_TRUE(Await([&] { return launcher.m_eCurrentState == State::LS_NEED_FORCE_UPDATE; }));
  Frames(10);
  EXPECT_LT(Progress(), 0.1f);
  launcher.m_eCurrentState = State::LS_CDN_FINISHED;
  EXPECT_TRUE(Await([&] { return Progress() > 0.46f; }));
}

TEST_F(GameStart, AsksForChangesEveryTwoSeconds) {
  StartWhole();
  NW_NetworkManager& network = *NW_NetworkManager::Instance();
  network.SetGameServerUrl(server.Address().substr(strlen("http://")));
  network.m_eContentState = NetState::NS_Normal;
  Frames(60);
  EXPECT_EQ(server.Requests("/getdirtydata").size(), 0u) << "nobody has signed in";

  network.SetSessionKey("key");
  Frame();
  const auto requests = server.WaitForRequests(1, "/getdirtydata");
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].Field("uid"), "0");
  EXPECT_EQ(requests[0].Field("versionid"), "0");
  game->ResetLastAutoUpdateTime();
  Frames(39);
  EXPECT_EQ(server.Requests("/getdirtydata").size(), 1u);
  Frames(4);
  EXPECT_EQ(server.WaitForRequests(2, "/getdirtydata").size(), 2u);
  for (int i = 0; i < 90; ++i) {  // other answers come all the time
    game->ResetLastAutoUpdateTime();
    Frame();
  }
  EXPECT_EQ(server.Requests("/getdirtydata").size(), 2u) << "they bring the changes, too";
}

TEST_F(GameStart, ShowsOnePopupAfterTheOther) {
  StartWhole();
  constexpr const char *first = "UI_SYSTEM_COMMON_TIPS_CSHARPE", *second = "UI_SYSTEM_TIPS_ANIMATION";
  UT_EnterGamePostMessage& popups = *UT_EnterGamePostMessage::Instance();
  popups.ReUse();
  popups.DeQueue();
  EXPECT_EQ(popups.pro_CurQueueIndex(), -1);
  for (const char* id : {first, second, first}) popups.EnQueue(id);
  popups.DeQueue();
  Frames(3);
  EXPECT_TRUE(IsOpen(first));
  EXPECT_FALSE(IsOpen(second));
  UI_Manager::Instance()->UnLoadUISystem(first);
  Frame();
  EXPECT_TRUE(IsOpen(second));
  UI_Manager::Instance()->UnLoadUISystem(second);
  Frame();
  EXPECT_EQ(popups.pro_CurQueueIndex(), -1);
}

TEST_F(GameStart, ClosesAVideoThatCannotBePlayed) {
  StartWhole();
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_VIDEO_PLAYER");
  ASSERT_TRUE(IsOpen("UI_SYSTEM_VIDEO_PLAYER"));
  EXPECT_TRUE(Await([] { return !IsOpen("UI_SYSTEM_VIDEO_PLAYER"); }));
  Frame();
  EXPECT_EQ(game->m_kStateMachine_GameAPP->CurrentStateType(), SM_Define::StateType_GameApp_InGameCutScene);
  EXPECT_EQ(Preferences::Shared().GetInt("FirstEnterGamePlayCutScene"), 1);
}

TEST_F(GameStart, OfAPreviewStartsNothing) {
  engine::SceneObject::New("GameAPP").Add<GameMain>().IsForUIView = true;
  Frame();
  EXPECT_TRUE(GameMain::Instance()->InitFinish());
  EXPECT_FALSE(GameMain::Instance()->m_kAS_UserInfo);
}

}  // namespace
