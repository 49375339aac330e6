/*
 * Offers an asset's bytes as text and describes the class's properties.
 */
#include "engine/assets/TextAsset.h"

#include "engine/core/Class.h"

namespace engine {

std::string TextAsset::Text() const {
  constexpr std::string_view mark = "\xEF\xBB\xBF";
  // Cuts one mark at the very start; Bytes still has it.
  return bytes_.substr(bytes_.starts_with(mark) ? mark.size() : 0);
}

void Describe(Class<TextAsset>& type) {
  type.Property<&TextAsset::Name, &TextAsset::SetName>()
      .Property<&TextAsset::Bytes>()
      .Property<&TextAsset::Text>();
}

}  // namespace engine
