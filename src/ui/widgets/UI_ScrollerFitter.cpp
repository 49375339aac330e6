#include "ui/widgets/UI_ScrollerFitter.h"

#include <algorithm>
#include <cmath>

#include "app/lua/LC_LuaComponent.h"
#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"

using engine::Bind;
using engine::SceneObject;

void UI_ScrollerFitter::OnStarted() {
  m_kScrollRect = Get<engine::RowList>();
  m_kScrollRect->SetMovement(engine::ScrollView::Movement::Unrestricted);
  m_kGrid = m_kScrollRect->Content()->Get<engine::GridGroup>();
  m_kScrollRect->DragBegan.Add(Bind<&UI_ScrollerFitter::_onBeginDrag>(this));
  m_kScrollRect->DragEnded.Add(Bind<&UI_ScrollerFitter::_onEndDrag>(this));
  m_kScrollRect->Added.Add(Bind<&UI_ScrollerFitter::_onItem>(this));
  m_kScrollRect->Removed.Add(Bind<&UI_ScrollerFitter::_onItem>(this));
  _computePages();
}

void UI_ScrollerFitter::_computePages() {
  const int count = m_kScrollRect->Count();
  const float cell = m_kGrid->CellSize().x, spacing = m_kGrid->Spacing().x;
  betweenDistance = cell + spacing;
  maxWidth = count < 1 ? 0 : static_cast<float>(count) * betweenDistance - spacing;
  const float way = maxWidth - cell;
  m_kPosArr.resize(count);
  for (int i = 0; i < count; ++i) m_kPosArr[i] = way == 0 ? 0 : static_cast<float>(i) * betweenDistance / way;
  if (m_kCreateToggle && m_kTogglePrefab) _makeToggles();
}

void UI_ScrollerFitter::_makeToggles() {
  SceneObject& original = *m_kTogglePrefab->Owner();
  original.SetActive(false);
  if (m_kToggleList.size() == m_kPosArr.size()) return;
  for (const auto& toggle : m_kToggleList)
    if (toggle) engine::Destroy(toggle->Owner());
  m_kToggleList.clear();
  for (size_t i = 0; i < m_kPosArr.size(); ++i) {
    SceneObject& copy = SceneObject::Copy(original, original.GetTransform().Parent());
    copy.SetActive(true);
    m_kToggleList.push_back(copy.Get<engine::Toggle>());
  }
  _showToggles();
}

void UI_ScrollerFitter::_showToggles() {
  for (int32_t i = 0; i < std::ssize(m_kToggleList); ++i)
    if (m_kToggleList[i]) m_kToggleList[i]->SetIsOn(i == m_kPosIndex);
}

void UI_ScrollerFitter::_onBeginDrag(float) {
  IsTweening = false;
  IsDraging = true;
}

// The faster it was thrown, the further it goes.
void UI_ScrollerFitter::_onEndDrag(float) {
  IsDraging = false;
  if (m_kPosArr.empty()) return;
  const float thrown = m_kScrollRect->Velocity().x / maxWidth * m_kSwipSpeed;
  const float target = m_kScrollRect->HorizontalPosition() - thrown;
  const auto distance = [target](float position) { return std::abs(position - target); };
  const auto nearest = std::ranges::min_element(m_kPosArr, {}, distance);
  m_kScrollRect->SetVelocity({});
  SetPosIndex(static_cast<int32_t>(nearest - m_kPosArr.begin()));
}

void UI_ScrollerFitter::SetPosIndex(int32_t iIndex) {
  if (IsDraging) return;
  m_kPosIndex = iIndex;
  if (iIndex >= 0 && iIndex < std::ssize(m_kPosArr)) {
    m_kTargetPos = m_kPosArr[iIndex];
    IsTweening = true;
    _showToggles();
  }
  if (m_kLuaComp) m_kLuaComp->GetLuaFunction("OnScrollerChange")(iIndex);
}

void UI_ScrollerFitter::OnStep() {
  // Items out of view go without a word.
  if (std::ssize(m_kPosArr) != m_kScrollRect->Count()) _computePages();
  if (IsTweening) {
    const float fraction = engine::Clamp01(centerSpeed * engine::Clock::Delta());
    const float position = engine::Lerp(m_kScrollRect->HorizontalPosition(), m_kTargetPos, fraction);
    m_kScrollRect->SetHorizontalPosition(position);
    IsTweening = std::abs(m_kTargetPos - position) > 0.000001f;
  }
  if (AutoSwitch && !m_kPosArr.empty()) _switchByTime();
}

void UI_ScrollerFitter::_switchByTime() {
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  const bool isFirst = lastCheckTime < 0;
  if (!isFirst && m_kScrollRect->IsTouched()) lastCheckTime = now;  // no page turns under a finger
  if (!isFirst && now - lastCheckTime <= CheckTime) return;
  lastCheckTime = now;
  SetPosIndex(isFirst || m_kPosIndex + 1 >= std::ssize(m_kPosArr) ? 0 : m_kPosIndex + 1);
}

void Describe(engine::Class<UI_ScrollerFitter>& type) {
  using T = UI_ScrollerFitter;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kLuaComp>()
      .Field<&T::m_kCreateToggle>()
      .Field<&T::m_kTogglePrefab>()
      .Field<&T::m_kSwipSpeed>()
      .Field<&T::centerSpeed>()
      .Field<&T::AutoSwitch>()
      .Field<&T::CheckTime>()
      .Property<&T::PosIndex, &T::SetPosIndex>();
}
