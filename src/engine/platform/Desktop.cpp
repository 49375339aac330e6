/*
 * Opens web pages and reads and writes the clipboard through SDL, behind one object that can be
 * replaced. OpenAddress checks the address and only then passes it to the virtual Open, so a
 * replacement that overrides Open still gets the check.
 */
#include "engine/platform/Desktop.h"

#include <SDL_clipboard.h>
#include <SDL_error.h>
#include <SDL_misc.h>
#include <SDL_stdinc.h>
#include <SDL_video.h>

#include "engine/codecs/Text.h"
#include "engine/core/Log.h"

namespace engine {
namespace {

std::unique_ptr<Desktop>& TheDesktop() {
  static auto desktop = std::make_unique<Desktop>();
  return desktop;
}

}  // namespace

Desktop& Desktop::Current() {
  return *TheDesktop();
}

// Destroys the former object, so a reference from Current must not be kept across this call.
void Desktop::Replace(std::unique_ptr<Desktop> desktop) {
  TheDesktop() = desktop ? std::move(desktop) : std::make_unique<Desktop>();
}

bool Desktop::OpenAddress(const std::string& address) {
  const std::string start = LowerCase(address.substr(0, 8));
  if (!start.starts_with("http://") && start != "https://") {
    Log::Warning(Concat("Not a web address, so it is not opened: ", address));
    return false;
  }
  return Open(address);
}

// The library starts the desktop's own opener with the address as its one argument; no shell is involved.
bool Desktop::Open(const std::string& address) {
  if (SDL_OpenURL(address.c_str()) == 0) return true;
  Log::Warning(Concat("The browser can't be opened: ", SDL_GetError()));
  return false;
}

void Desktop::SetClipboard(const std::string& text) {
  copied_ = text;
  // Without a video driver SDL has no clipboard to offer; then the text set above is what
  // Clipboard returns.
  if (SDL_GetCurrentVideoDriver() && SDL_SetClipboardText(text.c_str()) != 0)
    Log::Warning(Concat("The text can't be copied: ", SDL_GetError()));
}

std::string Desktop::Clipboard() const {
  if (!SDL_GetCurrentVideoDriver()) return copied_;
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

}  // namespace engine
