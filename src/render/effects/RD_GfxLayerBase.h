#pragma once

#include <optional>

#include "app/device/UT_PerformanceSettings.h"
#include "engine/animation/Curve.h"
#include "engine/animation/Gradient.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/SceneObject.h"

// A node of an effect that is animated within a window of the effect's time. Its curves run over the phase,
// from 0 at the window's start to 1 at its end. By itself it moves, turns and scales its node.
class RD_GfxLayerBase : public engine::Component, public engine::VisibilityListener {
 public:
  using QualityRunTimeType = UT_PerformanceSettings::QualityRunTimeType;
  // One with fewer than two keys counts as absent, too.
  using OptionalCurve = std::optional<engine::Curve>;

  // Before each run. A window without length is logged, and the layer never plays.
  virtual void Init();
  virtual void Active(QualityRunTimeType eQualityRunTimeType);
  // Puts the node back as Init found it.
  virtual void Deactive();
  // Takes the effect's time since its start. False when nothing was updated, as outside the window.
  virtual bool Play(double fDeltaTime);
  virtual void SetActive(bool bActive) { Owner()->SetActive(bActive); }

  float Phase() const { return m_fPhase; }
  bool ISUIEffect() const { return m_bISUIEffect; }
  void SetISUIEffect(bool bUIEffect) { m_bISUIEffect = bUIEffect; }
  void SetIsAboveUI(bool bAboveUI) { m_bAboveUI = bAboveUI; }

  // The window, in seconds.
  float m_fStarTime = 0;
  float m_fEndTime = 1;
  bool m_bLoop = false;
  bool m_bIncludedInLowQuality = true;

 protected:
  static float ValueAt(const OptionalCurve& kCurve, float fPhase, float fAbsent);
  // Whether an update can be left out, as no camera sees the node. The last one can't.
  bool _isUnseen(double fTime) const { return !m_bVisible && (m_bLoop || fTime < m_fEndTime); }
  // White unless the layer uses its gradient.
  engine::Color _diffuseColor() const;

  int64_t m_iLoopedCount = 0;
  float m_fPhase = 0;
  double m_fLastPlayTime = 0;
  engine::Vector3 m_kInitPos;
  bool m_bUseDiffuseColorGradient = false;
  bool m_bVisible = true;  // false once the node's renderer has left every camera's view

 private:
  friend void Describe(engine::Class<RD_GfxLayerBase>& type);

  void OnBecameVisible() override { m_bVisible = true; }
  void OnBecameInvisible() override { m_bVisible = false; }

  bool _advancePhase(double fTime);
  void _applyTransformCurves();

  bool m_bForceFaceCamera = false;  // turns about the vertical axis only
  bool m_bUniformScale = true;      // all axes follow the curve of x
  bool m_bTranslateEnabled = false, m_bRotationEnabled = false, m_bScaleEnabled = false;
  OptionalCurve m_kTranslateAnimCurve_PosX, m_kTranslateAnimCurve_PosY, m_kTranslateAnimCurve_PosZ;
  OptionalCurve m_kRotAnimCurve_RotX, m_kRotAnimCurve_RotY, m_kRotAnimCurve_RotZ;
  OptionalCurve m_kScaleAnimCurve_ScaleX, m_kScaleAnimCurve_ScaleY, m_kScaleAnimCurve_ScaleZ;
  engine::Gradient m_kDiffuseColorGradient;

  // Templates carry these for their editor; they change nothing here.
  bool m_bTranslateEnabled_X = false, m_bTranslateEnabled_Y = false, m_bTranslateEnabled_Z = false;
  bool m_bRotationEnabled_X = false, m_bRotationEnabled_Y = false, m_bRotationEnabled_Z = false;
  bool m_bScaleEnabled_X = false, m_bScaleEnabled_Y = false, m_bScaleEnabled_Z = false;
  bool m_bIncludedInHighQuality = true;

  float m_fInvLifeTime = 0;  // 0 until Init has accepted the window
  engine::Quaternion m_kInitRot;
  engine::Vector3 m_kInitScale = engine::Vector3::One();
  bool m_bISUIEffect = false;
  bool m_bAboveUI = true;
};

// The components on a node and on those of its descendants that are switched on, parents first. What lies
// above the node doesn't count: an effect may be started below something that is hidden for now.
template <class T>
std::vector<engine::Ref<T>> EnabledPartsOf(const engine::SceneObject& kNode) {
  std::vector<engine::Ref<T>> parts = kNode.GetAll<T>();
  for (const engine::Transform* child : kNode.GetTransform().Children())
    if (child->Owner()->ActiveSelf())
      for (const engine::Ref<T>& part : EnabledPartsOf<T>(*child->Owner())) parts.push_back(part);
  return parts;
}
