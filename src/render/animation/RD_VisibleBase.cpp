/*
 * Keeps a map from names to animations and passes the playing on to the current one. PlayAnimation
 * first changes the animation if the name is new or forced, which ends the old one, resets the new
 * one and tells the callback, and then plays it with the shared configuration; UpdateRender does
 * only the last part. Subclasses fill the map.
 */
#include "render/animation/RD_VisibleBase.h"

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

void RD_VisibleBase::Init() {
  m_kBeginPlayAnimCallBack = nullptr;
  m_kAnimTranslateCallBack = nullptr;
  m_kAnimScaleCallBack = m_kAnimRotationCallBack = nullptr;
  // A fresh object, so a configuration fetched before Init no longer has an effect here. The map
  // and the current name stay as they were.
  m_kAnimationPlayConfig = std::make_shared<RD_AnimationPlayConfig>();
}

RD_VisibleBase::Animation RD_VisibleBase::_find(AnimationName eAnimationName) const {
  const auto found = m_kAnimationMap.find(eAnimationName);
  return found == m_kAnimationMap.end() ? nullptr : found->second;
}

void RD_VisibleBase::PlayAnimation(AnimationName eAnimationName, bool bForce, bool bLoop) {
  // The flag stays in the configuration, so later calls without bLoop and UpdateRender use it too.
  // The call below is virtual and runs a subclass's override.
  m_kAnimationPlayConfig->m_bPlayLoop = bLoop;
  PlayAnimation(eAnimationName, bForce);
}

void RD_VisibleBase::PlayAnimation(AnimationName eAnimationName, bool bForce) {
  if (eAnimationName != m_eCurrentPlayAnimationName || bForce) _changeAnimation(eAnimationName);
  // Looked up only now, as the callback in _changeAnimation may have started another one. The
  // shared pointer keeps the animation alive during Play even if it leaves the map.
  if (const Animation current = GetCurrentAnimation()) return current->Play(*m_kAnimationPlayConfig);

  const auto number = static_cast<int32_t>(eAnimationName);
  const engine::EnumInfo* names = engine::enumOf<AnimationName>;
  // Without a registered name the warning shows the number.
  const std::string* name = names ? names->NameOf(number) : nullptr;
  engine::Log::Warning("Can't Find Animation " + (name ? *name : engine::ToText(number)));
}

void RD_VisibleBase::UpdateRender() {
  if (const Animation current = GetCurrentAnimation()) current->Play(*m_kAnimationPlayConfig);
}

void RD_VisibleBase::_changeAnimation(AnimationName eTargetAnimationName) {
  // Comes before the reset of the new one: a forced restart runs UnInit and then
  // ResetAnimationState on the same animation.
  if (const Animation current = GetCurrentAnimation()) current->UnInit();
  const Animation target = _find(eTargetAnimationName);
  if (!target) return;
  // Set ahead of the callback, so that GetCurrentAnimaionName already gives the new name there.
  m_eCurrentPlayAnimationName = eTargetAnimationName;
  target->ResetAnimationState();
  const BeginPlayAnim begun = m_kBeginPlayAnimCallBack;  // it may replace itself
  begun(eTargetAnimationName);
}

void Describe(engine::Class<RD_VisibleBase>& type) {
  using T = RD_VisibleBase;
  using Config = std::shared_ptr<RD_AnimationPlayConfig>;
  using enum AnimationName;
  // The enum's values are listed by hand, so a new AnimationName needs an entry here as well.
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Enum<NONE, IDLE_1, IDLE_2, IDLE_3, IDLE_4, IDLE_5, WALK_1, WALK_2, WALK_3, WALK_4, WALK_5, RUN_1,
            RUN_2, BEATTACK_1, DEAD_1, DEAD_2, PUNCHDOWN_1, Building_Idle, Building_Work, Building_Ready,
            Building_Cure, Hero_Idle, Hero_Head, Hero_LeftHand, Hero_RightHand, Hero_Chest, Hero_Stomach,
            Hero_InPrison, Hero_Walk, Hero_Attack, Hero_Die, Hero_Idle_1, Hero_Welcome, ATTACK_1, ATTACK_2,
            ATTACK_3, ATTACK_4, Rts_Idle, Rts_Walk, Rts_Attack, Rts_Hurt, Rts_KickAss, Rts_Die, RUSH_START,
            RUSH_UPDATE, RUSH_END, BORN, GFX_1, GFX_2, GFX_3, GFX_4, GFX_5, GFX_6, GFX_7, GFX_8, GFX_9,
            GFX_10, UI_SHOW, UI_UPDATE, UI_HIDE, UI_MINIMIZE, UI_MAXIMIZE, UI_SPECIAL_1, UI_SPECIAL_2,
            UI_SPECIAL_3, UI_SPECIAL_4, UI_SPECIAL_5, UI_SPECIAL_6, UI_SPECIAL_7, UI_END, MAX_COUNT>()
      .Field<&T::m_kBeginPlayAnimCallBack>()
      .Field<&T::m_kAnimTranslateCallBack>()
      .Field<&T::m_kAnimScaleCallBack>()
      .Field<&T::m_kAnimRotationCallBack>()
      .Property<[](T& visible) { return visible.m_kAnimationPlayConfig; },
                [](T& visible, Config config) { visible.m_kAnimationPlayConfig = std::move(config); }>(
          "m_kAnimationPlayConfig")
      .Method<&T::Init>()
      .Method<&T::UnInit>()
      .Method<&T::HaveAnimation>()
      .Method<&T::GetAnimation>()
      .Method<&T::GetAnimationLength>()
      .Method<&T::AddAnimation>()
      .Method<&T::RemoveAnimation>()
      .Method<&T::GetAnimationCount>()
      .Method<engine::Overload<AnimationName, bool, bool>(&T::PlayAnimation)>()
      .Method<engine::Overload<AnimationName, bool>(&T::PlayAnimation)>()
      .Method<&T::UpdateRender>()
      .Method<&T::GetCurrentAnimaionName>()
      .Method<&T::GetCurrentAnimation>()
      .Method<&T::AttachGfx>()
      .AllowNil();
}
