#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/ClassFwd.h"

namespace engine {

// The stream of everything that is reported while the program runs. Any thread may write to it.
class Log {
 public:
  enum class Kind { Error = 0, Assertion = 1, Warning = 2, Message = 3, Exception = 4 };

  struct Entry {
    std::string text;
    std::string stack;  // may be empty
    Kind kind = Kind::Message;
  };

  enum class Delivery {
    AtOnce,       // on the logging thread
    OnMainThread  // in order, when the main thread calls Deliver()
  };

  using Subscriber = std::function<void(const Entry&)>;

  static void Write(Kind kind, std::string_view text, std::string_view stack = {});
  static void Error(std::string_view text) { Write(Kind::Error, text); }
  static void Warning(std::string_view text) { Write(Kind::Warning, text); }
  static void Info(std::string_view text) { Write(Kind::Message, text); }

  // The subscription ends when the returned object is destroyed. What a subscriber logs is not given to it
  // again.
  [[nodiscard]] static std::shared_ptr<void> Subscribe(Delivery delivery, Subscriber subscriber);

  // Hands waiting entries to the subscribers of the main thread; called once a frame.
  static void Deliver();

  // Silences the terminal only; subscribers still receive everything.
  static void SetTerminal(bool on);
};
void Describe(Class<Log>& type);

}  // namespace engine
