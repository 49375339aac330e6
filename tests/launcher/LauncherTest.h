#pragma once

#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "support/TemporaryFolder.h"
#include "support/WaitUntil.h"

// A new installation whose packaged files the test writes, and the lines that its thread logged.
class LauncherTest : public testing::Test {
 protected:
  LauncherTest() {
    engine::Log::SetTerminal(false);
    *GS_BuildConfigManager::Instance() = {};
    *GS_ClientConfigManager::Instance() = {};
  }
  ~LauncherTest() override { engine::Log::SetTerminal(true); }

  void Install(std::string_view name, std::string_view text) {
    engine::Files::Write(folder / "package/" + std::string(name), text);
  }
  void Configure(std::string_view text) {
    Install("ClientConfig.txt", text);
    Run(GS_ClientConfigManager::Instance()->ReadPackageClientConfig());
  }
  // Steps frames until the task has ended.
  void Run(engine::Task task) {
    const engine::TaskHandle handle = engine::Tasks::Start(&host, std::move(task));
    EXPECT_TRUE(StepUntil([&] { return !handle.IsRunning(); }));
  }
  // No game time passes meanwhile.
  template <class Condition>
  bool StepUntil(const Condition& condition) {
    return WaitUntil([&] {
      app.Step(0);
      return condition();
    });
  }

  TemporaryInstallation folder;
  engine::App app;
  engine::SceneObject& host = engine::SceneObject::New("host");
  std::vector<std::string> lines;

 private:
  const std::thread::id thread_ = std::this_thread::get_id();
  const std::shared_ptr<void> subscription_ =
      engine::Log::Subscribe(engine::Log::Delivery::AtOnce, [this](const engine::Log::Entry& entry) {
        if (std::this_thread::get_id() == thread_) lines.push_back(entry.text);
      });
};
