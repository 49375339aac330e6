#pragma once

#include <string>

#include "app/AppConst.h"
#include "engine/codecs/Text.h"
#include "engine/platform/Folders.h"

// Where scripts would lie as loose files. This build reads them from bundles only.
struct LuaConst {
  static constexpr const char* osDir = "Android";
  static constexpr bool openLuaSocket = true;
  static constexpr bool openLuaDebugger = false;

  static std::string luaDir() { return AppConst::FrameworkRoot() + "/Script/LuaFile"; }
  static std::string luaResDir() {
    return engine::Format("{0}/{1}/Lua", engine::Folders::Current().Persistent(), osDir);
  }
  static std::string zbsDir() { return luaResDir() + "/mobdebug/"; }
};
