#pragma once

#include <future>
#include <map>
#include <mutex>

// Holds answers of the sandbox's servers back until their simulated time has come.
class LateAnswers {
 public:
  ~LateAnswers() { SendAll(); }

  // On the server's thread: waits until that millisecond. False if too many wait already.
  bool Hold(int64_t until);
  void SendDue();  // before each frame
  void SendAll() { SendUpTo(INT64_MAX); }

 private:
  void SendUpTo(int64_t time);

  std::mutex mutex_;
  std::multimap<int64_t, std::promise<void>> held_;
};
