#include "server/GameServer.h"

#include <cstdio>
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

GameServer::GameServer(std::string package, std::string file)
    : file_(std::move(file)), world_(std::move(package)) {
  if (file_.empty() || !engine::Files::Exists(file_)) return;
  const std::string saved = engine::Files::Read(file_);
  try {
    if (world_.Load(saved)) return;
    const std::string copy = engine::Concat(file_, ".", Now());
    engine::Files::Move(file_, copy);
    std::fprintf(stderr,
                 "varnmark-sandbox: %s is of another version and kept as %s; all players begin anew\n",
                 file_.c_str(), copy.c_str());
  } catch (const std::exception& error) {
    throw std::runtime_error(engine::Concat(file_, ": ", error.what()));
  }
}

void GameServer::Save() {
  if (file_.empty()) return;
  std::string state = world_.Save();
  if (state == saved_) return;
  engine::Files::Write(file_, state);
  saved_ = std::move(state);
}

Account& GameServer::Enter(const std::string& userName) {
  return Rules::All().Enter(world_, userName, Now());
}

void GameServer::WithWorld(const std::function<void(World&)>& action) {
  const std::lock_guard lock(mutex_);
  action(world_);
  Save();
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
  answer.Add("uid", maintenance_ ? "" : engine::ToText(Enter(FieldOf(fields, "username")).Uid()));
  if (!maintenance_) {
    answer.Add("host", host);
    SetHost(host);
    Save();
  }
  return answer.Encode(0);
}

// The first request of a client. A client that was told where to play comes by its user name.
std::string GameServer::StartSession(const Fields& fields) {
  const std::string uid = FieldOf(fields, "uid");
  Account* known = world_.FindAccount(engine::ReadNumber<uint64_t>(uid).value_or(0));
  Account& account = known ? *known : Enter(uid);
  // A client that logs in again keeps its key, so that what it has on the way isn't taken for another
  // device's.
  std::string& key = keys_[&account];
  if (key.empty() || key != FieldOf(fields, "skey")) key = NewKey();
  sessions_[key] = &account;

  Answer answer;
  answer.AddUint32("status", 1);
  answer.AddUint64("st", static_cast<uint64_t>(Now()));
  answer.Add("skey", key);
  Rules::All().Apply("getdata", {fields, account, world_, Now(), answer});
  account.AddAll(answer);
  std::string bytes = account.Encode(answer);
  Save();
  return bytes;
}

std::string GameServer::Play(const std::string& request, const Fields& fields, bool isRefused) {
  static constexpr uint32_t unknownKey = 2, playedElsewhere = 3;
  const std::lock_guard lock(mutex_);
  if (request == "getdata") return StartSession(fields);

  Answer answer;
  const std::string key = FieldOf(fields, "skey");
  const auto session = sessions_.find(key);
  if (session == sessions_.end() || keys_[session->second] != key) {
    answer.AddUint32("errno", session == sessions_.end() ? unknownKey : playedElsewhere);
    if (request == "servertime") answer.AddUint64("st", static_cast<uint64_t>(Now()));  // is read in any case
    return answer.Encode(0);
  }

  Account& account = *session->second;
  if (const auto bytes = engine::FromBase64(FieldOf(fields, "ackArray"))) {
    const auto read = GamePBSerializer::Decode<Protocol::ST_Uint64List_PB>(*bytes);
    for (const uint64_t id : read->list) account.Read(id);
  }
  if (isRefused)
    answer.AddUint32("status", static_cast<uint32_t>(Status::Refused));
  else
    Rules::All().Apply(request, {fields, account, world_, Now(), answer});
  if (request == "handleUserUploadFile") HandleUpload(fields, account, answer);
  account.AddNews(answer);
  std::string bytes = account.Encode(answer);
  Save();
  return bytes;
}
