#pragma once

#include <optional>
#include <string>

#include "engine/core/OrderedMap.h"

// Finds the scripts of the game in the open bundles: "ui/task/main" is main.lua in the bundle
// lua/lua_ui_task. The copy of a hot update comes before the package's.
class LC_LuaLoader {
 public:
  struct LuaFileCache {
    std::optional<std::string> m_kRawBytes;
  };

  // Installs itself as the source of all scripts.
  LC_LuaLoader();
  ~LC_LuaLoader();
  LC_LuaLoader(const LC_LuaLoader&) = delete;
  LC_LuaLoader& operator=(const LC_LuaLoader&) = delete;

  // None when it is missing or its bundle isn't open.
  std::optional<std::string> ReadFile(const std::string& kFileName) const;
  // Reads a script ahead of its use; false when that was done before.
  bool PreloadLuaFile(const std::string& kFileName);

  struct Place {
    std::string bundle, asset;
  };
  static Place PlaceOf(const std::string& kFileName);

 private:
  static std::optional<std::string> _readBundle(const std::string& kFileName);

  engine::OrderedMap<std::string, LuaFileCache> m_kFileCache;
};
