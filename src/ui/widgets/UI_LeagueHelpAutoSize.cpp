#include "ui/widgets/UI_LeagueHelpAutoSize.h"

#include <algorithm>

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

void UI_LeagueHelpAutoSize::OnStarted() {
  if (!m_kGrid || !m_kScrollView || !m_kMyInfo) {
    engine::Log::Error("m_kGrid or m_kScrollView or m_kMyInfo is null or m_kRect is null!!!");
    return SetEnabled(false);
  }
  for (int i = 0; i < 3; ++i)
    if (const engine::Transform* child = m_kGrid->GetTransform().ChildAt(i))
      m_kGridChildren[static_cast<size_t>(i)] = child->Owner();
}

void UI_LeagueHelpAutoSize::OnStep() {
  const auto active = static_cast<int32_t>(
      std::ranges::count_if(m_kGridChildren, [](const auto& row) { return row && row->ActiveSelf(); }));
  if (active != m_nCurrentActiveCount) _layOut(active, 5);
}

void UI_LeagueHelpAutoSize::_layOut(int32_t nActive, float fAddition) {
  const float cell = m_kGrid->CellSize().y;
  const float infoHeight = 350 - cell * static_cast<float>(3 - nActive);
  m_kGrid->GetRect().SetHeight((cell + fAddition) * static_cast<float>(nActive));
  m_kMyInfo->SetHeight(infoHeight);
  m_kScrollView->SetOffsetMax({m_kScrollView->OffsetMax().x, m_kMyInfo->AnchoredPosition().y - infoHeight});
  m_nCurrentActiveCount = nActive;
}

void Describe(engine::Class<UI_LeagueHelpAutoSize>& type) {
  using T = UI_LeagueHelpAutoSize;
  type.Base<engine::Behaviour>().Field<&T::m_kGrid>().Field<&T::m_kScrollView>().Field<&T::m_kMyInfo>();
}
