#pragma once

#include "render/units/Rts_AnimationBase.h"

// A figure that plays baked clips, named "<HighBattleResName>_run", "_attack", "_idle" and "_die". Its owner
// turns it: the angles are ignored.
class Rts_MeshAnim : public Rts_AnimationBase {
 public:
  static constexpr int32_t AnimationNum = 4;

  using Rts_AnimationBase::Init;
  // It begins idle, whatever is asked for.
  void Init(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle, float scale,
            float height) override;
  // Keeps its scale. The clips' events go to the figure's own object.
  void InitRtsData(int32_t unitID, SpriteColor color, SpriteAnimation anim, int32_t unit_angle, float scale,
                   float height, bool realTimeShadow) override;

  void SetPos(const engine::Vector3& pos) override { GetTransform().SetPosition(pos); }
  void SetRotation() override { GetTransform().SetLocalRotation({}); }

  // From a random time on, so that a troop doesn't move in step.
  void Play(int32_t angle, SpriteAnimation anim, WrapMode mode, float transitionDuration = 0) override;
  // The action is called at once; `complete` gets the clip's name at its end.
  void PlayForce(int32_t angle, SpriteAnimation anim, WrapMode mode,
                 const engine::Callback<void()>& action = {}) override;
  void PlayForceWithCompleteAction(int32_t angle, SpriteAnimation anim, WrapMode mode,
                                   const engine::Callback<void()>& action,
                                   engine::Callback<void(const std::string&)> complete);
  void RemoveFromScene() override;

  const std::string& FullName() const { return m_kResName; }

 private:
  friend void Describe(engine::Class<Rts_MeshAnim>& type);

  void OnEnabled() override { PlayForce(0, SpriteAnimation::idle, WrapMode::Loop); }
  bool _setUnit(int32_t unitID);

  engine::Ref<engine::BakedClipPlayer> m_kPlayer;
  std::array<std::string, AnimationNum> AnimationName;  // of the clips, by SpriteAnimation
};
