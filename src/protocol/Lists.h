#pragma once

#include <memory>
#include <vector>

#include "engine/core/OrderedMap.h"

namespace Protocol {

// Files the messages of a list under one of their fields, in their order. Of a repeated value the last one
// counts.
template <class M, class K>
engine::OrderedMap<K, std::shared_ptr<M>> FileBy(K M::* field, const std::vector<std::shared_ptr<M>>& list) {
  engine::OrderedMap<K, std::shared_ptr<M>> filed;
  for (const auto& message : list) filed.Set((*message).*field, message);
  return filed;
}

}  // namespace Protocol
