// The heroes, side by side behind the middle divide of their army.
#include "battle/replay/records/HeroRecords.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "battle/replay/world/Bootstrap.h"

void BattleController::CreateHero(bool isAtk, float heightDetal) {
  constexpr float spacing = 50;
  std::vector<int32_t> ids;
  for (size_t slot = 0; slot < heroSlots; ++slot)
    if (const int32_t id = SettingManager::SettingData().HeroID(isAtk, slot)) ids.push_back(id);

  const engine::Vector3 middle = GetBornPos_Battle(_bornPosition(isAtk), 0, heightDetal, isAtk);
  const auto count = static_cast<int32_t>(ids.size());
  for (int32_t i = 0; i < count; ++i) {
    const engine::Entity hero = entityManager->Create(Bootstrap::Hero_Archetype);
    entityManager->Set(hero, HeroComponent{.HeroID = ids[i], .AttackDistance = heightDetal});
    entityManager->Set(hero, HeroNavComponent{GetWallPositionByIndex(middle, count, i, spacing)});
    entityManager->Set(hero, TeamComponent{TeamOf(isAtk)});
    AddTeamFilter(hero, isAtk);
  }
}
