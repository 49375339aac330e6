/*
 * Parses command lines and checks the folders that come out: full paths without "..", and a data
 * folder that is refused if it holds files of somebody else. Each test works in a temporary folder
 * of its own.
 */
#include <gmock/gmock.h>

#include "engine/platform/Files.h"
#include "program/Options.h"
#include "support/TemporaryFolder.h"

namespace {

using engine::Files;

Options Parse(const std::string& package, const std::string& data) {
  return Options::Parse({"--package", package, "--data", data});
}

// Files::LiesIn finds nothing in a folder whose name has "..".
TEST(Options, NameFoldersInFull) {
  const TemporaryFolder folder;
  Files::CreateFolder(folder / "package");
  const Options options = Parse(folder / "package/../package/", folder / "new/../saved");
  EXPECT_EQ(options.package, std::filesystem::canonical(folder / "package"));
  // canonical throws for a path that isn't there, and nothing here creates "saved", so Parse must
  // have done it.
  EXPECT_EQ(options.data, std::filesystem::canonical(folder / "saved"));
  EXPECT_EQ(Parse("tests", folder / "saved").package, std::filesystem::current_path() / "tests");
}

TEST(Options, SavedFilesHaveAFolderOfTheirOwn) {
  const TemporaryFolder folder;
  const std::string data = folder / "data";
  const auto parse = [&] { return Parse(folder.Path(), data); };
  parse();
  Files::CreateFolder(data + "/lost+found");  // as on a volume of its own
  Files::CreateFolder(data + "/files");
  EXPECT_NO_THROW(parse());
  Files::Write(data + "/files/letter.txt", "Dear Ann");
  EXPECT_THROW(parse(), OptionError);
  // Either mark alone makes the folder acceptable despite the letter. It is deleted again so that
  // each is tried without the other.
  for (const char* mark : {"/device-id", "/files/ClientLog.log"}) {
    Files::Write(data + mark, "");
    EXPECT_NO_THROW(parse()) << mark;
    Files::Delete(data + mark);
  }
}

}  // namespace
