#include "stores/Classes.h"

#include "app/GameMain.h"
#include "engine/core/Class.h"
#include "net/NW_DataForm.h"
#include "protocol/Common.h"
#include "stores/AllStores.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/LC_UserInfoManager.h"

void Describe(engine::Class<AS_Base>& type) {
  using T = AS_Base;
  type.New<>()
      .Method<&T::ReUse>("ReUse")
      .Method<&T::ParseResponData>("ParseResponData")
      .Method<&T::AddNotify>("AddNotify")
      .Method<&T::RemoveNotify>("RemoveNotify");
}

// Of most stores, scripts see no more than that.
template <std::derived_from<AS_Base> Store>
void Describe(engine::Class<Store>& type) {
  type.template Base<AS_Base>();
}

void Describe(engine::Class<AS_UserInfo>& type) {
  using T = AS_UserInfo;
  type.Base<AS_Base>()
      .Property<&T::UserID, &T::SetUserID>("UserID")
      .Property<&T::UserName, &T::SetUserName>("UserName")
      .Property<&T::NickName, &T::SetNickName>("NickName")
      .Property<&T::ServerID, &T::SetServerID>("ServerID")
      .Property<&T::WorldDataID, &T::SetWorldDataID>("WorldDataID")
      .Property<&T::MainCityTileID, &T::SetMainCityTileID>("MainCityTileID")
      .Property<&T::MaxBuildingActionCount, &T::SetMaxBuildingActionCount>("MaxBuildingActionCount")
      .Property<&T::MaxProductionActionCount, &T::SetMaxProductionActionCount>("MaxProductionActionCount")
      .Property<&T::MaxMovingActionCount, &T::SetMaxMovingActionCount>("MaxMovingActionCount")
      .Property<&T::MaxResearchActionCount, &T::SetMaxResearchActionCount>("MaxResearchActionCount")
      .Method<&T::IsAttackMyCity>("IsAttackMyCity")
      .Method<&T::LanguageCode>("LanguageCode")
      .Method<&T::GetAvatarUrl>("GetAvatarUrl")
      .Method<&T::GetLordIcon>("GetLordIcon")
      .Method<&T::GetAvatarBoxID>("GetAvatarBoxID")
      .Method<&T::GetNextCanUploadAvatar>("GetNextCanUploadAvatar")
      .Method<&T::GetCreateRoleTime>("GetCreateRoleTime");
}

void Describe(engine::Class<AS_Task>& type) {
  type.Base<AS_Base>().Method<&AS_Task::GetReward>("GetReward");
}

void Describe(engine::Class<AS_Building::DataEntry>& type) {
  using T = AS_Building::DataEntry;
  type.Method<&T::IsResourceMine>("IsResourceMine")
      .Method<&T::IsWall>("IsWall")
      .Method<&T::IsEnergyTower>("IsEnergyTower")
      .Field<&T::m_iBuildingID>("m_iBuildingID")
      .Field<&T::m_PosX>("m_PosX")
      .Field<&T::m_PosY>("m_PosY")
      .Field<&T::m_iBuildingTypeID>("m_iBuildingTypeID")
      .Field<&T::m_iBuildingLevel>("m_iBuildingLevel")
      .Field<&T::m_uiHeroID>("m_uiHeroID")
      .Field<&T::m_activated>("m_activated")
      .Field<&T::m_kCashAssetPB>("m_kCashAssetPB")
      .Field<&T::m_kUnitAssetPB>("m_kUnitAssetPB")
      .Field<&T::m_uiEquipCSVID>("m_uiEquipCSVID");
}

void Describe(engine::Class<LC_SemaphoreManager>& type) {
  using T = LC_SemaphoreManager;
  type.StaticProperty<&T::Instance>("Instance")
      .Method<&T::Init>("Init")
      .Method<&T::MarkSemaphore>("MarkSemaphore")
      .Method<&T::InitSemaphoreVersion>("InitSemaphoreVersion")
      .Method<&T::CheckSemaphoreVersion>("CheckSemaphoreVersion");
}

void Describe(engine::Class<LC_Semaphore>& type) {
  using T = LC_Semaphore;
  type.New<int32_t, uint64_t, uint64_t>()
      .Field<&T::m_eSemaphoreTag>("m_eSemaphoreTag")
      .Field<&T::m_ullSemaphoreID1>("m_ullSemaphoreID1")
      .Field<&T::m_ullSemaphoreID2>("m_ullSemaphoreID2")
      .Field<&T::m_iVersion>("m_iVersion")
      .Method<&T::Init>("Init")
      .Method<&T::Check>("Check");
}

void Describe(engine::Class<LC_SemaphoreGroup>& type) {
  using T = LC_SemaphoreGroup;
  type.New<>()
      .Property<&T::pro_ChechedFlag>("pro_ChechedFlag")
      .Method<&T::ReUse>("ReUse")
      .Method<&T::AddSemaphore>("AddSemaphore")
      .Method<&T::InitAllSemaphore>("InitAllSemaphore")
      .Method<&T::Check>("Check");
}

void DescribeStores(engine::Class<GameMain>& type) {
  ForEachStore([&]<auto field>(const char*, const char* name) {
    type.Property<[](const GameMain& game) { return game.*field; }>(name);
  });
}

void RegisterStoresClasses() {
  engine::RegisterEnum<LC_SemaphoreManager::SemaphoreTag>("LC_SemaphoreManager.SemaphoreTag",
                                                          {{"ST_NONE", 0},
                                                           {"ST_ASSET_RESOURCE_CONTENT", 1},
                                                           {"ST_ASSET_ACTION_CONTENT", 2},
                                                           {"ST_ASSET_ACTION_ENTRY", 3},
                                                           {"ST_WORLD_DATA_CONTENT", 4},
                                                           {"ST_WORLD_DATA_ENTRY", 5},
                                                           {"ST_CHAT_CHANNEL_VERSION", 6},
                                                           {"ST_CHAT_CHANNEL_TITLE", 7},
                                                           {"ST_CHAT_ASSETS", 8},
                                                           {"ST_CHAT_CHANNEL_ENTRY", 9},
                                                           {"ST_INJURED_UNIT", 10},
                                                           {"ST_INJURED_UNIT_ENTRY", 11},
                                                           {"ST_ITEM_STRUCT", 12},
                                                           {"ST_ITEM_ENTRY", 13},
                                                           {"ST_LEAGUE_DATA", 14},
                                                           {"ST_MAIL_SNAP_DATA", 15},
                                                           {"ST_ASSET_MAIL_BATTLE_INFO_ENTRY", 16},
                                                           {"ST_MAIL_SIMPLE_DATA", 17},
                                                           {"ST_MAIL_DETAIL_DATA", 18},
                                                           {"ST_HERO_ASSET_DATA", 19},
                                                           {"ST_HERO_RESURRECTION", 20},
                                                           {"ST_ASSET_PRISON", 21},
                                                           {"ST_ASSET_LOCALACTION", 22},
                                                           {"ST_ASSET_BUILDING", 23},
                                                           {"ST_ASSET_BACK_PACK", 24},
                                                           {"ST_ASSET_RADAR", 25},
                                                           {"ST_LEAGUE_EXTRA", 26},
                                                           {"ST_ASSET_LEAGUE", 27},
                                                           {"ST_ASSET_MARKET_RECEIVE", 28},
                                                           {"ST_ASSET_CHAT_TRANSLATE", 29},
                                                           {"ST_LEAGUE_OPEN_DEPOT", 30},
                                                           {"ST_NEW_CHAT_TITLE", 31},
                                                           {"ST_PRIVATE_CHAT", 32},
                                                           {"ST_PRIVATE_CHAT_MAIL", 33},
                                                           {"ST_PRIVATE_CHAT_TRANSLATE", 34},
                                                           {"ST_PRIVATE_CHAT_NEW_MESSAGE", 35},
                                                           {"ST_PRIVATE_CHAT_RECORD_MESSAGE", 36},
                                                           {"ST_ASSET_ACCOUNT", 38},
                                                           {"ST_LEAGUE_MESSAGE", 39},
                                                           {"ST_LEAGUE_HELP", 40},
                                                           {"ST_LEAGUE_STATE", 41},
                                                           {"ST_LEAGUE_BOX", 42},
                                                           {"ST_MULTI_MAIL_TRANSLATE", 43},
                                                           {"ST_BEGINNERMISSION", 44}});
  engine::Register<LC_SemaphoreManager>("LC_SemaphoreManager");
  engine::Register<LC_Semaphore>("LC_Semaphore");
  engine::Register<LC_SemaphoreGroup>("LC_SemaphoreGroup");
  engine::Register<LC_UserInfoManager>("LC_UserInfoManager");
  engine::Register<AS_Base>("AS_Base");
  engine::Register<AS_Building::DataEntry>("AS_Building.DataEntry");
  ForEachStore([]<auto field>(const char* name, const char*) {
    engine::Register<std::remove_cvref_t<decltype(*(std::declval<ClientStores&>().*field))>>(name);
  });
}
