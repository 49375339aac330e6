/*
 * Turns the globe in each step by a tilt and a spin. While the pointer is down both follow the
 * axes that the widget has set; afterwards the tilt goes back to rest first and the spin then
 * settles at its usual speed.
 */
#include "world/globe/LC_Earth_Controller.h"

#include "app/GameMain.h"
#include "engine/core/Class.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"

engine::Ref<LC_Earth_Controller> LC_Earth_Controller::Find() {
  const engine::Transform* node = GameMain::Instance()->m_kUI3DRenderNode;
  return node && node->ChildCount() > 0 ? node->ChildAt(0)->Get<LC_Earth_Controller>() : nullptr;
}

void LC_Earth_Controller::EarthReset(int32_t sid) {
  m_kSid = sid;
  OnAlloc();
}

// The tilt offset is counted from these angles, so it has to be cleared together with them.
void LC_Earth_Controller::_reset(const engine::Vector3& angles) {
  m_kSpeed_X = m_kRotateSpeed;
  m_kOffset_Y = 0;
  GetTransform().SetAngles(angles);
}

void LC_Earth_Controller::OnStep() {
  const float tilt = RigidY();  // first: there is no spin while the tilt returns
  GetTransform().Turn({tilt, RigidX(), 0}, false);
  // The widget reports only the press, so the release is read from the button itself.
  if (!engine::Input::Current().IsButtonHeld(0)) m_bPointDown = false;
}

float LC_Earth_Controller::RigidY() {
  float step = m_kDragSpeed * m_kAxisY;
  if (!m_bPointDown) {
    // Whole turns are dropped: 725 becomes 5, and the way back is short.
    m_kOffset_Y = std::fmod(m_kOffset_Y, 360.0f);
    // Exactly 0, since RigidX tests for it. Without this, an offset of 0.5 with steps of 1 would
    // swing between 0.5 and -0.5 for ever.
    if (std::abs(m_kOffset_Y) <= m_kYrecoverSpeed) return m_kOffset_Y = 0;
    step = m_kOffset_Y > 0 ? -m_kYrecoverSpeed : m_kYrecoverSpeed;
  }
  m_kOffset_Y += step;
  return step;
}

float LC_Earth_Controller::RigidX() {
  // The loss is per second, while the spin itself is per frame.
  const float slowing = m_kXrecoverSpeed * engine::Clock::Delta();
  if (m_bPointDown)
    m_kSpeed_X = m_kDragSpeed * m_kAxisX;
  else if (m_kOffset_Y != 0)
    m_kSpeed_X = 0;
  else if (m_kSpeed_X >= m_kRotateSpeed)
    m_kSpeed_X -= slowing;
  else if (m_kSpeed_X <= -m_kRotateSpeed)
    m_kSpeed_X += slowing;
  else
    m_kSpeed_X = m_kRotateSpeed;
  return -m_kSpeed_X;
}

void Describe(engine::Class<LC_Earth_Controller>& type) {
  using T = LC_Earth_Controller;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .Field<&T::m_kCamera>()
      .Field<&T::m_kRotateSpeed>()
      .Field<&T::m_kDragSpeed>()
      .Field<&T::m_kXrecoverSpeed>()
      .Field<&T::m_kYrecoverSpeed>()
      .Field<&T::m_kEarthDefaultRotation>()
      .Field<&T::m_kSid>("pro_Sid")
      .Field<&T::m_bOnDrag>("pro_bOnDrag")
      .Field<&T::m_bPointDown>("pro_bPointDown")
      .Field<&T::m_kAxisX>("pro_AxisX")
      .Field<&T::m_kAxisY>("pro_AxisY")
      .Method<&T::OnAlloc>()
      .Method<&T::EarthReset>()
      .Method<&T::OnDealloc>();
}
