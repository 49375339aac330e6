#pragma once

#include "engine/graphics/Camera.h"
#include "engine/scene/SceneObject.h"
#include "render/animation/AnimationName.h"

class RD_Visible_Animator;

enum class Unit_Type { Unit_Infantry = 1, Unit_Armor = 2, Unit_Tank = 3, Unit_Plane = 4 };

// A rig that films a unit: its child "SpriteRenderCamera" looks at the model below its child "Sprite".
class RD_SpriteRender : public engine::Behaviour {
 public:
  void Init(engine::RenderTexture* renderTexture, int32_t unitId, AnimationName action, int32_t angle);
  void SetRenderTex(engine::RenderTexture* renderTexture);
  // Puts a built-in model into the rig. Null when there is none.
  engine::Ref<RD_Visible_Animator> loadUnit(Unit_Type unitType, int32_t level);

  // Pixels of the square picture.
  int32_t Width() const { return width; }
  void SetWidth(int32_t pixels) { width = pixels; }

 private:
  friend void Describe(engine::Class<RD_SpriteRender>& type);

  void OnCreated() override;

  engine::Ref<engine::Camera> m_kCamera;
  engine::Ref<engine::Transform> m_kMeshRoot;
  engine::Ref<RD_Visible_Animator> m_kAnimator;
  engine::Held<engine::RenderTexture> m_kRenderTex;
  int32_t width = 128;
};
