#pragma once

#include "app/SM_Machine_Base.h"
#include "app/pools/UT_PrefabLoadingQueueManager.h"
#include "app/pools/UT_PrefabPool.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/physics/Collider.h"
#include "net/GameServerFixture.h"
#include "protocol/City.h"
#include "ui/ScreenStage.h"
#include "ui/widgets/GesturesManager.h"

// A city of 60 by 60 free tiles that is shown, with a few types of plain buildings, a camera, and scripted
// panels that note what they are told.
struct CitySceneFixture : GameServerFixture {
  using PrefabType = UT_PrefabPoolManager::PrefabType;
  using Building = engine::Ref<LC_Building_Base>;

  // The base is 6 tiles wide, the camp 4, the mine 2. The camp has another model at level 2.
  static constexpr int32_t baseType = 1010000, campType = 1020000, mineType = 1030000, wallType = 1080000;
  // These have rows, but no templates.
  static constexpr int32_t roadType = 1200000, towerType = 1210000;
  struct Record {
    uint32_t id, type, x, y, level = 1;
  };
  // The base (id 1) at (30, 30), a camp (2) at (20, 20) and a mine (3) at (10, 10), and these.
  static std::vector<Record> Start(const std::vector<Record>& more = {});

  // With further rows of ui_define.lua, and their templates.
  explicit CitySceneFixture(const std::string& screens = "", ScreenStage::Templates templates = {});
  ~CitySceneFixture() override;

  // The store's value, as the server sends it, and as if it had done so.
  static std::string Buildings(const std::vector<Record>& records);
  static void Receive(const std::vector<Record>& records);
  // How the server answers from now on.
  void Answer(const std::string& request, uint32_t status, const std::vector<Record>& records = {});
  // Until so many of that name have been answered. The fields of all that the server got.
  std::vector<std::string> Exchange(const std::string& request, size_t count);
  void LoadModels();

  engine::Vector2 OnScreen(float x, float z) const;
  void Tap(float x, float z);
  void Drag(engine::GesturePhase phase, float x, float z, bool beganOnUi = false);
  void DragFromTo(engine::Vector2 from, engine::Vector2 to);

  // An empty one, with a pool of its own.
  engine::SceneObject& Template(PrefabType kind, const std::string& name);
  size_t InUse(PrefabType kind, const std::string& name) const;
  bool IsOpen(const std::string& screen) const { return stage.manager.IsUIOpened(screen); }

  ScreenStage stage;
  UT_PrefabPoolManager& pools = object.Add<UT_PrefabPoolManager>();
  GesturesManager& gestures = object.Add<GesturesManager>();
  engine::Ref<engine::Camera> camera;
  engine::Ref<LC_Scene_MainCity> city;

 private:
  void FillTables();
  void MakeScreens(const std::string& screens, ScreenStage::Templates templates);
  void MakeTemplates();
  void MakeTitles();
  void MakeCity();
};
