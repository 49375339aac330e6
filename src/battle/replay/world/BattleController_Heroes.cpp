// The heroes, side by side behind the middle divide of their army.
#include "app/pools/UT_PrefabPoolManager.h"
#include "battle/replay/heroes/ECSBattleSkillManager.h"
#include "battle/replay/heroes/HeroHybridManager.h"
#include "battle/replay/records/HeroRecords.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "battle/replay/world/Bootstrap.h"
#include "config/LC_DBManager.h"
#include "render/units/RD_ModelHero.h"

using engine::SceneObject;
using engine::Vector3;
using HeroRow = CF_HeroList::DataEntry;

static void CreateModel(bool isAtk, bool isBlue, const HeroRow& hero, engine::Transform& parent,
                        const Vector3& position) {
  using enum UT_PrefabPoolManager::PrefabType;
  const auto pools = UT_PrefabPoolManager::Instance();
  const auto model = pools->Alloc<SceneObject>(PT_MODEL, std::string(hero.ResourceNode), &parent);
  if (!model) return;
  engine::Transform& place = model->GetTransform();
  place.SetPosition(position);
  place.SetAngles({0, isAtk ? 0 : 180.0f, 0});
  place.SetLocalScale(Vector3::One() * SettingManager::SettingData().Hero_Scale);

  const auto marker = pools->Alloc<SceneObject>(
      PT_GFX_RTS,
      isBlue ? ECSBattleSkillManager::HERO_ATK_ARROW_GFX : ECSBattleSkillManager::HERO_DEF_ARROW_GFX, &place);
  if (marker) marker->GetTransform().SetLocalPosition({0, 0.2f, 0});

  if (const auto holder = model->Get<RD_ModelHero>()) {
    holder->SetIsBattleModel(true);
    holder->Init(hero.ID, RD_ModelBase::ResourcesQuality::RQ_LOW_QUALITY, 0, {});
  }
  HeroHybridManager::Instance()->AddHeroToList(isAtk, hero.ID, model, marker);
}

void BattleController::CreateHero(bool isAtk, float heightDetal) {
  constexpr float spacing = 50;
  std::vector<const HeroRow*> heroes;  // a report may name one whom this client's table doesn't have
  for (size_t slot = 0; slot < heroSlots; ++slot)
    if (const int32_t id = SettingManager::SettingData().HeroID(isAtk, slot))
      if (const HeroRow* row = LC_DBManager::Instance()->m_kCSVHeroList->GetEntryPtr(id))
        heroes.push_back(row);

  const Vector3 middle = GetBornPos_Battle(_bornPosition(isAtk), 0, heightDetal, isAtk);
  const auto count = static_cast<int32_t>(heroes.size());
  for (int32_t i = 0; i < count; ++i) {
    const Vector3 position = GetWallPositionByIndex(middle, count, i, spacing);
    const engine::Entity hero = entityManager->Create(Bootstrap::Hero_Archetype);
    entityManager->Set(hero, HeroComponent{.HeroID = heroes[i]->ID, .AttackDistance = heightDetal});
    entityManager->Set(hero, HeroNavComponent{position});
    entityManager->Set(hero, TeamComponent{TeamOf(isAtk)});
    AddTeamFilter(hero, isAtk);
    CreateModel(isAtk, isAtk != RevertUnitColor, *heroes[i], HeroRoot(), position);
  }
}
