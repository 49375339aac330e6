#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Asset.h"
#include "engine/core/Event.h"
#include "engine/graphics/Texture.h"

namespace engine {

enum class FontStyle { Normal, Bold, Italic, BoldItalic };

// A glyph as the atlas holds it. Lengths are whole pixels; offsets run from the pen to the picture's lower
// left corner.
struct Glyph {
  int left = 0, bottom = 0;
  int width = 0, height = 0;
  int advance = 0;
  Rect textureArea;
};

// Letters of every script that the program shows: each character comes from the first of its files that has
// it.
class Font : public Asset {
 public:
  // The system's fonts, found at first use.
  static Font* Default();
  // Files in order of preference, each with its bold companion or the same once more.
  struct File {
    std::string regular, bold;
    int face = 0;  // within a collection
  };
  explicit Font(const std::vector<File>& files);
  ~Font() override;

  // In whole pixels; 0 for a character that no file has.
  int Advance(char32_t character, int size, FontStyle style = FontStyle::Normal);
  int Ascent(int size) const;
  int LineHeight(int size) const;

  // One for each 16-bit unit: a character's glyphs stand at its first unit, all others stay empty. The
  // pointers hold until the font goes; their texture areas until the next rebuild.
  struct Placed {
    const Glyph* glyph = nullptr;
    int advance = 0;
  };
  void Shape(std::u16string_view text, int size, FontStyle style, std::vector<Placed>& placed);

  // Makes sure that the atlas holds the glyph.
  void Draw(const Glyph* glyph);
  Texture* Atlas() const;
  // The atlas was laid out anew: every mesh with glyphs must be built again.
  Event<> Rebuilt;

 private:
  struct Content;
  std::unique_ptr<Content> content_;
};

}  // namespace engine
