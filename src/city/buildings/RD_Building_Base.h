#pragma once

#include <string>
#include <vector>

#include "engine/scene/Behaviour.h"
#include "render/animation/AnimationName.h"

namespace engine {
class BoxCollider;
class Obstacle;
}  // namespace engine
class RD_Visible_Animator;

// On the model of a building: its animations, and the effects that show its state.
class RD_Building_Base : public engine::Behaviour {
 public:
  enum class BuildingState { BS_NONE = 0, BS_WORK = 1, BS_CURE = 2, BS_STANDBY = 3 };

  struct AttachGfxConfig {
    std::string m_kGfxResName;
    bool m_bAutoDestory = false;
    float m_fLifeTime = 0;  // in seconds
  };
  struct StateGfx {
    int32_t m_iState = 0;  // a BuildingState
    std::vector<AttachGfxConfig> m_kAttachGfxList;
  };

  void Init();
  void UnInit();  // also ends the effects of its animations

  // The effects of that state take the place of the present ones. The same state again changes nothing.
  void SwitchState(BuildingState state);
  void ResetState();
  // Whether the state has an entry, even one without effects.
  bool ContainStateGfxConfig(BuildingState state) const;

  // These do nothing without an animator. The flags switch the animation's effects, by their order.
  void PlayAnimation(AnimationName name, bool force, bool loop);
  void PlayAnimation(AnimationName name, bool force, bool loop, std::vector<bool> gfxEnableArray);

  void SetColliderEnable(bool enable);
  void SetObstacleEnable(bool enable);

  // Of the template. Any may be missing.
  engine::Ref<engine::Transform> m_kGfxNode;  // holds the effects; without it the model does
  engine::Ref<RD_Visible_Animator> m_kVisibleAnimator;
  engine::Ref<engine::BoxCollider> m_kCollider;
  engine::Ref<engine::Obstacle> m_kDynamicObstacle;
  std::vector<StateGfx> m_kAttackGfxList;

 private:
  BuildingState m_eCurBuildState = BuildingState::BS_NONE;
  std::vector<int32_t> m_kStateGfxIDList;
};
void Describe(engine::Class<RD_Building_Base>& type);
void Describe(engine::Class<RD_Building_Base::StateGfx>& type);
void Describe(engine::Class<RD_Building_Base::AttachGfxConfig>& type);
