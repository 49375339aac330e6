#pragma once

#include <vector>

#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"

namespace engine {

// A shader with its colours, numbers and textures, which go by the names that the shaders read:
// "_Color", "_MainTex" and so on. A name that its shader doesn't read is kept all the same.
class Material : public Asset {
 public:
  explicit Material(Shader* shader) : shader_(shader) {}
  explicit Material(std::string_view shader) : Material(Shader::Find(shader)) {}
  Material(const Material& other) = default;  // MakeAsset<Material>(*other) is a copy of its own

  Shader* GetShader() const { return shader_; }
  void SetShader(Shader* shader) { shader_ = shader; }  // the values stay

  Texture* MainTexture() const { return GetTexture("_MainTex"); }
  void SetMainTexture(Texture* texture) { SetTexture("_MainTex", texture); }
  Color MainColor() const { return GetColor("_Color"); }
  void SetMainColor(const Color& color) { SetColor("_Color", color); }
  // Of the main texture on the surface: how often it repeats, and where it begins.
  Vector2 TextureScale() const;
  Vector2 TextureOffset() const;
  void SetTextureArea(Vector2 scale, Vector2 offset = {});

  // What was never set reads as zero or none, a colour as white.
  bool Has(const std::string& name) const;
  float GetNumber(const std::string& name) const { return GetVector(name).x; }
  void SetNumber(const std::string& name, float number) { SetVector(name, {number, 0, 0, 0}); }
  Vector4 GetVector(const std::string& name) const;
  void SetVector(const std::string& name, const Vector4& vector);
  Color GetColor(const std::string& name) const;
  void SetColor(const std::string& name, const Color& color);
  Texture* GetTexture(const std::string& name) const;
  void SetTexture(const std::string& name, Texture* texture);

  // For the drawing classes; null when it was never set.
  const Vector4* FindNumber(std::string_view name) const;

 private:
  friend void Describe(Class<Material>& type);

  template <class T>
  struct Named {
    std::string name;
    T value;
  };

  Held<Shader> shader_;
  std::vector<Named<Vector4>> numbers_;
  std::vector<Named<Held<Texture>>> textures_;
};

}  // namespace engine
