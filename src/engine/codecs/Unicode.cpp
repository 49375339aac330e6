#include "engine/codecs/Unicode.h"

#include <unicode/uchar.h>
#include <unicode/utf16.h>
#include <unicode/utf8.h>

namespace engine {

char32_t TakeCharacter(std::string_view& text) {
  UChar32 character;
  size_t size = 0;
  U8_NEXT(text.data(), size, text.size(), character);
  const bool isDamaged = character < 0;
  text.remove_prefix(isDamaged ? 1 : size);
  return isDamaged ? 0xFFFD : character;
}

void AppendCharacter(std::string& text, char32_t character) {
  char bytes[U8_MAX_LENGTH];
  size_t size = 0;
  bool isNone = false;
  U8_APPEND(bytes, size, U8_MAX_LENGTH, character, isNone);
  text += isNone ? "\uFFFD" : std::string_view(bytes, size);
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  units.reserve(text.size());
  while (!text.empty()) {
    const char32_t character = TakeCharacter(text);
    if (U_IS_BMP(character)) {
      units += static_cast<char16_t>(character);
    } else {
      units += U16_LEAD(character);
      units += U16_TRAIL(character);
    }
  }
  return units;
}

std::string ToUtf8(std::u16string_view text) {
  std::string bytes;
  bytes.reserve(text.size());
  for (size_t i = 0; i < text.size();) {
    char32_t character;
    U16_NEXT(text, i, text.size(), character);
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
