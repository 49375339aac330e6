/*
 * Forwards errors and warnings to the engine's log unless their state hides them, and copies what
 * that log receives into one text file. RegisterLogHandler subscribes Handle, which passes each
 * entry to a single LogFile guarded by a mutex. The file is opened by the first entry that needs
 * it and stays open until it is closed, has grown too long or a write fails.
 */
#include "app/log/GS_GameLog.h"

#include <cerrno>
#include <cstdio>
#include <memory>
#include <mutex>
#include <system_error>
#include <unordered_set>

#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Singletons.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"

using engine::Files;
using engine::Log;

namespace {

struct CloseFile {
  void operator()(FILE* file) const { std::fclose(file); }
};

class LogFile {
 public:
  void Write(const Log::Entry& entry) {
    const std::lock_guard guard(lock_);
    try {
      Append(entry);
    } catch (...) {
      // A stream that failed is dropped, so that the next entry opens the file afresh.
      writer_ = nullptr;
      throw;
    }
  }
  void Close() {
    const std::lock_guard guard(lock_);
    writer_ = nullptr;
  }

 private:
  void Append(const Log::Entry& entry) {
    const std::string path = GS_GameLog::ClientLogPath();
    // The size is checked before an entry is added, so the file may pass the limit of 20,971,520
    // bytes by one entry. The stream is closed before the file is deleted, and the known texts are
    // forgotten so that they can appear in the new file.
    if (Files::Exists(path) && Files::Length(path) >= GS_GameLog::MAX_LOG_SIZE) {
      writer_ = nullptr;
      Files::Delete(path);
      written_.clear();
    }
    std::string text = engine::Concat(entry.text, "  \n", entry.stack);
    // The time is not part of the text, but the stack is: the same message from another place
    // counts as new.
    if (written_.contains(text)) return;
    if (!writer_) writer_.reset(std::fopen(path.c_str(), "ae"));
    if (!writer_ || std::fprintf(writer_.get(), "[%s] ", Now().c_str()) < 0 ||
        std::fwrite(text.data(), 1, text.size(), writer_.get()) != text.size() ||
        std::fputc('\n', writer_.get()) == EOF || std::fflush(writer_.get()) != 0)
      throw std::system_error(errno, std::generic_category(), path);
    // Remembered only after the write succeeded, so an entry that failed can be written when it
    // comes again.
    written_.insert(std::move(text));
  }

  static std::string Now() {
    const engine::LocalTime now = engine::WallClock::At(engine::WallClock::UtcMilliseconds() / 1000);
    char text[64];
    std::snprintf(text, sizeof text, "%04d-%02d-%02d %02d:%02d:%02d", now.year, now.month, now.day, now.hour,
                  now.minute, now.second);
    return text;
  }

  std::mutex lock_;
  std::unique_ptr<FILE, CloseFile> writer_;
  std::unordered_set<std::string> written_;  // by this run, since the file was started
};

// Never freed: other threads may log until the very end.
LogFile& TheFile() {
  static LogFile& file = *new LogFile;
  return file;
}

// The lock is free again when a failure is reported.
void Handle(const Log::Entry& entry) {
  try {
    TheFile().Write(entry);
  } catch (const std::exception& error) {
    Log::Error(engine::Concat("Hand client log error:", error.what()));
  }
}

bool IsShown(GS_GameLog::STATE state) {
  return state != GS_GameLog::S_ONLY_EDITOR && state != GS_GameLog::S_ALL_CLOSE;
}

}  // namespace

void GS_GameLog::LogError(std::string_view kLog, STATE eState) {
  if (IsShown(eState)) Log::Error(kLog);
}

void GS_GameLog::LogWarning(std::string_view kLog, STATE eState) {
  if (IsShown(eState)) Log::Warning(kLog);
}

void GS_GameLog::LogSys(std::string_view kLog) {
  Log::Info(kLog);
}

void GS_GameLog::RegisterLogHandler() {
  struct Handler {
    const std::shared_ptr<void> subscription = Log::Subscribe(Log::Delivery::AtOnce, Handle);
    ~Handler() { CloseLogStream(); }
  };
  engine::PerApp<Handler>();
}

void GS_GameLog::CloseLogStream() {
  TheFile().Close();
}

std::string GS_GameLog::ClientLogPath() {
  return engine::Folders::Current().Persistent() + "/ClientLog.log";
}
