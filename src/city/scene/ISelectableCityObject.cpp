#include "city/scene/ISelectableCityObject.h"

#include "engine/core/Class.h"

void Describe(engine::Class<ISelectableCityObject>& type) {
  using T = ISelectableCityObject;
  type.Base<engine::Behaviour>().Method<&T::GetPosRect>().Property<&T::IsSelected, &T::SetIsSelected>();
}
