#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "engine/ui/text/Text.h"
#include "engine/ui/text/WorldText.h"

// What the program asks of the scripts, and what it offers to those who set up objects for them.
struct LC_LuaHelper {
  // The classes to choose from for an object's export nodes; the empty name is the object itself.
  static const std::span<const std::string_view> ms_ExportNodeType;
  // -1 when it isn't among them.
  static int32_t GetExportNodeTypeIndex(std::string_view kTypeName);
  // The class that a node of that type hands over: several types are served by one widget. Null for none.
  static const engine::ClassInfo* ClassOfExportType(std::string_view kTypeName);

  // Opens the menu of what can be done with an entry of the world map, or with a march on its way. Scripts
  // decide what it holds. It stays over the object, if there is one.
  static void CallMapAction(uint64_t ulEntryID, int32_t iTileID, const std::vector<int32_t>& kActionList,
                            uint64_t ulUserID, bool bHasPrisoner, engine::SceneObject* kObject);
  static void CallMoveMapAction(engine::SceneObject* kObject, uint64_t ulActionID,
                                const std::vector<int32_t>& kActionList);
  // Opens a screen whose script gets the numbers as a list.
  static void OpenScreenWith(const std::string& kScreen, const std::vector<uint64_t>& kNumbers);

  // In the player's language.
  static void SetLanguageText(int32_t iTextID, engine::Text* kText);
  static void SetLanguage3DText(int32_t iTextID, engine::WorldText* kText);
};
