#include "ui/widgets/UI_MainCitySkinScaleScroll.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"

float UI_MainCitySkinScaleScroll::_distanceOf(const engine::SceneObject& row) const {
  const engine::Rect view = ViewArea();
  const float x = View().ToLocal(row.GetTransform().Position()).x;
  return view.width > 0 ? std::abs(x - view.Center().x) / (view.width / 2) : 0;
}

int32_t UI_MainCitySkinScaleScroll::MiddleIndex() const {
  if (Rows().empty()) return -1;
  const auto nearest =
      std::ranges::min_element(Rows(), {}, [this](const auto& row) { return _distanceOf(*row); });
  return FirstIndex() + static_cast<int32_t>(nearest - Rows().begin());
}

void UI_MainCitySkinScaleScroll::OnLateStep() {
  RowList::OnLateStep();
  for (const engine::Ref<engine::SceneObject>& row : Rows())
    row->GetTransform().SetLocalScale(engine::Vector3::One() *
                                      std::lerp(1.0f, m_fEdgeScale, engine::Clamp01(_distanceOf(*row))));
}

void Describe(engine::Class<UI_MainCitySkinScaleScroll>& type) {
  using T = UI_MainCitySkinScaleScroll;
  type.Base<engine::RowList>().Scriptable().Field<&T::m_fEdgeScale>().Property<&T::MiddleIndex>();
}
