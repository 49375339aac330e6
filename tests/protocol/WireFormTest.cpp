/*
 * Compares the serializer with the Protocol Buffers wire form, both as the official library writes
 * it and as bytes spelled out in hex. Random messages of each type in the schema go through
 * ReadAndWrite and must come back byte for byte; spelled-out bytes go through Read if they must be
 * accepted and through Fails if not. Further tests cover records that outlive their list and
 * messages damaged at random. The random generators have fixed seeds, so a failure can be
 * repeated.
 */
#include <gtest/gtest.h>

#include <thread>

#include "protocol/Account.h"
#include "protocol/Battle.h"
#include "protocol/DecodeAny.h"
#include "protocol/GamePBSerializer.h"
#include "protocol/Item.h"
#include "protocol/Mail.h"
#include "protocol/Map.h"
#include "protocol/RandomMessage.h"
#include "protocol/Task.h"
#include "protocol/World.h"

using namespace Protocol;

namespace {

// "08 01 12 00" as bytes; spaces don't count.
std::string Hex(std::string_view digits) {
  std::string bytes;
  std::string byte;
  for (const char c : digits) {
    if (c != ' ') byte += c;
    // exchange hands over the pair and empties byte for the next one. A single digit left at the
    // end would be dropped, so digits must come in pairs.
    if (byte.size() == 2) bytes += static_cast<char>(std::stoi(std::exchange(byte, ""), nullptr, 16));
  }
  return bytes;
}

// A WireError passes through and fails the test.
template <class M>
std::shared_ptr<M> Read(std::string_view digits) {
  return GamePBSerializer::Decode<M>(Hex(digits));
}

// Other exceptions aren't caught, so only the error for malformed input counts as a refusal.
template <class M>
bool Fails(const std::string& bytes) {
  try {
    GamePBSerializer::Decode<M>(bytes);
    return false;
  } catch (const engine::WireError&) {
    return true;
  }
}

// Reads bytes as a message of the key's type and writes it again.
std::string ReadAndWrite(int key, const std::string& bytes) {
  return GamePBSerializer::Encode(GamePBSerializer::Deserialize(key, {}, bytes));
}

}  // namespace

TEST(WireForm, EveryMessageAgreesWithTheOfficialLibrary) {
  const OfficialProtocol official;
  std::mt19937 random(1);
  // With no types the loop would pass without checking anything.
  ASSERT_GT(official.File().message_type_count(), 0);
  for (int i = 0; i < official.File().message_type_count(); ++i) {
    const std::string& name = official.File().message_type(i)->name();
    const int key = GamePBSerializer::GetKeyImpl(name);
    // A type of the schema that the serializer doesn't know has the key -1.
    ASSERT_GE(key, 0) << name;
    for (int round = 0; round < 20; ++round) {
      const auto message = official.New(name);
      FillAtRandom(*message, random);
      const std::string bytes = message->SerializeAsString();
      // Equal bytes need the same order of fields. They also need FillAtRandom to keep optional
      // numbers off 0, since the library writes a 0 that was set and the serializer leaves it out.
      ASSERT_EQ(ReadAndWrite(key, bytes), bytes) << name << "\n" << message->DebugString();
    }
  }
}

TEST(WireForm, WritesWhatDiffersFromTheDefaultsAndWhatIsRequired) {
  const auto bytes = [](const auto& message) { return GamePBSerializer::Encode(message); };
  EXPECT_EQ(bytes(ST_Vector2Int_PB{}), "");
  EXPECT_EQ(bytes(ST_Vector2Int_PB{.X = 1, .Y = 2}), Hex("08 01 10 02"));
  // A negative number is extended to 64 bits, which takes ten bytes: nine with 7 bits each and a
  // last one for the top bit.
  EXPECT_EQ(bytes(ST_Vector2Int_PB{.X = -1}), Hex("08 FF FF FF FF FF FF FF FF FF 01"));
  // A message that is there but empty is still written, as field 2 with length 0.
  EXPECT_EQ(bytes(ST_Chapter_PB{.chapterId = 1, .starBox = std::make_shared<ST_StarBox_PB>()}),
            Hex("08 01 12 00"));
  // In a list 0 counts as an entry like others, and each entry has its own header.
  EXPECT_EQ(bytes(ST_ChallengeTarget_PB{.rewardList = {0, 5}}), Hex("18 00 18 05"));
  // Text that was set to nothing differs from text that was never set, and is written.
  EXPECT_EQ(bytes(ST_ResponPair_PB{.value = ""}), Hex("12 00"));
  EXPECT_EQ(bytes(ST_TileData_PB{}), Hex("08 00 10 00 18 00 20 00"));
  // Fields 2 to 9 are required and appear even as 0. The name, field 1, appears only when it is
  // set, as the next check shows.
  EXPECT_EQ(bytes(ST_DecoData_PB{}), Hex("10 00 18 00 20 00 28 00 30 00 38 00 40 00 48 00"));
  EXPECT_EQ(bytes(ST_DecoData_PB{.decoName = ""}),
            Hex("0A 00 10 00 18 00 20 00 28 00 30 00 38 00 40 00 48 00"));
  EXPECT_EQ(bytes(ST_League_Operation_Result{}), Hex("08 00"));
  EXPECT_THROW(bytes(ST_EveryoneMailCondition{}), engine::WireError) << "0 is no kind of condition";
  // A list can't express a missing entry, so a null pointer throws.
  EXPECT_THROW(bytes(ST_Vector4IntList_PB{.reward = {nullptr}}), engine::WireError);
}

TEST(WireForm, MergesWhatComesTwice) {
  EXPECT_EQ(Read<ST_Vector2Int_PB>("08 01 08 02")->X, 2);
  // Numbers one by one, packed, and one by one again.
  EXPECT_EQ(Read<ST_Int32List_PB>("08 01 08 02 0A 02 03 04 08 05")->list,
            (std::vector<int32_t>{1, 2, 3, 4, 5}));
  // Unlike numbers, where the last one counts, pieces of text are joined: "a", another field
  // between, an empty piece and "b" give "ab".
  EXPECT_EQ(Read<ST_ResponPair_PB>("12 01 61 18 07 12 00 12 01 62")->value, "ab");
  // A single message that comes twice is merged member by member: the id is from the first, the
  // version from the second.
  const auto entry = Read<ST_WorldDataBasic_PB>("0A 02 08 05 0A 02 10 06");
  EXPECT_EQ(entry->id->id, 5u);
  EXPECT_EQ(entry->id->version, 6u);
  // In a list each one is a new record. The inner 0A 00 belongs to the second record and adds
  // none.
  EXPECT_EQ(Read<ST_WorldDataBasicList_PB>("0A 00 0A 02 0A 00")->list.size(), 2u);
}

TEST(WireForm, NumbersOfAnyWidthKeepTheirLowBits) {
  // These five bytes are 4294967295, whose low 32 bits are -1 as a signed number.
  EXPECT_EQ(Read<ST_Vector2Int_PB>("08 FF FF FF FF 0F")->X, -1);
  // 0D is field 1 as four fixed bytes, 11 is field 2 as eight, lowest byte first. The eight hold 2
  // to the 32 plus 3, of which 3 is kept.
  EXPECT_EQ(Read<ST_Vector2Int_PB>("0D FE FF FF FF 11 03 00 00 00 01 00 00 00")->X, -2);
  EXPECT_EQ(Read<ST_Vector2Int_PB>("11 03 00 00 00 01 00 00 00")->Y, 3);
  // Four bytes in a signed 64-bit field keep their sign. In the unsigned list below the same bytes
  // are 0xFFFFFFFE.
  EXPECT_EQ(Read<ST_Vector2Int64_PB>("0D FE FF FF FF")->X, -2);
  EXPECT_EQ(Read<ST_Uint64List_PB>("0D FE FF FF FF 08 FF FF FF FF FF FF FF FF FF 01")->list,
            (std::vector<uint64_t>{0xFFFFFFFE, UINT64_MAX}));
  EXPECT_TRUE(Read<ST_Server_PB>("3D 01 00 00 00")->canMoveInto);
}

TEST(WireForm, KeepsUnknownFieldsAndTextThatIsNoText) {
  // 3 is a gap in the message; 100 has a header of two bytes.
  const std::string bytes = Hex("40 07 1A 01 61 A0 06 05 1D 01 02 03 04 19 01 02 03 04 05 06 07 08");
  // 48 02 is field 9, which the message knows, and it comes behind the unknown ones on purpose.
  const auto item = GamePBSerializer::Decode<ST_BlackMarket_Item_PB>(bytes + Hex("48 02"));
  // Known fields are written first, then the unknown ones in the order they came. substr(2) takes
  // off the known 40 07.
  EXPECT_EQ(GamePBSerializer::Encode(*item), Hex("40 07 48 02") + bytes.substr(2));
  // A copy must carry the unknown fields along.
  EXPECT_EQ(GamePBSerializer::Encode(ST_BlackMarket_Item_PB(*item)), Hex("40 07 48 02") + bytes.substr(2));

  // A zero byte in the middle and bytes that aren't UTF-8 must come back unchanged.
  const std::string name = Hex("12 03 FF 00 FE");
  EXPECT_EQ(GamePBSerializer::Encode(*GamePBSerializer::Decode<ST_Server_PB>(name)), name);
}

TEST(WireForm, MalformedInputFailsAsAWhole) {
  // The headers rely on ST_Server_PB having a number in field 1, a text in field 2 and a flag in
  // field 7: 0A claims a text for field 1, 10 a number for field 2, and 38 is field 7. 4B and 4C
  // open and close a group with number 9.
  const std::pair<const char*, const char*> cases[] = {
      {"08", "a field without its value"},
      {"08 FF", "a number without an end"},
      {"08 FF FF FF FF FF FF FF FF FF FF 01", "eleven bytes of a number"},
      {"0D 01 02 03", "half a fixed number"},
      {"00", "field number 0"},
      {"02 00", "field number 0 with a value"},
      {"F8 FF FF FF FF 01 00", "a field number of 33 bits"},
      {"12 05 61", "a text longer than the message"},
      {"12 FF FF FF FF FF FF FF FF FF 01", "a text longer than anything"},
      {"0A 01 61", "a text for a number"},
      {"10 01", "a number for a text"},
      {"38 02", "a flag of 2"},
      {"39 00 00 00 00 01 00 00 00", "a flag beyond 32 bits"},
      {"4B 08 01 4C", "a group"},
      {"4F", "an unknown kind of value"},
  };
  for (const auto& [digits, what] : cases) EXPECT_TRUE(Fails<ST_Server_PB>(Hex(digits))) << what;
  // Each byte opens another group, so a reader that called itself for each would go 100000 calls
  // deep.
  EXPECT_TRUE(Fails<ST_Server_PB>(std::string(100000, '\x4B'))) << "groups in groups";
  // A length of 1 leaves the inner message only the 08; the 01 behind it already belongs to the
  // outer one.
  EXPECT_TRUE(Fails<ST_ServerList_PB>(Hex("0A 01 08 01"))) << "a number that goes on behind its message";
  EXPECT_TRUE(Fails<ST_Int32List_PB>(Hex("0A 02 01 FF 01"))) << "a number that goes on behind its list";
  EXPECT_TRUE(Fails<ST_League_Operation_Result>(Hex("08 0B"))) << "a result that doesn't exist";
  EXPECT_TRUE(Fails<ST_EveryoneMailCondition>(Hex("08 0A"))) << "a condition that doesn't exist";
  // An absent condition is read as 0 without an error, although writing that 0 throws.
  EXPECT_EQ(static_cast<int>(Read<ST_EveryoneMailCondition>("")->conditionType), 0);
}

// A record may outlive those that came with it and end on another thread.
TEST(WireForm, RecordsLiveOnTheirOwn) {
  ST_WorldDataEntryList_PB list;
  for (uint64_t id = 0; id < 200; ++id) {
    auto entry = std::make_shared<ST_WorldDataEntry_PB>();
    entry->versionEntry = std::make_shared<ST_WorldDataVersion_PB>(ST_WorldDataVersion_PB{.id = id});
    list.dataList.push_back(entry);
  }
  const std::string bytes = GamePBSerializer::Encode(list);
  const auto readAndKeep = [&bytes](std::vector<std::shared_ptr<ST_WorldDataVersion_PB>>& kept) {
    for (int round = 0; round < 20; ++round) {
      const auto read = GamePBSerializer::Decode<ST_WorldDataEntryList_PB>(bytes);
      for (const auto& entry : read->dataList) {
        // Keeps the ids 0, 7 and so on up to 196, 29 in each round and 580 in all. The list they
        // came with is gone when the round ends.
        if (entry->versionEntry->id % 7 == 0) kept.push_back(entry->versionEntry);
      }
    }
  };
  std::vector<std::shared_ptr<ST_WorldDataVersion_PB>> here, there;
  std::thread other(readAndKeep, std::ref(there));
  readAndKeep(here);
  // there belongs to the other thread until this returns. Its records were made on that thread and
  // are released on this one.
  other.join();
  // The loop takes the same index from both, so it needs equal sizes.
  ASSERT_EQ(there.size(), here.size());
  for (size_t i = 0; i < there.size(); ++i) EXPECT_EQ(there[i]->id, here[i]->id);
}

// The fuzzer's own check on messages with some bytes changed; the fuzzer itself is built by the preset
// `fuzz`.
TEST(WireForm, DamagedMessagesAreReadOrRefused) {
  const OfficialProtocol official;
  std::mt19937 random(2);
  const unsigned types = official.File().message_type_count();
  for (int round = 0; round < 20000; ++round) {
    const auto& type = *official.File().message_type(static_cast<int>(random() % types));
    const auto message = official.New(type.name());
    FillAtRandom(*message, random);
    std::string bytes = message->SerializeAsString();
    // Up to three changes; with none, the message is checked whole. A cut at place 0 leaves no
    // bytes, and the loop must stop there, since the next place would be a remainder by 0.
    for (unsigned changes = random() % 4; changes > 0 && !bytes.empty(); --changes) {
      const size_t place = random() % bytes.size();
      if (random() % 4 == 0)
        bytes.resize(place);
      else
        bytes[place] = static_cast<char>(random());
    }
    // There is no result to compare: a message that changes on its second reading ends the
    // program.
    DecodeAny(GamePBSerializer::GetKeyImpl(type.name()), bytes);
  }
}
