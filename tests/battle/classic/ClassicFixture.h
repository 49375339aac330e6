#pragma once

#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "battle/classic/groups/LC_BattleGroup.h"
#include "battle/classic/groups/LC_BattleMatrix.h"
#include "battle/classic/scenes/LC_RTSBattleManager.h"
#include "battle/classic/units/LC_BattleUnitBase.h"
#include "engine/core/Random.h"
#include "protocol/Common.h"
#include "render/units/UnitsFixture.h"
#include "stores/social/AS_Mail.h"
#include "ui/ScreenStage.h"

class LC_BattleManager;

// A game in its city, with what a classic battle takes. On the field the attacker's groups stand at z = -30
// and the defender's at 30, 20 apart from x = 0 on. The battle's screen notes every call.
struct ClassicFixture : UnitsFixture, ScreenStage {
  using Troops = std::vector<std::pair<uint32_t, uint64_t>>;  // unit ids and counts
  static constexpr uint32_t tank = 3101001, infantry = 3102001, mecha = 3103001, plane = 3104001;
  static constexpr uint32_t trap = 3102041;  // made one here
  static constexpr int32_t stage = 1001;

  ClassicFixture();
  ~ClassicFixture() override;

  template <class Row>
  static Row& Changeable(const Row* row) {
    return const_cast<Row&>(*row);
  }
  static CF_UnitConfig::DataEntry& UnitRow(uint32_t id);
  static void SetConfig(int32_t id, const char* value);
  static Protocol::ST_UnitAsset_PB Asset(const Troops& troops);
  static Troops TroopsOf(const Protocol::ST_UnitAsset_PB& asset);

  // The stage's battle, with that scene object as a further root of its scene.
  LC_RTSBattleManager& Begin(const Troops& attackers, const Troops& defenders,
                             const std::string& more = "{}");
  LC_BattleManager& BeginReplay();
  LC_BattleGroup& Blue(int32_t id) const { return *field->GetBattleGroup(false, id); }
  LC_BattleGroup& Red(int32_t id) const { return *field->GetBattleGroup(true, id); }
  static void Order(LC_BattleGroup& group, CommandBase&& command) { group.Execute(command); }
  static engine::Vector3 PlaceOf(const engine::Component* part) { return part->GetTransform().Position(); }

  void Pass(float seconds);
  [[nodiscard]] bool PassUntil(const std::function<bool()>& condition, float seconds = 60);
  static engine::Value Run(const std::string& script) { return Scripts().RunText(script, "test"); }
  // Since the last time, such as "UpdateUIHP true 50". Objects are left out.
  static std::vector<std::string> TakeCalls();
  std::vector<std::string> TakeLog() { return std::exchange(log, {}); }

  LC_SceneManager& scenes = UnitsFixture::root.Add<LC_SceneManager>();
  engine::Owned<AS_Mail> mails = NewStore<AS_Mail>();
  engine::Ref<ClassicBattleScene> field;

 private:
  template <class Manager>
  Manager& BuildField(const std::string& sceneName);
  void OfferTemplates();

  std::string monsters_;
};

inline auto IsNear(const engine::Vector3& point, float tolerance = 1e-3f) {
  return testing::Truly([=](const engine::Vector3& other) { return Distance(point, other) < tolerance; });
}
