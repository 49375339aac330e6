#pragma once

#include "engine/core/Math.h"
#include "engine/scene/Behaviour.h"

namespace engine {
class Camera;
}

// The globe on which the player picks a server. It spins by itself, follows drags, and tilts back to rest.
// Speeds are in degrees a frame.
class LC_Earth_Controller : public engine::Behaviour {
 public:
  // The one that is shown in a screen, or none.
  static engine::Ref<LC_Earth_Controller> Find();

  void OnAlloc() { _reset(m_kEarthDefaultRotation); }
  void OnDealloc() { _reset({}); }
  void EarthReset(int32_t sid);

  engine::Ref<engine::Camera> m_kCamera;  // for scripts
  float m_kRotateSpeed = 1;
  float m_kDragSpeed = 3;      // for a drag across the whole screen
  float m_kXrecoverSpeed = 1;  // what a faster spin loses in a second
  float m_kYrecoverSpeed = 1;  // of the tilt's return
  int32_t m_kSid = 0;          // the server that it stands for

  // ---- Set by the widget that shows it

  bool m_bOnDrag = false, m_bPointDown = false;
  float m_kAxisX = 0, m_kAxisY = 0;  // the last movement, as a fraction of the screen

 private:
  friend void Describe(engine::Class<LC_Earth_Controller>& type);

  void OnEnabled() override { OnAlloc(); }
  void OnStep() override;

  void _reset(const engine::Vector3& angles);
  float RigidY();  // this frame's tilt
  float RigidX();  // and spin

  engine::Vector3 m_kEarthDefaultRotation{-16.3f, 0, 37.37f};
  float m_kSpeed_X = 0;
  float m_kOffset_Y = 0;  // the tilt away from rest
};
