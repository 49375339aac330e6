#include "support/SandboxGame.h"

#include <filesystem>

#include "app/lua/GameClasses.h"
#include "app/lua/LC_LuaManager.h"
#include "engine/assets/Content.h"
#include "engine/codecs/Text.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/App.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Ui.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "support/BuildPaths.h"

using engine::Log;

// What the program's main function makes.
struct SandboxGame::Client {
  explicit Client(engine::Vector2 size) : screen(engine::Screen::Kind::OffScreen, int(size.x), int(size.y)) {
    screen.SetDrawsFrames(false);
    GS_BuildConfigManager::Instance()->m_kPackageBuildConfig = {};
    GS_BuildConfigManager::Instance()->m_kPersistBuildConfig = {};
    EXPECT_TRUE(engine::Scenes::Load("GameApp"));
  }
  ~Client() {
    LC_LuaManager::OnQuit();
    Log::SetTerminal(true);
  }

  engine::Content content;
  engine::App app;
  engine::Screen screen;
  const engine::Input input;
  const engine::Ui ui;
};

SandboxGame::SandboxGame()
    : server_({.package = BuildPaths::Package(),
               .content = BuildPaths::Update(),
               .accounts = folder_ / "accounts",
               .heard = [this](const std::string& path, const Fields& fields) {
                 const std::lock_guard lock(mutex_);
                 requests_.push_back({path, fields});
               }}) {
  logSubscription_ = Log::Subscribe(Log::Delivery::AtOnce, [this](const Log::Entry& entry) {
    if (entry.kind == Log::Kind::Message || entry.kind == Log::Kind::Warning) return;
    const std::lock_guard lock(mutex_);
    errors_.push_back(entry.stack.empty() ? entry.text : entry.text + "\n" + entry.stack);
  });
  engine::Clock::LetRealTimeFollowFrames(true);
  engine::WallClock::Simulate(startTime * 1000);
  server_.Start();
  Install();
  RegisterGameClasses();
}

SandboxGame::~SandboxGame() {
  QuitClient();
  server_.Stop();
  logSubscription_ = nullptr;
  engine::WallClock::Simulate(std::nullopt);
  engine::Clock::LetRealTimeFollowFrames(false);
  CheckLog();
}

// The sandbox's package, with the port of this test's servers.
void SandboxGame::Install() {
  namespace fs = std::filesystem;
  const fs::path from = BuildPaths::Package(), to = folder_ / "package";
  const std::string settings = "ClientConfig.txt";
  for (const fs::directory_entry& entry : fs::directory_iterator(from))
    if (entry.path().filename() != settings) fs::create_symlink(entry.path(), to / entry.path().filename());
  engine::Files::Write(to / settings, engine::ReplaceAll(engine::Files::Read(from / settings),
                                                         engine::ToText(SandboxServer::usualPort),
                                                         engine::ToText(server_.Port())));
}

// ---------------------------------------------------------------- the client

void SandboxGame::StartClient() {
  QuitClient();
  client_ = std::make_unique<Client>(windowSize);
}

void SandboxGame::QuitClient() {
  client_ = nullptr;
  engine::Preferences::Shared().Save();
}

// ---------------------------------------------------------------- time

void SandboxGame::Step(float seconds) {
  if (client_)
    client_->app.Step(seconds);
  else
    engine::WallClock::Simulate(engine::WallClock::UtcMilliseconds() + std::llround(seconds * 1000.0));
  engine::BackgroundWork::WaitUntilIdle();
}

void SandboxGame::DrawFrame() {
  client_->screen.SetDrawsFrames(true);
  Step();
  client_->screen.SetDrawsFrames(false);
}

void SandboxGame::Pass(float seconds) {
  for (long frames = std::lround(seconds / frameTime); frames > 0; --frames) Step();
}

void SandboxGame::Skip(float seconds) {
  constexpr float catchUp = 1;
  Step(std::max(seconds - catchUp, 0.0f));
  Pass(std::min(seconds, catchUp));
}

bool SandboxGame::PlayUntil(const std::function<bool()>& condition, float seconds) {
  for (long frames = std::lround(seconds / frameTime); !condition(); --frames) {
    if (frames <= 0) return false;
    Step();
  }
  return true;
}

// ---------------------------------------------------------------- the servers

std::vector<SandboxGame::Request> SandboxGame::TakeRequests() {
  const std::lock_guard lock(mutex_);
  return std::exchange(requests_, {});
}

std::vector<std::string> SandboxGame::TakeRequestPaths() {
  std::vector<std::string> paths;
  for (const Request& request : TakeRequests()) paths.push_back(request.path);
  return paths;
}

// ---------------------------------------------------------------- the log

void SandboxGame::ExpectError(std::string text, Where where) {
  expectedErrors_.push_back({std::move(text), where});
}

std::vector<std::string> SandboxGame::TakeErrors() {
  const std::lock_guard lock(mutex_);
  return std::exchange(errors_, {});
}

void SandboxGame::CheckLog() {
  std::map<std::string, int> unexpected;  // and how often each came
  for (const std::string& error : errors_) ++unexpected[error];
  for (const ExpectedError& expected : expectedErrors_) {
    const auto matches = [&](const std::string& error) { return error.find(expected.text) != error.npos; };
    std::erase_if(unexpected, [&](const auto& each) { return matches(each.first); });
    if (std::ranges::none_of(errors_, matches))
      ADD_FAILURE_AT(expected.where.file_name(), int(expected.where.line()))
          << "The client's log lacks the error \"" << expected.text << "\"";
  }
  std::string list;
  for (const auto& [error, count] : unexpected) list += engine::Concat("\n  ", count, " x ", error);
  if (!list.empty()) ADD_FAILURE() << "Errors in the client's log:" << list;
}
