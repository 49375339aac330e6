#include "engine/core/Singletons.h"

#include <algorithm>
#include <vector>

namespace engine {
namespace {

struct Entry {
  Singletons::Lifetime lifetime;
  const void* key;
  void (*drop)();
};

// The oldest first.
std::vector<Entry>& Entries() {
  static std::vector<Entry> entries;
  return entries;
}

}  // namespace

void Singletons::EndGame() {
  std::vector<Entry>& entries = Entries();
  // Looked for anew each time, since a destructor may make or drop another one.
  while (true) {
    const auto newest = std::ranges::find(entries.rbegin(), entries.rend(), Lifetime::Game, &Entry::lifetime);
    if (newest == entries.rend()) return;
    newest->drop();
  }
}

void Singletons::EndApp() {
  while (!Entries().empty()) {
    Entries().back().drop();
    FreeReleased();
  }
}

void Singletons::Remember(Lifetime lifetime, const void* key, void (*drop)()) {
  Entries().push_back({lifetime, key, drop});
}

bool Singletons::Forget(const void* key) {
  return std::erase_if(Entries(), [key](const Entry& entry) { return entry.key == key; }) > 0;
}

}  // namespace engine
