#include "city/scene/ConfirmPanel.h"

#include "render/RD_Helper.h"
#include "ui/core/UI_Manager.h"
#include "ui/lua/ScreenScript.h"

using engine::SceneObject;

void ConfirmPanel::Open(const std::string& id, engine::Callback<void(SceneObject*)> onOpen) {
  if (const engine::Ref<SceneObject> panel = UI_Manager::Instance()->GetUISystem(id)) return onOpen(panel);
  UI_Manager::Instance()->LoadUISystem(id, std::move(onOpen));
}

void ConfirmPanel::Place(SceneObject* panel, const engine::Vector3& point) {
  if (!panel) return;
  engine::Transform& place = panel->GetTransform();
  place.SetPosition(RD_Helper::TransWorldPosToUIPos(point));
  const engine::Vector3 local = place.LocalPosition();
  place.SetLocalPosition({local.x, local.y, 0});
}

void ConfirmPanel::SetCanConfirm(SceneObject* panel, bool value) {
  if (panel) ScreenScript::Call(*panel, "SetConfirmBtnInteractive", value, true);
}
