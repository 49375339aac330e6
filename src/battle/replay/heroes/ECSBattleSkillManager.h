#pragma once

#include <vector>

#include "battle/replay/BattleTypes.h"
#include "battle/replay/heroes/SkillEffects.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/Scene.h"

enum class ECSBattleSkillState : int32_t {
  None,
  Active,  // from the cast to the effect's end
  Disable  // free for the next effect
};

// An effect object, which serves one effect after the other.
struct BaseECSBattleEffectController {
  void SetEnable(TeamType team, const SkillEffect& next);
  void SetDisable();

  engine::Ref<engine::SceneObject> EffectGo;
  ECSBattleSkillState EffectState = ECSBattleSkillState::None;
  SkillEffect effect;
  TeamType HeroTeam = TeamType::Team_Atk;
  float CTime = 0;  // since the cast
};

// Shows the heroes' skills: their effects on the field, and the banner on the screen. Each battle has a new
// one.
class ECSBattleSkillManager : public engine::Behaviour {
 public:
  static constexpr float BASE_SEQ_TIME = 2;        // of the banner
  static constexpr int32_t MAX_EFFECT_LIMIT = 20;  // while so many are visible, further ones are skipped
  // The markers over the heroes: blue and red. They change sides with the colours of the units.
  static constexpr const char* HERO_ATK_ARROW_GFX = "FX_Cskill_JueSe_BiaoShi_LanSe";
  static constexpr const char* HERO_DEF_ARROW_GFX = "FX_Cskill_JueSe_BiaoShi_HongSe";

  static engine::Ref<ECSBattleSkillManager> Instance() {
    if (const auto manager = engine::Single<ECSBattleSkillManager>()) return manager;
    return &engine::SceneObject::New("ECSBattleSkillManager").Add<ECSBattleSkillManager>();
  }

  // A skill that the tables don't know, or give no effects, shows nothing.
  void PlaySkill(TeamType heroTeam, int32_t skillID, const engine::Vector3& startPos,
                 std::span<const engine::Vector3> killEndPoss);
  void PlaySkill(TeamType teamType, const SkillEffect& effect);

  void PlayHeroSeq(bool isLeft, int32_t heroID);
  void StopAllSeq();

  // The effect objects go back to their pools.
  void ClearEffectDic();
  void DestroySelf() { engine::DestroyNow(Owner()); }

  bool IsPlayHeroSeq = false;
  int32_t Current_Effect_Num = 0;  // visible now

 private:
  void OnStep() override;
  void OnDestroyed() override { ClearEffectDic(); }
  // A free one, which keeps the scale that it was made with, or a new one. Null when the pools have none.
  BaseECSBattleEffectController* GetEffectFromMap(const std::string& effectName, float scale);
  void _advance(BaseECSBattleEffectController& controller, float seconds);

  float PlaySeqTime = 0;
  engine::OrderedMap<std::string, std::vector<BaseECSBattleEffectController>> EffectDic;
};
