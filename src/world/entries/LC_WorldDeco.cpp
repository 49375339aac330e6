#include "world/entries/LC_WorldDeco.h"

#include "engine/core/Class.h"
#include "engine/scene/Transform.h"

void LC_WorldDeco::OnStarted() {
  m_kOldPos = GetTransform().LocalPosition();
  m_bInit = m_bEnable = true;
}

void LC_WorldDeco::SetEnableWithDistance(bool enable) {
  if (!m_bInit || enable == m_bEnable) return;
  m_bEnable = enable;
  GetTransform().SetLocalPosition(enable ? m_kOldPos : engine::Vector3(10000, 10000, 10000));
}

void LC_WorldDeco::_reset() {
  SetEnableWithDistance(true);
  m_bInit = m_bEnable = false;
}

void Describe(engine::Class<LC_WorldDeco>& type) {
  using T = LC_WorldDeco;
  type.Base<engine::Behaviour>().Field<&T::Width>().Field<&T::Height>().Field<&T::IsObstacle>();
}
