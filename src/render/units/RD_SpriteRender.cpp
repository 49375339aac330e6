/*
 * Films one unit into a texture. OnCreated finds the camera and the root of the model; Init then
 * sets the target, turns the root and starts the action. OnCreated must have found both, as Init
 * uses them unchecked. loadUnit puts a model below the same root but starts nothing.
 */
#include "render/units/RD_SpriteRender.h"

#include "engine/assets/Resources.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/graphics/Renderer.h"
#include "render/animation/RD_Visible_Animator.h"

void RD_SpriteRender::OnCreated() {
  m_kMeshRoot = GetTransform().Child("Sprite");
  if (const auto eye = GetTransform().Child("SpriteRenderCamera")) m_kCamera = eye->Get<engine::Camera>();
}

void RD_SpriteRender::Init(engine::RenderTexture* renderTexture, int32_t /*unitId*/, AnimationName action,
                           int32_t angle) {
  SetRenderTex(renderTexture);
  m_kCamera->ResetAspect();
  m_kMeshRoot->SetLocalAngles({0, static_cast<float>(angle), 0});
  // Searched anew at each Init, since the model below the root may have changed. Without an
  // animator the rig still has its target and angle, but no action starts.
  m_kAnimator = m_kMeshRoot->Owner()->GetBelow<RD_Visible_Animator>();
  if (!m_kAnimator) return;
  m_kAnimator->Init();
  m_kAnimator->PlayAnimation(action, true);
}

void RD_SpriteRender::SetRenderTex(engine::RenderTexture* renderTexture) {
  m_kRenderTex = renderTexture;
  m_kCamera->SetTarget(renderTexture);
}

engine::Ref<RD_Visible_Animator> RD_SpriteRender::loadUnit(Unit_Type unitType, int32_t level) {
  // Indexed by Unit_Type, which begins at 1, hence the empty first entry; values outside the enum
  // fall back on it. Unit_Tank at level 3 gives "C_Tank_T3_L".
  constexpr std::string_view kinds[] = {"", "C_Infantry_T", "C_Armor_T", "C_Tank_T", "C_Plane_T"};
  const auto index = static_cast<size_t>(unitType);
  const auto original = engine::Resources::Load<engine::SceneObject>(engine::Concat(
      R"(Art\Model\Character\Arms\)", kinds[index < std::size(kinds) ? index : 0], level, "_L"));
  if (!original) return nullptr;

  engine::SceneObject& model = engine::SceneObject::Copy(*original, m_kMeshRoot);
  model.SetActive(true);
  // The queue is changed on the model's own material, not on the shared one.
  if (const auto renderer = model.GetBelow<engine::Renderer>(); renderer && renderer->SharedMaterial())
    renderer->OwnMaterial()->SetQueue(200);
  return model.Get<RD_Visible_Animator>();
}

void Describe(engine::Class<RD_SpriteRender>& type) {
  type.Base<engine::Behaviour>().Field<&RD_SpriteRender::width>();
}
