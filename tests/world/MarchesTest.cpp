// What is shown of marches: their lines, their troops, and how these fight.
#include "engine/effects/Ribbons.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/SpriteRenderer.h"
#include "render/effects/RD_Gfx.h"
#include "render/units/Rts_AnimationBase.h"
#include "world/WorldStage.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/marches/RD_BatchLine.h"
#include "world/marches/RD_WorldLineBase.h"
#include "world/marches/ZiReraSquare.h"

namespace {

using namespace Protocol;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using testing::IsEmpty;
using testing::SizeIs;
using enum MapStageType;

MATCHER_P3(IsAt, x, y, z, "") {
  return Distance(arg, Vector3(x, y, z)) < 0.01f;
}

// The player's march goes 10 tiles along x to his city's tile; a stage takes 10 seconds.
struct MarchesTest : WorldStage {
  static constexpr int32_t tank = 3101001, cart = 3401001;

  MarchesTest() {
    CF_UnitConfig::DataEntry unit;
    unit.BattleResName = "Tank";
    unit.MarchNumber = "1 1 99|2 100 999";
    unit.LineMarchNumber = 3;
    unit.WMSquareHight = 0.5f;
    unit.WMSquareZoom = unit.WMRowSpacing = unit.WMColumnSpacing = 1;
    unit.FireTimeMin = unit.FireTimeMax = 1;
    unit.FireSpeed = 1;
    unit.Bullet = "Shot";
    unit.Blast = "Blast";
    std::vector<CF_UnitConfig::DataEntry> units;
    for (const int32_t id : {tank, tank + 2, cart}) units.emplace_back(unit).ID = id;
    Fill(LC_DBManager::Instance()->m_kCSVUnitConfig, units);

    for (const char* name : {"WorldLine_Attack", "WorldLine_Gather"}) {
      SceneObject& line = Offer(PT_TERRAIN, name);
      line.Add<engine::LineRenderer>();
      SceneObject::New("Tip", &line.GetTransform());
    }
    Offer(PT_SPRITE, "Blue_Tank").Add<engine::SpriteRenderer>();
    for (const char* name : {"Shot_1", "Blast"}) Offer(PT_GFX_WORLD, name).Add<RD_Gfx>();
    for (const char* name : {"Shot", "Blast"}) Offer(PT_GFX, name).Add<RD_Gfx>();
    Poll();
  }

  SceneObject& Offer(UT_PrefabPoolManager::PrefabType kind, const char* name) {
    SceneObject& original = SceneObject::New(name);
    original.SetActive(false);
    const auto load = [&original](std::string, std::string, auto) { return Ref<engine::Object>(&original); };
    pools.AddPrefabPool(kind, name, true, load)->m_iMaxDeactiveInstanceCount = 10;
    return original;
  }
  // Two levels of one type, enough for two rows.
  std::shared_ptr<ST_UnitAsset_PB> Troops() const {
    const auto troops = std::make_shared<ST_UnitAsset_PB>();
    for (const uint32_t id : {tank, tank + 2})
      troops->units.push_back(std::make_shared<ST_Unit_PB>(ST_Unit_PB{.unitid = id, .unitnum = ofEachLevel}));
    return troops;
  }
  void Tell(uint32_t type, MapStageType stage, uint64_t passed = 0, uint32_t seconds = 10, uint64_t id = 1) {
    ST_GlobalActionList_PB list;
    const auto march = list.actionList.emplace_back(std::make_shared<ST_GlobalActionEntry_PB>());
    march->actionid = id;
    march->uid = owner;
    march->actiontype = type;
    march->oriActionType = 402;
    march->stage = static_cast<uint32_t>(stage);
    march->startTileID = origin;
    march->endTileID = target;
    march->starttime = time.GetServerTime() - passed;
    march->remaintime = seconds;
    march->units = Troops();
    NW_DataForm answer;
    answer.AddEntry("outRequestList", "");
    answer.AddEntry("outGActionList", GamePBSerializer::Encode(list));
    marches.ParseResponData(answer);
  }
  void Pass(float seconds) {
    for (; seconds > 0; seconds -= 0.125f) {
      marches.UpdateLogic();
      app.Step(0.125f);
    }
  }
  void Arrive() {
    Tell(402, MST_MARCH, 9);
    Pass(1.25f);
    Tell(402, MST_WORKING);
  }
  Ref<RD_WorldLineBase> Line() const { return marches.FindAction(1)->m_kWorldLine; }
  Vector3 Tip() const { return Line()->m_kTip->Position(); }
  auto Figures() const { return Line()->Owner()->GetAllBelow<Rts_AnimationBase>(); }
  static Ref<SceneObject> Effect(const std::string& name) {
    const Ref<SceneObject> effect = engine::Scenes::FindObject("/" + name + "|");
    return effect && effect->ActiveSelf() ? effect : nullptr;
  }

  uint64_t owner = me;
  int32_t origin = home - 10, target = home;
  uint64_t ofEachLevel = 60;
  LC_GlobalActionManager& marches = *LC_GlobalActionManager::Instance();
};

TEST_F(MarchesTest, TroopsHaltBeforeTheirTargetFireAndGoHome) {
  Tell(402, MST_MARCH, 5);
  EXPECT_THAT(Tip(), IsAt(152.5f, 0, 157.5f));
  ASSERT_THAT(Figures(), SizeIs(6));
  EXPECT_EQ(Figures().front()->m_iUnitID, tank + 2);
  EXPECT_THAT(Figures().front()->GetTransform().Position() - Tip(), IsAt(0, 0.5f, -1));
  EXPECT_THAT(Figures().back()->GetTransform().Position() - Tip(), IsAt(-1, 0.5f, 1));

  Tell(402, MST_MARCH, 0, 2);  // sped up
  Pass(2.25f);
  EXPECT_THAT(Tip(), IsAt(154.5f, 0, 157.5f));

  Tell(402, MST_WORKING);
  Pass(2);
  EXPECT_NEAR(Figures().front()->GetTransform().Position().x - Tip().x, 0.97f, 0.04f) << "a fire row";
  EXPECT_EQ(Figures().front()->GetTransform().Position().y, 0.5f);
  EXPECT_FALSE(Effect("Shot_1"));
  Pass(1.5f);
  EXPECT_THAT(Effect("Shot_1")->GetTransform().Position(), IsAt(155.3f, 0, 157.5f));
  EXPECT_LT(Distance(Effect("Blast")->GetTransform().Position(), {157.5f, 0, 157.5f}), 1.3f);

  Tell(402, MST_BACK);
  Pass(0.125f);
  EXPECT_NEAR(Tip().x, 154.5f, 0.1f) << "they don't leap to their target first";
  Pass(10.125f);
  EXPECT_THAT(Tip(), IsAt(147.5f, 0, 157.5f));
  EXPECT_THAT(Figures().back()->GetTransform().Position() - Tip(), IsAt(1, 0.5f, -1));
  EXPECT_THAT(Line()->Get<engine::LineRenderer>()->Points().front(), IsAt(157.5f, 0.1f, 157.5f));
}

TEST_F(MarchesTest, AttackersWhoAppearNearTheirTargetDontWalkBack) {
  for (const int32_t way : {10, 40}) {  // from within the view, and from beyond
    origin = home - way;
    Tell(402, MST_MARCH, 98, 100);
    Pass(0.25f);
    EXPECT_THAT(Tip(), IsAt(154.5f, 0, 157.5f));
    marches.RemoveAction(1);
  }
}

TEST_F(MarchesTest, AnEnemysLineTurnsRedOnceHisTargetIsKnown) {
  owner = 8;
  target = home + 5;
  Tell(402, MST_MARCH);
  const auto color = [&] { return Line()->Get<engine::LineRenderer>()->GetGradient().At(0); };
  EXPECT_EQ(color(), engine::Color::White());
  Locate(Put(Station, {.uid = me, .tileId = target}), target);
  Pass(0.125f);
  EXPECT_EQ(color(), engine::Color(1, 0, 0, 1));
}

TEST_F(MarchesTest, TroopsThatAreSpedUpOutOfViewArriveInTime) {
  origin = home - 40;
  for (const MapStageType next : {MST_MARCH, MST_WORKING}) {
    Tell(402, MST_MARCH, 0, 100);
    Pass(1);
    ASSERT_THAT(Figures(), IsEmpty());
    Tell(402, next, 0, 2);
    Pass(2.25f);
    EXPECT_THAT(Tip(), IsAt(154.5f, 0, 157.5f));
    EXPECT_THAT(Figures(), SizeIs(6));
    marches.RemoveAction(1);
  }
}

TEST_F(MarchesTest, TroopsThatAreSpedUpInViewHurryToTheFight) {
  for (const uint32_t next : {402, 407, 401}) {  // an attack, a rally's, and one that settles
    Tell(402, MST_MARCH, 0, 100);
    Pass(1);
    Tell(next, MST_WORKING);
    Pass(0.25f);
    EXPECT_LT(Tip().x, 151) << "they don't leap";
    Pass(1);
    EXPECT_THAT(Tip(), IsAt(154.5f, 0, 157.5f));
    marches.RemoveAction(1);
  }
  Tell(402, MST_MARCH, 0, 2);
  Pass(1.5f);
  Tell(402, MST_WORKING);
  Pass(0.625f);
  EXPECT_THAT(Tip(), IsAt(154.5f, 0, 157.5f)) << "who is nearly there doesn't slow down";
}

TEST_F(MarchesTest, TroopsHurryWhenTheComputerHasSlept) {
  origin = home - 40;
  for (const MapStageType stage : {MST_MARCH, MST_BACK}) {
    Tell(402, stage, 0, 100);
    Pass(1);
    const float place = Tip().x;
    time.SetServerTime(time.GetServerTime() + 90);
    Pass(0.125f);
    EXPECT_NEAR(Tip().x, place, 1) << "they don't leap";
    Pass(10);
    EXPECT_THAT(Tip(), IsAt(stage == MST_MARCH ? 154.5f : 117.5f, 0, 157.5f));
    marches.RemoveAction(1);
  }
  Tell(402, MST_MARCH, 0, 100);
  Pass(1);
  Tell(402, MST_BACK, 50, 100);
  Pass(0.125f);
  EXPECT_NEAR(Tip().x, 137.5f, 0.1f) << "they have turned round meanwhile";
}

TEST_F(MarchesTest, TroopsThatWorkedUnseenComeFromTheirTarget) {
  for (const MapStageType stage : {MST_WORKING, MST_BACK}) Tell(410, stage);
  marches.UpdateLogic();
  EXPECT_THAT(Tip(), IsAt(157.5f, 0, 157.5f));
}

TEST_F(MarchesTest, OnlyThoseWhoAreLeftGoHome) {
  Tell(402, MST_MARCH, 5);
  ASSERT_THAT(Figures(), SizeIs(6));
  ofEachLevel = 20;
  Tell(402, MST_BACK);
  Pass(0.25f);
  EXPECT_THAT(Figures(), SizeIs(3));
}

TEST_F(MarchesTest, TroopsFollowTheirLineWhenACityMoves) {
  for (const uint32_t type : {402, 403}) {  // fighters and a cart
    Tell(type, MST_MARCH, 5);
    target = home + 10;
    Tell(type, MST_MARCH, 5);
    Pass(0.125f);
    EXPECT_NEAR(Tip().x, 157.5f, 0.3f) << "halfway along the new line";
    Pass(5);
    EXPECT_NEAR(Tip().x, type == 402 ? 164.5f : 167.5f, 0.01f);

    Tell(type, MST_WORKING);
    target = home + 20;
    Tell(type, MST_WORKING);
    Pass(2);
    if (type == 402) EXPECT_THAT(Tip(), IsAt(174.5f, 0, 157.5f)) << "they fight before the city";
    EXPECT_EQ(Line() && Line()->m_kTip->Owner()->ActiveSelf(), type == 402);

    Tell(type, MST_BACK, 5);
    origin = home + 10;
    Tell(type, MST_BACK, 5);
    Pass(5.25f);
    EXPECT_THAT(Tip(), IsAt(167.5f, 0, 157.5f));
    EXPECT_THAT(Line()->Get<engine::LineRenderer>()->Points().back(), IsAt(167.5f, 0.1f, 157.5f));
    marches.RemoveAction(1);
    origin = home - 10;
    target = home;
  }
}

TEST_F(MarchesTest, AMonsterWalksAndFightsWhileOthersAreOnTheirWay) {
  const LC_WorldManager::Entry former = Put(Palace);
  const Actor& actor = AwaitModel(former->m_kVisibleData)->Add<Actor>();  // the monster gets this model
  former->DestoryVisibleData();
  const LC_WorldManager::Entry monster = Put(Monster);
  Locate(monster, home);
  AwaitModel(monster->m_kVisibleData);
  monster->m_kVisibleData->SetEnableWithDistance(true);

  Tell(402, MST_MARCH, 0, 100, 2);
  Pass(8);
  EXPECT_GT(std::ranges::count(actor.played, AnimationName::WALK_1), 5);
  Arrive();
  Pass(3);
  EXPECT_EQ(actor.played.back(), AnimationName::ATTACK_1);
  marches.RemoveAction(1);
  Pass(0.25f);
  EXPECT_NE(actor.played.back(), AnimationName::ATTACK_1);

  Arrive();
  marches.FindAction(1)->m_ullTargetWorldEntryID = monster->m_ullID;
  monster->m_kSimpleDataInfo->status = 16;  // slain
  Pass(3);
  EXPECT_EQ(actor.played.back(), AnimationName::ATTACK_1) << "the troops still attack";
  marches.RemoveAction(1);
  EXPECT_EQ(actor.played.back(), AnimationName::DEAD_1);
}

TEST_F(MarchesTest, TroopsThatSettleWhereTheyFoughtAreShownThere) {
  Tell(402, MST_MARCH);
  marches.RemoveAction(1);  // as when the player leaves the map
  Tell(401, MST_WORKING);
  EXPECT_THAT(Tip(), IsAt(154.5f, 0, 157.5f));
  EXPECT_THAT(Figures(), SizeIs(6));
}

TEST_F(MarchesTest, TroopsThatGoWhileTheyWalkIntoFireRowsLeaveTheirFiguresAlone) {
  Arrive();
  Pass(0.5f);
  const auto figure = Figures().front();
  marches.RemoveAction(1);
  Tell(402, MST_MARCH);
  ASSERT_THAT(Figures(), testing::Contains(figure));
  const Vector3 place = figure->GetTransform().LocalPosition();
  Pass(2);
  EXPECT_EQ(figure->GetTransform().LocalPosition(), place);
}

TEST_F(MarchesTest, TroopsThatGoDuringAVolleyMakeNoBlast) {
  Arrive();
  for (int i = 0; i < 40 && !Effect("Shot_1"); ++i) Pass(0.125f);
  ASSERT_TRUE(Effect("Shot_1"));
  marches.RemoveAction(1);
  Pass(1);
  EXPECT_FALSE(Effect("Blast"));
}

TEST_F(MarchesTest, ALineThatWentDuringAShownFightHasTroopsAgain) {
  Tell(402, MST_MARCH);
  const auto line = Line();
  line->OnZireraBegin(home);
  Pass(0.25f);
  EXPECT_THAT(Figures(), IsEmpty());
  marches.RemoveAction(1);
  Tell(402, MST_MARCH);
  ASSERT_EQ(Line(), line);
  EXPECT_THAT(Figures(), SizeIs(6));
}

TEST_F(MarchesTest, AnAttackTurnsIntoGatheringAndComesHomeAsACart) {
  pools.FindPool(PT_TERRAIN, "WorldLine_Attack")->m_iMaxDeactiveInstanceCount =
      0;  // so the line is destroyed
  Tell(402, MST_MARCH);
  ASSERT_TRUE(Line());
  Tell(403, MST_WORKING);
  log.clear();
  marches.UpdateLogic();
  EXPECT_FALSE(Line());
  EXPECT_THAT(log, IsEmpty());

  Tell(403, MST_BACK, 5);
  marches.UpdateLogic();
  EXPECT_THAT(Tip(), IsAt(152.5f, 0, 157.5f));
  ASSERT_THAT(Figures(), SizeIs(1));
  EXPECT_EQ(Figures().front()->m_iUnitID, cart);
}

TEST_F(MarchesTest, ASideOfAFightShootsAtItsTileUntilItIsCleared) {
  ZiReraSquare side(*Troops(), SpriteColor::blue, home);
  const Ref<SceneObject> node = engine::Scenes::FindObject("/ZiReraSquare");
  EXPECT_THAT(node->GetBelow<Rts_AnimationBase>()->GetTransform().Position(), IsAt(156.854f, 0, 156.854f));
  const auto fightUntil = [&](const std::string& effect) {
    for (int i = 0; i < 40 && !Effect(effect); ++i) {
      side.FireAll();
      app.Step(0.125f);
    }
    return Effect(effect);
  };
  EXPECT_TRUE(fightUntil("Blast"));
  const Ref<SceneObject> shot = fightUntil("Shot");
  ASSERT_TRUE(shot);

  side.ClearAll();
  const Vector3 place = shot->GetTransform().Position();
  Pass(2);
  EXPECT_EQ(shot->GetTransform().Position(), place);
  EXPECT_FALSE(shot->ActiveInHierarchy() || node);
}

TEST_F(MarchesTest, TheStripsThatCrossTheViewMakeOneMesh) {
  SceneObject& manager = SceneObject::New("RD_BatchLineManager");
  const auto& all = manager.Add<engine::MeshRenderer>();
  manager.Add<RD_BatchLineManager>();
  const auto strip = [](const Vector3& start, const Vector3& end) -> RD_BatchLine& {
    auto& line = SceneObject::New("strip").Add<RD_BatchLine>();
    line.SetStartPosition(start);
    line.SetEndPosition(end);
    line.SetDirectionAndVertexAlphaSpeed({1, 0, 0}, 1, true);
    return line;
  };
  RD_BatchLine& crossing = strip({150, 0, 157}, {270, 0, 157});  // in two segments
  strip({157, 0, 150}, {157, 0, 165});
  strip({300, 0, 100}, {310, 0, 100});
  Frames(4);
  EXPECT_THAT(all.GetMesh()->Positions(), SizeIs(6 + 4));
  crossing.DisableBatchLine();
  Frames(1);
  EXPECT_THAT(all.GetMesh()->Positions(), SizeIs(4));
}

}  // namespace
