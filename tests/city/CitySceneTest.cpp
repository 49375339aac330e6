#include "city/CitySceneFixture.h"
#include "city/ground/NavigationGrid.h"
#include "engine/gestures/TouchCamera.h"
#include "engine/ui/text/WorldText.h"
#include "render/camera/CA_Controller_Base.h"
#include "support/OutlivesEvent.h"
#include "world/alliance/LC_LeagueBoxObject.h"

namespace {

using engine::Rect;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using enum UT_PrefabPoolManager::PrefabType;

using CityScene = CitySceneFixture;
constexpr const char* ring = "UI_SYSTEM_BUILDING_ACTION_LIST";

TEST_F(CityScene, ShowsWhatTheStoreHolds) {
  const Building camp = city->GetBuildingBase(2);
  EXPECT_EQ(camp->GetPosRect(), (Rect{20, 20, 4, 4}));
  EXPECT_EQ(camp->GetMeshObject()->GetTransform().Position(), Vector3(22, 0, 22));
  EXPECT_EQ(camp->GetMeshObject()->GetTransform().LocalScale(), Vector3(1, 2, 1));
  const auto badge = camp->Owner()->GetBelow<engine::WorldText>();
  EXPECT_EQ(badge->Content(), "1");

  Receive({{1, baseType, 30, 30}, {2, campType, 40, 20, 2}, {3, mineType, 10, 10, 0}});
  LoadModels();
  EXPECT_EQ(city->GetBuildingBase(2), camp);
  EXPECT_EQ(camp->TilePos(), (Vector2{40, 20}));
  EXPECT_EQ(camp->GetMeshObject()->Name(), "Hall|");
  EXPECT_EQ(InUse(PT_ART_CITY, "Hut"), 2u);
  EXPECT_EQ(badge->Content(), "2");
  EXPECT_FALSE(city->GetBuildingBase(3)->m_kLevelNode->Owner()->GetBelow<engine::WorldText>()) << "level 0";

  Receive({});
  EXPECT_TRUE(city->FindBuilding(2)) << "an empty store says nothing";
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(CityScene, TellsOfWhatItCannotShow) {
  Receive(Start({{4, 77, 0, 0}, {5, campType, 2, 2, 9}, {6, wallType, 50, 20}}));
  EXPECT_THAT(log, Contains("BuildingConfig ID not found 77"));
  EXPECT_THAT(log, Contains("Building Config Error,Building Type ID:1020000|Level:9"));
  EXPECT_FALSE(city->FindBuilding(4));
  EXPECT_FALSE(city->FindBuilding(6)) << "this scene has no wall";

  log.clear();
  EXPECT_FALSE(city->GetBuildingBase(4));
  EXPECT_EQ(city->GetBuildingBasePos(4), &city->GetTransform());
  EXPECT_THAT(log, ElementsAre("Can't Find Building4", "Can't find building 4"));
}

TEST_F(CityScene, ABuildingThatIsGoneLetsGoOfEverything) {
  const Building camp = city->GetBuildingBase(2);
  city->OnSelectBuilding(2);
  city->StartDraging(camp);
  camp->SetPos({40, 40});
  Receive({{1, baseType, 30, 30}});
  EXPECT_FALSE(city->CurSelectCityObject() || city->CurMovingCityObject() || IsOpen(ring));
  EXPECT_THAT(Exchange("actioncommand", 0), IsEmpty()) << "it isn't moved any more";
  EXPECT_EQ(InUse(PT_MODEL, "Camp"), 0u);
  EXPECT_EQ(InUse(PT_ART_CITY, "Hut"), 1u);
  EXPECT_EQ(InUse(PT_UI, "Title"), 1u);

  camp->SetBuildingID(1);
  Receive({{1, baseType, 30, 30}});
  EXPECT_EQ(camp->BuildingTypeID(), 0) << "it doesn't listen while it waits in the pool";

  Receive({{1, baseType, 30, 30}, {8, campType, 2, 2}});
  LoadModels();
  EXPECT_EQ(city->GetBuildingBase(8), camp);
  EXPECT_EQ(camp->GetTransform().Position(), Vector3(2, 0, 2));
  EXPECT_TRUE(camp->GetMeshObject());
  EXPECT_EQ(InUse(PT_UI, "Level_BG"), 3u) << "it has kept its badge";
}

TEST_F(CityScene, AModelThatComesTooLateIsNotAttached) {
  Receive(Start({{4, campType, 2, 2, 2}}));
  Receive(Start());
  LoadModels();
  EXPECT_EQ(InUse(PT_ART_CITY, "Hall"), 0u);
}

TEST_F(CityScene, TheWallStaysInTheScene) {
  city->m_kWall = &SceneObject::New("wall", &city->GetTransform()).Add<LC_Building_Base>();
  Receive(Start({{6, wallType, 50, 20}}));
  EXPECT_EQ(city->GetBuildingBase(6), city->m_kWall);
  Receive(Start());
  EXPECT_FALSE(city->FindBuilding(6));
  EXPECT_TRUE(city->m_kWall->Owner()->ActiveInHierarchy());
}

TEST_F(CityScene, KnowsWhereThereIsRoom) {
  auto& box = SceneObject::New("box").Add<LC_LeagueBoxObject>();
  box.m_nPoxX = box.m_nPoxY = 5;
  city->SetLaeagueBoxMap(
      std::make_shared<LC_Scene_MainCity::LeagueBoxMap>(LC_Scene_MainCity::LeagueBoxMap{{1, &box}}));
  const struct {
    int x, y, size;
    bool isFree;
  } cases[] = {{9, 10, 1, true}, {11, 11, 1, false}, {12, 10, 2, true}, {8, 8, 2, true},  {9, 9, 2, false},
               {4, 4, 2, false}, {58, 58, 2, true},  {59, 0, 2, false}, {-1, 0, 2, false}};
  for (const auto& [x, y, size, isFree] : cases)
    EXPECT_EQ(city->CheckBuildingPosition(x, y, size, size), isFree) << x << ", " << y;
  EXPECT_TRUE(city->CheckBuildingPosition(city->GetBuildingBase(3).Get())) << "it isn't in its own way";
  EXPECT_TRUE(city->CheckBuildingPosition(LC_Scene_MainCity::Movables()));
}

TEST_F(CityScene, ATapSelects) {
  Tap(23.5f, 20.5f);
  EXPECT_EQ(city->SelectBuildingID(), 2);
  EXPECT_EQ(city->GetCurBuildingData()->m_iBuildingTypeID, campType);
  EXPECT_EQ(city->CurSelectStatueActionID(), -1);
  EXPECT_TRUE(IsOpen(ring));

  Receive({{1, baseType, 30, 30}, {2, campType, 40, 20, 2}, {3, mineType, 10, 10}});
  EXPECT_EQ(city->GetBuildingBase(2)->BuildingLevel(), 2);
  EXPECT_EQ(city->GetBuildingBase(2)->TilePos(), (Vector2{40, 20}));

  Tap(24.5f, 20.5f);
  EXPECT_FALSE(city->CurSelectCityObject() || city->GetCurBuildingData() || IsOpen(ring));

  city->GetBuildingBase(3)->m_bReceiveEquipment = true;
  Answer("actioncommand", 1);
  Tap(10.5f, 10.5f);
  EXPECT_FALSE(city->CurSelectCityObject()) << "the tap has fetched what waited";
  EXPECT_THAT(Exchange("actioncommand", 1), ElementsAre(testing::HasSubstr("actiontype=1051")));
}

TEST_F(CityScene, RestsWhileItIsHidden) {
  int shows = 0;
  city->reshowRD.Add(OutlivesEvent([&] { ++shows; }));
  city->OnSelectBuilding(2);
  city->StartDraging(city->GetBuildingBase(2));
  Drag(engine::GesturePhase::Started, 21, 21);
  Drag(engine::GesturePhase::Updated, 41, 11);
  city->HideScene();
  EXPECT_FALSE(city->CurSelectCityObject() || city->CurMovingCityObject());
  EXPECT_EQ(city->GetBuildingBase(2)->TilePos(), (Vector2{20, 20}));
  EXPECT_TRUE(game.GetMainCameraCtrl()->CanMove());
  EXPECT_FALSE(city->GetBuildingBase(2)->GetTitleUI()->ActiveSelf());
  EXPECT_EQ(InUse(PT_GFX, "FX_UI_sunshine_01"), 0u);

  Receive(Start({{4, mineType, 2, 2}}));
  EXPECT_FALSE(city->FindBuilding(4));
  city->ShowScene();
  EXPECT_TRUE(city->FindBuilding(4));
  EXPECT_TRUE(city->GetBuildingBase(2)->GetTitleUI()->ActiveSelf());
  EXPECT_EQ(InUse(PT_GFX, "FX_UI_sunshine_01"), 1u);
  EXPECT_EQ(shows, 1);
  EXPECT_THAT(Exchange("actioncommand", 0), IsEmpty());
}

TEST_F(CityScene, TheSmallMapTakesItsPlace) {
  Tap(21, 21);
  city->StartDraging(city->FindBuilding(3));
  city->ShowSmallMap();
  city->ShowSmallMap();
  EXPECT_TRUE(city->InSmallWorldMap() && city->IsShowSmallMap());
  EXPECT_FALSE(city->CurSelectCityObject() || city->CurMovingCityObject());
  EXPECT_FALSE(city->m_kMainCityNode->ActiveSelf());
  city->HideSmallMap();
  EXPECT_FALSE(city->InSmallWorldMap());
  Tap(21, 21);
  EXPECT_EQ(city->SelectBuildingID(), 2);
}

TEST_F(CityScene, HidesDetailsFromAfar) {
  SceneObject& detail = SceneObject::New("detail");
  Run(R"(local city = LC_SceneManager.Instance:GetMainCity()
         city.m_kLodList = {SceneObject.Find("detail")}
         city.m_fLodDistance = 100)");
  for (const auto& [zoom, isShown] : {std::pair{101.f, false}, {100.f, true}}) {
    game.GetMainCameraCtrl()->MoveController()->SetZoom(zoom);
    city->CheckLod();
    EXPECT_EQ(detail.ActiveSelf(), isShown) << zoom;
  }
}

TEST_F(CityScene, ScriptsReachIt) {
  Run(R"(local city = LC_SceneManager.Instance:GetMainCity()
         local camp = city:GetBuildingBaseByType(1020000)[1]
         city.CurSelectCityObject = camp
         assert(city.CurSelectCityObject.BuildingID == 2 and camp.IsSelected and camp.pro_BuildingConfig.Width == 4)
         assert(city:CheckBuildingPosition(camp) and city:CheckBuildingPosition({camp}))
         assert(city:CheckBuildingPosition({}) and city:CheckBuildingPosition(nil))
         assert(not city:CheckBuildingPosition(21, 21, 1, 1))
         assert(#camp:GetValidActionTypeList() == 2)
         city:StartDraging(camp)
         assert(city.CurMovingCityObject == camp and camp.IsMoving)
         city:OnPanelClickCancel()
         city:OnTap(TapGesture.New())
         assert(city.CurSelectCityObject == nil)
         assert(not pcall(city.OnTapSelectable, city, nil)))");
}

TEST_F(CityScene, ItsGridIsSurveyedOverFrames) {
  auto& grid = SceneObject::New("grid").Add<NavigationGrid>();
  grid.m_iColumns = grid.m_iRows = 3;
  grid.m_fCellSize = 100;  // the ground ends at 200
  bool isDone = false;
  grid.Initialize(0, [&](NavigationGrid*) { isDone = true; });
  EXPECT_FALSE(isDone || grid.IsWalkable(0, 1));
  EXPECT_TRUE(StepUntil([&] { return isDone; }));
  EXPECT_TRUE(grid.IsWalkable(1, 1));
  EXPECT_FALSE(grid.IsWalkable(2, 1) || grid.IsWalkable(3, 0) || grid.IsWalkable(0, 3));
}

}  // namespace
