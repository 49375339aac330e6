#pragma once

#include "engine/core/Convert.h"

// Records that scripts, and other calls by name, get by a mere pointer.
namespace engine {

namespace detail {

using ShareRecord = std::shared_ptr<void> (*)(void* record);
void AddShared(const ClassInfo* type, ShareRecord share);

}  // namespace detail

// For the description of a class that derives from std::enable_shared_from_this: whoever gets such a record
// becomes one of its owners. All others must outlast the scripts, as managers and the rows of tables do.
template <class T>
void ShareRecords() {
  detail::AddShared(classOf<T>, [](void* record) -> std::shared_ptr<void> {
    return static_cast<T*>(record)->shared_from_this();
  });
}

// The record for somebody who may keep it.
std::shared_ptr<void> Share(void* record, const ClassInfo* type);

}  // namespace engine
