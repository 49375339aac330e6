/*
 * Covers how the tables are loaded from SQLite files: which file a table comes from, which rows
 * are taken, and what is left after a failure. The fixture gives the paths of a packaged file and
 * a hot update; Load with SQL writes the packaged one first, and without SQL it takes what is on
 * disk. Problems end up in errors and not in exceptions, so most tests compare that whole list.
 * The manager is a single shared object, which is why a second attempt within a test begins with
 * UnInit.
 */
#include "config/TableFixture.h"
#include "engine/codecs/Text.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class Loader : public TableFixture {};

constexpr const char* headBoxes = "CREATE TABLE HeadBox(ID, TextureName, BoxName);";

TEST_F(Loader, ReadsRowsByPositionAndDropsThoseThatDoNotFit) {
  // The columns have no declared type, so SQLite keeps every value just as it is written: 3.0
  // stays a real number and '12' a text. The loader can then be shown each wrong kind.
  const LC_DBManager& manager = Load(R"(
    CREATE TABLE KillExp(ID, Renamed, Up, CommanderExp, HeroExp, P1, P2, P3, P4, Extra);
    INSERT INTO KillExp VALUES (7, 1, 1, 1, 1, 1, 1, 1, 1, NULL), (5, 4294967297, 3, 12, 0.5, 0, 0, 0, 0, 'x'),
      (7, 2, 1, 1, 1, 1, 1, 1, 1, 1), (8, NULL, 1, 1, 1, 1, 1, 1, 1, 1), (9, 3.0, 1, 1, 1, 1, 1, 1, 1, 1),
      (NULL, 1, 1, 1, 1, 1, 1, 1, 1, 1), (10, 1, 1, '12', 1, 1, 1, 1, 1, 1);
    CREATE TABLE HeadBox(ID, TextureName, BoxName);
    INSERT INTO HeadBox VALUES (1, 'a\nb', x'C3A9'), (2, '\\n \t\', '');)");

  const auto& rows = manager.m_kCSVKillExp->m_kDataEntryTable;
  ASSERT_EQ(rows.Size(), 2u);
  // Row 7 comes twice; the second takes over the place in the order as well as the id, so it is
  // still the first of two.
  EXPECT_EQ(rows.begin()->ID, 7) << "a later row takes the place of the first one with its id";
  EXPECT_EQ(rows.begin()->Low, 2);
  const auto* row = manager.m_kCSVKillExp->GetEntryPtr(5);
  // 4294967297 is 2^32 + 1, which leaves 1.
  EXPECT_EQ(row->Low, 1) << "the low 32 bits";
  EXPECT_EQ(row->CommanderExp, 12.0f);
  EXPECT_EQ(row->HeroExp, 0.5f);
  EXPECT_FALSE(manager.m_kCSVKillExp->ContainsID(8));

  // Neither the raw string nor SQL turns a backslash and an n into a line break, so the loader has
  // done it.
  EXPECT_EQ(manager.m_kCSVHeadBox->GetEntryPtr(1)->TextureName, "a\nb");
  EXPECT_EQ(manager.m_kCSVHeadBox->GetEntryPtr(1)->BoxName, "é");
  // Only the pair of backslash and n is replaced. A backslash before it stays, and so do \t and a
  // single one at the end.
  EXPECT_EQ(manager.m_kCSVHeadBox->GetEntryPtr(2)->TextureName, "\\\n \\t\\");

  // Each dropped row gives two messages, the row and then the reason. If the id itself is bad, the
  // row is reported as 0.
  EXPECT_THAT(
      errors,
      ElementsAre("CF_KillExp+DataEntry8", "column 1 (Renamed) holds NULL in place of a whole number",
                  "CF_KillExp+DataEntry9",
                  "column 1 (Renamed) holds a real number in place of a whole number",
                  "CF_KillExp+DataEntry0", "column 0 (ID) holds NULL in place of a whole number",
                  "CF_KillExp+DataEntry10", "column 3 (CommanderExp) holds a text in place of a number"));
}

TEST_F(Loader, TakesEachTableFromTheHotUpdateIfItCanBeReadThere) {
  // One table for each case: HeadBox fits, Challenge has too few columns, DropList fits but is
  // empty, and Airdrop is absent.
  Write(hot, std::string(headBoxes) + R"(
    INSERT INTO HeadBox VALUES (1, 'hot', '');
    CREATE TABLE Challenge(ID, ChallengeType);
    INSERT INTO Challenge VALUES (1, 1);
    CREATE TABLE DropList(ID, DropType, DropPR);
    CREATE TABLE MapList AS SELECT 1, 2, 3;)");
  const LC_DBManager& manager = Load(std::string(headBoxes) + R"(
    INSERT INTO HeadBox VALUES (1, 'packaged', ''), (2, 'packaged', '');
    CREATE TABLE Challenge(ID, a, b, c, d, e, f, g, h);
    INSERT INTO Challenge VALUES (4, 1, 1, '', 1, 1, '', '', '');
    CREATE TABLE DropList(ID, DropType, DropPR);
    INSERT INTO DropList VALUES (1, 1, '');
    CREATE TABLE Airdrop(ID, DropType, DropRate, DroplistID);
    INSERT INTO Airdrop VALUES (3, 1, 1, 1);)");

  EXPECT_EQ(manager.m_kCSVHeadBox->GetEntryPtr(1)->TextureName, "hot");
  // Tables are taken whole and not merged, so the packaged row 2 is gone too.
  EXPECT_FALSE(manager.m_kCSVHeadBox->ContainsID(2));
  EXPECT_TRUE(manager.m_kCSVChallenge->ContainsID(4)) << "too few columns in the hot update";
  EXPECT_TRUE(manager.m_kCSVAirdrop->ContainsID(3)) << "not in the hot update";
  EXPECT_FALSE(manager.m_kCSVDropList->ContainsID(1)) << "empty in the hot update";
  // Its three columns wouldn't fit either, but since nobody looks at them there is no message
  // about it.
  EXPECT_FALSE(manager.m_kCSVMapListConfig->m_bInit) << "never read from the hot update";
  EXPECT_THAT(errors, ElementsAre("Table Challenge has 2 columns in place of 9"));
}

TEST_F(Loader, FinishesWhateverIsWrongWithTheFile) {
  EXPECT_FALSE(Load().m_bInit);
  EXPECT_THAT(errors, ElementsAre("Can not found db file,path:" + shipped));

  errors.clear();
  LC_DBManager::Instance()->UnInit();
  // A thousand letters have no SQLite header, so opening the file fails.
  engine::Files::Write(shipped, std::string(1000, 'x'));
  // The hook is called even though no table could be read, and what it throws becomes a second
  // message instead of leaving Load.
  LC_DBManager::m_kOnTablesLoaded = [] { throw std::runtime_error("no words"); };
  Load();
  EXPECT_THAT(errors, ElementsAre("Can't Init Db \ncannot open " + shipped + ": file is not a database",
                                  "Can't Init Db \nno words"));
}

TEST_F(Loader, ReadsTheOtherTablesWhenOneIsDamaged) {
  Write(shipped, std::string(headBoxes) + R"(
    INSERT INTO HeadBox VALUES (1, '', '');
    CREATE TABLE DropList(ID, DropType, DropPR);
    CREATE TABLE HeroLevel(ID, HeroExperience, ExpCoefficient);
    INSERT INTO HeroLevel VALUES (1, 1, 1);
    WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 2000)
      INSERT INTO DropList SELECT i, 1, 'enough to fill several pages of the file' FROM n;)");
  std::string bytes = engine::Files::Read(shipped);
  // Dividing first and multiplying afterwards rounds down to the start of a page; with 21 pages
  // that is page 10, at byte 40960.
  const size_t page = bytes.size() / 4096 / 2 * 4096;  // in the midst of the long table
  std::fill_n(bytes.begin() + page, 4096, '\x7F');
  engine::Files::Write(shipped, bytes);

  const LC_DBManager& manager = Load();
  EXPECT_TRUE(manager.m_kCSVHeadBox->ContainsID(1));
  // This table was created after the damaged one, so loading went on past the error.
  EXPECT_TRUE(manager.m_kCSVHeroLevel->ContainsID(1));
  EXPECT_FALSE(manager.m_kCSVDropList->m_bInit);
  EXPECT_FALSE(manager.m_bInit);
  EXPECT_THAT(errors, ElementsAre("Can't Init Db \nDropList: database disk image is malformed"));

  // Rows read before the damaged page are kept although the table doesn't count as loaded. The
  // pointer has to survive the next Init as well.
  const CF_DropList::DataEntry* row = manager.m_kCSVDropList->GetEntryPtr(1);
  LC_DBManager::Instance()->Init(false);
  EXPECT_EQ(row->DropPR, "enough to fill several pages of the file") << "whoever kept a row may read it";
}

TEST_F(Loader, ReadsNoEndlessTables) {
  const LC_DBManager& manager = Load(std::string(headBoxes) + R"(
    INSERT INTO HeadBox VALUES (1, '', '');
    CREATE VIEW Dailylogin AS WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n)
      SELECT i, 1 a, 1 b, 1 c, 1 d, 1 e, 1 f, 1 g, 1 h, 1 i, 1 j, 1 k, 1 l FROM n;
    CREATE TABLE DropList(ID, DropType);
    WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 1000)
      INSERT INTO DropList SELECT i, 1 FROM n;
    ALTER TABLE DropList ADD COLUMN DropPR DEFAULT ')" +
                                     std::string(1'000'000, 'x') + "'");
  EXPECT_TRUE(manager.m_kCSVHeadBox->ContainsID(1));
  EXPECT_FALSE(manager.m_kCSVDailylogin->m_bInit);
  EXPECT_THAT(errors, ElementsAre("Can't Init Db \nDropList: the tables are too large"));
}

TEST_F(Loader, RefusesTablesThatWorkOutTheirRows) {
  // A single such table is enough to turn down the whole hot update, even its HeadBox, which is in
  // order.
  for (const char* table : {"TABLE DropList(ID, DropType, DropPR AS (DropType || ID))",
                            "TABLE DropList(ID, DropType, DropPR AS (DropType || ID) STORED)",
                            "VIRTUAL TABLE DropList USING rtree(ID, DropType, DropPR)"}) {
    errors.clear();
    LC_DBManager::Instance()->UnInit();
    Write(hot, engine::Concat(headBoxes, "INSERT INTO HeadBox VALUES (1, 'hot', ''); CREATE ", table));
    const LC_DBManager& manager =
        Load(std::string(headBoxes) + "INSERT INTO HeadBox VALUES (1, 'packaged', '');");
    EXPECT_EQ(manager.m_kCSVHeadBox->GetEntryPtr(1)->TextureName, "packaged") << table;
    EXPECT_THAT(errors, ElementsAre(HasSubstr("generated columns or virtual tables"))) << table;
  }
}

TEST_F(Loader, KeepsItsTablesUntilItIsToldToStartOver) {
  // CREATE TABLE AS SELECT makes the columns and one row in a single statement.
  const std::string maps =
      "CREATE TABLE MapList AS SELECT 11 ID, 1 a, 101 SceneID, 1 b, 1 c, 1 d, 1 e, 1 f, '' g, '' h, '' i, 1 "
      "j, '' k, "
      "1 l, 1 m, '' n, '' o, '' p, 1 q, '' r, '' s, '' t, '' u, '' v;";
  LC_DBManager& manager = Load(maps + headBoxes + "INSERT INTO HeadBox VALUES (1, 'old', '');");
  const CF_HeadBox::DataEntry* row = manager.m_kCSVHeadBox->GetEntryPtr(1);
  EXPECT_TRUE(manager.m_kCSVMapListConfig->ContainsID(11));

  Write(shipped, maps + headBoxes + "INSERT INTO HeadBox VALUES (1, 'new', '');");
  // UnInit allows another Load but keeps the tables already read: the row is the same object, not
  // just an equal one, despite the new file.
  manager.UnInit();
  Load();
  EXPECT_EQ(manager.m_kCSVHeadBox->GetEntryPtr(1), row);

  // Only this reads the file again. Old rows must stay alive after it, since others may hold
  // pointers to them.
  manager.ReInit();
  EXPECT_EQ(manager.m_kCSVHeadBox->GetEntryPtr(1)->TextureName, "new");
  EXPECT_EQ(row->TextureName, "old") << "whoever kept a row may go on reading it";
  EXPECT_TRUE(manager.m_kCSVMapListConfig->ContainsID(11));
  EXPECT_FALSE(manager.IsAsyncLoadFinish());
  EXPECT_THAT(errors, IsEmpty());
}

TEST_F(Loader, ReadsThePackageItselfWithoutACopyOfIt) {
  // Nothing has been written to the usual path, so the row can only come from this folder.
  engine::Files::CreateFolder(folder + "/GameData");
  Write(folder + "/GameData/GameLogicData.db3",
        std::string(headBoxes) + "INSERT INTO HeadBox VALUES (1, 'box', '');");
  EXPECT_TRUE(Load().m_kCSVHeadBox->GetEntryPtr(1));
}

TEST_F(Loader, AnswersQueriesOnlyWhileItLoadsAndChangesNothing) {
  Write(shipped, std::string(headBoxes) + "INSERT INTO HeadBox VALUES (1, '', '');");
  size_t rows = 0;
  LC_DBManager::m_kOnTablesLoaded = [&] {
    // Reads are answered here, inside the hook. A statement that writes, attaches, copies or can't
    // be understood gives an empty result and doesn't throw.
    const Database database(shipped);
    EXPECT_FALSE(database.Query("DELETE FROM HeadBox"));
    EXPECT_FALSE(database.Query("SELECT * FROM Nowhere"));
    EXPECT_FALSE(database.Query("no SQL"));
    EXPECT_FALSE(database.Query("ATTACH '" + shipped + "' AS other"));
    EXPECT_FALSE(database.Query("VACUUM INTO '" + folder + "/copy'"));
    const auto reader = database.Query("SELECT * FROM HeadBox");
    while (reader->Read()) ++rows;
    EXPECT_FALSE(reader->HasRows());
    EXPECT_FALSE(LC_DBManager::Instance()->IsAsyncLoadFinish());
  };
  const LC_DBManager& manager = Load();
  // The checks in the hook count only if it ran, and this number shows that it did.
  EXPECT_EQ(rows, 1u);
  EXPECT_FALSE(manager.Query("SELECT * FROM HeadBox"));
  // The time is measured anew in each run, so just its form is compared, with three decimals.
  EXPECT_THAT(LC_DBManager::asyncInitCSVCost,
              testing::MatchesRegex("_asyncInitCSV cost[0-9]+\\.[0-9][0-9][0-9]"));
}

}  // namespace
