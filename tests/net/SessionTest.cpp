#include <latch>

#include "app/scenes/UT_CoroutineManager.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "net/GameServerFixture.h"
#include "stores/player/AS_UserInfo.h"
#include "support/SandboxBundles.h"
#include "ui/ScreenStage.h"
#include "ui/core/UI_System_CommonTips.h"
#include "ui/core/UI_TipManager.h"

namespace {

using namespace std::string_literals;
using engine::SceneObject;
using testing::IsEmpty;

struct SessionTest : GameServerFixture {
  SessionTest() {
    server.On("/old", {.body = Plain({{"errno", "\0\0\0\2"s}})});
    server.On("/kicked", {.body = Plain({{"errno", "\0\0\0\3"s}})});
    server.On("/other", {.body = Plain({{"errno", "\0\0\0\x09"s}})});
  }
};

struct Scenery : engine::SceneSource {
  Scenery() { engine::Scenes::SetSource(this); }
  ~Scenery() override { engine::Scenes::SetSource(nullptr); }
  bool Has(const std::string& name) override {
    wanted.push_back(name);
    return false;
  }
  void Build(const std::string&) override {}
  std::vector<std::string> wanted;
};

TEST_F(SessionTest, StartsTheGameAnewWhenTheSessionGrewOld) {
  const Scenery scenery;
  SceneObject::New("tasks").Add<UT_CoroutineManager>();
  Ask("other");
  EXPECT_EQ(network.m_eContentState, NetState::NS_Normal);
  Ask("old");
  EXPECT_EQ(network.m_eContentState, NetState::NS_KeyTimeOut);
  EXPECT_THAT(scenery.wanted, testing::SizeIs(1));
}

TEST_F(SessionTest, QuitsWhenSomebodyElseSignedIn) {
  const engine::Screen screen(engine::Screen::Kind::OffScreen, 540, 960);
  const engine::Input input;
  const engine::Ui ui;
  const ScreenStage stage;
  OpenSandboxBundles({"uicommonatlas.bd", "pt_ui.bd", "lua/lua_ui.lab"});
  stage.manager.Init();
  SceneObject::New("tips").Add<UI_TipManager>().ShowCommonTips("Do you want this?", {}, {});

  network.SendMessageToGameServer("kicked", {});
  network.SendMessageToGameServer("old", {});
  ASSERT_TRUE(StepUntil([&] { return network.m_eContentState == NetState::NS_KickedOut; }));
  network.SendMessageToGameServer("other", {});
  ASSERT_TRUE(StepUntil([&] { return engine::Scenes::FindFirst<UI_System_CommonTips>(); }));
  EXPECT_TRUE(StepUntil([&] { return network.m_kInterfaceLatency.Has(server.Address("/old")); }));
  app.Step(0);
  EXPECT_EQ(network.m_eContentState, NetState::NS_KickedOut) << "the end of the session is told once";
  EXPECT_THAT(server.Requests("/other"), IsEmpty());

  stage.manager.UnLoadTopUI();  // as the back key does
  app.Step(0);
  ASSERT_TRUE(stage.manager.IsUIOpened("UI_SYSTEM_COMMON_TIPS_CSHARPE")) << "the game can't go on";
  EXPECT_FALSE(app.WantsToQuit());
  engine::Scenes::FindFirst<UI_System_CommonTips>()->OnButtonYes();
  EXPECT_TRUE(app.WantsToQuit());
}

TEST_F(SessionTest, ForgetsTheAnswersOfTheSessionBefore) {
  const auto restarted = std::make_shared<std::latch>(1);  // the server's thread may need it for longer
  server.On("/slow", [restarted](const LoopbackServer::Request&) {
    restarted->wait();
    return LoopbackServer::Answer{.body = Plain({{"text", "old"}}, 5)};
  });
  server.On("/new", {.body = Plain({{"text", "new"}})});
  int handled = 0;
  network.SendMessageToGameServerWithCallback("slow", [&](NW_Task*) { return ++handled > 0; }, {});
  app.Step(0);
  server.WaitForRequests(1);

  engine::Destroy(&object);
  app.Step(0);
  SceneObject& next = SceneObject::New("network");
  auto& now = next.Add<NW_NetworkManager>();
  next.Add<NW_HandlerManager>().Init();
  now.Init();
  now.m_eContentState = NetState::NS_Normal;
  restarted->count_down();
  std::string text;
  now.SendMessageToGameServerWithCallback("new",
                                          [&](NW_Task* task) {
                                            text = task->m_kResponseData->GetString("text");
                                            return true;
                                          },
                                          {});
  ASSERT_TRUE(StepUntil([&] { return !text.empty(); }));
  EXPECT_EQ(text, "new");
  EXPECT_EQ(handled, 0);
  EXPECT_EQ(now.MessageId(), 0u);
}

}  // namespace
