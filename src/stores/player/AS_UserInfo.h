#pragma once

#include <cstdint>
#include <string>

#include "stores/AS_Base.h"

// Who the player is: id, name, server, city, picture.
class AS_UserInfo : public AS_Base {
 public:
  uint64_t UserID() const { return m_uiUserID; }
  void SetUserID(uint64_t id) { m_uiUserID = id; }
  const std::string& UserName() const { return m_kUserName; }
  void SetUserName(const std::string& name) { m_kUserName = name; }
  const std::string& NickName() const { return m_kNickName; }
  void SetNickName(const std::string& name) { m_kNickName = name; }
  uint32_t ServerID() const { return m_uiServerID; }
  void SetServerID(uint32_t id) { m_uiServerID = id; }
  uint64_t WorldDataID() const { return m_ulWorldDataID; }
  void SetWorldDataID(uint64_t id) { m_ulWorldDataID = id; }

  // On the world map; -1 while the player has no city there.
  int32_t MainCityTileID() const { return m_iMainCityTileID; }
  // Also moves the city on the map.
  void SetMainCityTileID(int32_t id);
  bool IsAttackMyCity(int32_t tileID) const { return tileID == m_iMainCityTileID; }

  // How many jobs may run at a time.
  int32_t MaxBuildingActionCount() const { return m_iMaxBuildingActionCount; }
  void SetMaxBuildingActionCount(int32_t count) { m_iMaxBuildingActionCount = count; }
  int32_t MaxProductionActionCount() const { return m_iMaxProductionActionCount; }
  void SetMaxProductionActionCount(int32_t count) { m_iMaxProductionActionCount = count; }
  int32_t MaxMovingActionCount() const { return m_iMaxMovingActionCount; }
  void SetMaxMovingActionCount(int32_t count) { m_iMaxMovingActionCount = count; }
  int32_t MaxResearchActionCount() const { return m_iMaxResearchActionCount; }
  void SetMaxResearchActionCount(int32_t count) { m_iMaxResearchActionCount = count; }

  uint32_t LanguageCode() const { return m_uiLanguageCode; }
  const std::string& GetAvatarUrl() const { return m_iAvatarUrl; }
  const std::string& GetLordIcon() const { return m_iLordIcon; }  // the id of the commander's head
  uint32_t GetAvatarBoxID() const { return m_iAvatarBoxID; }
  int64_t GetNextCanUploadAvatar() const { return m_lnextCanUploadAvatarTime; }
  int64_t GetCreateRoleTime() const { return m_nCreateRoleTime; }

  bool m_bUseChangeName = false;  // the player has changed the name before
  engine::Event<> OnDataChange;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;

  uint64_t m_uiUserID = 0;
  std::string m_kUserName;
  std::string m_kNickName;
  uint32_t m_uiServerID = 0;
  uint64_t m_ulWorldDataID = 0;
  int32_t m_iMainCityTileID = 0;
  int32_t m_iMaxBuildingActionCount = 2;
  int32_t m_iMaxProductionActionCount = 2;
  int32_t m_iMaxMovingActionCount = 2;
  int32_t m_iMaxResearchActionCount = 1;
  std::string m_iAvatarUrl;
  std::string m_iLordIcon;
  uint32_t m_iAvatarBoxID = 0;
  int64_t m_lnextCanUploadAvatarTime = 0;
  uint32_t m_uiLanguageCode = 0;
  int64_t m_nCreateRoleTime = 0;
};
void Describe(engine::Class<AS_UserInfo>& type);
