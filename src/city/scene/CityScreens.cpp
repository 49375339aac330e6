#include "city/scene/CityScreens.h"

#include "app/lua/LC_LuaManager.h"
#include "ui/core/UI_Manager.h"

void CityScreens::OpenWithData(const std::string& screen, const std::string& function,
                               const engine::Value& argument) {
  if (const engine::LuaFunction makeTable = LC_LuaManager::Instance()->GetFunction(function))
    UI_Manager::Instance()->LoadUISystemLua(screen, engine::LuaTable(makeTable(argument)));
}

void CityScreens::OpenActivation(int32_t buildingID) {
  OpenWithData("UI_SYSTEM_ACTIVE_TIP", "GetLuaTable", engine::ToValue(std::vector{buildingID}));
}
