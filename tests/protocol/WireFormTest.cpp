#include <gtest/gtest.h>

#include "protocol/GamePBSerializer.h"
#include "protocol/RandomMessage.h"

namespace {

// Reads bytes as a message of the key's type and writes it again.
std::string ReadAndWrite(int key, const std::string& bytes) {
  engine::WireReader in(bytes);
  return GamePBSerializer::Encode(GamePBSerializer::Deserialize(key, {}, in));
}

}  // namespace

TEST(WireForm, EveryMessageAgreesWithTheOfficialLibrary) {
  const OfficialProtocol official;
  std::mt19937 random(1);
  ASSERT_EQ(official.File().message_type_count(), 340);
  for (int i = 0; i < official.File().message_type_count(); ++i) {
    const std::string& name = official.File().message_type(i)->name();
    const int key = GamePBSerializer::GetKeyImpl(name);
    ASSERT_GE(key, 0) << name;
    for (int round = 0; round < 20; ++round) {
      const auto message = official.New(name);
      FillAtRandom(*message, random);
      const std::string bytes = message->SerializeAsString();
      ASSERT_EQ(ReadAndWrite(key, bytes), bytes) << name << "\n" << message->DebugString();
    }
  }
}
