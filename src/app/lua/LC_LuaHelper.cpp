#include "app/lua/LC_LuaHelper.h"

#include <algorithm>

#include "config/LC_DBHelper.h"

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
static_assert(std::size(exportNodeTypes) == 49);
const std::span<const std::string_view> LC_LuaHelper::ms_ExportNodeType = exportNodeTypes;

int32_t LC_LuaHelper::GetExportNodeTypeIndex(std::string_view kTypeName) {
  const auto* found = std::ranges::find(exportNodeTypes, kTypeName);
  return found == std::end(exportNodeTypes) ? -1 : static_cast<int32_t>(found - exportNodeTypes);
}

void LC_LuaHelper::SetLanguageText(int32_t iTextID, engine::Text* kText) {
  kText->SetContent(LC_DBHelper::GetString(iTextID));
}
