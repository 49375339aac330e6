#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// The client's log. Errors and warnings go to the engine's log, and all that the engine's log receives goes
// to the file "ClientLog.log". Any thread may use it.
class GS_GameLog {
 public:
  // Where a message may appear; players' devices show S_ALL_OPEN and S_ONLY_DEVICE.
  enum STATE : int32_t { S_ALL_OPEN = 0, S_ONLY_EDITOR = 1, S_ONLY_DEVICE = 2, S_ALL_CLOSE = 3 };
  enum class StopWatchCustomType : int32_t { None = 0, Begin = 1, Stop = 2, StopAndBegin = 3 };

  static void LogError(std::string_view kLog, STATE eState = S_ALL_OPEN);
  static void LogWarning(std::string_view kLog, STATE eState = S_ALL_OPEN);
  static void LogSys(std::string_view kLog);

  // Starts to write the log file; a repeated text is written only once.
  static void RegisterLogHandler();
  // The next message opens the file again.
  static void CloseLogStream();
  static std::string ClientLogPath();
  // A file that has grown so long is started again.
  static constexpr uint64_t MAX_LOG_SIZE = 20 << 20;

  // These write nothing: they are notes and times for developers, which this build leaves out. A note that
  // somebody shall read goes to engine::Log::Info.
  static void Init() {}
  template <class T>
  static void Log(const T&, STATE = S_ALL_OPEN) {}
  template <class... A>
  static void LogFormat(std::string_view, const A&...) {}
  static void TimeDebug(std::string_view, StopWatchCustomType) {}
  template <class... A>
  static void TimeDebugFormat(const A&...) {}
};
