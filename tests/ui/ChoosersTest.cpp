#include "app/lua/LC_LuaComponent.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/RowList.h"
#include "ui/WidgetFixture.h"
#include "ui/widgets/ScrollController.h"
#include "ui/widgets/UI_ScrollerFitter.h"
#include "ui/widgets/UI_SelectionEntry.h"

namespace {

using engine::Toggle;
using testing::ElementsAre;

// With a script that notes the pages that it is told of.
struct PagesTest : WidgetFixture {
  PagesTest() {
    Open("lua/lua.lab", {{"lua_Global.lua", "pages = ''"}});
    Open("lua/lua_ui.lab", {{"pages.lua", R"(
      local Pages = {}
      function Pages.OnPage(index) pages = pages .. index .. ' ' end
      Pages.OnScrollerChange = Pages.OnPage
      return Pages)"}});
  }
  std::string Pages() {
    const engine::LuaTable globals = LC_LuaManager::Instance()->LuaState()->Globals();
    const std::string pages = globals.Get<std::string>("pages");
    globals.Set("pages", "");
    return pages;
  }
};

constexpr const char* bannerLayout = R"({
  "rect": {"Pivot": [0, 0.5], "SizeDelta": [400, 200]},
  "components": [
    {"$class": "Image", "Color": [0.09, 0.12, 0.16]}, {"$class": "ClipArea"},
    {"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/pages"},
    {"$class": "ScrollController", "Content": {"$ref": "Content"}, "m_kContent": {"$ref": "Content"},
     "ScrollsVertically": false, "m_kPointRoot": {"$ref": "Points"}, "m_kPoint": {"$ref": "Point"},
     "m_kLuaComp": {"$ref": "Widget"}}],
  "children": [
    {"name": "Content",
     "rect": {"AnchorMin": [0, 0], "AnchorMax": [0, 1], "Pivot": [0, 0.5], "SizeDelta": [1200, 0]},
     "components": [{"$class": "GridGroup", "CellSize": [400, 200], "Constraint": "Rows", "ConstraintCount": 1}],
     "children": [
       {"name": "1", "rect": {}, "components": [{"$class": "Image", "Color": [0.22, 0.58, 0.42]}]},
       {"name": "2", "rect": {}, "components": [{"$class": "Image", "Color": [0.35, 0.43, 0.52]}]},
       {"name": "3", "rect": {}, "components": [{"$class": "Image", "Color": [0.70, 0.29, 0.24]}]}]},
    {"name": "Points", "rect": {"AnchoredPosition": [0, -80], "SizeDelta": [200, 30]},
     "components": [{"$class": "HorizontalGroup", "ChildAnchor": "MiddleCenter", "Spacing": 10, "ExpandsWidth": false}],
     "children": [
       {"name": "Point", "rect": {"SizeDelta": [24, 24]},
        "components": [
          {"$class": "Image", "Sprite": {"$asset": "UICommonAtlas", "part": "disc", "bundle": "uicommonatlas.bd"}},
          {"$class": "Toggle", "OnGraphic": {"$ref": "Mark"}}],
        "children": [{"name": "Mark", "rect": {"SizeDelta": [14, 14]},
                      "components": [{"$class": "Image", "Color": [0.09, 0.12, 0.16], "IsTarget": false}]}]}]}]
})";

struct BannerTest : PagesTest {
  BannerTest() {
    banner->InitPoints("OnPage", 0);
    Steps(1);
  }
  // Each dot as it shows.
  std::string Dots() {
    std::string dots;
    for (const engine::Transform* each : object->GetTransform().Child("Points")->Children())
      dots += each->Get<Toggle>()->IsOn() ? 'x' : '.';
    return dots;
  }
  float Place() { return object->GetTransform().Child("Content")->LocalPosition().x; }

  SceneObject* object = &Show(bannerLayout);
  Ref<ScrollController> banner = object->Get<ScrollController>();
};

TEST_F(BannerTest, TurnsToAPage) {
  EXPECT_EQ(Pages(), "0 ");
  EXPECT_EQ(Dots(), "x..");
  banner->SetIndex(10);
  EXPECT_EQ(Dots(), "..x");
  Steps(15);
  EXPECT_NEAR(Place(), -800, 0.5f);
  banner->SetIndex(-1);
  banner->SetIndex(0);
  EXPECT_EQ(Pages(), "2 0 ");
  Tap(*object->GetTransform().Child("Points")->ChildAt(1));
  EXPECT_EQ(Dots(), ".x.");
  Tap(*object->GetTransform().Child("Points")->ChildAt(0));
  EXPECT_EQ(Dots(), "x..");
  EXPECT_EQ(Pages(), "1 0 ");
}

TEST_F(BannerTest, FollowsTheFinger) {
  Drag(*banner, {-20, -20, -6});
  EXPECT_EQ(Dots(), ".x.");
  Drag(*banner, {-60, -60, -4});
  EXPECT_EQ(Dots(), ".x.") << "too slow";
  Steps(15);
  EXPECT_NEAR(Place(), -400, 0.5f) << "back again";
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
}

constexpr const char* pagerLayout = R"({
  "rect": {"SizeDelta": [100, 100]},
  "components": [
    {"$class": "Image", "Color": [0.09, 0.12, 0.16]}, {"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/pages"},
    {"$class": "RowList", "Content": {"$ref": "Content"}, "Direction": "Horizontal"},
    {"$class": "UI_ScrollerFitter", "m_kLuaComp": {"$ref": "Widget"}, "m_kCreateToggle": true,
     "m_kTogglePrefab": {"$ref": "Dot"}}],
  "children": [
    {"name": "Content",
     "rect": {"AnchorMin": [0, 0], "AnchorMax": [0, 1], "Pivot": [0, 0.5], "SizeDelta": [0, 0]},
     "components": [{"$class": "GridGroup", "CellSize": [100, 100], "Spacing": [20, 0], "Constraint": "Rows",
                     "ConstraintCount": 1}]},
    {"name": "Dots", "rect": {}, "children": [
      {"name": "Dot", "rect": {}, "components": [{"$class": "Toggle"}]}]}]
})";

struct PagerTest : PagesTest {
  PagerTest() {
    list->SetCreator([this](int) { return &SceneObject::NewRect("row"); });
    list->SetCount(4);
    list->Refresh();
    Steps(2);
  }
  std::string Dots() {
    std::string dots;
    for (const auto& toggle : object->GetAllBelow<Toggle>()) dots += toggle->IsOn() ? 'x' : '.';
    return dots;
  }

  SceneObject* object = &Show(pagerLayout);
  Ref<engine::RowList> list = object->Get<engine::RowList>();
  Ref<UI_ScrollerFitter> pager = object->Get<UI_ScrollerFitter>();
};

TEST_F(PagerTest, ComesToRestOnAPage) {
  pager->SetPosIndex(2);
  Steps(60);
  EXPECT_NEAR(list->HorizontalPosition(), 2 / 3.0f, 0.001f);
  EXPECT_EQ(Dots(), "..x.");
  Drag(*pager, {12, 12, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0});  // held still at the end
  Steps(60);
  EXPECT_NEAR(list->HorizontalPosition(), 2 / 3.0f, 0.001f) << "the nearest one";
  Drag(*pager, {30, 30, 30});
  Steps(60);
  EXPECT_LT(pager->PosIndex(), 2) << "thrown back";
  EXPECT_NEAR(list->HorizontalPosition(), static_cast<float>(pager->PosIndex()) / 3, 0.001f);
}

TEST_F(PagerTest, HasADotForEachPage) {
  const auto count = [&](int pages) {
    list->SetCount(pages);
    list->Refresh();
    Steps(2);
    return Dots();
  };
  EXPECT_EQ(count(3), "x..") << "the last one was out of view";
  EXPECT_EQ(count(0), "");
  EXPECT_EQ(count(2), "x.");
}

TEST_F(PagerTest, TurnsPagesByTime) {
  engine::ClassInfo::Find("UI_ScrollerFitter")->FindField("AutoSwitch")->write(pager.Get(), true);
  Steps(45, 0.1f);
  EXPECT_EQ(Pages(), "0 1 2 3 0 ");
}

constexpr const char* entryLayout = R"({
  "rect": {"SizeDelta": [300, 60]},
  "components": [{"$class": "UI_SelectionEntry", "m_kPreButton": {"$ref": "Minus"}, "m_kNextButton": {"$ref": "Plus"},
                  "m_kInputField": {"$ref": "Input"}}],
  "children": [
    {"name": "Minus", "rect": {"AnchoredPosition": [-120, 0], "SizeDelta": [48, 48]},
     "components": [{"$class": "Image"}, {"$class": "Button", "Clicked": [
       {"target": {"$ref": "Widget"}, "operation": "OnPreButtonHandler"}]}]},
    {"name": "Plus", "rect": {"AnchoredPosition": [120, 0], "SizeDelta": [48, 48]},
     "components": [{"$class": "Image"}, {"$class": "Button", "Clicked": [
       {"target": {"$ref": "Widget"}, "operation": "OnNextButtonHandler"}]}]},
    {"name": "Input", "rect": {"SizeDelta": [160, 48]},
     "components": [{"$class": "Image"}, {"$class": "InputField", "Text": {"$ref": "Typed"},
       "Placeholder": {"$ref": "Hint"}, "Changed": [{"target": {"$ref": "Widget"}, "operation": "OnInoutChanged"}]}],
     "children": [{"name": "Typed", "rect": {}, "components": [{"$class": "Text"}]},
                  {"name": "Hint", "rect": {}, "components": [{"$class": "Text"}]}]}]
})";

struct EntryTest : WidgetFixture {
  uint64_t Type(const char* text) {
    input_.SetContent(text);
    return entry->GetInoutValue();
  }
  uint64_t Press(const char* button) {
    Tap(Part<engine::Button>(object, button));
    return entry->GetInoutValue();
  }
  bool CanPress(const char* button) { return Part<engine::Button>(object, button).IsUsable(); }

  SceneObject& object = Show(entryLayout);
  Ref<UI_SelectionEntry> entry = object.Get<UI_SelectionEntry>();
  engine::InputField& input_ = Part<engine::InputField>(object, "Input");
};

TEST_F(EntryTest, StaysWithinItsLimits) {
  entry->Init(3, 20, 1, 5);
  EXPECT_EQ(Press("Minus"), 1);
  EXPECT_FALSE(CanPress("Minus"));
  EXPECT_EQ(Press("Plus"), 6);
  EXPECT_EQ(Type("19"), 19);
  EXPECT_EQ(Press("Plus"), 20);
  EXPECT_FALSE(CanPress("Plus"));
  EXPECT_EQ(Type("500"), 20);
  EXPECT_EQ(Type("0"), 1);
  EXPECT_EQ(input_.Content(), "1");
  EXPECT_EQ(Type("12"), 12);
  EXPECT_EQ(Type(""), 3);
  EXPECT_EQ(Part<engine::Text>(object, "Input/Hint").Content(), "3");
}

TEST_F(EntryTest, HasNoMaximumThatIsBelowItsMinimum) {
  entry->Init(1, 0, 1, 5);
  EXPECT_EQ(Type("7"), 7);
  EXPECT_EQ(Press("Plus"), 12);
  EXPECT_EQ(Type("18446744073709551613"), UINT64_MAX - 2);
  EXPECT_EQ(Press("Plus"), UINT64_MAX);
  EXPECT_TRUE(CanPress("Plus"));
}

TEST_F(WidgetFixture, ShowsWhichTabIsOn) {
  SceneObject& tabs = Show(R"({
    "rect": {}, "components": [{"$class": "ToggleGroup"}, {"$class": "UI_ToggleGroupTool"}],
    "children": [
      {"name": "A", "rect": {}, "components": [{"$class": "Toggle", "IsOn": true, "Group": {"$ref": "Widget"},
                                                "OnGraphic": {"$ref": "A/On"}}],
       "children": [{"name": "On", "rect": {}, "components": [{"$class": "Image"}],
                     "children": [{"name": "Arrow", "rect": {}}]},
                    {"name": "Text", "rect": {}, "components": [{"$class": "Text"}]}]},
      {"name": "B", "rect": {}, "components": [{"$class": "Toggle", "Group": {"$ref": "Widget"}}],
       "children": [{"name": "Text", "rect": {}, "components": [{"$class": "Text"}]}]}]})");
  const auto redOf = [&](const char* text) { return Part<engine::Text>(tabs, text).GetColor().r * 255; };
  SceneObject& arrow = *tabs.GetTransform().Child("A/On/Arrow")->Owner();
  EXPECT_TRUE(arrow.ActiveSelf());
  EXPECT_NEAR(redOf("A/Text"), 218, 0.1f);
  EXPECT_NEAR(redOf("B/Text"), 130, 0.1f);
  Part<Toggle>(tabs, "B").SetIsOn(true);
  EXPECT_FALSE(arrow.ActiveSelf());
  EXPECT_NEAR(redOf("A/Text"), 130, 0.1f);
  EXPECT_NEAR(redOf("B/Text"), 218, 0.1f);
}

}  // namespace
