#pragma once

#include <map>
#include <memory>
#include <unordered_map>

#include "engine/core/ToInt.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/text/GlyphAtlas.h"

namespace engine {

// The files of a font, opened as they are needed.
class Font::Faces {
 public:
  explicit Faces(std::vector<File> files);
  ~Faces();

  // How a glyph is put together: from these pictures of one file, moved by whole pixels.
  struct Part {
    uint32_t index = 0;
    int x = 0, y = 0;
    auto operator<=>(const Part&) const = default;
  };
  struct Recipe {
    int file = 0;
    int size = 0;
    FontStyle style = FontStyle::Normal;
    std::vector<Part> parts;
    auto operator<=>(const Recipe&) const = default;
  };
  struct Shaped {
    int unit = 0;  // the first of those that it shows
    int advance = 0;
    Recipe recipe;
  };

  // The first file that has the character. If none has, the first of all, which shows a sign in its place; -1
  // for what can't be seen anyway.
  int FileOf(char32_t character);
  Shaped Single(char32_t character, int size, FontStyle style);
  // For scripts whose characters join or carry marks.
  std::vector<Shaped> Joined(std::u16string_view text, int size, FontStyle style);
  GlyphPicture Draw(const Recipe& recipe);

  // Even the sum of both can be counted, whatever size a script gives.
  int Ascent(int size) const { return ToInt(std::ceil(ascent_ * float(size)), INT32_MAX / 2); }
  int Descent(int size) const { return ToInt(std::ceil(descent_ * float(size)), INT32_MAX / 2); }

 private:
  struct Face;
  struct Library;
  Face* Open(int file, FontStyle style);

  std::unique_ptr<Library> library_;
  std::vector<File> files_;
  std::map<std::pair<int, bool>, std::unique_ptr<Face>> faces_;  // by file and boldness
  std::unordered_map<char32_t, int> fileOf_;
  float ascent_ = 1, descent_ = 0.25f;  // of the first file, as a fraction of the size
};

}  // namespace engine
