// The server tells everything anew while the player is in the middle of something. Nothing of that may
// change.
#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "engine/codecs/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/RowList.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Toggle.h"
#include "protocol/Item.h"
#include "protocol/Player.h"
#include "protocol/Unit.h"
#include "protocol/World.h"
#include "server/Letters.h"
#include "server/world/Land.h"
#include "ui/core/UI_Manager.h"
#include "walks/WorldMapWalk.h"

namespace {

using engine::Concat;
using engine::InputField;
using engine::Ref;
using engine::ScrollView;
using engine::Slider;
using engine::Toggle;

struct News : WorldMapWalk {
  template <class T, class F>
  static void ForEach(F visit) {
    for (const Ref<T>& widget : engine::Scenes::FindAll<T>())
      if (widget && widget->Owner()->ActiveInHierarchy()) visit(*widget);
  }

  // As if he had used each widget in view.
  void Use() {
    ForEach<Slider>([](Slider& slider) {
      if (slider.Interactable()) slider.SetFraction(0.4f);
    });
    ForEach<InputField>([](InputField& field) {
      if (!field.Interactable()) return;
      field.SetContent("2");
      field.Focus();
    });
    ForEach<ScrollView>([](ScrollView& list) { list.SetPosition({0.4f, 0.6f}); });
    Pass(1);
  }
  // What he has typed, chosen, scrolled to and taken up.
  static std::vector<std::string> Present() {
    std::vector<std::string> present;
    const auto note = [&](const engine::Component& widget, const auto&... values) {
      const engine::Transform* parent = widget.GetTransform().Parent();
      present.push_back(
          Concat(parent ? parent->Owner()->Name() : "", "/", widget.Owner()->Name(), " ", values...));
    };
    ForEach<InputField>([&](const InputField& field) {
      note(field, field.Content(), field.IsFocused() ? " is being typed in" : "");
    });
    ForEach<Toggle>([&](const Toggle& toggle) { note(toggle, toggle.IsOn()); });
    ForEach<Slider>([&](const Slider& slider) {
      if (slider.Interactable()) note(slider, slider.Value());
    });
    ForEach<ScrollView>([&](const ScrollView& list) {
      if (!list.Content()) return;
      note(list, list.Content()->AnchoredPosition().x, " ", list.Content()->AnchoredPosition().y);
      if (const auto* rows = dynamic_cast<const engine::RowList*>(&list); rows && rows->ListPosition() > 0)
        note(list, testing::PrintToString(VisibleTexts(rows->Rows().front())));
    });
    for (const char* screen : {"UI_SYSTEM_BUILDING_ACTION_LIST", "UI_SYSTEM_BUILDING_CONFIRM", menu,
                               "UI_SYSTEM_MOVE_CITY_CONFIRM", "UI_SYSTEM_ORDER"})
      if (const auto root = UI_Manager::Instance()->GetUISystem(screen))
        present.push_back(Concat(screen, " ", testing::PrintToString(VisibleTexts(root))));
    if (City() && City()->CurMovingCityObject()) {
      const engine::Rect place = City()->CurMovingCityObject()->GetPosRect();
      present.push_back(Concat("in hand ", place.x, " ", place.y));
    }
    return present;
  }
  static Ref<LC_Scene_MainCity> City() { return LC_SceneManager::Instance()->GetMainCity(); }

  // More letters and troops; and the item comes into the bag, or goes.
  static void Change(Account& account, uint32_t letters, uint32_t item) {
    const auto mail = account.Get<Protocol::ST_MailAsset_PB>("as_mail");
    while (letters-- > 0) AddLetter(*mail, 20002074, "Ada", startTime + 60 * mail->mailList.size());
    account.Set("as_mail", *mail);
    const auto bag = account.Get<Protocol::ST_Asset_ItemPack_PB>("as_itempack");
    if (!std::erase_if(bag->itemList, [item](const auto& held) { return held->itemId == item; }))
      bag->itemList.push_back(std::make_shared<Protocol::ST_ItemEntry_PB>(
          Protocol::ST_ItemEntry_PB{.itemId = item, .itemNum = 5}));
    account.Set("as_itempack", *bag);
    const auto units = account.Get<Protocol::ST_UnitAsset_PB>("as_unit");
    for (const auto& unit : units->units) ++unit->unitnum;
    account.Set("as_unit", *units);
  }
  void TellEverythingAnew() {
    OnServer([](Account& account) {
      account = Account::Load(account.Save());
      Change(account, 1, 5180001);
    });
    Pass(3);
  }
};

TEST_F(News, LeaveWhatThePlayerIsDoing) {
  OnServer([](Account& account) {
    for (uint32_t item = 5180002; item <= 5180009; ++item) Change(account, 1, item);
  });
  LogIn();
  const auto tap = [this](std::vector<Target> buttons) {
    return [this, buttons] {
      for (const Target& button : buttons) Tap(button);
    };
  };
  const auto select = [](int32_t type) {
    return [type] { City()->SetCurSelectCityObject(City()->GetBuildingBaseByType(type).front()); };
  };
  const std::pair<const char*, std::function<void()>> doings[] = {
      {"his name", tap({{mainScreen, "Player"}})},
      {"a portrait", tap({{mainScreen, "Player"}, {"UI_SYSTEM_PLAYERINFO", "Change"}})},
      {"supplies", tap({{mainScreen, "Metal/More"}})},
      {"buildings", tap({{mainScreen, "BuildButton"}})},
      {"the campaign", tap({{mainScreen, "Campaign"}})},
      {"troops", tap({"Troops", {"UI_SYSTEM_UNITS", "Tab2"}})},
      {"a team", tap({"Troops", {"UI_SYSTEM_UNITS", "Team1"}})},
      {"the bag", tap({"Bag"})},
      {"letters", tap({"Letters"})},
      {"allies", tap({"Allies"})},
      {"the ranking", tap({"Ranking"})},
      {"settings", tap({"Settings"})},
      {"the chat", tap({{mainScreen, "Chat/Words"}})},
      {"a conversation", tap({{mainScreen, "Conversations"}, "How is your city doing?"})},
      {"a selected building", select(1020000)},
      {"an order",
       [&] {
         select(1060000)();
         Tap({"UI_SYSTEM_BUILDING_ACTION_LIST", "Btn_Action_Heal"});
       }},
      {"a new building", [&] { City()->BuildNewBuilding(1110000); }},
      {"a moved building", [&] { City()->StartDraging(City()->GetBuildingBaseByType(1020000).front()); }},
      {"a march",
       [&] {
         EnterWorld();
         TapTile(308, 299);
         Tap({menu, "Station"});
       }},
      {"the city",
       [&] {
         TapTile(308, 299);
         Tap({menu, "Move"});
       }},
  };
  for (const auto& [what, begin] : doings) {
    begin();
    Pass(1);
    Use();
    const std::vector<std::string> before = Present();
    TellEverythingAnew();
    EXPECT_EQ(Present(), before) << what;
    if (City()) City()->OnPanelClickCancel();
    while (!UI_Manager::Instance()->IsMainUIInTop()) {
      Back();
      Pass(0.5f);
    }
  }
}

TEST_F(News, OpenTheNextLetterWhenThePresentOneGoes) {
  const auto dropLetters = [this](size_t count) {
    OnServer([count](Account& account) {
      const auto mail = account.Get<Protocol::ST_MailAsset_PB>("as_mail");
      mail->mailList.erase(mail->mailList.begin(), mail->mailList.begin() + std::ptrdiff_t(count));
      account.Set("as_mail", *mail);
    });
  };
  LogIn();
  Tap("Letters");
  See({"UI_SYSTEM_LETTERS", "Take"});
  dropLetters(1);
  SeeText({"UI_SYSTEM_LETTERS", "Page"}, "The mill was attacked");
  dropLetters(2);
  SeeNo({"UI_SYSTEM_LETTERS", "Share"});
  Back();
  Tap("Letters");
  SeeScreen("UI_SYSTEM_LETTERS");
}

TEST_F(News, ShowANewLetterAboveTheOthers) {
  windowSize = {693, 1232};  // where the list's position is rounded
  LogIn();
  Tap("Letters");
  const auto list = See({"UI_SYSTEM_LETTERS", "Letters"})->Get<engine::RowList>();
  for (int letters = 4; letters < 12; ++letters) {
    OnServer([](Account& account) { Change(account, 1, 5180001); });
    WaitUntil([&] { return list->Count() == letters; });
    EXPECT_EQ(list->FirstIndex(), 0) << letters;
  }
}

TEST_F(News, LimitTheNumberThatIsBeingTyped) {
  constexpr const char* bag = "UI_SYSTEM_BACKPACK";
  const auto hold = [this](uint32_t boxes) {
    OnServer([boxes](Account& account) {
      const auto box = std::make_shared<Protocol::ST_ItemEntry_PB>(
          Protocol::ST_ItemEntry_PB{.itemId = 5200003, .itemNum = boxes});
      account.Set("as_itempack", Protocol::ST_Asset_ItemPack_PB{.itemList = {box}});
    });
  };
  hold(12);
  LogIn();
  Tap("Bag");
  Type({bag, "Number"}, "10");
  hold(8);
  SeeText({bag, "Count"}, "8");
  Tap({bag, "Use"});
  SeeNo({bag, "Count"});
}

TEST_F(News, TellWhenSomethingElseStandsOnATile) {
  const auto moveBob = [this](const char* x, const char* y) { As("bob", "movecity", {{"x", x}, {"y", y}}); };
  As("bob", "getdirtydata");
  uint64_t bob = 0;
  OnServer("bob", [&](const Account& account) { bob = account.Uid(); });
  LogIn();
  EnterWorld();
  TapEntry(EntryOf(playerCity, bob));
  SeeScreen(menu);
  moveBob("300", "304");
  SeeNoScreen(menu);
  Pass(8);  // until he has landed
  TapEntry(EntryOf(playerCity, bob));
  Tap({menu, "Transport"});
  SeeScreen("UI_SYSTEM_ORDER");
  moveBob("296", "304");
  SeeNoScreen("UI_SYSTEM_ORDER");

  LookAt(306, 300);
  TapTile(306, 300);
  Tap({menu, "Move"});
  const auto confirm = See({"UI_SYSTEM_MOVE_CITY_CONFIRM", "ConfirmButton"})->Get<engine::Button>();
  EXPECT_TRUE(confirm->Interactable());
  moveBob("306", "300");
  WaitUntil([&] { return !confirm->Interactable(); });
  Tap({"UI_SYSTEM_MOVE_CITY_CONFIRM", "CancelButton"});

  const auto mine = EntryOf(sharedMine);
  DismissGuide(mine, "MINE");
  TapEntry(mine);
  Tap({menu, "Gather"});
  for (const uint64_t holder : {ada, uint64_t(0), boran, grim}) {
    SeeScreen("UI_SYSTEM_ORDER");
    Server().Game().WithWorld([&](World& world) { Land(world).Change(mine->m_ullID).uid = holder; });
    WaitUntil([&] { return mine->m_kSimpleDataInfo->uid == holder; });
    Pass(0.5f);
  }
  SeeNoScreen("UI_SYSTEM_ORDER");
}

}  // namespace
