/*
 * Keeps the list of enabled lights, from which Lighting picks the sun and the point lights, and
 * describes a light's fields to the class system.
 */
#include "engine/graphics/Light.h"

#include "engine/core/Class.h"

namespace engine {

// Holds the lights without owning them, in the order in which they were enabled.
static std::vector<Light*> enabled;

// This is the live list, so enabling or disabling a light while looping over it would upset the
// loop.
const std::vector<Light*>& Light::All() {
  return enabled;
}
void Light::OnEnabled() {
  enabled.push_back(this);
}
void Light::OnDisabled() {
  std::erase(enabled, this);
}

void Describe(Class<Light>& type) {
  using enum Light::Type;
  using enum Light::Shadows;
  using enum Light::Importance;
  type.Base<Component>()
      .Enum<Directional, Point>()
      .Enum<None, Hard, Soft>()
      .Enum<Auto, Important, Unimportant>()
      .Field<&Light::type_>("Type")
      .Field<&Light::color_>("Color")
      .Field<&Light::intensity_>("Intensity")
      .Field<&Light::range_>("Range")
      .Field<&Light::layers_>("Layers")
      .Field<&Light::shadows_>("Shadows")
      .Field<&Light::shadowStrength_>("ShadowStrength")
      .Field<&Light::shadowResolution_>("ShadowResolution")
      .Field<&Light::shadowBias_>("ShadowBias")
      .Field<&Light::shadowNormalBias_>("ShadowNormalBias")
      .Field<&Light::shadowNear_>("ShadowNear")
      .Field<&Light::bounce_>("Bounce")
      .Field<&Light::importance_>("Importance");
}

}  // namespace engine
