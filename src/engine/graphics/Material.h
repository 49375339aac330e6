#pragma once

#include <string_view>
#include <vector>

#include "engine/graphics/Shader.h"
#include "engine/graphics/Texture.h"

namespace engine {

// A shader with its colours, numbers and textures, which go by the names that the shaders read:
// "_Color", "_MainTex" and so on. A name that its shader doesn't read is kept all the same.
class Material : public Asset {
 public:
  explicit Material(Shader* shader);
  explicit Material(std::string_view shader) : Material(Shader::Find(shader)) {}
  Material(const Material& other) = default;  // MakeAsset<Material>(*other) is a copy of its own

  Shader* GetShader() const { return shader_; }
  void SetShader(Shader* shader) { shader_ = shader; }  // the values stay

  Texture* MainTexture() const { return GetTexture("_MainTex"); }
  void SetMainTexture(Texture* texture) { SetTexture("_MainTex", texture); }
  Color MainColor() const { return GetColor("_Color"); }
  void SetMainColor(const Color& color) { SetColor("_Color", color); }

  // What was never set reads as white, zero or none.
  bool Has(std::string_view name) const;
  float GetNumber(std::string_view name) const;
  void SetNumber(std::string_view name, float number);
  Vector4 GetVector(std::string_view name) const;
  void SetVector(std::string_view name, const Vector4& vector);
  Color GetColor(std::string_view name) const;
  void SetColor(std::string_view name, const Color& color);
  Texture* GetTexture(std::string_view name) const;
  void SetTexture(std::string_view name, Texture* texture);

 private:
  friend class Gpu;

  struct Number {
    std::string name;
    Vector4 value;
  };
  struct Image {
    std::string name;
    Held<Texture> texture;
  };

  Held<Shader> shader_;
  std::vector<Number> numbers_;
  std::vector<Image> textures_;
};

}  // namespace engine
