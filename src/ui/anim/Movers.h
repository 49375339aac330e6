#pragma once

#include "engine/timeline/Sequence.h"
#include "engine/ui/Images.h"
#include "engine/ui/widgets/Toggle.h"

// Small things that move by themselves.

// Slides a part of a screen to a place, and begins again.
class UI_PosMoveAnim : public engine::UiPart {
 public:
  engine::Vector2 PosTo;
  float AnimSpeed = 0.1f;  // times a second

 private:
  friend void Describe(engine::Class<UI_PosMoveAnim>& type);
  void OnStarted() override { PosStart = GetRect().AnchoredPosition(); }
  void OnStep() override;

  engine::Vector2 PosStart;
  double t = 0;
};

// Turns its object about an axis of the world.
class Rotate : public engine::Behaviour {
 public:
  enum class ROTATE { FORWARD = 0, UP = 1 };
  ROTATE m_eRotateType = ROTATE::UP;
  float m_rotateSpeed = 90;  // degrees a second

 private:
  friend void Describe(engine::Class<Rotate>& type);
  void OnStep() override;
};

// Shows something while a switch is off, and plays a sequence whenever it is used.
class PlayAllTween : public engine::Component {
 public:
  void PlayTween();

  engine::Ref<engine::Sequence> tween;
  engine::Ref<engine::SceneObject> target;
  engine::Ref<engine::Toggle> toggle;

 private:
  friend void Describe(engine::Class<PlayAllTween>& type);
};

// Spins a picture for a second after each click.
class UI_ButtonRotate : public engine::UiPart, public engine::PointerClickHandler {
 public:
  void OnPointerClick(engine::PointerEvent& event) override;

  engine::Ref<engine::Image> m_kTragetImage;

 private:
  friend void Describe(engine::Class<UI_ButtonRotate>& type);
  void OnStep() override;

  double m_fStartTime = 0;  // of the last click; 0: it rests
};
