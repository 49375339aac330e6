#include "soak/BadConnection.h"

#include "engine/codecs/Compression.h"
#include "engine/codecs/Text.h"
#include "engine/core/Clock.h"
#include "soak/Dice.h"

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
  lateAnswers_.SendAll();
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
  if (trouble >= Trouble::Lag && dice.OneIn(2))
    delayed += lateAnswers_.Hold(now + static_cast<int64_t>(dice.Below(longestLag)));
  return true;
}
