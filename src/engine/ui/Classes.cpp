/*
 * Registers the user interface types with the engine's class system, from the part and event types
 * through graphics and layout to the widgets. The order matters to readers at least: a base stands
 * above what is derived from it.
 */
#include "engine/core/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Images.h"
#include "engine/ui/Ui.h"
#include "engine/ui/UiPart.h"
#include "engine/ui/events/PointerEvents.h"
#include "engine/ui/events/TapMeaning.h"
#include "engine/ui/events/TapOnly.h"
#include "engine/ui/events/WidgetEvent.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/WorldText.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/RowList.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Selectable.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/SnapScroller.h"
#include "engine/ui/widgets/Toggle.h"

namespace engine {

void RegisterUiClasses() {
  Register<LayoutCall>();
  Register<PointerEvent>();
  Register<Font>();
  // Graphic and MeshEffect name this as their base in their Describe functions, so it precedes
  // both.
  Register<UiPart>();
  Register<TapOnly>();
  Register<TapMeaning>();
  Register<Canvas>();
  Register<CanvasScaler>();
  Register<CanvasGroup>();
  Register<ClipArea>();
  // Base of Image, TextureImage and MeshGraphic below; a new kind of graphic belongs after it.
  Register<Graphic>();
  Register<Text>();
  Register<WorldText>();
  Register<Image>();
  Register<TextureImage>();
  Register<MeshGraphic>();
  // From here a chain of bases: Shadow builds on MeshEffect, and Outline on Shadow.
  Register<MeshEffect>();
  Register<Shadow>();
  Register<Outline>();
  Register<LayoutGroup>();
  Register<LineGroup>();
  Register<HorizontalGroup>();
  Register<VerticalGroup>();
  Register<GridGroup>();
  Register<LayoutElement>();
  Register<ContentFitter>();
  Register<AspectFitter>();
  Register<Selectable>();
  Register<Button>();
  Register<Toggle>();
  Register<ToggleGroup>();
  Register<Slider>();
  Register<InputField>();
  Register<ScrollView>();
  Register<RowList>();
  Register<SnapScroller>();
}

}  // namespace engine
