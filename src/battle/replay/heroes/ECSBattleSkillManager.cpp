/*
 * Plays skill effects on reused scene objects and times the banner. A cast becomes a list of
 * effects, each of which takes a free controller of its name or a new one from the pool; OnStep
 * then carries it through delay, flight and end by its own clock. Controllers are kept by effect
 * name and go back to the pool only in ClearEffectDic. Current_Effect_Num is shared by all effects
 * and must rise and fall with the objects' visibility, or the limit would drift.
 */
#include "battle/replay/heroes/ECSBattleSkillManager.h"

#include "app/pools/UT_PrefabPoolManager.h"
#include "battle/replay/front/BattleScripts.h"
#include "battle/replay/world/BattleController.h"
#include "config/LC_DBManager.h"
#include "engine/core/Clock.h"

using engine::Vector3;

static constexpr auto effectPool = UT_PrefabPoolManager::PrefabType::PT_GFX_RTS;

void BaseECSBattleEffectController::SetEnable(TeamType team, const SkillEffect& next) {
  EffectState = ECSBattleSkillState::Active;
  effect = next;
  HeroTeam = team;
  CTime = 0;
}

void BaseECSBattleEffectController::SetDisable() {
  EffectState = ECSBattleSkillState::Disable;
  CTime = 0;
}

void ECSBattleSkillManager::PlaySkill(TeamType heroTeam, int32_t skillID, const Vector3& startPos,
                                      std::span<const Vector3> killEndPoss) {
  const LC_DBManager& tables = *LC_DBManager::Instance();
  const auto* skill = tables.m_kCSVHeroNewSkills->GetEntryPtr(skillID);
  if (!skill || skill->SkillEffects == 0) return;
  if (const auto* row = tables.m_kCSVHeroSkillEffects->GetEntryPtr(skill->SkillEffects))
    for (const SkillEffect& effect : DrawSkillEffects(*row, startPos, killEndPoss))
      PlaySkill(heroTeam, effect);
}

void ECSBattleSkillManager::PlaySkill(TeamType teamType, const SkillEffect& effect) {
  if (BaseECSBattleEffectController* controller = GetEffectFromMap(effect.EffectName, effect.scale))
    controller->SetEnable(teamType, effect);
}

BaseECSBattleEffectController* ECSBattleSkillManager::GetEffectFromMap(const std::string& effectName,
                                                                       float scale) {
  std::vector<BaseECSBattleEffectController>& controllers = EffectDic[effectName];
  const auto free = std::ranges::find(controllers, ECSBattleSkillState::Disable,
                                      &BaseECSBattleEffectController::EffectState);
  if (free != controllers.end()) return &*free;

  const auto object = UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(
      effectPool, effectName, &BattleController::Instance()->HeroSkillRoot());
  if (!object) return nullptr;
  object->SetActive(false);
  object->GetTransform().SetLocalScale(Vector3::One() * scale);
  // A new controller is in state None, which the search above passes over, so the caller must
  // enable it at once for it to become free again later.
  controllers.push_back({object});
  // Good until the next controller of this name is added, since a growing vector moves its
  // elements.
  return &controllers.back();
}

void ECSBattleSkillManager::OnStep() {
  const float seconds = engine::Clock::Delta();
  for (auto& [name, controllers] : EffectDic)
    for (BaseECSBattleEffectController& controller : controllers)
      if (controller.EffectState == ECSBattleSkillState::Active) _advance(controller, seconds);

  if (!IsPlayHeroSeq) return;
  if (PlaySeqTime > BASE_SEQ_TIME)
    StopAllSeq();
  else
    PlaySeqTime += seconds;
}

void ECSBattleSkillManager::_advance(BaseECSBattleEffectController& controller, float seconds) {
  constexpr float shortestFlight = 1;
  const SkillEffect& effect = controller.effect;
  engine::SceneObject& object = *controller.EffectGo;
  engine::Transform& place = object.GetTransform();
  const float before = controller.CTime, after = controller.CTime += seconds;
  const Vector3 way = effect.EndPos - effect.BeginPos;

  // True only in the frame in which the clock reaches the delay: with a delay of 0.1 and frames of
  // 0.04, that is the step from 0.08 to 0.12. The delay must be above zero, where the clock
  // starts. An effect that meets the limit in this frame is not tried again, but holds its
  // controller until its end.
  if (before < effect.DelayTime && effect.DelayTime <= after && Current_Effect_Num < MAX_EFFECT_LIMIT) {
    ++Current_Effect_Num;
    place.SetLocalPosition(effect.BeginPos);
    if (effect.MoveSpeed > 0 && way.Length() > shortestFlight)
      place.SetForward(way);
    else
      place.SetLocalAngles({0, controller.HeroTeam == TeamType::Team_Def ? 180.0f : 0, 0});
    object.SetActive(true);
  }
  // Tests the time before this frame, so a projectile stays at BeginPos in the frame in which it
  // appears. AutoDisableTime ends the flight, not the arrival at EndPos.
  if (before >= effect.DelayTime && effect.MoveSpeed > 0)
    place.SetLocalPosition(place.LocalPosition() + way.Normalized() * (effect.MoveSpeed * seconds));
  if (effect.AutoDisableTime <= after) {
    controller.SetDisable();
    // An effect that the limit kept hidden was not counted, so the visibility must be read before
    // SetActive(false).
    if (object.ActiveSelf()) --Current_Effect_Num;
    object.SetActive(false);
  }
}

void ECSBattleSkillManager::PlayHeroSeq(bool isLeft, int32_t heroID) {
  PlaySeqTime = 0;
  IsPlayHeroSeq = true;
  BattleScripts::TellScreen("HeroCastSkill", isLeft, heroID);
}

void ECSBattleSkillManager::StopAllSeq() {
  PlaySeqTime = 0;
  IsPlayHeroSeq = false;
  BattleScripts::TellScreen("StopHeroCastSkill");
}

void ECSBattleSkillManager::ClearEffectDic() {
  const auto pools = UT_PrefabPoolManager::Instance();  // at the end of the game they may go first
  for (const auto& [name, controllers] : std::exchange(EffectDic, {}))
    for (const BaseECSBattleEffectController& controller : controllers)
      if (pools) pools->Dealloc(effectPool, controller.EffectGo);
  Current_Effect_Num = 0;
}
