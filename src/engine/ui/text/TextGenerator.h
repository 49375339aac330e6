#pragma once

#include <string_view>
#include <vector>

#include "engine/graphics/Painter.h"
#include "engine/ui/Anchor.h"
#include "engine/ui/text/Font.h"

namespace engine {

struct TextSettings {
  Font* font = nullptr;  // none: the default one
  float size = 14;       // in units
  float pixelsPerUnit = 1;
  FontStyle style = FontStyle::Normal;
  Color color = Color::White();
  Anchor anchor = Anchor::UpperLeft;
  float lineSpacing = 1;  // times the font's own
  // <b>, <i>, <size=20>, <color=#RRGGBB>, each with its end, and <quad size=20 width=1 height=1 />, which
  // leaves room for a picture.
  bool isRich = true;
  bool wraps = true;              // breaks lines at the width
  bool truncates = false;         // leaves out the lines that don't fit the height
  bool alignsByGeometry = false;  // vertically by what is drawn, not by the lines
  Vector2 extents;                // of the area, in pixels; no width, no breaks
  Vector2 pivot{0.5f, 0.5f};      // the origin, as a fraction of the extents
};

// Turns a text into quads. What it gives is in whole pixels from the origin, y upwards.
class TextGenerator {
 public:
  struct Unit {
    Vector2 cursor;  // its left end on the line's upper edge
    float advance = 0;
    bool isTag = false;
  };
  struct Line {
    int start = 0;  // its first unit
    float top = 0, height = 0, ascent = 0;
    float width = 0;
    bool isHidden = false;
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

  // In pixels: the width without any breaks but the text's own, and the height within the extents' width.
  static float PreferredWidth(std::u16string_view text, TextSettings settings);
  static float PreferredHeight(std::u16string_view text, const TextSettings& settings);

 private:
  struct Style {
    float size = 0;
    FontStyle style = FontStyle::Normal;
    uint32_t color = 0;
  };
  // A visible stretch of one style, or a placeholder.
  struct Run {
    int start = 0, end = 0;
    Style style;
    Vector2 quad;  // the size of a placeholder
    float ascent = 0, height = 0;
    float QuadBottom() const;
  };

  void Measure(std::u16string_view text, const TextSettings& settings);
  void BreakLines(std::u16string_view text, const TextSettings& settings);
  void BreakParagraph(std::u16string_view text, int start, int end, float limit);
  void EndLine(int start, int end, bool isWrapped, std::u16string_view text);
  void MeasureLines(const TextSettings& settings);
  float Height(const TextSettings& settings) const;
  void Place(const TextSettings& settings);
  void BuildVertices();

  Font* font_ = nullptr;
  std::vector<Run> runs_;
  std::vector<Glyph*> glyphs_;
  std::vector<Unit> units_;
  std::vector<Line> lines_;
  std::vector<PaintVertex> vertices_;
};

}  // namespace engine
