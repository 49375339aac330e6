#include <gmock/gmock.h>

#include <system_error>
#include <thread>

#include "engine/platform/Files.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(Files, AreReplacedWholeAndAppendedTo) {
  const TemporaryFolder folder;
  const std::string path = folder / "a.txt";
  const std::string bytes("zero \0 inside", 13);
  Files::Write(path, std::string(100000, 'x'));
  Files::Write(path, bytes);
  EXPECT_EQ(Files::Read(path), bytes);
  Files::Append(path, "!");
  Files::Append(folder / "new", "1");
  EXPECT_EQ(Files::Length(path), 14u);
  EXPECT_THAT(Files::List(folder.Path()), ElementsAre("a.txt", "new"));
}

TEST(Files, AReaderNeverSeesAPart) {
  const TemporaryFolder folder;
  const std::string path = folder / "a.txt";
  Files::Write(path, "");
  std::thread writer([&] {
    for (int i = 0; i < 50; ++i) Files::Write(path, std::string(i % 2 ? 50000 : 90000, 'x'));
  });
  bool whole = true;
  for (int i = 0; i < 200; ++i) {
    const size_t size = Files::Read(path).size();
    whole &= size == 0 || size == 50000 || size == 90000;
  }
  writer.join();
  EXPECT_TRUE(whole);
}

TEST(Files, FailuresNameTheFileAndLeaveNothingBehind) {
  const TemporaryFolder folder;
  Files::CreateFolder(folder / "sub/below");
  EXPECT_THROW(Files::Write(folder / "sub", "x"), std::system_error);
  EXPECT_THAT(Files::List(folder.Path()), ElementsAre("sub"));
  try {
    Files::Read(folder / "missing");
    FAIL();
  } catch (const std::system_error& error) {
    EXPECT_THAT(error.what(), testing::HasSubstr("missing"));
  }
  EXPECT_FALSE(Files::Exists(folder / "sub"));
  EXPECT_TRUE(Files::FolderExists(folder / "sub"));
  Files::Delete(folder / "sub");
  Files::Delete(folder / "sub");
  EXPECT_FALSE(Files::FolderExists(folder / "sub"));
}

TEST(Files, NamesFromOutsideStayInTheirFolder) {
  EXPECT_EQ(Files::Join("/data", "a/..b/c.txt"), "/data/a/..b/c.txt");
  for (const char* name : {"", "..", "/etc/passwd", "../x", "a/../../x", "a/.."})
    EXPECT_THROW(Files::Join("/data", name), std::invalid_argument) << name;
  EXPECT_THROW(Files::Join("/data", std::string("a\0b", 3)), std::invalid_argument);
}

TEST(Folders, KeepDataForThePlayerAlone) {
  const TemporaryFolder folder;
  std::filesystem::create_directory(folder / "data");
  const Folders former = Folders::Current();
  Folders::Set({folder / "package", folder / "data"});
  EXPECT_EQ(std::filesystem::status(folder / "data").permissions(), std::filesystem::perms::owner_all);
  Folders::Set(former);
}

TEST(Folders, HoldThePackageAndTheClientsFiles) {
  const TemporaryInstallation folder;
  const auto holds = [&](const std::string& path) { return Folders::Current().Holds(folder / path); };
  EXPECT_TRUE(holds("package/a") && holds("data/files/a/b") &&
              Folders::Current().Holds("/" + folder / "data/files//a"));
  for (const std::string path :
       {"outside", "data/preferences.json", "package/../outside", "package/../package/a", "packages/a"})
    EXPECT_FALSE(holds(path)) << path;
  EXPECT_FALSE(holds(std::string("outside\0/../package/a", 22)));
}

TEST(Folders, PackageAddressesLeadIntoThePackage) {
  const Folders folders{"/opt/game", "/home/me"};
  const std::string address = folders.PackageAddress("Android/a.bd");
  EXPECT_EQ(address, "jar:file:///opt/game!/assets/Android/a.bd");
  EXPECT_EQ(folders.PackageFile(address), "/opt/game/Android/a.bd");
  EXPECT_FALSE(folders.PackageFile("jar:file:///opt/game!/assets/../secret"));
  EXPECT_FALSE(folders.PackageFile("jar:file:///opt/other!/assets/a"));
}

}  // namespace
}  // namespace engine
