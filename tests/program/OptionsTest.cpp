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
  EXPECT_EQ(options.data, std::filesystem::canonical(folder / "saved"));
  EXPECT_EQ(Parse("tests", folder / "saved").package, std::filesystem::current_path() / "tests");
}

}  // namespace
