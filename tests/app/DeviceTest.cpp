#include <gmock/gmock.h>

#include "app/device/UT_MemoryManager.h"
#include "app/device/UT_PerformanceSettings.h"
#include "app/device/UT_SystemInformation.h"
#include "app/lua/LC_LuaManager.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/assets/TextAsset.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Shader.h"
#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/services/MobileServices.h"
#include "engine/scene/App.h"
#include "support/TemporaryFolder.h"

namespace {

using engine::Device;
using engine::Preferences;
using testing::HasSubstr;

// Pretends to run on another machine.
struct DeviceTest : testing::Test {
  DeviceTest() { device = {.id = "id-1", .model = "Model T", .processorCount = 8, .memory = 4000}; }
  ~DeviceTest() override { device = former; }

  TemporaryInstallation folder;
  engine::App app;
  Device& device = Device::Current();
  const Device former = device;
  engine::Screen screen{engine::Screen::Kind::None, 800, 600};
};

TEST_F(DeviceTest, TellsTheServersWhatItIs) {
  UT_SystemInformation facts;
  EXPECT_EQ(facts.GetPlatform(), "-1");
  device.language = "ja-JP";
  device.system = "Linux 6";
  device.graphics = {.name = "Painter", .memory = 512};
  facts.PreInit();
  EXPECT_EQ(facts.GetPlatform(), "2");
  EXPECT_EQ(facts.pro_DeviceID(), "id-1");
  EXPECT_EQ(facts.pro_CountryCode(), "jp");
  EXPECT_EQ(facts.pro_Region(), "jp");
  EXPECT_EQ(facts.pro_OSVersion(), "Linux 6");
  EXPECT_EQ(facts.m_kGraphicsDeviceSize, "512");
  EXPECT_EQ(facts.pro_Channel(), "10001");
  EXPECT_EQ(facts.pro_DeviceIDFA(), "unknow");
  EXPECT_EQ(UT_SystemInformation::GetScreenResolution(), "800 x 600");

  engine::PhoneIds& ids = engine::MobileServices::Instance().ids;
  ids.answer = engine::MobileService::Answer::Success;
  ids.advertisingId = "ad-7";
  facts.PreInit();
  ids = {};
  EXPECT_EQ(facts.pro_DeviceIDFA(), "ad-7");
}

TEST_F(DeviceTest, NamesTheSystemsLanguage) {
  for (const auto& [language, code] :
       std::initializer_list<std::pair<const char*, const char*>>{{"", "en"},
                                                                  {"en-GB", "en"},
                                                                  {"zh", "zh"},
                                                                  {"zh-CN", "zh"},
                                                                  {"zh-TW", "cht"},
                                                                  {"nb-NO", "NO"},
                                                                  {"fil", "en"},
                                                                  {"fi", "FI"}}) {
    device.language = language;
    EXPECT_EQ(UT_SystemInformation::GetCountryCode(), code) << language;
  }
}

TEST_F(DeviceTest, ChoosesTheTierThatSuitsIt) {
  const struct {
    int memory, processors;
    const char* model;
    int stored, tier;
  } cases[] = {{3000, 8, "", 0, 200},           {3001, 5, "", 0, 400},   {3001, 4, "", 0, 200},
               {9000, 8, "a HUAWEI b", 0, 200}, {9000, 8, "", 300, 400}, {9000, 8, "", 200, 200},
               {1000, 1, "", 400, 400},         {-1024, 8, "", 0, 400}};
  for (const auto& each : cases) {
    device.memory = each.memory;
    device.processorCount = each.processors;
    device.model = each.model;
    Preferences::Shared().SetInt("GameQualitySetting", each.stored);
    UT_PerformanceSettings settings;
    settings.InitQualityConfig();
    EXPECT_EQ(settings.CurrentQuality(), each.tier) << each.memory << each.model << each.stored;
    EXPECT_EQ(Preferences::Shared().GetInt("GameQualitySetting"), each.tier);
  }
  EXPECT_EQ(UT_PerformanceSettings::SystemMemory, 3072);
  EXPECT_THAT(UT_PerformanceSettings::HWInfo, HasSubstr("device memory 3072\n"));
  EXPECT_THAT(UT_PerformanceSettings::HWInfo,
              HasSubstr("device resolution 800 x 600 , DPI 96 , Screen Size"));
}

TEST_F(DeviceTest, LimitsWhatIsDrawnByTier) {
  using enum UT_PerformanceSettings::QualityRunTimeType;
  UT_PerformanceSettings settings;
  const auto config = [&](auto type) { return *settings.m_kQualityRunTimeConfig.Find(type); };
  settings.ChangeQualitySetting(300);
  EXPECT_EQ(screen.Quality(), 1);
  EXPECT_EQ(engine::Shader::DetailLimit(), 300);
  EXPECT_EQ(settings.QualityConfig_TargetFPS(), 26);
  EXPECT_EQ(config(QRTT_GAME_PLAYER).m_fBeAttackGfxPlayRate, 0.5f);
  EXPECT_FALSE(settings.QualityConfig_EnableShadow());
  EXPECT_TRUE(settings.QualityConfig_EnableUIAnimation());
  EXPECT_EQ(settings.QualityConfig_MaxFOVNetPlayerCount(), 10);

  settings.ChangeQualitySetting(400);
  EXPECT_TRUE(settings.QualityConfig_EnableShadow());
  settings.SetQualityConfig_MapLowQuality(true);
  EXPECT_EQ(settings.QualityConfig_TargetFPS(), 24);
  EXPECT_EQ(config(QRTT_IMPORTANT_NPC).m_fAnimPlayInterval, 0.05f);
  EXPECT_EQ(settings.QualityConfig_MaxFOVNetPlayerCount(), 15);
  EXPECT_EQ(settings.QualityConfig_SkillEventUELevel(), 0);
  settings.SetQualityConfig_MapLowQuality(false);
  EXPECT_EQ(config(QRTT_IMPORTANT_NPC).m_fAnimPlayInterval, 0);

  settings.ChangeQualitySetting(0);
  EXPECT_EQ(screen.Quality(), 0);
  EXPECT_EQ(config(QRTT_NET_PLAYER), UT_PerformanceSettings::QualityRunTimeConfig());
  const CF_PhoneConfig::DataEntry row{.Low = 1, .Middle = 2, .High = 3};
  EXPECT_EQ(settings.GetPhoneConfigInt(&row), 1);
  EXPECT_EQ(settings.GetPhoneConfigInt(nullptr), 0);

  EXPECT_TRUE(UT_PerformanceSettings::_matchGPU("Fast Painter 530", "530 Painter"));
  EXPECT_FALSE(UT_PerformanceSettings::_matchGPU("Fast Painter 530", "Painter 540"));
}

TEST(Memory, FreesUnusedAssetsInTurn) {
  const TemporaryInstallation folder;
  engine::RegisterAssetClasses();
  engine::Content content;
  engine::App app;
  engine::SceneObject::New("UT_PrefabPoolManager").Add<UT_PrefabPoolManager>();
  engine::BundleWriter("notes.bd").Add("note", "text", "hello").Save(folder / "notes.bd");
  const engine::Ref<engine::Bundle> bundle = engine::Bundle::Open(folder / "notes.bd");
  engine::Ref<engine::TextAsset> note;
  const auto isFreedAt = [&](float time) {
    note = bundle->Load<engine::TextAsset>("note");
    UT_MemoryManager::Instance()->OnUpdate(time);
    for (int i = 0; i < 3; ++i) app.Step(0.1f);
    return !note;
  };
  engine::SceneObject::New("time").Add<UT_TimeManager>();
  LC_LuaManager::AsyncInitLua_1();
  UT_MemoryManager::Instance()->Init();
  EXPECT_FALSE(isFreedAt(288)) << "the limit itself is not past it";
  EXPECT_TRUE(isFreedAt(289));
  EXPECT_FALSE(isFreedAt(300));
  note = bundle->Load<engine::TextAsset>("note");
  UT_MemoryManager::Instance()->ClearMemoryOnChangeMap();
  for (int i = 0; i < 3; ++i) app.Step(0.1f);
  EXPECT_FALSE(note);
  EXPECT_FALSE(isFreedAt(469)) << "the turns stay as they were";
  EXPECT_TRUE(isFreedAt(470));
  LC_LuaManager::OnQuit();
}

}  // namespace
