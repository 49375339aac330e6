#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

// What was logged while it lives.
struct Errors {
  Errors() { engine::Log::SetTerminal(false); }
  ~Errors() { engine::Log::SetTerminal(true); }
  std::vector<std::string> lines;
  std::shared_ptr<void> subscription =
      engine::Log::Subscribe(engine::Log::Delivery::AtOnce,
                             [this](const engine::Log::Entry& entry) { lines.push_back(entry.text); });
};

std::string Joined(const UT_Helper::Texts& texts) {
  std::string joined;
  for (const auto& [key, value] : texts) joined += key + ":" + value + ",";
  return joined;
}

template <class M>
std::string Joined(const std::vector<std::shared_ptr<M>>& vectors) {
  std::string joined;
  for (const auto& each : vectors)
    joined += std::to_string(each->X) + " " + std::to_string(each->Y) + " " + std::to_string(each->Z) + " " +
              std::to_string(each->W) + ",";
  return joined;
}

TEST(Cells, KeysAndValuesEndAtTheFirstFaultUnlessTheyAreReadLeniently) {
  const struct {
    const char* cell;
    const char* strict;
    const char* logged;  // start of the line; null for none
    const char* lenient;
  } cases[] = {
      {"a=1;b=2", "a:1,b:2,", nullptr, "a:1,b:2,"},
      {"", "", "Parse Error with: ", ""},
      {"a=1;", "a:1,", "Parse Error with: a=1;", "a:1,"},
      {"a=1=2;b=1", "", "Parse Error with: a=1=2;b=1", "b:1,"},
      {"a=1;a=2;b=3", "a:1,", "Parse Error with Duplicate Key: a=1;a=2;b=3", "a:2,b:3,"},
      {"a=1;bad;a=3; b=4", "a:1,", "Parse Error with: a=1;bad;a=3; b=4", "a:3, b:4,"},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.cell);
    Errors errors;
    EXPECT_EQ(Joined(UT_Helper::ParseKeyValue(each.cell)), each.strict);
    if (each.logged)
      EXPECT_THAT(errors.lines, ElementsAre(each.logged));
    else
      EXPECT_THAT(errors.lines, IsEmpty());
    EXPECT_EQ(Joined(UT_Helper::ParseParameterDic(each.cell)), each.lenient);
  }
  EXPECT_EQ(Joined(UT_Helper::ParseKeyValue("x=1,y=2", ',')), "x:1,y:2,");
  EXPECT_THAT(UT_Helper::ParseParameterList(";a=1|2||3;;b="),
              ElementsAre(Pair("a", ElementsAre("1", "2", "", "3")), Pair("b", ElementsAre(""))));
}

TEST(Cells, VectorsNeedTheRightNumberOfComponents) {
  EXPECT_EQ(UT_Helper::ParseVectorInt2Parameter("3 4")->Y, 4);
  EXPECT_EQ(UT_Helper::ParseVectorInt2Parameter("3  4")->X, 0) << "two spaces make three parts";
  EXPECT_THROW(UT_Helper::ParseVectorInt2Parameter("3 x"), std::invalid_argument);
  EXPECT_EQ(UT_Helper::ParseVector3Parameter("1.5 -2 1e2"), engine::Vector3(1.5f, -2, 100));
  EXPECT_EQ(Joined(UT_Helper::ParseVectorInt4List("")), "0 0 0 0,");
  EXPECT_EQ(Joined(UT_Helper::ParseVectorInt4List("1 2 3 4|5 6")), "1 2 3 4,0 0 0 0,");
  EXPECT_EQ(Joined(LC_Helper::ParseSTVector4IntList("1 2 3 4|5 6|7 x 9 10")), "1 2 3 4,7 0 9 10,");
  EXPECT_THAT(UT_Helper::ParseIntList("4|x|-2", '|'), ElementsAre(4, 0, -2));
  EXPECT_THAT(UT_Helper::ParseIntArray("", '|'), ElementsAre(0));
}

TEST(Cells, VersionsAndBits) {
  const std::pair<const char*, uint64_t> versions[] = {
      {"1.2.3", 10203000},   {"1.2.3.4", 10203040}, {"1.2.3.4.5", 10203040}, {"1.2", 0}, {"", 0},
      {"1.100.0", 20000000}, {"1.x.3", 10003000}};
  for (const auto& [text, number] : versions) EXPECT_EQ(UT_Helper::ParseVersionText(text), number) << text;

  using namespace std::string_literals;
  EXPECT_EQ(UT_Helper::GetVersion("\xFF\xFF\xFF\xFErest"), -2);
  EXPECT_EQ(UT_Helper::GetRealBytes("\0\0\1\2a\0b"s), "a\0b"s);
  EXPECT_THROW(UT_Helper::GetVersion("abc"), std::out_of_range);
  EXPECT_THROW(UT_Helper::GetRealBytes("abc"), std::out_of_range);

  for (const int64_t number : {int64_t{-1}, int64_t{5}, INT64_MIN}) {
    const auto bits = UT_Helper::Int64ToLuaTable(number);
    EXPECT_EQ(UT_Helper::LuaTableToInt64({bits.begin(), bits.end()}), number);
  }
  EXPECT_EQ(UT_Helper::LuaTableToInt64({1, 1, 0}), 3);
  EXPECT_THROW(UT_Helper::LuaTableToInt64({255, 1}), std::out_of_range);
  EXPECT_THROW(UT_Helper::LuaTableToInt64(std::vector<double>(65)), std::out_of_range);
}

TEST(Texts, AreMatchedTrimmedAndJoined) {
  EXPECT_EQ(UT_Helper::MatchString("banana", "an", 3), "ana");
  EXPECT_EQ(UT_Helper::MatchString("战争a和平", "平战"), "战平");
  EXPECT_EQ(UT_Helper::MatchString("banana", ""), "");
  EXPECT_EQ(UT_Helper::MatchString("banana", "an", 0), "");
  EXPECT_EQ(UT_Helper::TrimString("  a ", "TrimEnd"), "  a");
  EXPECT_EQ(UT_Helper::TrimString("  a ", "TrimStart"), "a ");
  EXPECT_EQ(UT_Helper::TrimString("  \ta ", "Trim"), "\ta");
  EXPECT_EQ(UT_Helper::TrimString("   ", "Trim"), "");
  EXPECT_EQ(UT_Helper::TrimString("  a ", "trim"), "  a ");

  using engine::Value;
  EXPECT_TRUE(UT_Helper::AppendString({}).IsNone());
  EXPECT_EQ(UT_Helper::AppendString(Value(Value::List{})).Text(), "");
  EXPECT_EQ(UT_Helper::AppendString(Value(Value::List{"a", nullptr, 7.0, uint64_t{1} << 63, 1.5})).Text(),
            "a792233720368547758081.5");
}

}  // namespace
