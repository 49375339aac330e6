#pragma once

#include <memory>
#include <string>

#include "engine/scene/Scene.h"

namespace MapEditorNS {

// Makes the editor's components, and those of the engine that its scene and resources use, known by name.
void RegisterClasses();

// The editing scene as a file, in the form of the game's scenes (docs/content.md).
class SceneFile : private engine::SceneSource {
 public:
  // Loads it in place of all scenes and runs one frame. Throws for anything in it that is unknown or wrong.
  explicit SceneFile(const std::string& path);
  ~SceneFile() override;

  // The file with what has changed in the scene since. Blocks, the main city's cells and loaded models are
  // left out.
  std::string Text() const;

 private:
  class Sources;

  bool Has(const std::string&) override { return true; }
  void Build(const std::string& path) override;

  std::unique_ptr<Sources> sources_;
};

}  // namespace MapEditorNS
