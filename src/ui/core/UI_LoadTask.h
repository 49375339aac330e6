#pragma once

#include <queue>
#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/Behaviour.h"

// Makes screens out of their templates, at once.
class UI_LoadTask : public engine::Behaviour {
 public:
  using LoadCallBack = engine::Callback<void(const std::string& eUIType, engine::SceneObject* kRoot)>;
  struct UI_TaskEntry {
    std::string m_kResName;  // the template's path
    std::string m_eUIType;
    int32_t m_kUiCanvasLayer = 0;
    LoadCallBack m_kLoadCallBack;
  };

  // The callback is not called when there is no such template.
  void StartTask(const std::string& resName, const std::string& uiType, int32_t uiCanvasLayer,
                 LoadCallBack kCallBack);
  // How many wait; the scene manager goes on when none does.
  int32_t GetTaskQueenNum() const { return static_cast<int32_t>(m_kTaskQueen.size()); }
  void Clear();

 private:
  friend void Describe(engine::Class<UI_LoadTask>& type);

  void _load(const UI_TaskEntry& kEntry);

  bool m_bIsLoading = false;
  std::queue<UI_TaskEntry> m_kTaskQueen;
};
