/*
 * Covers the look of the city wall, from one piece to the node that chooses its model. Burn and
 * Wear feed the stores as a server answer would, and the objects follow the stores without being
 * called. The node takes its model from the building level or from the worn skin, and the piece in
 * that model then shows the damage and the smoke.
 */
#include "city/CitySceneFixture.h"
#include "city/wall/LC_MainCityOrnamentBase.h"
#include "city/wall/LC_MainCitySkin_WallNode.h"
#include "protocol/World.h"
#include "render/effects/RD_Gfx.h"
#include "stores/StoresFixture.h"
#include "stores/city/AS_Defense.h"
#include "stores/city/AS_MainCitySkin.h"

namespace {

using engine::SceneObject;
using enum UT_PrefabPoolManager::PrefabType;

struct WallTest : CitySceneFixture {
  WallTest() { Template(PT_GFX, "FX_yanwu_01").Add<RD_Gfx>(); }

  static SceneObject* Below(engine::Component& parent) {
    return &SceneObject::New("", &parent.GetTransform());
  }
  // An entry is a 32-bit zero followed by the encoded message, so both have to be written in this
  // order for the store to read it.
  template <class S, class M>
  static void Send(const char* key, const M& value) {
    NW_DataForm answer;
    answer.AddEntry(key, NW_Helper::SerializeInt32(0) + GamePBSerializer::Encode(value));
    Store<S>()->ParseResponData(answer);
  }
  static void Burn(bool burning) {
    Send<AS_Defense>("as_defense", Protocol::ST_DefenseAsset_PB{.isBurning = burning});
  }
  static void Wear(uint32_t skin) {
    Send<AS_MainCitySkin>("as_maincityskin", Protocol::ST_Asset_MainCitySkin_PB{.currentSkinId = skin});
  }
};

TEST_F(WallTest, ShowsTheStateOfTheDefence) {
  auto& piece = SceneObject::New("piece").Add<LC_MainCityOrnamentBase>();
  const std::vector<SceneObject*> variants{piece.m_kNormalModel = Below(piece),
                                           piece.m_kSlightBrokenModel = Below(piece),
                                           piece.m_kDeepBrokenModel = Below(piece)};
  // The smoke counted below is FX_yanwu_01 all the same, so this text doesn't choose the effect.
  piece.m_sBurningGfxName = "any";
  const struct {
    bool burning;
    float fraction;
    // Index into variants. Fire shows the slightly broken model whatever the fraction; without
    // fire 0.3 still counts as slight, 0.29 as deep, and a negative fraction as undamaged.
    size_t variant;
  } cases[] = {{false, 1, 0}, {false, 0.3f, 1}, {false, 0.29f, 2},
               {true, 1, 1},  {true, 0, 1},     {false, -0.1f, 0}};
  for (const auto& [burning, fraction, variant] : cases) {
    piece.OnMainCityStateChange(burning, fraction);
    for (size_t i = 0; i < variants.size(); ++i)
      EXPECT_EQ(variants[i]->ActiveSelf(), i == variant) << fraction;
    EXPECT_EQ(InUse(PT_GFX, "FX_yanwu_01"), burning ? 1u : 0u);
  }
}

TEST_F(WallTest, TakesTheModelOfTheSkinOrOfTheLevel) {
  Fill(LC_DBManager::Instance()->m_kCSVMainCitySkin, {{.ID = 2, .CityPillarModel = "A|Gilt|C"}});
  Fill(LC_DBManager::Instance()->m_kCSVBuildingLevelUp,
       {{.ID = 1, .BuildingType = wallType, .BuildingLevel = 1, .ModelResource = "A|B|Stone|D"}});
  // Comes after both tables are filled, so that the helper can find their rows.
  LC_DBHelper::Instance()->Init();
  city->HideScene();
  Receive({{4, wallType, 2, 2}});
  Burn(false);
  for (const char* name : {"Gilt", "Stone"})
    Template(PT_MODEL, name).Add<LC_MainCityOrnamentBase>().m_sBurningGfxName = "any";
  auto& node = SceneObject::New("tower").Add<LC_MainCitySkin_WallNode>();
  node.m_kNomalNode = Below(node);
  node.m_kSkinNode = Below(node);
  // Part 3 is the third name of the level, Stone, but the second name of the skin, Gilt, because a
  // skin's list begins with part 2.
  node.m_sModelType = 3;
  app.Step(0.1f);
  app.Step(0.1f);
  EXPECT_EQ(InUse(PT_MODEL, "Stone"), 1u);
  Burn(true);
  EXPECT_EQ(InUse(PT_GFX, "FX_yanwu_01"), 1u);

  Wear(2);
  // Wearing the same skin again must not take a second model from the pool.
  Wear(2);
  EXPECT_EQ(InUse(PT_MODEL, "Gilt"), 1u);
  EXPECT_FALSE(node.m_kNomalNode->ActiveSelf());
  // The skin table has no row 1, so the node goes back to the model of the level.
  Wear(1);
  EXPECT_TRUE(node.m_kNomalNode->ActiveSelf());
  EXPECT_FALSE(node.m_kSkinNode->ActiveSelf());

  log.clear();
  // The stores outlive the node, so it must have stopped listening by now; a call into the
  // destroyed node would show in the log.
  engine::DestroyNow(node.Owner());
  Wear(2);
  Burn(false);
  EXPECT_THAT(log, testing::IsEmpty());
}

}  // namespace
