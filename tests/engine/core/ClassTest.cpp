#include <gtest/gtest.h>

#include "engine/core/Class.h"

namespace engine {
namespace {

enum class Mood { Calm = 1, Angry = 5 };

struct Entry {
  std::string alias;
  int count = 3;
};
void Describe(Class<Entry>& type) {
  type.Field<&Entry::alias>("alias").Field<&Entry::count>("count");
}

class Soldier;

class Person : public Object {
 public:
  float Height() const { return height_; }
  void SetHeight(float height) { height_ = height; }
  int Greet(const std::string& whom) { return static_cast<int>(whom.size()); }
  void Shout() { ++shouts; }
  int shouts = 0;

 private:
  friend void Describe(Class<Person>& type);
  float height_ = 1.8f;
};
void Describe(Class<Person>& type) {
  type.Enum<Mood::Calm, Mood::Angry>();
  type.Field<&Person::Height, &Person::SetHeight>("Height")
      .Method<&Person::Greet>("Greet")
      .Method<&Person::Shout>("Shout");
}

class Soldier : public Person {
 public:
  void Go() { position = {}; }
  void Go(int steps) { position.x += static_cast<float>(steps); }
  void Go(Vector3 where) { position = where; }
  Vector3 position;

 private:
  friend void Describe(Class<Soldier>& type);
  Mood m_eMood = Mood::Calm;
  Ref<Soldier> m_kFriend;
  std::vector<Entry> m_kEntries;
  std::shared_ptr<Entry> m_kShared;
};
void Describe(Class<Soldier>& type) {
  type.Base<Person>()
      .Field<&Soldier::m_eMood>("m_eMood")
      .Field<&Soldier::m_kFriend>("m_kFriend")
      .Field<&Soldier::m_kEntries>("m_kEntries")
      .Field<&Soldier::m_kShared>("m_kShared")
      .Method<Overload<>(&Soldier::Go)>("Go")
      .Method<Overload<int>(&Soldier::Go)>("Go")
      .Method<Overload<Vector3>(&Soldier::Go)>("Go");
}

TEST(Class, ReadsWritesAndCallsMembersByName) {
  Register<Entry>("Entry");
  Register<Soldier>("Soldier");
  Register<Person>("Person");  // a base may come later

  const ClassInfo* type = ClassInfo::Find("Soldier");
  ASSERT_TRUE(type);
  const Owned<Object> made(type->Create());
  auto& soldier = dynamic_cast<Soldier&>(*made);
  Soldier other;
  Person civilian;
  Object* self = made.get();

  detail::WriteFields(self, type,
                      {{"Height", 2},
                       {"m_eMood", "Angry"},
                       {"m_kFriend", &other},
                       {"Nonsense", 1},
                       {"m_kEntries", Value(Value::List{Value(Value::Map{{"alias", "a"}, {"count", 9}}),
                                                        Value(Value::Map{{"alias", "b"}})})}});
  EXPECT_EQ(soldier.Height(), 2);
  EXPECT_EQ(type->FindField("m_eMood")->read(self).Integer(), 5);
  EXPECT_EQ(type->FindField("m_kFriend")->read(self).ObjectOrNone(), &other);
  const auto entries = FromValue<std::vector<Entry>>(type->FindField("m_kEntries")->read(self));
  ASSERT_EQ(entries.size(), 2u);
  EXPECT_EQ(entries[0].count, 9);
  EXPECT_EQ(entries[1].alias + std::to_string(entries[1].count), "b3");
  EXPECT_THROW(type->FindField("m_kFriend")->write(self, &civilian), ValueError);

  const auto shared = std::make_shared<Entry>();
  type->FindField("m_kShared")->write(self, ToValue(shared));
  EXPECT_EQ(FromValue<std::shared_ptr<Entry>>(type->FindField("m_kShared")->read(self)), shared);

  EXPECT_EQ(type->FindMethod("Greet")->call(self, "four").Integer(), 4);
  type->FindMethod("Shout")->call(self, {});
  EXPECT_EQ(soldier.shouts, 1);
  const auto go = [&](const Value& argument) { type->FindMethod("Go", argument)->call(self, argument); };
  go(Vector3(1, 2, 3));
  go(4);
  EXPECT_EQ(soldier.position, Vector3(5, 2, 3));
  go({});
  EXPECT_EQ(soldier.position, Vector3());
}

TEST(Value, KeepsTheWidthOfIdsAndRefusesOtherKinds) {
  const uint64_t id = 0xFFFFFFFFFFFFFFFFu;
  EXPECT_EQ(Value(id).Unsigned(), id);
  EXPECT_TRUE(Value(id).As<uint64_t>());
  EXPECT_TRUE(Value(int16_t{-3}).As<int32_t>());
  EXPECT_EQ(Value(-1e300).Integer(), std::numeric_limits<int64_t>::min());
  EXPECT_THROW(Value("text").Integer(), ValueError);
  EXPECT_THROW(Value(1).Flag(), ValueError);
  Value gone;
  {
    const Object object;
    gone = Value(const_cast<Object*>(&object));
    EXPECT_FALSE(gone.IsNone());
  }
  EXPECT_TRUE(gone.IsNone());
}

}  // namespace
}  // namespace engine
