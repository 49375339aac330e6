#pragma once

#include "engine/graphics/Material.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/scene/Component.h"

namespace engine {

// Bloom, a colour filter and an edge filter for the picture of the camera on its object, in one last pass.
// Later cameras and the widgets over the screen are not touched. With all three off it costs nothing.
class ScreenEffects : public Component {
 public:
  // How strongly bright pixels glow into their surroundings; 0 is off.
  float BloomIntensity() const { return bloomIntensity_; }
  void SetBloomIntensity(float intensity) { bloomIntensity_ = intensity; }
  // The brightness, from 0 to 1, at which the glow begins.
  float BloomThreshold() const { return bloomThreshold_; }

  // Multiplies the picture while it is switched on.
  const Color& ColorFilter() const { return colorFilter_; }
  void SetColorFilter(const Color& color) { colorFilter_ = color; }
  bool UsesColorFilter() const { return usesColorFilter_; }
  void SetUsesColorFilter(bool use) { usesColorFilter_ = use; }

  // Anti-aliasing that is cheap enough for computers without a graphics card.
  bool SmoothsEdges() const { return smoothsEdges_; }
  void SetSmoothsEdges(bool smooth) { smoothsEdges_ = smooth; }

  // Uses a shader in place of its own one of the same name, if it has such.
  void ReplaceShader(Shader& shader);

  // For the drawing classes: works on an area of the target, in whole pixels.
  void Apply(RenderTexture& target, const Rect& area);

 private:
  friend void Describe(Class<ScreenEffects>& type);

  void DrawBloom();

  float bloomIntensity_ = 0;
  float bloomThreshold_ = 0.8f;
  Color colorFilter_ = Color::White();
  bool usesColorFilter_ = false;
  bool smoothsEdges_ = false;

  Held<Material> bloom_ = MakeAsset<Material>("Screen Bloom");
  Held<Material> blur_ = MakeAsset<Material>("Screen Blur");
  Held<Material> combine_ = MakeAsset<Material>("Screen Combine");
  Held<RenderTexture> picture_, glow_, halfBlurred_;
};

}  // namespace engine
