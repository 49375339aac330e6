#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "battle/replay/BattleTypes.h"
#include "engine/animation/Animator.h"
#include "engine/core/Singletons.h"
#include "engine/scene/SceneObject.h"

// A hero's model on the field, with the marker of his side.
class HeroHybridController {
 public:
  static constexpr std::string_view ANI_IDLE = "Idle", ANI_RUN = "Run", ANI_ATTACK = "Attack",
                                    ANI_DEAD = "Dead";

  HeroHybridController(TeamType team, int32_t id, engine::SceneObject* model, engine::SceneObject* marker)
      : HeroTeam(team), HeroID(id), HeroRoot(model), HeroArrowGo(marker) {}

  static std::string_view GetAnimationStateName(State state);

  // A clip that is playing goes on. Nothing plays until the model has loaded.
  void PlayAction(State state);
  void PlayActionIdleIfFirstAttack();
  void PlayActionIdleIfAttackFinish();
  bool IsCasting();  // the attack's clip plays
  void CastSkill(int32_t skillID, std::span<const engine::Vector3> killEndPoss);
  void SetPosition(const engine::Vector3& position) { HeroRoot->GetTransform().SetPosition(position); }
  // Model and marker go back to their pools.
  void DestroyHero();

  TeamType HeroTeam;
  int32_t HeroID;
  engine::Ref<engine::SceneObject> HeroRoot, HeroArrowGo;

 private:
  engine::Ref<engine::Animator> _animator();

  engine::Ref<engine::Animator> ani;
  State currentState = State::State_Idle;
  std::string_view currentAniName = ANI_IDLE;
};

// The models of the battle's heroes.
class HeroHybridManager {
 public:
  static HeroHybridManager* Instance() { return engine::PerGame<HeroHybridManager>(); }

  void AddHeroToList(bool isAtk, int32_t id, engine::SceneObject* model, engine::SceneObject* marker);
  // Null when the side has no such hero. Good until the lists change.
  HeroHybridController* GetHeroFromList(bool isAtk, int32_t id);
  void RemoveHeroFromList(bool isAtk, int32_t id);
  void DestroyAllHero();

 private:
  std::vector<HeroHybridController>& _list(bool isAtk) { return isAtk ? AtkHeroList : DefHeroList; }

  std::vector<HeroHybridController> AtkHeroList, DefHeroList;
};
