#include "app/GameMain.h"
#include "net/NW_HandlerManager.h"
#include "stores/AS_Account.h"
#include "stores/AS_Active_Task.h"
#include "stores/AS_Attribute.h"
#include "stores/AS_BeginnerMission.h"
#include "stores/AS_BeginnerTutorial.h"
#include "stores/AS_BlackMarket.h"
#include "stores/AS_Building.h"
#include "stores/AS_CardPool.h"
#include "stores/AS_CharBasic.h"
#include "stores/AS_CharExp.h"
#include "stores/AS_Chat.h"
#include "stores/AS_CommanderFashion.h"
#include "stores/AS_DailyAward.h"
#include "stores/AS_Defense.h"
#include "stores/AS_Dispatch_Task.h"
#include "stores/AS_Equipment.h"
#include "stores/AS_Fortress.h"
#include "stores/AS_GlobalAction.h"
#include "stores/AS_Hero.h"
#include "stores/AS_InjuredUnit.h"
#include "stores/AS_Item.h"
#include "stores/AS_KillWildMontser.h"
#include "stores/AS_League.h"
#include "stores/AS_LeagueBox.h"
#include "stores/AS_LeagueExtra.h"
#include "stores/AS_LeagueVersion.h"
#include "stores/AS_LocalAction.h"
#include "stores/AS_Mail.h"
#include "stores/AS_MainCityEvent.h"
#include "stores/AS_MainCitySkin.h"
#include "stores/AS_Market.h"
#include "stores/AS_MiracleWar.h"
#include "stores/AS_Prison.h"
#include "stores/AS_PushMap.h"
#include "stores/AS_Radar.h"
#include "stores/AS_Research.h"
#include "stores/AS_Resource.h"
#include "stores/AS_Statics.h"
#include "stores/AS_Statue.h"
#include "stores/AS_Supply.h"
#include "stores/AS_Talent.h"
#include "stores/AS_Task.h"
#include "stores/AS_TeamConfig.h"
#include "stores/AS_Unit.h"
#include "stores/AS_UserInfo.h"
#include "stores/AS_VIP.h"
#include "stores/AS_Walfare.h"

// One store that fails keeps the others from nothing.
static void Offer(const NW_DataForm& form, AS_Base* store) {
  if (!store) return;
  try {
    store->ParseResponData(form);
  } catch (const std::exception& error) {
    GS_GameLog::LogError(std::string("A store can't take an answer: ") + error.what());
  }
}

void NW_HandlerManager::UpdateAssets(const NW_DataForm& form, const NW_DataForm* /*kRequestCache*/) {
  const engine::Ref<GameMain> game = GameMain::Instance();
  if (!game) return;
  struct Reset {
    ~Reset() { m_bResetAssetVersion = false; }
  } const reset;
  if (form.HaveKey("force")) m_bResetAssetVersion = true;

  const ClientStores& stores = *game;
  AS_Base* const inOrder[] = {stores.m_kAS_UserInfo,
                              stores.m_kAS_Resource,
                              stores.m_kAS_Building,
                              stores.m_kAS_LocalAction,
                              stores.m_kAS_GlobalAction,
                              stores.m_kAS_Unit,
                              stores.m_kAS_TeamConfig,
                              stores.m_kAS_Research,
                              stores.m_kAS_Mail,
                              stores.m_kAS_Fortress,
                              stores.m_kAS_Item,
                              stores.m_kAS_InjuredUnit,
                              stores.m_kAS_League,
                              stores.m_kAS_LeagueExtra,
                              stores.m_kAS_Chat,
                              stores.m_kAS_Hero,
                              stores.m_kAS_Prison,
                              stores.m_kAS_CharExp,
                              stores.m_kAS_Task,
                              stores.m_KAS_Active_Task,
                              stores.m_kAS_Dispatch_Task,
                              stores.m_kAS_Vip,
                              stores.m_kAS_Market,
                              stores.m_kAS_MainCityEvent,
                              stores.m_kAS_Statue,
                              stores.m_kAS_Radar,
                              stores.m_kAS_CardPool,
                              stores.m_kAS_CommanderFashion,
                              stores.m_kAS_BeginngerTutorial,
                              stores.m_kAS_Talent,
                              stores.m_kAS_DailyAward,
                              stores.m_kAS_Attribute,
                              stores.m_kAS_Statics,
                              stores.m_kAs_KillWildMonster,
                              stores.m_kAS_Account,
                              stores.m_kAS_MiracleWar,
                              stores.m_kAS_LeagueVersion,
                              stores.m_kAS_BlackMarket,
                              stores.m_kAS_LeagueBox,
                              stores.m_kAS_Supply,
                              stores.m_kAS_Defense,
                              stores.m_kAS_MainCitySkin,
                              stores.m_kAS_Walfare,
                              stores.m_kAS_BeginnerMission,
                              stores.m_kAS_Equipment,
                              stores.m_kAS_PushMap,
                              stores.m_kAS_CharBasic};
  for (AS_Base* store : inOrder) Offer(form, store);
}
