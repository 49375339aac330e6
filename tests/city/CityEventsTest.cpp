#include "app/time/UT_TimeManager.h"
#include "city/CitySceneFixture.h"
#include "city/events/LC_MainCityEventObject.h"
#include "city/events/UI_MainCityEventTitle.h"
#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "render/audio/AD_AudioManager.h"
#include "stores/StoresFixture.h"
#include "stores/city/AS_MainCityEvent.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

namespace {

using engine::Rect;
using engine::Vector2;
using Event = Protocol::ST_MainCityEvent_PB;
using enum EnumMainCityEventState;
using enum UT_PrefabPoolManager::PrefabType;

struct CityEventsTest : CitySceneFixture {
  CityEventsTest() {
    const auto plot = [](int32_t id, int32_t visible, const char* area, const char* cost) {
      CF_Initialization::DataEntry row{.ID = id};
      row.Visible = visible;
      row.MODLE = "Plot";
      row.POINT = area;
      row.EXCUTE_COST = cost;
      row.REWARDS = "1 1 0 77";
      row.ClickSound = 40;
      return row;
    };
    Fill(LC_DBManager::Instance()->m_kCSVInitialization,
         {plot(1, 1, "40 20 6 6", "1 1 0 10"), plot(2, 0, "40 30 4 2", "1 1 0 20")});
    Fill(LC_DBManager::Instance()->m_kCSVEventConfig, {{.ID = 9, .MODLE = "Plot"}});
    Template(PT_ART_CITY, "Plot").Add<LC_MainCityEventObject>();
  }

  static std::string Value(const std::vector<Event>& events) {
    Protocol::ST_MainCityEventAsset_PB value;
    for (const Event& event : events)
      (event.eventType < 310 ? value.staticEventList : value.randomEventList).push_back(One(event));
    return NW_Helper::SerializeInt32(0) + GamePBSerializer::Encode(value);
  }
  static void Send(const std::vector<Event>& events) {
    NW_DataForm answer;
    answer.AddEntry("as_main_city_event", Value(events));
    Store<AS_MainCityEvent>()->ParseResponData(answer);
  }
  LC_MainCityEventObject* At(float x, float z) {
    const auto& found = city->GetCityObjectListByRect({x, z, 1, 1});
    return found.empty() ? nullptr : dynamic_cast<LC_MainCityEventObject*>(found[0].Get());
  }

  const Event first{.id = 11, .eventID = 1, .eventType = 301},
      second{.id = 12, .eventID = 2, .eventType = 301};
  const Event box{.id = 13, .eventID = 9, .eventType = 320, .px = 33, .py = 41};
};

TEST_F(CityEventsTest, FollowsTheStore) {
  EXPECT_EQ(city->GetNearestEventObjectPos(), Vector2(-1, -1));
  Send({box, {.id = 14, .eventID = 404, .eventType = 320}});
  EXPECT_EQ(city->GetNearestEventObjectPos(), Vector2(33, 41));
  LC_MainCityEventObject* supplies = At(33, 41);
  ASSERT_TRUE(supplies);
  EXPECT_EQ(supplies->GetEventDataEntryInt("TYPE"), -1);

  Send({first, second, box});
  EXPECT_EQ(At(33, 41), supplies);
  ASSERT_TRUE(At(45, 25) && At(40, 30));
  EXPECT_EQ(At(45, 25)->GetTransform().Position(), engine::Vector3(40, 0, 20));
  EXPECT_EQ(city->GetCurrentSelectUnLockLand().Get(), At(45, 25));
  EXPECT_FALSE(At(40, 30)->CanBeSelected());
  Send({});
  EXPECT_EQ(InUse(PT_ART_CITY, "Plot"), 0u);
}

TEST_F(CityEventsTest, TheNextPlotComesIntoViewUnlessThePlayerHoldsSomething) {
  const auto pass = [&](int seconds) {
    for (int i = 0; i < 10 * seconds; ++i) app.Step(0.1f);
  };
  pass(3);  // the view is on its way to the main base
  for (const bool holds : {true, false}) {
    if (holds) city->StartDraging(city->GetBuildingBase(3));
    const engine::Vector3 eye = camera->GetTransform().Position();
    Send({first});
    pass(1);
    EXPECT_EQ(camera->GetTransform().Position() == eye, holds);
    city->OnPanelClickCancel();
    Send({});
  }
}

TEST_F(CityEventsTest, APlotSoundsWhenItIsTapped) {
  AD_AudioManager::Instance()->Init();
  Send({first});
  Send({first});
  EXPECT_THAT(log, testing::IsEmpty());
  Tap(45, 25);
  EXPECT_THAT(log, testing::ElementsAre("Can't find bgm in config 40")) << "these tables lack it";
}

TEST_F(CityEventsTest, APooledObjectForgetsItsFormerEvent) {
  Send({first});
  LC_MainCityEventObject* plot = At(40, 20);
  EXPECT_EQ(plot->ExcuteCost().at(0)->W, 10);
  Send({second});
  ASSERT_EQ(At(40, 30), plot);
  EXPECT_EQ(plot->GetPosRect(), Rect(40, 30, 4, 2));
  EXPECT_EQ(plot->ExcuteCost().at(0)->W, 20);
  EXPECT_FALSE(plot->IsSelected());
  EXPECT_EQ(plot->eventState, Unstart);
}

TEST_F(CityEventsTest, FollowsTheServersClockAndPaysAtItsEnd) {
  Event started = second;
  started.eventExecuteStartTime = 9000;
  started.eventExecuteTotalTime = 600;
  Send({started});
  LC_MainCityEventObject* plot = At(40, 30);
  for (const auto& [now, state, fraction] : {std::tuple{8000u, Excuting, 0.0f},
                                             {9150u, Excuting, 0.25f},
                                             {9600u, CanReward, 1.0f},
                                             {9999u, CanReward, 1.0f}}) {
    UT_TimeManager::Instance()->SetServerTime(now);
    app.Step(0.01f);
    EXPECT_EQ(plot->eventState, state);
    EXPECT_EQ(plot->m_fPercent, fraction);
  }

  Run("function BuildGetItemTable(list) paid = list[1].W return {} end");
  server.On("/maincityevent",
            {.body = Plain({{"status", NW_Helper::SerializeUint32(1)}, {"as_main_city_event", Value({})}})});
  plot->On3DBtnClick(2);
  EXPECT_THAT(Exchange("maincityevent", 1),
              testing::ElementsAre(testing::HasSubstr("ctrl_type=2&event_id=12")));
  EXPECT_FALSE(At(40, 30));
  EXPECT_TRUE(Run("return paid == 77").Flag());
}

TEST_F(CityEventsTest, ItsTitleShowsTheButtonOfItsState) {
  engine::SceneObject& original = Template(PT_UI, "MainCityEventUI3");
  auto& title = original.Add<UI_MainCityEventTitle>();
  title.m_kMainNode = original.GetRect();
  title.TopUIFollower = title.BottomUIFollower = &original.Add<UI_Utility_FollowTransform>();
  const auto add = [&]<class T>(std::type_identity<T>, std::initializer_list<const char*> names) {
    for (const char* name : names) {
      engine::SceneObject& node = engine::SceneObject::NewRect(name, &original.GetTransform());
      node.Add<T>();
      engine::ClassInfo::Of(title)->FindField(name)->write(static_cast<engine::Object*>(&title), &node);
    }
  };
  add(std::type_identity<engine::Button>(), {"BtnA", "BtnC", "NewButton"});
  add(std::type_identity<engine::Text>(), {"TimeText", "TimeCountDown", "ResourceNum"});
  add(std::type_identity<engine::Image>(),
      {"ProgressCircle", "TimeTextNode", "MessageNode", "ResourceAffordNode"});
  add(std::type_identity<engine::TextureImage>(), {"RewardItemIcon", "ResourceIcon"});
  const auto button = [&] {
    const auto shown =
        stage.low.Owner()->GetBelow<UI_MainCityEventTitle>()->Owner()->GetAllBelow<engine::Button>();
    EXPECT_EQ(shown.size(), 1u);
    return shown.at(0);
  };

  Event plot = first;
  city->ShowSmallMap();
  Send({plot});
  EXPECT_FALSE(stage.low.Owner()->GetBelow<UI_MainCityEventTitle>()) << "it would lie on the map";
  city->HideSmallMap();
  EXPECT_EQ(button()->Owner()->Name(), "BtnA");
  plot.eventExecuteStartTime = 9000;
  plot.eventExecuteTotalTime = 600;
  Send({plot});
  for (const auto& [now, name] : {std::pair{9150u, "NewButton"}, {9600u, "BtnC"}}) {
    UT_TimeManager::Instance()->SetServerTime(now);
    app.Step(0.01f);
    EXPECT_EQ(button()->Owner()->Name(), name);
  }

  server.On("/maincityevent", {.body = Plain({{"as_main_city_event", Value({})}})});
  button()->Click();
  EXPECT_EQ(Exchange("maincityevent", 1).size(), 1u);
  EXPECT_EQ(InUse(PT_UI, "MainCityEventUI3"), 0u) << "a parked event has no title";
}

}  // namespace
