#pragma once

#include "engine/gestures/Gestures.h"
#include "engine/scene/Behaviour.h"

class LC_SceneBase;

// Turns a tap on the small map of the world into a jump to that tile. The map is turned a quarter: columns of
// tiles run along the world's x, but against its plane's z.
class LC_SmallWorldMapController : public engine::Behaviour {
 public:
  // The city or the world, whichever is shown; only they have a small map.
  static engine::Ref<LC_SceneBase> Scene();
  // Puts the small map away with the screens that may have led to it, and shows the main screen.
  static void ReturnToMainScreen();
  // For a change of scene: the same if the overview is open. A map that a script has shown just goes.
  static void CloseOverview();
  // From the world or from any other scene.
  static void ShowWorldAt(int32_t iTileID);

  virtual void OnTap(const engine::TapGesture& gesture);

 private:
  friend void Describe(engine::Class<LC_SmallWorldMapController>& type);

  void OnStarted() override;
  void OnEnabled() override;
  void OnDisabled() override;

  engine::Ref<engine::Transform> m_kBoundLeftBottom, m_kBoundRightTop;
};
