#pragma once

#include <set>
#include <string>

#include "engine/codecs/Text.h"
#include "engine/core/Log.h"

namespace cells {

// Logs a cell that can't be read, once however often it is tried. Main thread only.
inline void ReportMalformed(std::string_view cell) {
  static std::set<std::string, std::less<>> reported;
  if (reported.emplace(cell).second)
    engine::Log::Error(engine::Concat("Malformed cell in the tables: ", cell));
}

}  // namespace cells
