// What players send up. First they ask for a permission, then they bring the file, and then they tell of it.
#include "engine/codecs/Json.h"
#include "engine/codecs/Text.h"
#include "engine/platform/Files.h"
#include "protocol/Player.h"
#include "server/GameServer.h"

using namespace Protocol;

static std::string FolderOf(const std::string& accounts) {
  return accounts + "-uploads/";
}

void GameServer::KeepUpload(const std::string& name, const std::string& bytes) {
  const std::lock_guard lock(mutex_);
  uploads_[name] = bytes;
  if (file_.empty()) return;
  engine::Files::CreateFolder(FolderOf(file_));
  engine::Files::Write(FolderOf(file_) + name, bytes);
}

std::string GameServer::Upload(const std::string& name) const {
  const std::lock_guard lock(mutex_);
  const auto known = uploads_.find(name);
  if (known != uploads_.end()) return known->second;
  const std::string file = FolderOf(file_) + name;
  return !file_.empty() && engine::Files::Exists(file) ? engine::Files::Read(file) : "";
}

std::string GameServer::AddressOfUpload(const std::string& name) const {
  return engine::Concat("http://", world_.host, "/uploads/", name);
}

// Portraits have whole addresses, and the servers may have got another port since.
void GameServer::SetHost(const std::string& host) {
  if (host == world_.host) return;
  world_.host = host;
  for (auto& [name, account] : world_.Accounts()) {
    const auto player = account.Get<ST_CharBasic_PB>("as_charbasic");
    if (player->avatar.empty()) continue;
    player->avatar = AddressOfUpload(player->avatar.substr(player->avatar.rfind('/') + 1));
    account.Set("as_charbasic", *player);
  }
}

void GameServer::HandleUpload(const Fields& fields, Account& account, Answer& answer) const {
  answer.AddUint32("status", 1);
  if (FieldOf(fields, "ctrl_type") != "2") {
    const engine::Json permission = {{"accessid", "sandbox"}, {"host", world_.host}, {"expire", 0},
                                     {"signature", "none"},   {"policy", "local"},   {"dir", "uploads"}};
    return answer.Add("token", permission.dump());
  }
  // The picture is his portrait now. The first one is free.
  static constexpr uint64_t price = 100;
  const auto player = account.Get<ST_CharBasic_PB>("as_charbasic");
  player->avatar = AddressOfUpload(FieldOf(fields, "file_name"));
  account.Set("as_charbasic", *player);
  const auto figures = account.Get<ST_Statistics_PB>("as_sta");
  if (!figures->firstUploadAvatar) {
    const auto cash = account.Get<ST_CashAsset_PB>("as_resource");
    cash->cash100 -= std::min(cash->cash100, price);
    account.Set("as_resource", *cash);
  }
  figures->firstUploadAvatar = false;
  account.Set("as_sta", *figures);
}
