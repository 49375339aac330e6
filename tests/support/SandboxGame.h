#pragma once

#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <mutex>
#include <source_location>
#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "server/SandboxServer.h"
#include "support/TemporaryFolder.h"

// The whole client, newly installed and off-screen, and the sandbox's servers. Both go by one simulated clock
// that only frames move. The test fails on any error in the client's log that it doesn't expect.
class SandboxGame : public testing::Test {
 public:
  using Where = std::source_location;  // the line of the test that a failure is reported at

  struct Request {
    std::string path;  // such as "/useitem"
    Fields fields;
  };

  static constexpr float frameTime = 0.05f;
  static constexpr int64_t startTime = 1780315200;  // Monday, 1 June 2026, noon UTC

  SandboxGame();
  ~SandboxGame() override;

  // ---- The client. Its files stay from one start to the next.
  engine::Vector2 windowSize{720, 1280};  // of the next start
  void StartClient();
  void QuitClient();
  bool IsClientRunning() const { return client_ != nullptr; }

  // ---- Time. Each frame ends when the servers have answered and all loading threads are done.
  void Step(float seconds = frameTime);  // one frame, without drawing
  void DrawFrame();                      // one frame, with drawing
  // Plays frame after frame.
  void Pass(float seconds);
  // Jumps ahead by minutes or days, then plays until the client has polled the server. Also while the client
  // isn't running.
  void Skip(float seconds);
  // Plays until the condition holds; false if it doesn't within so many simulated seconds.
  [[nodiscard]] bool PlayUntil(const std::function<bool()>& condition, float seconds = 30);

  // ---- The servers
  SandboxServer& Server() { return server_; }
  // Those that came since the last call.
  std::vector<Request> TakeRequests();
  std::vector<std::string> TakeRequestPaths();

  // ---- The log. Errors that contain the text are allowed; at least one must come before the test ends.
  void ExpectError(std::string text, Where where = Where::current());
  // Those that came since the last call. They no longer fail the test.
  std::vector<std::string> TakeErrors();

 private:
  struct Client;
  struct ExpectedError {
    std::string text;
    Where where;
  };

  void Install();
  void CheckLog();

  std::mutex mutex_;  // over the next two, which other threads add to
  std::vector<Request> requests_;
  std::vector<std::string> errors_;
  std::vector<ExpectedError> expectedErrors_;
  std::shared_ptr<void> logSubscription_;
  TemporaryInstallation folder_;
  SandboxServer server_;
  std::unique_ptr<Client> client_;
};
