#pragma once

#include <array>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Class.h"
#include "engine/graphics/GraphicsMemory.h"

namespace engine {

class Material;
class Texture;
struct ShaderSource;

// How a surface is drawn. The shaders are part of the program and found by name; ShaderSources.cpp lists
// them. Developers can try others in their place.
class Shader : public Asset {
 public:
  static constexpr int shadowMapUnit = 7;  // where the shaders look for the shadow map

  // Null when there is none of that name.
  static Shader* Find(std::string_view name);
  // A new version of one, of the same name, with its own code for the pixels.
  Shader(const Shader& like, std::string fragmentCode);

  // Shadows are smooth from 400 on and have plain edges from 300 on; below there are none.
  static int DetailLimit();
  static void SetDetailLimit(int limit);

  // What surfaces show whose materials have no texture of that name.
  static Texture* GlobalTexture(std::string_view name);
  static void SetGlobalTexture(const std::string& name, Texture* texture);

  // Drawn after the opaque world, by sorting order and distance.
  bool IsTransparent() const;
  // Has holes where its texture is clear.
  bool IsCutout() const;

  // Gets it ready before its first use.
  void WarmUp() const;

  // For the drawing classes: triangles are drawn with it from now on. No material gives the usual values; a
  // texture stands in for the material's main one.
  void Use(const Matrix4& toClip, const Material* material, const Texture* texture = nullptr) const;
  // How many points of the shadow map lit surfaces look up from now on: 0, 1 or 4.
  static void SetShadowSamples(int samples);

 private:
  friend void Describe(Class<Shader>& type);

  struct Property {  // that it reads from materials
    std::string name;
    int location;
    int unit;  // of a texture; -1 for a number
    Vector4 usual;
  };
  struct Program {
    GraphicsMemory memory{GraphicsMemory::Kind::Program};
    int toClip = -1;
    std::vector<Property> properties;
  };

  explicit Shader(const ShaderSource& source);
  const Program& Ready(size_t variant) const;

  const ShaderSource& source_;
  const std::string fragmentCode_;           // empty: that of the source
  mutable std::array<Program, 3> programs_;  // by the samples of the shadow map: 0, 1 and 4
};

// Shaders that a part of the program will need; warming them up saves a hitch when they are first seen.
class ShaderCollection : public Asset {
 public:
  void Add(Shader* shader);
  int Count() const { return static_cast<int>(shaders_.size()); }
  bool IsWarm() const { return isWarm_; }
  void WarmUp();

 private:
  friend void Describe(Class<ShaderCollection>& type);

  std::vector<Held<Shader>> shaders_;
  bool isWarm_ = false;
};

}  // namespace engine
