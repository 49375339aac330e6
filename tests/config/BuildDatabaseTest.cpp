/*
 * Runs the program that builds the tables on a faulty CSV file and reads what it reports.
 */
#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/platform/Files.h"
#include "support/BuildPaths.h"
#include "support/TemporaryFolder.h"

namespace {

TEST(BuildDatabase, TellsWhereACellIsNoNumber) {
  const TemporaryFolder folder;
  engine::Files::Write(folder / "tables.sql", "CREATE TABLE Sounds (\n  ID, -- int\n  Volume -- real\n);\n");
  engine::Files::Write(folder / "Sounds.csv", "ID,Volume\n1,50\n2,1O0\n");
  const std::string command = "cd \"" + folder.Path() + "\" && \"" + BuildPaths::TablesProgram() + "\"";
  EXPECT_NE(std::system((command + " tables.sql . tables.db3 2>errors").c_str()), 0);
  EXPECT_EQ(engine::Files::Read(folder / "errors"), "./Sounds.csv:3: Volume is no number: 1O0\n");
}

}  // namespace
