#include "ui/widgets/UI_PressEffect.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/Transform.h"

void UI_PressEffect::Press(float fFactor) {
  if (m_fGrown == 0) m_kOwnScale = m_kShownScale = GetTransform().LocalScale();
  m_fFactor = fFactor;
  m_bPressed = true;
  SetEnabled(true);
}

void UI_PressEffect::OnLateStep() {
  constexpr float growSeconds = 0.2f, shrinkSeconds = 0.1f;
  engine::Transform& place = GetTransform();
  if (place.LocalScale() != m_kShownScale) m_kOwnScale = place.LocalScale();
  const float seconds = engine::Clock::UnscaledDelta();
  m_fGrown = engine::Clamp01(m_fGrown + (m_bPressed ? seconds / growSeconds : -seconds / shrinkSeconds));
  m_kShownScale = m_kOwnScale * engine::Lerp(1, m_fFactor, m_fGrown);
  place.SetLocalScale(m_kShownScale);
  if (!m_bPressed && m_fGrown == 0) SetEnabled(false);
}

// Also when the button is hidden, or goes back to its pool.
void UI_PressEffect::OnDisabled() {
  if (GetTransform().LocalScale() == m_kShownScale) GetTransform().SetLocalScale(m_kOwnScale);
  m_bPressed = false;
  m_fGrown = 0;
}

void Describe(engine::Class<UI_PressEffect>& type) {
  type.Base<engine::Behaviour>();
}
