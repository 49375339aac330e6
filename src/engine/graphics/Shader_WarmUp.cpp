#include <epoxy/gl.h>

#include "engine/graphics/DrawItems.h"
#include "engine/graphics/Lighting.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/ShadowMap.h"

namespace engine {
namespace {

constexpr int side = 4;  // of everything that is drawn on or with

// No texture, one as effects and widgets have them, and one as the world's surfaces have them.
std::array<Held<Texture>, 3> TypicalTextures() {
  const Held<Texture> tiled = MakeAsset<Texture>(side, side);
  tiled->SetWrap(Texture::Wrap::Repeat);
  tiled->SetMipmaps(true);
  return {nullptr, MakeAsset<Texture>(side, side), tiled};
}

Held<Mesh> Triangle() {
  Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions({{-1, -1}, {-1, 3}, {3, -1}});
  mesh->SetTriangles({0, 1, 2});
  return mesh;
}

}  // namespace

// Linking isn't enough: drivers make the machine code at the first draw, for the very kind of target, texture
// and vertices that it uses. So each usual combination is drawn once.
void Shader::WarmUp() {
  if (!GraphicsMemory::HasContext()) return;
  const Held<RenderTexture> target = MakeAsset<RenderTexture>(side, side, RenderTexture::Format::Rgba8, 24);
  const Held<Material> material = MakeAsset<Material>(this);
  const Held<Mesh> mesh = Triangle();
  const Matrix4 identity;
  const DrawItem item{.shader = this, .material = material, .mesh = mesh, .toWorld = &identity};
  ShadowMap shadows;
  shadows.Bind(side);
  Lighting().Bind();
  const bool drawsShadowMaps = source_.Has("SHADOW");
  if (!drawsShadowMaps) target->DrawHere();
  glViewport(0, 0, side, side);

  for (const Held<Texture>& texture : TypicalTextures()) {
    material->SetMainTexture(texture);
    if (drawsShadowMaps) {
      shadows.Draw({item}, identity);
      continue;
    }
    for (const int samples : {0, 1, 4}) {
      DrawItem shaded = item;
      shaded.receivesShadows = true;
      if (samples <= (isLit_ ? MaxShadowSamples() : 0)) DrawItems({&shaded, 1}, identity, samples);
    }
    if (IsTransparent() || !source_.Has("SURFACE")) Painter(target->Size(), &identity).Cover(*material);
  }
  glFinish();
  if (isLit_) Find(isCutout_ ? "Shadow Cutout" : "Shadow")->WarmUp();
}

}  // namespace engine
