#include "engine/core/Class.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Images.h"
#include "engine/ui/Ui.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/WorldText.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/RowList.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/SnapScroller.h"
#include "engine/ui/widgets/Toggle.h"

namespace engine {

void Describe(Class<PointerEvent>& type) {
  using P = PointerEvent;
  type.Field<&P::position>("position")
      .Field<&P::movement>("movement")
      .Field<&P::pressPosition>("pressPosition")
      .Field<&P::button>("button")
      .Field<&P::isDragging>("isDragging")
      .Field<&P::camera>("camera")
      .Field<&P::pressed>("pressed")
      .Field<&P::dragged>("dragged");
}

void RegisterUiClasses() {
  RegisterEnum<Anchor>("Anchor", {{"UpperLeft", 0},
                                  {"UpperCenter", 1},
                                  {"UpperRight", 2},
                                  {"MiddleLeft", 3},
                                  {"MiddleCenter", 4},
                                  {"MiddleRight", 5},
                                  {"LowerLeft", 6},
                                  {"LowerCenter", 7},
                                  {"LowerRight", 8}});
  RegisterEnum<FontStyle>("FontStyle", {{"Normal", 0}, {"Bold", 1}, {"Italic", 2}, {"BoldItalic", 3}});
  RegisterEnum<Axis>("Axis", {{"Horizontal", 0}, {"Vertical", 1}});
  RegisterEnum<Canvas::Mode>("Canvas.Mode", {{"Overlay", 0}, {"Camera", 1}});
  RegisterEnum<Image::Kind>("Image.Kind", {{"Simple", 0}, {"Sliced", 1}, {"Tiled", 2}, {"Filled", 3}});
  RegisterEnum<Image::FillMethod>(
      "Image.FillMethod",
      {{"Horizontal", 0}, {"Vertical", 1}, {"Radial90", 2}, {"Radial180", 3}, {"Radial360", 4}});
  RegisterEnum<GridGroup::Constraint>("GridGroup.Constraint", {{"Flexible", 0}, {"Columns", 1}, {"Rows", 2}});
  RegisterEnum<ContentFitter::Fit>("ContentFitter.Fit", {{"Unchanged", 0}, {"Min", 1}, {"Preferred", 2}});
  RegisterEnum<AspectFitter::Mode>("AspectFitter.Mode", {{"None", 0},
                                                         {"WidthControlsHeight", 1},
                                                         {"HeightControlsWidth", 2},
                                                         {"FitInParent", 3},
                                                         {"CoverParent", 4}});
  RegisterEnum<Selectable::Look>("Selectable.Look", {{"None", 0}, {"Colors", 1}, {"Sprites", 2}});
  RegisterEnum<Slider::Direction>(
      "Slider.Direction", {{"LeftToRight", 0}, {"RightToLeft", 1}, {"BottomToTop", 2}, {"TopToBottom", 3}});
  RegisterEnum<InputField::ContentType>("InputField.ContentType", {{"Standard", 0},
                                                                   {"Integer", 1},
                                                                   {"Decimal", 2},
                                                                   {"Alphanumeric", 3},
                                                                   {"Name", 4},
                                                                   {"Email", 5},
                                                                   {"Password", 6},
                                                                   {"Pin", 7}});
  RegisterEnum<InputField::LineType>("InputField.LineType", {{"Single", 0}, {"Several", 1}});
  RegisterEnum<ScrollView::Movement>("ScrollView.Movement",
                                     {{"Unrestricted", 0}, {"Elastic", 1}, {"Clamped", 2}});

  Register<LayoutCall>("LayoutCall");
  Register<PointerEvent>("PointerEvent");
  Register<Font>("Font");
  Register<UiPart>("UiPart");
  Register<Canvas>("Canvas");
  Register<CanvasScaler>("CanvasScaler");
  Register<CanvasGroup>("CanvasGroup");
  Register<ClipArea>("ClipArea");
  Register<Graphic>("Graphic");
  Register<Text>("Text");
  Register<WorldText>("WorldText");
  Register<Image>("Image");
  Register<TextureImage>("TextureImage");
  Register<MeshGraphic>("MeshGraphic");
  Register<MeshEffect>("MeshEffect");
  Register<Shadow>("Shadow");
  Register<Outline>("Outline");
  Register<LayoutGroup>("LayoutGroup");
  Register<LineGroup>("LineGroup");
  Register<HorizontalGroup>("HorizontalGroup");
  Register<VerticalGroup>("VerticalGroup");
  Register<GridGroup>("GridGroup");
  Register<LayoutElement>("LayoutElement");
  Register<ContentFitter>("ContentFitter");
  Register<AspectFitter>("AspectFitter");
  Register<Selectable>("Selectable");
  Register<Button>("Button");
  Register<Toggle>("Toggle");
  Register<ToggleGroup>("ToggleGroup");
  Register<Slider>("Slider");
  Register<InputField>("InputField");
  Register<ScrollView>("ScrollView");
  Register<RowList>("RowList");
  Register<SnapScroller>("SnapScroller");
}

}  // namespace engine
