#include "city/titles/Bubbles.h"

#include "app/lua/LC_LuaManager.h"
#include "city/titles/UI_BuildingTitle.h"
#include "engine/core/Class.h"
#include "engine/ui/Images.h"
#include "engine/ui/events/TapMeaning.h"
#include "net/NW_Request.h"
#include "protocol/March.h"
#include "stores/economy/AS_Market.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/lua/ScreenScript.h"

using enum Protocol::ActionType;

void UI_BuildingActive::ClickHandler() {
  if (UI_BuildingTitle::TakesTaps())
    ScreenScript::Open("UI_SYSTEM_ACTIVE_TIP", "GetLuaTable", std::vector{BuildingID});
}

void UI_BuildingMarketReceive::ReceiveAll() {
  AS_Market& market = *Store<AS_Market>();
  if (market.m_kReceiving) return;
  const auto onAnswer = [&market, goods = market.NeedReceivedList(),
                         watch = market.m_kReceiving.Watch()](NW_Task* task) {
    market.m_kReceiving.End();
    if (NW_Request::IsAccepted(*task)) UI_Helper::ShowGetItemWindow(goods, true);
    return false;
  };
  NW_Request::Send("actioncommand", {NW_Param::UInt("actiontype", AT_MISC_RECEIVEALLRESOURCE)},
                   {&market, onAnswer});
}

void UI_BuildingMarketReceive::ClickHandler() {
  // That function is there once the scripts of the screens are.
  if (LC_LuaManager::Instance()->GetFunction("GetLuaTable")) ReceiveAll();
}

void UI_BuildingHelpAll::ClickHandler() {
  NW_Request::SendFrom(*this, "actioncommand", {NW_Param::UInt("actiontype", AT_MISC_HELPALL)});
}

void UI_BuildingBlackMarket::OnStep() {
  const bool isMapOpen = bool(UI_Manager::Instance()->GetUISystem("UI_SYSTEM_WORLDMAP"));
  if (std::exchange(m_bInWorldMapModel, isMapOpen) != isMapOpen) m_kMainNode->Owner()->SetActive(!isMapOpen);
}

void UI_Building_CommonTitle::SetData(const std::string& kAtlasName, const std::string& kIconName,
                                      engine::Callback<void()> onClick) {
  m_kOnClickFunction = std::move(onClick);
  engine::TapMeaning::Set(*Owner(), kIconName);
  m_kIcon->SetSprite(UI_SpriteManager::Instance()->LoadAtlasSprite(kAtlasName, kIconName));
}

void Describe(engine::Class<UI_BuildingActive>& type) {
  type.Base<engine::Behaviour>().Method<&UI_BuildingActive::ClickHandler>();
}

void Describe(engine::Class<UI_BuildingMarketReceive>& type) {
  type.Base<engine::Behaviour>().Method<&UI_BuildingMarketReceive::ClickHandler>();
}

void Describe(engine::Class<UI_BuildingHelpAll>& type) {
  type.Base<engine::Behaviour>().Method<&UI_BuildingHelpAll::ClickHandler>();
}

void Describe(engine::Class<UI_BuildingBlackMarket>& type) {
  using T = UI_BuildingBlackMarket;
  type.Base<engine::Behaviour>().Field<&T::m_kMainNode>().Method<&T::ClickHandle>();
}

void Describe(engine::Class<UI_BuildingLeagueBox>& type) {
  type.Base<UI_BuildingBlackMarket>();
}

void Describe(engine::Class<UI_Building_CommonTitle>& type) {
  using T = UI_Building_CommonTitle;
  type.Base<UI_Base>().Field<&T::m_kIcon>().Method<&T::OnBtnClick>();
}
