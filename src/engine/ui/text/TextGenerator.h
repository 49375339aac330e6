#pragma once

#include <string_view>
#include <vector>

#include "engine/graphics/Painter.h"
#include "engine/ui/Anchor.h"
#include "engine/ui/text/Font.h"

namespace engine {

struct TextSettings {
  Font* font = nullptr;  // none: the default one
  int size = 14;         // in pixels
  FontStyle style = FontStyle::Normal;
  Color color = Color::White();
  Anchor anchor = Anchor::UpperLeft;
  float lineSpacing = 1;          // times the font's own
  bool isRich = true;             // <b>, <i>, <size=20>, <color=#RRGGBB>, <quad size=20 width=1 />
  bool wraps = true;              // breaks lines at the extents' width
  bool truncates = false;         // leaves out lines below the extents
  bool alignsByGeometry = false;  // by what is drawn, not by the font's line
  Vector2 extents;                // of the area, in pixels
  Vector2 pivot{0.5f, 0.5f};      // the origin, as a share of the extents
};

// Turns a text into quads. Everything is in whole pixels from the origin, y upwards.
class TextGenerator {
 public:
  struct Unit {
    Vector2 cursor;  // its left end on the line's upper edge
    float advance = 0;
  };
  struct Line {
    int start = 0;  // its first unit
    float top = 0, height = 0;
    float left = 0, width = 0;
  };

  void Generate(std::u16string_view text, const TextSettings& settings);

  // Four for each 16-bit unit of the text, tags included, and one more quad at the end: upper left, upper
  // right, lower right, lower left. What shows nothing has all four at the pen.
  const std::vector<PaintVertex>& Vertices() const { return vertices_; }
  // One for each unit, and one for the end.
  const std::vector<Unit>& Units() const { return units_; }
  const std::vector<Line>& Lines() const { return lines_; }
  int LineOf(int unit) const;
  // The unit before which a caret nearest to the point stands.
  int UnitAt(Vector2 point) const;

  // The width without any break but the text's own, and the height within the extents' width.
  float PreferredWidth(std::u16string_view text, const TextSettings& settings);
  float PreferredHeight(std::u16string_view text, const TextSettings& settings);

 private:
  struct Style {
    int size = 0;
    FontStyle style = FontStyle::Normal;
    uint32_t color = 0;
    bool operator==(const Style&) const = default;
  };
  struct Run {
    int start = 0, end = 0;
    Style style;
  };
  struct Quad {
    int unit = 0;
    Vector2 size;
    Rect textureArea;
  };

  void Measure(std::u16string_view text, const TextSettings& settings);
  void ReadTags(std::u16string_view text, const TextSettings& settings);
  void BreakLines(std::u16string_view text, const TextSettings& settings);
  void Place(const TextSettings& settings);
  void BuildVertices(const TextSettings& settings);

  std::vector<Run> runs_;    // visible stretches of one style
  std::vector<Quad> quads_;  // placeholders
  std::vector<Font::Placed> glyphs_;
  std::vector<Line> lines_;
  std::vector<Unit> units_;
  std::vector<PaintVertex> vertices_;
};

}  // namespace engine
