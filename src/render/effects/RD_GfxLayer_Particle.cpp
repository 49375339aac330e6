#include "render/effects/RD_GfxLayer_Particle.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/effects/ParticleSystem.h"

using engine::ParticleSystem;

void RD_GfxLayer_Particle::Init() {
  RD_GfxLayerBase::Init();
  m_kParticleSystem = Get<ParticleSystem>();
  if (!m_kParticleSystem) return engine::Log::Error("找不到粒子系统");
  m_fInitParticleStartSize = m_kParticleSystem->sizeFactor;
  m_fInitParticleStartSpeed = m_kParticleSystem->speedFactor;
  m_fGfxPlayerInterval = 0;
  m_bIsPlaying = false;
}

void RD_GfxLayer_Particle::Active(QualityRunTimeType eQualityRunTimeType) {
  RD_GfxLayerBase::Active(eQualityRunTimeType);
  if (const auto* config =
          UT_PerformanceSettings::Instance()->m_kQualityRunTimeConfig.Find(eQualityRunTimeType))
    m_fGfxPlayerInterval = config->m_fAnimPlayInterval;
  if (!m_kParticleSystem) return;
  _restoreFactors();
  _startOnce();
}

bool RD_GfxLayer_Particle::Play(double fDeltaTime) {
  if (!m_bVisible) return false;
  if (!m_kParticleSystem || fDeltaTime - m_fLastPlayTime < m_fGfxPlayerInterval) return true;
  RD_GfxLayerBase::Play(fDeltaTime);
  _restoreFactors();
  return true;
}

void RD_GfxLayer_Particle::Deactive() {
  RD_GfxLayerBase::Deactive();
  if (!m_kParticleSystem) return;
  _restoreFactors();
  m_kParticleSystem->simulationSpeed = 1;
  m_kParticleSystem->Stop();
  m_kParticleSystem->Clear();
}

void RD_GfxLayer_Particle::SetActive(bool bActive) {
  RD_GfxLayerBase::SetActive(bActive);
  if (bActive && m_kParticleSystem && !m_kParticleSystem->IsPlaying()) _startOnce();
}

// These two don't wait for Init: buildings call the first one before they start their effects.
void RD_GfxLayer_Particle::SetPlayOnAwake(bool bEnable) {
  if (const auto system = Get<ParticleSystem>()) system->playsOnActivation = bEnable;
}

void RD_GfxLayer_Particle::ScaleEmitRate(float fFraction) {
  const auto system = Get<ParticleSystem>();
  if (!system) return;
  if (m_fOriEmitRate == RD_Helper::INVALID_PARTICLE_EMIT_RATE) m_fOriEmitRate = system->rate;
  system->rate = m_fOriEmitRate * fFraction;
}

void RD_GfxLayer_Particle::_restoreFactors() {
  m_kParticleSystem->sizeFactor = m_fInitParticleStartSize;
  m_kParticleSystem->speedFactor = m_fInitParticleStartSpeed;
}

void RD_GfxLayer_Particle::_startOnce() {
  if (!std::exchange(m_bIsPlaying, true)) m_kParticleSystem->Play();
}

void Describe(engine::Class<RD_GfxLayer_Particle>& type) {
  using T = RD_GfxLayer_Particle;
  type.Base<RD_GfxLayerBase>().Field<&T::m_fOriEmitRate>().Field<&T::m_kRootName>();
}
