#include "util/UT_Shape.h"

#include "engine/core/Class.h"

void Describe(engine::Class<UT_Shape_Circle>& type) {
  using T = UT_Shape_Circle;
  type.Scriptable().New<>().Field<&T::kCenter>().Field<&T::fRadius>().Method<&T::Clone>();
}

void Describe(engine::Class<UT_Shape_Fan>& type) {
  using T = UT_Shape_Fan;
  type.Scriptable()
      .New<>()
      .Field<&T::kCenter>()
      .Field<&T::kAxis>()
      .Field<&T::fRadius>()
      .Field<&T::fAngle>()
      .Field<&T::fRotWithY>()
      .Method<&T::Clone>();
}

void Describe(engine::Class<UT_Shape_Rect>& type) {
  using T = UT_Shape_Rect;
  type.Scriptable()
      .New<>()
      .Field<&T::kBase>()
      .Field<&T::kAxis>()
      .Field<&T::fHalfWidth>()
      .Field<&T::fHalfLength>()
      .Field<&T::fHalfHeight>()
      .Field<&T::fRotWithY>()
      .Method<&T::Clone>();
}
