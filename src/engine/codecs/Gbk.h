#pragma once

#include <string>
#include <string_view>

namespace engine {

// Between UTF-8 and GBK. What can't be converted becomes U+FFFD in UTF-8 and "?" in GBK.
std::string GbkToUtf8(std::string_view bytes);
std::string Utf8ToGbk(std::string_view text);

}  // namespace engine
