#include "engine/graphics/Sprite.h"
#include "engine/platform/Files.h"
#include "engine/platform/Folders.h"
#include "engine/ui/Images.h"
#include "util/CommonUtil.h"
#include "util/TimeText.h"

using engine::Held;
using engine::Picture;
using engine::Texture;

std::string CommonUtil::GetStandardPath(std::string_view path) {
  std::string standard;
  for (const char each : path) {
    const char character = each == '\\' ? '/' : each;
    if (character != '/' || !standard.ends_with('/')) standard += character;
  }
  return standard;
}

std::string CommonUtil::GetFileName(std::string_view path, bool needPostfix) {
  std::string name = GetStandardPath(path);
  name.erase(0, name.rfind('/') + 1);
  if (!needPostfix) name.resize(std::min(name.rfind('.'), name.size()));
  return name;
}

std::string CommonUtil::GetFilePostfix(std::string_view path) {
  const std::string name = GetFileName(path, true);
  const size_t dot = name.rfind('.');
  return dot == name.npos ? "" : name.substr(dot + 1);
}

std::string CommonUtil::GetFolderPath(std::string_view path) {
  std::string folder = GetStandardPath(path);
  if (folder.ends_with('/')) folder.pop_back();
  return folder.erase(folder.rfind('/') + 1);
}

void CommonUtil::SaveTemp(const std::string& fileNamePrefix, std::string_view text) {
  const std::string folder = engine::Folders::Current().package + "/SaveData/";
  engine::Files::CreateFolder(folder);
  engine::Files::Write(folder + fileNamePrefix + "_" + FileTimeStamp() + ".txt", text);
}

bool CommonUtil::IsPic(std::string_view path) {
  const std::string postfix = engine::LowerCase(GetFilePostfix(path));
  return postfix == "png" || postfix == "jpg" || postfix == "jpeg";
}

Held<Texture> CommonUtil::LoadLocalPic(const std::string& path) {
  if (!engine::Files::Exists(path)) return {};
  std::optional<Picture> picture = Picture::Decode(engine::Files::Read(path));
  return picture ? engine::MakeAsset<Texture>(std::move(*picture)) : Held<Texture>();
}

bool CommonUtil::LoadImage(engine::Image* tar, const std::string& path) {
  const Held<Texture> texture = LoadLocalPic(path);
  if (!tar || !texture) return false;
  tar->SetSprite(engine::MakeAsset<engine::Sprite>(texture));
  return true;
}

Held<Texture> CommonUtil::ScaleTextureBilinear(const Texture& source, int width, int height) {
  const Picture from = source.Pixels();
  Picture scaled{width, height, {}};
  scaled.pixels.reserve(size_t(width) * height * 4);
  // Where the middle of a new pixel lies between the middles of two old ones.
  struct Place {
    Place(int pixel, int count, int oldCount) {
      const float at = std::clamp((pixel + 0.5f) * oldCount / count - 0.5f, 0.0f, float(oldCount - 1));
      low = static_cast<int>(at);
      high = std::min(low + 1, oldCount - 1);
      fraction = at - low;
    }
    int low, high;
    float fraction;
  };
  for (int row = 0; row < height; ++row) {
    const Place y(row, height, from.height);
    for (int column = 0; column < width; ++column) {
      const Place x(column, width, from.width);
      for (int i = 0; i < 4; ++i) {
        const auto channel = [&](int atX, int atY) {
          return float(from.pixels[(size_t(atY) * from.width + atX) * 4 + i]);
        };
        const float below = engine::Lerp(channel(x.low, y.low), channel(x.high, y.low), x.fraction);
        const float above = engine::Lerp(channel(x.low, y.high), channel(x.high, y.high), x.fraction);
        scaled.pixels.push_back(static_cast<uint8_t>(engine::Lerp(below, above, y.fraction) + 0.5f));
      }
    }
  }
  return engine::MakeAsset<Texture>(std::move(scaled));
}
