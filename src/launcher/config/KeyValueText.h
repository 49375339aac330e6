#pragma once

#include <functional>
#include <string_view>

// Reads the launcher's settings files: lines of a key, "=" and a value. Any other line is skipped with a
// warning that begins with the reader's name. A key that comes again is handed over again.
void ReadKeyValues(std::string_view text, std::string_view reader,
                   const std::function<void(std::string_view key, std::string_view value)>& take);
