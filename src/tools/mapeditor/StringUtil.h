#pragma once

#include <string_view>

#include "engine/core/Math.h"

// Reads what vectors and colours look like as text: "(1, 2.5, 3)", "RGBA(1.000, 0.500, 0.000, 1.000)". Any
// other text throws std::invalid_argument.
struct StringUtil {
  static engine::Vector2 StringToVector2(std::string_view str);
  static engine::Vector3 StringToVector3(std::string_view str);
  static engine::Vector4 StringToVector4(std::string_view str);
  static engine::Quaternion StringToQuaternion(std::string_view str);
  static engine::Color StringToColor4(std::string_view str);
};
