#pragma once

#include <vector>

#include "app/device/UT_PerformanceSettings.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace engine {
class ClipPlayer;
}
class RD_GfxLayerBase;

// The root of a visual effect, whose layers lie on the nodes below it. It has no clock and no end of its own:
// RD_GfxManager plays and releases it. Each use is Init, Active, Play again and again, and Deactive.
class RD_Gfx : public engine::Component {
 public:
  enum class GfxState { GS_INACTIVE = 0, GS_ACTIVE = 1 };
  enum class AttachedGFXMode { AGM_TRANSLATE = 0, AGM_TRANSLATE_ROTATE = 1, AGM_MAX_COUNT = 2 };
  enum class LocationType { DEFAULT = 0, WITH_PLAYER = 1, WITH_PLAYER_LOIN = 2 };

  // Times are process times.
  void Init();
  void Active(double fCurrentTime, int32_t iLevel);
  void Play(double fCurrentTime, float fPlaySpeed);
  void Deactive();

  GfxState State() const { return m_eGfxState; }
  bool IsGfxPlaying() const { return m_eGfxState == GfxState::GS_ACTIVE; }
  // The length of the longest window among its layers, wherever that begins.
  float GetLastTime() const;
  // Those that were switched on when they were first asked for.
  const std::vector<engine::Ref<RD_GfxLayerBase>>& AllGfxLayers();

  bool ISUIEffect() const { return m_bISUIEffect; }
  void SetISUIEffect(bool bUIEffect) { m_bISUIEffect = bUIEffect; }
  void SetIsAboveUI(bool bAboveUI) { m_bAboveUI = bAboveUI; }

  // For an effect that belongs to no pool: the manager plays it until it is unregistered.
  void RegisterSelf();
  void UnReisterSelf();

  // Moves the ends of beams and links to places in the world. Surplus dummies share the last one.
  void SetLinkDummyTransformData(const std::vector<engine::Vector3>& kLinkPositionList);
  void SetLinkDummyTransformData(const std::string& kDummyNodeName, const engine::Vector3& kPosition);

  // One frame of a flight; each gives the new local position. The curve turns about the middle between the
  // start location and the target, the spiral about that between the effect and the target.
  void SetStartLocation(const engine::Vector3& kLocation) { m_kEnergyStartPosition = kLocation; }
  engine::Vector3 StraightMoveToTarget(const engine::Vector3& kTargetLocation, float fSpeed);
  engine::Vector3 CurvedMoveToTarget(const engine::Vector3& kTargetLocation, float fAngel);
  engine::Vector3 SpiralMoveToTarget(const engine::Vector3& kTargetLocation, float fAngel);

  // Takes a fraction of the authored rate. Layers without particles are left alone.
  static void TryChangeParticleEmitRate(RD_GfxLayerBase* kGFXMesh, float fParticleEmitPercentage);
  // Scripts call it; the quality is that of UT_PerformanceSettings.
  void SetQuality(bool /*bUseHighQuality*/, float /*fParticleEmitPercentage*/) {}

  float m_fTotalLiftTime = 4;  // in seconds, for those who schedule its release
  UT_PerformanceSettings::QualityRunTimeType m_eQualityRunTimeType{};
  std::vector<engine::Ref<engine::Transform>> m_kLinkDummys;
  engine::Ref<engine::SceneObject> m_kTempParent;  // made for it, and destroyed when it returns to its pool
  int32_t m_iGfxHandler = -1;                      // its id in RD_GfxManager

  // For scripts.
  bool m_bAutoPlay = false;
  AttachedGFXMode m_eAttachedGfxMode = AttachedGFXMode::AGM_TRANSLATE_ROTATE;
  LocationType m_eLocationType = LocationType::DEFAULT;

 private:
  friend void Describe(engine::Class<RD_Gfx>& type);

  engine::Vector3 _turnBetween(const engine::Vector3& kFrom, const engine::Vector3& kTo, float fDegrees);

  GfxState m_eGfxState = GfxState::GS_INACTIVE;
  double m_fLastUpdateTime = 0;
  double m_fUpdateDeltaTime = 0;  // the effect's own time since Active, at its speed
  engine::Vector3 m_kEnergyStartPosition;
  bool m_bISUIEffect = false;
  bool m_bAboveUI = true;
  bool m_bLayersFound = false;
  std::vector<engine::Ref<RD_GfxLayerBase>> m_kAllGfxLayers;
  std::vector<engine::Ref<engine::ClipPlayer>> m_kAnimationArray;
};
