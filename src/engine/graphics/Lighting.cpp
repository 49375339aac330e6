/*
 * Gathers what the shaders need to know about light and fog for one camera and uploads it as a
 * uniform block. Of fills the block from the atmosphere, the sun and the strongest point lights in
 * the frustum; Bind then sends it to OpenGL. Bind also notes whether there are point lights, which
 * ArePointLightsBound reports until the next Bind.
 */
#include "engine/graphics/Lighting.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <bit>
#include <utility>

#include "engine/graphics/Atmosphere.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Light.h"
#include "engine/scene/Transform.h"

namespace engine {
namespace {

bool arePointLightsBound = false;

Vector4 Scaled(const Color& color, float intensity = 1) {
  return {color.r * intensity, color.g * intensity, color.b * intensity, 0};
}

// Picks the point lights that matter most to what the camera sees.
void PlacePointLights(Lighting& lighting, const Camera& camera, const Frustum& frustum) {
  std::vector<std::pair<float, const Light*>> lights;
  for (const Light* light : Light::All()) {
    const Vector3 position = light->GetTransform().Position();
    const float range = light->Range();
    // A range of 0 must not get through, as its square is a divisor below.
    if (light->GetType() != Light::Type::Point || range <= 0 || !(light->Layers() & camera.Layers()))
      continue;
    if (!frustum.Sees({position, {range, range, range}})) continue;
    const float distance = Distance(position, camera.GetTransform().Position());
    // Intensity 2 and range 10 at distance 5 give 4. The lower limit avoids a division by zero
    // when the camera is at the light.
    lights.emplace_back(light->Intensity() * range / std::max(distance, 0.01f), light);
  }
  std::ranges::sort(lights, std::greater(), &std::pair<float, const Light*>::first);
  lights.resize(std::min(lights.size(), Lighting::maxPointLights));
  for (size_t i = 0; i < lights.size(); ++i) {
    const Light& light = *lights[i].second;
    const Vector3 position = light.GetTransform().Position();
    // The last number is 1 for the squared range: range 10 gives 0.01, and a squared distance
    // times it reaches 1 where the light ends.
    lighting.pointPosition[i] = {position.x, position.y, position.z, 1 / (light.Range() * light.Range())};
    lighting.pointColor[i] = Scaled(light.GetColor(), light.Intensity());
  }
  // The number of lights travels in a spare component. It is set after the loop, which writes 0
  // there.
  lighting.pointColor[0].w = lights.size();
}

}  // namespace

const Light* Lighting::SunOf(const Camera& camera) {
  const auto rank = [&](const Light* light) {
    return std::pair(std::popcount(light->Layers() & camera.Layers()), light->Intensity());
  };
  const Light* sun = nullptr;
  for (const Light* light : Light::All())
    if (light->GetType() == Light::Type::Directional && light->Layers() & camera.Layers() &&
        (!sun || rank(light) > rank(sun)))
      sun = light;
  return sun;
}

Lighting Lighting::Of(const Camera& camera, const Frustum& frustum) {
  const Atmosphere& air = Atmosphere::Current();
  const Matrix4 toView = camera.ToView();
  Lighting lighting;
  // The third row of the view matrix: its product with a world position gives the depth.
  lighting.view = {toView.At(2, 0), toView.At(2, 1), toView.At(2, 2), toView.At(2, 3)};
  lighting.ambientAbove = Scaled(air.ambientAbove);
  lighting.ambientBelow = Scaled(air.ambientBelow);
  if (air.hasFog) {
    const float length = std::max(air.fogEnd - air.fogStart, 0.01f);
    lighting.fogColor = Scaled(air.fogColor);
    // The first number plus depth times the second falls from 1 to 0 through the fog. Start 10 and
    // end 60 give 1.2 and -0.02, so 1 at depth 10 and 0 at 60.
    lighting.fogRange = {air.fogEnd / length, -1 / length, 0, 0};
  }
  if (const Light* sun = SunOf(camera)) {
    const Vector3 towards = -sun->GetTransform().Forward();
    lighting.sunDirection = {towards.x, towards.y, towards.z, 0};
    lighting.sunColor = Scaled(sun->GetColor(), sun->Intensity());
  }
  PlacePointLights(lighting, camera, frustum);
  return lighting;
}

void Lighting::Bind() const {
  static GraphicsMemory buffer(GraphicsMemory::Kind::Buffer);
  glBindBufferBase(GL_UNIFORM_BUFFER, 0, buffer.Name() ? buffer.Name() : buffer.Make());
  // The object goes up byte for byte, so the order and types of its members must match the block
  // in the shaders.
  glBufferData(GL_UNIFORM_BUFFER, sizeof *this, this, GL_STREAM_DRAW);
  arePointLightsBound = pointColor[0].w > 0;
}

bool Lighting::ArePointLightsBound() {
  return arePointLightsBound;
}

}  // namespace engine
