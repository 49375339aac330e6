#include "server/GameServer.h"

#include <algorithm>
#include <random>

#include "engine/codecs/Base64.h"
#include "engine/codecs/Hash.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "engine/platform/Files.h"
#include "protocol/Account.h"

using Protocol::LoginReCode;

static int64_t Now() {
  return engine::WallClock::UtcMilliseconds() / 1000;
}

static std::string NewKey() {
  std::random_device random;
  std::string bytes;
  for (int i = 0; i < 4; ++i) bytes += Answer::Bytes(random(), 4);
  return engine::HexText(bytes);
}

std::string GameServer::Field(const Fields& fields, const std::string& name) {
  const auto found = fields.find(name);
  return found == fields.end() ? std::string() : found->second;
}

GameServer::GameServer(std::string file) : file_(std::move(file)) {
  if (file_.empty() || !engine::Files::Exists(file_)) return;
  const auto all = GamePBSerializer::Decode<Protocol::ST_ResponForm_PB>(engine::Files::Read(file_));
  for (const auto& pair : all->valueList)
    accounts_.emplace(pair->key, Account::Load(pair->value.value_or("")));
}

void GameServer::Save() const {
  if (file_.empty()) return;
  Protocol::ST_ResponForm_PB all;
  for (const auto& [name, account] : accounts_) AddTo(all, name, account.Save());
  engine::Files::Write(file_, GamePBSerializer::Encode(all));
}

Account& GameServer::Enter(const std::string& userName) {
  const auto found = accounts_.find(userName);
  if (found != accounts_.end()) return found->second;
  return accounts_.emplace(userName, Account::New(100001 + accounts_.size(), userName, Now())).first->second;
}

void GameServer::WithAccount(const std::string& userName, const std::function<void(Account&)>& action) {
  const std::lock_guard lock(mutex_);
  action(Enter(userName));
  Save();
}

std::string GameServer::Login(const Fields& fields, const std::string& host) {
  const std::lock_guard lock(mutex_);
  Answer answer;
  const auto status = maintenance_ ? LoginReCode::LRC_Server_Upgrading : LoginReCode::LRC_Ok;
  answer.AddUint32("status", static_cast<uint32_t>(status));
  if (!maintenance_) {
    answer.Add("uid", engine::ToText(Enter(Field(fields, "username")).Uid()));
    answer.Add("host", host);
    host_ = host;
    Save();
  }
  return answer.Encode(0);
}

// The first request of a client. A client that was told where to play comes by its user name.
std::string GameServer::StartSession(const Fields& fields) {
  const std::string uid = Field(fields, "uid");
  const auto known = std::ranges::find_if(
      accounts_, [&](const auto& each) { return engine::ToText(each.second.Uid()) == uid; });
  Account& account = known == accounts_.end() ? Enter(uid) : known->second;
  account.Earn(Now());
  const std::string key = keys_[&account] = NewKey();
  sessions_[key] = &account;

  Answer answer;
  answer.AddUint32("status", 1);
  answer.AddUint64("st", static_cast<uint64_t>(Now()));
  answer.AddUint64("serverinittime", 1767225600);  // the first of January 2026
  answer.Add("skey", key);
  account.AddAll(answer);
  std::string bytes = account.Encode(answer);
  Save();
  return bytes;
}

std::string GameServer::Play(const std::string& request, const Fields& fields) {
  static constexpr uint32_t unknownKey = 2, playedElsewhere = 3;
  const std::lock_guard lock(mutex_);
  if (request == "getdata") return StartSession(fields);

  Answer answer;
  const std::string key = Field(fields, "skey");
  const auto session = sessions_.find(key);
  if (session == sessions_.end() || keys_[session->second] != key) {
    answer.AddUint32("errno", session == sessions_.end() ? unknownKey : playedElsewhere);
    return answer.Encode(0);
  }

  Account& account = *session->second;
  if (const auto bytes = engine::FromBase64(Field(fields, "ackArray"))) {
    const auto read = GamePBSerializer::Decode<Protocol::ST_Uint64List_PB>(*bytes);
    for (const uint64_t id : read->list) account.Read(id);
  }
  account.Earn(Now());
  ApplyRequest(request, fields, account, Now(), answer);
  if (request == "handleUserUploadFile") HandleUpload(fields, account, answer);
  account.AddNews(answer);
  std::string bytes = account.Encode(answer);
  Save();
  return bytes;
}
