#include <thread>

#include "engine/graphics/Shader.h"
#include "engine/platform/Preferences.h"
#include "net/NW_NetMonitor.h"
#include "ui/SandboxScreens.h"
#include "ui/screens/UISystem_DebugConsole.h"

namespace {

using engine::Log;
using testing::HasSubstr;

struct ConsoleTest : SandboxScreens {
  ConsoleTest() { Log::SetTerminal(false); }
  ~ConsoleTest() override { Log::SetTerminal(true); }

  // Whether the line went to the game server.
  bool Send(const std::string& line) {
    Part<engine::InputField>("Line").SetContent(line);
    const int32_t before = network.GetUnFinishList();
    console.SendGMCode();
    return network.GetUnFinishList() > before;
  }

  UISystem_DebugConsole& console = Open<UISystem_DebugConsole>("UI_SYSTEM_DEBUG_CONSOLE");
};

TEST_F(ConsoleTest, SendsWhatTheClientDoesNotKeepToItself) {
  const struct {
    const char* line;
    bool isSent;
    const char* answer = "";
  } cases[]{
      {"", false},
      {"addgold 5", true},
      {"ECS 1", true},
      {"clearchat", false},
      {"setgameserver 10.0.0.7:8080", false},
      {"setgameserver 10.0.0.7", false},
      {"ui", false},
      {"cs", false},
      {"changeuser", false, "参数数量不足\n"},
      {"changeuser ", false, "参数错误\n"},
      {"username", false, "你还是填一个username啊\n"},
      {"setnet", false, "参数数量不足\n"},
      {"setnet 99", false},
      {"dostring", true},
      {"lod high", false},
      {"lod", true},
      {"setviewport 0 0 1 x", false},
      {"setviewport 0 0 1", true},
  };
  for (const auto& each : cases) {
    console.ClearConsole();
    EXPECT_EQ(Send(each.line), each.isSent) << each.line;
    EXPECT_EQ(TextOf("LogText"), each.answer) << each.line;
  }
  EXPECT_EQ(UISystem_DebugConsole::CHANGED_USERID_DEBUG, "");
}

TEST_F(ConsoleTest, ActsOnCommands) {
  server.On("/gm", {.body = Plain({})});
  Part<engine::InputField>("Line").Focus();
  input.Type("addgold 5");
  input.PressKey(engine::Key::Enter);  // within the same frame
  Steps(2);
  EXPECT_EQ(server.WaitForRequests(1, "/gm").at(0).Field("cmd"), "addgold 5");

  const int detail = engine::Shader::DetailLimit();
  Send("lod 250");
  EXPECT_EQ(engine::Shader::DetailLimit(), 250);
  engine::Shader::SetDetailLimit(detail);

  engine::SceneObject& house = engine::SceneObject::New("house");
  Send("open house");
  Send("close house");
  EXPECT_FALSE(house.ActiveSelf());
  Send("open house");
  EXPECT_TRUE(house.ActiveSelf());

  Run("enum_UIType = nil");
  Send("DoString ui/ui_define");
  EXPECT_EQ(Run("return type(enum_UIType)").Text(), "table");
  engine::Preferences::Shared().SetInt("music", 1);
  Send("dcs");
  EXPECT_FALSE(engine::Preferences::Shared().Has("music"));
  Send("ui UI_SYSTEM_SETTING");
  EXPECT_TRUE(screens.IsUIOpened("UI_SYSTEM_SETTING"));
  screens.UnLoadUISystem("UI_SYSTEM_SETTING");
  Steps(1);
  Tap("Close");
  EXPECT_FALSE(screens.IsUIOpened("UI_SYSTEM_DEBUG_CONSOLE"));
}

TEST_F(ConsoleTest, ShowsTheTraffic) {
  Send("net");
  console.ClearConsole();
  NW_NetMonitor& monitor = *NW_NetMonitor::Instance();
  Send("net size");
  for (const char* address : {"/a", "/a", "/b"})
    monitor.RecordMsg_Download(address, address[1] == 'a' ? 10 : 50, 3);
  Send("net");
  EXPECT_EQ(TextOf("LogText"),
            "/b: 1, 50 bytes, 3 ms\n/a: 2, 20 bytes, 3 ms\nall: 3, 70 bytes; in a second up to 0, 0 bytes\n");
}

TEST_F(ConsoleTest, ShowsTheLog) {
  std::thread([] { Log::Write(Log::Kind::Error, "no castle", "in Build"); }).join();
  EXPECT_EQ(TextOf("LogText"), "") << "texts change on the main thread only";
  Log::Write(Log::Kind::Warning, "slow", "in Build");
  Steps(1);
  EXPECT_EQ(TextOf("LogText"), "<color=red>no castle\nin Build</color>\n<color=yellow>slow</color>\n");

  for (const size_t length : {16249, 16250}) {
    console.ClearConsole();
    Log::Info(std::string(length - 22, 'a'));  // the rest is its colour
    Steps(1);
    EXPECT_EQ(TextOf("LogText").size(), length < 16250 ? length : 0);
    EXPECT_EQ(Find("LogContent")->GetRect()->Size().y > 940, length < 16250);
  }
}

TEST_F(ConsoleTest, ShowsTheTimelinesThatRun) {
  using Console = UISystem_DebugConsole;
  const auto color = [&] { return Part<engine::Text>("TimelineText").GetColor(); };
  Console::AddTimeLine("open", 30);
  Console::AddTimeLine("open", 40);
  Steps(1);
  EXPECT_EQ(TextOf("TimelineText"), "时间轴总数:40\nopen消耗40:引用计数2\n");
  const engine::Color green = color();
  Console::AddTimeLine("close", 1);
  Steps(1);
  const engine::Color yellow = color();
  Console::AddTimeLine("close", 20);
  Steps(1);
  EXPECT_TRUE(green != yellow && yellow != color() && green != color());
  Console::RemoveTimeLine("close", 0);
  Console::RemoveTimeLine("open", 0);
  Steps(1);
  EXPECT_THAT(TextOf("TimelineText"), HasSubstr("open消耗40:引用计数1\n"));
  Console::RemoveTimeLine("close", 0);
  Console::RemoveTimeLine("open", 0);
  Steps(1);
  EXPECT_EQ(TextOf("TimelineText"), "时间轴总数:0\n");
}

TEST_F(ConsoleTest, CollectsErrorsInTheSmallConsole) {
  screens.LoadUISystem("UISystem_MiniConsole");
  Steps(1);
  Log::Warning("slow");
  Steps(1);
  EXPECT_EQ(TextOf("Errors"), "");
  Log::Write(Log::Kind::Error, "no castle", "in Build");
  Steps(1);
  EXPECT_EQ(TextOf("Errors"), "<color=red>no castle\nin Build</color>\n");
  screens.UnLoadUISystem("UI_SYSTEM_DEBUG_CONSOLE");
  Steps(1);
  Tap("Clear");
  EXPECT_EQ(TextOf("Errors"), "");
  EXPECT_FALSE(Find("Clear"));
}

}  // namespace
