#pragma once

#include <string>
#include <string_view>

namespace engine {

// Takes the next character off the front of a UTF-8 text, which must not be empty. A damaged byte comes as
// U+FFFD.
char32_t TakeCharacter(std::string_view& text);
// Adds a character as UTF-8; what is no character is added as U+FFFD.
void AppendCharacter(std::string& text, char32_t character);

std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
// Blanks, line breaks, and what only steers the characters beside it.
bool IsInvisible(char32_t character);
bool IsBlank(std::string_view text);  // nothing of it can be seen

// The length that scripts, servers and limits mean: a character beyond U+FFFF counts twice.
size_t Utf16Length(std::string_view text);

}  // namespace engine
