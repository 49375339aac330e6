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

  // Its shader's render queue, unless another is set; a negative one undoes that.
  int Queue() const { return queue_ >= 0 ? queue_ : shader_ ? shader_->Queue() : Shader::transparentQueue; }
  void SetQueue(int queue) { queue_ = queue; }
  // Whether equal meshes with this material may go in one draw call. The picture is the same.
  bool UsesInstancing() const { return usesInstancing_; }
  void SetUsesInstancing(bool use) { usesInstancing_ = use; }
  // A keyword is a switch that shaders read as the number 0 or 1.
  bool HasKeyword(const std::string& name) const { return GetNumber(name) != 0; }
  void SetKeyword(const std::string& name, bool on) { SetNumber(name, on); }

  // Whether its shader declares the property, or it was set.
  bool Has(const std::string& name) const;
  // What was never set reads as the shader's default; without one as zero or none, a colour as white.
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
  // Rises whenever a value is set.
  uint32_t Version() const { return version_; }

 private:
  friend void Describe(Class<Material>& type);

  template <class T>
  struct Named {
    std::string name;
    T value;
  };

  const Vector4* FindNumberOrDefault(std::string_view name) const;

  Held<Shader> shader_;
  int queue_ = -1;
  bool usesInstancing_ = true;
  uint32_t version_ = 0;
  std::vector<Named<Vector4>> numbers_;
  std::vector<Named<Held<Texture>>> textures_;
};

}  // namespace engine
