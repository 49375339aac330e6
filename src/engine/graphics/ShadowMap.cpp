#include "engine/graphics/ShadowMap.h"

#include <epoxy/gl.h>

#include "engine/graphics/Atmosphere.h"
#include "engine/graphics/Frustum.h"
#include "engine/graphics/MeshBatches.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

struct MapMemory {
  GraphicsMemory texture{GraphicsMemory::Kind::Texture};
  GraphicsMemory frame{GraphicsMemory::Kind::FrameBuffer};
  int resolution = 0;
};

void Bind(MapMemory& map, int resolution) {
  glActiveTexture(GL_TEXTURE0 + Shader::shadowMapUnit);
  if (map.frame.Name() && map.resolution == resolution) {
    glBindTexture(GL_TEXTURE_2D, map.texture.Name());
    glBindFramebuffer(GL_FRAMEBUFFER, map.frame.Name());
    return;
  }
  map.resolution = resolution;
  glBindTexture(GL_TEXTURE_2D, map.texture.Make());
  glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, resolution, resolution, 0, GL_DEPTH_COMPONENT,
               GL_UNSIGNED_INT, nullptr);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_BORDER);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_BORDER);
  const float lit[] = {1, 1, 1, 1};
  glTexParameterfv(GL_TEXTURE_2D, GL_TEXTURE_BORDER_COLOR, lit);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
  glBindFramebuffer(GL_FRAMEBUFFER, map.frame.Make());
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, map.texture.Name(), 0);
  glDrawBuffer(GL_NONE);
  glReadBuffer(GL_NONE);
}

// The box around what the camera sees up to a distance, in the light's own space.
Bounds SeenBox(const Camera& camera, const Matrix4& toLight, float distance) {
  const auto corner = [&](int index) {
    return toLight.Point(camera.ViewportToWorld(
        {float(index & 1), float(index >> 1 & 1), index & 4 ? distance : camera.Near()}));
  };
  Bounds box{corner(0), {}};
  for (int i = 1; i < 8; ++i) box.Include(corner(i));
  return box;
}

Bounds Common(const Bounds& a, const Bounds& b) {
  const Vector3 lowA = a.Low(), lowB = b.Low(), highA = a.High(), highB = b.High();
  return Bounds::Around({std::max(lowA.x, lowB.x), std::max(lowA.y, lowB.y), std::max(lowA.z, lowB.z)},
                        {std::min(highA.x, highB.x), std::min(highA.y, highB.y), std::min(highA.z, highB.z)});
}

// A length a little longer than the given one. It changes in coarse steps only, and a side starts at a whole
// number of points, so that shadows don't flicker while the camera moves.
float Steady(float length) {
  return std::exp2(std::ceil(std::log2(std::max(length, 0.01f)) * 4) / 4);
}

}  // namespace

ShadowMap ShadowMap::Draw(const Light& sun, const Camera& camera, const Bounds& seen, int resolution) {
  const Matrix4 toLight = Matrix4::Pose({}, sun.GetTransform().Rotation().Inverse(), Vector3::One());
  const float distance = std::min(camera.Far(), Atmosphere::Current().shadowDistance);
  const Bounds box = Common(Transformed(toLight, seen), SeenBox(camera, toLight, distance));
  const Vector3 low = box.Low(), high = box.High();

  ShadowMap map;
  const float width = Steady(high.x - low.x), height = Steady(high.y - low.y);
  const float stepX = width / (resolution - 1), stepY = height / (resolution - 1);
  const float left = std::floor(low.x / stepX) * stepX, bottom = std::floor(low.y / stepY) * stepY;
  map.step = std::max(stepX, stepY);
  const Matrix4 toClip = Matrix4::Flat(left, left + stepX * resolution, bottom, bottom + stepY * resolution,
                                       low.z - 1, high.z + 1) *
                         toLight;
  const float bias = sun.ShadowBias() / (high.z - low.z + 2);
  map.toMap = Matrix4{{0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f - bias, 1}} * toClip;

  // Casters between the sun and the box count, too: they are pressed onto its near side.
  const Frustum across(Matrix4::Flat(left, left + width, bottom, bottom + height, -1e6f, high.z + 1) *
                       toLight);
  static const Held<Shader> whole = Shader::Find("Shadow"), cutout = Shader::Find("Shadow Cutout");
  MeshBatches casters;
  for (const MeshRenderer* each : MeshRenderer::All()) {
    if (!each->CastsShadows() || !each->GetMesh() || !(camera.Layers() >> each->Owner()->Layer() & 1))
      continue;
    if (!across.Sees(each->WorldBounds())) continue;
    each->ForEachPart([&](const Material& material, int subMesh) {
      if (material.GetShader()->IsTransparent()) return;
      const bool isCutout = material.GetShader()->IsCutout();
      casters.Add({isCutout ? cutout : whole, isCutout ? &material : nullptr, each->GetMesh(), subMesh, false,
                   &each->GetTransform().ToWorld()});
    });
  }

  static MapMemory memory;
  Bind(memory, resolution);
  glActiveTexture(GL_TEXTURE0);  // what others bind leaves the map in its place
  glViewport(0, 0, resolution, resolution);
  glDisable(GL_SCISSOR_TEST);
  glEnable(GL_DEPTH_TEST);
  glDepthMask(true);
  glClear(GL_DEPTH_BUFFER_BIT);
  glEnable(GL_DEPTH_CLAMP);
  casters.Draw(toClip);
  glDisable(GL_DEPTH_CLAMP);
  return map;
}

}  // namespace engine
