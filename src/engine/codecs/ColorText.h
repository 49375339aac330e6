#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Math.h"

namespace engine {

// Reads colours as HTML writes them: "#RRGGBB", "#RRGGBBAA", "#RGB", "#RGBA", and some names. None for any
// other text.
std::optional<Color> ReadColor(std::string_view text);
// "RRGGBB" in upper case, without the opacity.
std::string ColorDigits(const Color& color);

}  // namespace engine
