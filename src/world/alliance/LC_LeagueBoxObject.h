#pragma once

#include "city/scene/ISelectableCityObject.h"

class UI_LeagueBoxTitle;

enum class LeagueBoxState {
  Unstart = 1,
  WaitingHelp = 2,  // opened; it lapses unless somebody helps in time
  Excuting = 3,     // helped, and its time runs
  CanReward = 4,
  End = 5
};

// A treasure box of the alliance, on one tile of the player's city.
class LC_LeagueBoxObject : public ISelectableCityObject {
 public:
  void Init(uint64_t boxId);
  uint64_t GetBoxId() const { return m_nBoxId; }
  // At its end it leaves the city.
  void SetBoxState(LeagueBoxState state);

  engine::Rect GetPosRect() const override {
    return {static_cast<float>(m_nPoxX), static_cast<float>(m_nPoxY), 1, 1};
  }
  bool IsSelected() const override { return isSelected; }
  void SetIsSelected(bool value) override;

  void ShowUITitle(bool show) const;
  void RemoveTitleUI();

  uint32_t m_nPoxX = 0, m_nPoxY = 0;

 private:
  friend void Describe(engine::Class<LC_LeagueBoxObject>& type);

  void _loadTitle();

  // The title's upper and lower parts follow them.
  engine::Ref<engine::Transform> m_kDummyPoint, m_kDummyPoint2;
  engine::Ref<UI_LeagueBoxTitle> m_kBoxTitleUI;
  uint64_t m_nBoxId = 0;
  bool isSelected = false;
};
