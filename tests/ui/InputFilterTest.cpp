/*
 * Checks that a list of words, read from a database table, is masked in an input field and can be
 * found and replaced in plain text. The test goes through the states in order: no tables, tables
 * without the word list, then the real list, which later calls cannot change.
 */
#include "config/TableFixture.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/widgets/InputField.h"
#include "ui/widgets/FW_Manager.h"
#include "ui/widgets/InputFilter.h"

namespace {

using testing::ElementsAre;

struct InputFilterTest : TableFixture {};

// One test: the list holds until the program ends.
TEST_F(InputFilterTest, MasksWhatPlayersTypeOnceTheTablesAreLoaded) {
  engine::App app;
  engine::SceneObject& object = engine::SceneObject::NewRect("field");
  auto& field = object.Add<engine::InputField>();
  object.Add<InputFilter>();
  auto& filter = engine::SceneObject::New("words").Add<FW_Manager>();
  app.Step(0.1f);
  field.SetContent("a worse word");
  EXPECT_EQ(field.Content(), "a worse word") << "nothing is known yet";
  EXPECT_THROW(filter.Find("worse"), std::logic_error);

  Load("CREATE TABLE Other(ID);");
  EXPECT_EQ(filter.Replace("worse word"), "worse word") << "without its table there are no words";
  LC_DBManager::Instance()->UnInit();

  Load("CREATE TABLE FilterWords(ID, filter); INSERT INTO FilterWords VALUES (1, 'Worse Word,bad,ab');");
  field.SetContent("a worse word, ＢＡＤ!");
  // The match ignores case and character width, and each masked character becomes one star: 10 for
  // "worse word" with its space, 3 for the wide "ＢＡＤ".
  EXPECT_EQ(field.Content(), "a **********, ***!");

  std::vector<std::string> words;
  EXPECT_TRUE(filter.Find("ab Bad ab bad", words));
  // Repeats are dropped by exact spelling, so "ab" is listed once but "Bad" and "bad" both.
  EXPECT_THAT(words, ElementsAre("ab", "Bad", "bad"));
  EXPECT_FALSE(filter.Find("fine", words));
  // Positions count characters, not bytes: 中 is 0, so the matches start at 1 and 4, both 2 long.
  EXPECT_EQ(filter.Replace("中ab ab.",
                           [](std::string word, int start, int length) {
                             return "[" + word + std::to_string(start) + std::to_string(length) + "]";
                           }),
            "中[ab12] [ab42].");
  FW_Manager::InitWords({"fine"});
  EXPECT_EQ(filter.Replace("fine"), "fine") << "the first list stays";
}

}  // namespace
