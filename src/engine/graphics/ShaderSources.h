#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/core/Math.h"

namespace engine {

enum class Blend { None, Alpha, Add, Multiply };

// A value that shaders read from materials. Numbers are the x of a vector.
struct ShaderProperty {
  std::string_view name;
  std::string_view part;  // shaders with this part declare it
  Vector4 defaultValue;
};

// One shader: a choice of parts of the code that all of them are compiled from.
struct ShaderSource {
  std::string_view name;
  std::string_view parts;  // separated by blanks
  Blend blend = Blend::None;
  bool isTwoSided = false;

  bool Has(std::string_view part) const;
};

// A shader is compiled anew for each of these, because a branch would cost time in every pixel.
struct ShaderVariant {
  bool isTextured = false;
  int shadowSamples = 0;  // 0, 1 or 4
  bool hasEmissionTexture = false;
  bool hasFog = false;
  bool hasPointLights = false;  // even an empty loop over them costs a crowd's frame a tenth more
  bool hasBloom = false;
  bool smoothsEdges = false;

  auto operator<=>(const ShaderVariant&) const = default;
};

std::span<const ShaderSource> ShaderSources();
std::span<const ShaderProperty> ShaderProperties();

std::string VertexCode(const ShaderSource& source, const ShaderVariant& variant);
// With other code than the program's own, if it is given.
std::string FragmentCode(const ShaderSource& source, const ShaderVariant& variant,
                         const std::string& other = {});

}  // namespace engine
