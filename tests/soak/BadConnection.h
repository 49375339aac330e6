#pragma once

#include <atomic>

#include "server/SandboxServer.h"
#include "support/LateAnswers.h"

// Stands between the sandbox's servers and the client. An answer's fate follows from the seed, its request's
// path and the simulated time, so a run can be repeated.
class BadConnection {
 public:
  // Each includes those before it.
  enum class Trouble { None, Lag, Loss, Damage };

  BadConnection(SandboxServer& server, uint64_t seed);
  ~BadConnection();

  Trouble GetTrouble() const { return trouble_; }
  void SetTrouble(Trouble trouble);                  // also sends the answers that lag
  void SendDueAnswers() { lateAnswers_.SendDue(); }  // before each frame

  std::atomic<int> answers = 0, delayed = 0, lost = 0, damaged = 0;

 private:
  bool Tamper(const std::string& path, std::string& answer);

  SandboxServer& server_;
  const uint64_t seed_;
  std::atomic<Trouble> trouble_ = Trouble::None;
  LateAnswers lateAnswers_;
};
