#include "launcher/config/GS_ClientConfigManager.h"
#include "util/LC_Helper.h"

void LC_Helper::UpdateServerInfo() {
  GS_ClientConfigManager& config = *GS_ClientConfigManager::Instance();
  SaveServer(ServerType::ST_LOGIN, config.pro_LoginServerIP(), config.pro_LoginServerPort());
  SaveServer(ServerType::ST_GAME, config.pro_GameServerIP(), config.pro_GameServerPort());
  SaveServer(ServerType::ST_PAY, config.pro_PayServerIP(), config.pro_PayServerPort());
}
