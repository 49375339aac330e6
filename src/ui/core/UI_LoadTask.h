#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/Behaviour.h"

// Makes screens out of their templates.
class UI_LoadTask : public engine::Behaviour {
 public:
  using LoadCallBack = engine::Callback<void(const std::string& eUIType, engine::SceneObject* kRoot)>;

  // The screen is there on return. Without such a template the callback isn't called.
  void StartTask(const std::string& resName, const std::string& uiType, int32_t uiCanvasLayer,
                 LoadCallBack kCallBack);
  // How many wait: none ever does.
  int32_t GetTaskQueenNum() const { return 0; }

 private:
  friend void Describe(engine::Class<UI_LoadTask>& type);
};
