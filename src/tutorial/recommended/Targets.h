#pragma once

#include <string>

#include "engine/core/Math.h"

// Where guides find what they point at.
namespace targets {

// A part of a screen.
struct Target {
  std::string screen;  // its id
  std::string path;    // from the canvas on
  engine::Vector2 offset;
};

struct Screen {
  Target operator()(const std::string& path, engine::Vector2 offset = {}) const {
    return {id, std::string(root) + "(Clone)/" + path, offset};
  }
  const char *id, *root;
};

inline constexpr engine::Vector2 lower{0, -8};

inline constexpr Screen mainScreen{"UI_SYSTEM_MAINCITYUI", "UISystem_MainUI"};
inline constexpr Screen ring{"UI_SYSTEM_BUILDING_ACTION_LIST", "UISystem_Building_ActionList"};
inline constexpr Screen buildList{"UI_SYSTEM_FREE_STYLE_BUILD", "UISystem_FreedomBuild"};
inline constexpr Screen confirmation{"UI_SYSTEM_BUILDING_CONFIRM", "UISystem_BuildingConfirm"};
inline constexpr Screen levelUp{"UI_SYSTEM_BUILDING_BUILD_LEVELUP", "UISystem_LevelUp_New"};
inline constexpr Screen research{"UI_SYSTEM_RESEARCH", "UISystem_Research"};
inline constexpr Screen researchTree{"UI_SYSTEM_RESEARCH_TREE", "UISystem_ResearchTree"};
inline constexpr Screen researchDetail{"UI_SYSTEM_RESEARCH_DETAIL_POPUP", "UISystem_ResearchDetailPopup"};
inline constexpr Screen arsenal{"UI_SYSTEM_BUILDING_PRODUCTION_UNIT", "UISystem_Arsenal"};
inline constexpr Screen repairs{"UI_SYSTEM_MAINTENANCE_STATION", "UISystem_MaintenanceStation"};
inline constexpr Screen tasks{"UI_SYSTEM_TASK", "UISystem_Task_New"};
inline constexpr Screen player{"UI_SYSTEM_PLAYERINFO", "UISystem_RoleInformation_New"};
inline constexpr Screen talents{"UI_SYSTEM_TALENT", "UISystem_Talent"};
inline constexpr Screen league{"UI_SYSTEM_LEAGUE", "UISystem_League_New"};

// Of the selected building.
inline Target RingButton(const std::string& name) {
  return ring("Background/Grid/Btn_Action_" + name, lower);
}
// At the foot of the main screen.
inline Target MainButton(const std::string& name) {
  return mainScreen("BottomNode/FuntionButtonNode/" + name);
}
inline Target ResearchTab(int32_t number) {
  return research("Background/Content/BackgroundTexture/Research_" + std::to_string(number));
}

}  // namespace targets
