#pragma once

#include <array>

#include "engine/ui/layout/LayoutGroups.h"

// On the screen where an alliance helps: keeps what lies below the three rows right under those that are
// shown.
class UI_LeagueHelpAutoSize : public engine::Behaviour {
 private:
  friend void Describe(engine::Class<UI_LeagueHelpAutoSize>& type);

  void OnStarted() override;
  void OnStep() override;
  void _layOut(int32_t nActive, float fAddition);

  engine::Ref<engine::GridGroup> m_kGrid;
  engine::Ref<engine::RectTransform> m_kScrollView, m_kMyInfo;
  std::array<engine::Ref<engine::SceneObject>, 3> m_kGridChildren;
  int32_t m_nCurrentActiveCount = -1;  // for which it was laid out
};
