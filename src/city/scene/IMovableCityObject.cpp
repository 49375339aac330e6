#include "city/scene/IMovableCityObject.h"

#include "engine/core/Class.h"
#include "render/RD_RendererCombineManager.h"

void IMovableCityObject::MergeModel() const {
  if (const auto meshes = RD_RendererCombineManager::Instance()) meshes->CombineBuilding(GetMeshObject());
}

void IMovableCityObject::SeparateModel() const {
  if (const auto meshes = RD_RendererCombineManager::Instance()) meshes->DeleteBuilding(GetMeshObject());
}

void Describe(engine::Class<IMovableCityObject>& type) {
  using T = IMovableCityObject;
  type.Base<ISelectableCityObject>()
      .Property<&T::IsBuildNew>()
      .Property<&T::CanDrag, &T::SetCanDrag>()
      .Property<&T::CanDrop, &T::SetCanDrop>()
      .Property<&T::IsDraging, &T::SetIsDraging>()
      .Method<&T::SetPos>()
      .Method<&T::GetMeshObject>()
      .Method<&T::ShowMovingArrow>()
      .Method<&T::HideMovingArrow>()
      .Method<&T::OnDragBegin>()
      .Method<&T::OnDraging>()
      .Method<&T::OnDragFinsh>()
      .Method<&T::TryConfirmPos>()
      .Method<&T::CancelMove>();
}
