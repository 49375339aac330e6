/*
 * Keeps the models of both sides' heroes and chooses their animation clips. The manager finds a
 * hero by side and id, and callers then drive his controller, which remembers the last state asked
 * for and the last clip started. The animator is looked up when first needed, so requests may come
 * before the model is there. Skills are handed to ECSBattleSkillManager with the model's position
 * as their start.
 */
#include "battle/replay/heroes/HeroHybridManager.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "battle/replay/heroes/ECSBattleSkillManager.h"

std::string_view HeroHybridController::GetAnimationStateName(State state) {
  static constexpr std::string_view names[] = {ANI_IDLE, ANI_RUN, ANI_ATTACK, ANI_DEAD};
  const auto index = static_cast<size_t>(state);
  return index < std::size(names) ? names[index] : std::string_view();
}

engine::Ref<engine::Animator> HeroHybridController::_animator() {
  if (!ani)
    if (const auto node = HeroRoot->GetTransform().Child("ModelNode"))
      ani = node->Owner()->GetBelow<engine::Animator>();
  return ani;
}

void HeroHybridController::PlayAction(State state) {
  // The state is kept even when no clip can start. While the model isn't loaded, currentAniName
  // stays as it was, so a later call with the same state tries again.
  currentState = state;
  const std::string_view name = GetAnimationStateName(state);
  if (name.empty() || name == currentAniName || !_animator()) return;
  ani->Play(std::string(name));
  currentAniName = name;
}

void HeroHybridController::PlayActionIdleIfFirstAttack() {
  if (currentState == State::State_Run) PlayAction(State::State_Idle);
}

// Splits the attack clip between the two methods below: at 0.9 the hero still counts as casting,
// just above it he goes back to idle.
static constexpr float nearlyOver = 0.9f;

void HeroHybridController::PlayActionIdleIfAttackFinish() {
  if (_animator() && ani->State() == ANI_ATTACK && ani->Time() > nearlyOver) PlayAction(State::State_Idle);
}

bool HeroHybridController::IsCasting() {
  return _animator() && ani->State() == ANI_ATTACK && ani->Time() <= nearlyOver;
}

void HeroHybridController::CastSkill(int32_t skillID, std::span<const engine::Vector3> killEndPoss) {
  ECSBattleSkillManager::Instance()->PlaySkill(HeroTeam, skillID, HeroRoot->GetTransform().Position(),
                                               killEndPoss);
}

void HeroHybridController::DestroyHero() {
  using enum UT_PrefabPoolManager::PrefabType;
  const auto pools = UT_PrefabPoolManager::Instance();
  if (!pools) return;  // at the end of the game they may go first
  pools->Dealloc(PT_GFX_RTS, std::exchange(HeroArrowGo, nullptr));
  pools->Dealloc(PT_MODEL, std::exchange(HeroRoot, nullptr));
}

void HeroHybridManager::AddHeroToList(bool isAtk, int32_t id, engine::SceneObject* model,
                                      engine::SceneObject* marker) {
  _list(isAtk).emplace_back(TeamOf(isAtk), id, model, marker);
}

HeroHybridController* HeroHybridManager::GetHeroFromList(bool isAtk, int32_t id) {
  const auto hero = std::ranges::find(_list(isAtk), id, &HeroHybridController::HeroID);
  return hero == _list(isAtk).end() ? nullptr : &*hero;
}

void HeroHybridManager::RemoveHeroFromList(bool isAtk, int32_t id) {
  const auto hero = std::ranges::find(_list(isAtk), id, &HeroHybridController::HeroID);
  if (hero == _list(isAtk).end()) return;
  // Must come before the erase, which doesn't call it and would drop the handles that the pools
  // need.
  hero->DestroyHero();
  _list(isAtk).erase(hero);
}

void HeroHybridManager::DestroyAllHero() {
  for (const bool isAtk : {true, false})
    for (HeroHybridController& hero : std::exchange(_list(isAtk), {})) hero.DestroyHero();
}
