#include "battle/classic/units/LC_BattleUnitFollow.h"

#include "engine/core/Class.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/SceneObject.h"

void LC_BattleUnitFollow::OnStep() {
  const engine::Vector2 point(CurrentCamera->WorldToScreen(GetTransform().Position()));
  const engine::Vector2 screen = engine::Screen::Current().Size();
  rectTransform->SetPosition(point + offset);
  rectTransform->Owner()->SetActive(point.x >= 0 && point.x <= screen.x && point.y >= 0 &&
                                    point.y <= screen.y);
}

void Describe(engine::Class<LC_BattleUnitFollow>& type) {
  using T = LC_BattleUnitFollow;
  type.Base<engine::Behaviour>().Field<&T::offset>().Field<&T::CurrentCamera>().Field<&T::rectTransform>();
}
