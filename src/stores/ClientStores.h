/*
 * Owns the stores and gives access to them through one field for each. _initAssets makes a whole
 * new set, points the fields and currentStore at it, and then lets the old set go. The new stores
 * begin without listeners, so whoever listened to an old one has to call AddNotify again after a
 * restart. References taken from the fields earlier don't follow to the new stores.
 */
#pragma once

#include <vector>

#include "engine/core/Object.h"

// Forward declarations are enough for the fields below. To call a store's methods, include that
// store's own header too.
class AS_Base;
class AS_Account;
class AS_Active_Task;
class AS_Attribute;
class AS_BeginnerMission;
class AS_BeginnerTutorial;
class AS_BlackMarket;
class AS_Building;
class AS_CardPool;
class AS_CharBasic;
class AS_CharExp;
class AS_Chat;
class AS_CommanderFashion;
class AS_DailyAward;
class AS_Defense;
class AS_Dispatch_Task;
class AS_Equipment;
class AS_Fortress;
class AS_GlobalAction;
class AS_Hero;
class AS_InjuredUnit;
class AS_Item;
class AS_KillWildMontser;
class AS_League;
class AS_LeagueBox;
class AS_LeagueExtra;
class AS_LeagueVersion;
class AS_LocalAction;
class AS_Mail;
class AS_MainCityEvent;
class AS_MainCitySkin;
class AS_Market;
class AS_MiracleWar;
class AS_Prison;
class AS_PushMap;
class AS_Radar;
class AS_Research;
class AS_Resource;
class AS_Statics;
class AS_Statue;
class AS_Supply;
class AS_Talent;
class AS_Task;
class AS_TeamConfig;
class AS_Unit;
class AS_UserInfo;
class AS_VIP;
class AS_Walfare;

// All that the client knows of the player's state, one store for each part of it. A restart replaces them:
// nobody keeps one for longer than that. Scripts read these fields; the client asks Store<T>() (AS_Base.h).
class ClientStores {
 public:
  // Makes no stores yet: that is left to _initAssets, which has to run before the fields are used.
  ClientStores();
  // Defined in the source file, where the stores are complete types; here AS_Base is only
  // declared, and the vector of owners needs its full definition to destroy them.
  ~ClientStores();

  // New, empty stores in place of the old ones.
  void _initAssets();

  // These fields don't own anything: each refers to a store kept in m_kStores. A new store needs
  // its declaration above, a field here and a place in what ForEachStore runs through, or it is
  // neither made nor registered.
  engine::Ref<AS_UserInfo> m_kAS_UserInfo;
  engine::Ref<AS_Resource> m_kAS_Resource;
  engine::Ref<AS_LocalAction> m_kAS_LocalAction;
  engine::Ref<AS_GlobalAction> m_kAS_GlobalAction;
  engine::Ref<AS_Building> m_kAS_Building;
  engine::Ref<AS_Unit> m_kAS_Unit;
  engine::Ref<AS_TeamConfig> m_kAS_TeamConfig;
  engine::Ref<AS_Research> m_kAS_Research;
  engine::Ref<AS_Mail> m_kAS_Mail;
  engine::Ref<AS_Fortress> m_kAS_Fortress;
  engine::Ref<AS_Item> m_kAS_Item;
  engine::Ref<AS_InjuredUnit> m_kAS_InjuredUnit;
  engine::Ref<AS_League> m_kAS_League;
  engine::Ref<AS_LeagueExtra> m_kAS_LeagueExtra;
  engine::Ref<AS_Chat> m_kAS_Chat;
  engine::Ref<AS_Hero> m_kAS_Hero;
  engine::Ref<AS_Prison> m_kAS_Prison;
  engine::Ref<AS_CharExp> m_kAS_CharExp;
  engine::Ref<AS_Task> m_kAS_Task;
  // The capital K is part of the name that scripts read, as are the odd spellings further down, so
  // a correction here has to be made in the scripts too.
  engine::Ref<AS_Active_Task> m_KAS_Active_Task;
  engine::Ref<AS_Dispatch_Task> m_kAS_Dispatch_Task;
  engine::Ref<AS_VIP> m_kAS_Vip;
  engine::Ref<AS_Attribute> m_kAS_Attribute;
  engine::Ref<AS_Statics> m_kAS_Statics;
  engine::Ref<AS_KillWildMontser> m_kAs_KillWildMonster;
  engine::Ref<AS_DailyAward> m_kAS_DailyAward;
  engine::Ref<AS_Market> m_kAS_Market;
  engine::Ref<AS_MainCityEvent> m_kAS_MainCityEvent;
  engine::Ref<AS_Statue> m_kAS_Statue;
  engine::Ref<AS_Radar> m_kAS_Radar;
  engine::Ref<AS_CardPool> m_kAS_CardPool;
  engine::Ref<AS_CommanderFashion> m_kAS_CommanderFashion;
  engine::Ref<AS_BeginnerTutorial> m_kAS_BeginngerTutorial;
  engine::Ref<AS_Talent> m_kAS_Talent;
  engine::Ref<AS_Account> m_kAS_Account;
  engine::Ref<AS_MiracleWar> m_kAS_MiracleWar;
  engine::Ref<AS_LeagueVersion> m_kAS_LeagueVersion;
  engine::Ref<AS_BlackMarket> m_kAS_BlackMarket;
  engine::Ref<AS_LeagueBox> m_kAS_LeagueBox;
  engine::Ref<AS_Supply> m_kAS_Supply;
  engine::Ref<AS_Defense> m_kAS_Defense;
  engine::Ref<AS_MainCitySkin> m_kAS_MainCitySkin;
  engine::Ref<AS_Walfare> m_kAS_Walfare;
  engine::Ref<AS_BeginnerMission> m_kAS_BeginnerMission;
  engine::Ref<AS_Equipment> m_kAS_Equipment;
  engine::Ref<AS_PushMap> m_kAS_PushMap;
  engine::Ref<AS_CharBasic> m_kAS_CharBasic;

 private:
  // Its body is in the source file, so it can be used only there.
  template <class T>
  void Renew(engine::Ref<T>& store);

  // The sole owners of the stores, in the order in which they were made. Dropping an entry ends
  // its store, while the field and currentStore would still refer to it.
  std::vector<engine::Owned<AS_Base>> m_kStores;
};

// Registers the classes of all stores.
void RegisterStores();
