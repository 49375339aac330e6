#include <sys/inotify.h>
#include <unistd.h>

#include "launcher/LauncherTest.h"
#include "launcher/hotupdate/GS_CDNManager.h"
#include "launcher/hotupdate/GS_Utility.h"

namespace {

using engine::Files;
using testing::ElementsAre;
using testing::StartsWith;

TEST_F(LauncherTest, WritesAndClearsFolders) {
  const std::string inside = folder / "data/files/";
  EXPECT_TRUE(GS_CDNManager::WriteFile(inside, "a.bin", std::string("\0\1", 2)));
  EXPECT_TRUE(GS_CDNManager::WriteFile(folder / "data/files", "b", "beside"));
  EXPECT_EQ(Files::Read(inside + "a.bin"), std::string("\0\1", 2));
  EXPECT_EQ(Files::Read(folder / "data/filesb"), "beside");
  EXPECT_FALSE(GS_CDNManager::WriteFile(folder / "missing/", "c", ""));
  EXPECT_THAT(lines, ElementsAre(StartsWith("[GS_CDNManager.WriteFile]::")));

  Files::Write(inside + "ClientLog.log", "kept");
  Files::CreateFolder(inside + "ClientLog/deep");
  Files::CreateFolder(GS_CDNManager::pro_HotUpdateBundlePersistPath());
  GS_CDNManager::ClearDirectory(folder / "data/files", inside + "b");
  EXPECT_THAT(Files::List(inside), ElementsAre("ClientLog.log"));
  GS_CDNManager::ClearDirectory(folder / "missing", "");
  EXPECT_EQ(lines.size(), 2u);
}

// Whenever the program is killed, the next start sees by that file that it has to go on.
TEST_F(LauncherTest, DeletesTheChosenFileLast) {
  const std::string inside = folder / "data/files";
  Files::CreateFolder(inside + "/assets/tables");
  for (const char* name : {"/assets/last", "/assets/tables/a", "/z"}) Files::Write(inside + name, "");
  const int changes = inotify_init1(IN_NONBLOCK);
  for (const char* watched : {"", "/assets", "/assets/tables"})
    inotify_add_watch(changes, (inside + watched).c_str(), IN_DELETE);
  GS_CDNManager::ClearDirectory(inside, inside + "/assets/last");

  std::vector<std::string> deleted;
  alignas(inotify_event) char buffer[4096];
  const ssize_t size = read(changes, buffer, sizeof buffer);
  for (ssize_t at = 0; at < size;) {
    const auto* change = reinterpret_cast<const inotify_event*>(buffer + at);
    if (change->len) deleted.push_back(change->name);
    at += static_cast<ssize_t>(sizeof *change + change->len);
  }
  close(changes);
  EXPECT_THAT(deleted, ElementsAre("a", "tables", "z", "last"));
}

TEST(SizeTest, IsShownInKilobytesOrMegabytes) {
  const std::pair<uint64_t, const char*> cases[] = {{0, "0KB"},          {5'000, "4.88KB"},
                                                    {10'485, "10.24KB"}, {10'486, "0.01MB"},
                                                    {1'048'576, "1MB"},  {123'456'789, "117.74MB"}};
  for (const auto& [bytes, text] : cases) EXPECT_EQ(GS_Utility::GetFileSizeStr(bytes), text);
}

}  // namespace
