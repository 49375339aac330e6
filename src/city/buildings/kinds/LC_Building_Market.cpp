#include "city/buildings/kinds/LC_Building_Market.h"

#include "app/scenes/LC_SceneManager.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "city/titles/Bubbles.h"
#include "stores/economy/AS_BlackMarket.h"
#include "stores/economy/AS_Market.h"
#include "ui/core/UI_Manager.h"
#include "util/UT_Helper.h"

using engine::Bind;

static bool HasCity() {
  if (LC_SceneManager::Instance()->GetMainCity()) return true;
  UT_Helper::Log(UT_Helper::LogLevel::LL_ERROR, "Action Show Error");
  return false;
}

LC_Building_Market::LC_Building_Market()
    : BuildingKind({.offers = {AT_WORLDMAP_TRANSPORT, AT_PRODUCTION_BLACK_MARKET},
                    .works = [](auto&) { return IsMarchWorking(AT_WORLDMAP_TRANSPORT); }}) {}

void LC_Building_Market::Init(const AS_Building::Entry& entry, bool bColliderEnable) {
  BuildingKind::Init(entry, bColliderEnable);
  _listenTo(Store<AS_BlackMarket>(), Bind<&LC_Building_Market::_refreshBlackMarket>(this));
}

void LC_Building_Market::_refreshAction() {
  BuildingKind::_refreshAction();
  _checkWorkingState();
  isShowingReceive = Store<AS_Market>()->NeedReceived();
  m_kUI_MarketReceive.Offer(isShowingReceive && HasCity(), "UI_BuildingMarketReceive",
                            [this](engine::SceneObject& made) {
                              made.Get<UI_BuildingMarketReceive>()->SetBuildingID(m_iBuildingID);
                            });
  _refreshBlackMarket();
}

void LC_Building_Market::_refreshBlackMarket() {
  if (m_iBuildingLevel < 1) return;
  const bool isOffered = !isShowingReceive && Store<AS_BlackMarket>()->NeedShowBubble();
  m_kUI_BlackMarket.Offer(
      isOffered && HasCity(), "UI_BuildingBlackMarket", [this](engine::SceneObject& made) {
        made.Get<UI_BuildingBlackMarket>()->OnClick = Bind<&LC_Building_Market::_openBlackMarket>(this);
      });
}

void LC_Building_Market::_openBlackMarket() {
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_BLACK_MARKET");
  if (const auto bubble = m_kUI_BlackMarket.Object()) bubble->SetActive(!bubble->ActiveSelf());
}
