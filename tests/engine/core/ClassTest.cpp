/*
 * Checks the descriptions that make C++ classes usable by name. Each Describe overload lists the
 * members of one type, Register runs it, and ClassInfo and EnumInfo then find the result by its
 * name. Through these the tests create a Soldier, write and read its fields and call its methods,
 * with a Value carrying each argument and result. The last test covers Value alone: its number
 * kinds, and what it holds once an object is gone.
 */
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
  type.Field<&Entry::alias>().Field<&Entry::count>();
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
  // Describe stands outside the class, so it needs friendship to name private members.
  friend void Describe(Class<Person>& type);
  float height_ = 1.8f;
};
void Describe(Class<Person>& type) {
  type.Enum<Mood::Calm, Mood::Angry>();
  // A getter and a setter together act as one field, named after the getter: Height.
  type.Field<&Person::Height, &Person::SetHeight>().Method<&Person::Greet>().Method<&Person::Shout>();
}

class Soldier : public Person {
 public:
  // The overloads share one name, so the description has to pick each by its parameter types.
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
      .Field<&Soldier::m_eMood>()
      .Field<&Soldier::m_kFriend>()
      .Field<&Soldier::m_kEntries>()
      .Field<&Soldier::m_kShared>()
      .Method<Overload<>(&Soldier::Go)>()
      .Method<Overload<int>(&Soldier::Go)>()
      .Method<Overload<Vector3>(&Soldier::Go)>();
}

// Offers awkward cases to describe: a nested class, a negative enum value, two enum names for the
// value 2, and static members. Its description is a variable, so a test can register the same
// class in different ways. It must be set before Register<Camp>, since calling an empty
// std::function throws.
struct Camp {
  struct Tent {};
  enum Watch { Early = 2, Late = -1, First = Early };

  static int Count() { return 0; }
  static inline int limit = 0;
  virtual void Strike(int, Camp*) {}
  virtual ~Camp() = default;

  static inline std::function<void(Class<Camp>&)> describe;
};
void Describe(Class<Camp>& type) {
  Camp::describe(type);
}
void Describe(Class<Camp::Tent>&) {}

TEST(Class, TakesItsNamesFromTheCode) {
  Camp::describe = [](Class<Camp>& type) {
    type.Enum<Camp::Early, Camp::Late>()
        .Scriptable()
        .Static<&Camp::Count>()
        .Static<&Camp::limit>()
        .Method<&Camp::Strike>();
  };
  Register<Camp>();
  Register<Camp::Tent>();
  Register<Person>();

  const ClassInfo* camp = ClassInfo::Find("Camp");
  const EnumInfo* watch = EnumInfo::Find("Camp.Watch");
  ASSERT_TRUE(camp && watch && ClassInfo::Find("Camp.Tent"));
  // Static functions are listed with the methods in the order of their description, while static
  // variables have a list of their own.
  EXPECT_EQ(camp->OwnMethods().at(0).name, "Count");
  EXPECT_EQ(camp->OwnMethods().at(1).name, "Strike");
  EXPECT_EQ(camp->OwnStatics().at(0).name, "limit");
  ASSERT_EQ(watch->Members().size(), 2u);
  EXPECT_EQ(watch->Members()[1].name, "Late");
  EXPECT_EQ(watch->Members()[1].value, -1);
  // Scriptable reaches the enum described with the class, but not the nested class, which has its
  // own description.
  EXPECT_TRUE(camp->IsScriptable() && watch->IsScriptable());
  // Mood is known here because the description of Person names it.
  EXPECT_FALSE(ClassInfo::Find("Camp.Tent")->IsScriptable() || EnumInfo::Find("Mood")->IsScriptable());
}

TEST(Class, RefusesMistakenDescriptions) {
  // The mistakes include a lambda, which has no name to take, two enum names with the same value,
  // and a nil argument for a function without parameters.
  void (*const mistakes[])(Class<Camp>&) = {
      [](Class<Camp>& type) { type.Static<[] {}>(); },
      [](Class<Camp>& type) { type.Enum<Camp::Early, Camp::First>(); },
      [](Class<Camp>& type) { type.Static<&Camp::Count>().AllowNil(); },
      [](Class<Camp>& type) { type.Method<&Camp::Strike>().AllowNil(1); },
  };
  for (const auto mistake : mistakes) {
    Camp::describe = mistake;
    EXPECT_THROW(Register<Camp>(), std::logic_error);
  }
}

TEST(Class, ReadsWritesAndCallsMembersByName) {
  Register<Entry>();
  Register<Soldier>();
  Register<Person>();  // a base may come later

  const ClassInfo* type = ClassInfo::Find("Soldier");
  ASSERT_TRUE(type);
  const Owned<Object> made(type->Create());
  auto& soldier = dynamic_cast<Soldier&>(*made);
  Soldier other;
  Person civilian;
  Object* self = made.get();

  // Height is inherited and is found through the base. The enum is given by name, and Nonsense,
  // which matches no field, is passed over without stopping the fields after it.
  detail::WriteFields(self, type,
                      {{"Height", 2},
                       {"m_eMood", "Angry"},
                       {"m_kFriend", &other},
                       {"Nonsense", 1},
                       {"m_kEntries", Value(Value::List{Value(Value::Map{{"alias", "a"}, {"count", 9}}),
                                                        Value(Value::Map{{"alias", "b"}})})}});
  EXPECT_EQ(soldier.Height(), 2);
  // An enum written by name reads back as its number.
  EXPECT_EQ(type->FindField("m_eMood")->read(self).Integer(), 5);
  EXPECT_EQ(type->FindField("m_kFriend")->read(self).ObjectOrNone(), &other);
  const auto entries = FromValue<std::vector<Entry>>(type->FindField("m_kEntries")->read(self));
  ASSERT_EQ(entries.size(), 2u);
  EXPECT_EQ(entries[0].count, 9);
  // The second entry gave no count, so it keeps the default 3 of its member.
  EXPECT_EQ(entries[1].alias + std::to_string(entries[1].count), "b3");
  // A Person isn't a Soldier, so the reference refuses it.
  EXPECT_THROW(type->FindField("m_kFriend")->write(self, &civilian), ValueError);

  const auto shared = std::make_shared<Entry>();
  type->FindField("m_kShared")->write(self, ToValue(shared));
  // The very same pointer comes back, not a copy of the entry.
  EXPECT_EQ(FromValue<std::shared_ptr<Entry>>(type->FindField("m_kShared")->read(self)), shared);

  EXPECT_EQ(type->FindMethod("Greet")->call(self, "four").Integer(), 4);
  type->FindMethod("Shout")->call(self, {});
  EXPECT_EQ(soldier.shouts, 1);
  // The argument takes part in the search and so selects the overload. The vector sets (1, 2, 3),
  // the number adds 4 to x, and an empty value reaches the overload without parameters, which
  // resets the position.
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
  // A number beyond the range is clamped to its end, whereas a value of another kind throws.
  EXPECT_EQ(Value(-1e300).Integer(), std::numeric_limits<int64_t>::min());
  EXPECT_THROW(Value("text").Integer(), ValueError);
  EXPECT_THROW(Value(1).Flag(), ValueError);
  Value gone;
  {
    // The object dies at the end of this block, and the value that pointed to it must then read as
    // none.
    const Object object;
    gone = Value(const_cast<Object*>(&object));
    EXPECT_FALSE(gone.IsNone());
  }
  EXPECT_TRUE(gone.IsNone());
}

}  // namespace
}  // namespace engine
