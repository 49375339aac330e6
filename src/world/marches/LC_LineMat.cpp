#include "world/marches/LC_LineMat.h"

#include "engine/core/Class.h"

void Describe(engine::Class<LC_LineMat>& type) {
  using T = LC_LineMat;
  type.Base<engine::Component>()
      .Field<&T::m_kMatSpeedOne>()
      .Field<&T::m_kMatSpeedTwo>()
      .Field<&T::m_kMatSpeedFour>()
      .Field<&T::m_kMatSpeedEight>();
}
