/*
 * Drives two effects drawn as ribbons, a beam and a trail, over a common base that fades them. On
 * creation each hands its ribbon to _remember, which keeps the gradient as it was; enabling the
 * effect brings that gradient back at full opacity. _fadeOut then lowers the opacity from 1 to 0.
 */
#include "render/units/Rts_Effects.h"

#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

void Rts_EffectBase::_remember(engine::Ribbon& kRibbon) {
  m_kRibbon = &kRibbon;
  m_kGradient = kRibbon.GetGradient();
  if (m_kGradient.Alphas().empty()) m_kGradient.SetAlphas({{0, 1}});  // so that there is something to fade
}

void Rts_EffectBase::_restore() {
  m_bActive = false;
  _setOpacity(1);
}

void Rts_EffectBase::_fadeOut(float fSeconds) {
  m_bActive = true;
  // A negative time counts as 0. m_bActive stays set when the fade has ended, until _restore
  // clears it.
  engine::Tweens::Number(1, 0, std::max(fSeconds, 0.0f), engine::Bind<&Rts_EffectBase::_setOpacity>(this));
}

void Rts_EffectBase::_setOpacity(float fOpacity) {
  if (!m_kRibbon) return;
  // Starts from the remembered gradient, not from the ribbon's present one, so that steps don't
  // multiply up. An alpha of 0.8 becomes 0.4 at opacity 0.5, and then 0.2 at 0.25.
  engine::Gradient faded = m_kGradient;
  auto keys = faded.Alphas();
  for (auto& key : keys) key.alpha *= fOpacity;
  faded.SetAlphas(std::move(keys));
  m_kRibbon->SetGradient(std::move(faded));
}

// ---------------------------------------------------------------- the beam

void Rts_Laser::OnCreated() {
  m_kLine = Get<engine::LineRenderer>();
  if (!m_kLine) return;
  _remember(*m_kLine);
  // Read once, before OnStep changes the widths, because the curve's values are factors of these.
  m_kOrgWidth = {m_kLine->StartWidth(), m_kLine->EndWidth()};
  m_fParticleRemainTime = m_fDuration;
}

void Rts_Laser::OnEnabled() {
  m_kTime = 0;
  _restore();
}

void Rts_Laser::OnStep() {
  if (!m_kLine) return;
  m_kTime += engine::Clock::Delta();
  if (!m_kAnimCurve.Keys().empty()) {
    const float width =
        m_kAnimCurve.At(m_kAnimCurve.Length() * (m_fDuration > 0 ? m_kTime / m_fDuration : 1));
    m_kLine->SetStartWidth(width * m_kOrgWidth.x);
    m_kLine->SetEndWidth(width * m_kOrgWidth.y);
  }
  // The start follows the object at each step; the other end stays where it was last set.
  m_kLine->SetPoint(0, GetTransform().Position());
}

// Puts both ends on the object, so the beam has no length until point 1 is set elsewhere.
void Rts_Laser::SetStartPos() {
  if (!m_kLine) return;
  m_kLine->SetPoint(0, GetTransform().Position());
  m_kLine->SetPoint(1, GetTransform().Position());
}

// ---------------------------------------------------------------- the trail

void Rts_Trail::OnCreated() {
  m_kTrail = Get<engine::TrailRenderer>();
  if (!m_kTrail) return;
  _remember(*m_kTrail);
  // The set remaining time acts as a minimum: a duration of 3 and a start at 1 give 2, even if 0.5
  // was set.
  m_fParticleRemainTime = std::max({m_fDuration - m_fStartTime, m_fParticleRemainTime, 0.0f});
}

void Rts_Trail::OnEnabled() {
  // Drops the points of the last use, or a streak would run from the old place to the new one.
  if (m_kTrail) m_kTrail->Clear();
  _restore();
}

void Describe(engine::Class<Rts_EffectBase>& type) {
  using T = Rts_EffectBase;
  type.Base<engine::Behaviour>()
      .Field<&T::m_fStartTime>()
      .Field<&T::m_fDuration>()
      .Field<&T::m_fParticleRemainTime>()
      .Field<&T::m_kMat>();
}

void Describe(engine::Class<Rts_Laser>& type) {
  using T = Rts_Laser;
  type.Base<Rts_EffectBase>().Field<&T::m_kAnimCurve>().Method<&T::SetStartPos>().Method<&T::Active>();
}

void Describe(engine::Class<Rts_Trail>& type) {
  type.Base<Rts_EffectBase>().Method<&Rts_Trail::Active>();
}
