#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class SpriteRenderer;
class WorldText;
}  // namespace engine
class LC_Building_Base;

// The name that stands over a building while the view is dragged.
class UI_BuildingTitleName_3D : public engine::Behaviour {
 public:
  // It becomes a child of the building, and is hidden.
  void Init(LC_Building_Base* building);
  // These move the background, with the name on it, into and out of sight.
  void ShowTitle();
  void HideTitle();
  // These switch the whole object.
  void Enable();
  void Disable();

  engine::Ref<engine::Transform> m_kMainTrans, m_kTitleBg;
  engine::Ref<engine::SpriteRenderer> m_kTitleBgImage;
  engine::Ref<engine::WorldText> m_kTitleTxt;

 private:
  friend void Describe(engine::Class<UI_BuildingTitleName_3D>& type);

  bool showState = true;
};
