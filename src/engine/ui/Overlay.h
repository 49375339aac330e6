#pragma once

#include <string>

#include "engine/core/Math.h"

namespace engine {

// Immediate-mode widgets for developers, drawn over everything else. Call for each one in every frame. Areas
// are in pixels from the screen's upper left corner, y downwards.
class Overlay {
 public:
  static void Label(const Rect& area, const std::string& text, const Color& color = Color::White());
  // Whether it was clicked since the last frame.
  static bool Button(const Rect& area, const std::string& text);
  // Puts what was typed into the text, and tells whether it changed.
  static bool TextField(const Rect& area, std::string& text);
};

}  // namespace engine
