#include "app/helpers/Classes.h"
#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "launcher/LauncherTest.h"
#include "launcher/hotupdate/GS_GameStartLangauge.h"

namespace {

using testing::ElementsAre;

TEST_F(LauncherTest, ShowsItsTextsInThePlayersLanguage) {
  RegisterHelperClasses();
  GS_GameStartLangauge texts;
  Run(texts.Init());
  EXPECT_EQ(texts.GetString(1013), "") << "there is no file";

  Install("GameStartLanguage.json", R"({"config": [
    {"id": "1013", "language": [{"type": "en", "content": "Update"}, {"type": "fra", "content": "Actualiser"},
                                {"type": "fra", "content": "twice"}]},
    {"id": "1009", "language": [{"type": "en", "content": "Load {0}"}]},
    {"id": "1009", "language": [{"type": "en", "content": "again"}]},
    {"id": "1010", "language": [{"type": "en", "content": "Broken { text"}]},
    {"id": "1011", "language": [{"type": "de", "content": "Neu"}]}]})");
  Run(texts.Init());
  engine::Device& device = engine::Device::Current();
  const std::string former = device.language;
  device.language = "fr-FR";
  EXPECT_EQ(texts.GetString(1013), "Actualiser");
  EXPECT_EQ(texts.pro_kLanguageType(), "fra");
  device.language = former;

  const auto choose = [](int32_t id) { engine::Preferences::Shared().SetInt("LANGUAGE", id); };
  choose(11);
  EXPECT_EQ(texts.GetString(1013), "Update");
  EXPECT_EQ(texts.pro_kLanguageType(), "11");
  EXPECT_EQ(texts.GetString(1009, {"4.88KB"}), "Load 4.88KB");
  EXPECT_EQ(texts.GetString(1009), "Load {0}");
  EXPECT_EQ(texts.GetString(1010, {"x"}), "Broken { text");
  EXPECT_EQ(texts.GetString(7), "");
  EXPECT_EQ(texts.GetString(1011), "");
  EXPECT_THAT(lines, ElementsAre("[LanguageEntry::GetContent],Can not found language type,type=en|Language "
                                 "ID=1011"));
  choose(9);
  EXPECT_EQ(texts.GetString(1011), "Neu");
}

}  // namespace
