#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Math.h"

namespace engine {

// A tag of a rich text that takes effect: its end is there, too, or it needs none.
struct TextTag {
  enum class Kind { Bold, Italic, Size, Color, Quad };

  int start = 0, end = 0;
  Kind kind = Kind::Bold;
  bool isClosing = false;
  float size = 0;         // of a size or a quad; 0: the text's own
  Vector2 scale{1, 1};    // a quad's sides, as fractions of its size
  engine::Color color{};  // of a colour
};

// In order.
std::vector<TextTag> ReadTextTags(std::u16string_view text);

}  // namespace engine
