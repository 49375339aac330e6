// The whole way that a player goes: from a fresh installation to the main screen, and once more the next day.
#include <gmock/gmock.h>

#include <filesystem>
#include <mutex>

#include "app/GameMain.h"
#include "app/lua/LC_LuaManager.h"
#include "engine/assets/Content.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/App.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Button.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "launcher/hotupdate/LauncherPopups.h"
#include "net/NW_NetworkManager.h"
#include "net/login/UISystem_UserAgreenment.h"
#include "program/Setup.h"
#include "protocol/Chat.h"
#include "server/SandboxServer.h"
#include "stores/economy/AS_Resource.h"
#include "stores/player/AS_UserInfo.h"
#include "support/TemporaryFolder.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/screens/ExProgressBar.h"
#include "ui/screens/UI_Component_HeadItem.h"
#include "util/LC_Helper.h"

namespace {

using engine::Ref;
using engine::SceneObject;
using engine::Scenes;
using testing::Contains;
using testing::IsSupersetOf;

// The running program, without a window.
struct Client {
  Client() {
    GS_BuildConfigManager::Instance()->m_kPackageBuildConfig = {};
    GS_BuildConfigManager::Instance()->m_kPersistBuildConfig = {};
    EXPECT_TRUE(Scenes::Load("GameApp"));
  }
  ~Client() {
    LC_LuaManager::OnQuit();
    engine::Log::SetTerminal(true);
  }

  // Steps frames until it holds.
  template <class Condition>
  bool Await(const Condition& condition) {
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    while (std::chrono::steady_clock::now() < limit) {
      app.Step(0.03f);
      if (condition()) return true;
    }
    return false;
  }
  template <class T>
  Ref<T> AwaitShown() {
    Ref<T> found;
    Await([&] {
      found = Scenes::FindFirst<T>();
      return found && found->Owner()->ActiveInHierarchy();
    });
    return found;
  }
  Ref<SceneObject> AwaitScreen(const std::string& id) {
    Await([&] {
      const Ref<UI_Manager> screens = UI_Manager::Instance();
      return screens && screens->IsUIOpened(id) && screens->GetUISystem(id);
    });
    return UI_Manager::Instance()->GetUISystem(id);
  }

  engine::Content content;
  engine::App app;
  engine::Screen screen{engine::Screen::Kind::OffScreen, 1136, 640};
  const engine::Input input;
  const engine::Ui ui;
};

struct Road : testing::Test {
  Road() {
    namespace fs = std::filesystem;
    server.Start();
    // The sandbox's package, with the address of this server.
    for (const fs::directory_entry& entry : fs::directory_iterator(SANDBOX_PACKAGE))
      if (entry.path().filename() != "ClientConfig.txt")
        fs::create_symlink(entry.path(), folder / "package/" + entry.path().filename().string());
    const std::string settings = engine::Files::Read(SANDBOX_PACKAGE "/ClientConfig.txt");
    engine::Files::Write(folder / "package/ClientConfig.txt",
                         engine::ReplaceAll(settings, "8360", engine::ToText(server.Port())));
    engine::Preferences::Shared().DeleteAll();
    RegisterEverything();
  }

  std::vector<std::string> Heard() {
    const std::lock_guard lock(mutex);
    return std::exchange(heard, {});
  }

  std::mutex mutex;
  std::vector<std::string> heard;  // paths
  const TemporaryFolder kept;
  SandboxServer server{{.content = SANDBOX_UPDATE,
                        .accounts = kept / "accounts",
                        .heard = [this](const std::string& path, const auto&) {
                          const std::lock_guard lock(mutex);
                          heard.push_back(path);
                        }}};
  TemporaryInstallation folder;
};

std::string TextAt(const SceneObject& root, const std::string& path) {
  return root.GetTransform().Child(path)->Get<engine::Text>()->Content();
}
void Click(const SceneObject& root, const std::string& path) {
  root.GetTransform().Child(path)->Get<engine::Button>()->Click();
}

bool IsShown(const std::string& words) {
  return std::ranges::any_of(Scenes::FindAll<engine::Text>(), [&](const Ref<engine::Text>& text) {
    return text->Owner()->ActiveInHierarchy() && text->Content() == words;
  });
}

TEST_F(Road, LeadsIntoTheCityTwice) {
  uint64_t player = 0;
  {
    Client client;
    const auto update = client.AwaitShown<UI_HotUpdatePopup>();
    ASSERT_TRUE(update);
    update->OnButtonUpdate();
    const auto agreement = client.AwaitShown<UISystem_UserAgreenment>();
    ASSERT_TRUE(agreement);
    agreement->AcceptClick();

    const Ref<SceneObject> screen = client.AwaitScreen("UI_SYSTEM_MAINCITYUI");
    ASSERT_TRUE(screen);
    EXPECT_TRUE(client.Await([] { return !UI_Manager::Instance()->IsUIOpened("UI_SYSTEM_LOGIN"); }));
    EXPECT_NEAR(UI_Helper::GetScreenCoordinates(screen->GetRect()).width, client.screen.Width(), 0.1f);
    const GameMain& game = *GameMain::Instance();
    player = game.GetPlayerId();
    EXPECT_EQ(TextAt(*screen, "Player/Name"), game.GetPlayerName());
    const auto showsMetal = [&] {
      return TextAt(*screen, "Resources/Metal/Amount") ==
             engine::GroupedText(engine::ToText(game.m_kAS_Resource->GetCash(1)));
    };
    EXPECT_TRUE(client.Await(showsMetal));
    EXPECT_EQ(TextAt(*screen, "News/Headline"), "The winter fair has opened. Come and visit!");

    const auto message = std::make_shared<Protocol::ST_GlobalMessage_PB>();
    message->textContent = "Welcome to Varnmark";
    const auto messages = std::make_shared<Protocol::ST_GlobalMessageList_PB>();
    messages->messages = {message};
    UI_TipManager::Instance()->ShowBroadcastTips(messages);
    EXPECT_TRUE(client.Await([] { return IsShown("Welcome to Varnmark"); }));

    Click(*screen, "Dock/Bag");
    const Ref<SceneObject> bag = client.AwaitScreen("UI_SYSTEM_BACKPACK");
    ASSERT_TRUE(bag);
    const Ref<ExProgressBar> amount = Scenes::FindFirst<ExProgressBar>();
    ASSERT_TRUE(amount);
    amount->SetCurValue(2);
    UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_COMMANDER");
    const Ref<SceneObject> page = client.AwaitScreen("UI_SYSTEM_COMMANDER");
    ASSERT_TRUE(page);
    page->GetTransform().Child("Panel/NameField")->Get<engine::InputField>()->SetContent("Ada");
    Click(*page, "Panel/Rename");
    EXPECT_TRUE(client.Await([&] { return TextAt(*screen, "Player/Name") == "Ada"; }));
    EXPECT_EQ(amount->GetCurValue(), 2) << "other news leave what was chosen";
    UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_COMMANDER");

    const uint64_t metal = game.m_kAS_Resource->GetCash(1);
    Click(*bag, "Panel/Detail/Use");
    EXPECT_TRUE(client.Await([&] { return game.m_kAS_Resource->GetCash(1) >= metal + 2000; }));
    EXPECT_FALSE(showsMetal()) << "it is still on its way";
    EXPECT_TRUE(client.Await(showsMetal));
    EXPECT_TRUE(client.Await([&] {
      const std::lock_guard lock(mutex);
      return !heard.empty() && heard.back() == "/getdirtydata";
    }));
    UI_Manager::Instance()->LoadUISystem("UISYSTEM_CUSTOM_HEAD");
    client.AwaitShown<UI_Component_HeadItem>()->OnClickSelect();  // the one in use: scripts tell about it
    EXPECT_TRUE(client.Await([] { return IsShown("Captain"); }));
    const std::vector<std::string> asked = Heard();
    EXPECT_THAT(asked, IsSupersetOf({"/content/initialization.txt", "/content/1.8.4/list.txt",
                                     "/content/1.8.4/lua/lua_ui_activity_1.8.4.lab", "/quicklogin",
                                     "/getdata", "/useitem", "/getdirtydata"}));
  }

  engine::Preferences::Shared().SetInt(LC_Helper::LANGUAGE, 1);
  Client client;
  const Ref<SceneObject> screen = client.AwaitScreen("UI_SYSTEM_MAINCITYUI");
  ASSERT_TRUE(screen);
  EXPECT_EQ(GameMain::Instance()->GetPlayerId(), player);
  EXPECT_EQ(TextAt(*screen, "News/Headline"), "冬日集市开张了，欢迎光临！");
  EXPECT_TRUE(client.Await([] { return IsShown("背包"); })) << "the bag, from the tables";
  EXPECT_THAT(Heard(), testing::Not(Contains("/content/1.8.4/list.txt"))) << "all is up to date";
}

TEST_F(Road, GoesOnWhenTheServersComeBack) {
  engine::Preferences::Shared().SetInt(LC_Helper::FIRSTLOGIN, 1);
  Client client;
  const auto update = client.AwaitShown<UI_HotUpdatePopup>();
  ASSERT_TRUE(update);
  update->OnButtonUpdate();
  const Ref<SceneObject> screen = client.AwaitScreen("UI_SYSTEM_MAINCITYUI");
  ASSERT_TRUE(screen);
  const uint64_t player = GameMain::Instance()->GetPlayerId();

  server.Stop();
  EXPECT_TRUE(client.Await([] { return !NW_NetworkManager::Instance()->m_bConnected; }));
  EXPECT_TRUE(client.AwaitScreen("UI_SYSTEM_TIPS_ANIMATION")) << "the player is told";
  // They know no session any more, so the game starts anew.
  server.Start();
  EXPECT_TRUE(client.Await([&] { return !screen; }));
  ASSERT_TRUE(client.AwaitScreen("UI_SYSTEM_MAINCITYUI"));
  EXPECT_EQ(GameMain::Instance()->GetPlayerId(), player);
}

TEST_F(Road, LeadsToAllScreensAndBack) {
  engine::Preferences::Shared().SetInt(LC_Helper::FIRSTLOGIN, 1);
  Client client;
  const auto update = client.AwaitShown<UI_HotUpdatePopup>();
  ASSERT_TRUE(update);
  update->OnButtonUpdate();
  const Ref<SceneObject> city = client.AwaitScreen("UI_SYSTEM_MAINCITYUI");
  ASSERT_TRUE(city);
  EXPECT_TRUE(client.Await([] { return !UI_Manager::Instance()->IsUIOpened("UI_SYSTEM_LOGIN"); }));

  std::vector<std::string> troubles;
  const auto subscription =
      engine::Log::Subscribe(engine::Log::Delivery::OnMainThread, [&](const engine::Log::Entry& entry) {
        if (entry.kind != engine::Log::Kind::Message) troubles.emplace_back(entry.text);
      });
  const auto visit = [&](const Ref<SceneObject>& from, const char* path, const char* id) {
    Click(*from, path);
    const Ref<SceneObject> screen = client.AwaitScreen(id);
    EXPECT_TRUE(screen) << id;
    for (int i = 0; i < 10; ++i) client.app.Step(0.1f);
    return screen;
  };
  const auto leave = [&] {
    UI_Manager::Instance()->UnLoadTopUI();
    client.app.Step(0.1f);
  };
  for (const auto& [path, id] : {std::pair{"Player", "UI_SYSTEM_COMMANDER"},
                                 {"Resources/Metal/More", "UI_SYSTEM_QUICK_USE_ITEM"},
                                 {"Dock/Troops", "UI_SYSTEM_UNITS"},
                                 {"Dock/Bag", "UI_SYSTEM_BACKPACK"},
                                 {"Dock/Letters", "UI_SYSTEM_LETTERS"},
                                 {"Dock/Allies", "UI_SYSTEM_LEAGUE_HELP"},
                                 {"Dock/Ranking", "UI_SYSTEM_RANKING"},
                                 {"Dock/World", "UI_SYSTEM_WORLDMAP"},
                                 {"Dock/Settings", "UI_SYSTEM_SETTING"}}) {
    visit(city, path, id);
    leave();
    EXPECT_FALSE(UI_Manager::Instance()->IsUIOpened(id)) << id;
  }
  // Those behind them.
  visit(visit(city, "Player", "UI_SYSTEM_COMMANDER"), "Panel/Change", "UISYSTEM_CUSTOM_HEAD");
  leave();
  leave();
  visit(visit(city, "Dock/Troops", "UI_SYSTEM_UNITS"), "Bottom/Teams/Team1", "UI_SYSTEM_UNIT_CONFIG_INFO");
  leave();
  leave();
  visit(visit(city, "Dock/Settings", "UI_SYSTEM_SETTING"), "Panel/Console", "UI_SYSTEM_DEBUG_CONSOLE");
  EXPECT_THAT(troubles, testing::IsEmpty());
}

}  // namespace
