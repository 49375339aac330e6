#pragma once

#include "engine/scene/Behaviour.h"

namespace engine {
class Button;
class ClipPlayer;
class RectTransform;
}  // namespace engine
class LC_Building_Base;

// Floats over a building, with a button for each thing that waits to be done there.
class UI_BuildingTitle : public engine::Behaviour {
 public:
  // It begins without buttons.
  void Init(LC_Building_Base* building);
  void UnInit() { m_kBuilding = nullptr; }
  void Enable();
  void Disable();
  // Over the middle of the footprint.
  void UpdatePos();
  bool IsTitleOnShow() const { return m_iBtnShowCount != 0; }

  void ShowFreeBtn() { _switch(Free, true); }
  void HideFreeBtn() { _switch(Free, false); }
  void ShowHelperBtn() { _switch(Helper, true); }
  void HideHelperBtn() { _switch(Helper, false); }
  void SetEquipmentBtnEnable(bool enable) { _switch(Equipment, enable); }
  // It stays hidden while the free speed-up is shown.
  void SetCardPoolBtnEnable(bool enable);
  // In the first steps of a new player it presses itself.
  void SetReceiveBtnEnable(bool enable);
  void SetFixCiryityDurableBtnEnable(bool enable) { _switch(FixCity, enable); }
  void SetOpenStatuePageBtnEnable(bool enable) { _switch(Statue, enable); }
  void SetDailySignButtonEnable(bool enable) { _switch(DailySign, enable); }
  void SetSupplyButtonEnable(bool enable) { _switch(Supply, enable); }
  void SetLeagueBoxButtonEnable(bool enable) { _switch(League, enable); }
  // Counts a button as shown or hidden, without touching it.
  void UpdateBtnShowCount(int32_t index, bool isShown);

  // The template wires the buttons to these.
  void FreeBtnClick();
  void HelperBtnClick();
  void ReceiveBtnClick();
  void OpenStatueBtnClick();
  void ReceiveEquipBtnClick();
  void CardPoolBtnClick();
  void OnDailySignBtnClick();
  void FixCityDurable();
  void SupplyClick();
  void LeagueBoxClick();

  // Whether taps on titles and bubbles count: not while the player places something.
  static bool TakesTaps();

  engine::Ref<engine::RectTransform> m_kMainTrans;  // holds the buttons
  engine::Ref<engine::ClipPlayer> m_kAnimation;     // runs while there are any; optional
  engine::Ref<engine::Button> m_kFreeButton, m_kHelperButton, m_kEquipmentButton, m_kCardPoolButton,
      m_kReceiveButton, m_kFixCityDurableButton, m_kOpenStatuePageButton, m_kDailySignButton, m_kSupplyButton,
      m_kLeagueButton;

 private:
  friend void Describe(engine::Class<UI_BuildingTitle>& type);
  enum Slot { Free, Helper, Equipment, CardPool, Receive, FixCity, Statue, DailySign, Supply, League, Count };

  void OnLateStep() override;
  void _switch(Slot slot, bool isShown);

  engine::Ref<LC_Building_Base> m_kBuilding;
  uint32_t m_iBtnShowCount = 0;  // a bit for each slot
};
