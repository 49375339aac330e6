#pragma once

#include <string>

#include "engine/scene/SceneObject.h"

// The way out of the opening cut scene: a tap anywhere reveals the button that skips it.
class OnSkip : public engine::Behaviour {
 public:
  // Unloads the cut scene, begins to load the scene that follows it and tells the telemetry how it ended.
  static void LeaveForLogin(const std::string& kCutScene, const std::string& kNextScene,
                            const std::string& kTag);

  void OnButtonFullScreen();
  void skip();

 private:
  friend void Describe(engine::Class<OnSkip>& type);

  void _showSkip(bool bShow) { m_kSkipNode->SetActive(bShow); }

  engine::Ref<engine::SceneObject> m_kSkipNode, m_FullButton;
};
