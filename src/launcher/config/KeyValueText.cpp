#include "launcher/config/KeyValueText.h"

#include "app/log/GS_GameLog.h"
#include "engine/codecs/Text.h"

namespace {

// The log may be sent to the servers, so it holds no password.
std::string Reported(std::string_view line) {
  const bool isSecret = engine::LowerCase(line).starts_with("password");
  return std::string(isSecret ? line.substr(0, line.find('=')) : line);
}

}  // namespace

void ReadKeyValues(std::string_view text, std::string_view reader,
                   const std::function<void(std::string_view key, std::string_view value)>& take) {
  for (const std::string_view each : engine::Split(text, '\n')) {
    const std::string_view line = engine::Trim(each);
    const std::vector<std::string_view> parts = engine::Split(line, '=');
    if (parts.size() == 2)
      take(parts[0], parts[1]);
    else
      GS_GameLog::LogWarning(engine::Concat(reader, "Config error,line=", Reported(line)));
  }
}
