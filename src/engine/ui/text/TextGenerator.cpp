#include "engine/ui/text/TextGenerator.h"

#include <unicode/ubrk.h>

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/ui/text/TextTags.h"

namespace engine {

void TextGenerator::Generate(std::u16string_view text, const TextSettings& settings) {
  Measure(text, settings);
  BreakLines(text, settings);
  for (Glyph* glyph : glyphs_)
    if (glyph) font_->Draw(*glyph);
  Place(settings);
  BuildVertices();
}

float TextGenerator::PreferredWidth(std::u16string_view text, TextSettings settings) {
  static TextGenerator generator;
  settings.extents = {};
  generator.Measure(text, settings);
  generator.BreakLines(text, settings);
  float width = 0;
  for (const Line& line : generator.lines_) width = std::max(width, line.width);
  return width;
}

float TextGenerator::PreferredHeight(std::u16string_view text, const TextSettings& settings) {
  static TextGenerator generator;
  generator.Measure(text, settings);
  generator.BreakLines(text, settings);
  return generator.Height(settings);
}

// ---------------------------------------------------------------- glyphs

static FontStyle With(FontStyle style, FontStyle more) {
  return static_cast<FontStyle>(static_cast<int>(style) | static_cast<int>(more));
}

// Finds the visible stretches, their glyphs and how wide each unit is.
void TextGenerator::Measure(std::u16string_view text, const TextSettings& settings) {
  font_ = settings.font ? settings.font : &Font::Default();
  runs_.clear();
  glyphs_.assign(text.size(), nullptr);
  units_.assign(text.size() + 1, {});

  const auto addRun = [&](int start, int end, const Style& style, Vector2 quad) {
    if (start >= end) return;
    const int size = static_cast<int>(std::lround(style.size * settings.pixelsPerUnit));
    Run run{start, end, style, quad, float(font_->Ascent(size)), float(font_->LineHeight(size))};
    if (quad == Vector2()) {
      const std::span<Glyph*> glyphs(glyphs_.data() + start, end - start);
      font_->Shape(text.substr(start, end - start), size, style.style, glyphs);
      for (int i = start; i < end; ++i)
        if (glyphs_[i]) units_[i].advance = float(glyphs_[i]->advance);
    } else {
      units_[start].advance = quad.x;
    }
    runs_.push_back(run);
  };

  const Style plain{settings.size, settings.style, PaintColor(settings.color)};
  if (!settings.isRich || text.find(u'<') == std::u16string_view::npos)
    return addRun(0, static_cast<int>(text.size()), plain, {});

  std::vector<std::pair<TextTag::Kind, Style>> former;  // what holds again after each end
  Style style = plain;
  int from = 0;
  for (const TextTag& tag : ReadTextTags(text)) {
    addRun(from, tag.start, style, {});
    from = tag.end;
    for (int i = tag.start; i < tag.end; ++i) units_[i].isTag = true;
    if (tag.kind == TextTag::Kind::Quad) {
      const float size = (tag.size > 0 ? tag.size : style.size) * settings.pixelsPerUnit;
      units_[tag.start].isTag = false;
      addRun(
          tag.start, tag.start + 1, style,
          {std::max(1.0f, std::round(size * tag.scale.x)), std::max(1.0f, std::round(size * tag.scale.y))});
    } else if (tag.isClosing) {
      const auto opened = std::find_if(former.rbegin(), former.rend(),
                                       [&](const auto& each) { return each.first == tag.kind; });
      if (opened == former.rend()) continue;
      style = opened->second;
      former.erase(std::next(opened).base());
    } else {
      former.emplace_back(tag.kind, style);
      switch (tag.kind) {
        case TextTag::Kind::Bold:
          style.style = With(style.style, FontStyle::Bold);
          break;
        case TextTag::Kind::Italic:
          style.style = With(style.style, FontStyle::Italic);
          break;
        case TextTag::Kind::Size:
          style.size = tag.size;
          break;
        case TextTag::Kind::Color:
          style.color = PaintColor({tag.color.r, tag.color.g, tag.color.b, tag.color.a * settings.color.a});
          break;
        case TextTag::Kind::Quad:
          break;
      }
    }
  }
  addRun(from, static_cast<int>(text.size()), style, {});
}

// From the pen: small ones stand in the middle of their line, the others on its lower edge.
float TextGenerator::Run::QuadBottom() const {
  return ascent - height + std::max(0.0f, std::floor((height - quad.y) / 2));
}

// ---------------------------------------------------------------- lines

void TextGenerator::BreakLines(std::u16string_view text, const TextSettings& settings) {
  lines_.clear();
  // Half a pixel more: a rectangle that was made as wide as its text must hold it.
  const float limit = settings.wraps && settings.extents.x > 0 ? settings.extents.x + 0.5f
                                                               : std::numeric_limits<float>::infinity();
  for (size_t start = 0;;) {
    const size_t end = std::min(text.find(u'\n', start), text.size());
    BreakParagraph(text, static_cast<int>(start), static_cast<int>(end), limit);
    if (end == text.size()) break;
    start = end + 1;
  }
  MeasureLines(settings);
}

// Where a new line may begin, by the rules of each script: between Chinese characters, between Thai words.
static const std::vector<int>& FindBreaks(std::u16string_view text) {
  UErrorCode error = U_ZERO_ERROR;
  static UBreakIterator* const finder = ubrk_open(UBRK_LINE, "", nullptr, 0, &error);
  static std::vector<int> breaks;
  breaks.clear();
  if (finder) ubrk_setText(finder, text.data(), static_cast<int32_t>(text.size()), &error);
  if (finder && U_SUCCESS(error))
    for (int at = ubrk_first(finder); (at = ubrk_next(finder)) != UBRK_DONE;) breaks.push_back(at);
  return breaks;
}

void TextGenerator::BreakParagraph(std::u16string_view text, int start, int end, float limit) {
  float whole = 0;
  for (int i = start; i < end; ++i) whole += units_[i].advance;
  if (whole <= limit) return EndLine(start, end, false, text);

  // The rules see the text without its tags.
  static std::u16string shown;
  static std::vector<int> places;
  shown.clear();
  places.clear();
  for (int i = start; i < end; ++i)
    if (!units_[i].isTag) {
      shown += glyphs_[i] || units_[i].advance == 0 ? text[i] : u'\uFFFC';
      places.push_back(i);
    }
  const std::vector<int>& breaks = FindBreaks(shown);

  const int count = static_cast<int>(shown.size());
  size_t next = 0;  // among the breaks
  int first = 0, lastBreak = 0;
  float width = 0;
  for (int i = 0; i < count; ++i) {
    while (next < breaks.size() && breaks[next] <= i) lastBreak = breaks[next++];
    width += units_[places[i]].advance;
    if (width <= limit || i == first || shown[i] == u' ' || units_[places[i]].advance == 0) continue;
    const int from = lastBreak > first ? lastBreak : i;  // a word longer than the line is cut
    EndLine(first == 0 ? start : places[first], places[from], true, text);
    first = from;
    width = 0;
    i = from - 1;
  }
  EndLine(first == 0 ? start : places[first], end, false, text);
}

void TextGenerator::EndLine(int start, int end, bool isWrapped, std::u16string_view text) {
  Line line;
  line.start = start;
  // Blanks at a break hang over the edge.
  while (isWrapped && end > start && (units_[end - 1].isTag || text[end - 1] == u' ')) --end;
  for (int i = start; i < end; ++i) line.width += units_[i].advance;
  lines_.push_back(line);
}

// How high each line is: as its largest part.
void TextGenerator::MeasureLines(const TextSettings& settings) {
  const int size = static_cast<int>(std::lround(settings.size * settings.pixelsPerUnit));
  const auto ascent = float(font_->Ascent(size)), height = float(font_->LineHeight(size));
  auto run = runs_.begin();
  for (size_t i = 0; i < lines_.size(); ++i) {
    Line& line = lines_[i];
    const int end = i + 1 < lines_.size() ? lines_[i + 1].start : static_cast<int>(glyphs_.size());
    float above = 0, below = 0;
    while (run != runs_.end() && run->end <= line.start) ++run;
    for (auto each = run; each != runs_.end() && each->start < end; ++each) {
      const float under = each->height - each->ascent;
      above = std::max({above, each->ascent, each->quad.y - under});
      below = std::max(below, under);
    }
    line.ascent = above > 0 ? above : ascent;
    line.height = above > 0 ? above + below : height;
  }
}

float TextGenerator::Height(const TextSettings& settings) const {
  float height = 0;
  for (size_t i = 0; i + 1 < lines_.size(); ++i)
    height += std::round(lines_[i].height * settings.lineSpacing);
  return height + lines_.back().height;
}

// ---------------------------------------------------------------- geometry

void TextGenerator::Place(const TextSettings& settings) {
  const Vector2 extents = settings.extents;
  const float upperEdge = (1 - settings.pivot.y) * extents.y, lowerEdge = upperEdge - extents.y;
  const float fraction = FractionAbove(settings.anchor);
  float top = std::round(upperEdge - (extents.y - Height(settings)) * fraction);
  for (size_t i = 0; i < lines_.size(); ++i) {
    Line& line = lines_[i];
    line.top = top;
    line.isHidden = settings.truncates && i > 0 && top - line.height < lowerEdge - 0.5f;
    top -= std::round(line.height * settings.lineSpacing);

    const int end = i + 1 < lines_.size() ? lines_[i + 1].start : static_cast<int>(units_.size());
    float pen =
        std::round(-settings.pivot.x * extents.x + (extents.x - line.width) * FractionLeft(settings.anchor));
    for (int unit = line.start; unit < end; ++unit) {
      units_[unit].cursor = {pen, line.top};
      pen += units_[unit].advance;
    }
  }
  if (!settings.alignsByGeometry) return;

  float high = -std::numeric_limits<float>::infinity(), low = -high;
  const auto reach = [&](const Line& line, float bottom, float height) {
    if (height <= 0 || line.isHidden) return;
    bottom += line.top - line.ascent;
    low = std::min(low, bottom);
    high = std::max(high, bottom + height);
  };
  for (size_t i = 0, line = 0; i < glyphs_.size(); ++i) {
    while (line + 1 < lines_.size() && lines_[line + 1].start <= static_cast<int>(i)) ++line;
    if (glyphs_[i]) reach(lines_[line], float(glyphs_[i]->bottom), float(glyphs_[i]->height));
  }
  for (const Run& run : runs_) reach(lines_[LineOf(run.start)], run.QuadBottom(), run.quad.y);
  if (high < low) return;
  const float by = std::round(upperEdge - (extents.y - (high - low)) * fraction - high);
  for (Line& line : lines_) line.top += by;
  for (Unit& unit : units_) unit.cursor.y += by;
}

void TextGenerator::BuildVertices() {
  vertices_.resize(units_.size() * 4);
  auto run = runs_.begin();
  size_t line = 0;
  for (size_t i = 0; i < units_.size(); ++i) {
    const int unit = static_cast<int>(i);
    while (line + 1 < lines_.size() && lines_[line + 1].start <= unit) ++line;
    while (run != runs_.end() && run->end <= unit) ++run;
    const bool isShown = run != runs_.end() && run->start <= unit && !lines_[line].isHidden;
    const uint32_t color = isShown ? run->style.color : 0xFFFFFFFF;
    const Vector2 pen{units_[i].cursor.x, lines_[line].top - lines_[line].ascent};

    Rect area{pen.x, pen.y, 0, 0}, texture;
    if (isShown && run->quad.x > 0) {
      area = {pen.x, pen.y + run->QuadBottom(), run->quad.x, run->quad.y};
    } else if (const Glyph* glyph = isShown ? glyphs_[i] : nullptr; glyph && glyph->width > 0) {
      area = {pen.x + float(glyph->left), pen.y + float(glyph->bottom), float(glyph->width),
              float(glyph->height)};
      texture = glyph->textureArea;
    }
    PaintVertex* corners = &vertices_[i * 4];
    corners[0] = {{area.Left(), area.Top()}, {texture.Left(), texture.Top()}, color};
    corners[1] = {{area.Right(), area.Top()}, {texture.Right(), texture.Top()}, color};
    corners[2] = {{area.Right(), area.Bottom()}, {texture.Right(), texture.Bottom()}, color};
    corners[3] = {{area.Left(), area.Bottom()}, {texture.Left(), texture.Bottom()}, color};
  }
}

// ---------------------------------------------------------------- carets

int TextGenerator::LineOf(int unit) const {
  const auto after = std::ranges::upper_bound(lines_, unit, {}, &Line::start);
  return std::max(0, static_cast<int>(after - lines_.begin()) - 1);
}

int TextGenerator::UnitAt(Vector2 point) const {
  if (lines_.empty()) return 0;
  size_t line = 0;
  while (line + 1 < lines_.size() && lines_[line + 1].top >= point.y) ++line;
  // Not behind the blank or the break that ends a line.
  const int end = line + 1 < lines_.size() ? lines_[line + 1].start - 1 : static_cast<int>(units_.size()) - 1;
  for (int unit = lines_[line].start; unit < end; ++unit)
    if (units_[unit].advance > 0 && point.x < units_[unit].cursor.x + units_[unit].advance / 2) return unit;
  return end;
}

}  // namespace engine
