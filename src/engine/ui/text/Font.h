#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Math.h"

namespace engine {

class Texture;

enum class FontStyle { Normal, Bold, Italic, BoldItalic };

// What a 16-bit unit shows: one character, or several that are drawn as one, such as a letter with its marks.
// Lengths are whole pixels.
struct Glyph {
  int advance = 0;
  // Known once it was drawn: from the pen to the picture's lower left corner, and the picture.
  int left = 0, bottom = 0;
  int width = 0, height = 0;
  Rect textureArea;
};

// Letters of every script that the program shows: each character comes from the first file that has it.
class Font : public Asset {
 public:
  // The system's fonts, found at first use.
  static Font& Default();

  struct File {
    std::string regular, bold;
    int face = 0;  // within a collection
  };
  explicit Font(std::vector<File> files);
  ~Font() override;

  // A sign stands for a visible character that no file has.
  int Advance(char32_t character, int size, FontStyle style = FontStyle::Normal);
  int Ascent(int size) const;
  int LineHeight(int size) const;

  // Finds the glyph of each 16-bit unit. What joins with others stands at the first unit, the rest stay null.
  void Shape(std::u16string_view text, int size, FontStyle style, std::span<Glyph*> glyphs);

  // Makes sure that the atlas holds the glyph.
  void Draw(Glyph& glyph);
  Texture* Atlas() const;
  // Rises when an atlas was laid out anew: then every mesh with glyphs must be built again.
  static int Rebuilds();

 private:
  friend void Describe(Class<Font>& type);
  class Faces;
  class Pictures;
  std::unique_ptr<Faces> faces_;
  std::unique_ptr<Pictures> pictures_;
};

}  // namespace engine
