#include "city/BuildingsFixture.h"
#include "city/buildings/kinds/LC_Building_Road.h"
#include "city/ground/IAStarPoint.h"
#include "city/ground/LC_Scene_MainCityPlane.h"
#include "engine/graphics/MeshRenderer.h"
#include "render/effects/RD_Gfx.h"

namespace {

using engine::Vector2;
using testing::ElementsAre;
using enum UT_PrefabPoolManager::PrefabType;

constexpr const char* panel = "UI_SYSTEM_ROAD_CONFIRM";
constexpr const char* arrow = "SFX_BuildingArrow_daolu_03";
constexpr const char* mark = "SFX_BuildingArrow_daolu_01";

struct Roads : BuildingsFixture {
  using Tiles = std::vector<Vector2>;

  Roads() {
    Template(PT_MODEL, "Road").Add<LC_Building_Road>();
    for (const char* name : {mark, "SFX_BuildingArrow_daolu_02", arrow}) Template(PT_GFX, name).Add<RD_Gfx>();
  }

  // Their ids count from 10.
  static std::vector<Record> Laid(const Tiles& tiles) {
    std::vector<Record> roads;
    for (const Vector2 tile : tiles)
      roads.push_back({uint32_t(10 + roads.size()), roadType, uint32_t(tile.x), uint32_t(tile.y)});
    return Start(roads);
  }
  void PickUp() {
    city->OnSelectBuilding(10);
    city->SelectColumnRoad(10);
  }
  Tiles Column() const {
    Tiles tiles;
    for (const auto& member : city->CurMovingCityObjectList())
      tiles.push_back({member->GetPosRect().x, member->GetPosRect().y});
    return tiles;
  }
  Vector2 TileOf(int32_t id) const { return city->FindBuilding(id)->TilePos(); }
  const engine::Mesh& Plate() const {
    return *city->m_kMainCityNode->GetTransform()
                .Child("MainCityPlane")
                ->Get<engine::MeshRenderer>()
                ->GetMesh();
  }
  static std::string List(std::vector<uint64_t> values) {
    return engine::PercentEncode(
        NW_Helper::SerializeProtocolBase64(Protocol::ST_Uint64List_PB{.list = std::move(values)}));
  }
};

TEST_F(Roads, ThePlateHasASquareForEachCorner) {
  EXPECT_TRUE(Plate().Positions().empty());
  Receive(Laid({{10, 20}}));
  const int32_t masks[] = {1, 5, 4, 3, 15, 12, 2, 10, 8};
  ASSERT_EQ(Plate().Positions().size(), 36u);
  for (int i = 0; i < 9; ++i) {
    EXPECT_EQ(Plate().Positions()[i * 4], engine::Vector3(10 + i / 3, 0, 20 + i % 3));
    EXPECT_EQ(Plate().TexturePoints()[i * 4], LC_Scene_MainCityPlane::GetUvFromNum(masks[i], 0));
  }
  EXPECT_EQ(Plate().TexturePoints()[0], (Vector2{0, 0.5f}));
  EXPECT_EQ(Plate().TexturePoints()[18], (Vector2{1, 0.25f}));
  Receive(Laid({{10, 20}, {12, 20}, {14, 20}}));
  EXPECT_EQ(Plate().Triangles().size(), 21u * 6);
}

TEST_F(Roads, AColumnIsTheStraightRunWithoutGaps) {
  const std::pair<Tiles, Tiles> cases[] = {
      {{{10, 40}, {14, 40}, {12, 40}, {8, 40}, {18, 40}, {10, 42}}, {{10, 40}, {12, 40}, {8, 40}, {14, 40}}},
      {{{10, 40}, {10, 42}, {10, 38}}, {{10, 40}, {10, 42}, {10, 38}}},
      {{{10, 40}, {12, 42}}, {{10, 40}}}};
  for (const auto& [laid, column] : cases) {
    city->SetCurSelectCityObject(nullptr);
    Receive(Laid(laid));
    PickUp();
    EXPECT_EQ(Column(), column);
    EXPECT_TRUE(IsOpen(panel));
    EXPECT_EQ(InUse(PT_GFX, arrow), 4u);
    EXPECT_EQ(InUse(PT_GFX, mark), 1u);
    city->OnRoadPanelClickCancel();
    EXPECT_FALSE(IsOpen(panel));
    EXPECT_EQ(InUse(PT_GFX, arrow) + InUse(PT_GFX, mark), 0u);
  }
}

TEST_F(Roads, AColumnIsDraggedTurnedAndSentWithoutItsBlockedPieces) {
  Receive(Laid({{10, 40}, {12, 40}, {14, 40}}));
  PickUp();
  EXPECT_FALSE(Run("return canBuild").Flag());
  DragFromTo({12.5f, 40.5f}, {23.5f, 26.5f});
  EXPECT_EQ(Column(), (Tiles{{21, 26}, {23, 26}, {25, 26}}));
  EXPECT_TRUE(Run("return canConfirm").Flag());
  city->SetCurSelectCityObject(nullptr);
  Receive(Laid({{10, 40}, {12, 40}, {14, 40}, {22, 26}}));
  EXPECT_FALSE(Run("return canConfirm").Flag()) << "something has come there";
  Receive(Laid({{10, 40}, {12, 40}, {14, 40}}));
  city->RotateColumnRoad();
  EXPECT_EQ(Column(), (Tiles{{21, 26}, {21, 24}, {21, 22}}));
  EXPECT_FALSE(Run("return canConfirm").Flag()) << "the last one is on the camp";

  Answer("actioncommand", 4);
  city->OnRoadPanelClickConfirm();
  EXPECT_TRUE(Run("return canBuild").Flag());
  Receive(Laid({{10, 40}, {12, 40}, {14, 40}}));
  EXPECT_EQ(TileOf(12), (Vector2{14, 40}));
  EXPECT_EQ(TileOf(11), (Vector2{21, 24}));
  EXPECT_THAT(Sent("actioncommand", 1),
              ElementsAre(testing::StartsWith("actiontype=1056&buildingidlist=" + List({10, 11}) +
                                              "&tileidlist=" + List({5221, 4821}))));
  EXPECT_EQ(TileOf(11), (Vector2{12, 40})) << "refused";
}

TEST_F(Roads, AColumnGoesBackWithoutAnAnswerAndWhenTheCityIsHidden) {
  Receive(Laid({{10, 40}, {12, 40}}));
  network.m_eContentState = NetState::NS_NotContent;
  Pass(1);
  for (const auto button : {&LC_Scene_MainCity::OnRoadPanelClickConfirm,
                            &LC_Scene_MainCity::RecyclingColumnRoad, &LC_Scene_MainCity::HideScene}) {
    PickUp();
    city->RotateColumnRoad();
    (*city.*button)();
    Pass(13);
    EXPECT_EQ(TileOf(11), (Vector2{12, 40}));
    EXPECT_FALSE(IsOpen(panel) || city->FindBuilding(11)->IsMoving());
  }
}

TEST_F(Roads, AColumnAndASingleThingAreHeldApart) {
  Receive(Laid({{10, 40}, {12, 40}}));
  PickUp();
  city->BuildNewBuilding(mineType);
  EXPECT_TRUE(Column().size() == 2 && city->CurMovingCityObject());
  city->OnRoadPanelClickCancel();
  EXPECT_TRUE(Column().empty() && city->CurMovingCityObject());
  PickUp();
  city->OnPanelClickCancel();
  EXPECT_TRUE(IsOpen(panel) && !city->CurMovingCityObject());
}

TEST_F(Roads, RecyclingShowsTheRefund) {
  Receive(Laid({{10, 40}, {12, 40}}));
  Run("function BuildGetItemTable(list) refund = list[1].W .. ' ' .. list[2].Y return {} end");
  server.On("/actioncommand",
            {.body = Plain(
                 {{"status", NW_Helper::SerializeUint32(1)},
                  {"reward", GamePBSerializer::Encode(Protocol::ST_CashAsset_PB{.cash2 = 500, .cash100 = 3})},
                  {"as_building", Buildings(Start())}})});
  PickUp();
  city->RecyclingColumnRoad();
  EXPECT_THAT(Sent("actioncommand", 1),
              ElementsAre(testing::StartsWith("actiontype=1054&buildingidlist=" + List({10, 11}))));
  EXPECT_EQ(Run("return refund").Text(), "500 100");
  EXPECT_TRUE(Plate().Positions().empty());
  EXPECT_EQ(InUse(PT_GFX, mark), 0u);
}

TEST_F(Roads, AnAcceptedRoadOffersTheNext) {
  Fill(LC_DBManager::Instance()->m_kCSVUnLock, {{.ID = 2, .MaxCount = "3 1200000 0 3"}});
  const struct {
    Tiles roads;  // the last is the new one
    std::optional<Vector2> next;
  } cases[] = {{{{10, 40}}, Vector2{8, 40}},
               {{{8, 40}, {10, 40}}, Vector2{12, 40}},
               {{{10, 42}, {10, 40}}, Vector2{10, 38}},
               {{{16, 20}, {18, 20}}, Vector2{18, 18}},  // the camp is in the way
               {{{6, 40}, {8, 40}, {10, 40}}, std::nullopt}};
  size_t count = 0;
  city->OnSelectBuilding(2);  // before the roads are placed
  for (const auto& [roads, next] : cases) {
    Receive(Laid({roads.begin(), roads.end() - 1}));
    Answer("actionstart", 1, Laid(roads));
    city->BuildNewBuilding(roadType, roads.back().x, roads.back().y);
    city->OnPanelClickConfirm();
    Exchange("actionstart", ++count);
    const auto* inHand = dynamic_cast<LC_Building_Road*>(city->CurMovingCityObject().Get());
    EXPECT_EQ(inHand ? std::optional(inHand->TilePos()) : std::nullopt, next) << count;
    city->OnPanelClickCancel();
  }

  Receive(Laid({}));
  Answer("actionstart", 1, Laid({{10, 40}}));
  city->BuildNewBuilding(roadType, 10, 40);
  city->OnPanelClickConfirm();
  city->BuildNewBuilding(mineType);
  const engine::Ref<IMovableCityObject> mine = city->CurMovingCityObject();
  Exchange("actionstart", ++count);
  EXPECT_EQ(city->CurMovingCityObject(), mine) << "the player has turned to something else";
  city->OnPanelClickCancel();

  Receive(Laid({}));
  city->BuildNewBuilding(roadType, 10, 40);
  city->OnPanelClickConfirm();
  city->OnSelectBuilding(3);
  Exchange("actionstart", ++count);
  EXPECT_FALSE(city->CurMovingCityObject()) << "the same";
}

TEST_F(Roads, RoutesAreKeptUntilTheCityChanges) {
  const auto route = city->FindPath({18, 22}, {26, 22});
  ASSERT_TRUE(route);
  EXPECT_EQ(route->size(), 13u) << "around the camp";
  EXPECT_EQ(route->back()->X, 26);
  for (const char* name : {"X", "Y", "F", "G", "H"})
    EXPECT_FALSE(engine::classOf<IAStarPoint>->FindField(name)->write)
        << "scripts would mislead the next search";
  Receive({{1, baseType, 30, 30}});
  EXPECT_EQ(city->FindPath({18, 22}, {26, 22})->size(), 9u);
  EXPECT_EQ(city->FindPath({5, 5}, {5, 5})->size(), 1u);
  for (const Vector2 start : Tiles{{-1, 0}, {1e30f, 0}, {NAN, 0}, {33, 33}})
    EXPECT_FALSE(city->FindPath(start, {5, 5})) << start.x;
}

}  // namespace
