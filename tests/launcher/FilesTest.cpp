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
  GS_CDNManager::ClearDirectory(folder / "data/files");
  EXPECT_THAT(Files::List(inside), ElementsAre("ClientLog.log"));
  GS_CDNManager::ClearDirectory(folder / "missing");
  EXPECT_EQ(lines.size(), 2u);
}

TEST(SizeTest, IsShownInKilobytesOrMegabytes) {
  const std::pair<uint64_t, const char*> cases[] = {{0, "0KB"},          {5'000, "4.88KB"},
                                                    {10'485, "10.24KB"}, {10'486, "0.01MB"},
                                                    {1'048'576, "1MB"},  {123'456'789, "117.74MB"}};
  for (const auto& [bytes, text] : cases) EXPECT_EQ(GS_Utility::GetFileSizeStr(bytes), text);
}

}  // namespace
