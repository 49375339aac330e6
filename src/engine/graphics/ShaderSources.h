#pragma once

#include <span>
#include <string>
#include <string_view>

namespace engine {

enum class Blend { None, Alpha, Add, Multiply };

struct ShaderSource {
  std::string_view name;
  std::string_view parts;  // of the common code that this one takes
  Blend blend = Blend::None;
  bool isTwoSided = false;
};

// All shaders of the program.
std::span<const ShaderSource> ShaderSources();

// Lit ones look up so many points of the shadow map for each pixel: 0, 1 or 4.
std::string VertexCode(const ShaderSource& source, int shadowSamples);
// With other code than the program's own, if it is given.
std::string FragmentCode(const ShaderSource& source, int shadowSamples, const std::string& other = {});

}  // namespace engine
