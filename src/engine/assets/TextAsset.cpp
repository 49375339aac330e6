#include "engine/assets/TextAsset.h"

namespace engine {

std::string TextAsset::Text() const {
  constexpr std::string_view mark = "\xEF\xBB\xBF";
  return bytes_.substr(bytes_.starts_with(mark) ? mark.size() : 0);
}

}  // namespace engine
