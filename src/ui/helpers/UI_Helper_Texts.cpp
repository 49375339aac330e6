// Texts that must fit their widgets.
#include <algorithm>

#include "chat/public/LC_ChatController.h"
#include "engine/codecs/ColorText.h"
#include "engine/codecs/Unicode.h"
#include "engine/ui/text/Text.h"
#include "ui/helpers/UI_Helper.h"

using engine::Text;
using engine::ToUtf16;
using engine::ToUtf8;
using Units = std::u16string_view;

// How many units fit the limit; the width is theirs.
static size_t CountFitting(Text& widget, Units text, int32_t limit, int32_t& width) {
  std::vector<engine::Glyph*> glyphs(text.size());
  widget.GetFont()->Shape(text, widget.FontSize(), widget.Style(), glyphs);
  width = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    const int32_t advance = glyphs[i] ? glyphs[i]->advance : 0;
    if (width + advance > limit) return i;
    width += advance;
  }
  return text.size();
}

std::string UI_Helper::GetColorHexStr(Text* text) {
  return text ? engine::ColorDigits(text->GetColor()) : "FFFFFF";
}

int32_t UI_Helper::GetStrLength(std::string_view str) {
  return static_cast<int32_t>(engine::Utf16Length(str));
}

std::string UI_Helper::GetStringWidthAdvance(Text* text, const std::string& str, int32_t maxAdvance,
                                             int32_t& curAdvance) {
  curAdvance = 0;
  if (!text) return str;
  const std::u16string units = ToUtf16(str);
  return ToUtf8(Units(units).substr(0, CountFitting(*text, units, maxAdvance, curAdvance)));
}

// ---------------------------------------------------------------- coloured texts

// The same runs as ColorHtmlRegex finds in a text of small letters. Players write these texts, and matching
// such an expression takes a stack as deep as they are long.
struct ColoredRun {
  size_t start, inner, innerEnd, end;
};

// Behind the tag whose colour begins there; 0 when that is none.
static size_t EndOfColor(Units text, size_t start) {
  const auto isLetterOrDigit = [](char16_t unit) {
    return (unit >= 'a' && unit <= 'z') || (unit >= '0' && unit <= '9');
  };
  for (const size_t marks : {2, 1})  // "#" and perhaps a quote
    for (const size_t digits : {8, 7, 6}) {
      const size_t end = start + marks + digits;
      if (end < text.size() && text[end] == '>' && text.substr(start, marks).find('\n') == Units::npos &&
          std::ranges::all_of(text.substr(start + marks, digits), isLetterOrDigit))
        return end + 1;
    }
  return 0;
}

// The next one; all at the text's end when there is none.
static ColoredRun FindColoredRun(Units text, size_t from) {
  constexpr Units opening = u"<color=", closing = u"</color>";
  for (size_t at = text.find(opening, from); at != Units::npos; at = text.find(opening, at + 1)) {
    const size_t inner = EndOfColor(text, at + opening.size());
    if (!inner) continue;
    const size_t end = text.find(closing, inner);
    if (end == Units::npos) break;
    if (text.substr(inner, end - inner).find('\n') == Units::npos)
      return {at, inner, end, end + closing.size()};
  }
  return {text.size(), text.size(), text.size(), text.size()};
}

std::string UI_Helper::CutOffText(Text* text, const std::string& str, const std::string& suffix) {
  if (!text) return str + suffix;
  const std::u16string whole = ToUtf16(LC_ChatController::SubStringShow(str));
  std::u16string small = whole;
  for (char16_t& unit : small)
    if (unit >= 'A' && unit <= 'Z') unit += 'a' - 'A';

  int32_t width = 0;
  CountFitting(*text, ToUtf16(suffix), INT32_MAX, width);
  int32_t room = static_cast<int32_t>(text->GetRect().Size().x) - width;
  std::u16string result;
  const auto part = [&](size_t start, size_t end) { return Units(whole).substr(start, end - start); };
  // False when something had to be cut.
  const auto add = [&](size_t start, size_t end) {
    const size_t fitting = CountFitting(*text, part(start, end), room, width);
    result += part(start, start + fitting);
    room -= width;
    return fitting == end - start;
  };

  bool fits = true;
  for (size_t at = 0; fits && at < whole.size();) {
    const ColoredRun run = FindColoredRun(small, at);
    fits = add(at, run.start);
    if (fits) {
      result += part(run.start, run.inner);
      fits = add(run.inner, run.innerEnd);
      result += part(run.innerEnd, run.end);
    }
    at = run.end;
  }
  const std::string shown = ToUtf8(result);
  text->SetContent(fits ? shown : shown + suffix);
  return shown + suffix;
}
