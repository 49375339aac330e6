#include "render/effects/RD_GfxLayerBase.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"

using engine::Quaternion;
using engine::Vector3;

static bool IsPresent(const RD_GfxLayerBase::OptionalCurve& curve) {
  return curve && curve->Keys().size() >= 2;
}

float RD_GfxLayerBase::ValueAt(const OptionalCurve& kCurve, float fPhase, float fAbsent) {
  return IsPresent(kCurve) ? kCurve->At(fPhase) : fAbsent;
}

engine::Color RD_GfxLayerBase::_diffuseColor() const {
  return m_bUseDiffuseColorGradient ? m_kDiffuseColorGradient.At(m_fPhase) : engine::Color::White();
}

void RD_GfxLayerBase::Init() {
  m_bVisible = true;  // nobody saw it while it waited in its pool
  const float lifeTime = m_fEndTime - m_fStarTime;
  if (lifeTime < 1e-4f) return engine::Log::Error("特效层时间配置错误" + Owner()->Name());
  m_fLastPlayTime = 0;
  m_fInvLifeTime = 1 / lifeTime;
  const engine::Transform& node = GetTransform();
  m_kInitPos = node.LocalPosition();
  m_kInitRot = node.LocalRotation();
  m_kInitScale = node.LocalScale();
}

void RD_GfxLayerBase::Active(QualityRunTimeType) {
  m_iLoopedCount = 0;
  m_fPhase = 0;
}

void RD_GfxLayerBase::Deactive() {
  if (m_fInvLifeTime == 0) return;
  engine::Transform& node = GetTransform();
  node.SetLocalPosition(m_kInitPos);
  node.SetLocalRotation(m_kInitRot);
  node.SetLocalScale(m_kInitScale);
}

bool RD_GfxLayerBase::Play(double fDeltaTime) {
  m_fLastPlayTime = fDeltaTime;
  if (!_advancePhase(fDeltaTime)) return false;
  _applyTransformCurves();
  return true;
}

// After a long gap a loop leaves out the repetitions that it has missed. Other layers keep their last look.
// Only one that is out of view gets its last moment: it has rested until then, and what fades would stay.
bool RD_GfxLayerBase::_advancePhase(double fTime) {
  constexpr float lastMoment = 0.999f;  // at 1 an animated texture is at its first frame again
  const auto phase = static_cast<float>((fTime - m_fStarTime) * m_fInvLifeTime - m_iLoopedCount);
  const float most = !m_bLoop && !m_bVisible && m_fPhase < lastMoment ? lastMoment : 1;
  m_fPhase = phase > 0 ? std::min(phase, most) : 0;
  if (m_fPhase < 1) return m_fPhase > 0;
  if (!m_bLoop) return false;
  m_iLoopedCount += static_cast<int64_t>(phase);
  m_fPhase = 0;
  return true;
}

void RD_GfxLayerBase::_applyTransformCurves() {
  const auto at = [&](const OptionalCurve& x, const OptionalCurve& y, const OptionalCurve& z, float absent) {
    return Vector3(ValueAt(x, m_fPhase, absent), ValueAt(y, m_fPhase, absent), ValueAt(z, m_fPhase, absent));
  };
  engine::Transform& node = GetTransform();

  if (const auto camera = m_bForceFaceCamera ? engine::Camera::Main() : nullptr) {
    const Vector3 way = camera->GetTransform().Position() - node.Position();
    node.SetForward(Vector3(way.x, 0, way.z).Normalized());
  }
  if (m_bTranslateEnabled)
    node.SetLocalPosition(m_kInitPos + at(m_kTranslateAnimCurve_PosX, m_kTranslateAnimCurve_PosY,
                                          m_kTranslateAnimCurve_PosZ, 0));
  if (m_bRotationEnabled) {
    const Vector3 angles = at(m_kRotAnimCurve_RotX, m_kRotAnimCurve_RotY, m_kRotAnimCurve_RotZ, 0);
    node.SetLocalRotation(m_bForceFaceCamera ? node.LocalRotation() * Quaternion::Euler({0, angles.y, 0})
                                             : Quaternion::Euler(angles) * m_kInitRot);
  }
  if (m_bScaleEnabled && !m_bUniformScale)
    node.SetLocalScale(m_kInitScale *
                       at(m_kScaleAnimCurve_ScaleX, m_kScaleAnimCurve_ScaleY, m_kScaleAnimCurve_ScaleZ, 1));
  else if (m_bScaleEnabled && IsPresent(m_kScaleAnimCurve_ScaleX))
    node.SetLocalScale(m_kInitScale * m_kScaleAnimCurve_ScaleX->At(m_fPhase));
}

void Describe(engine::Class<RD_GfxLayerBase>& type) {
  using T = RD_GfxLayerBase;
  type.Base<engine::Component>()
      .Field<&T::m_fStarTime>()
      .Field<&T::m_fEndTime>()
      .Field<&T::m_bLoop>()
      .Field<&T::m_bIncludedInLowQuality>()
      .Field<&T::m_bIncludedInHighQuality>()
      .Field<&T::m_bForceFaceCamera>()
      .Field<&T::m_bUniformScale>()
      .Field<&T::m_bTranslateEnabled>()
      .Field<&T::m_bTranslateEnabled_X>()
      .Field<&T::m_bTranslateEnabled_Y>()
      .Field<&T::m_bTranslateEnabled_Z>()
      .Field<&T::m_bRotationEnabled>()
      .Field<&T::m_bRotationEnabled_X>()
      .Field<&T::m_bRotationEnabled_Y>()
      .Field<&T::m_bRotationEnabled_Z>()
      .Field<&T::m_bScaleEnabled>()
      .Field<&T::m_bScaleEnabled_X>()
      .Field<&T::m_bScaleEnabled_Y>()
      .Field<&T::m_bScaleEnabled_Z>()
      .Field<&T::m_kTranslateAnimCurve_PosX>()
      .Field<&T::m_kTranslateAnimCurve_PosY>()
      .Field<&T::m_kTranslateAnimCurve_PosZ>()
      .Field<&T::m_kRotAnimCurve_RotX>()
      .Field<&T::m_kRotAnimCurve_RotY>()
      .Field<&T::m_kRotAnimCurve_RotZ>()
      .Field<&T::m_kScaleAnimCurve_ScaleX>()
      .Field<&T::m_kScaleAnimCurve_ScaleY>()
      .Field<&T::m_kScaleAnimCurve_ScaleZ>()
      .Field<&T::m_bUseDiffuseColorGradient>()
      .Field<&T::m_kDiffuseColorGradient>();
}
