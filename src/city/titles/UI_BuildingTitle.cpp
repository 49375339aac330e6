#include "city/titles/UI_BuildingTitle.h"

#include "app/scenes/LC_SceneManager.h"
#include "city/buildings/LC_Building_Base.h"
#include "city/scene/ConfirmPanel.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "config/BuildingTypes.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Class.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "stores/army/AS_Equipment.h"
#include "tutorial/beginner/LC_BeginnerTutorialManager.h"
#include "ui/core/UI_Manager.h"
#include "ui/lua/ScreenScript.h"

using engine::Ref;

void UI_BuildingTitle::Init(LC_Building_Base* building) {
  m_kBuilding = building;
  for (int slot = 0; slot < Count; ++slot) _switch(Slot(slot), false);
  UpdatePos();
}

void UI_BuildingTitle::Enable() {
  Owner()->SetActive(true);
}

void UI_BuildingTitle::Disable() {
  Owner()->SetActive(false);
}

void UI_BuildingTitle::UpdatePos() {
  if (!m_kBuilding) return;
  const engine::Vector2 middle = m_kBuilding->GetPosRect().Center();
  ConfirmPanel::Place(Owner(), {middle.x, 0, middle.y});
  if (!m_kMainTrans) return;
  const engine::Vector3 panel = m_kMainTrans->LocalPosition();
  if (panel.z != 0) m_kMainTrans->SetLocalPosition({panel.x, panel.y, 0});
}

void UI_BuildingTitle::OnLateStep() {
  const bool isShown = IsTitleOnShow() && m_kBuilding && m_kBuilding->pro_BuildingConfig();
  if (m_kAnimation) m_kAnimation->SetEnabled(isShown);
  if (isShown) UpdatePos();
}

// ---------------------------------------------------------------- showing the buttons

void UI_BuildingTitle::_switch(Slot slot, bool isShown) {
  using T = UI_BuildingTitle;
  static constexpr Ref<engine::Button> T::* buttons[Count] = {
      &T::m_kFreeButton,    &T::m_kHelperButton,         &T::m_kEquipmentButton,      &T::m_kCardPoolButton,
      &T::m_kReceiveButton, &T::m_kFixCityDurableButton, &T::m_kOpenStatuePageButton, &T::m_kDailySignButton,
      &T::m_kSupplyButton,  &T::m_kLeagueButton};
  if (const Ref<engine::Button> button = this->*buttons[slot]) button->Owner()->SetActive(isShown);
  UpdateBtnShowCount(slot, isShown);
}

void UI_BuildingTitle::UpdateBtnShowCount(int32_t index, bool isShown) {
  const uint32_t bit = 1u << (uint32_t(index) % 32);
  m_iBtnShowCount = isShown ? m_iBtnShowCount | bit : m_iBtnShowCount & ~bit;
}

void UI_BuildingTitle::SetCardPoolBtnEnable(bool enable) {
  _switch(CardPool, enable && !(m_kFreeButton && m_kFreeButton->Owner()->ActiveSelf()));
  UpdateBtnShowCount(CardPool, enable);
}

void UI_BuildingTitle::SetReceiveBtnEnable(bool enable) {
  _switch(Receive, enable);
  if (!enable || !m_kBuilding || m_kBuilding->BuildingTypeID() != BuildingTypes::InfantryCamp) return;
  LC_BeginnerTutorialManager& tutorials = *LC_BeginnerTutorialManager::Instance();
  if (const int32_t id = tutorials.pro_CurrentTutorialID(); id != 1014 && id != 1015) return;
  ReceiveBtnClick();
  tutorials.ForceEndCurrentTutorial();
}

// ---------------------------------------------------------------- their clicks

bool UI_BuildingTitle::TakesTaps() {
  const Ref<LC_Scene_MainCity> city = LC_SceneManager::Instance()->GetMainCity();
  return !city || !city->CurMovingCityObject();
}

void UI_BuildingTitle::FreeBtnClick() {
  if (TakesTaps()) m_kBuilding->OnButtonAcceleration();
}

void UI_BuildingTitle::HelperBtnClick() {
  if (TakesTaps()) m_kBuilding->OnButtonHelper();
}

void UI_BuildingTitle::ReceiveBtnClick() {
  if (TakesTaps()) m_kBuilding->OnButtonReceiveUnit(true);
}

void UI_BuildingTitle::OpenStatueBtnClick() {
  if (TakesTaps()) m_kBuilding->OnButtonOpenStatuePage();
}

void UI_BuildingTitle::ReceiveEquipBtnClick() {
  if (m_kBuilding->m_bReceiveEquipment) {
    if (TakesTaps()) m_kBuilding->OnButtonReceiveEquip(true);
  } else if (Store<AS_Equipment>()->m_bShowEquipLevelUpTips) {
    UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_EQUIP_BACKPACK");
    Store<AS_Equipment>()->m_bShowEquipLevelUpTips = false;
  }
}

void UI_BuildingTitle::CardPoolBtnClick() {
  if (UI_Manager::Instance()->HasBtnClickCurrentFrameAndSet()) return;
  if (!LC_BeginnerTutorialManager::Instance()->IsInBeginnerTutorial())
    LC_SceneManager::Instance()->LoadDrawCard();
}

void UI_BuildingTitle::OnDailySignBtnClick() {
  constexpr int32_t dailySignPage = 6;
  if (!UI_Manager::Instance()->HasBtnClickCurrentFrameAndSet())
    ScreenScript::Open("UI_SYSTEM_WALFARE", "lua_UT_Helper.CreateWalfareUIParam", dailySignPage);
}

void UI_BuildingTitle::FixCityDurable() {
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_LEAGUE_CAPITALCITY_FIX");
}

void UI_BuildingTitle::SupplyClick() {
  UI_Manager::Instance()->LoadUISystem("UISYSTEM_SUPPLY_MAIN");
}

void UI_BuildingTitle::LeagueBoxClick() {
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_LEAGUE_TREASURE_BOX");
}

void Describe(engine::Class<UI_BuildingTitle>& type) {
  using T = UI_BuildingTitle;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kMainTrans>()
      .Field<&T::m_kAnimation>()
      .Field<&T::m_kFreeButton>()
      .Field<&T::m_kHelperButton>()
      .Field<&T::m_kReceiveButton>()
      .Field<&T::m_kEquipmentButton>()
      .Field<&T::m_kCardPoolButton>()
      .Field<&T::m_kFixCityDurableButton>()
      .Field<&T::m_kOpenStatuePageButton>()
      .Field<&T::m_kDailySignButton>()
      .Field<&T::m_kSupplyButton>()
      .Field<&T::m_kLeagueButton>()
      .Method<&T::FreeBtnClick>()
      .Method<&T::HelperBtnClick>()
      .Method<&T::ReceiveBtnClick>()
      .Method<&T::OpenStatueBtnClick>()
      .Method<&T::ReceiveEquipBtnClick>()
      .Method<&T::CardPoolBtnClick>()
      .Method<&T::OnDailySignBtnClick>()
      .Method<&T::FixCityDurable>()
      .Method<&T::SupplyClick>()
      .Method<&T::LeagueBoxClick>();
}
