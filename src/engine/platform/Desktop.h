#pragma once

#include <memory>
#include <string>

namespace engine {

// What the program asks of the desktop around it. Main thread only.
class Desktop {
 public:
  static Desktop& Current();
  // Puts another in place, as tests do; none brings the real one back.
  static void Replace(std::unique_ptr<Desktop> desktop);

  virtual ~Desktop() = default;

  // Shows a page in the browser. Only for http and https; anything else is refused with a warning.
  bool OpenAddress(const std::string& address);

  virtual void SetClipboard(const std::string& text);
  virtual std::string Clipboard() const;

 protected:
  virtual bool Open(const std::string& address);

 private:
  std::string copied_;  // stands in for the clipboard where there is no desktop
};

}  // namespace engine
