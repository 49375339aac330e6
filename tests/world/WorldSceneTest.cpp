// The world's scene: its ground and decorations, taps on it, and moving the city.
#include "engine/gestures/TouchCamera.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/physics/Collider.h"
#include "world/WorldStage.h"
#include "world/data/LC_WorldStaticObjectManager.h"
#include "world/data/StaticObjectEntryData.h"
#include "world/entries/LC_WorldEntry_WorldCity.h"
#include "world/overview/LC_SmallWorldMapController.h"
#include "world/overview/SmallWorldMapItems.h"
#include "world/scene/CA_Controller_WorldMap.h"
#include "world/scene/CA_DrawMapGrid.h"

namespace {

using engine::SceneObject;
using engine::Vector3;
using testing::HasSubstr;
using enum engine::GesturePhase;
using namespace Protocol;

// Builds on the stage, which has shown the world before a test body starts, and adds map data,
// decorations and ways to read what is drawn. Tests move the camera or raise gestures, run frames
// so that the scene can follow, and then look at its pieces, screens or requests. Tile ids read as
// z * 1000 + x, with the server in the bits from 20 upward.
struct WorldSceneTest : WorldStage {
  size_t Pieces(const std::string& name) {
    // The scene's children bear the name of their template with a bar after it, so the bar is part
    // of the comparison.
    return std::ranges::count(scene->m_kBigWorldMapRoot->GetTransform().Children(), name + "|",
                              [](const engine::Transform* piece) { return piece->Owner()->Name(); });
  }
  void TapAt(float x, float z) { scene->OnTap({{.position = OnScreen(x, z)}}); }

  // Each chunk has a tree on (6, 6) and a rock on (7, 7). Brambles cover (156, 156) to (157, 157).
  void ReadMap() {
    // With chunks of 15 tiles, the player's chunk starts at 150, so the tree comes to 150 + 6 =
    // 156 and the rock to 157 on both axes. The world measures 66 * 15 = 990 tiles a side.
    ST_BlockDecoList_PB ground{.blockName = "Ground"};
    for (const ST_DecoData_PB& each :
         {ST_DecoData_PB{.decoName = "Tree", .px = 6, .py = 6, .lx = 1, .ly = 1},
          ST_DecoData_PB{.decoName = "Rock", .px = 7, .py = 7, .lx = 1, .ly = 1, .isObstacle = true}})
      ground.decoList.push_back(std::make_shared<ST_DecoData_PB>(each));
    ST_WorldMapData_PB map{.worldBorderX = 66, .worldBorderY = 66, .blockBorderX = 15, .blockBorderY = 15};
    map.blockList.push_back(std::make_shared<ST_BlockDecoList_PB>(ground));
    Open("worlddata.bd", {{"worlddata.bd", GamePBSerializer::Encode(map)}});
    land.Init();
    // Reading goes on in the background, so callers may count on the map after this wait. A failed
    // assertion here leaves this helper, not the test that called it.
    ASSERT_TRUE(WaitUntil([&] { return land.IsAsyncLoadFinish(); }));
  }
  // The pools were set up in the constructor, so here the configuration and the pool are both
  // added by hand. The mesh gets the decoration's name because Drawn tells decorations apart by
  // their mesh label.
  void InstallDecorations() {
    for (const char* name : {"Tree", "Rock", "Wm_brambles_01", "Wm_brambles_02", "Wm_brambles_03"}) {
      auto& look = SceneObject::New(name).Add<engine::MeshRenderer>();
      look.SetMesh(engine::MakeAsset<engine::Mesh>());
      look.GetMesh()->SetName(name);
      look.SetSharedMaterial(engine::MakeAsset<engine::Material>("Lit"));
      pools.m_kDecoPrefabPoolConfigList.push_back({name, "", 0});
      pools.AddPrefabPool(PT_DECO, name, true, [original = look.Owner()](std::string, std::string, auto) {
        return engine::Ref<engine::Object>(original);
      });
    }
    land.InitPrefab();
  }
  // In the chunk of the player's city.
  std::set<std::string> Drawn() {
    // The frames let the view and pending loads settle before the manager's update is called
    // directly and the meshes of the frame are read. Results such as "Rock 157 157" go into a set,
    // so neither the order of drawing nor repeats matter. A mesh counts by where its pose puts the
    // origin, within 150 to 165 on x and z.
    Frames(12);
    land.DoUpdate();
    std::set<std::string> drawn;
    engine::FrameMeshes::ForEach([&](const engine::MeshLook& look, std::span<const engine::Matrix4> poses) {
      for (const engine::Matrix4& pose : poses)
        if (const Vector3 at = pose.Point({}); engine::Rect{150, 150, 15, 15}.Contains({at.x, at.z}))
          drawn.insert(engine::Concat(look.mesh->Label(), " ", at.x, " ", at.z));
    });
    return drawn;
  }

  LC_WorldStaticObjectManager& land = *LC_WorldStaticObjectManager::Instance();
};

TEST_F(WorldSceneTest, KeepsTheGroundAndThePolledWindowAroundTheView) {
  EXPECT_NEAR(Distance(camera->GetTransform().Position(), {157, 0, 157}), 26.95f, 0.01f);
  // Twelve pieces are the whole window. At the world's corner below, the counts still add up to
  // 12: 3 by 2 chunks of ground, 3 + 2 pieces of border along two sides and one corner.
  EXPECT_EQ(Pieces("Ground"), 12u);

  camera->LookAt({5.5f, 0, 6.5f}, true);
  Frames(3);
  EXPECT_EQ(Pieces("Ground"), 6u);
  EXPECT_EQ(Pieces("Border"), 5u);
  EXPECT_EQ(Pieces("Corner"), 1u);
  camera->LookAt({8.5f, 0, 6.5f}, true);
  Frames(1);
  // The mask drops the server's bits and leaves 6 * 1000 + 8, the tile under (8.5, 6.5). One frame
  // has to be enough for the centre to follow the camera.
  EXPECT_EQ(world.GetCenterTileID() & 0xFFFFF, 6008);

  scene->HideScene();
  EXPECT_EQ(Pieces("Ground") + Pieces("Border") + Pieces("Corner"), 0u);
}

TEST_F(WorldSceneTest, KeepsTheGroundUnderTheFingerAtEveryFrameRate) {
  using Eye = engine::Ref<CA_Controller_MapBase>;
  // The overview's camera shares a base class with the world's, so both go through the same drags.
  // They differ only in the starting place and in whether they glide on afterwards.
  const Eye overview = pools.Alloc<SceneObject>(PT_MODEL, "Overview")->Get<CA_Controller_WorldMap>();
  for (const Eye& eye : {Eye(camera), overview}) {
    const auto groundAt = [&](engine::Vector2 pixel) {
      const engine::Ray ray = eye->CachedCamera()->ScreenRay(pixel);
      // The ray meets the ground where its height is zero, which is at origin.y / -direction.y
      // along it.
      return ray.At(ray.origin.y / -ray.direction.y);
    };
    std::vector<float> glides;
    for (const int rate : {20, 35, 120}) {
      // Starting from the same place for each rate keeps the glides comparable.
      eye->LookAt(eye == camera ? Vector3(157, 0, 157) : Vector3(), true);
      engine::DragGesture drag{{.position = {300, 150}}, {}, 1.0f / static_cast<float>(rate)};
      const Vector3 held = groundAt(drag.position);
      const auto frame = [&](engine::GesturePhase phase) {
        drag.phase = phase;
        eye->MoveController()->Dragged.Raise(drag);
        Frames(1, drag.seconds);
      };
      frame(Started);
      // Speed is fixed in pixels a second, so the step shrinks as the rate grows. The loop runs
      // rate / 5 times, that is 4, 7 or 24 frames, which is 0.2 seconds and (120, 80) pixels at
      // each rate.
      drag.movement = engine::Vector2{600, 400} * drag.seconds;
      for (int i = 0; i < rate / 5; ++i) {
        drag.position += drag.movement;
        frame(Updated);
      }
      EXPECT_LT(Distance(groundAt(drag.position), held), 0.01f) << rate << " frames a second";
      frame(Ended);
      // As many frames as the rate make one second, so each glide has the same time to run out
      // before it is measured.
      Frames(rate, drag.seconds);
      glides.push_back(Distance(groundAt(drag.position), held));
    }
    // The last glide, at 120 frames a second, is the measure for the others. A glide that depended
    // on the number of frames instead of the time would fall outside the 0.1.
    EXPECT_THAT(glides, testing::Each(testing::FloatNear(glides.back(), 0.1f)));
    EXPECT_EQ(glides.back() > 0.5f, eye == camera) << "the overview stands still";
  }
}

TEST_F(WorldSceneTest, DragsOnFromAPlaceBeyondTheRim) {
  camera->LookAt({}, true);
  const Vector3 place = camera->GetTransform().Position();
  // The outward drag comes first, since it must leave the camera where it was; the inward one then
  // starts from that same place.
  for (const float way : {300, -600}) {
    for (const auto phase : {Started, Updated})
      camera->MoveController()->Dragged.Raise({{.phase = phase}, {0, way}});
    EXPECT_EQ(Distance(camera->GetTransform().Position(), place) < 0.01f, way > 0) << "it goes only inwards";
  }
}

TEST_F(WorldSceneTest, ZoomsIntoTheOverview) {
  const auto overview = pools.Alloc<SceneObject>(PT_MODEL, "Overview")->Get<CA_Controller_WorldMap>();
  // No Started comes before this and no frame runs after it, so the zoom has to take effect while
  // the event is being raised.
  overview->MoveController()->Pinched.Raise({{.phase = Updated}, 100});
  EXPECT_LT(overview->CurrentLookDistance(), 28);
}

TEST_F(WorldSceneTest, ShowsDecorationsOnceTheMapIsReadAndWhereNothingElseStands) {
  InstallDecorations();
  EXPECT_THAT(Drawn(), testing::IsEmpty());
  ReadMap();
  // The war city's brambles cover four tiles. On (156, 156) one replaces the tree, while (157,
  // 157) keeps its rock and gets none, which leaves three.
  std::set<std::string> expected{"Rock 157 157", "Wm_brambles_01 156 156", "Wm_brambles_02 157 156",
                                 "Wm_brambles_03 156 157"};
  EXPECT_EQ(Drawn(), expected);

  camera->LookAt({150.5f, 0, 164.5f}, true);  // in the same chunk, but out of their sight
  // Tile 156157 is x 157 and z 156, the place of the second bramble. The mine arrives while that
  // place is out of view, so the change must still hold when the camera returns.
  Put(Mine, {.tileId = 156157});
  land.RefreshOnTilesChange();
  Frames(2);
  camera->LookAt({157, 0, 157}, true);
  expected.erase("Wm_brambles_02 157 156");
  EXPECT_EQ(Drawn(), expected);

  // Hiding and showing the scene must bring back neither the bramble under the mine nor lose the
  // others.
  scene->HideScene();
  scene->ShowScene();
  AwaitShown();
  EXPECT_EQ(Drawn(), expected);
}

TEST_F(WorldSceneTest, GivesAnOldCityAnObject) {
  const auto city = std::make_shared<StaticObjectEntryData>(
      std::make_shared<ST_WorldCityData_PB>(ST_WorldCityData_PB{.cityID = WarCity, .px = 30, .py = 40}));
  // The corner comes from px and py, and the side of 4 from the row that FillTables writes for
  // WarCity. The map's y becomes the z of the object's position below.
  EXPECT_EQ(city->Rectangle, (engine::Rect{30, 40, 4, 4}));
  land.CreateStaticObject(city);
  const auto view = land.StaticObjectsFolder()->GetBelow<LC_WorldEntry_WorldCity>();
  EXPECT_EQ(view->WorldCityEntryData, city);
  EXPECT_EQ(view->GetTransform().Position(), Vector3(30, 0, 40));
  land.UnLoad();
  EXPECT_EQ(land.StaticObjectsFolder()->GetTransform().ChildCount(), 0);
}

TEST_F(WorldSceneTest, OffersWhatCanBeDoneWithATile) {
  ReadMap();
  TapAt(158.2f, 156.7f);
  // Fractions are cut off: x 158.2 and z 156.7 give 156 * 1000 + 158.
  EXPECT_EQ(scene->SelectWorldTileID() & 0xFFFFF, 156158);
  TapAt(159.5f, 159.5f);
  // Opened finds no screen, yet it still returns the numbers that the first tap handed to the
  // menu, because they stay in the script until they are read.
  EXPECT_EQ(Opened(), " 452 401") << "the second tap only closes the menu";
  // The rock needs the map from ReadMap. Its tile is offered one action fewer than the free one
  // above.
  TapAt(157.5f, 157.5f);
  EXPECT_EQ(Opened(), "MAP_ACTION 452") << "a rock";

  // An object that belongs to no entry takes the tap, so no menu opens for the ground behind it.
  scene->OnTap({{.picked = &SceneObject::New("stray")}});
  EXPECT_EQ(Opened(), "");
  scene->OnTap({{.picked = AwaitModel(Put(Palace)->m_kVisibleData)}});
  EXPECT_EQ(Opened(), "MAP_ACTION 410");

  world.SetSelectServer(2);
  const int32_t abroad = LC_Helper::ComputeWorldTileID(158, 159);
  world.SetCenterTileID(abroad);
  Locate(Put(Mine, {.tileId = abroad}), abroad);
  TapAt(158.5f, 159.5f);
  EXPECT_EQ(Opened(), "MAP_ACTION 480") << "the mines of other servers are put away";
}

TEST_F(WorldSceneTest, LeavesTheSmallMapAndStopsAppearingWhenItIsHidden) {
  scene->ShowSmallMap();
  // The second hiding comes while the showing may still be under way. What that showing has left
  // to do must not turn the scene on again, which is why the wait follows the last call.
  scene->HideScene();
  scene->ShowScene();
  scene->HideScene();
  AwaitShown();
  EXPECT_FALSE(scene->Owner()->ActiveSelf());

  scene->ShowScene();
  AwaitShown();
  EXPECT_TRUE(scene->m_kBigWorldMapRoot->ActiveInHierarchy());
  // Nobody called HideSmallMap, so hiding the scene must itself have dropped the small map.
  EXPECT_FALSE(scene->m_kSmallWorldMapRoot);
}

TEST_F(WorldSceneTest, AsksForTheServersOnceAVisit) {
  // The server breaks the connection off, so these visits get no list and a retry would show up as
  // a further request.
  server.On("/getserverlist", LoopbackServer::Answer::HangUp());
  for (int visit = 0; visit < 3; ++visit) {
    scene->HideScene();
    scene->ShowScene();
    AwaitShown();
  }
  const auto asked = [&] { return server.Requests("/getserverlist").size(); };
  // The stage's constructor has shown the scene once already, and the three visits here make four.
  // The 25 frames of one second that follow give a retry time to appear.
  ASSERT_TRUE(StepUntil([&] { return asked() == 4; }));
  Frames(25, 1);
  EXPECT_EQ(asked(), 4u);
}

TEST_F(WorldSceneTest, LeavesNoPanelOverWhatComesNext) {
  const auto panels = [&] {
    return screens.IsUIOpened("UI_SYSTEM_MAP_ACTION") + screens.IsUIOpened("UI_SYSTEM_MOVE_CITY_CONFIRM");
  };
  // ShowSmallMap has to come first, because HideSmallMap at the end of the pass brings the big map
  // back for the next tap. HideScene is not undone that way.
  for (const auto leave : {&LC_Scene_World::ShowSmallMap, &LC_Scene_World::HideScene}) {
    TapAt(158.5f, 158.5f);
    scene->OpenMoveCityPanel();
    EXPECT_EQ(panels(), 2);
    ((*scene).*leave)();
    EXPECT_EQ(panels(), 0);
    scene->HideSmallMap();
  }
}

TEST_F(WorldSceneTest, LeavesTheCameraAloneWhenItsSmallMapIsAlreadyHidden) {
  scene->ShowSmallMap();
  scene->HideScene();
  // The main city's camera is now in charge. A second hiding of the small map must not hand
  // control back to the world's camera.
  game.m_kMainCamera->SetCameraControllerType(CA_GameCamera::ControllerType::CT_MAINCITY);
  scene->HideSmallMap();
  EXPECT_FALSE(camera->Owner()->ActiveSelf());
}

TEST_F(WorldSceneTest, TurnsATapOnTheSmallMapIntoAJump) {
  pools.AddPrefabPool(PT_MODEL, "Index_Map_01", true, [](std::string, std::string, auto) {
    SceneObject& map = SceneObject::New("map");
    SceneObject& plane = SceneObject::New("Plane", &map.GetTransform());
    plane.Add<engine::BoxCollider>();
    // The two cubes mark the corners of the map in the plane's own space, 6 units along x and 8
    // along z. The points below spread x over 8 and y over 6, so the plane counts as turned by a
    // quarter: (-3, 4) here lies at (-4, -3) in the world.
    SceneObject::New("CubeLeftBottom", &plane.GetTransform()).GetTransform().SetLocalPosition({-3, 0, 4});
    SceneObject::New("CubeRightTop", &plane.GetTransform()).GetTransform().SetLocalPosition({3, 0, -4});
    map.SetActive(false);
    return engine::Ref<engine::Object>(&map);
  });
  game.m_kAS_UserInfo->SetServerID(1);
  scene->LoadSmallWorldMapVisibleData();
  Frames(1);
  // The map is 8 by 6 units, and its face lies a little above the height of 1.
  const auto pointOf = [](float x, float y) { return Vector3(x / 990 * 8 - 4, 1.025f, y / 990 * 6 - 3); };
  const auto tap = [&](const Vector3& point, SceneObject* picked, float seconds) {
    camera->LookAt({0, 1, 0}, true);
    // Cleared before each tap, so that an ignored tap reads as 0 and not as the target of the one
    // before.
    scene->m_iGotoWorldTileID = 0;
    engine::TapGesture gesture{
        {.position = engine::Vector2(camera->CachedCamera()->WorldToScreen(point)), .picked = picked}};
    gesture.duration = seconds;
    scene->m_kSmallWorldMapRoot->Get<LC_SmallWorldMapController>()->OnTap(gesture);
    return scene->m_iGotoWorldTileID;
  };
  constexpr int32_t server = 1 << 20, ignored = 0;
  // For (100.5, 800.5) the tile is 800 * 1000 + 100, plus 1 << 20 for server 1. A press of 0.3
  // seconds still counts as a tap and 0.31 does not, and x = -20 lies off the map.
  const std::tuple<float, float, float, int32_t> taps[] = {{495.5f, 495.5f, 0.3f, server + 495495},
                                                           {0.5f, 0.5f, 0, server},
                                                           {100.5f, 800.5f, 0, server + 800100},
                                                           {989.5f, 3.5f, 0, server + 3989},
                                                           {495, 495, 0.31f, ignored},
                                                           {-20, 495, 0, ignored}};
  const auto isMainScreenShown = [&] { return screens.GetUISystem("UI_SYSTEM_MAINCITYUI")->ActiveSelf(); };
  for (const auto& [x, y, seconds, tile] : taps) {
    screens.HideSystemUI("UI_SYSTEM_MAINCITYUI");  // as a script does that shows the map
    EXPECT_EQ(tap(pointOf(x, y), scene->m_kSmallMapPlane, seconds), tile) << x << ", " << y;
    EXPECT_EQ(isMainScreenShown(), tile != ignored);
  }

  auto& marker = SceneObject::New("marker").Add<LC_SmallWorldMapItemIcon>();
  marker.SetData(server + 800100);
  // The tolerance leaves room for the marker to lie at height 1, which is 0.025 below the face. A
  // tile is 8 / 990, about 0.008 units, along x.
  EXPECT_LT(Distance(marker.GetTransform().Position(), pointOf(100, 800)), 0.026f);
  // The picked object is a child of the marker and the point is of no use, so the target has to
  // come from the marker above the icon.
  EXPECT_EQ(tap({}, &SceneObject::New("icon", &marker.GetTransform()), 0), server + 800100);
}

TEST_F(WorldSceneTest, LetsThePlayerDragHisCityToAFreePlace) {
  Put(City, {.uid = me, .tileId = home});
  // Cities are 2 tiles wide. Places one tile apart on both axes, such as (156, 156) and (157,
  // 157), share a tile; (159, 158) is two away on x and is free.
  scene->SetSelectWorldTileID(156156);
  scene->OpenMoveCityPanel();
  EXPECT_EQ(Run("return told").Text(), "156 156");
  EXPECT_FALSE(Run("return fits").Flag()) << "it overlaps his present city";

  // The city to be dragged is the entry last added to this layer. A drag moves it only when it
  // picks the model, so the model must have loaded first.
  const auto ghost = AwaitModel(scene->m_kLayer2->GetAllBelow<LC_WorldEntryBase>().back());
  const auto drag = [&](engine::GesturePhase phase, engine::Vector2 to) {
    scene->OnDrag({{.phase = phase, .position = to, .picked = ghost}});
  };
  drag(Started, OnScreen(157, 157));
  EXPECT_FALSE(camera->CanMove());
  // A finger in the corner of the screen makes the camera scroll, although the drag itself has
  // stopped it from being moved by hand.
  drag(Updated, {1, 1});
  EXPECT_EQ(camera->m_kBorderCameraScrollDir, Vector3(-2, 0, 0));
  drag(Updated, OnScreen(159.5f, 158.5f));
  // The end carries position (0, 0), which must not count: the request below still names the tile
  // of the last update.
  drag(Ended, {});
  EXPECT_TRUE(camera->CanMove());
  EXPECT_TRUE(Run("return fits").Flag());

  scene->OnPanelClickConfirm();
  ASSERT_TRUE(StepUntil([&] { return !server.Requests("/movecity").empty(); }));
  EXPECT_THAT(LastBody("movecity"), HasSubstr("x=159&y=158"));
  EXPECT_FALSE(scene->MoveCityState());

  scene->SetSelectWorldTileID(158159);
  scene->OpenLeagueMoveCityPanel();
  EXPECT_FALSE(Run("return fits").Flag()) << "his alliance holds no land";
  // A tap beside the buttons gives the move up, closes the panel and sets the tile back to the
  // present home.
  TapAt(157, 157);
  EXPECT_FALSE(screens.IsUIOpened("UI_SYSTEM_MOVE_CITY_CONFIRM"));
  EXPECT_EQ(scene->CurMoveTileID(), home);
}

TEST_F(WorldSceneTest, OutlinesTheFreeTilesForDevelopers) {
  Put(Mine);
  const std::vector<engine::Rect> squares = game.m_kMainCamera->Owner()->Add<CA_DrawMapGrid>().FreeSquares();
  // One square stands for one tile of a 20 by 20 field, and the mine on (157, 157) takes one away.
  // The points below test both sides of its edges, 0.1 from each.
  EXPECT_EQ(squares.size(), 20u * 20 - 1);
  const auto has = [&](engine::Vector2 point) {
    return std::ranges::any_of(squares, [&](const engine::Rect& square) { return square.Contains(point); });
  };
  EXPECT_FALSE(has({157.1f, 157.1f}) || has({157.9f, 157.9f}));
  EXPECT_TRUE(has({156.9f, 157.1f}) && has({157.9f, 158.1f}));
}

}  // namespace
