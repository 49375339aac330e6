#include "engine/codecs/Text.h"
#include "render/audio/AD_AudioChannel.h"
#include "render/audio/AD_AudioClip.h"
#include "support/Hearing.h"
#include "support/OutlivesEvent.h"
#include "support/SandboxBundles.h"
#include "ui/SandboxScreens.h"
#include "ui/WidgetsScreen.h"
#include "ui/widgets/ExProgressBar.h"
#include "ui/widgets/PushSwitchBtn.h"

namespace {

using engine::Button;
using engine::InputField;
using engine::Slider;
using testing::ElementsAre;
using testing::IsEmpty;

// With the sandbox's sounds.
struct AudibleWidgets : WidgetsScreen {
  AudibleWidgets() {
    engine::RegisterSoundAssetKind();
    LC_DBManager::m_kHotUpdateFolder = BuildPaths::Package() + "/GameData";
    LC_DBManager::Instance()->InitFromHotFix();
    LC_DBManager::m_kHotUpdateFolder.clear();
    OpenSandboxBundles({"pt_audio.bd"});
    for (const char* name : {"sfx_button", "sfx_click_building", "sfx_click_work"})
      pools.AddPrefabPool(UT_PrefabPoolManager::PrefabType::PT_AUDIO, name, false,
                          &UT_PrefabPoolManager::_loadResource);
    AD_AudioManager::Instance()->Init();
  }
  // Those that have started since the last call.
  static std::string Sounds() {
    auto& effects =
        *AD_AudioManager::Instance()->GetChannelByType(AD_AudioManager::AudioChannelType::ACT_SFX);
    std::string names;
    for (const auto& clip : effects.Clips()) names += clip->Clip() ? clip->AudioResName() : "missing";
    effects.Stop();
    return names;
  }
};

struct ChooserTest : AudibleWidgets {
  ChooserTest() {
    chooser->OnValueChange = [this](float max, float min, float cur) {
      told.push_back(engine::Concat(min, "<", cur, "<", max));
    };
    slider.Changed.Add(OutlivesEvent([this](float value) { others.push_back(value); }));
  }
  std::vector<std::string> Told() { return std::exchange(told, {}); }
  void Type(const char* text) {
    typed.SetContent(text);
    typed.Ended.Raise(text);
  }

  Ref<ExProgressBar> chooser = &Part<ExProgressBar>("Chooser");
  Slider& slider = Part<Slider>("Chooser/Slider");
  InputField& typed = Part<InputField>("Chooser/Number");
  std::vector<std::string> told;
  std::vector<float> others;  // what somebody else hears of the slider
};

TEST_F(ChooserTest, StepsUpToItsThreshold) {
  chooser->SetValueThreshold(20, 10, 0, 5, 7, true);
  EXPECT_THAT(Told(), ElementsAre("0<7<20"));
  EXPECT_EQ(typed.Content(), "7");
  EXPECT_EQ(Part<engine::Text>("Chooser/Most").Content(), "/20");
  Tap(Part<Button>("Chooser/Plus"));
  EXPECT_THAT(Told(), ElementsAre("0<10<20"));
  chooser->SetCurValue(15);
  EXPECT_EQ(chooser->GetCurValue(), 10) << "pulled back";
  EXPECT_THAT(Told(), IsEmpty());
  chooser->SetCurValue(3);
  Tap(Part<Button>("Chooser/Minus"));
  EXPECT_THAT(Told(), ElementsAre("0<3<20", "0<0<20"));

  chooser->SetValueThreshold(20, 30, 0, 0, 1, false);
  Tap(Part<Button>("Chooser/Plus"));
  EXPECT_NEAR(chooser->GetCurValue(), 1.01f, 0.0001f) << "the least step";
  chooser->SetValueThreshold(20, 0, 0, 1, 5, true);
  EXPECT_FALSE(slider.Enabled());
  Tap(Part<Button>("Chooser/Plus"));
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
  Sounds();
  chooser->SetValueThresholdWithoutAction(500, 400, 100, 1, 450, true);
  EXPECT_EQ(chooser->GetCurValue(), 400);
  chooser->SetValueThresholdWithoutAction(2.5f, 2.5f, 0, 1, 2.5f, true);
  chooser->SetValueThresholdWithoutAction(0, 0, 1, 1, 1, true);  // there is nothing to choose from
  chooser->SetValueThresholdWithoutAction(5, 5, 0, 1, 3, true);
  EXPECT_EQ(typed.Content(), "3");
  EXPECT_THAT(Told(), IsEmpty());
  EXPECT_THAT(others, IsEmpty());
  EXPECT_EQ(Sounds(), "");

  // Everybody listens as before.
  chooser->SetCurValue(2);
  EXPECT_THAT(Told(), ElementsAre("0<2<5"));
  EXPECT_THAT(others, ElementsAre(2));
  EXPECT_EQ(Sounds(), "sfx_click_work") << "the sound of the way down";
  chooser->SetCurValue(4);
  EXPECT_EQ(Sounds(), "sfx_click_building");
}

TEST_F(AudibleWidgets, ClickAlsoWhenTheirScreenCloses) {
  Button& button = Part<Button>("Entry/Plus");
  button.Clicked.SetLayoutCalls({{panel, "SetActive", false}});
  Tap(button);
  EXPECT_FALSE(panel->ActiveSelf());
  EXPECT_EQ(Sounds(), "sfx_button");
}

struct SwitchTest : AudibleWidgets {
  SwitchTest() {
    widget->OnSwitch = [this](bool isOn) { told.push_back(isOn); };
  }
  float Place() { return Part<engine::Image>("Switch/Bar").GetTransform().LocalPosition().x; }

  Ref<PushSwitchBtn> widget = &Part<PushSwitchBtn>("Switch");
  std::vector<bool> told;
};

TEST_F(SwitchTest, SlidesAndTellsOnce) {
  Tap(*widget);
  EXPECT_EQ(Sounds(), "sfx_button");
  EXPECT_EQ(Part<engine::Text>("Switch/State").Content(), "OFF");
  EXPECT_THAT(told, IsEmpty()) << "it is on its way";
  Steps(10);
  EXPECT_THAT(told, ElementsAre(false));
  EXPECT_EQ(Place(), 88);
  EXPECT_TRUE(Part<engine::Image>("Switch/Off").Owner()->ActiveSelf());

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
  EXPECT_EQ(Place(), -88);
  Steps(10);
  EXPECT_EQ(Place(), -88);
  EXPECT_THAT(told, IsEmpty());
}

// On the sandbox's screen of widgets, a script listens to them.
TEST_F(SandboxScreens, TellScriptsHowWidgetsAreUsed) {
  screens.LoadUISystem("UI_SYSTEM_WIDGETS");
  Steps(2);
  EXPECT_EQ(TextOf("Told"), "ScrollController: page 1");
  Tap("Chooser/Plus");
  EXPECT_EQ(TextOf("Told"), "ExProgressBar: cur 30, max 200, min 0");
  Tap("Switch");
  Steps(3);
  EXPECT_EQ(TextOf("Told"), "Switch: isSwitchOn false") << "it lies on the button that it listens to";
}

}  // namespace
