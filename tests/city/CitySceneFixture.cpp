#include "city/CitySceneFixture.h"

#include "city/ground/CityMaze.h"
#include "city/scene/CA_Controller_MainCity.h"
#include "city/titles/UI_BuildingTitle.h"
#include "city/titles/UI_BuildingTitleName_3D.h"
#include "engine/ui/text/WorldText.h"
#include "engine/ui/widgets/Button.h"
#include "protocol/Map.h"
#include "render/camera/CA_GameCamera.h"
#include "render/effects/RD_Gfx.h"
#include "stores/StoresFixture.h"

using engine::SceneObject;
using engine::Vector2;
using enum UT_PrefabPoolManager::PrefabType;

static void SetField(engine::Component& component, const char* name, const engine::Value& value) {
  engine::ClassInfo::Of(component)->FindField(name)->write(static_cast<engine::Object*>(&component), value);
}

CitySceneFixture::CitySceneFixture(const std::string& screens, ScreenStage::Templates templates) {
  FillTables();
  LC_SemaphoreManager::Instance()->Init();
  game._initAssets();
  game.m_kStateMachine_GameAPP = &object.Add<SM_Machine_Base>();
  object.Add<UT_CoroutineManager>();
  server.On("/servertime", {.body = Plain({{"st", NW_Helper::SerializeUint64(5000)}})});
  MakeScreens(screens, std::move(templates));
  MakeTemplates();
  Receive(Start());
  MakeCity();
  LoadModels();
  log.clear();
}

CitySceneFixture::~CitySceneFixture() {
  engine::DestroyNow(city ? city->Owner() : nullptr);
  LC_DBManager::CreateInstance(nullptr);
}

void CitySceneFixture::FillTables() {
  LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
  const auto type = [](int32_t id, int32_t category, int32_t size, const char* name) {
    return CF_BuildingConfig::DataEntry{.ID = id,
                                        .MaxLevel = 2,
                                        .Type = category,
                                        .Width = size,
                                        .Height = size,
                                        .ResName = name,
                                        .SpecialEffectsName = "MoveEffect=4",
                                        .Levelshow = 1};
  };
  Fill(LC_DBManager::Instance()->m_kCSVBuildingConfig,
       {type(baseType, 100, 6, "Base"), type(campType, 200, 4, "Camp"), type(mineType, 201, 2, "Mine"),
        type(wallType, 203, 2, "Wall"), type(roadType, 221, 2, "Road"), type(towerType, 218, 2, "Tower")});
  const auto level = [](int32_t id, int32_t number, const char* model = "Hut") {
    return CF_BuildingLevelUp::DataEntry{.ID = id + number,
                                         .BuildingType = id,
                                         .BuildingLevel = number,
                                         .ModelResource = model,
                                         .ModelScale = "1 2 1"};
  };
  Fill(LC_DBManager::Instance()->m_kCSVBuildingLevelUp,
       {level(baseType, 1), level(campType, 0), level(campType, 1), level(campType, 2, "Hall"),
        level(mineType, 0), level(mineType, 1), level(wallType, 1), level(roadType, 0), level(roadType, 1),
        level(towerType, 1)});
  LC_DBHelper::Instance()->Init();
}

void CitySceneFixture::MakeScreens(const std::string& screens, ScreenStage::Templates templates) {
  Open("lua/lua_ui.lab", {{"ui_define.lua", "enum_UIType = {" + screens + R"(
         UI_SYSTEM_MAINCITYUI = {path = "Panel", isFullScreen = 0},
         UI_SYSTEM_BUILDING_CONFIRM = {path = "Panel", isFullScreen = 0},
         UI_SYSTEM_ROAD_CONFIRM = {path = "Panel", isFullScreen = 0},
         UI_SYSTEM_BEGINNER_TUTORIAL = {path = "Panel", isFullScreen = 0},
         UI_SYSTEM_STORY_TALK = {path = "Panel", isFullScreen = 0},
         UI_SYSTEM_OTHER = {path = "Panel", isFullScreen = 0},
         UI_SYSTEM_BUILDING_ACTION_LIST = {path = "Panel", uiType = 0, isFullScreen = 0},
         UI_CITY_BUILDING_TITLE = {path = "Title"}, UI_CITY_BUILDING_TITLE_NAME_3D = {path = "Name"}})"},
                          {"ui_type.lua", "ui_type = {}"},
                          {"panel.lua", R"(return {
         SetConfirmBtnInteractive = function(value) canConfirm = value end,
         SetBuildBtnState = function(value) canBuild = value end})"}});
  templates["Panel"] = R"({"rect": {}, "components": [
      {"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/panel"}, {"$class": "UI_Utility_FollowTransform"}]})";
  ScreenStage::OpenTemplates(folder.Path(), templates);
  stage.manager.m_kWorldScreenUIRoot = &SceneObject::NewRect("world titles").GetTransform();
  SceneObject::New("2DUICamera").Add<engine::Camera>();
  stage.manager.Init();
  stage.manager.LoadUISystem("UI_SYSTEM_MAINCITYUI");
}

SceneObject& CitySceneFixture::Template(PrefabType kind, const std::string& name) {
  SceneObject& original = kind == PT_UI ? SceneObject::NewRect(name) : SceneObject::New(name);
  original.SetActive(false);
  const auto load = [&original](std::string, std::string, PrefabType) { return &original; };
  pools.AddPrefabPool(kind, name, true, load)->m_iMaxDeactiveInstanceCount = 50;
  return original;
}

void CitySceneFixture::MakeTemplates() {
  pools.m_kPrefabPoolNode = &SceneObject::New("parked").GetTransform();
  UT_PrefabLoadingQueueManager::Instance()->Init();
  for (const char* name : {"Base", "Camp", "Mine"}) {
    SceneObject& original = Template(PT_MODEL, name);
    auto& building = original.Add<LC_Building_Base>();
    building.m_kModelNode = &SceneObject::New("Model", &original.GetTransform());
    building.m_kLevelNode = &SceneObject::New("Level", &original.GetTransform()).GetTransform();
    building.m_kEffectNode = &SceneObject::New("Effects", &original.GetTransform()).GetTransform();
  }
  for (const char* name : {"Hut", "Hall"}) Template(PT_ART_CITY, name);
  for (const char* name :
       {"FX_JianZhuXuanZe_1X1", "FX_JianZhuXuanZe_1X1_red", "FX_JianZhuFangZhi_2X2", "FX_UI_sunshine_01"})
    Template(PT_GFX, name).Add<RD_Gfx>();
  SceneObject::New("Level_Text", &Template(PT_UI, "Level_BG").GetTransform()).Add<engine::WorldText>();
  MakeTitles();
}

void CitySceneFixture::MakeTitles() {
  SceneObject& panel = Template(PT_UI, "Title");
  auto& title = panel.Add<UI_BuildingTitle>();
  for (const std::string name : {"Free", "Helper", "Receive", "Equipment", "CardPool", "DailySign", "Supply"})
    SetField(title, ("m_k" + name + "Button").c_str(),
             &SceneObject::NewRect(name, &panel.GetTransform()).Add<engine::Button>());

  SceneObject& sign = Template(PT_UI, "Name");
  auto& name = sign.Add<UI_BuildingTitleName_3D>();
  name.m_kTitleTxt = &SceneObject::New("Text", &sign.GetTransform()).Add<engine::WorldText>();
  name.m_kTitleBg = &name.m_kTitleTxt->GetTransform();
}

void CitySceneFixture::MakeCity() {
  Open(CityMaze::m_kCityMazeBundleName,
       {{CityMaze::m_kCityMazeBundleName,
         GamePBSerializer::Encode(Protocol::ST_MapData_PB{.cityBorderX = 60, .cityBorderY = 60})}});

  SceneObject& eye = SceneObject::New("camera");
  eye.GetTransform().SetPosition({-35, 77, -35});
  eye.GetTransform().SetAngles({40, 45, 0});
  camera = &eye.Add<engine::Camera>();
  camera->SetMain(true);
  game.m_kMainCamera = &eye.Add<CA_GameCamera>();
  SetField(*game.m_kMainCamera, "m_kCityCamera", camera);
  eye.Add<CA_Controller_MainCity>();

  city = &SceneObject::New("city").Add<LC_Scene_MainCity>();
  city->m_kMainCityNode = &SceneObject::New("content", &city->GetTransform());
  SceneObject& ground = SceneObject::New("ground", &city->m_kMainCityNode->GetTransform());
  ground.SetLayer(30);
  ground.Add<engine::BoxCollider>().SetSize({400, 0.001f, 400});
  object.Add<LC_SceneManager>().OnLoadScene(engine::Scenes::Active().Name());
}

std::vector<CitySceneFixture::Record> CitySceneFixture::Start(const std::vector<Record>& more) {
  std::vector<Record> records{{1, baseType, 30, 30}, {2, campType, 20, 20}, {3, mineType, 10, 10}};
  records.insert(records.end(), more.begin(), more.end());
  return records;
}

std::string CitySceneFixture::Buildings(const std::vector<Record>& records) {
  Protocol::ST_BuildingAsset_PB value;
  for (const auto& [id, type, x, y, level] : records)
    value.buildings.push_back(One(Protocol::ST_Building_PB{
        .buildingID = id, .activated = true, .x = x, .y = y, .buildingtype = type, .buildinglevel = level}));
  return NW_Helper::SerializeInt32(0) + GamePBSerializer::Encode(value);
}

void CitySceneFixture::Receive(const std::vector<Record>& records) {
  NW_DataForm answer;
  answer.AddEntry("as_building", Buildings(records));
  Store<AS_Building>()->ParseResponData(answer);
}

void CitySceneFixture::Answer(const std::string& request, uint32_t status,
                              const std::vector<Record>& records) {
  Values values{{"status", NW_Helper::SerializeUint32(status)}};
  if (!records.empty()) values.emplace_back("as_building", Buildings(records));
  server.On("/" + request, {.body = Plain(values)});
}

std::vector<std::string> CitySceneFixture::Exchange(const std::string& request, size_t count) {
  EXPECT_TRUE(
      StepUntil([&] { return network.m_kInterfaceLatency[server.Address("/" + request)].size() >= count; }));
  Ask("servertime");  // answers are handled in their order
  std::vector<std::string> bodies;
  for (const auto& sent : server.Requests("/" + request)) bodies.push_back(sent.body);
  return bodies;
}

void CitySceneFixture::LoadModels() {
  // The queue looks in the bundles for a template that its pool hasn't loaded.
  for (const char* name : {"Hut", "Hall"}) pools.Alloc(PT_ART_CITY, name, nullptr, false, true);
  pools.Alloc(PT_UI, "Level_BG", nullptr, false, true);
  UT_PrefabLoadingQueueManager& queue = *UT_PrefabLoadingQueueManager::Instance();
  while (queue.QueueCount() > 0) queue.OnUpdate();
}

Vector2 CitySceneFixture::OnScreen(float x, float z) const {
  return Vector2(camera->WorldToScreen({x, 0, z}));
}

void CitySceneFixture::Tap(float x, float z) {
  engine::TapGesture tap;
  tap.startPosition = tap.position = OnScreen(x, z);
  gestures._OnTap(tap);
}

void CitySceneFixture::Drag(engine::GesturePhase phase, float x, float z, bool beganOnUi) {
  engine::DragGesture drag;
  drag.beganOnUi = beganOnUi;
  drag.phase = phase;
  drag.startPosition = drag.position = OnScreen(x, z);
  gestures._OnDrag(drag);
}

void CitySceneFixture::DragFromTo(Vector2 from, Vector2 to) {
  Drag(engine::GesturePhase::Started, from.x, from.y);
  Drag(engine::GesturePhase::Updated, to.x, to.y);
  Drag(engine::GesturePhase::Ended, to.x, to.y);
}

size_t CitySceneFixture::InUse(PrefabType kind, const std::string& name) const {
  return pools.FindPool(kind, name)->m_kActiveInstanceList.size();
}
