#include "engine/core/ClassInfo.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/RowList.h"
#include "ui/WidgetsScreen.h"
#include "ui/widgets/ScrollController.h"
#include "ui/widgets/UI_ScrollerFitter.h"
#include "ui/widgets/UI_SelectionEntry.h"

namespace {

using engine::Toggle;

struct BannerTest : WidgetsScreen {
  BannerTest() {
    banner->m_bAutoScroll = false;
    banner->InitPoints("OnPage", 0);
    Steps(1);
  }
  std::string Dots() { return WidgetsScreen::Dots("Banner/Points"); }
  float Place() { return Part<engine::Transform>("Banner/Pages").LocalPosition().x; }

  Ref<ScrollController> banner = &Part<ScrollController>("Banner");
};

TEST_F(BannerTest, TurnsToAPage) {
  EXPECT_EQ(Pages(), "0 ");
  EXPECT_EQ(Dots(), "x..");
  banner->SetIndex(10);
  EXPECT_EQ(Dots(), "..x");
  Steps(15);
  EXPECT_NEAR(Place(), -2 * 944, 0.5f);
  banner->SetIndex(-1);
  banner->SetIndex(0);
  EXPECT_EQ(Pages(), "2 0 ");
  Tap(*Part<engine::Transform>("Banner/Points").ChildAt(1));
  EXPECT_EQ(Dots(), ".x.");
  Tap(*Part<engine::Transform>("Banner/Points").ChildAt(0));
  EXPECT_EQ(Dots(), "x..");
  EXPECT_EQ(Pages(), "1 0 ");
}

TEST_F(BannerTest, FollowsTheFinger) {
  Drag(*banner, {-20, -20, -6});
  EXPECT_EQ(Dots(), ".x.");
  Drag(*banner, {-60, -60, -4});
  EXPECT_EQ(Dots(), ".x.") << "too slow";
  Steps(15);
  EXPECT_NEAR(Place(), -944, 0.5f) << "back again";
  Drag(*banner, {60, 40});
  EXPECT_EQ(Dots(), "x..");
  Drag(*banner, {60, 40});
  EXPECT_EQ(Dots(), "x..");
}

TEST_F(BannerTest, TurnsByItselfThereAndBack) {
  Pages();
  banner->m_bAutoScroll = true;
  banner->m_fScrollDeltaTime = 1;
  Steps(60);
  EXPECT_EQ(Pages(), "") << "a second is too short";
  banner->m_fScrollDeltaTime = 1.5f;
  Steps(165);
  EXPECT_EQ(Pages(), "1 2 1 0 1 2 ");
  Hold(*banner, 5);
  EXPECT_EQ(Pages(), "");
}

struct PagerTest : WidgetsScreen {
  PagerTest() { Fill(4); }
  std::string Fill(int count) {
    list->SetCreator([](int) { return &SceneObject::NewRect("row"); });
    list->SetCount(count);
    list->Refresh();
    Steps(2);
    return Dots("Signs");
  }

  Ref<engine::RowList> list = &Part<engine::RowList>("Pager");
  Ref<UI_ScrollerFitter> pager = &Part<UI_ScrollerFitter>("Pager");
};

TEST_F(PagerTest, ComesToRestOnAPage) {
  pager->SetPosIndex(2);
  Steps(60);
  EXPECT_NEAR(list->HorizontalPosition(), 2 / 3.0f, 0.001f);
  EXPECT_EQ(Dots("Signs"), "..x.");
  Drag(*pager, {12, 12, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0});  // held still at the end
  Steps(60);
  EXPECT_NEAR(list->HorizontalPosition(), 2 / 3.0f, 0.001f) << "the nearest one";
  Drag(*pager, {240, 240, 240});
  Steps(60);
  EXPECT_LT(pager->PosIndex(), 2) << "thrown back";
  EXPECT_NEAR(list->HorizontalPosition(), static_cast<float>(pager->PosIndex()) / 3, 0.001f);
}

TEST_F(PagerTest, HasADotForEachPage) {
  EXPECT_EQ(Fill(3), "x..") << "the last one was out of view";
  EXPECT_EQ(Fill(0), "");
  EXPECT_EQ(Fill(2), "x.");
}

TEST_F(PagerTest, TurnsPagesByTime) {
  engine::ClassInfo::Find("UI_ScrollerFitter")->FindField("AutoSwitch")->write(pager.Get(), true);
  Steps(45, 0.1f);
  EXPECT_EQ(Pages(), "0 1 2 3 0 ");
  Hold(*pager, 5);
  EXPECT_EQ(Pages(), "");
}

struct EntryTest : WidgetsScreen {
  uint64_t Type(const char* text) {
    input_.SetContent(text);
    return entry->GetInoutValue();
  }
  uint64_t Press(const engine::Button& button) {
    Tap(button);
    return entry->GetInoutValue();
  }

  Ref<UI_SelectionEntry> entry = &Part<UI_SelectionEntry>("Entry");
  const engine::Button& minus = Part<engine::Button>("Entry/Minus");
  const engine::Button& plus = Part<engine::Button>("Entry/Plus");
  engine::InputField& input_ = Part<engine::InputField>("Entry/Number");
};

TEST_F(EntryTest, StaysWithinItsLimits) {
  entry->Init(3, 20, 1, 5);
  EXPECT_EQ(Press(minus), 1);
  EXPECT_FALSE(minus.IsUsable());
  EXPECT_EQ(Press(plus), 6);
  EXPECT_EQ(Type("19"), 19);
  EXPECT_EQ(Press(plus), 20);
  EXPECT_FALSE(plus.IsUsable());
  EXPECT_EQ(Type("500"), 20);
  EXPECT_EQ(Type("0"), 1);
  EXPECT_EQ(input_.Content(), "1");
  EXPECT_EQ(Type("12"), 12);
  EXPECT_EQ(Type(""), 3);
  EXPECT_EQ(Part<engine::Text>("Entry/Number/Hint").Content(), "3");
}

TEST_F(EntryTest, HasNoMaximumThatIsBelowItsMinimum) {
  entry->Init(1, 0, 1, 5);
  EXPECT_EQ(Type("7"), 7);
  EXPECT_EQ(Press(plus), 12);
  EXPECT_EQ(Type("18446744073709551613"), UINT64_MAX - 2);
  EXPECT_EQ(Press(plus), UINT64_MAX);
  EXPECT_TRUE(plus.IsUsable());
}

TEST_F(WidgetsScreen, ShowsWhichTabIsOn) {
  const auto redOf = [&](const char* text) { return Part<engine::Text>(text).GetColor().r * 255; };
  const SceneObject& arrow = *Part<engine::Transform>("Tabs/Tab1/On/Arrow").Owner();
  EXPECT_TRUE(arrow.ActiveSelf());
  EXPECT_NEAR(redOf("Tabs/Tab1/Label"), 218, 0.1f);
  EXPECT_NEAR(redOf("Tabs/Tab2/Label"), 130, 0.1f);
  Tap(Part<Toggle>("Tabs/Tab2"));
  EXPECT_FALSE(arrow.ActiveSelf());
  EXPECT_NEAR(redOf("Tabs/Tab1/Label"), 130, 0.1f);
  EXPECT_NEAR(redOf("Tabs/Tab2/Label"), 218, 0.1f);
}

}  // namespace
