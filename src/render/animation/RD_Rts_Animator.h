#pragma once

#include "engine/animation/Animator.h"
#include "render/animation/WrapMode.h"

struct RD_Rts_FireEvent {
  float time = 0;  // seconds into the animation
  bool actived = false;
};
void Describe(engine::Class<RD_Rts_FireEvent>& type);

struct RD_Rts_Animation {
  std::string stateName;
  float length = 0;
  std::vector<RD_Rts_FireEvent> fireEvents;
};
void Describe(engine::Class<RD_Rts_Animation>& type);

// Plays the states of the animator beside it by name, and tells when the unit fires and when a state is over.
class RD_Rts_Animator : public engine::Behaviour {
 public:
  // animator->Play("attack", false, WrapMode::Once).OnComplete({this, [this] { Rest(); }});
  RD_Rts_Animator& Play(const std::string& stateName, bool random, WrapMode mode);
  // At the end of each pass, until the next Play.
  void OnComplete(engine::Callback<void()> completeAction) { m_kOnComplete = std::move(completeAction); }
  // A still pose; the time is a fraction of the state's length.
  void ForceToTime(const std::string& stateName, float time);
  // For authoring: appends an animation for each of the animator's clips.
  void Reset();

  std::vector<RD_Rts_Animation> m_kAnims;
  engine::Ref<engine::SceneObject> m_kReceiver;  // of the message "FireEvent"

 private:
  friend void Describe(engine::Class<RD_Rts_Animator>& type);

  void OnCreated() override;
  void OnStep() override;
  RD_Rts_Animation* _current();
  void _restart();
  void _playDeveloperKeys();
  void _sendFireEvents();

  engine::Ref<engine::Animator> m_kAnimator;
  WrapMode m_kMode = WrapMode::Once;
  std::optional<size_t> m_kCurrentAnim;  // among m_kAnims
  double lastFrameTime = 0;              // when the pass began
  float m_kTime = 0;                     // seconds since then
  engine::Callback<void()> m_kOnComplete;
};
