#include <signal.h>
#include <sys/resource.h>

#include <filesystem>

#include "config/LC_DBManager.h"
#include "engine/assets/BundleWriter.h"
#include "engine/codecs/Compression.h"
#include "engine/codecs/Hash.h"
#include "launcher/LaunchFixture.h"

namespace {

using engine::Concat;
using engine::Files;
using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;

constexpr const char* failure = "[GS_CDNManager._downLoadHotUpdate]::Download HotUpdate File Failure.";

struct HotUpdateTest : LaunchFixture {
  using Texts = std::vector<std::pair<std::string, std::string>>;

  // The texts in the bundles of a version, which the server keeps packed.
  void Offer(const std::string& version, const Texts& files) {
    std::string list;
    for (const auto& [name, text] : files) {
      const std::string packed = engine::Pack(engine::Packing::Brotli, Wrapped(name, text));
      server.On(Concat("/", version, "/", name), Answer{packed});
      list += Concat(name, "|", packed.size(), "|", engine::Md5Text(packed), "\r\n\r\n");
    }
    OfferList(version, list);
  }
  void OfferList(const std::string& version, const std::string& list) {
    server.On("/" + version + "/list.txt", Answer{list});
    server.On("/initialization.txt", Answer{"RemoteVersion=" + version});
  }
  // A bundle that brings one file.
  std::string Wrapped(const std::string& name, const std::string& bytes) const {
    engine::BundleWriter(name).Add(name, "text", bytes).Save(folder / "wrapped");
    const std::string bundle = Files::Read(folder / "wrapped");
    Files::Delete(folder / "wrapped");
    return bundle;
  }

  // The player agrees; to the end of the update.
  void Update() {
    ASSERT_TRUE(IsOpen<UI_HotUpdatePopup>());
    engine::Scenes::FindFirst<UI_HotUpdatePopup>()->OnButtonUpdate();
    EXPECT_FALSE(IsOpen<UI_HotUpdatePopup>());
    EXPECT_TRUE(Await([&] { return !launcher.PauseLauncher() || testing::Value(lines, Contains(failure)); }));
  }

  // All files of the machine that the client could write to.
  std::map<std::string, std::string> Everything() const {
    std::map<std::string, std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.Path()))
      if (entry.is_regular_file())
        files[entry.path().lexically_relative(folder.Path())] = Files::Read(entry.path());
    return files;
  }
  static std::string Stored(const std::string& name) {
    const std::string path = GS_CDNManager::pro_HotUpdateBundlePersistPath() + "/" + name;
    return Files::Exists(path) ? Files::Read(path) : "(none)";
  }
};

TEST_F(HotUpdateTest, InstallsOneVersionAfterTheOther) {
  Offer("1.2.3", {});
  Launch();
  EXPECT_FALSE(launcher.PauseLauncher());
  EXPECT_THAT(server.Requests("/1.2.3/list.txt"), IsEmpty()) << "the package is current";

  auto expected = Everything();
  for (const std::string version : {"1.2.3.1", "1.2.4"}) {
    const Texts bundles = {{"pt_ui_" + version + ".bd", "screens"},
                           {"lua/lua_" + version + ".lab", std::string(3'000'000, 'x')}};
    Texts files = bundles;
    files.emplace_back("gamelogicdata.bd", "tables of " + version);
    files.emplace_back("hodv_20922.bd", "schema of " + version);
    Offer(version, files);
    Launch();
    EXPECT_TRUE(launcher.PauseLauncher());
    EXPECT_THAT(Shown("Question"), testing::MatchesRegex("1009 0\\.[0-9]+KB"));
    LC_DBManager::Instance()->m_bInit = true;  // the program was running before
    EXPECT_EQ(Shown("Percent"), "15%");
    Update();
    EXPECT_EQ(Shown("Percent"), "95%");
    EXPECT_EQ(Shown("Tip"), "1005 {0}");
    EXPECT_THAT(Shown("Version"), HasSubstr("Version:" + version));

    const std::string updates = "data/files/HotUpdate/";
    for (const auto& [name, text] : bundles) expected[updates + name] = Wrapped(name, text);
    expected[updates + "GameLogicData.db3"] = "tables of " + version;
    expected[updates + "clientProtocol.pb"] = "schema of " + version;
    expected["data/files/PackageAssets/Android/Assets/BuildConfig.txt"] =
        "BuildTime=10\nClientVersion=" + version;
    EXPECT_TRUE(Everything() == expected) << "and nothing else is left";
    EXPECT_THAT(lines, IsEmpty());
    EXPECT_FALSE(LC_DBManager::Instance()->m_bInit) << "new tables are read";
  }
  Launch();
  EXPECT_FALSE(launcher.PauseLauncher());
  EXPECT_EQ(server.Requests("/1.2.4/list.txt").size(), 1u);
}

TEST_F(HotUpdateTest, KeepsWhatItHasWhenAFileIsBroken) {
  Offer("1.2.4", {{"pt_ui.bd", "old"}, {"gamelogicdata.bd", "old tables"}});
  Launch();
  Update();
  const auto before = Everything();

  const std::string bundle = Wrapped("pt_ui.bd", "new"), unpacked = "not packed";
  const std::string good = engine::Pack(engine::Packing::Brotli, bundle);
  const std::string other = engine::Pack(engine::Packing::Brotli, Wrapped("gamelogicdata.bd", "").substr(9));
  const std::string bomb = engine::Pack(engine::Packing::Brotli, std::string(17 << 20, '\0'));
  const struct {
    std::string name, md5;
    Answer answer;
    size_t requests;
    const char* reason;  // that the player reads
  } cases[] = {
      {"pt_ui.bd", engine::Md5Text(good), Answer::Error(404, "Not Found"), 5, "1007 {0}"},
      {"pt_ui.bd", engine::Md5Text(good), {.body = good.substr(1), .announced = good.size()}, 5, "1007 {0}"},
      {"pt_ui.bd", engine::Md5Text("a lie"), {good}, 1, "1019 {0}"},
      {"pt_ui.bd", engine::Md5Text(unpacked), {unpacked}, 1, "1019 {0}"},
      {"pt_ui.bd", engine::Md5Text(bomb), {bomb}, 1, "1019 {0}"},
      {"gamelogicdata.bd", engine::Md5Text(other), {other}, 1, "1019 {0}"},
      {"../outside.bd", engine::Md5Text(good), {good}, 0, "1019 {0}"},
      {"lua/../../outside.bd", engine::Md5Text(good), {good}, 0, "1019 {0}"},
      {folder / "outside.bd", engine::Md5Text(good), {good}, 0, "1019 {0}"},
      {"..\\outside.bd", engine::Md5Text(good), {good}, 0, "1019 {0}"},
      {"", engine::Md5Text(good), {good}, 0, "1019 {0}"},
  };
  int version = 5;
  for (const auto& each : cases) {
    SCOPED_TRACE(each.name + " " + each.md5);
    const std::string base = Concat("1.2.", version++);
    server.On("/" + base + "/" + each.name, each.answer);
    OfferList(base, Concat(each.name, "|", each.answer.body.size(), "|", each.md5));
    Launch();
    Update();
    EXPECT_TRUE(launcher.PauseLauncher());
    EXPECT_EQ(Shown("Question"), each.reason);
    EXPECT_EQ(server.Requests("/" + base + "/" + each.name).size(), each.requests);
    EXPECT_TRUE(Everything() == before);
  }

  server.On("/1.3.0/pt_ui.bd", {good});
  OfferList("1.3.0", Concat("pt_ui.bd|1|", engine::Md5Text(good)));  // a wrong size is only shown
  Launch();
  Update();
  EXPECT_FALSE(launcher.PauseLauncher());
  EXPECT_EQ(Stored("pt_ui.bd"), bundle);
  EXPECT_EQ(Stored("GameLogicData.db3"), "old tables");
}

TEST_F(HotUpdateTest, KeepsTheOldTablesWhenTheDiskIsFull) {
  Offer("1.2.4", {{"gamelogicdata.bd", "old tables"}});
  Launch();
  Update();
  const auto before = Everything();
  Offer("1.2.5", {{"gamelogicdata.bd", std::string(1'000'000, 'x')}});
  Launch();

  rlimit former;
  getrlimit(RLIMIT_FSIZE, &former);
  const rlimit small{100'000, former.rlim_max};
  const auto handler = signal(SIGXFSZ, SIG_IGN);
  setrlimit(RLIMIT_FSIZE, &small);
  Update();
  setrlimit(RLIMIT_FSIZE, &former);
  signal(SIGXFSZ, handler);
  EXPECT_TRUE(Everything() == before);
  EXPECT_EQ(Shown("Question"), "1018 {0}");

  lines.clear();
  Update();  // the player tries again
  EXPECT_EQ(Stored("GameLogicData.db3").size(), 1'000'000u);
}

TEST_F(HotUpdateTest, DownloadsFilesOfUnknownSize) {
  const std::string packed = engine::Pack(engine::Packing::Brotli, "of any kind");
  server.On("/1.2.4/pt_ui.bd", Answer{packed});
  OfferList("1.2.4", Concat("pt_ui.bd|7 bytes|", engine::Md5Text(packed)));
  Launch();
  Update();
  EXPECT_EQ(Stored("pt_ui.bd"), "of any kind");
}

TEST_F(HotUpdateTest, RefusesAnOverlongList) {
  OfferList("1.2.4", "pt_ui.bd|1|md5" + std::string(2 << 20, '\n'));
  Launch();
  EXPECT_FALSE(IsOpen<UI_HotUpdatePopup>());
  EXPECT_TRUE(launcher.HasNetworkFailed());
}

TEST_F(HotUpdateTest, DeletesWhatAKilledUpdateHasLeft) {
  Offer("1.2.4", {{"lua/lua.lab", "scripts"}});
  Launch();
  Update();
  const auto before = Everything();
  Files::Write(GS_CDNManager::pro_HotUpdateBundlePersistPath() + "/lua/lua.lab.77-1.new", "scr");
  Launch();
  EXPECT_TRUE(Everything() == before);
}

TEST_F(HotUpdateTest, GivesUpAStalledDownload) {
  server.On("/stalled", Answer{.body = "half", .announced = 100, .silent = true});
  GS_HotUpdateFileLoader loader(server.Address("/stalled"), {"pt_ui.bd", 100, "md5"},
                                std::chrono::milliseconds(100));
  launcher.m_kGameStartUI = screen;
  Play(loader.Request());
  EXPECT_FALSE(loader.pro_Finished());
  EXPECT_EQ(server.Requests().size(), 5u);
  EXPECT_EQ(loader.pro_Failure(), GS_ProgressController::Failure::SlowNetwork);
  EXPECT_TRUE(launcher.HasNetworkFailed());
}

}  // namespace
