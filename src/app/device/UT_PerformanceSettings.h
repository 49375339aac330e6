#pragma once

#include <string>
#include <string_view>

#include "config/Tables.h"
#include "engine/core/OrderedMap.h"
#include "engine/core/Singletons.h"
#include "util/UT_Helper.h"

// How much the device is asked to draw: one of the tiers of UT_Helper, and the limits that follow from it.
class UT_PerformanceSettings {
 public:
  // Whom an effect belongs to.
  enum class QualityRunTimeType {
    QRTT_OTHER = 0,
    QRTT_GAME_PLAYER = 1,
    QRTT_GAME_WARRIOR = 2,
    QRTT_NET_PLAYER = 3,
    QRTT_NET_WARRIOR = 4,
    QRTT_MINI_NPC = 5,
    QRTT_IMPORTANT_NPC = 6
  };
  // Rates are the fraction of effects that are played; intervals are in seconds.
  struct QualityRunTimeConfig {
    float m_fAnimGfxPlayRate = 1;
    float m_fAnimSoundPlayRate = 1;
    float m_fAnimPlayInterval = 0;
    float m_fBeAttackGfxPlayRate = 0;
    float m_fGfxPlayInterval = 0;
    int m_iGfxMaxParticleCount = 10;
    int m_iGfxMaxEmitter = 5;

    void ReUse() {}
    bool operator==(const QualityRunTimeConfig&) const = default;
  };

  static UT_PerformanceSettings* Instance() { return engine::PerApp<UT_PerformanceSettings>(); }

  void InitQualityConfig();
  // The player's choice, or what suits the device.
  static int GetQualityConfig();
  // Applies a tier and remembers it for the next start.
  void ChangeQualitySetting(int iQuality);
  int CurrentQuality() const { return m_nCurrentQuality; }

  // The lowest limits, whatever the tier.
  bool QualityConfig_MapLowQuality() const { return m_bMapLowQuality; }
  void SetQualityConfig_MapLowQuality(bool bLow);
  void RecomputeQualityRunTimeConfig();

  int QualityConfig_TargetFPS() const { return m_iTargetFPS; }
  bool QualityConfig_EnableShadow() const;
  bool QualityConfig_ShowGfxHightQuality() const { return QualityConfig_EnableShadow(); }
  bool QualityConfig_EnableUIAnimation() const;
  bool QualityConfig_ShowSceneHighQuality() const { return QualityConfig_EnableUIAnimation(); }
  bool QualityConfig_ShowBuffUEEvent() const { return QualityConfig_EnableUIAnimation(); }
  int QualityConfig_SkillEventUELevel() const { return QualityConfig_EnableUIAnimation() ? 1 : 0; }
  int QualityConfig_MaxFOVNetPlayerCount() const;
  float QualityConfig_BeAttackSoundPlayRate() const;
  int QualityConfig_SkillEventCount() const;

  // The column of the current tier; 0 without a row.
  int GetPhoneConfigInt(const CF_PhoneConfig::DataEntry* phoneCF) const;

  static void _printDeviceInfo();
  static int _matchCPU_Android();
  static int _matchCPU_iOS() { return -1; }
  // Whether the device's name has all words of the type.
  static bool _matchGPU(std::string_view kDevice, std::string_view kTypeString);

  static inline std::string HWInfo;
  static inline int SystemMemory = 0;  // MB
  engine::OrderedMap<QualityRunTimeType, QualityRunTimeConfig> m_kQualityRunTimeConfig;
  bool m_bGfxMonitorLowQuality = false;  // for scripts

 private:
  bool IsLow() const;  // the lowest tier or the lowest limits

  int m_nCurrentQuality = UT_Helper::HIGH_QUALITY;
  bool m_bMapLowQuality = false;
  int m_iTargetFPS = 24;
};
void Describe(engine::Class<UT_PerformanceSettings::QualityRunTimeConfig>& type);
void Describe(engine::Class<UT_PerformanceSettings>& type);
