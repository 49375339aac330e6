#include "launcher/hotupdate/GS_CDNManager.h"

engine::Task GS_CDNManager::Init(std::string /*kCDNUrl*/) {
  co_return;
}
