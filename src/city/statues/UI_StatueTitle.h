#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class RectTransform;
class Text;
}  // namespace engine
class LC_StatueObject;

// Floats over a statue and names its bonus.
class UI_StatueTitle : public engine::Behaviour {
 public:
  void Init(LC_StatueObject* statue);
  void UnInit();
  // These move the background into and out of sight.
  void ShowTitle();
  void HideTitle();
  // These switch the whole object.
  void Enable();
  void Disable();

  engine::Ref<engine::RectTransform> m_kMainTrans, m_kBGTrans;
  engine::Ref<engine::Text> StatueNameText;

 private:
  friend void Describe(engine::Class<UI_StatueTitle>& type);

  void OnLateStep() override;
  void OnDestroyed() override { UnInit(); }
  void _refreshText();

  engine::Ref<LC_StatueObject> m_kStatue;
};
