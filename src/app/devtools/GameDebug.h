#pragma once

#include <memory>
#include <string>

#include "engine/core/Log.h"
#include "engine/graphics/Painter.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Text;
}

// Shows the log on the screen, the newest line first.
class GameDebug : public engine::Behaviour, private engine::Layered {
 public:
  static inline std::string logText = "log：";

 private:
  friend void Describe(engine::Class<GameDebug>& type);

  void OnCreated() override;
  void OnEnabled() override { JoinDrawing(); }
  void OnDisabled() override { LeaveDrawing(); }
  void Add(const std::string& text);

  int SortingOrder() const override { return INT32_MAX; }
  void Paint(engine::Painter& painter, const engine::Camera* camera) override;

  bool showLog = false;
  engine::Ref<engine::Text> te;
  std::shared_ptr<void> subscription;
};
