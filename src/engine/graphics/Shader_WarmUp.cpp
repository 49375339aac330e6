#include <epoxy/gl.h>

#include "engine/graphics/DrawItems.h"
#include "engine/graphics/Lighting.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/ShadowMap.h"

namespace engine {
namespace {

constexpr int side = 4;  // of everything that is drawn on or with

// Opaque surfaces of the world usually repeat theirs and have mipmaps; effects and widgets don't.
Held<Texture> TypicalTexture(bool ofTheWorld) {
  Held<Texture> texture = MakeAsset<Texture>(side, side);
  if (ofTheWorld) texture->SetWrap(Texture::Wrap::Repeat);
  texture->SetMipmaps(ofTheWorld);
  return texture;
}

Held<Mesh> Triangle() {
  Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions({{-1, -1}, {-1, 3}, {3, -1}});
  mesh->SetTriangles({0, 1, 2});
  return mesh;
}

}  // namespace

// Linking isn't enough: drivers make the machine code at the first draw, for the very kind of target, texture
// and vertices that it uses. So each usual combination is drawn once. Each costs about a megabyte, so fog is
// left as it is.
void Shader::WarmUp() {
  if (!GraphicsMemory::HasContext() || !Screen::Current().DrawsFrames()) return;
  const Held<RenderTexture> target = MakeAsset<RenderTexture>(side, side, RenderTexture::Format::Rgba8, 24);
  const Held<Material> material = MakeAsset<Material>(this);
  const Held<Mesh> mesh = Triangle();
  const Matrix4 identity;
  const DrawItem item{
      .shader = this, .material = material, .mesh = mesh, .toWorld = &identity, .receivesShadows = true};
  const DrawItem* const items[] = {&item};
  ShadowMap shadows;
  shadows.Bind(side);
  Lighting().Bind();
  const auto drawMesh = [&](int shadowSamples) { DrawItems(items, identity, shadowSamples); };
  const auto paint = [&](const Matrix4* camera) { Painter(target->Size(), camera).Cover(*material); };
  const Held<Texture> texture = TypicalTexture(source_.Has("SURFACE") && !IsTransparent());
  target->DrawHere();
  glViewport(0, 0, side, side);

  if (source_.Has("SHADOW")) {
    if (isCutout_) material->SetMainTexture(texture);
    shadows.Draw({&item, 1}, identity);
  } else if (source_.Has("SKY")) {
    paint(&identity);
  } else if (source_.Has("SCREEN")) {
    material->SetMainTexture(texture);
    for (const int effects : {0, 1, 2, 3}) {
      material->SetTexture("_BloomTex", effects & 1 ? texture.Get() : nullptr);
      material->SetKeyword("_SmoothEdges", effects & 2);
      paint(nullptr);
    }
  } else {
    for (Texture* shown : {Texture::White(), texture.Get()}) {
      material->SetMainTexture(shown);
      drawMesh(0);
      if (isLit_) drawMesh(MaxShadowSamples());
      if (IsTransparent()) paint(&identity);
      if (Name().starts_with("Flat")) paint(nullptr);  // over the screen
    }
  }
  glFinish();
  if (isLit_) Find(isCutout_ ? "Shadow Cutout" : "Shadow")->WarmUp();
}

}  // namespace engine
