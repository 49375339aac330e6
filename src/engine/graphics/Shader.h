#pragma once

#include "engine/core/Asset.h"

namespace engine {

struct ShaderSource;

// How a surface is drawn. The shaders are part of the program and found by name.
class Shader : public Asset {
 public:
  // Null when there is none of that name.
  static Shader* Find(std::string_view name);

  // Drawn after the solid world, by sorting order and distance.
  bool IsSeeThrough() const;

 private:
  friend class Gpu;
  explicit Shader(const ShaderSource& source);
  const ShaderSource& source_;
};

}  // namespace engine
