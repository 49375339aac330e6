/*
 * Drives the city's statues from both sides: Send brings in records as the server's answer does,
 * while Move and the drag calls act as the player. At finds a statue by its place on the map, and
 * the counts of pooled models and effects tell what is still shown. The table row and the
 * templates have to exist before the first Send, because a record only names them.
 */
#include "city/BuildingsFixture.h"
#include "city/statues/LC_StatueObject.h"
#include "engine/graphics/MeshRenderer.h"
#include "render/effects/RD_Gfx.h"
#include "stores/city/AS_Statue.h"

namespace {

using engine::SceneObject;
using engine::Vector2;
using testing::ElementsAre;
using testing::StartsWith;
using Statue = Protocol::ST_Statue_PB;
using enum UT_PrefabPoolManager::PrefabType;

constexpr const char* enhancement = "FX_UI_DiaoXiangZhiZao_03";

struct StatuesTest : BuildingsFixture {
  StatuesTest() {
    // A record's statueID picks this row by ID, and the three names must match the templates
    // below. With a footprint of 2 by 2, a statue at 44, 40 has its centre at 45, 41.
    Fill(LC_DBManager::Instance()->m_kCSVStatueConfig, {{.ID = 1,
                                                         .FloorResName = "Statue",
                                                         .BaseResName = "Pedestal",
                                                         .HeroResName = "Figure",
                                                         .Width = 2,
                                                         .Height = 2}});
    SceneObject& statue = Template(PT_MODEL, "Statue");
    statue.Add<LC_StatueObject>().m_kBuildingEffects =
        &SceneObject::New("Effects", &statue.GetTransform()).GetTransform();
    // One flat triangle at height 1.5 is the whole pedestal, so a figure standing on it must get y
    // = 1.5.
    const auto top = engine::MakeAsset<engine::Mesh>();
    top->SetPositions({{-1, 1.5f, -1}, {0, 1.5f, 1}, {1, 1.5f, -1}});
    top->SetTriangles({0, 1, 2});
    Template(PT_MODEL, "Pedestal").Add<engine::MeshRenderer>().SetMesh(top);
    Template(PT_ART_CITY, "Figure");
    Template(PT_GFX, enhancement).Add<RD_Gfx>();
  }

  // The list replaces the one before: a statue left out of it is taken away.
  static void Send(const std::vector<Statue>& statues) {
    Protocol::ST_StatueAsset_PB value;
    for (const Statue& statue : statues) value.statueList.push_back(One(statue));
    Tell("as_statue", value);
  }
  // Null if the tile is empty or if the first object found there is no statue. Any tile of the
  // footprint will do, so 44, 40 and 45, 41 find the same one.
  LC_StatueObject* At(float x, float z) {
    const auto& found = city->GetCityObjectListByRect({x, z, 1, 1});
    return found.empty() ? nullptr : dynamic_cast<LC_StatueObject*>(found[0].Get());
  }
  void Move(LC_StatueObject* statue, Vector2 tile) {
    city->StartDraging(statue);
    statue->OnDraging(tile);
    city->OnPanelClickConfirm();
  }

  // Requests name a statue by its actionID, so this one goes out as statueID=7; statueID here is
  // only the row in the table.
  Statue placed{.actionID = 7, .statueStatus = 3, .statueID = 1, .locationX = 44, .locationY = 40};
};

TEST_F(StatuesTest, StandsOnItsFoundationAndGoesWithItsRecord) {
  Send({placed});
  LC_StatueObject* statue = At(45, 41);
  ASSERT_TRUE(statue);
  const auto figure = statue->GetMeshObject();
  EXPECT_LT(Distance(figure->GetTransform().Position(), {45, 1.5f, 41}), 0.01f);
  Tap(45, 41);
  EXPECT_TRUE(IsOpen("UI_SYSTEM_BUILDING_ACTION_LIST"));
  EXPECT_EQ(Run("return type(LC_SceneManager.Instance:GetMainCity().CurSelectStatueActionID)").Text(),
            "number");

  city->StartDraging(statue);
  // Exactly one of the two tile effects may be active, which the lambda checks each time it is
  // asked.
  const auto isGreen = [&] {
    const engine::Transform& effects = *statue->m_kBuildingEffects;
    const bool isFree = effects.Child("FX_JianZhuXuanZe_1X1|")->Owner()->ActiveSelf();
    EXPECT_NE(effects.Child("FX_JianZhuXuanZe_1X1_red|")->Owner()->ActiveSelf(), isFree);
    return isFree;
  };
  EXPECT_TRUE(isGreen());
  // The drag goes 14 tiles back in x and 10 in z, which takes the corner from 44, 40 to 30, 30.
  DragFromTo({45, 41}, {31, 31});
  EXPECT_FALSE(isGreen()) << "on the main building";
  statue->OnDraging({50, 50});
  Send({placed});
  EXPECT_EQ(At(50, 50), statue) << "the player holds it";
  EXPECT_EQ(statue->GetMeshObject(), figure);

  // Nothing has been confirmed yet, so the statue goes even while it is held.
  Send({});
  EXPECT_EQ(InUse(PT_MODEL, "Statue") + InUse(PT_MODEL, "Pedestal") + InUse(PT_ART_CITY, "Figure"), 0u);
}

TEST_F(StatuesTest, StaysWhereTheServerHasItUnlessTheMoveIsAccepted) {
  Send({placed});
  LC_StatueObject* statue = At(44, 40);
  Answer("handleStatue", 0);
  // Neither this move to its own place nor the next one to an occupied place may send a request;
  // only the third does, with 12.5 cut to 12.
  Move(statue, {44, 40});
  Move(statue, {30, 30});  // the main building's
  Move(statue, {12.5f, 7});
  EXPECT_EQ(statue->GetTransform().Position(), engine::Vector3(12.5f, 0, 7));
  EXPECT_THAT(Sent("handleStatue", 1), ElementsAre(StartsWith("statueID=7&ctrl_type=3&x=12&y=7")));
  EXPECT_EQ(At(44, 40), statue);

  Answer("handleStatue", 1);
  Move(statue, {50, 50});
  Exchange("handleStatue", 2);
  Pass(15);
  EXPECT_EQ(At(50, 50), statue);

  // The accepted move brought no new record, so the last one still says 44, 40, and that is where
  // a failed move ends, not at 50, 50.
  network.m_eContentState = NetState::NS_NotContent;  // the request is dropped
  Move(statue, {4, 4});
  Pass(15);
  EXPECT_EQ(At(44, 40), statue);
}

TEST_F(StatuesTest, ANewOneEndsAPlacementAndGoesWhenItIsRefused) {
  const std::vector<Statue> made{{.actionID = 8, .statueStatus = 2, .statueID = 1}};
  Send(made);
  city->BuildNewBuilding(mineType);
  city->PlaceNewStatue();
  EXPECT_EQ(InUse(PT_MODEL, "Mine"), 1u);
  Send(made);
  ASSERT_TRUE(At(28, 28)) << "news don't take it out of the player's hand";

  Answer("handleStatue", 0);
  city->OnPanelClickConfirm();
  // Taken up again before the refusal of the first confirmation has come in.
  city->PlaceNewStatue();
  city->CurMovingCityObject()->OnDraging({28, 28});  // where it was put before
  city->OnPanelClickConfirm();
  Send(made);
  ASSERT_TRUE(At(28, 28)) << "the server hasn't answered yet";
  Exchange("handleStatue", 2);
  EXPECT_EQ(InUse(PT_MODEL, "Statue"), 0u);
}

TEST_F(StatuesTest, ShowsAnEnhancementUntilItEnds) {
  const auto effectsAt = [&](uint64_t now) {
    time.SetServerTime(now);
    app.Step(0);
    return InUse(PT_GFX, enhancement);
  };
  Send({placed});
  EXPECT_EQ(effectsAt(1700000000), 0u);
  placed.EnhanceStartTime = 1700000000;
  // The end is start plus remaining time, 1700000060: one second before it the effect is there,
  // one second after it is gone.
  placed.EnhanceRemainTime = 60;
  Send({placed});
  EXPECT_EQ(effectsAt(1700000059), 1u);
  // Raising this clears the effect at once, and the next frame brings it back.
  city->reshowRD.Raise();
  EXPECT_EQ(InUse(PT_GFX, enhancement), 0u);
  EXPECT_EQ(effectsAt(1700000059), 1u);
  EXPECT_EQ(effectsAt(1700000061), 0u);
}

}  // namespace
