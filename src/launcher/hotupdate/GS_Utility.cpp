#include "launcher/hotupdate/GS_Utility.h"

#include "engine/codecs/Text.h"

namespace {

constexpr float kilobyte = 1024, megabyte = 1024 * 1024;

float Rounded(float size) {
  return engine::ParseNumber<float>(engine::FixedText(size, 2));
}

}  // namespace

float GS_Utility::GetFileSizeKb(uint64_t bytes) {
  return Rounded(static_cast<float>(bytes) / kilobyte);
}

float GS_Utility::GetFileSizeMb(uint64_t bytes) {
  return Rounded(static_cast<float>(bytes) / megabyte);
}

std::string GS_Utility::GetFileSizeStr(uint64_t bytes) {
  if (static_cast<float>(bytes) / megabyte < 0.01f) return engine::Concat(GetFileSizeKb(bytes), "KB");
  return engine::Concat(GetFileSizeMb(bytes), "MB");
}
