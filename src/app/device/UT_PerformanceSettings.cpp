#include "app/device/UT_PerformanceSettings.h"

#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/world/BattleController.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Shader.h"
#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "util/LC_Helper.h"

static constexpr int high = UT_Helper::HIGH_QUALITY, middle = UT_Helper::MIDDLE_QUALITY,
                     low = UT_Helper::LOW_QUALITY;

void UT_PerformanceSettings::InitQualityConfig() {
  _printDeviceInfo();
  ChangeQualitySetting(GetQualityConfig());
}

int UT_PerformanceSettings::GetQualityConfig() {
  const int chosen = engine::Preferences::Shared().GetInt(LC_Helper::GAME_QUALITY_STEEING);
  return chosen == low || chosen == high ? chosen : _matchCPU_Android();
}

int UT_PerformanceSettings::_matchCPU_Android() {
  const engine::Device& device = engine::Device::Current();
  const bool isWeak =
      SystemMemory < 3001 || device.processorCount < 5 || device.model.find("HUAWEI") != std::string::npos;
  return isWeak ? low : high;
}

bool UT_PerformanceSettings::_matchGPU(std::string_view kDevice, std::string_view kTypeString) {
  for (const std::string_view word : engine::Split(kTypeString, ' '))
    if (kDevice.find(word) == kDevice.npos) return false;
  GS_GameLog::Log(engine::Format("found match gpu {0} to {1}", kDevice, kTypeString));
  return true;
}

void UT_PerformanceSettings::ChangeQualitySetting(int iQuality) {
  m_nCurrentQuality = iQuality;
  engine::Screen::Current().SetQuality(iQuality == high ? 2 : iQuality == middle ? 1 : 0);
  engine::Shader::SetDetailLimit(iQuality == high || iQuality == middle ? iQuality : low);
  engine::Preferences::Shared().SetInt(LC_Helper::GAME_QUALITY_STEEING, iQuality);
  RecomputeQualityRunTimeConfig();

  // How replayed battles draw their units, and how many.
  if (iQuality == low)
    BattleController::SetIsUseHighQualtiy(false);
  else
    BattleController::SetQualityByOpenGLLevel();
  ECSBattleData::Instance()->InitMaxUnitNum(iQuality);

  if (iQuality != low) return;
  if (const auto game = GameMain::Instance()) game->SetBloomOptimizedInvisible();
}

void UT_PerformanceSettings::SetQualityConfig_MapLowQuality(bool bLow) {
  m_bMapLowQuality = bLow;
  RecomputeQualityRunTimeConfig();
}

void UT_PerformanceSettings::RecomputeQualityRunTimeConfig() {
  using enum QualityRunTimeType;
  // In the order of the configuration's fields.
  static constexpr struct {
    QualityRunTimeType type;
    QualityRunTimeConfig atHigh, atMiddle, atLow, onMap;
  } table[] = {
      {QRTT_OTHER,
       {1, 1, 0, 0, 0, 1000, 15},
       {1, 1, 0, 0, 0, 20, 10},
       {1, 1, 0, 0, 0, 10, 5},
       {1, 1, 0, 0, 0, 10, 5}},
      {QRTT_GAME_PLAYER,
       {1, 1, 0, 1, 0, 1000, 15},
       {1, 1, 0, 0.5f, 0, 20, 10},
       {1, 1, 0, 0, 0, 10, 5},
       {1, 1, 0, 0, 0, 10, 5}},
      {QRTT_GAME_WARRIOR,
       {1, 1, 0, 1, 0, 20, 10},
       {1, 1, 0, 0, 0.05f, 10, 5},
       {1, 0.4f, 0.1f, 0, 0.1f, 5, 3},
       {1, 0.4f, 0.1f, 0, 0.1f, 5, 3}},
      {QRTT_NET_PLAYER,
       {1, 1, 0, 1, 0, 20, 10},
       {1, 1, 0.05f, 0, 0.05f, 10, 5},
       {0.5f, 0, 0.1f, 0, 0.1f, 5, 3},
       {0.5f, 0, 0.1f, 0, 0.1f, 5, 3}},
      {QRTT_NET_WARRIOR,
       {1, 1, 0, 1, 0, 20, 10},
       {0.5f, 0, 0.05f, 0, 0.05f, 10, 5},
       {0.5f, 0, 0.1f, 0, 0.1f, 5, 3},
       {0, 0, 0.1f, 0, 0.1f, 5, 3}},
      {QRTT_MINI_NPC,
       {0.5f, 1, 0, 1, 0.05f, 10, 5},
       {0, 0, 0.1f, 0, 0.1f, 5, 3},
       {0, 0, 0.1f, 0, 0.1f, 5, 3},
       {0, 0, 0.1f, 0, 0.1f, 5, 3}},
      {QRTT_IMPORTANT_NPC,
       {1, 1, 0, 1, 0, 20, 10},
       {1, 1, 0.05f, 0, 0.05f, 10, 5},
       {1, 0, 0.1f, 0, 0.1f, 5, 3},
       {1, 0, 0.05f, 0, 0, 5, 3}},
  };
  m_kQualityRunTimeConfig = {};
  m_iTargetFPS = !m_bMapLowQuality && (m_nCurrentQuality == high || m_nCurrentQuality == middle) ? 26 : 24;
  for (const auto& row : table)
    m_kQualityRunTimeConfig.Set(row.type, m_bMapLowQuality              ? row.onMap
                                          : m_nCurrentQuality == high   ? row.atHigh
                                          : m_nCurrentQuality == middle ? row.atMiddle
                                          : m_nCurrentQuality == low    ? row.atLow
                                                                        : QualityRunTimeConfig());
}

bool UT_PerformanceSettings::IsLow() const {
  return m_nCurrentQuality == low || m_bMapLowQuality;
}

bool UT_PerformanceSettings::QualityConfig_EnableShadow() const {
  return !IsLow() && m_nCurrentQuality != middle;
}

bool UT_PerformanceSettings::QualityConfig_EnableUIAnimation() const {
  return !IsLow();
}

int UT_PerformanceSettings::QualityConfig_MaxFOVNetPlayerCount() const {
  const int count = m_nCurrentQuality == low ? 5 : m_nCurrentQuality == middle ? 10 : 20;
  return m_bMapLowQuality ? std::min(count, 15) : count;
}

float UT_PerformanceSettings::QualityConfig_BeAttackSoundPlayRate() const {
  return IsLow() ? 0.2f : m_nCurrentQuality == middle ? 0.6f : 1;
}

int UT_PerformanceSettings::QualityConfig_SkillEventCount() const {
  return IsLow() ? 10 : m_nCurrentQuality == middle ? 15 : 20;
}

int UT_PerformanceSettings::GetPhoneConfigInt(const CF_PhoneConfig::DataEntry* phoneCF) const {
  if (!phoneCF) return 0;
  return m_nCurrentQuality == high     ? phoneCF->High
         : m_nCurrentQuality == middle ? phoneCF->Middle
                                       : phoneCF->Low;
}

void UT_PerformanceSettings::_printDeviceInfo() {
  const engine::Device& device = engine::Device::Current();
  const engine::GraphicsDevice& graphics = device.graphics;
  const engine::Screen& screen = engine::Screen::Current();
  const engine::Vector2 size = screen.DisplaySize(), inches = size / screen.DotsPerInch();
  SystemMemory = device.memory > 0 ? device.memory : 2048 - device.memory;  // some tell it wrapped around
  HWInfo = engine::Concat(
      "HWInfo\n", "gpu ", graphics.vendor, "-", graphics.name, "\ncpu ", device.processor, "-",
      device.processorCount, " cores \ndevice id ", device.id, "\ndevice type ", device.type,
      "\ndevice model ", device.model, "\ndevice memory ", SystemMemory, "\ndevice graphics memory ",
      graphics.memory, "\ndevice os ", device.system,
      "\ndevice support ETC2_RGBA8 texture type:", engine::ToText(graphics.etc2),
      "\ndevice support ASTC_RGBA_8x8 texture type:", engine::ToText(graphics.astc), "\nquality level ",
      screen.Quality(),
      engine::Format("device resolution {0} x {1} , DPI {2} , Screen Size {3} x {4} Dim {5} \n", size.x,
                     size.y, screen.DotsPerInch(), inches.x, inches.y, inches.Length()));
  GS_GameLog::Log(HWInfo);
}

void Describe(engine::Class<UT_PerformanceSettings::QualityRunTimeConfig>& type) {
  using T = UT_PerformanceSettings::QualityRunTimeConfig;
  type.Scriptable()
      .Field<&T::m_fAnimGfxPlayRate>()
      .Field<&T::m_fAnimSoundPlayRate>()
      .Field<&T::m_fAnimPlayInterval>()
      .Field<&T::m_fBeAttackGfxPlayRate>()
      .Field<&T::m_fGfxPlayInterval>()
      .Field<&T::m_iGfxMaxParticleCount>()
      .Field<&T::m_iGfxMaxEmitter>()
      .Method<&T::ReUse>();
}

void Describe(engine::Class<UT_PerformanceSettings>& type) {
  using T = UT_PerformanceSettings;
  using enum T::QualityRunTimeType;
  type.Scriptable()
      .Enum<QRTT_OTHER, QRTT_GAME_PLAYER, QRTT_GAME_WARRIOR, QRTT_NET_PLAYER, QRTT_NET_WARRIOR, QRTT_MINI_NPC,
            QRTT_IMPORTANT_NPC>()
      .StaticProperty<&T::Instance>()
      .Method<&T::InitQualityConfig>()
      .Static<&T::GetQualityConfig>()
      .Method<&T::ChangeQualitySetting>()
      .Property<&T::CurrentQuality>()
      .Property<&T::QualityConfig_MapLowQuality, &T::SetQualityConfig_MapLowQuality>()
      .Method<&T::RecomputeQualityRunTimeConfig>()
      .Property<&T::QualityConfig_TargetFPS>()
      .Property<&T::QualityConfig_EnableShadow>()
      .Property<&T::QualityConfig_ShowGfxHightQuality>()
      .Property<&T::QualityConfig_EnableUIAnimation>()
      .Property<&T::QualityConfig_ShowSceneHighQuality>()
      .Property<&T::QualityConfig_ShowBuffUEEvent>()
      .Property<&T::QualityConfig_SkillEventUELevel>()
      .Property<&T::QualityConfig_MaxFOVNetPlayerCount>()
      .Property<&T::QualityConfig_BeAttackSoundPlayRate>()
      .Property<&T::QualityConfig_SkillEventCount>()
      .Method<&T::GetPhoneConfigInt>()
      .AllowNil()
      .Static<&T::_printDeviceInfo>()
      .Static<&T::_matchCPU_Android>()
      .Static<&T::_matchCPU_iOS>()
      .Static<&T::_matchGPU>()
      .Static<&T::HWInfo>()
      .Static<&T::SystemMemory>()
      .Field<&T::m_kQualityRunTimeConfig>()
      .Field<&T::m_bGfxMonitorLowQuality>();
}
