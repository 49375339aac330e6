#pragma once

#include <map>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/graphics/GraphicsMemory.h"
#include "engine/graphics/ShaderSources.h"

namespace engine {

class Material;
class Texture;

// How a surface is drawn. The shaders are part of the program and found by name; ShaderSources.cpp lists
// them. Developers can try others in their place.
class Shader : public Asset {
 public:
  static constexpr int shadowMapUnit = 7;  // where the shaders look for the shadow map

  // Render queues: lower ones are drawn first. Those after the opaque ones are sorted by distance, too.
  static constexpr int opaqueQueue = 2000, cutoutQueue = 2450, lastOpaqueQueue = 2500,
                       transparentQueue = 3000;

  // Null when there is none of that name.
  static Shader* Find(std::string_view name);
  // A new version of one, of the same name, with its own code for the pixels.
  Shader(const Shader& like, std::string fragmentCode);

  // Shadows are smooth from 400 on and have plain edges from 300 on; below there are none.
  static int DetailLimit();
  static void SetDetailLimit(int limit);
  static int MaxShadowSamples();  // that the limit allows: 0, 1 or 4

  // Global values count wherever a material has none of that name.
  static Texture* GlobalTexture(std::string_view name);
  static void SetGlobalTexture(const std::string& name, Texture* texture);
  static void SetGlobalNumber(const std::string& name, float number);

  // One of the properties that it declares, or null.
  const ShaderProperty* FindProperty(std::string_view name) const;
  // Blends with what lies behind it.
  bool IsTransparent() const { return source_.blend != Blend::None; }
  // Has holes where its texture is clear.
  bool IsCutout() const { return isCutout_; }
  bool IsLit() const { return isLit_; }
  int Queue() const { return queue_; }

  // Draws with it once, out of sight, so that its first use in a frame causes no hitch.
  void WarmUp();

  // For the drawing classes: triangles are drawn with it from now on. No material gives the default values; a
  // texture stands in for the material's main one.
  void Use(const Matrix4& toClip, const Material* material, const Texture* texture = nullptr,
           int shadowSamples = 0) const;

 private:
  friend void Describe(Class<Shader>& type);

  struct Uniform {  // that is read from materials
    std::string name;
    int location;
    int unit;  // of a texture; -1 for a number
    Vector4 defaultValue;
  };
  struct Program {
    GraphicsMemory memory{GraphicsMemory::Kind::Program};
    int toClip = -1;
    std::vector<Uniform> uniforms;
  };

  explicit Shader(const ShaderSource& source, std::string fragmentCode = {});
  const Program& Ready(const ShaderVariant& variant) const;
  void SetRenderState() const;

  const ShaderSource& source_;
  const std::string fragmentCode_;  // empty: that of the source
  const bool isLit_ = source_.Has("LIT"), isCutout_ = source_.Has("CUTOUT");
  const bool isOnTop_ = source_.Has("ON_TOP"), combinesEffects_ = source_.Has("COMBINE");
  const bool heedsFog_ = source_.Has("FOG") || source_.Has("FADE");
  const int queue_;
  mutable std::map<ShaderVariant, Program> programs_;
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
