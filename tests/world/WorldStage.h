/*
 * Sets up a shown world without the real game data: tables, scripts, templates and bundles are
 * written by the constructor before the camera rig and the scene are taken from the pools. Tests
 * then feed the world manager with Put, Poll and Locate, which stand in for answers of the server,
 * and run frames to let views appear. Scripts note what they are given in Lua globals, and Opened
 * reads and clears that record. The order in the constructor matters, as the pools can hand out
 * only what was installed earlier.
 */
#pragma once

#include "app/SM_Machine_Base.h"
#include "app/device/UT_PerformanceSettings.h"
#include "app/pools/UT_PrefabLoadingQueueManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/platform/Files.h"
#include "net/GameServerFixture.h"
#include "protocol/World.h"
#include "render/animation/RD_Visible_Animator.h"
#include "render/camera/CA_GameCamera.h"
#include "stores/player/AS_UserInfo.h"
#include "support/FillTable.h"
#include "ui/ScreenStage.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/widgets/GesturesManager.h"
#include "util/LC_Helper.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/scene/CA_Controller_World.h"
#include "world/scene/LC_Scene_World.h"

// On a model, it notes what is to be played.
struct Actor : RD_Visible_Animator {
  using RD_Visible_Animator::PlayAnimation;
  void Init() override {}
  // Cleared here so that a test can see whether the model was shut down.
  void UnInit() override { hasEffects = false; }
  void PlayAnimation(AnimationName name, bool, bool) override { played.push_back(name); }
  // Whatever the name, the answer is a fresh state of length 1, so code that waits for an
  // animation's end gets a length above zero.
  Animation GetAnimation(AnimationName) const override {
    const auto animation = std::make_shared<RD_Animation_AnimatorState>();
    animation->m_fAnimationLength = 1;
    return animation;
  }
  std::vector<AnimationName> played;
  bool hasEffects = true;
};

// The world's scene, shown, with flat ground and empty templates. The player is 7 and lives at (157, 157).
struct WorldStage : GameServerFixture {
  using Info = Protocol::ST_WorldDataSimpleInfo_PB;
  using enum UT_PrefabPoolManager::PrefabType;

  static constexpr uint64_t me = 7;
  // Read as z * 1000 + x, so both coordinates are 157, in the chunk that starts at 157 / 15 * 15 =
  // 150.
  static constexpr int32_t home = 157157;
  // The ids of entries; the thousands are their types.
  enum Kind {
    City = 100001,
    Mine = 201001,
    SharedMine = 201002,
    Monster = 300001,
    RallyMonster = 301001,
    Fortress = 400001,
    WarCity = 401001,
    Wonder = 404001,
    Manor = 502001,
    Station = 600001,
    Palace = 701001
  };

  // The members with initialisers, such as kinds and pools, are ready before this body runs.
  // Player and home are set before the scene exists, since it opens with the view on the home
  // tile. Templates come before the first Alloc.
  WorldStage() {
    UT_PerformanceSettings::Instance()->ChangeQualitySetting(UT_Helper::HIGH_QUALITY);
    FillTables();
    game._initAssets();
    game.m_kAS_UserInfo->m_bUseChangeName = true;
    game.m_kAS_UserInfo->SetUserID(me);
    game.m_kAS_UserInfo->SetMainCityTileID(home);
    game.m_kStateMachine_GameAPP = &object.Add<SM_Machine_Base>();
    object.Add<UT_CoroutineManager>();
    object.Add<GesturesManager>();
    object.Add<UI_SpriteManager>();
    time.SetServerTime(1000);
    InstallScreens();
    InstallTemplates();

    const auto rig = pools.Alloc<engine::SceneObject>(PT_MODEL, "Cameras");
    game.m_kMainCamera = rig->Get<CA_GameCamera>();
    camera = rig->GetBelow<CA_Controller_World>();
    scene = pools.Alloc<engine::SceneObject>(PT_MODEL, "World")->Get<LC_Scene_World>();
    scenes.Init();
    // No scene is really loaded here, so the manager is told by hand that the active one has been,
    // and the wait then lets the world appear.
    scenes.OnLoadScene(engine::Scenes::Active().Name());
    AwaitShown();
  }
  // The tables live in a global instance, which would otherwise carry this test's rows over to the
  // next one.
  ~WorldStage() override { LC_DBManager::CreateInstance(nullptr); }

  void FillTables() {
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    LC_DBManager& tables = *LC_DBManager::Instance();
    std::vector<CF_WorldEntryConfig::DataEntry> entries;
    for (const auto& [id, kind] : kinds) {
      // The side fills both Width and Height. Tests rely on it: a city of 2 overlaps a place one
      // tile away, and the war city gives a rectangle of 4 by 4.
      const int32_t side = id == City ? 2 : id == WarCity ? 4 : 1;
      // The type is the id without its last three digits, 401001 / 1000 = 401. The war city's
      // range starts at (156, 156) and is 2 by 2, which is where the brambles grow. The Wonder's
      // has a letter in place of a number, so one range in the table cannot be read as four
      // numbers.
      entries.push_back({.ID = id,
                         .EntryID = id,
                         .ResourceNode = kind,
                         .ResName = "Model",
                         .EntryType = id / 1000,
                         .ModelZoom = 10000,
                         .Width = side,
                         .Height = side,
                         .LandformsRange = id == WarCity  ? "156 156 2 2"
                                           : id == Wonder ? "150 x 9 9"
                                                          : ""});
    }
    Fill(tables.m_kCSVWorldEntryConfig, entries);
    Fill(tables.m_kCSVWarCity, {{.ID = WarCity}});
    // The names are those of the terrain templates, so pieces beyond the rim can be counted apart
    // from the ground.
    std::vector<CF_WorldMapConfig::DataEntry> chunks{{.ID = 9999995, .ResName = "Corner"},
                                                     {.ID = 9999997, .ResName = "Border"},
                                                     {.ID = 9999998, .ResName = "Border"}};
    // The world is 66 chunks wide, so these 990 ids make up fifteen times its width. They share
    // one template, which keeps the count of ground pieces simple.
    for (int32_t id = 1; id <= 66 * 15; ++id) chunks.push_back({.ID = id, .ResName = "Ground"});
    Fill(tables.m_kCSVWorldMapConfig, chunks);
    Fill(tables.m_kCSVGameConfig, {{.ID = 105, .ValueString = "1|2"}});
    Fill(tables.m_kCSVPhoneConfig, {{.ID = 90000001, .High = 3}});
    // Comes last, when the tables above have their rows.
    LC_DBHelper::Instance()->Init();
  }

  void InstallScreens() {
    std::string defines;
    // Each name goes both into the list that Opened searches and into the Lua table that defines
    // the screens. The panel for moving the city is added to the second alone, so Opened neither
    // reports nor closes it, and tests ask for it by name.
    for (const char* id :
         {"MAINCITYUI", "MAP_ACTION", "BIGMAP_CITY_WAR", "BIGMAP_MONSTER_TIP", "BIGMAP_MONSTER_MULTI",
          "WORLDMAP", "SERVERLIST", "KINGWAR_MAIN", "CUTSCENE_WINDOW_PLAYER", "CUTSCENE_WINDOW_MINE",
          "CUTSCENE_WINDOW_MONSTER", "CUTSCENE_WINDOW_CITY"})
      screenIDs.push_back(id), defines += engine::Concat("UI_SYSTEM_", id, " = {path = 'Plain'},");
    Open(
        "lua/lua_ui.lab",
        {{"ui_define.lua", "enum_UIType = {" + defines + "UI_SYSTEM_MOVE_CITY_CONFIRM = {path = 'Confirm'}}"},
         {"ui_type.lua", "ui_type = {}"},
         {"plain.lua", "return {}"},
         {"confirm.lua", R"(return {SetTargetPos = function(_, x, y) told = x .. ' ' .. y end,
                                     SetConfirmBtnInteractive = function(can) fits = can end})"}});
    // The menu's numbers are appended with a space before each, so actions 452 and 401 leave " 452
    // 401". The panel for moving the city overwrites the same variable with its target, as "156
    // 156".
    Run(R"(told = ''
           function GetLuaTable(list)
             for _, number in ipairs(list) do told = told .. ' ' .. number end
             return {}
           end
           function g_MapActionCreateList(_, _, actions) return GetLuaTable(actions) end)");
  }

  void InstallTemplates() {
    // The screens differ only in the script they run, so the file name is put into one common
    // template.
    const auto screen = [](const std::string& script) {
      return R"({"components": [{"$class": "UI_Utility_FollowTransform"},
                                {"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/)" +
             script + R"("}]})";
    };
    Install(
        PT_UI,
        {{"Plain", screen("plain")},
         {"Confirm", screen("confirm")},
         {"UI_WorldEntryCityTitle_3D",
          R"({"components": [{"$class": "UI_Utility_FollowTransform"}, {"$class": "UI_WorldEntryTitleBase",
                                 "BottomFollow": {"$ref": "UI_WorldEntryCityTitle_3D"}}]})"}});
    // The box reaches from 0 to 15 on x and z and from -1 to 0 in height. A chunk therefore
    // extends from its own corner, not its middle, and its surface lies at height 0, where
    // OnScreen places its points.
    Install(PT_TERRAIN, {{"Ground", R"({"layer": 30, "components": [
                           {"$class": "BoxCollider", "Center": [7.5, -0.5, 7.5], "Size": [15, 1, 15]}]})"},
                         {"Border", "{}"},
                         {"Corner", "{}"},
                         {"WorldTileGrid", R"({"components": [{"$class": "RD_WorldTileGrid"}]})"}});
    // The collider sits on the root of the model, the object that AwaitModel returns and that
    // tests pass on as the picked one.
    Install(PT_ART_WORLD, {{"Model", R"({"components": [{"$class": "BoxCollider"}],
                           "children": [{"name": "Body", "components": [{"$class": "MeshRenderer"}]}]})"}});

    // The references are paths inside the template and must match the children named at its end.
    // Models are hung below Main/ModelNode, the path on which AwaitModel looks for them.
    const auto entry = [](const std::string& kind) {
      return R"({"components": [{"$class": ")" + kind + R"(", "m_kMainRoot": {"$ref": "Main"},
                 "m_kDummyBottom": {"$ref": "Main"}, "m_kModelNode": {"$ref": "Main/ModelNode"}}],
                 "children": [{"name": "Main", "children": [{"name": "ModelNode"}]}]})";
    };
    // The camera may move within 480 - 490 = -10 to 480 + 490 = 970 on x and z. The overview has
    // an area with a centre and no extents.
    ScreenStage::Templates models{
        {"WorldEntry_MoveCityProxy", entry("LC_MoveCityProxy")},
        {"WorldEntry_OldCity", entry("LC_WorldEntry_WorldCity")},
        {"World", R"({"components": [{"$class": "RD_WorldMap"},
                      {"$class": "LC_Scene_World", "m_kWorldMapVisibleData": {"$ref": "World"}}]})"},
        {"Cameras", R"({"components": [{"$class": "CA_GameCamera", "m_kWorldCamera": {"$ref": "Eye"}}],
             "children": [{"name": "Eye", "components": [{"$class": "Camera"}, {"$class": "CA_Controller_World",
               "m_kMoveArea": {"center": [480, 0, 480], "extents": [490, 0, 490]},
               "m_fMoveMaxSpeed": 60, "m_fdSpeedDamping": 50}]}]})"},
        {"Overview", R"({"components": [{"$class": "Camera"}, {"$class": "CA_Controller_WorldMap",
             "m_kLookRotation": [55, 45, 0], "m_kMoveArea": {"center": [-12, 24, -12]}}]})"}};
    // The text in kinds serves twice: as the template's name, which the table gives as
    // ResourceNode, and as the end of the class name. A new kind needs a class of that name.
    for (const auto& [id, kind] : kinds) models[kind] = entry(engine::Concat("LC_WorldEntry_", kind));
    Install(PT_MODEL, models);
    engine::Files::CreateFolder(folder / "package/Android");
    // These bundles are empty. They are there so that opening them finds a file in the package
    // folder.
    for (const std::string name : {"pt_gfx_world.bd", "pt_deco.bd", "pt_sprite.bd", "allsprite.bd",
                                   "red_allsprite.bd", "allsprite0.bd"})
      engine::BundleWriter(name).Save(folder / ("package/Android/" + name));
    // The node and the configurations pushed by Install have to be in place before Init.
    pools.m_kPrefabPoolNode = &engine::SceneObject::New("waiting").GetTransform();
    pools.Init();
    UT_PrefabLoadingQueueManager::Instance()->Init();
    screens.Init();
    // This screen stays loaded throughout, which is why Opened passes over it.
    screens.LoadUISystem("UI_SYSTEM_MAINCITYUI");
  }
  void Install(UT_PrefabPoolManager::PrefabType kind, const ScreenStage::Templates& templates) {
    // A template needs both halves: an entry in the configuration of its kind, and its content in
    // the bundle whose name belongs to that kind.
    for (const auto& [name, json] : templates) pools.FindPoolConfig(kind)->push_back({name, "", 5});
    ScreenStage::OpenTemplates(folder.Path(), templates, AssetBundleManager::getPrefabPoolBundleName(kind));
  }

  // The loading queue gets its turn before the step, once a frame. With zero seconds, loads move
  // on while the game's time stands still, and a count of zero does nothing.
  void Frames(int count, float seconds = 0.05f) {
    while (count-- > 0) {
      UT_PrefabLoadingQueueManager::Instance()->OnUpdate();
      app.Step(seconds);
    }
  }
  void AwaitShown() {
    // The scene depends on bundles that open in the background. Once none is being opened, three
    // more frames let it build its pieces.
    EXPECT_TRUE(StepUntil([] { return !AssetBundleManager::Instance()->IsOpening(); }));
    Frames(3);
  }
  engine::Ref<engine::SceneObject> AwaitModel(const LC_WorldEntryBase* view) {
    engine::Ref<engine::Transform> model;
    EXPECT_TRUE(WaitUntil([&] {
      // Frames of zero seconds let the model load without using up time that the test may want to
      // measure. The condition also stores the model it finds.
      Frames(1, 0);
      return bool(model = view->GetTransform().Child("Main/ModelNode/Model|"));
    }));
    return model->Owner();
  }

  // The answer to a poll around the player's city, which lists no entry.
  void Poll(const Values& values = {}) {
    auto request = std::make_shared<NW_DataForm>();
    // The area asked about travels in the request and not in the answer, so the task has to carry
    // both.
    for (const auto& [key, value] : {std::pair{"tileid", home}, {"width", 15}, {"height", 15}})
      request->AddEntry(key, NW_Helper::SerializeInt32(value));
    NW_Task task;
    task.m_kNetAddress = "getworldinfo";
    task.SetkRequestCacheData(request);
    task.m_kResponseData->AddEntry("dataidlist", "");
    for (const auto& [key, value] : values) task.m_kResponseData->AddEntry(key, value);
    world.RefreshWorldDataVersionList(task);
  }
  // As if the server had told of it.
  LC_WorldManager::Entry Put(Kind kind, Info info = {.tileId = home}) {
    info.dataEntry = std::make_shared<Protocol::ST_Vector4Int_PB>(Protocol::ST_Vector4Int_PB{.Y = kind});
    const auto entry = std::make_shared<LC_WorldManager::WorldEntryData>();
    entry->m_ullID = ++lastID;
    world.GetWorldDataMap().Set(entry->m_ullID, entry);
    // Tile 156157 splits into x 157 and z 156. The entry is listed and has its tile before its
    // data is set, so that whatever reacts to the data can find it.
    world.m_kMapTile.AddEntry(entry->m_ullID, info.tileId % 1000, info.tileId / 1000, 1, 1);
    entry->SetSimpleData(std::make_shared<Info>(info), 1);
    return entry;
  }
  // The answer about an entry that is now on that tile.
  void Locate(const LC_WorldManager::Entry& entry, int32_t tile) {
    // A copy, since the entry still holds the old info and the new tile should reach it only
    // through the answer.
    const auto info = std::make_shared<Info>(*entry->m_kSimpleDataInfo);
    info->tileId = tile;
    const auto record = std::make_shared<Protocol::ST_WorldDataBasic_PB>();
    record->id = std::make_shared<Protocol::ST_WorldDataVersion_PB>();
    record->id->id = entry->m_ullID;
    record->simple = info;
    NW_Task task;
    task.m_kResponseData->AddEntry(
        "simplelist", GamePBSerializer::Encode(Protocol::ST_WorldDataBasicList_PB{.list = {record}}));
    world.RefreshWorldDataSimpleInfoList(task);
    // Applies the answer at once, so callers need not run a frame for it.
    world.UpdateLogic();
  }
  // The screen that has opened, which is closed again, and the numbers that it got.
  std::string Opened() {
    std::string opened;
    for (const std::string& id : screenIDs) {
      if (id == "MAINCITYUI" || !screens.IsUIOpened("UI_SYSTEM_" + id)) continue;
      opened += id;
      screens.UnLoadUISystem("UI_SYSTEM_" + id);
    }
    // Reading empties the record, so the next call returns only what came later. Numbers are
    // returned even if their screen has closed in the meantime.
    return opened + Run("local all = told; told = ''; return all").Text();
  }
  // The result holds only for the present view, so it must be worked out again after the camera
  // has moved.
  engine::Vector2 OnScreen(float x, float z) {
    return engine::Vector2(camera->CachedCamera()->WorldToScreen({x, 0, z}));
  }

  const std::map<Kind, const char*> kinds{{City, "MainCity"},
                                          {Mine, "Mine"},
                                          {SharedMine, "MultiMine"},
                                          {Monster, "WildMonster"},
                                          {RallyMonster, "WildMonster_Multi"},
                                          {Fortress, "Fortress"},
                                          {WarCity, "WorldCity"},
                                          {Wonder, "BigMiracle"},
                                          {Manor, "LeagueManor"},
                                          {Station, "Stationed"},
                                          {Palace, "UndergroundPalace"}};
  ScreenStage stage;
  // Refers into stage, which therefore has to be declared before it.
  UI_Manager& screens = stage.manager;
  std::vector<std::string> screenIDs;
  UT_PrefabPoolManager& pools = object.Add<UT_PrefabPoolManager>();
  LC_SceneManager& scenes = object.Add<LC_SceneManager>();
  LC_WorldManager& world = *LC_WorldManager::Instance();
  engine::Ref<CA_Controller_World> camera;
  engine::Ref<LC_Scene_World> scene;
  // Raised before use, so the first entry gets id 1 and no two entries of a test share one.
  uint64_t lastID = 0;
};
