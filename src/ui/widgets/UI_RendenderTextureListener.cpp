#include "ui/widgets/UI_RendenderTextureListener.h"

#include "app/GameMain.h"
#include "app/lua/LC_LuaComponent.h"
#include "engine/core/Class.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "render/units/RD_ModelBase.h"

// What a surface's name holds, in the order of the model's parts.
static constexpr std::string_view parts[] = {"Head", "Chest", "Left_Forearm", "Right_Forearm", "Tummy"};

void UI_RendenderTextureListener::OnDrag(engine::PointerEvent& event) {
  if (event.button == 0 && m_bRotate)
    GameMain::Instance()->m_kUI3DRenderNode->Turn({0, -event.movement.x * m_fDragCoefficient, 0});
}

void UI_RendenderTextureListener::OnPointerClick(engine::PointerEvent& event) {
  if (event.button != 0 || (event.isDragging && m_bRotate)) return;  // the drag turned it
  if (m_bClickShowAnimator && m_bRaycast && Model() && !_raycast(event.position)) {
    m_kClickEmptySpaceEvent.Raise();
    CallScript();
  }
  m_kClickEvent.Raise();
  CallScript();
}

void UI_RendenderTextureListener::CallScript() const {
  if (!m_luaCom || m_luafuntionName.empty()) return;
  if (const engine::LuaFunction function = m_luaCom->GetLuaFunction(m_luafuntionName)) function();
}

engine::Ref<RD_ModelBase> UI_RendenderTextureListener::Model() {
  const engine::Ref<engine::Transform> node = GameMain::Instance()->m_kUI3DRenderNode;
  return node && node->ChildCount() > 0 ? node->ChildAt(0)->Get<RD_ModelBase>() : nullptr;
}

bool UI_RendenderTextureListener::_raycast(engine::Vector2 screenPoint) {
  const auto hit = engine::Physics::Cast(GameMain::Instance()->m_kUI3DRenderCamera->ScreenRay(screenPoint));
  if (!hit) return false;
  for (size_t part = 0; part < std::size(parts); ++part)
    if (hit->collider->Surface().find(parts[part]) != std::string::npos) {
      PlayModelAnimation(static_cast<int32_t>(part) + 1);
      break;
    }
  return true;
}

void UI_RendenderTextureListener::PlayModelAnimation(int32_t part) {
  const engine::Ref<RD_ModelBase> model = Model();
  if (!model || part < 1 || part > static_cast<int32_t>(std::size(parts))) return;
  model->PlayAnimation(model->GetResponseAnimationName(RD_ModelBase::ResponseAnimationType(part)), false,
                       model->GetAnimationPhase() >= 1);
}

void Describe(engine::Class<UI_RendenderTextureListener>& type) {
  using T = UI_RendenderTextureListener;
  type.Base<engine::UiPart>()
      .Scriptable()
      .Field<&T::m_bRaycast>()
      .Field<&T::m_bRotate>()
      .Field<&T::m_bClickShowAnimator>()
      .Field<&T::m_fDragCoefficient>()
      .Field<&T::m_kClickEvent>("onClick")
      .Field<&T::m_kClickEmptySpaceEvent>("onClickEmptyEvent")
      .Field<&T::m_luaCom>()
      .Field<&T::m_luafuntionName>()
      .Field<&T::m_kSlider>()
      .Method<&T::PlayModelAnimation>();
}
