#include "stores/player/AS_UserInfo.h"

#include "app/scenes/LC_SceneManager.h"
#include "engine/core/Class.h"
#include "protocol/Player.h"
#include "stores/StoreValue.h"
#include "world/data/LC_WorldManager.h"
#include "world/scene/LC_Scene_World.h"

void AS_UserInfo::SetMainCityTileID(int32_t id) {
  m_iMainCityTileID = id;
  const auto city = LC_WorldManager::Instance()->GetMyCityData();
  if (!city || !city->m_kVisibleData) return;
  const engine::Ref<LC_Scene_World> world = LC_SceneManager::Instance()->GetWorldScene();
  // While the player chooses a new place, the city stays where it is shown.
  if (!world || !world->MoveCityState()) city->RefreshPositionByTileID(id);
}

bool AS_UserInfo::_takeAnswer(const NW_DataForm& form) {
  const auto player = TakeValue<Protocol::ST_CharBasic_PB>(form, "as_charbasic");
  if (!player) return false;
  m_uiUserID = player->uid;
  m_uiServerID = player->sid;
  m_kUserName = player->charname;
  SetMainCityTileID(player->location);
  m_uiLanguageCode = player->language;
  m_ulWorldDataID = player->worlddataid;
  m_iAvatarUrl = player->avatar;
  m_iLordIcon = player->lordIcon;
  m_iAvatarBoxID = player->avatarBoxID;
  m_lnextCanUploadAvatarTime = static_cast<int64_t>(player->nextUploadAvatarTimestamp);
  m_kNickName = player->nickName;
  m_nCreateRoleTime = static_cast<int64_t>(player->createTime);
  m_bUseChangeName = player->changeName;
  OnDataChange.RaiseGuarded();
  return true;
}

void Describe(engine::Class<AS_UserInfo>& type) {
  using T = AS_UserInfo;
  type.Base<AS_Base>()
      .Scriptable()
      .Property<&T::UserID, &T::SetUserID>()
      .Property<&T::UserName, &T::SetUserName>()
      .Property<&T::NickName, &T::SetNickName>()
      .Property<&T::ServerID, &T::SetServerID>()
      .Property<&T::WorldDataID, &T::SetWorldDataID>()
      .Property<&T::MainCityTileID, &T::SetMainCityTileID>()
      .Property<&T::MaxBuildingActionCount, &T::SetMaxBuildingActionCount>()
      .Property<&T::MaxProductionActionCount, &T::SetMaxProductionActionCount>()
      .Property<&T::MaxMovingActionCount, &T::SetMaxMovingActionCount>()
      .Property<&T::MaxResearchActionCount, &T::SetMaxResearchActionCount>()
      .Method<&T::IsAttackMyCity>()
      .Method<&T::LanguageCode>()
      .Method<&T::GetAvatarUrl>()
      .Method<&T::GetLordIcon>()
      .Method<&T::GetAvatarBoxID>()
      .Method<&T::GetNextCanUploadAvatar>()
      .Method<&T::GetCreateRoleTime>();
}
