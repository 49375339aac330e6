#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "engine/core/Task.h"
#include "launcher/ConnectStatus.h"

// The client's settings out of the file "ClientConfig.txt", first of all the addresses of the servers.
class GS_ClientConfigManager {
 public:
  // The packaged files that developers can change to.
  enum class ClientConfigType {
    eNormalConfig = 0,
    eGoogleConfig = 1,
    eIntranetConfig42 = 2,
    eIntranetConfig45 = 3,
    ePrePublishConfig = 4,
    eIntranetConfigPellan = 5
  };

  // Stays over a restart, with the game server's address.
  static GS_ClientConfigManager* Instance() { return engine::PerApp<GS_ClientConfigManager>(); }

  // Each replaces all settings, by none when the file can't be read.
  engine::Task ReadPackageClientConfig();
  engine::Task ReadPersistClientConfig();
  // Keeps the user, and the content server unless that is to change, too.
  engine::Task ReadPackageClientOtherConfig(ClientConfigType kConfigType, bool updateCDN);
  void Clear();
  // The content server's copy takes the place of settings, but not of the user's. It is read once, unless the
  // settings are replaced; a failure shows in the launcher's network state.
  engine::Task ReadRemoteClientConfig(std::string kRemotePath);

  std::string por_CDN_URL() const { return Setting("CDN_URL"); }
  std::string pro_Notice_Url() const { return Setting("Notice_Url"); }
  std::string pro_UserName() const;
  std::string pro_Passowrd() const { return Setting("Password"); }

  // What was saved on the device takes the place of the setting.
  std::string pro_LoginServerIP() const;
  std::string pro_LoginServerPort() const;
  std::string pro_LoginServerURL() const { return pro_LoginServerIP() + ":" + pro_LoginServerPort(); }
  std::string pro_PayServerIP() const;
  std::string pro_PayServerPort() const;
  // Once found they stay the same until the program ends.
  const std::string& pro_GameServerIP();
  const std::string& pro_GameServerPort();
  // The one that the login server named, if there is any.
  std::string pro_GameServerURL();
  void Setpro_GameServerURL(const std::string& url);

  bool pro_DirectConnectGameServer() const { return IsTrue("DirectConnectGameServer"); }
  bool pro_UseLocalGameServer() const { return IsTrue("UseLocalGameServer"); }
  bool pro_ForceCloseDebug() const { return IsTrue("ForceCloseDebug"); }
  bool pro_ForceCloseMiniInfo() const { return IsTrue("ForceCloseMiniInfo"); }
  bool pro_ForceCloseMainFAQ() const { return IsTrue("ForceCloseMainFAQ"); }

  static constexpr const char* FileName = "ClientConfig.txt";
  static std::string pro_PackageClientConfigPath();
  static std::string pro_PersistClientConfigPath();

 private:
  static constexpr int32_t REPEATED_COUNT = 3;

  static engine::Task Load(GS_ClientConfigManager* self, std::string address);
  static engine::Task LoadOther(GS_ClientConfigManager* self, std::string address, bool updateCDN);
  static engine::Task ReadRemote(GS_ClientConfigManager* self, std::string address);
  static engine::Task _loadRemoteClientConfig(GS_ClientConfigManager* self, std::string address);
  void _parseFile(std::string_view kText, bool bRemote = false);

  std::string Setting(std::string_view key) const;
  bool IsTrue(std::string_view key) const { return Setting(key) == "true"; }

  engine::OrderedMap<std::string, std::string> m_kConfigMap;
  CONNECT_STATUS m_eState = CONNECT_STATUS::CS_NONE;  // of the content server's copy
  int32_t m_iRepeated = 0;                            // attempts to read it
  std::string m_kGameServerIP, m_kGameServerPort;
  std::string m_kGameServerURLFromLoginServer;
};
