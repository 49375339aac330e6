#pragma once

#include "city/scene/ISelectableCityObject.h"
#include "engine/scene/SceneObject.h"

// A treasure box of the alliance, on one tile of the player's city.
class LC_LeagueBoxObject : public ISelectableCityObject {
 public:
  engine::Rect GetPosRect() const override {
    return {static_cast<float>(m_nPoxX), static_cast<float>(m_nPoxY), 1, 1};
  }
  bool IsSelected() const override { return isSelected; }
  void SetIsSelected(bool value) override { isSelected = value; }
  void ShowUITitle(bool show) const {
    if (m_kBoxTitleUI) m_kBoxTitleUI->Owner()->SetActive(show);
  }

  uint32_t m_nPoxX = 0, m_nPoxY = 0;

 private:
  bool isSelected = false;
  engine::Ref<engine::Component> m_kBoxTitleUI;
};
