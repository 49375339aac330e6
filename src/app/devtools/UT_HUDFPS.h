#pragma once

#include "engine/scene/SceneObject.h"

namespace engine {
class Text;
}

// Shows the frame rate and the servers on a panel for developers.
class UT_HUDFPS : public engine::Behaviour {
 private:
  friend void Describe(engine::Class<UT_HUDFPS>& type);

  static bool IsShown();
  void OnStarted() override;
  void OnStep() override;

  engine::Ref<engine::SceneObject> m_kDebugNode;
  engine::Ref<engine::Text> m_kFPSLabel;
  engine::Ref<engine::Text> m_kSystemMemoryLabel;
  engine::Ref<engine::Text> m_kGraphicsMemoryLabel;
  engine::Ref<engine::Text> m_kClientInfo;
  float updateInterval = 0.5f;

  float accum = 0;  // sum of the rates of all frames since the last text
  int frames = 0;
  float timeleft = 0;
};
