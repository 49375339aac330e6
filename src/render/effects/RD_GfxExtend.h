#pragma once

#include "render/effects/RD_GfxLayer_Particle.h"

// Lets the user of an effect choose the picture of its particles.
class RD_GfxExtend : public engine::Component {
 public:
  // Other users of the same material keep theirs.
  void SetTexture(engine::Texture* kTexture);

  engine::Ref<RD_GfxLayer_Particle> kLayerParticle;
};
void Describe(engine::Class<RD_GfxExtend>& type);

// Does nothing; some templates carry it.
class RD_ParticleDynamicTest : public engine::Component {};
void Describe(engine::Class<RD_ParticleDynamicTest>& type);
