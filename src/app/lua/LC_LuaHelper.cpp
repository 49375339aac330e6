/*
 * Helps scripts with three things: the types under which a layout can export nodes, the opening of
 * screens, and texts by their number. Type names are matched against fixed tables and then against
 * the engine's registered classes. Both calls for the map menu go through OpenMapAction, which
 * replaces the open menu, lets a script function receive the arguments and makes the menu follow
 * an object.
 */
#include "app/lua/LC_LuaHelper.h"

#include <algorithm>

#include "app/GameMain.h"
#include "config/LC_DBHelper.h"
#include "engine/core/ClassInfo.h"
#include "render/camera/CA_GameCamera.h"
#include "ui/core/UI_Manager.h"
#include "ui/lua/ScreenScript.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

// A name's position is its index, as GetExportNodeTypeIndex returns it. Inserting or moving a name
// shifts the indices of those behind it, so new names are best added at the end.
static constexpr std::string_view exportNodeTypes[] = {"",
                                                       "SceneObject",
                                                       "Material",
                                                       "Transform",
                                                       "Object",
                                                       "Canvas",
                                                       "Text",
                                                       "Button",
                                                       "Image",
                                                       "TextureImage",
                                                       "Slider",
                                                       "InputField",
                                                       "Scrollbar",
                                                       "ScrollView",
                                                       "LayoutElement",
                                                       "GridGroup",
                                                       "VerticalGroup",
                                                       "HorizontalGroup",
                                                       "ExProgressBar",
                                                       "UnderLineBtn",
                                                       "PushSwitchBtn",
                                                       "RectTransform",
                                                       "OrvikList",
                                                       "CanvasGroup",
                                                       "RowList",
                                                       "HorizontalRowList",
                                                       "VerticalRowList",
                                                       "UI_MainCitySkinScaleScroll",
                                                       "Toggle",
                                                       "ToggleGroup",
                                                       "InlineText",
                                                       "SpriteGraphicController",
                                                       "UI_SelectionEntry",
                                                       "LC_LuaComponent",
                                                       "UI_DragFollow",
                                                       "UI_PointerEventListener",
                                                       "HorizontalSnapScroller",
                                                       "VerticalSnapScroller",
                                                       "LoopingHorizontalSnapScroller",
                                                       "LoopingSnapScroller",
                                                       "LineGraphic",
                                                       "ExtendedScrollView",
                                                       "SpriteRenderer",
                                                       "TweenAnimation",
                                                       "Animator",
                                                       "UT_SimpleAnimation",
                                                       "Sequence",
                                                       "UT_TextTimer",
                                                       "UI_RendenderTextureListener"};
// Makes a change of the list's length a deliberate one: whoever adds a name must raise this number
// too.
static_assert(std::size(exportNodeTypes) == 49);
// Only a view; the array lives as long as the program, so it stays valid.
const std::span<const std::string_view> LC_LuaHelper::ms_ExportNodeType = exportNodeTypes;

int32_t LC_LuaHelper::GetExportNodeTypeIndex(std::string_view kTypeName) {
  // The match is exact, including upper and lower case. The empty name gives 0, "Text" gives 6 and
  // a name that is not listed gives -1.
  const auto* found = std::ranges::find(exportNodeTypes, kTypeName);
  return found == std::end(exportNodeTypes) ? -1 : static_cast<int32_t>(found - exportNodeTypes);
}

// Finds the class that stands behind an export type. Several types share one widget class, so the
// table turns these names into that of the class: "HorizontalRowList" and "OrvikList" both lead to
// "RowList". An object that carries the shared class satisfies any of its names.
const engine::ClassInfo* LC_LuaHelper::ClassOfExportType(std::string_view kTypeName) {
  static constexpr std::pair<std::string_view, std::string_view> widgets[] = {
      {"Scrollbar", "Slider"},
      {"OrvikList", "RowList"},
      {"HorizontalRowList", "RowList"},
      {"VerticalRowList", "RowList"},
      {"SpriteGraphicController", "SpriteGraphic"},
      {"HorizontalSnapScroller", "SnapScroller"},
      {"VerticalSnapScroller", "SnapScroller"},
      {"LoopingHorizontalSnapScroller", "SnapScroller"},
      {"LoopingSnapScroller", "SnapScroller"},
      {"LineGraphic", "MeshGraphic"},
      {"ExtendedScrollView", "ScrollView"}};
  for (const auto& [type, widget] : widgets)
    if (type == kTypeName) return engine::ClassInfo::Find(widget);
  // All other types bear the name of their class, such as "Button". The name is not checked
  // against exportNodeTypes, so any registered class can be found here.
  return engine::ClassInfo::Find(kTypeName);
}

// ---------------------------------------------------------------- the menu on the world map

static constexpr const char* mapAction = "UI_SYSTEM_MAP_ACTION";

// Closes the one that is open, and opens it with what the script's function makes of the arguments.
template <class... A>
static void OpenMapAction(const char* function, engine::SceneObject* over, const A&... arguments) {
  UI_Manager& screens = *UI_Manager::Instance();
  // This comes before the script is asked. If the opening then fails, the old menu is gone and no
  // new one takes its place.
  screens.UnLoadUISystem(mapAction);
  if (!ScreenScript::Open(mapAction, function, arguments...)) return;
  // The menu is fetched by name, as Open only tells whether it succeeded.
  const engine::Ref<engine::SceneObject> menu = screens.GetUISystem(mapAction);
  // Without an object to follow, the menu is still open, but stays where its layout puts it.
  if (!menu || !over) return;
  if (const auto follow = menu->Get<UI_Utility_FollowTransform>()) {
    // The menu was just created, so the follower has to be given its camera and target at each
    // opening. The object stands in the world and not on the screen, hence the world camera.
    follow->followCamera = GameMain::Instance()->m_kMainCamera->GetWorldCamera();
    follow->SetTargetTransform(&over->GetTransform());
  }
}

void LC_LuaHelper::CallMapAction(uint64_t ulEntryID, int32_t iTileID, const std::vector<int32_t>& kActionList,
                                 uint64_t ulUserID, bool bHasPrisoner, engine::SceneObject* kObject) {
  // The object is used only for the menu's place; the script's function gets the numbers and the
  // list, but not the object.
  OpenMapAction("g_MapActionCreateList", kObject, ulEntryID, iTileID, kActionList, ulUserID, bHasPrisoner);
}

void LC_LuaHelper::CallMoveMapAction(engine::SceneObject* kObject, uint64_t ulActionID,
                                     const std::vector<int32_t>& kActionList) {
  // The object is passed twice: the first is the one that the menu follows, the second is the
  // first argument of the script's function.
  OpenMapAction("g_MapActionCreateMoveList", kObject, kObject, ulActionID, kActionList);
}

void LC_LuaHelper::OpenScreenWith(const std::string& kScreen, const std::vector<uint64_t>& kNumbers) {
  // The numbers reach the script's function GetLuaTable as one list. Unlike the map menu, the
  // screen is not unloaded first, and the caller does not learn whether it opened.
  ScreenScript::Open(kScreen, "GetLuaTable", kNumbers);
}

// ---------------------------------------------------------------- texts

void LC_LuaHelper::SetLanguageText(int32_t iTextID, engine::Text* kText) {
  // The text is looked up now and set once; the number is not kept here, so another language needs
  // another call. kText must not be null.
  kText->SetContent(LC_DBHelper::GetString(iTextID));
}
void LC_LuaHelper::SetLanguage3DText(int32_t iTextID, engine::WorldText* kText) {
  // The same lookup for a text that stands in the world, with the same demand that kText is not
  // null.
  kText->SetContent(LC_DBHelper::GetString(iTextID));
}
