#pragma once

#include <vector>

#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace engine {

// A directional light shines along its object's forward axis, a point light in all directions. A camera uses
// the brightest directional light, which also casts the shadows, and the four strongest point lights.
class Light : public Component {
 public:
  enum class Type { Directional, Point };
  enum class Shadows { None, Hard, Soft };
  enum class Importance { Auto, Important, Unimportant };

  static const std::vector<Light*>& All();  // enabled ones

  Type GetType() const { return type_; }
  void SetType(Type type) { type_ = type; }
  const Color& GetColor() const { return color_; }
  void SetColor(const Color& color) { color_ = color; }
  float Intensity() const { return intensity_; }
  void SetIntensity(float intensity) { intensity_ = intensity; }
  float Range() const { return range_; }  // of a point light
  void SetRange(float range) { range_ = range; }
  // A bit for each layer; cameras that show none of them ignore the light.
  uint32_t Layers() const { return layers_; }
  void SetLayers(uint32_t layers) { layers_ = layers; }

  Shadows GetShadows() const { return shadows_; }
  void SetShadows(Shadows shadows) { shadows_ = shadows; }
  float ShadowStrength() const { return shadowStrength_; }
  void SetShadowStrength(float strength) { shadowStrength_ = strength; }
  int ShadowResolution() const { return shadowResolution_; }  // 0: as the quality level has it
  void SetShadowResolution(int pixels) { shadowResolution_ = pixels; }
  // Against shadow acne: an offset along the light's direction, and one along the surface's normal.
  float ShadowBias() const { return shadowBias_; }
  void SetShadowBias(float bias) { shadowBias_ = bias; }
  float ShadowNormalBias() const { return shadowNormalBias_; }
  void SetShadowNormalBias(float bias) { shadowNormalBias_ = bias; }

  // Kept for scripts and templates; the drawing decides these by itself.
  float ShadowNear() const { return shadowNear_; }
  void SetShadowNear(float distance) { shadowNear_ = distance; }
  float Bounce() const { return bounce_; }
  void SetBounce(float bounce) { bounce_ = bounce; }
  void SetImportance(Importance importance) { importance_ = importance; }

 private:
  friend void Describe(Class<Light>& type);

  void OnEnabled() override;
  void OnDisabled() override;

  Type type_ = Type::Directional;
  Color color_ = Color::White();
  float intensity_ = 1;
  float range_ = 10;
  uint32_t layers_ = ~0u;
  Shadows shadows_ = Shadows::None;
  float shadowStrength_ = 1;
  int shadowResolution_ = 0;
  float shadowBias_ = 0.05f;
  float shadowNormalBias_ = 0.4f;
  float shadowNear_ = 0.2f;
  float bounce_ = 1;
  Importance importance_ = Importance::Auto;
};

}  // namespace engine
