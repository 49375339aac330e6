#include "stores/player/AS_UserInfo.h"

#include "app/scenes/LC_SceneManager.h"
#include "protocol/Player.h"
#include "stores/StoreValue.h"
#include "world/LC_Scene_World.h"
#include "world/LC_WorldManager.h"

void AS_UserInfo::SetMainCityTileID(int32_t id) {
  m_iMainCityTileID = id;
  const auto city = LC_WorldManager::Instance()->GetMyCityData();
  if (!city || !city->m_kVisibleData) return;
  const engine::Ref<LC_Scene_World> world = LC_SceneManager::Instance()->GetWorldScene();
  // While the player chooses a new place, the city stays where it is shown.
  if (!world || !world->MoveCityState()) city->RefreshPositionByTileID(id);
}

bool AS_UserInfo::ParseResponData(const NW_DataForm& form) {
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
  OnDataChange.Raise();
  return true;
}
