#include "engine/codecs/Unicode.h"

#include <unicode/uchar.h>

namespace engine {
namespace {

constexpr char32_t damaged = 0xFFFD;

constexpr bool IsSurrogate(char32_t unit) {
  return unit >= 0xD800 && unit <= 0xDFFF;
}

}  // namespace

char32_t TakeCharacter(std::string_view& text) {
  const auto byte = [&](size_t place) { return static_cast<unsigned char>(text[place]); };
  const unsigned char first = byte(0);
  const size_t size = first < 0x80   ? 1
                      : first < 0xC2 ? 0
                      : first < 0xE0 ? 2
                      : first < 0xF0 ? 3
                      : first < 0xF5 ? 4
                                     : 0;
  char32_t character = size == 1 ? first : first & (0xFF >> (size + 1));
  bool whole = size > 0 && size <= text.size();
  for (size_t place = 1; whole && place < size; ++place) {
    whole = (byte(place) & 0xC0) == 0x80;
    character = character << 6 | (byte(place) & 0x3F);
  }
  constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
  whole = whole && character >= smallest[size] && character <= 0x10FFFF && !IsSurrogate(character);
  text.remove_prefix(whole ? size : 1);
  return whole ? character : damaged;
}

void AppendCharacter(std::string& text, char32_t character) {
  if (character > 0x10FFFF || IsSurrogate(character)) character = damaged;
  const auto rest = [&](int shift) { text += static_cast<char>(0x80 | (character >> shift & 0x3F)); };
  if (character < 0x80) {
    text += static_cast<char>(character);
  } else if (character < 0x800) {
    text += static_cast<char>(0xC0 | character >> 6);
    rest(0);
  } else if (character < 0x10000) {
    text += static_cast<char>(0xE0 | character >> 12);
    rest(6);
    rest(0);
  } else {
    text += static_cast<char>(0xF0 | character >> 18);
    rest(12);
    rest(6);
    rest(0);
  }
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  units.reserve(text.size());
  while (!text.empty()) {
    const char32_t character = TakeCharacter(text);
    if (character < 0x10000) {
      units += static_cast<char16_t>(character);
    } else {
      units += static_cast<char16_t>(0xD7C0 + (character >> 10));
      units += static_cast<char16_t>(0xDC00 | (character & 0x3FF));
    }
  }
  return units;
}

std::string ToUtf8(std::u16string_view text) {
  std::string bytes;
  bytes.reserve(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    char32_t character = text[i];
    const bool pair =
        (character & 0xFC00) == 0xD800 && i + 1 < text.size() && (text[i + 1] & 0xFC00) == 0xDC00;
    if (pair) character = 0x10000 + ((character & 0x3FF) << 10) + (text[++i] & 0x3FF);
    AppendCharacter(bytes, character);
  }
  return bytes;
}

bool IsInvisible(char32_t character) {
  const auto code = static_cast<UChar32>(character);
  return u_isUWhiteSpace(code) || u_iscntrl(code) ||
         u_hasBinaryProperty(code, UCHAR_DEFAULT_IGNORABLE_CODE_POINT);
}

bool IsBlank(std::string_view text) {
  while (!text.empty())
    if (!IsInvisible(TakeCharacter(text))) return false;
  return true;
}

size_t Utf16Length(std::string_view text) {
  size_t length = 0;
  while (!text.empty()) length += TakeCharacter(text) < 0x10000 ? 1 : 2;
  return length;
}

}  // namespace engine
