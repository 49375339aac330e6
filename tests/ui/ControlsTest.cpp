#include "engine/codecs/Text.h"
#include "engine/ui/widgets/Toggle.h"
#include "render/audio/AD_AudioManager.h"
#include "ui/SandboxScreens.h"
#include "ui/WidgetFixture.h"
#include "ui/screens/ExProgressBar.h"
#include "ui/screens/PlayFX.h"
#include "ui/screens/PushSwitchBtn.h"

namespace {

using engine::Button;
using engine::InputField;
using engine::Slider;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr const char* chooserLayout = R"({
  "rect": {"SizeDelta": [640, 80]},
  "components": [
    {"$class": "Image", "Sprite": {"$asset": "UICommonAtlas", "part": "panel", "bundle": "uicommonatlas.bd"},
     "Kind": "Sliced"},
    {"$class": "ExProgressBar", "TheSlider": {"$ref": "Slider"}, "ThePlusBtn": {"$ref": "Plus"},
     "TheSubBtn": {"$ref": "Minus"}, "TheInput": {"$ref": "Input"}, "TheMaxValueText": {"$ref": "Max"}}],
  "children": [
    {"name": "Minus", "rect": {"AnchoredPosition": [-280, 0], "SizeDelta": [48, 48]},
     "components": [{"$class": "Image", "Color": [0.35, 0.43, 0.52]}, {"$class": "Button"}]},
    {"name": "Slider", "rect": {"AnchoredPosition": [-110, 0], "SizeDelta": [260, 20]},
     "components": [
       {"$class": "Image", "Sprite": {"$asset": "UICommonAtlas", "part": "field", "bundle": "uicommonatlas.bd"}},
       {"$class": "Slider", "Max": 10, "Fill": {"$ref": "Fill"}}, {"$class": "PlayFX", "m_AudioClipID": 1,
        "m_AudioClipID_2": 2}],
     "children": [{"name": "Fill", "rect": {"SizeDelta": [0, 0], "AnchorMax": [1, 1], "AnchorMin": [0, 0]},
                   "components": [{"$class": "Image", "Color": [0.79, 0.64, 0.36]}]}]},
    {"name": "Plus", "rect": {"AnchoredPosition": [60, 0], "SizeDelta": [48, 48]},
     "components": [{"$class": "Image", "Color": [0.35, 0.43, 0.52]}, {"$class": "Button"}]},
    {"name": "Input", "rect": {"AnchoredPosition": [150, 0], "SizeDelta": [110, 48]},
     "components": [{"$class": "Image", "Color": [0.09, 0.12, 0.16]},
                    {"$class": "InputField", "Text": {"$ref": "Input/Typed"}}],
     "children": [{"name": "Typed", "rect": {"SizeDelta": [100, 40]},
                   "components": [{"$class": "Text", "FontSize": 24, "Alignment": "MiddleRight"}]}]},
    {"name": "Max", "rect": {"AnchoredPosition": [260, 0], "SizeDelta": [100, 48]},
     "components": [{"$class": "Text", "FontSize": 24, "Alignment": "MiddleLeft"}]}]
})";

struct ChooserTest : WidgetFixture {
  ChooserTest() {
    chooser->OnValueChange = [this](float max, float min, float cur) {
      told.push_back(engine::Concat(min, "<", cur, "<", max));
    };
    slider.Changed.Add([this](float value) { others.push_back(value); });
  }
  std::vector<std::string> Told() { return std::exchange(told, {}); }
  void Type(const char* text) {
    typed.SetContent(text);
    typed.Ended.Raise(text);
  }

  SceneObject& object = Show(chooserLayout);
  Ref<ExProgressBar> chooser = object.Get<ExProgressBar>();
  Slider& slider = Part<Slider>(object, "Slider");
  InputField& typed = Part<InputField>(object, "Input");
  std::vector<std::string> told;
  std::vector<float> others;  // what somebody else hears of the slider
};

TEST_F(ChooserTest, StepsUpToItsThreshold) {
  chooser->SetValueThreshold(20, 10, 0, 5, 7, true);
  EXPECT_THAT(Told(), ElementsAre("0<7<20"));
  EXPECT_EQ(typed.Content(), "7");
  EXPECT_EQ(Part<engine::Text>(object, "Max").Content(), "/20");
  Tap(Part<Button>(object, "Plus"));
  EXPECT_THAT(Told(), ElementsAre("0<10<20"));
  chooser->SetCurValue(15);
  EXPECT_EQ(chooser->GetCurValue(), 10) << "pulled back";
  EXPECT_THAT(Told(), IsEmpty());
  chooser->SetCurValue(3);
  Tap(Part<Button>(object, "Minus"));
  EXPECT_THAT(Told(), ElementsAre("0<3<20", "0<0<20"));

  chooser->SetValueThreshold(20, 30, 0, 0, 1, false);
  Tap(Part<Button>(object, "Plus"));
  EXPECT_NEAR(chooser->GetCurValue(), 1.01f, 0.0001f) << "the least step";
  chooser->SetValueThreshold(20, 0, 0, 1, 5, true);
  EXPECT_FALSE(slider.Enabled());
  Tap(Part<Button>(object, "Plus"));
  EXPECT_EQ(chooser->GetCurValue(), 0);
}

TEST_F(ChooserTest, TakesTypedNumbers) {
  chooser->SetValueThreshold(20, 20, 0, 5, 7, true);
  const std::pair<const char*, const char*> cases[] = {{"abc", "7"},  {"12", "12"}, {"500", "20"},
                                                       {"nan", "20"}, {"", "20"},   {"-3", "0"}};
  for (const auto& [text, shown] : cases) {
    Type(text);
    EXPECT_EQ(typed.Content(), shown) << text;
  }
}

TEST_F(ChooserTest, IsLeftAloneFromWithinItsCall) {
  chooser->OnValueChange = [this, last = std::string("the last word of this listener")](float, float, float) {
    chooser->OnValueChange = nullptr;
    told.push_back(last);
  };
  chooser->SetValueThreshold(20, 10, 0, 5, 7, true);
  chooser->SetCurValue(3);
  EXPECT_THAT(Told(), ElementsAre("the last word of this listener"));
}

TEST_F(ChooserTest, IsSetWithoutAWord) {
  chooser->SetValueThreshold(10, 10, 0, 1, 8, true);
  Told();
  others.clear();
  auto& audio = *AD_AudioManager::Instance();
  audio.PlaySFX(99);
  chooser->SetValueThresholdWithoutAction(500, 400, 100, 1, 450, true);
  EXPECT_EQ(chooser->GetCurValue(), 400);
  chooser->SetValueThresholdWithoutAction(5, 5, 0, 1, 3, true);
  EXPECT_EQ(typed.Content(), "3");
  EXPECT_THAT(Told(), IsEmpty());
  EXPECT_THAT(others, IsEmpty());
  EXPECT_EQ(audio.LastSFX(), 99);

  // Everybody listens as before.
  chooser->SetCurValue(2);
  EXPECT_THAT(Told(), ElementsAre("0<2<5"));
  EXPECT_THAT(others, ElementsAre(2));
  EXPECT_EQ(audio.LastSFX(), 2) << "the sound of the way down";
  chooser->SetCurValue(4);
  EXPECT_EQ(audio.LastSFX(), 1);
}

constexpr const char* switchLayout = R"({
  "rect": {"SizeDelta": [120, 48]},
  "components": [
    {"$class": "Image", "Color": [0.09, 0.12, 0.16]}, {"$class": "Button"}, {"$class": "PlayBtnFX", "m_AudioClipID": 7},
    {"$class": "PushSwitchBtn", "SwitchOffImg": {"$ref": "Off"}, "SwitchOnImg": {"$ref": "On"},
     "SwitchBar": {"$ref": "Bar"}, "BtnText": {"$ref": "Label"}, "ClickEventBtn": {"$ref": "Widget"}}],
  "children": [
    {"name": "Off", "rect": {"SizeDelta": [120, 48]},
     "components": [{"$class": "Image", "Color": [0.35, 0.43, 0.52], "IsTarget": false}]},
    {"name": "On", "rect": {"SizeDelta": [120, 48]},
     "components": [{"$class": "Image", "Color": [0.22, 0.58, 0.42], "IsTarget": false}]},
    {"name": "Bar", "rect": {"AnchoredPosition": [-36, 0], "SizeDelta": [40, 40]},
     "components": [{"$class": "Image", "Color": [0.95, 0.91, 0.84], "IsTarget": false}]},
    {"name": "Label", "rect": {"SizeDelta": [120, 48]},
     "components": [{"$class": "Text", "FontSize": 20, "Alignment": "MiddleCenter", "IsTarget": false}]}]
})";

struct SwitchTest : WidgetFixture {
  SwitchTest() {
    widget->OnSwitch = [this](bool isOn) { told.push_back(isOn); };
  }
  float Place() { return Part<engine::Image>(object, "Bar").GetTransform().LocalPosition().x; }

  SceneObject& object = Show(switchLayout);
  Ref<PushSwitchBtn> widget = object.Get<PushSwitchBtn>();
  std::vector<bool> told;
};

TEST_F(SwitchTest, SlidesAndTellsOnce) {
  Tap(*widget);
  EXPECT_EQ(AD_AudioManager::Instance()->LastSFX(), 7);
  EXPECT_EQ(Part<engine::Text>(object, "Label").Content(), "OFF");
  EXPECT_THAT(told, IsEmpty()) << "it is on its way";
  Steps(10);
  EXPECT_THAT(told, ElementsAre(false));
  EXPECT_EQ(Place(), 36);
  EXPECT_TRUE(Part<engine::Image>(object, "Off").Owner()->ActiveSelf());

  widget->RemoveClick();
  Tap(*widget);
  EXPECT_FALSE(widget->pro_SwitchState());
  widget->AddClick();
  Tap(*widget);
  EXPECT_TRUE(widget->pro_SwitchState());
}

TEST_F(SwitchTest, IsSetAtOnceWhileItSlides) {
  Tap(*widget);
  Steps(2);
  widget->SetSwitchState(true);
  EXPECT_EQ(Place(), -36);
  Steps(10);
  EXPECT_EQ(Place(), -36);
  EXPECT_THAT(told, IsEmpty());
}

// On the sandbox's screen of widgets, a script listens to them.
TEST_F(SandboxScreens, TellScriptsHowWidgetsAreUsed) {
  screens.LoadUISystem("UI_SYSTEM_WIDGETS");
  Steps(2);
  EXPECT_EQ(TextOf("Told"), "ScrollController: page 1");
  Tap("Plus");
  EXPECT_EQ(TextOf("Told"), "ExProgressBar: cur 30, max 200, min 0");
  Tap("Switch");
  Steps(3);
  EXPECT_EQ(TextOf("Told"), "Switch: isSwitchOn false") << "it lies on the button that it listens to";
}

}  // namespace
