#pragma once

#include <memory>
#include <string>

#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Text;
}

// Shows the log on the screen, the newest line first.
class GameDebug : public engine::Behaviour {
 public:
  static inline std::string logText = "log：";

 private:
  friend void Describe(engine::Class<GameDebug>& type);

  void OnCreated() override;
  void OnStep() override;
  void Add(const std::string& text);

  bool showLog = false;
  engine::Ref<engine::Text> te;
  std::shared_ptr<void> subscription;
};
