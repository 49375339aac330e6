#include "city/jobs/LC_LocalAction_ProduceResoure.h"
#include "protocol/City.h"
#include "protocol/Common.h"
#include "stores/StoresFixture.h"
#include "support/OutlivesEvent.h"
#include "world/marches/LC_GlobalActionManager.h"

namespace {

using namespace Protocol;
using enum ActionType;
using testing::ElementsAre;
using testing::IsEmpty;

struct CityJobs : StoresFixture {
  // Of an hour, from now on.
  std::shared_ptr<ST_LocalActionEntry_PB> Job(uint32_t id, ActionType type, uint32_t building) const {
    return One(ST_LocalActionEntry_PB{.actionid = id,
                                      .actiontype = static_cast<uint32_t>(type),
                                      .buildingID = building,
                                      .starttime = time.GetServerTime(),
                                      .remaintime = 3600,
                                      .totaltime = 3600,
                                      .details = {1001}});
  }
  static void Tell(int32_t version, std::vector<std::shared_ptr<ST_LocalActionEntry_PB>> list) {
    Receive({{"as_localaction", Value(version, ST_LocalActionAsset_PB{.actionList = std::move(list)})}});
  }
  static std::vector<uint32_t> Ids(const AS_LocalAction::Jobs& jobs) {
    std::vector<uint32_t> ids;
    for (const auto& job : jobs) ids.push_back(job->m_uiActionID);
    return ids;
  }

  AS_LocalAction& jobs = *game.m_kAS_LocalAction;
};

TEST_F(CityJobs, StartChangeAndEndAsTheServerTells) {
  Tell(2, {Job(5, AT_BUILD_LEVELUP, 1), Job(7, AT_BUILD_LEVELUP, 2)});
  const auto ended = jobs.FindAction(5), changed = jobs.FindAction(7);
  const auto ofSecond = jobs.FindBuildingActionList(2), ofThird = jobs.FindBuildingActionList(3);
  EXPECT_THAT(*ofThird, IsEmpty());

  int32_t marksWhenTold = 0;
  jobs.AddNotify(OutlivesEvent([&] { marksWhenTold = Marks(LC_SemaphoreManager::ST_ASSET_LOCALACTION); }));
  Tell(3, {Job(7, AT_BUILD_LEVELUP, 3), Job(9, AT_PRODUCTION_UNIT, 3), Job(9, AT_PRODUCTION_UNIT, 3)});
  EXPECT_FALSE(ended);
  EXPECT_EQ(jobs.FindAction(7), changed);
  EXPECT_EQ(changed->m_iBuildingID, 3);
  EXPECT_THAT(Ids(*ofThird), ElementsAre(7, 9));
  EXPECT_THAT(Ids(*ofSecond), ElementsAre(7)) << "it is still listed where it was";
  EXPECT_EQ(marksWhenTold, 2);

  Tell(4, {});
  EXPECT_FALSE(changed);
  EXPECT_THAT(*ofSecond, IsEmpty());
  EXPECT_THAT(*ofThird, IsEmpty());
}

TEST_F(CityJobs, GoOnWhenAValueCantBeRead) {
  Tell(2, {Job(5, AT_BUILD_LEVELUP, 1), Job(6, AT_RESEARCH_START, 2), Job(7, AT_PRODUCTION_CURE, 3)});
  const auto first = jobs.FindAction(5), last = jobs.FindAction(7);
  Receive({{"as_localaction", Unreadable(3)}});
  EXPECT_TRUE(first && jobs.FindAction(6) && last);
  EXPECT_EQ(Marks(LC_SemaphoreManager::ST_ASSET_LOCALACTION), 1);
}

TEST_F(CityJobs, AreFoundByTypeAndBuilding) {
  Fill(tables().m_kCSVBuildingConfig, {{.ID = 1080000}});
  const auto building = One(ST_Building_PB{.buildingID = 3, .buildingtype = 1080000});
  Receive({{"as_building", Value(1, ST_BuildingAsset_PB{.buildings = {building}})}});
  Tell(2, {Job(1, AT_BUILD_EMPTY, 1), Job(2, AT_BUILD_LEVELUP, 2), Job(3, AT_PRODUCTION_UNIT, 3),
           Job(4, AT_PRODUCTION_UNIT, 4), Job(5, AT_BUILD_END, 5)});
  EXPECT_FALSE(jobs.FindAction(5)) << "that is no job";

  EXPECT_EQ(jobs.GetActionByType(AT_PRODUCTION_UNIT)->m_uiActionID, 3u);
  EXPECT_FALSE(jobs.GetActionByType(AT_PRODUCTION_CURE));
  EXPECT_EQ(jobs.GetActionCount(AT_PRODUCTION_UNIT), 2);
  EXPECT_EQ(jobs.GetActionCountInRange(AT_BUILD_BEGIN, AT_BUILD_END), 2);
  EXPECT_EQ(jobs.GetActionCountInRange(AT_BUILD_EMPTY, AT_BUILD_END), 1);
  EXPECT_THAT(Ids(jobs.FindBuildEmptyAction(1001)), ElementsAre(1));
  EXPECT_THAT(jobs.FindBuildEmptyAction(1002), IsEmpty());

  AS_LocalAction::Jobs list{jobs.FindAction(1)};
  jobs.GetActionBySlotIDAndActionType(4, AT_PRODUCTION_UNIT, list);
  EXPECT_THAT(Ids(list), ElementsAre(4));
  EXPECT_EQ(jobs.BuildingActionCount(4), 1);
  EXPECT_TRUE(jobs.HaveActionInBuilding(4, false));
  EXPECT_FALSE(jobs.HaveActionInBuilding(4, true));
  EXPECT_TRUE(jobs.HaveActionInBuilding(2, true));
  EXPECT_TRUE(jobs.HaveActionInBuildingByType(4, AT_PRODUCTION_UNIT));
  EXPECT_TRUE(jobs.HaveActionInBuildingByBuildingType(1080000, AT_PRODUCTION_UNIT));
  EXPECT_FALSE(jobs.HaveActionInBuildingByBuildingType(1080000, AT_BUILD_LEVELUP));
}

TEST_F(CityJobs, KnowWhatTheirBuildingProduces) {
  Fill(tables().m_kCSVBuildingLevelUp,
       {{.ID = 1, .BuildingType = 1010, .BuildingLevel = 2, .Function = "1 3 500$x"}});
  LC_DBHelper::Instance()->Init();
  Tell(2, {Job(5, AT_PRODUCTION_RESOURCE, 3)});
  const auto job = jobs.FindAction(5);
  const auto produced = [&] { return dynamic_cast<LC_LocalAction_ProduceResoure&>(*job).m_iCashType; };
  EXPECT_EQ(produced(), 0) << "the building isn't known yet";
  const auto building = One(ST_Building_PB{.buildingID = 3, .buildingtype = 1010, .buildinglevel = 2});
  Receive({{"as_building", Value(1, ST_BuildingAsset_PB{.buildings = {building}})}});
  Tell(3, {Job(5, AT_PRODUCTION_RESOURCE, 3)});
  EXPECT_EQ(produced(), 3);
}

TEST_F(CityJobs, GoOnTwentyInAFrame) {
  std::vector<std::shared_ptr<ST_LocalActionEntry_PB>> list;
  for (uint32_t id = 1; id <= 45; ++id) list.push_back(Job(id, AT_PRODUCTION_UNIT, id));
  Tell(2, list);
  const auto count = [&](int32_t secondsLeft) {
    int found = 0;
    for (uint32_t id = 1; id <= 45; ++id)
      if (const auto job = jobs.FindAction(id)) found += job->m_iActionLeftTime == secondsLeft;
    return found;
  };
  time.SetServerTime(time.GetServerTime() + 10);
  jobs.UpdateAsset();
  jobs.UpdateAsset();
  EXPECT_EQ(count(3590), 20);
  app.Step(0);
  EXPECT_EQ(count(3590), 40);

  list.pop_back();
  Tell(3, list);  // one ends that is yet to come
  time.SetServerTime(time.GetServerTime() + 10);
  app.Step(0);
  EXPECT_EQ(count(3580), 4);
  app.Step(0);
  EXPECT_EQ(count(3580), 24) << "they begin with the first one again";
}

// A search for each of them would take minutes, and end in the test's time limit.
TEST_F(CityJobs, AndMarchesAreTakenInGreatNumbers) {
  constexpr uint32_t count = 50'000;
  std::vector<std::shared_ptr<ST_LocalActionEntry_PB>> list;
  ST_GlobalActionList_PB marches;
  ST_GlobalActionVersionList_PB requested;
  for (uint32_t id = 1; id <= count; ++id) {
    list.push_back(Job(id, AT_BUILD_LEVELUP, 1));
    marches.actionList.push_back(
        One(ST_GlobalActionEntry_PB{.actionid = id, .actiontype = static_cast<uint32_t>(AT_WORLDMAP_ATTCK)}));
    requested.list.push_back(One(ST_GlobalActionVersion_PB{.actionID = count + id}));
  }
  Tell(2, std::move(list));
  EXPECT_EQ(jobs.BuildingActionCount(1), count);
  Tell(3, {Job(7, AT_BUILD_LEVELUP, 1)});
  EXPECT_THAT(Ids(*jobs.FindBuildingActionList(1)), ElementsAre(7));

  Receive({{"requestList", GamePBSerializer::Encode(requested)},
           {"gActionList", GamePBSerializer::Encode(marches)}});
  EXPECT_EQ(LC_GlobalActionManager::Instance()->GetAllActionList().size(), count);
  LC_GlobalActionManager::Instance()->Init();
}

}  // namespace
