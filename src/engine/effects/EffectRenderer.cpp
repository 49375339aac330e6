/*
 * Gives effects a material when they have none, and a call in each frame while they advance.
 * SetAdvancing ties OnFrame to the Draw phase, and OnFrame passes the frame's time on to Advance.
 */
#include "engine/effects/EffectRenderer.h"

#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/App.h"

namespace engine {

const Material& EffectRenderer::MaterialOrDefault() const {
  if (const Material* material = SharedMaterial()) return *material;
  // Both defaults are made on first need and then shared by all effect renderers.
  static const Held<Material> additive = MakeAsset<Material>("Particle Add");
  static const Held<Material> blended = MakeAsset<Material>("Particle Blend");
  return isAdditive_ ? *additive : *blended;
}

void EffectRenderer::SetAdvancing(bool advancing) {
  if (!App::IsRunning()) return;
  Event<>& drawing = App::Current().At(App::Phase::Draw);
  // Placed first so that the effect has moved on before the handlers already in this phase draw
  // it.
  if (advancing)
    drawing.AddFirst(Bind<&EffectRenderer::OnFrame>(this));
  else
    drawing.Remove(Bind<&EffectRenderer::OnFrame>(this));
}

void EffectRenderer::OnFrame() {
  Advance(Clock::Delta());
}

void Describe(Class<EffectRenderer>& type) {
  type.Base<Renderer>().Field<&EffectRenderer::isAdditive_>("IsAdditive");
}

}  // namespace engine
