#include "city/scene/UI_MoveBuildingArrow.h"

#include "engine/core/Class.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

void UI_MoveBuildingArrow::SetTarget(engine::Transform* target, float width, float height) {
  const auto follow = [target](UI_Utility_FollowTransform& arrow, float x, float z) {
    arrow.m_kWorldOffset = {x, 0, z};
    arrow.SetTargetTransform(target);
  };
  follow(*LeftUpArrow, width, 2 * height);
  follow(*RightUpArrow, 2 * width, height);
  follow(*LeftDownArrow, 0, height);
  follow(*RightDownArrow, width, 0);
}

void Describe(engine::Class<UI_MoveBuildingArrow>& type) {
  using T = UI_MoveBuildingArrow;
  type.Base<engine::Behaviour>()
      .Field<&T::LeftUpArrow>()
      .Field<&T::RightUpArrow>()
      .Field<&T::LeftDownArrow>()
      .Field<&T::RightDownArrow>()
      .Method<&T::SetTarget>();
}
