/*
 * Gathers facts about the machine from SDL, uname and the system's text files, and finds out how
 * the network can be reached. Detect fills a Device from the helpers above it, and Current runs it
 * once and keeps the result. The folders must therefore be set before the first call of Current,
 * or the id is a random one that isn't kept. NetworkReachability stores nothing and looks at the
 * interfaces anew in each call.
 */
#include "engine/platform/Device.h"

#include <SDL_cpuinfo.h>
#include <SDL_locale.h>
#include <SDL_stdinc.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <fstream>
#include <memory>
#include <random>

#include "engine/codecs/Hash.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"

namespace engine {
namespace {

// The value after a key at the start of a line, as system files have it: "model name : X", "PRETTY_NAME="X"".
std::string Fact(const char* path, std::string_view key) {
  // A file that can't be opened yields no lines, so the result is empty, as for a missing key.
  std::ifstream file(path);
  for (std::string line; std::getline(file, line);) {
    if (!line.starts_with(key)) continue;
    // Skips what separates key and value: "model name : X" gives X, and the quotes around a value
    // go too. A key without a value ends the search.
    const size_t start = line.find_first_not_of(" \t:=\"", key.size());
    if (start == std::string::npos) break;
    return line.substr(start, line.find_last_not_of(" \t\"") + 1 - start);
  }
  return {};
}

std::string NewId() {
  std::random_device random;
  std::string bytes(16, '\0');
  // Keeps the low eight bits of each random number; the 16 bytes become 32 hexadecimal digits.
  for (char& byte : bytes) byte = static_cast<char>(random());
  return HexText(bytes);
}

std::string KeptId() {
  const std::string& folder = Folders::Current().data;
  if (folder.empty()) return NewId();
  const std::string path = folder + "/device-id";
  try {
    if (Files::Exists(path)) {
      const std::string kept = Files::Read(path);
      // A blank file counts as none and is replaced by one with a new id.
      if (!Trim(kept).empty()) return std::string(Trim(kept));
    }
    const std::string id = NewId();
    Files::Write(path, id + "\n");
    return id;
  } catch (const std::exception& error) {
    Log::Error(Concat("The device's id can't be kept: ", error.what()));
    // The program goes on with an id that lasts only for this run.
    return NewId();
  }
}

std::string Language() {
  const std::unique_ptr<SDL_Locale, decltype(&SDL_free)> chosen(SDL_GetPreferredLocales(), SDL_free);
  if (!chosen || !chosen->language) return {};
  const std::string language = chosen->language;
  if (language.size() < 2 || language == "POSIX") return {};  // "C"
  return chosen->country ? language + "-" + chosen->country : language;
}

}  // namespace

Device& Device::Current() {
  static Device device = Detect();
  return device;
}

Device Device::Detect() {
  Device device;
  device.id = KeptId();
  utsname system = {};
  uname(&system);
  device.name = system.nodename;
  // The empty key matches the first line, so that line is the value. Where the file is missing or
  // blank, the machine's architecture stands in.
  device.model = Fact("/sys/class/dmi/id/product_name", "");
  if (device.model.empty()) device.model = system.machine;
  device.type = "Desktop";
  device.system = Concat(Fact("/etc/os-release", "PRETTY_NAME"), ", ", system.sysname, " ", system.release);
  device.processor = Fact("/proc/cpuinfo", "model name");
  if (device.processor.empty()) device.processor = system.machine;
  device.processorCount = SDL_GetCPUCount();
  device.memory = SDL_GetSystemRAM();
  device.language = Language();
  return device;
}

Reachability NetworkReachability() {
  ifaddrs* list = nullptr;
  if (getifaddrs(&list) != 0) return Reachability::None;
  // Frees the list on the early return in the loop, too.
  const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> owner(list, freeifaddrs);
  Reachability best = Reachability::None;
  for (const ifaddrs* each = list; each; each = each->ifa_next) {
    constexpr unsigned up = IFF_UP | IFF_RUNNING;
    const bool hasAddress =
        each->ifa_addr && (each->ifa_addr->sa_family == AF_INET || each->ifa_addr->sa_family == AF_INET6);
    // An interface counts only if it has an IP address, is switched on and running, and isn't the
    // loopback.
    if (!hasAddress || (each->ifa_flags & up) != up || (each->ifa_flags & IFF_LOOPBACK)) continue;
    const std::string_view name = each->ifa_name;
    // Names that start with "ww" or "ppp" are taken for mobile links. Any other interface settles
    // the answer at once; a mobile one is only remembered, since a local one may still follow.
    if (!name.starts_with("ww") && !name.starts_with("ppp")) return Reachability::Local;
    best = Reachability::Carrier;
  }
  return best;
}

}  // namespace engine
