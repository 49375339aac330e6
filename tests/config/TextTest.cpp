/*
 * Checks how stored texts become shown ones: marks such as $1$ are filled with arguments, the
 * language number chooses the table, and bonus amounts are formatted before they're filled in. The
 * tests write the tables, load them and then ask the helper.
 */
#include "config/LC_DBHelper.h"
#include "config/TableFixture.h"
#include "protocol/Classes.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Texts : public TableFixture {};

TEST_F(Texts, AreFilledFromLeftToRight) {
  // Arguments follow the order of the marks, not their numbers: in "$2$ / $1$" the first mark
  // takes a. A repeated mark shows the same text again but still uses up an argument, so "$1$-$1$
  // $2$" skips b and gives "a-a c". Text that was filled in isn't searched for marks again, digits
  // of other scripts count as digits, and a broken UTF-8 tail is kept as it is.
  const struct {
    const char* stored;
    std::vector<std::string> arguments;
    const char* text;
  } cases[] = {
      {"Level $1$ of $2$", {"3", "10"}, "Level 3 of 10"},
      {"Level $1$ of $2$", {}, "Level $1$ of $2$"},
      {"Level $1$ of $2$", {"3"}, "Level 3 of $2$"},
      {"$2$ / $1$", {"a", "b", "c"}, "a / b"},
      {"$1$-$1$ $2$", {"a", "b", "c"}, "a-a c"},
      {"Cost: 5$$ for $1$", {"x"}, "Cost: 5$$ for x"},
      {"$$1$", {"x"}, "$$1$"},
      {"$1$ and $2$", {"$2$", "z"}, "$2$ and z"},
      {"$a$ $ 1$2$ $", {"x"}, "$a$ $ 1x $"},
      {"$๑$ $２$ $é$", {"x", "y", "z"}, "x y $é$"},
      {"$1$ $\xE1\x81", {"x", "y"}, "x $\xE1\x81"},
  };
  std::string sql = "CREATE TABLE Language_en(ID, EnText);";
  for (size_t i = 0; i < std::size(cases); ++i)
    sql += "INSERT INTO Language_en VALUES (" + std::to_string(i) + ", '" + cases[i].stored + "');";
  Load(sql);
  for (size_t i = 0; i < std::size(cases); ++i)
    EXPECT_EQ(LC_DBHelper::GetString(i, cases[i].arguments), cases[i].text) << cases[i].stored;
  EXPECT_EQ(LC_DBHelper::GetString(99, {"x"}), "");
}

TEST_F(Texts, FollowTheLanguageOnceItsTableIsLoaded) {
  Write(shipped, R"(CREATE TABLE Language_en(ID, EnText); INSERT INTO Language_en VALUES (1, 'city');
    CREATE TABLE Language_de(ID, DeText); INSERT INTO Language_de VALUES (1, 'Stadt');)");
  // 11 is no known language: it's logged, and English is shown instead.
  LC_DBManager::m_iLanguageId = 11;
  Load();
  EXPECT_THAT(errors, ElementsAre("Unknow Language Type."));
  EXPECT_EQ(LC_DBHelper::GetString(1), "city");

  // The number alone loads nothing, so there is no German text until UnInit and another load.
  LC_DBManager::m_iLanguageId = 9;
  EXPECT_EQ(LC_DBHelper::GetString(1), "");
  LC_DBManager::Instance()->UnInit();
  Load();
  EXPECT_EQ(LC_DBHelper::GetString(1), "Stadt");
  LC_DBManager::m_iLanguageId = 3;
  EXPECT_EQ(LC_DBHelper::GetString(1), "city") << "still held";
}

TEST_F(Texts, OfBonusesShowTheirAmount) {
  Protocol::RegisterNames();
  Load(R"(CREATE TABLE Language_en(ID, EnText);
    INSERT INTO Language_en VALUES (7, 'plus $1$'), (8, 'rare');
    CREATE TABLE BUFF(ID, a, LanguageID, b, c, d, AdditionType, e, f, g, h, i, j);
    INSERT INTO BUFF VALUES (1, '', 7, 1, 1, '', 1, '', 1, 1, 1, 1, 1), (2, '', 7, 1, 1, '', 0, '', 1, 1, 1, 1, 1),
      (100016, '', 7, 1, 1, '', 0, '', 1, 1, 1, 1, 1);
    CREATE TABLE GameConfig(ID, EnumName, ValueInt, ValueString, _kDesc, Param1);
    INSERT INTO GameConfig VALUES (46, '', 8, '', '', 0);)");
  const LC_DBHelper& helper = *LC_DBHelper::Instance();
  // With an AdditionType of 1 the amount is in hundredths of a percent, so 1250 is 12.5%. The
  // caller's own list is changed too.
  std::vector<std::string> amount{"1250"};
  EXPECT_EQ(helper.GetBuffName("PSCash1", amount), "plus 12.5%");
  EXPECT_THAT(amount, ElementsAre("12.5%"));
  const auto colored = [&](const char* name, std::vector<std::string> arguments) {
    return helper.GetBuffNameColor(name, "FF0000", arguments);
  };
  EXPECT_EQ(colored("PSCash1", {"250"}), "plus <color=#FF0000>2.5%</color>");
  EXPECT_EQ(colored("PSCash2", {"250"}), "plus <color=#FF0000>250</color>");
  EXPECT_EQ(colored("PSCash2", {}), "plus $1$");
  // This bonus counts seconds: 86400 + 3600 + 60 + 1. A duration gets no colour.
  EXPECT_EQ(colored("Talent16", {"90061"}), "plus 01d 01:01:01");
  EXPECT_EQ(colored("PSCash3", {"1"}), "") << "no row";
  EXPECT_EQ(colored("Nothing", {"1"}), "");

  // Quality 3 leads through row 46 of GameConfig to text 8. Without such a row the text is empty;
  // outside 1 to 5 there is no value at all.
  EXPECT_EQ(helper.GetQualityString(3).Text(), "rare");
  EXPECT_EQ(helper.GetQualityString(4).Text(), "") << "no row";
  EXPECT_TRUE(helper.GetQualityString(0).IsNone());
  EXPECT_TRUE(helper.GetQualityString(6).IsNone());
  EXPECT_THAT(errors, IsEmpty());
}

}  // namespace
