#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Text;
}

// Shows a countdown on its object's text widget, or the time of the server.
class UT_TextTimer : public engine::Behaviour {
 public:
  using Callback = engine::Callback<void()>;

  engine::Text* pro_AttackText();
  // Both callbacks are called once, when the time is over.
  void SetReminingTime(uint64_t ulReminingTime, int32_t iParamLanguageID, Callback kTimeoutCallback,
                       Callback kLuaCallbak);
  // Stops it without calling the callbacks.
  void Reset();

  bool m_bDefalutServerTime = false;  // the server's time; to be set before the first frame
  float m_fUpdateFrequency = 1;       // seconds between two texts

 private:
  friend void Describe(engine::Class<UT_TextTimer>& type);

  void OnStarted() override;
  void OnStep() override;
  void ShowReminingTime(uint64_t ulSeconds);
  void ShowServerTime();

  uint64_t m_ulReminingTime = 0;
  int32_t m_iParamLanguageID = 0;  // of a text around the countdown, if above 0
  double m_fTimeTickMark = -1;     // of the last text; below 0 while stopped
  double m_fTimeStart = 0;
  engine::Ref<engine::Text> m_kAttackText;
  Callback m_kTimeoutCallback;
  Callback m_kLuaCallbak;
};
