#pragma once

#include <string>

#include "engine/animation/Tween.h"
#include "engine/core/Math.h"
#include "engine/scene/Behaviour.h"

// Moves, turns and scales its object as it enters, and then again and again. The steps are set up in the
// layout, their settings by names such as "enterMoveToXYZ".
class UI_PanelAnimation : public engine::Behaviour {
 public:
  struct Step {
    bool m_bPlays = false;
    bool BackPlay = false;  // from there to where the object is
    float DurationTime = 1;
    float DelayTime = 0;
    engine::Vector3 ToXYZ;
    engine::Ease EaseType = engine::Ease::Linear;
    engine::Tween::Repeat LoopType = engine::Tween::Repeat::Restart;
    int32_t LoopVector = -1;  // passes, -1 = endless; entrance steps find theirs by the kind of loop
    bool Over = false;        // an entrance step has ended
  };

  int32_t animKill = 0;  // above 0: what repeats comes to its end

 protected:
  void _playEnter();

 private:
  friend void Describe(engine::Class<UI_PanelAnimation>& type);

  enum class Kind { Move, Rotate, Scale };
  engine::Tween& _start(Kind eKind, const Step& kStep);
  void _enter(Kind eKind, Step& kStep);
  void LoopAnim();
  void _loop(Kind eKind, const Step& kStep);

  template <Step UI_PanelAnimation::* step, auto part>
  const auto& _get() const {
    return this->*step.*part;
  }
  template <Step UI_PanelAnimation::* step, auto part>
  void _set(const std::remove_cvref_t<decltype(std::declval<Step>().*part)>& value) {
    this->*step.*part = value;
  }
  template <Step UI_PanelAnimation::* step, auto part>
  static void _describe(engine::Class<UI_PanelAnimation>& type, const std::string& name);
  template <Step UI_PanelAnimation::* step>
  static void _describe(engine::Class<UI_PanelAnimation>& type, const std::string& name);

  Step enterMove{.LoopVector = 1}, enterRotate{.LoopVector = 1}, enterScale{.LoopVector = 1};
  Step loopMove, loopRotate, loopScale;
  int32_t m_iPlay = 0;  // how often it began; what belongs to an earlier time counts no more
};

class UI_Animation : public UI_PanelAnimation {
 public:
  // Ends every tween of the game first.
  void PlayAnimation();

  bool m_bPlayInStart = false;

 private:
  friend void Describe(engine::Class<UI_Animation>& type);
  void OnStarted() override;
};

// Plays when it starts.
class UIAnimEditorPanel : public UI_PanelAnimation {
  friend void Describe(engine::Class<UIAnimEditorPanel>& type);
  void OnStarted() override { _playEnter(); }
};
