#pragma once

#include "engine/animation/Curve.h"
#include "engine/effects/Ribbons.h"
#include "engine/scene/Behaviour.h"

// A band of a battle effect that fades out once it is told "Active". From the pool it comes unfaded.
class Rts_EffectBase : public engine::Behaviour {
 public:
  float m_fStartTime = 0.5f;
  float m_fDuration = 0.5f;
  float m_fParticleRemainTime = 0;
  bool m_bActive = false;
  engine::Held<engine::Material> m_kMat;

 protected:
  void _remember(engine::Ribbon& kRibbon);
  void _restore();
  void _fadeOut(float fSeconds);

 private:
  void _setOpacity(float fOpacity);

  engine::Ref<engine::Ribbon> m_kRibbon;
  engine::Gradient m_kGradient;  // as it was authored
};
void Describe(engine::Class<Rts_EffectBase>& type);

// A beam that begins at its object and whose width follows a curve.
class Rts_Laser : public Rts_EffectBase {
 public:
  void SetStartPos();  // both ends
  void Active() { _fadeOut(m_fDuration - m_fStartTime); }

  engine::Curve m_kAnimCurve{std::vector<engine::Curve::Key>()};  // its last key is reached at the duration

 private:
  void OnCreated() override;
  void OnEnabled() override;
  void OnStep() override;

  engine::Ref<engine::LineRenderer> m_kLine;
  float m_kTime = 0;
  engine::Vector2 m_kOrgWidth;  // at the start and at the end
};
void Describe(engine::Class<Rts_Laser>& type);

class Rts_Trail : public Rts_EffectBase {
 public:
  void Active() { _fadeOut(m_fDuration); }

 private:
  void OnCreated() override;
  void OnEnabled() override;

  engine::Ref<engine::TrailRenderer> m_kTrail;
};
void Describe(engine::Class<Rts_Trail>& type);
