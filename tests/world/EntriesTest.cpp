// What is shown of the world's entries, and what a tap on each kind offers.
#include "engine/physics/Collider.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"
#include "world/WorldStage.h"
#include "world/scene/RD_WorldTileGrid.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

namespace {

using engine::Vector3;
using EntriesTest = WorldStage;

TEST_F(EntriesTest, OfferWhatCanBeDoneWithThem) {
  constexpr uint64_t stranger = 9;
  const std::tuple<Kind, Info, std::string> taps[] = {
      {City, {.uid = me}, "MAP_ACTION 463 406 490"},
      {City, {.uid = stranger}, "CUTSCENE_WINDOW_PLAYER"},
      {City, {.uid = stranger}, "MAP_ACTION 455 462 402 407"},
      {Mine, {}, "CUTSCENE_WINDOW_MINE"},
      {Mine, {}, "MAP_ACTION 1021 403"},
      {Mine, {.uid = me}, "MAP_ACTION 1021 1005"},
      {SharedMine, {.uid = stranger}, "MAP_ACTION 1029 462 402"},
      {RallyMonster, {}, "CUTSCENE_WINDOW_MONSTER"},
      {RallyMonster, {}, "BIGMAP_MONSTER_MULTI 9"},
      {Monster, {}, "BIGMAP_MONSTER_TIP 10"},
      {WarCity, {}, "CUTSCENE_WINDOW_CITY"},
      {WarCity, {.status = 6}, "BIGMAP_CITY_WAR 12 1 0 0 0 3"},
      {Fortress, {.uid = me}, "MAP_ACTION 464"},
      {Fortress, {.uid = stranger}, "MAP_ACTION 464 462 402 407"},  // it has no details
      {Wonder, {.miracleStage = 2}, "KINGWAR_MAIN"},
      {Wonder, {.miracleStage = 3}, "MAP_ACTION 470 473"},
      {Wonder, {.miracleStage = 4}, "MAP_ACTION 470 462 402 407"},
      {Wonder, {.miracleStage = 5}, ""},
      {Palace, {}, "MAP_ACTION 410"},
      {Station, {.uid = me}, "MAP_ACTION 1005"},
      {Manor, {}, "MAP_ACTION"}};
  for (const auto& [kind, info, opened] : taps) {
    ASSERT_TRUE(LC_Helper::SelectWildMonster(Put(kind, info)->m_ullID));
    EXPECT_EQ(Opened(), opened) << kind;
  }

  const LC_WorldManager::Entry shared = Put(Fortress, {.uid = stranger});
  const auto fortress = std::make_shared<Protocol::ST_WorldDataDetail_Colony_PB>();
  fortress->sharedUser.push_back(std::make_shared<Protocol::ST_ColonyCapture_PB>());
  fortress->sharedUser[0]->userID = me;
  shared->m_kDetailDataInfo = std::make_shared<Protocol::ST_WorldDataDetailInfo_PB>();
  shared->m_kDetailDataInfo->detail_colony = fortress;
  shared->m_kVisibleData->OnTap({});
  EXPECT_EQ(Opened(), "MAP_ACTION 464");

  const LC_WorldManager::Entry forgotten = Put(Fortress);
  world.GetWorldDataMap().Remove(forgotten->m_ullID);
  forgotten->m_kVisibleData->OnTap({});
  EXPECT_EQ(Opened(), "");
}

TEST_F(EntriesTest, StandInTheirFootprintsWithATitleThatMakesWayForTheMenu) {
  const auto city = Put(City, {.uid = me, .tileId = home})->m_kVisibleData;
  EXPECT_LT(Distance(city->GetTransform().Position(), {158, 0, 158}), 0.001f);
  EXPECT_TRUE(city->CheckTiledPosContain(158158));
  EXPECT_FALSE(city->CheckTiledPosContain(158159));

  EXPECT_EQ(city->m_kUI_WorldEntryBaseTitle->BottomFollow->TargetTransform(), city->GetDummyPointBottom());
  const engine::SceneObject& title = *city->m_kUI_WorldEntryBaseTitle->Owner();
  city->SetEnableWithDistance(true);
  city->OnTap({});
  EXPECT_FALSE(title.ActiveSelf());
  city->ShowUI();
  EXPECT_TRUE(title.ActiveSelf());
}

TEST_F(EntriesTest, AnswerToTapsOnTheirModelsAlsoWhenTheseCameUnseen) {
  const auto view = Put(Palace)->m_kVisibleData;
  view->Owner()->SetActive(false);
  EXPECT_TRUE(AwaitModel(view)->GetTransform().Child("Body")->Get<engine::MeshCollider>());
}

TEST_F(EntriesTest, LetGoOfTheirModelsInThePool) {
  const LC_WorldManager::Entry first = Put(Palace);
  const auto view = first->m_kVisibleData;
  const Actor& actor = AwaitModel(view)->Add<Actor>();
  first->DestoryVisibleData();
  const LC_WorldManager::Entry second = Put(Palace);
  AwaitModel(view);
  second->DestoryVisibleData();
  EXPECT_FALSE(actor.hasEffects);
  Put(Palace)->DestoryVisibleData();  // before its model has come

  ASSERT_EQ(Put(Palace)->m_kVisibleData, view);
  view->PlayAnimation(AnimationName::WALK_1, true, false);
  view->PlayAnimation(AnimationName::WALK_2, true, false);
  EXPECT_THAT(actor.played, testing::ElementsAre(AnimationName::IDLE_1));
  AwaitModel(view);
  Frames(5);
  EXPECT_THAT(actor.played, testing::ElementsAre(AnimationName::IDLE_1, AnimationName::WALK_2));
  EXPECT_EQ(view->GetTransform().Child("Main/ModelNode")->ChildCount(), 1);
}

TEST_F(EntriesTest, DieOrTakeOffWhenTheyVanishInView) {
  Poll();
  const LC_WorldManager::Entry former = Put(Palace);
  const Actor& actor = AwaitModel(former->m_kVisibleData)->Add<Actor>();  // the next entries get this model
  former->DestoryVisibleData();

  for (const auto& [kind, last] :
       {std::pair{Monster, AnimationName::DEAD_1}, {City, AnimationName::WALK_1}}) {
    const LC_WorldManager::Entry entry = Put(kind);
    const auto view = entry->m_kVisibleData;
    ASSERT_EQ(AwaitModel(view), actor.Owner());
    view->SetEnableWithDistance(true);
    Poll();
    view->PlayIdle();  // as troops do that have fought it
    Frames(15);
    EXPECT_EQ(actor.played.back(), last);
    Frames(10);
    EXPECT_FALSE(entry->m_kVisibleData);
  }
}

TEST_F(EntriesTest, CitiesAreSeenToMoveOnce) {
  const int32_t goal = home + 3;
  const Vector3 place{161, 0, 158};
  const uint64_t moved = time.GetServerTime();
  const LC_WorldManager::Entry own = Put(City, {.uid = me, .tileId = home}), other = Put(City, {.uid = 9});
  const auto tell = [&](const LC_WorldManager::Entry& city) {
    auto info = std::make_shared<Info>(*city->m_kSimpleDataInfo);
    info->tileId = goal;
    info->locationChangeTime = moved;
    city->SetSimpleData(info, 2);
  };
  const auto at = [](const LC_WorldManager::Entry& city) {
    return city->m_kVisibleData->GetTransform().Position();
  };
  world.PlayMoveCity(own, home, goal);  // the server has granted it,
  Frames(30);
  tell(own);  // and the next poll tells of it
  EXPECT_LT(Distance(at(own), place), 0.001f);

  other->m_bFlag = true;
  scene->m_iGotoWorldTileID = goal;
  tell(other);
  EXPECT_GT(at(other).z, LC_Helper::WORLD_MAP_HEIGHT) << "it is still in the air";
  EXPECT_LT(Distance(scene->Owner()->GetBelow<RD_WorldTileGrid>()->GetTransform().Position(), place), 0.001f);
  Frames(30);
  tell(other);
  EXPECT_LT(Distance(at(other), place), 0.001f);
}

TEST_F(EntriesTest, HoldNoTileThatTheyHaveLeft) {
  const LC_WorldManager::Entry city = Put(City, {.uid = me, .tileId = home});
  Locate(city, home);
  EXPECT_TRUE(world.IsAttackMyUnit(home));
  game.m_kAS_UserInfo->SetMainCityTileID(home + 5);
  EXPECT_FALSE(world.IsAttackMyUnit(home)) << "the map hasn't told yet";
  Locate(city, home + 5);
  EXPECT_FALSE(world.IsAttackMyUnit(home));
  EXPECT_TRUE(world.IsAttackMyUnit(home + 5));
}

TEST_F(EntriesTest, MonstersWanderAboutTheirTileWithoutClimbing) {
  const auto monster = Put(Monster)->m_kVisibleData;
  monster->GetTransform().SetPosition({10, 2, 10});
  monster->SetEnableWithDistance(true);
  const engine::Transform& body = *AwaitModel(monster)->GetTransform().Child("Body");
  Frames(40, 0.4f);
  const Vector3 way = body.Position() - Vector3(10, 2, 10);
  EXPECT_GT(way.Length(), 0);
  EXPECT_NEAR(way.y, 0, 0.001f);
  EXPECT_LE(std::max(std::abs(way.x), std::abs(way.z)), 0.501f);
}

TEST_F(EntriesTest, AFirstTapOnARallyMonsterOnlyShowsItsWindow) {
  Put(RallyMonster)->m_kVisibleData->OnTap({});
  EXPECT_EQ(Opened(), "CUTSCENE_WINDOW_MONSTER");
  EXPECT_EQ(scene->SelectWorldEntryID(), 0u);
}

}  // namespace
