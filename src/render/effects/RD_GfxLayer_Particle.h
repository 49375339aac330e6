#pragma once

#include "render/RD_Helper.h"
#include "render/effects/RD_GfxLayerBase.h"

namespace engine {
class ParticleSystem;
}

// A layer that starts and stops the particle system on its node. The particles run on the engine's clock: the
// window and the effect's speed count for the node's curves only.
class RD_GfxLayer_Particle : public RD_GfxLayerBase {
 public:
  void Init() override;
  // Starts the system once after each Init.
  void Active(QualityRunTimeType eQualityRunTimeType) override;
  void Deactive() override;
  bool Play(double fDeltaTime) override;
  void SetActive(bool bActive) override;

  // Whether the system starts by itself when its node becomes active.
  void SetPlayOnAwake(bool bEnable);
  // Emits that fraction of the authored rate.
  void ScaleEmitRate(float fFraction);
  // Changes nothing; RD_GfxExtend sets the texture.
  void SetTexure(engine::Texture* /*kTexture*/) {}

 private:
  friend void Describe(engine::Class<RD_GfxLayer_Particle>& type);

  void _restoreFactors();
  void _startOnce();

  engine::Ref<engine::ParticleSystem> m_kParticleSystem;
  float m_fInitParticleStartSize = 1, m_fInitParticleStartSpeed = 1;
  float m_fOriEmitRate = RD_Helper::INVALID_PARTICLE_EMIT_RATE;
  float m_fGfxPlayerInterval = 0;  // the least time between two updates of the curves
  bool m_bIsPlaying = false;
  std::string m_kRootName;  // templates carry it for their editor
};
