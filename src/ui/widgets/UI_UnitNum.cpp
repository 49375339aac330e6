#include "ui/widgets/UI_UnitNum.h"

#include "engine/core/Class.h"

void Describe(engine::Class<UI_UnitNum>& type) {
  using T = UI_UnitNum;
  type.Base<engine::Behaviour>().Field<&T::m_kFollow>().Field<&T::m_kNum>();
}
