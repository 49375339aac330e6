#pragma once

#include <string>
#include <string_view>

namespace engine {

// In lower case, two digits for each byte.
std::string Md5Text(std::string_view bytes);
std::string HexText(std::string_view bytes);

}  // namespace engine
