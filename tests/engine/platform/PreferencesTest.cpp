/*
 * Checks a store of named integers and texts that lives in a JSON file: its answers for absent
 * names, and how it copes with a file it cannot write or parse. The first two tests save through
 * one object and read through a fresh one on the same path, so a value passes only if it went
 * through the file. Failures are observed through log subscriptions that deliver at once.
 */
#include <gmock/gmock.h>

#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

TEST(Preferences, AreKeptFromRunToRun) {
  const TemporaryInstallation installation;
  Preferences& preferences = Preferences::Shared();
  EXPECT_FALSE(preferences.Has("LANGUAGE"));
  EXPECT_EQ(preferences.GetInt("LANGUAGE"), 0);
  EXPECT_EQ(preferences.GetText("username", "nobody"), "nobody");
  // The lowest 32-bit int is written as a difference because 2147483648 does not fit an int
  // literal.
  preferences.SetInt("LANGUAGE", -2147483647 - 1);
  preferences.SetText("SaveLuaBundle", "");
  preferences.SetText("username", "\xE7\x8E\x8B \"quoted\"\n");
  preferences.SetInt("gone", 1);
  preferences.Delete("gone");
  preferences.Save();

  Preferences next(installation / "data/preferences.json");
  EXPECT_EQ(next.GetInt("LANGUAGE"), -2147483647 - 1);
  EXPECT_TRUE(next.Has("SaveLuaBundle")) << "an empty text exists";
  EXPECT_EQ(next.GetText("username"), "\xE7\x8E\x8B \"quoted\"\n");
  // The name exists but holds an integer, so a text read gives the fallback.
  EXPECT_EQ(next.GetText("LANGUAGE", "other kind"), "other kind");
  EXPECT_FALSE(next.Has("gone"));
  next.DeleteAll();
  next.Save();
  EXPECT_FALSE(Preferences(installation / "data/preferences.json").Has("username"));
}

TEST(Preferences, AreSavedLaterIfNeedBe) {
  const TemporaryFolder folder;
  Preferences preferences(folder / "missing/preferences.json");
  std::vector<std::string> reported;
  const auto subscription =
      Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) { reported.push_back(entry.text); });
  preferences.SetInt("a", 1);
  for (int frame = 0; frame < 3; ++frame) preferences.SaveInPassing();
  preferences.Save();
  // Four attempts failed for want of the folder, yet they may add only one log entry between them.
  EXPECT_EQ(reported.size(), 1u);
  Files::CreateFolder(folder / "missing");
  preferences.SaveInPassing();
  EXPECT_FALSE(Files::Exists(folder / "missing/preferences.json")) << "not in every frame";
  preferences.Save();
  EXPECT_TRUE(Preferences(folder / "missing/preferences.json").Has("a"));
}

TEST(Preferences, ADamagedFileIsKeptAsideAndReported) {
  const TemporaryFolder folder;
  const std::string path = folder / "preferences.json";
  // In turn: text that breaks off, valid JSON whose root is no object, and an integer above
  // 2147483647.
  for (const char* damaged : {"{\"a\": 1, ", "[1]", "{\"a\": 3000000000}"}) {
    Files::Write(path, damaged);
    std::string reported;
    const auto subscription =
        Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) { reported = entry.text; });
    EXPECT_FALSE(Preferences(path).Has("a"));
    EXPECT_THAT(reported, testing::HasSubstr(path));
    EXPECT_EQ(Files::Read(path + ".damaged"), damaged);
  }
}

}  // namespace
}  // namespace engine
