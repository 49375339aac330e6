#include "engine/graphics/ScreenEffects.h"

#include <epoxy/gl.h>

#include "engine/core/Class.h"
#include "engine/graphics/Painter.h"

namespace engine {
namespace {

void Resize(Held<RenderTexture>& texture, int width, int height) {
  if (!texture || texture->Width() != width || texture->Height() != height)
    texture = MakeAsset<RenderTexture>(width, height);
}

void DrawPass(const Texture& from, const Material& material, RenderTexture& to, const Rect& area) {
  to.DrawHere();
  glViewport(area.x, area.y, area.width, area.height);
  Painter(to.Size()).Cover(material, &from);
}

}  // namespace

void ScreenEffects::ReplaceShader(Shader& shader) {
  for (Material* material : {bloom_.Get(), blur_.Get(), combine_.Get()})
    if (material->GetShader() && material->GetShader()->Name() == shader.Name()) material->SetShader(&shader);
}

void ScreenEffects::DrawBloom() {
  const int width = (picture_->Width() + 3) / 4, height = (picture_->Height() + 3) / 4;
  const Rect all{0, 0, float(width), float(height)};
  Resize(glow_, width, height);
  Resize(halfBlurred_, width, height);
  bloom_->SetNumber("_BloomThreshold", bloomThreshold_);
  DrawPass(*picture_, *bloom_, *glow_, all);
  blur_->SetVector("_BlurStep", {1 / all.width, 0});
  DrawPass(*glow_, *blur_, *halfBlurred_, all);
  blur_->SetVector("_BlurStep", {0, 1 / all.height});
  DrawPass(*halfBlurred_, *blur_, *glow_, all);
}

void ScreenEffects::Apply(RenderTexture& target, const Rect& area) {
  const bool hasBloom = bloomIntensity_ > 0;
  if (!hasBloom && !usesColorFilter_ && !smoothsEdges_) return;
  Resize(picture_, area.width, area.height);
  picture_->CopyFrom(target, area.x, area.y);
  if (hasBloom) DrawBloom();
  combine_->SetTexture("_BloomTex", hasBloom ? glow_.Get() : nullptr);
  combine_->SetNumber("_BloomIntensity", bloomIntensity_);
  combine_->SetColor("_ColorFilter", usesColorFilter_ ? colorFilter_ : Color::White());
  combine_->SetKeyword("_SmoothEdges", smoothsEdges_);
  DrawPass(*picture_, *combine_, target, area);
}

void Describe(Class<ScreenEffects>& type) {
  type.Base<Component>()
      .Field<&ScreenEffects::bloomIntensity_>("BloomIntensity")
      .Field<&ScreenEffects::bloomThreshold_>("BloomThreshold")
      .Field<&ScreenEffects::colorFilter_>("ColorFilter")
      .Field<&ScreenEffects::usesColorFilter_>("UsesColorFilter")
      .Field<&ScreenEffects::smoothsEdges_>("SmoothsEdges");
}

}  // namespace engine
