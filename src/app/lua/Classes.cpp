/*
 * Registers the export entries, the component that uses them and LuaTester with the engine.
 */
#include "app/lua/Classes.h"

#include "app/lua/LC_LuaComponent.h"
#include "app/lua/LuaTester.h"
#include "engine/core/Class.h"

void RegisterLuaClasses() {
  engine::Register<LC_LuaExportEntry_Single>();
  engine::Register<LC_LuaExportEntry_Multi>();
  engine::Register<LC_LuaComponent>();
  engine::Register<LuaTester>();
}
