#pragma once

#include <string>

#include "tools/pack/Catalog.h"
#include "tools/pack/LayoutScope.h"

// Expands layouts, the short sources of templates and scenes (docs/layouts.md), into the JSON that the client
// reads. Throws std::runtime_error, which begins with the file and line that is wrong.
class Layouts {
 public:
  static constexpr std::string_view ending = ".layout", sceneEnding = ".scene.layout",
                                    sharedEnding = ".parts";

  explicit Layouts(const Catalog& catalog) : catalog_(catalog) {}

  // The values and parts of this file are known to all that are read after it.
  void Share(const std::string& file);
  // The file's topmost objects. The assets that they name are looked up by Resolve.
  engine::Json Expand(const std::string& file) const;
  // For objects that go into the bundle `home`.
  void Resolve(engine::Json& json, const std::string& home) const;

 private:
  const Catalog& catalog_;
  LayoutScope shared_;
};
