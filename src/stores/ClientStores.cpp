#include "stores/ClientStores.h"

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

ClientStores::ClientStores() = default;
ClientStores::~ClientStores() = default;

template <class T>
void ClientStores::Renew(engine::Ref<T>& store) {
  engine::Owned<T> fresh = NewStore<T>();
  store = fresh.get();
  m_kStores.push_back(std::move(fresh));
}

void ClientStores::_initAssets() {
  const std::vector<engine::Owned<AS_Base>> former = std::move(m_kStores);
  m_kStores.clear();
  Renew(m_kAS_UserInfo);
  Renew(m_kAS_Resource);
  Renew(m_kAS_LocalAction);
  Renew(m_kAS_GlobalAction);
  Renew(m_kAS_Building);
  Renew(m_kAS_Unit);
  Renew(m_kAS_TeamConfig);
  Renew(m_kAS_Research);
  Renew(m_kAS_Mail);
  Renew(m_kAS_Fortress);
  Renew(m_kAS_Item);
  Renew(m_kAS_League);
  Renew(m_kAS_LeagueExtra);
  Renew(m_kAS_InjuredUnit);
  Renew(m_kAS_Chat);
  Renew(m_kAS_Hero);
  Renew(m_kAS_Prison);
  Renew(m_kAS_CharExp);
  Renew(m_kAS_Task);
  Renew(m_KAS_Active_Task);
  Renew(m_kAS_Dispatch_Task);
  Renew(m_kAS_Vip);
  Renew(m_kAS_DailyAward);
  Renew(m_kAS_Market);
  Renew(m_kAS_MainCityEvent);
  Renew(m_kAS_Statue);
  Renew(m_kAS_Radar);
  Renew(m_kAS_CardPool);
  Renew(m_kAS_CommanderFashion);
  Renew(m_kAS_BeginngerTutorial);
  Renew(m_kAS_Talent);
  Renew(m_kAS_Attribute);
  Renew(m_kAS_Statics);
  Renew(m_kAs_KillWildMonster);
  Renew(m_kAS_Account);
  Renew(m_kAS_MiracleWar);
  Renew(m_kAS_LeagueVersion);
  Renew(m_kAS_BlackMarket);
  Renew(m_kAS_LeagueBox);
  Renew(m_kAS_Supply);
  Renew(m_kAS_Defense);
  Renew(m_kAS_MainCitySkin);
  Renew(m_kAS_Walfare);
  Renew(m_kAS_BeginnerMission);
  Renew(m_kAS_Equipment);
  Renew(m_kAS_PushMap);
  Renew(m_kAS_CharBasic);
}
