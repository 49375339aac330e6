#include "engine/graphics/ShadowMap.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/graphics/Atmosphere.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawItems.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/Lighting.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/Transform.h"

namespace engine {
namespace {

// The box around what the camera sees up to a distance, in the light's space.
Bounds SeenBox(const Camera& camera, const Matrix4& toLight, float distance) {
  const auto corner = [&](int index) {
    return toLight.Point(camera.ViewportToWorld(
        {float(index & 1), float(index >> 1 & 1), index & 4 ? distance : camera.Near()}));
  };
  Bounds box{corner(0), {}};
  for (int i = 1; i < 8; ++i) box.Include(corner(i));
  return box;
}

Bounds Intersection(const Bounds& a, const Bounds& b) {
  const Vector3 lowA = a.Low(), lowB = b.Low(), highA = a.High(), highB = b.High();
  return Bounds::Around({std::max(lowA.x, lowB.x), std::max(lowA.y, lowB.y), std::max(lowA.z, lowB.z)},
                        {std::min(highA.x, highB.x), std::min(highA.y, highB.y), std::min(highA.z, highB.z)});
}

// Whether a box contains another one without wasting too many pixels around it.
bool FitsAround(const Bounds& outer, const Bounds& inner) {
  const Vector3 room = outer.extents - inner.extents, off = outer.center - inner.center;
  return std::abs(off.x) <= room.x && std::abs(off.y) <= room.y && std::abs(off.z) <= room.z &&
         room.x < inner.extents.x * 0.6f && room.y < inner.extents.y * 0.6f;
}

template <class T>
void Mix(size_t& hash, const T& plain) {
  const std::string_view bytes(reinterpret_cast<const char*>(&plain), sizeof plain);
  hash = hash * 1'000'003 + std::hash<std::string_view>()(bytes);
}

size_t Hash(const Matrix4& toClip, std::span<const DrawItem> casters) {
  size_t hash = 1;
  Mix(hash, toClip);
  for (const DrawItem& caster : casters) {
    const Material* material = caster.material;
    Mix(hash, *caster.toWorld);
    Mix(hash,
        std::array<int64_t, 5>{caster.mesh->InstanceId(), caster.mesh->Version(), caster.subMesh,
                               material ? material->InstanceId() : 0, material ? material->Version() : 0});
  }
  return hash;
}

}  // namespace

// The box gets a margin, so that it lasts while the camera moves a little. Its size changes in coarse steps
// and its place in whole pixels, or the shadows' edges would flicker with each new box.
void ShadowMap::Fit(const Bounds& needed, int resolution) {
  if (FitsAround(box_, needed)) return;
  const auto rounded = [](float extent) {
    return std::exp2(std::ceil(std::log2(std::max(extent, 0.01f) * 1.08f) * 4) / 4);
  };
  const auto snapped = [&](float center, float extent) {
    const float pixel = 2 * extent / resolution;
    return std::round(center / pixel) * pixel;
  };
  box_.extents = {rounded(needed.extents.x), rounded(needed.extents.y), rounded(needed.extents.z) + 1};
  box_.center = {snapped(needed.center.x, box_.extents.x), snapped(needed.center.y, box_.extents.y),
                 needed.center.z};
}

void ShadowMap::Bind(int resolution) {
  glActiveTexture(GL_TEXTURE0 + Shader::shadowMapUnit);
  const bool isNew = !frame_.Name() || resolution_ != resolution;
  glBindTexture(GL_TEXTURE_2D, isNew ? texture_.Make() : texture_.Name());
  if (isNew) {
    resolution_ = resolution;
    contents_ = 0;
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT16, resolution, resolution, 0, GL_DEPTH_COMPONENT,
                 GL_UNSIGNED_SHORT, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_BORDER);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_BORDER);
    const float lit[] = {1, 1, 1, 1};
    glTexParameterfv(GL_TEXTURE_2D, GL_TEXTURE_BORDER_COLOR, lit);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    glBindFramebuffer(GL_FRAMEBUFFER, frame_.Make());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture_.Name(), 0);
    glDrawBuffer(GL_NONE);
    glReadBuffer(GL_NONE);
  }
  glActiveTexture(GL_TEXTURE0);  // so that what others bind leaves the map in its place
}

void ShadowMap::Draw(std::span<const DrawItem> casters, const Matrix4& toClip) {
  ++redraws_;
  glBindFramebuffer(GL_FRAMEBUFFER, frame_.Name());
  glViewport(0, 0, resolution_, resolution_);
  glDisable(GL_SCISSOR_TEST);
  glDepthMask(true);
  glClear(GL_DEPTH_BUFFER_BIT);
  // Casters between the sun and the box are pressed onto its near side. The offset grows with a surface's
  // slope, so that soft shadows, which look at neighbouring pixels, don't fall on their own caster.
  glEnable(GL_DEPTH_CLAMP);
  glEnable(GL_POLYGON_OFFSET_FILL);
  glPolygonOffset(1.5f, 2);
  std::vector<const DrawItem*> items(casters.size());
  std::ranges::transform(casters, items.begin(), [](const DrawItem& item) { return &item; });
  SortForBatching(items);
  DrawItems(items, toClip);
  glDisable(GL_POLYGON_OFFSET_FILL);
  glDisable(GL_DEPTH_CLAMP);
}

void ShadowMap::Update(const Light& sun, const Camera& camera, const Bounds& seen, int resolution,
                       Lighting& lighting) {
  const Matrix4 toLight = Matrix4::Pose({}, sun.GetTransform().Rotation().Inverse(), Vector3::One());
  const float distance = std::min(camera.Far(), Atmosphere::Current().shadowDistance);
  Fit(Intersection(Transformed(toLight, seen), SeenBox(camera, toLight, distance)), resolution);
  const Vector3 low = box_.Low(), high = box_.High(), size = box_.Size();
  const auto boxFrom = [&](float near) {
    return Matrix4::Orthographic(low.x, high.x, low.y, high.y, near, high.z) * toLight;
  };
  const Matrix4 toClip = boxFrom(low.z);

  Bind(resolution);
  const std::vector<DrawItem> casters = CollectCasters(camera, Frustum(boxFrom(low.z - 1e4f)));
  const size_t contents = Hash(toClip, casters);
  if (std::exchange(contents_, contents) != contents) Draw(casters, toClip);

  const float bias = sun.ShadowBias() / size.z, pixel = std::max(size.x, size.y) / resolution;
  lighting.toShadow =
      Matrix4{{0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 0.5f, 0, 0.5f, 0.5f, 0.5f - bias, 1}} * toClip;
  lighting.sunDirection.w = pixel * 2 * sun.ShadowNormalBias();
  lighting.sunColor.w = sun.ShadowStrength();
}

}  // namespace engine
