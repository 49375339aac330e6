#include "city/jobs/UI_Component_Acceleration.h"
#include "engine/ui/widgets/Slider.h"
#include "protocol/City.h"
#include "protocol/Item.h"
#include "protocol/Player.h"
#include "ui/SandboxScreens.h"
#include "ui/core/UI_GlobalParameters.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/screens/UI_System_QucikUseItem.h"

namespace {

constexpr const char* screenId = "UI_SYSTEM_QUICK_USE_ITEM";
constexpr int32_t metal = 1, metalBox = 5200003;

struct QuickUseTest : SandboxScreens {
  QuickUseTest() {
    UI_Helper::InitStatic();
    screens.LoadUISystem("UI_SYSTEM_MAINCITYUI");
  }

  void Own(uint32_t boxes) {
    Protocol::ST_Asset_ItemPack_PB pack;
    pack.itemList.push_back(std::make_shared<Protocol::ST_ItemEntry_PB>());
    pack.itemList.back()->itemId = metalBox;
    pack.itemList.back()->itemNum = boxes;
    Receive("as_itempack", pack);
  }
  void OpenFor(uint64_t needed) {
    UI_GlobalParameters::SetGlobalParameter("QuickUseItemType", metal);
    UI_GlobalParameters::SetGlobalParameter("QuickUseItemTargetCount", needed);
    Open<UI_System_QucikUseItem>(screenId);
  }
};

TEST_F(QuickUseTest, LetsThePlayerChooseHowMany) {
  Own(3);
  Protocol::ST_CashAsset_PB cash;
  cash.cash1 = 500;
  Receive("as_resource", cash);
  OpenFor(2500);
  EXPECT_EQ(TextOf("Amounts"), "<color=#ff0000>500</color> / 2500");
  EXPECT_EQ(TextOf("Items/UI_Component_SpeedUp|/Name"), Say(63000010));
  EXPECT_EQ(TextOf("Items/UI_Component_SpeedUp|/Count"), "<color=white>3</color>");

  Tap("Items/UI_Component_SpeedUp|/Use");
  const auto expect = [&](const char* number, float fraction, const char* typed = nullptr) {
    EXPECT_EQ(TextOf("Chosen"), number);
    EXPECT_EQ(TextOf("Typed"), typed ? typed : number);
    EXPECT_FLOAT_EQ(Part<engine::Slider>("Slider").Value(), fraction);
  };
  expect("2", 2 / 3.0f);
  Tap("Amount/Plus");
  Tap("Amount/Plus");
  expect("3", 1);
  Tap("Amount/Minus");
  expect("2", 2 / 3.0f);
  Part<engine::Slider>("Slider").SetValue(0.5f);
  expect("1", 0.5f);
  auto& number = Part<engine::InputField>("Amount/Number");
  for (const auto& [typed, shown, count, fraction] :
       {std::tuple("-5", "0", "0", 0.0f), {"7", "7", "3", 1.0f}, {"", "", "0", 0.0f}}) {
    number.SetContent(typed);
    number.Ended.Raise(typed);
    expect(count, fraction, shown);
  }
  Tap("ConfirmPanel/Use");
  EXPECT_FALSE(Find("ConfirmPanel"));
  EXPECT_EQ(network.GetUnFinishList(), 0) << "none was chosen";

  server.On("/useitem", {.body = Plain({{"status", NW_Helper::SerializeUint32(1)}})});
  Tap("Items/UI_Component_SpeedUp|/Use");
  Tap("ConfirmPanel/Use");
  const auto requests = server.WaitForRequests(1, "/useitem");
  EXPECT_EQ(requests.at(0).Field("itemid"), "5200003");
  EXPECT_EQ(requests.at(0).Field("num"), "2");
  Own(1);
  EXPECT_EQ(TextOf("Items/UI_Component_SpeedUp|/Count"), "<color=white>1</color>");
  cash.cash1 = 2500;
  Receive("as_resource", cash);
  EXPECT_EQ(TextOf("Amounts"), "<color=#ff0000>2500</color> / 2500");

  screens.HideSystemUI(screenId);
  screens.ShowSystemUI(screenId);
  EXPECT_EQ(Find("Items")->GetTransform().Children().size(), 1u) << "the former entries went back";
  Tap("Panel/Close");
  EXPECT_FALSE(screens.IsUIOpened(screenId));
}

TEST_F(QuickUseTest, ProposesWhatCoversTheLack) {
  const struct {
    const char* function;
    uint64_t lack;
    uint32_t owned;
    const char* proposed;
    float fraction = 1;
  } cases[]{
      {"addcash=1 1 0 1000", 5'000'000'000, 10'000'000, "5000000", 0.5f},
      {"addcash=1 1 0 1000", 5'000'000'000, 20, "20"},
      {"addcash=1 1 0 1000", 999, 4, "1", 0.25f},
      {"addcash=1 1 0 1000", 0, 4, "1", 0.25f},
      {"reducetime=60", 130, 4, "2", 0.5f},
      {"openbox=7", 130, 4, "1", 0.25f},
      {"addcash=1", 130, 4, "1", 0.25f},
      {"", 130, 4, "1", 0.25f},
      {"reducetime=60", 130, 0, "0", 0},
  };
  OpenFor(1);
  Own(1);
  auto& confirm = *screens.GetUISystem(screenId)->GetBelow<UI_System_QucikUseItemConfirmUI>(true);
  confirm.Owner()->SetActive(true);
  CF_ItemList::DataEntry item = *LC_DBManager::Instance()->m_kCSVItemList->GetEntryPtr(metalBox);
  for (const auto& each : cases) {
    Own(each.owned);
    item.ItemFunction = each.function;
    confirm.SetData(item, each.lack);
    EXPECT_EQ(TextOf("Chosen"), each.proposed) << each.function << " " << each.lack;
    EXPECT_FLOAT_EQ(Part<engine::Slider>("Slider").Value(), each.fraction) << each.function;
  }
}

TEST_F(QuickUseTest, OffersToEndAJobForThePremiumCurrency) {
  constexpr uint64_t now = 1'700'000'000;
  time.SetServerTime(now);
  Protocol::ST_LocalActionAsset_PB jobs;
  jobs.actionList.push_back(std::make_shared<Protocol::ST_LocalActionEntry_PB>());
  Protocol::ST_LocalActionEntry_PB& job = *jobs.actionList.back();
  job.actionid = 7;
  job.actiontype = static_cast<uint32_t>(Protocol::ActionType::AT_PRODUCTION_MAINCITY_EVENT);
  job.starttime = now;
  job.remaintime = job.totaltime = 100;
  Receive("as_localaction", jobs);

  auto& entry = *screens.LoadUIComponent<UI_Component_Acceleration>("UI_COMPONENT_SPEEDUP");
  entry.GetTransform().SetParent(&stage.overlay.GetTransform(), false);
  int payments = 0;
  entry.m_kCashAcceletionHandler = [&] { ++payments; };
  entry.SetData(uint64_t{7});
  time.SetServerTime(now + 60);
  Steps(1, 0.01f);
  EXPECT_EQ(TextOf("Name"), "Gems Acceleration");
  EXPECT_EQ(TextOf("Cost"), "40");
  EXPECT_TRUE(Find("CostIcon"));
  EXPECT_FALSE(Find("Use") || Find("Buy"));
  Tap("Finish");
  EXPECT_EQ(payments, 1);

  Receive("as_localaction", Protocol::ST_LocalActionAsset_PB());
  Steps(1);
  EXPECT_EQ(TextOf("Cost"), "0");
  entry.SetData(uint64_t{7});
  Steps(1);
  EXPECT_EQ(TextOf("Cost"), "Finished");
  EXPECT_FALSE(Find("CostIcon"));

  entry.SetData(*LC_DBManager::Instance()->m_kCSVItemList->GetEntryPtr(metalBox));
  EXPECT_TRUE(Find("Buy"));
  EXPECT_FALSE(Find("Finish"));
}

}  // namespace
