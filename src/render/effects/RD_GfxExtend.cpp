#include "render/effects/RD_GfxExtend.h"

#include "engine/core/Class.h"
#include "engine/effects/ParticleSystem.h"

void RD_GfxExtend::SetTexture(engine::Texture* kTexture) {
  const auto particles = kLayerParticle->Get<engine::ParticleSystem>();
  if (!particles->SharedMaterial())
    particles->SetSharedMaterial(
        engine::MakeAsset<engine::Material>(particles->IsAdditive() ? "Particle Add" : "Particle Blend"));
  particles->OwnMaterial()->SetMainTexture(kTexture);
}

void Describe(engine::Class<RD_GfxExtend>& type) {
  type.Base<engine::Component>().Field<&RD_GfxExtend::kLayerParticle>();
}

void Describe(engine::Class<RD_ParticleDynamicTest>& type) {
  type.Base<engine::Component>();
}
