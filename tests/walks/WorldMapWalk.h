#pragma once

#include "walks/Walk.h"
#include "world/data/LC_WorldManager.h"

class LC_GlobalAction_Base;

// What the walks on the world map share.
class WorldMapWalk : public Walk {
 public:
  static constexpr const char* menu = "UI_SYSTEM_MAP_ACTION";
  // Kinds of the table WorldEntryConfig.
  static constexpr int32_t playerCity = 100001, metalMine = 200001, sharedMine = 200007, monster = 300001,
                           rallyMonster = 301001, fortress = 400001, ironport = 401001, wonder = 404001,
                           lesserWonder = 404002, manor = 502001, station = 600001, palace = 701001;
  static constexpr uint64_t ada = 100, boran = 101, grim = 103;

  // The player has been here before, so no raiders come by themselves.
  WorldMapWalk();

  void EnterWorld(Where where = Where::current());
  void EnterCity(Where where = Where::current());

  // The one of that kind nearest to the view's middle, once it has its view; with a holder, only his.
  LC_WorldManager::Entry EntryOf(int32_t kind, uint64_t holder = 0, Where where = Where::current());
  // The view jumps there.
  void LookAt(int32_t x, int32_t y);
  void LookAt(const LC_WorldManager::Entry& entry);
  void TapTile(int32_t x, int32_t y, Where where = Where::current());
  void TapEntry(const LC_WorldManager::Entry& entry, Where where = Where::current());
  // The first tap on some kinds explains them.
  void DismissGuide(const LC_WorldManager::Entry& entry, const std::string& guide,
                    Where where = Where::current());
  void CloseMenu(Where where = Where::current());

  // The player's newest one, once there are so many.
  engine::Ref<LC_GlobalAction_Base> OwnMarch(size_t count = 1, Where where = Where::current());

  static engine::Vector3 PlaceOf(const LC_WorldManager::Entry& entry);
  static engine::Vector3 MiddleOfView();
  // The texts of its title that are shown, one to a line.
  static std::string TitleOf(const LC_WorldManager::Entry& entry);
  // An active object at or below it whose name begins so; null if there is none.
  static engine::SceneObject* Below(const engine::SceneObject& root, std::string_view name);
};
