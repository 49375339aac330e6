#include "ui/anim/UI_GetAssetIcon.h"

#include "engine/core/Class.h"
#include "ui/helpers/UI_BezierHelper.h"
#include "ui/helpers/UI_Helper.h"

using engine::Vector3;

void UI_GetAssetIcon::_show(bool bShow) {
  if (m_kIcon) m_kIcon->Owner()->SetActive(bShow);
}

void UI_GetAssetIcon::Reuse() {
  _show(false);
  m_kAnimationData.clear();
  m_iCurAnimationIndex = 0;
  m_bStartAnimation = false;
  m_fDelayDuration = 0;
  GetTransform().SetLocalPosition({});
}

void UI_GetAssetIcon::SetIcon(const std::string& kIconName) {
  if (m_kIcon) m_kIcon->SetTexture(UI_Helper::AllocTexture(kIconName));
}

void UI_GetAssetIcon::SetAnimationData(const std::vector<Vector3>& kData, float fDelayDuration) {
  m_kAnimationData.insert(m_kAnimationData.end(), kData.begin(), kData.end());
  m_iCurAnimationIndex = 0;
  m_kTimer.Init(0.03f);
  m_bFinish = false;
  m_fDelayDuration = fDelayDuration;
  m_bStartAnimation = true;
  _show(true);
}

void UI_GetAssetIcon::Fly(const std::string& kIconName, const Vector3& kStart, const Vector3& kEnd,
                          float fRange, int32_t iSegmentNum, float fDelayDuration) {
  Reuse();
  SetIcon(kIconName);
  const Vector3 way = kEnd - kStart;
  const Vector3 aside = Vector3{-way.y, way.x, way.z}.Normalized();
  const Vector3 control = kStart + way / 2 + aside * fRange;
  SetAnimationData(UI_BezierHelper::GetBeizerList(kStart, control, kEnd, iSegmentNum), fDelayDuration);
  GetTransform().SetPosition(kStart);  // where it waits
}

void UI_GetAssetIcon::OnStep() {
  if (!m_bStartAnimation || --m_fDelayDuration > 0 || !m_kTimer.IsExpire()) return;
  if (m_iCurAnimationIndex < m_kAnimationData.size()) {
    GetTransform().SetPosition(m_kAnimationData[m_iCurAnimationIndex++]);
    return;
  }
  m_bFinish = true;
  m_bStartAnimation = false;
  _show(false);
}

void Describe(engine::Class<UI_GetAssetIcon>& type) {
  type.Base<engine::Behaviour>().Field<&UI_GetAssetIcon::m_kIcon>();
}
