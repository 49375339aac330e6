#pragma once

#include "engine/graphics/Camera.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/UiPart.h"

// Keeps a part of a screen over a point of the world. Its anchors lie in the middle of the canvas.
class UI_Utility_FollowTransform : public engine::UiPart {
 public:
  engine::Ref<engine::Camera> followCamera;  // none: whichever the game looks through
  engine::Vector3 m_kWorldOffset;            // from the target
  engine::Vector3 m_kRelativeOffset;         // on the canvas

  engine::Transform* TargetTransform() const { return m_kTargetTransform; }
  void SetTargetTransform(engine::Transform* kTarget);
  void Clear();
  void UpdatePos();

 private:
  friend void Describe(engine::Class<UI_Utility_FollowTransform>& type);

  void OnLateStep() override { UpdatePos(); }

  engine::Ref<engine::Transform> m_kTargetTransform;
};
