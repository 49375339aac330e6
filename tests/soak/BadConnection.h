#pragma once

#include <atomic>
#include <future>
#include <map>
#include <mutex>

#include "server/SandboxServer.h"

// Stands between the sandbox's servers and the client. An answer's fate follows from the seed, its request's
// path and the simulated time, so a run can be repeated.
class BadConnection {
 public:
  // Each includes those before it.
  enum class Trouble { None, Lag, Loss, Damage };

  BadConnection(SandboxServer& server, uint64_t seed);
  ~BadConnection();

  Trouble GetTrouble() const { return trouble_; }
  void SetTrouble(Trouble trouble);  // also sends the answers that lag
  void SendDueAnswers();             // before each frame

  std::atomic<int> answers = 0, delayed = 0, lost = 0, damaged = 0;

 private:
  bool Tamper(const std::string& path, std::string& answer);
  void Hold(int64_t until);
  void SendUpTo(int64_t time);

  SandboxServer& server_;
  const uint64_t seed_;
  std::atomic<Trouble> trouble_ = Trouble::None;
  std::mutex mutex_;
  std::multimap<int64_t, std::promise<void>> held_;  // by the millisecond at which they go on
};
