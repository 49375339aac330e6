/*
 * Checks the editor's JSON helpers and its reading of vectors and colours from text. Tree lists
 * its fields once, by key and pointer, and the generic writer and reader both walk that list, so
 * its order is the order of the keys in the output. The tests compare exact text, read a record
 * back, and feed in values in other forms, from memory and from a file.
 */
#include <gmock/gmock.h>

#include "engine/codecs/Json.h"
#include "engine/platform/Files.h"
#include "protocol/Classes.h"
#include "protocol/Unit.h"
#include "tools/mapeditor/JsonUtils.h"
#include "tools/mapeditor/StringUtil.h"
#include "util/CommonUtil.h"

namespace {

using engine::Json;
using engine::Vector3;

// Px starts at -1, so a field that the reader set to 0 can be told from one that it left alone.
struct Tree : IJsonData {
  int32_t Px = -1, Rotate = 0;
  std::string Name;
  bool IsObstacle = false;
  float Size = 1;
  Vector3 Place;
  engine::Bounds Room;

  Json ToJsonData() override { return JsonUtils::AutoToJsonData(*this); }
  IJsonData* ReadJsonData(const Json& jd) override { return JsonUtils::AutoReadJsonData(*this, jd); }
  // The pointers lead into this object, so the list is good only as long as the record lives. A
  // key may differ from its member: Name is stored as DecoName.
  std::vector<JsonField> JsonFields() override {
    return {{"Px", &Px},     {"Rotate", &Rotate}, {"DecoName", &Name}, {"IsObstacle", &IsObstacle},
            {"Size", &Size}, {"Place", &Place},   {"Room", &Room}};
  }
};

TEST(Json, KeepsTheFieldsOfARecordInOrder) {
  Tree tree;
  tree.Px = 3;
  tree.Rotate = 90;
  tree.Name = "tree_01";
  tree.IsObstacle = true;
  tree.Size = 0.5f;
  // Vectors are written with three decimals, so the round trip below holds for values that need no
  // more.
  tree.Place = {1, 2.25f, -3};
  // The second vector is half the size: 0.5, 1, 1.5 is written as 1, 2, 3.
  tree.Room = {{1, 2, 3}, {0.5f, 1, 1.5f}};
  const Json list = JsonUtils::ToJsonDataList({&tree});
  EXPECT_EQ(engine::WriteJson(list),
            R"([{"Px":3,"Rotate":90,"DecoName":"tree_01","IsObstacle":true,"Size":0.5,)"
            R"("Place":"1.000,2.250,-3.000",)"
            R"("Room":{"center":"1.000,2.000,3.000","size":"1.000,2.000,3.000"}}])");
  EXPECT_EQ(engine::WriteJson(JsonUtils::ToJsonDataList({})), "[]");

  Tree copy;
  EXPECT_EQ(copy.ReadJsonData(list[0]), &copy);
  EXPECT_EQ(copy.ToJsonData(), list[0]);
  // Px was 3 and becomes 0, not the -1 of a new Tree. A null counts like a missing key.
  copy.ReadJsonData(engine::ReadJson(R"({"Rotate":null})"));
  EXPECT_EQ(copy.Px, 0) << "a missing key clears the field";
  EXPECT_EQ(copy.Rotate, 0);
  EXPECT_EQ(copy.Name, "");
}

TEST(Json, ReadsValuesInOtherForms) {
  const Json jd = engine::ReadJson(
      R"({"spaced":" 42 ","half":"4.2","number":12,"yes":"是","no":"yes","vector":"1,2,3,4","short":"1,2"})");
  EXPECT_EQ(JsonUtils::ReadInt(jd, "spaced"), 42);
  // 4.2 is no whole number, so the default is returned instead of a rounded 4.
  EXPECT_EQ(JsonUtils::ReadInt(jd, "half", 7), 7);
  EXPECT_EQ(JsonUtils::ReadFloat(jd, "half"), 4.2f);
  EXPECT_EQ(JsonUtils::ReadString(jd, "number"), "12");
  EXPECT_TRUE(JsonUtils::ReadBool(jd, "yes"));
  // A text that is there but not understood is false; the default serves only a missing key.
  EXPECT_FALSE(JsonUtils::ReadBool(jd, "no", true));
  EXPECT_TRUE(JsonUtils::ReadBool(jd, "missing", true));
  // A fourth number is dropped, while a missing third one throws.
  EXPECT_EQ(JsonUtils::ReadVec3(jd, "vector"), Vector3(1, 2, 3));
  EXPECT_THROW(JsonUtils::ReadVec3(jd, "short"), std::invalid_argument);
}

TEST(Json, TurnsMapsAndListsIntoValuesAndBack) {
  // The map keeps the order of insertion, so 7 stays before 5 in the text.
  const engine::OrderedMap<int, int> counts{{7, 1}, {5, 2}};
  EXPECT_EQ(engine::WriteJson(JsonUtils::ToJsonData(JsonUtils::DicChange(counts))), R"({"7":1,"5":2})");
  EXPECT_EQ(engine::WriteJson(JsonUtils::ToJsonData(engine::Rect{1, 2, 3, 4})),
            R"({"x":1.0,"y":2.0,"width":3.0,"height":4.0})");
  Tree tree;
  tree.Px = 3;
  const Json trees = JsonUtils::ToJsonDataDic({{"a", &tree}});
  EXPECT_EQ(JsonUtils::ToItemVO<Tree>(trees["a"]).Px, 3);
  EXPECT_EQ(JsonUtils::ToItemVOList<Tree>(JsonUtils::ToJsonDataList({&tree, &tree})).at(1).Px, 3);

  const std::string file = testing::TempDir() + "varnmark-record.json";
  // The text contains a closing bracket followed by a quote, which would end a plain raw string,
  // hence the delimiter.
  engine::Files::Write(file,
                       R"json({"place": "(1, 2, 3)", "color": "RGBA(1, 0, 0, 1)", "kind": "UT_WILD_MONSTER",
    "number": "110", "other": "111", "dic": {"b": 1, "a": "x"}, "places": ["1,2,3", "4,5,6"]})json");
  const Json jd = JsonUtils::ReadJsonFile(file);
  engine::Files::Delete(file);
  EXPECT_EQ(JsonUtils::ReadVector3(jd, "place"), Vector3(1, 2, 3));
  EXPECT_EQ(JsonUtils::ReadVector2(jd, "missing", {4, 5}), (engine::Vector2{4, 5}));
  EXPECT_EQ(JsonUtils::ReadColor(jd, "color"), (engine::Color{1, 0, 0, 1}));
  EXPECT_EQ(CommonUtil::ForeachToString(JsonUtils::ReadDic(jd, "dic")), "[b, 1], [a, x], ");
  EXPECT_THAT(JsonUtils::ToVec3List(jd["places"]), testing::ElementsAre(Vector3(1, 2, 3), Vector3(4, 5, 6)));
  using enum Protocol::UnitType;
  // The names have to be registered before a value can be read by its name.
  Protocol::RegisterNames();
  EXPECT_EQ(JsonUtils::ReadEnum(jd, "kind", UT_NORMAL_JIJIA), UT_WILD_MONSTER);
  // Digits are taken as the number: 110 is UT_NORMAL_TANK, while 111 is no known value and gives
  // the default.
  EXPECT_EQ(JsonUtils::ReadEnum(jd, "number", UT_NORMAL_JIJIA), UT_NORMAL_TANK);
  EXPECT_EQ(JsonUtils::ReadEnum(jd, "other", UT_NORMAL_JIJIA), UT_NORMAL_JIJIA);
}

TEST(StringUtil, ReadsVectorsAndColours) {
  EXPECT_EQ(StringUtil::StringToVector2("(1, 2)"), (engine::Vector2{1, 2}));
  EXPECT_EQ(StringUtil::StringToVector3("(1.5, -2, 3)"), Vector3(1.5f, -2, 3));
  EXPECT_EQ(StringUtil::StringToColor4("RGBA(1.000, 0.500, 0.000, 1.000)"), (engine::Color{1, 0.5f, 0, 1}));
  // Exactly three numbers are wanted here, unlike in ReadVec3, which lets a fourth pass.
  for (const char* text : {"", "(", "(1,2)", "(1,2,3,4)", "(1,2,x)"})
    EXPECT_THROW(StringUtil::StringToVector3(text), std::invalid_argument) << text;
}

}  // namespace
