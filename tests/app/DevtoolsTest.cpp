#include <gmock/gmock.h>

#include "app/GameMain.h"
#include "app/devtools/Classes.h"
#include "app/devtools/ExceptionFilter.h"
#include "app/devtools/FullScreenOption.h"
#include "app/devtools/GameDebug.h"
#include "app/devtools/ProfilerFactory.h"
#include "app/devtools/UT_HUDFPS.h"
#include "engine/core/ClassInfo.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Ui.h"
#include "engine/ui/text/Text.h"
#include "net/NW_NetworkManager.h"

namespace {

using engine::Log;
using engine::SceneObject;
using testing::ElementsAre;
using testing::HasSubstr;

// Real time goes by.
void Work() {
  const engine::Stopwatch watch;
  while (watch.Milliseconds() < 2) continue;
}

TEST(Profiler, ChargesEachSpanOnce) {
  EXPECT_FALSE(ProfilerFactory::GetAndStartProfiler("off"));
  ProfilerFactory::DoNotProfile = false;
  StopwatchProfiler& outer = *ProfilerFactory::GetAndStartProfiler("outer");
  StopwatchProfiler& inner = *ProfilerFactory::GetAndStartProfiler("inner");
  inner.Start();
  Work();
  inner.Stop();
  inner.Stop();
  outer.Stop();
  EXPECT_EQ(inner.NumberOfCalls(), 2);
  EXPECT_EQ(inner.ElapsedMilliseconds(), inner.ElapsedMillisecondsSelf());
  EXPECT_GE(inner.ElapsedMilliseconds(), 1);
  EXPECT_NEAR(outer.ElapsedMillisecondsSelf(), outer.ElapsedMilliseconds() - inner.ElapsedMilliseconds(),
              1e-6);

  std::vector<std::string> lines;
  const auto subscription =
      Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) { lines.push_back(entry.text); });
  ProfilerFactory::DumpProfilerInfo(0, true);
  EXPECT_THAT(lines, ElementsAre(HasSubstr("Profiler inner - Total: "), HasSubstr("Profiler outer - Total: "),
                                 HasSubstr("Full stopwatch measured(ms): ")));
  EXPECT_THAT(lines[0], HasSubstr("Number of calls - 2"));
  EXPECT_EQ(inner.NumberOfCalls(), 0);
  ProfilerFactory::DoNotProfile = true;
}

TEST(FrameCounter, ShowsTheRateToDevelopers) {
  engine::RegisterSceneClasses();
  engine::RegisterUiClasses();
  RegisterDevtoolsClasses();
  engine::App app;
  SceneObject& game = SceneObject::New("GameAPP");
  game.Add<GameMain>().IsForUIView = true;
  game.Add<NW_NetworkManager>();
  SceneObject& panel = SceneObject::NewRect("panel");
  auto& rate = SceneObject::NewRect("rate", &panel.GetTransform()).Add<engine::Text>();
  auto& client = SceneObject::NewRect("client", &panel.GetTransform()).Add<engine::Text>();
  const auto add = [&] {
    SceneObject& counter = SceneObject::New("counter");
    counter.SetActive(false);
    auto& hud = counter.Add<UT_HUDFPS>();
    const engine::ClassInfo& type = *engine::ClassInfo::Find("UT_HUDFPS");
    engine::Object* self = &hud;
    type.FindField("m_kDebugNode")->write(self, &panel);
    type.FindField("m_kFPSLabel")->write(self, &rate);
    type.FindField("m_kClientInfo")->write(self, &client);
    counter.SetActive(true);
  };
  add();
  app.Step(0.02f);
  EXPECT_FALSE(panel.ActiveSelf());

  GameMain::Instance()->IsGMConsole = true;
  add();
  for (int i = 0; i < 5; ++i) app.Step(0.125f);
  EXPECT_TRUE(panel.ActiveSelf());
  EXPECT_THAT(client.Content(), HasSubstr(" Build:48"));
  EXPECT_EQ(rate.Content(), "8 FPS");
  EXPECT_EQ(rate.GetColor(), (engine::Color{1, 0, 0, 1}));
}

TEST(ScreenLog, ShowsTheNewestLineFirst) {
  engine::RegisterSceneClasses();
  engine::RegisterUiClasses();
  RegisterDevtoolsClasses();
  engine::App app;
  SceneObject& object = SceneObject::NewRect("log");
  auto& text = object.Add<engine::Text>();
  auto& log = object.Add<GameDebug>();
  engine::Object* self = &log;
  Log::SetTerminal(false);
  const engine::ClassInfo& type = *engine::ClassInfo::Find("GameDebug");
  type.FindField("te")->write(self, &text);
  Log::Info("hidden");
  app.Step(0.1f);
  type.FindField("showLog")->write(self, true);
  Log::Info("one");
  Log::Info("two");
  app.Step(0.1f);
  EXPECT_EQ(text.Content(), "two\none\nlog：");
  Log::Info(std::string(3000, 'x'));
  app.Step(0.1f);
  EXPECT_EQ(text.Content(), std::string(2048, 'x'));
  Log::SetTerminal(true);
}

TEST(ExceptionFilter, NeedsItsLibrary) {
  EXPECT_THROW(ExceptionFilter::SetUpUnhandledExceptionFilter(), std::runtime_error);
}

TEST(FullScreen, GoesByF5) {
  engine::App app;
  engine::Screen screen(engine::Screen::Kind::None, 1280, 720);
  engine::Input input;
  SceneObject::New("option").Add<FullScreenOption>();
  constexpr engine::Key f5{int32_t(engine::Key::F1) + 4};
  for (const bool isFull : {true, false}) {
    input.PressKey(f5);
    app.Step(0.1f);
    EXPECT_EQ(screen.IsFullScreen(), isFull);
    input.ReleaseKey(f5);
    app.Step(0.1f);
  }
}

}  // namespace
