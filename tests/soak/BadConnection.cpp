#include "soak/BadConnection.h"

#include "engine/codecs/Compression.h"
#include "engine/codecs/Text.h"
#include "engine/core/BackgroundWork.h"
#include "engine/core/Clock.h"
#include "soak/Dice.h"

using engine::BackgroundWork;
using engine::WallClock;

static void DamageBytes(std::string& bytes, Dice& dice) {
  if (bytes.empty()) return;
  if (dice.OneIn(6)) return bytes.resize(dice.Below(bytes.size()));
  for (size_t count = 1 + dice.Below(3); count > 0; --count)
    bytes[dice.Below(bytes.size())] ^= static_cast<char>(1 << dice.Below(8));
}

// The checksum of a packed answer would give all damage away, so most is done to what is inside.
static void Damage(std::string& answer, Dice& dice) {
  const std::string packedMark(4, '\xAB');
  if (!answer.starts_with(packedMark) || dice.OneIn(5)) return DamageBytes(answer, dice);
  std::string inside = engine::Unpack(engine::Packing::Gzip, answer.substr(packedMark.size()), UINT32_MAX);
  DamageBytes(inside, dice);
  answer = packedMark + engine::Pack(engine::Packing::Gzip, inside);
}

BadConnection::BadConnection(SandboxServer& server, uint64_t seed) : server_(server), seed_(seed) {
  server_.SetTamperer([this](const std::string& path, std::string& answer) { return Tamper(path, answer); });
}

BadConnection::~BadConnection() {
  SetTrouble(Trouble::None);
  server_.Stop();
}

void BadConnection::SetTrouble(Trouble trouble) {
  trouble_ = trouble;
  SendUpTo(INT64_MAX);
}

void BadConnection::SendDueAnswers() {
  SendUpTo(WallClock::UtcMilliseconds());
}

void BadConnection::SendUpTo(int64_t time) {
  for (std::unique_lock lock(mutex_); !held_.empty() && held_.begin()->first <= time; lock.lock()) {
    BackgroundWork::Begin();
    held_.extract(held_.begin()).mapped().set_value();
    lock.unlock();
    BackgroundWork::WaitUntilIdle();
  }
}

// Frames wait for all requests, so this one doesn't count meanwhile.
void BadConnection::Hold(int64_t until) {
  constexpr size_t most = 4;  // the server needs threads for the other requests
  std::unique_lock lock(mutex_);
  if (held_.size() == most) return;
  ++delayed;
  const std::future<void> sent = held_.emplace(until, std::promise<void>())->second.get_future();
  BackgroundWork::End();
  lock.unlock();
  sent.wait();
}

bool BadConnection::Tamper(const std::string& path, std::string& answer) {
  constexpr size_t longestLag = 4000;
  ++answers;
  const Trouble trouble = trouble_;
  const int64_t now = WallClock::UtcMilliseconds();
  Dice dice(std::hash<std::string>()(engine::Concat(seed_, path, now)));
  if (trouble >= Trouble::Loss && dice.OneIn(8)) {
    ++lost;
    return false;
  }
  if (trouble >= Trouble::Damage && dice.OneIn(3)) {
    ++damaged;
    Damage(answer, dice);
  }
  if (trouble >= Trouble::Lag && dice.OneIn(2)) Hold(now + static_cast<int64_t>(dice.Below(longestLag)));
  return true;
}
