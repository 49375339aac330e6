// What scripts see of the tables, through the same door that they use.

#include "config/Classes.h"
#include "config/TableFixture.h"
#include "engine/core/ClassInfo.h"

namespace {

using engine::ClassInfo;
using engine::Value;

class Scripts : public TableFixture {};

TEST_F(Scripts, ReadAndChangeTheRowsThemselves) {
  RegisterConfigClasses();
  LC_DBManager& manager = Load(R"(CREATE TABLE KillExp(ID, Low, Up, CommanderExp, HeroExp, P1, P2, P3, P4);
    INSERT INTO KillExp VALUES (7, 1, 2, 0.5, 1, 1, 1, 1, 1);
    CREATE TABLE HeadBox(ID, TextureName, BoxName);
    INSERT INTO HeadBox VALUES (1, 'plain', '');
    CREATE TABLE Explore AS SELECT 1 ID, 1 a, 1 b, 1 c, '' d, '' e, 1 f, 1 g;)");
  // An answer of none becomes an empty Record, whose data is null, so the checks below can ask for
  // data without a case of their own.
  const auto row = [&](const char* name, int32_t id) {
    const Value value = manager.GetEntryPtr(name, id);
    return value.IsNone() ? engine::Record() : *value.As<engine::Record>();
  };

  const engine::Record exp = row("CF_KillExp", 7);
  EXPECT_EQ(exp.type->Name(), "CF_KillExp.DataEntry");
  EXPECT_EQ(exp.type->FindField("Up")->read(exp.data.get()).Integer(), 2);
  EXPECT_EQ(exp.type->FindField("CommanderExp")->read(exp.data.get()).Number(), 0.5);

  const engine::Record box = row("CF_HeadBox", 1);
  EXPECT_EQ(box.type->FindField("TextureName")->read(box.data.get()).Text(), "plain");
  // The record shares the table's row instead of copying it, so this write reaches C++ code that
  // reads the table.
  box.type->FindField("TextureName")->write(box.data.get(), std::string("gold"));
  EXPECT_EQ(manager.m_kCSVHeadBox->GetEntryPtr(1)->TextureName, "gold") << "seen by everybody";

  // Explore and HeadBox do have a row 1, so it's the name that is refused: the prefix and its case
  // have to match, and CF_Explore isn't given out at all.
  for (const char* name : {"CF_Explore", "CF_Language_en", "CF_HeroBuilding", "cf_HeadBox", "HeadBox", ""})
    EXPECT_FALSE(row(name, 1).data) << name;
  EXPECT_FALSE(row("CF_HeadBox", 2).data);
}

TEST_F(Scripts, MakeEmptyRowsOfEveryTable) {
  RegisterConfigClasses();
  size_t columns = 0, classes = 0;
  for (const ClassInfo* type : ClassInfo::All()) {
    // The registry isn't limited to tables; the prefix picks them out.
    if (!type->Name().starts_with("CF_")) continue;
    ++classes;
    // An ASSERT, because the next line calls the first method without looking.
    ASSERT_EQ(type->OwnMethods().size(), 1u) << type->Name();
    const Value made = type->OwnMethods()[0].call(nullptr);
    for (const ClassInfo::Field& field : type->OwnFields()) {
      const Value value = field.read(made.As<engine::Record>()->data.get());
      EXPECT_TRUE(value.IsText() ? value.Text().empty() : value.Number() == 0)
          << type->Name() << "." << field.name;
      ++columns;
    }
  }
  // The totals catch a class or column that was left out of the registration. A new table or
  // column has to be counted in here.
  EXPECT_EQ(classes, 119u);
  EXPECT_EQ(columns, 1256u);
}

}  // namespace
