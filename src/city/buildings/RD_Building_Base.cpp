#include "city/buildings/RD_Building_Base.h"

#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Obstacle.h"
#include "render/animation/RD_Visible_Animator.h"
#include "ui/helpers/UI_Helper.h"

void RD_Building_Base::Init() {
  if (m_kVisibleAnimator) m_kVisibleAnimator->Init();
  ResetState();
}

void RD_Building_Base::UnInit() {
  if (m_kVisibleAnimator) m_kVisibleAnimator->UnInit();
  ResetState();
}

void RD_Building_Base::ResetState() {
  for (const int32_t id : std::exchange(m_kStateGfxIDList, {})) UI_Helper::UnAttachGfx(id);
  m_eCurBuildState = BuildingState::BS_NONE;
}

void RD_Building_Base::SwitchState(BuildingState state) {
  if (state == m_eCurBuildState) return;
  ResetState();
  m_eCurBuildState = state;
  const auto entry = std::ranges::find_if(m_kAttackGfxList, [state](const StateGfx& each) {
    return each.m_iState == static_cast<int32_t>(state) && !each.m_kAttachGfxList.empty();
  });
  if (entry == m_kAttackGfxList.end()) return;

  engine::Transform* node = m_kGfxNode ? m_kGfxNode.Get() : &GetTransform();
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  for (const AttachGfxConfig& effect : entry->m_kAttachGfxList) {
    const int32_t id =
        UI_Helper::AttachGfx(effect.m_kGfxResName, node, {}, engine::Vector3::One(), {},
                             effect.m_bAutoDestory, now + effect.m_fLifeTime, node->Owner()->Layer(), 1);
    if (id > 0) m_kStateGfxIDList.push_back(id);
  }
}

bool RD_Building_Base::ContainStateGfxConfig(BuildingState state) const {
  return std::ranges::count(m_kAttackGfxList, static_cast<int32_t>(state), &StateGfx::m_iState) > 0;
}

void RD_Building_Base::PlayAnimation(AnimationName name, bool force, bool loop) {
  if (m_kVisibleAnimator) m_kVisibleAnimator->PlayAnimation(name, force, loop);
}

void RD_Building_Base::PlayAnimation(AnimationName name, bool force, bool loop,
                                     std::vector<bool> gfxEnableArray) {
  if (!m_kVisibleAnimator) return;
  m_kVisibleAnimator->m_kAnimationPlayConfig->m_akGfxEnableArray = std::move(gfxEnableArray);
  PlayAnimation(name, force, loop);
}

void RD_Building_Base::SetColliderEnable(bool enable) {
  if (m_kCollider) m_kCollider->SetEnabled(enable);
}

void RD_Building_Base::SetObstacleEnable(bool enable) {
  if (m_kDynamicObstacle) m_kDynamicObstacle->SetEnabled(enable);
}

void Describe(engine::Class<RD_Building_Base::AttachGfxConfig>& type) {
  using T = RD_Building_Base::AttachGfxConfig;
  type.Field<&T::m_kGfxResName>().Field<&T::m_bAutoDestory>().Field<&T::m_fLifeTime>();
}

void Describe(engine::Class<RD_Building_Base::StateGfx>& type) {
  using T = RD_Building_Base::StateGfx;
  type.Field<&T::m_iState>().Field<&T::m_kAttachGfxList>();
}

void Describe(engine::Class<RD_Building_Base>& type) {
  using T = RD_Building_Base;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kGfxNode>()
      .Field<&T::m_kVisibleAnimator>()
      .Field<&T::m_kCollider>()
      .Field<&T::m_kDynamicObstacle>()
      .Field<&T::m_kAttackGfxList>();
}
