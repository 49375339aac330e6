/*
 * Checks the serializer by its keys: which number a type has, how a value is written and read
 * under a key, and which pairs of key and value are refused. A key stands for a message or for an
 * enumeration, and an enumeration on its own travels as field 1, which is how Takes tries out
 * single numbers. The last tests look up members and fields by name and find the limit on the
 * number of records.
 */
#include <gtest/gtest.h>

#include "engine/core/ClassInfo.h"
#include "engine/core/Convert.h"
#include "protocol/Account.h"
#include "protocol/Attribute.h"
#include "protocol/Battle.h"
#include "protocol/City.h"
#include "protocol/Classes.h"
#include "protocol/DecodeAny.h"
#include "protocol/GamePBSerializer.h"
#include "protocol/Map.h"
#include "protocol/March.h"
#include "protocol/War.h"
#include "protocol/World.h"

using namespace Protocol;
using Value = GamePBSerializer::Value;

namespace {

// Has no key, so asking for one must give -1.
enum class NotOfTheProtocol { A };

// A number that is no member shows as a WireError. One that is accepted must also come back
// unchanged.
bool Takes(int key, int32_t number) {
  engine::WireOutput output;
  engine::WireWriter out(output.End(), output);
  out.WriteAlways(1, number);
  try {
    return GamePBSerializer::Deserialize(key, {}, output.Written(out.Place())).Number() == number;
  } catch (const engine::WireError&) {
    return false;
  }
}

}  // namespace

TEST(Serializer, KnowsEachTypeByItsKey) {
  // The numbers chosen would show a shifted table: the enumerations begin at 334, right behind a
  // message at 333, and messages follow again behind them, as 438 shows.
  EXPECT_EQ(GamePBSerializer::GetKeyImpl<ST_Vector2Int_PB>(), 0);
  EXPECT_EQ(GamePBSerializer::GetKeyImpl<ST_ResponForm_PB>(), 8);
  EXPECT_EQ(GamePBSerializer::GetKeyImpl<ST_AirShipChanllangeRet_PB>(), 333);
  EXPECT_EQ(GamePBSerializer::GetKeyImpl<VectorType>(), 334);
  EXPECT_EQ(GamePBSerializer::GetKeyImpl<CityWarTargetType>(), 432);
  EXPECT_EQ(GamePBSerializer::GetKeyImpl<ST_WorldMapData_PB>(), 438);
  EXPECT_EQ(GamePBSerializer::GetKeyImpl<NotOfTheProtocol>(), -1);
  EXPECT_EQ(GamePBSerializer::GetKeyImpl("ST_WorldMapData_PB"), 438);
  EXPECT_EQ(GamePBSerializer::GetKeyImpl("CF_HeadBox"), -1);
  EXPECT_EQ(GamePBSerializer::TypeName(438), "ST_WorldMapData_PB");
}

TEST(Serializer, WritesAndReadsByKey) {
  const auto pair = std::make_shared<ST_Vector2Int_PB>(ST_Vector2Int_PB{.X = 1, .Y = 2});
  // 08 is field 1 as a number, 1 * 8 + 0, and 10 is field 2.
  EXPECT_EQ(GamePBSerializer::Encode(Value(pair)), "\x08\x01\x10\x02");
  EXPECT_EQ(GamePBSerializer::Encode(Value(CashType::CASH_TYPE_100)), "\x08\x64");
  // Seven bits to a byte, lowest first: 1 + 21 * 128 + 117 * 16384 + 42 * 2097152 = 90000001.
  EXPECT_EQ(GamePBSerializer::Encode(Value(MiracleTitle::Title1)), "\x08\x81\x95\xF5\x2A");

  // An enumeration on its own is field 1, whatever comes with it. A given one doesn't count.
  const Value alone = GamePBSerializer::Deserialize(334, VectorType::VT_ITEM, "\x08\x01\x10\x05");
  EXPECT_EQ(alone.Key(), 334);
  EXPECT_EQ(alone.Number(), 1);

  // A given message is filled in place.
  const Value filled = GamePBSerializer::Deserialize(0, pair, "\x08\x05");
  EXPECT_EQ(filled.Message<ST_Vector2Int_PB>(), pair);
  EXPECT_EQ(pair->X, 5);
  // The bytes held only field 1, so Y keeps its 2.
  EXPECT_EQ(pair->Y, 2);
  // Asking for another type gives null, not a message read wrongly.
  EXPECT_EQ(filled.Message<ST_Vector3Int_PB>(), nullptr);
  // No bytes at all are a whole message with its defaults, and one is created if none is given.
  EXPECT_NE(GamePBSerializer::Deserialize(0, {}, "").Message<ST_Vector2Int_PB>(), nullptr);
}

TEST(Serializer, RefusesValuesOfOtherTypes) {
  const Value position(std::make_shared<ST_Vector3Int_PB>());
  // Keys count from 0, so KeyCount() is the first one behind the table. Such keys don't throw: the
  // result is empty, and even the broken bytes "\x08" raise no error.
  for (const int key : {-1, KeyCount(), KeyCount() + 1000}) {
    EXPECT_EQ(GamePBSerializer::Serialize(key, position), "");
    EXPECT_EQ(GamePBSerializer::Deserialize(key, position, "\x08").Key(), -1);
  }
  // Under a key that exists, a value that doesn't fit throws: another type, no value, a null
  // pointer of the right type, or a message in place of an enumeration.
  EXPECT_THROW(GamePBSerializer::Serialize(0, position), engine::WireError);
  EXPECT_THROW(GamePBSerializer::Serialize(0, {}), engine::WireError);
  EXPECT_THROW(GamePBSerializer::Serialize(0, std::shared_ptr<ST_Vector2Int_PB>()), engine::WireError);
  EXPECT_THROW(GamePBSerializer::Serialize(334, {}), engine::WireError);
  EXPECT_THROW(GamePBSerializer::Serialize(334, position), engine::WireError);
  EXPECT_THROW(GamePBSerializer::Deserialize(0, position, ""), engine::WireError);
  EXPECT_THROW(GamePBSerializer::Deserialize(334, position, "\x08\x01"), engine::WireError);
  // Any enumeration's number passes where it is a member.
  EXPECT_EQ(GamePBSerializer::Serialize(334, CashType::CASH_TYPE_1), "\x08\x01");
  EXPECT_THROW(GamePBSerializer::Serialize(334, CashType::CASH_TYPE_100), engine::WireError);
}

TEST(Serializer, TakesOnlyMembersOfAnEnumeration) {
  // The others lie beside members or in gaps: 19 after 18, 9999 before 10000, 202 between 201 and
  // 203. WorldDataStatus takes single flags only, so 3 = 1 + 2 and 96 = 32 + 64 are refused.
  const struct {
    int key;
    std::vector<int32_t> members, others;
  } cases[] = {
      {serializerKey<VectorType>, {1, 18, 10000, 10004}, {0, 19, 9999, -1}},
      {serializerKey<ActionType>, {0, 201, 203, 1100}, {202, -1}},
      {serializerKey<TipType>, {100}, {0, 101}},
      {serializerKey<WorldDataStatus>, {0, 1, 2, 4, 8, 16, 32, 64}, {3, 96}},
  };
  for (const auto& [key, members, others] : cases) {
    for (const int32_t number : members) EXPECT_TRUE(Takes(key, number)) << key << ": " << number;
    for (const int32_t number : others) EXPECT_FALSE(Takes(key, number)) << key << ": " << number;
  }
}

// Tables and statues carry names of attributes in place of their numbers.
TEST(Serializer, MembersAndRecordsAreKnownByName) {
  RegisterProtocolClasses();
  const engine::EnumInfo* attributes = engine::enumOf<AtttibuteType>;
  ASSERT_TRUE(attributes);
  ASSERT_TRUE(attributes->ValueOf("AttackTank"));
  EXPECT_EQ(*attributes->ValueOf("AttackTank"), 25);
  // The whole name has to match, not just its beginning.
  EXPECT_EQ(attributes->ValueOf("AttackTankx"), nullptr);

  const engine::ClassInfo* server = engine::ClassInfo::Find("Protocol.ST_Server_PB");
  ASSERT_TRUE(server);
  ST_Server_PB record;
  // The class is found by its name with the namespace, the field by its own name, and write sets
  // the member from text.
  server->FindField("sName")->write(&record, "North");
  EXPECT_EQ(record.sName, "North");
}

TEST(Serializer, RefusesAFloodOfEmptyRecords) {
  const std::string one =
      GamePBSerializer::Encode(ST_BuildingAsset_PB{.buildings = {std::make_shared<ST_Building_PB>()}});
  // The first byte of the encoding is the header of the list's field; with a length of 0 behind
  // it, two bytes make a whole record. Little input can thus fill much memory, which is why the
  // records are limited.
  const std::string empty = {one[0], 0};
  std::string flood;
  for (int i = 0; i < 600'000; ++i) flood += empty;
  // 200 bytes are 100 records and pass; the 600000 records in 1.2 million bytes don't.
  EXPECT_EQ(GamePBSerializer::Decode<ST_BuildingAsset_PB>(flood.substr(0, 200))->buildings.size(), 100u);
  EXPECT_THROW(GamePBSerializer::Decode<ST_BuildingAsset_PB>(flood), engine::WireError);
}
