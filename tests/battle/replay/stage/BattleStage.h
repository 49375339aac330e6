#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/pools/UT_PrefabPoolManager.h"
#include "battle/replay/BattleFlags.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "engine/assets/Content.h"
#include "engine/scene/App.h"
#include "support/TemporaryFolder.h"

// A field for battles, with the sandbox's tables and built-in resources, but no game around it. The
// attacker's front is at z = -200 and the defender's at 200. Heroes and effects are empty objects, and the
// scripts only note what they are told.
struct BattleStage {
  BattleStage();
  ~BattleStage();

  static BattleController& Battle() { return *BattleController::Instance(); }
  static engine::EntityStore& Entities() { return *Battle().entityManager; }
  static ECSBattleData& Data() { return *ECSBattleData::Instance(); }
  static BattleFlags& Flags() { return *BattleFlags::Instance(); }
  static Setting& Settings() { return SettingManager::SettingData(); }

  // The defaults of Setting and its properties, and no units, in place of the sandbox's values.
  static void UseDefaultSettings();

  // Sets up the battle of a report; false when that is refused.
  static bool Begin(const std::shared_ptr<Protocol::ST_BattleInfo_PB>& report);
  void Pass(float seconds, float frameTime = 0.05f);
  // Gives up after ten minutes.
  void PlayToEnd(float frameTime = 0.05f);

  // Of the functions of lua_UT_Helper since the last time, such as "CreateItemData 1 2 0 50".
  static std::vector<std::string> TakeCalls();
  // Lets the pools hand out empty objects of that name.
  engine::SceneObject& AddPool(UT_PrefabPoolManager::PrefabType type, const std::string& name);

  // The entities that have all these records, in the order of their creation.
  template <class... R>
  static std::vector<engine::Entity> All() {
    return Entities().Select(engine::KindsOf<R...>());
  }
  // The side's units that aren't dead.
  static int Living(bool isAtk);
  template <class R>
  static R& Get(engine::Entity entity) {
    return Entities().Get<R>(entity);
  }

  TemporaryInstallation folder;
  std::vector<std::string> log;  // errors and warnings
  std::shared_ptr<void> subscription;
  engine::Content content;
  engine::App app;
  std::vector<engine::Ref<engine::SceneObject>> pooled;  // the templates of AddPool
};
