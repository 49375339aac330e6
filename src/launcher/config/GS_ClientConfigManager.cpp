#include "launcher/config/GS_ClientConfigManager.h"

#include <stdexcept>

#include "engine/net/HttpRequest.h"
#include "engine/platform/Device.h"
#include "engine/platform/Folders.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "launcher/config/KeyValueText.h"
#include "net/accounts/LC_AccountController.h"
#include "util/LC_Helper.h"

using ServerType = LC_Helper::ServerType;

namespace {

// By ClientConfigType.
constexpr const char* OtherFileName[] = {"ClientConfig.txt",           "ClientConfig_Google.txt",
                                         "ClientConfig_NeiWang42.txt", "ClientConfig_NeiWang45.txt",
                                         "ClientConfig_YuFaBu.txt",    "ClientConfig_NeiWang166.txt"};

std::string FirstOf(const std::string& saved, const std::string& configured) {
  return saved.empty() ? configured : saved;
}

}  // namespace

engine::Task GS_ClientConfigManager::ReadPackageClientConfig() {
  return Load(this, pro_PackageClientConfigPath());
}

engine::Task GS_ClientConfigManager::ReadPersistClientConfig() {
  return Load(this, "file://" + pro_PersistClientConfigPath());
}

engine::Task GS_ClientConfigManager::ReadPackageClientOtherConfig(ClientConfigType kConfigType,
                                                                  bool updateCDN) {
  const auto type = static_cast<size_t>(kConfigType);
  if (type >= std::size(OtherFileName)) throw std::invalid_argument("no such client configuration");
  return LoadOther(this, engine::Folders::Current().PackageAddress(OtherFileName[type]), updateCDN);
}

engine::Task GS_ClientConfigManager::Load(GS_ClientConfigManager* self, std::string address) {
  self->Clear();
  const std::shared_ptr<engine::HttpRequest> request = engine::StartWebRequest(address);
  co_await request;
  if (request->Succeeded()) self->_parseFile(request->Response()->body);
}

engine::Task GS_ClientConfigManager::LoadOther(GS_ClientConfigManager* self, std::string address,
                                               bool updateCDN) {
  const std::string userName = self->pro_UserName(), password = self->pro_Passowrd();
  const std::string contentServer = self->por_CDN_URL();
  engine::Task load = Load(self, address);
  co_await load;
  self->m_kConfigMap.Set("UserName", userName);
  self->m_kConfigMap.Set("Password", password);
  if (!updateCDN) self->m_kConfigMap.Set("CDN_URL", contentServer);
  LC_Helper::UpdateServerInfo();
}

void GS_ClientConfigManager::Clear() {
  m_kConfigMap.Clear();
  m_eState = CONNECT_STATUS::CS_NONE;
  m_iRepeated = 0;
}

void GS_ClientConfigManager::_parseFile(std::string_view kText, bool bRemote) {
  ReadKeyValues(kText, "[GS_ClientConfigManager._parseFile]::",
                [this, bRemote](std::string_view key, std::string_view value) {
                  const bool isUsers = key == "UserName" || key == "Password";
                  if (!bRemote || !isUsers) m_kConfigMap.Set(std::string(key), std::string(value));
                });
}

std::string GS_ClientConfigManager::Setting(std::string_view key) const {
  const std::string* value = m_kConfigMap.Find(key);
  return value ? *value : "";
}

std::string GS_ClientConfigManager::pro_UserName() const {
  if (m_kConfigMap.Has("DirectConnectGameServer")) return Setting("UserName");
  return FirstOf(LC_AccountController::Instance()->BindAccoundUUID(), engine::Device::Current().id);
}

std::string GS_ClientConfigManager::pro_LoginServerIP() const {
  return FirstOf(LC_Helper::GetServerAdressIP(ServerType::ST_LOGIN), Setting("LoginServerIP"));
}

std::string GS_ClientConfigManager::pro_LoginServerPort() const {
  return FirstOf(LC_Helper::GetServerAdressPort(ServerType::ST_LOGIN), Setting("LoginServerPort"));
}

std::string GS_ClientConfigManager::pro_PayServerIP() const {
  return FirstOf(LC_Helper::GetServerAdressIP(ServerType::ST_PAY), Setting("PayServerIP"));
}

std::string GS_ClientConfigManager::pro_PayServerPort() const {
  return FirstOf(LC_Helper::GetServerAdressPort(ServerType::ST_PAY), Setting("PayServerPort"));
}

const std::string& GS_ClientConfigManager::pro_GameServerIP() {
  if (m_kGameServerIP.empty())
    m_kGameServerIP = FirstOf(LC_Helper::GetServerAdressIP(ServerType::ST_GAME), Setting("GameServerIP"));
  return m_kGameServerIP;
}

const std::string& GS_ClientConfigManager::pro_GameServerPort() {
  if (m_kGameServerPort.empty())
    m_kGameServerPort =
        FirstOf(LC_Helper::GetServerAdressPort(ServerType::ST_GAME), Setting("GameServerPort"));
  return m_kGameServerPort;
}

std::string GS_ClientConfigManager::pro_GameServerURL() {
  if (!pro_UseLocalGameServer() && !m_kGameServerURLFromLoginServer.empty())
    return m_kGameServerURLFromLoginServer;
  return pro_GameServerIP() + ":" + pro_GameServerPort();
}

void GS_ClientConfigManager::Setpro_GameServerURL(const std::string& url) {
  if (!url.empty()) m_kGameServerURLFromLoginServer = "http://" + url;
}

std::string GS_ClientConfigManager::pro_PackageClientConfigPath() {
  return engine::Folders::Current().PackageAddress(FileName);
}

std::string GS_ClientConfigManager::pro_PersistClientConfigPath() {
  return engine::Folders::Current().Persistent() + GS_BuildConfigManager::pro_PersistShortPath() + FileName;
}
