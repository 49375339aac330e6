#include "app/device/Classes.h"

#include "app/device/UT_PerformanceSettings.h"
#include "app/device/UT_SystemInformation.h"

void Describe(engine::Class<UT_SystemInformation>& type) {
  using T = UT_SystemInformation;
  type.StaticProperty<&T::Instance>("Instance")
      .Method<&T::PreInit>("PreInit")
      .Method<&T::Init>("Init")
      .Static<&T::GetCountryCode>("GetCountryCode")
      .Static<&T::GetNetworkState>("GetNetworkState")
      .Static<&T::GetScreenResolution>("GetScreenResolution")
      .Method<&T::GetPlatform>("GetPlatform")
      .Method<&T::ShowSystemInfoLog>("ShowSystemInfoLog")
      .Static<&T::IsBangScreen>("IsBangScreen")
      .Property<&T::pro_DeviceID>("pro_DeviceID")
      .Property<&T::pro_DeviceIDFV>("pro_DeviceIDFV")
      .Property<&T::pro_DeviceIDFA>("pro_DeviceIDFA")
      .Property<&T::pro_DeviceMode>("pro_DeviceMode")
      .Property<&T::pro_DeviceType>("pro_DeviceType")
      .Property<&T::pro_DeviceVersion>("pro_DeviceVersion")
      .Property<&T::pro_ProcessorType>("pro_ProcessorType")
      .Property<&T::pro_OSName>("pro_OSName")
      .Property<&T::pro_OSVersion>("pro_OSVersion")
      .Property<&T::pro_CountryCode>("pro_CountryCode")
      .Property<&T::pro_DeviceName>("pro_DeviceName")
      .Property<&T::pro_SystemMemorySize>("pro_SystemMemorySize")
      .Property<&T::pro_FileSystemSize>("pro_FileSystemSize")
      .Property<&T::pro_FreeFileSystemSize>("pro_FreeFileSystemSize")
      .Property<&T::pro_Channel>("pro_Channel")
      .Property<&T::pro_Region>("pro_Region")
      .Property<&T::pro_Platform>("pro_Platform")
      .Field<&T::m_kProcessorCount>("pro_ProcessorCount")
      .Field<&T::m_kGraphicsDeviceName>("pro_GraphicsDeviceName")
      .Field<&T::m_kGraphicsDeviceID>("pro_GraphicsDeviceID")
      .Field<&T::m_kGraphicsDeviceVendor>("pro_GraphicsDeviceVendor")
      .Field<&T::m_kGraphicsDeviceVendorID>("pro_GraphicsDeviceVendorID")
      .Field<&T::m_kGraphicsDeviceSize>("pro_GraphicsDeviceSize")
      .Field<&T::m_kDownloadTotalSize>("pro_DownloadTotalSize")
      .Field<&T::m_DownloadTotalTime>("pro_DownloadTotalTime")
      .Field<&T::m_kIMEI>("pro_IMEI")
      .Field<&T::m_kMacAddress>("pro_MacAddress")
      .Field<&T::m_kCPUSerial>("pro_CPUSerial")
      .Field<&T::m_kNetworkType>("pro_NetworkType")
      .Field<&T::m_kClientVersion>("pro_ClientVersion");
}

void Describe(engine::Class<UT_PerformanceSettings::QualityRunTimeConfig>& type) {
  using T = UT_PerformanceSettings::QualityRunTimeConfig;
  type.Field<&T::m_fAnimGfxPlayRate>("m_fAnimGfxPlayRate")
      .Field<&T::m_fAnimSoundPlayRate>("m_fAnimSoundPlayRate")
      .Field<&T::m_fAnimPlayInterval>("m_fAnimPlayInterval")
      .Field<&T::m_fBeAttackGfxPlayRate>("m_fBeAttackGfxPlayRate")
      .Field<&T::m_fGfxPlayInterval>("m_fGfxPlayInterval")
      .Field<&T::m_iGfxMaxParticleCount>("m_iGfxMaxParticleCount")
      .Field<&T::m_iGfxMaxEmitter>("m_iGfxMaxEmitter")
      .Method<&T::ReUse>("ReUse");
}

void Describe(engine::Class<UT_PerformanceSettings>& type) {
  using T = UT_PerformanceSettings;
  type.StaticProperty<&T::Instance>("Instance")
      .Method<&T::InitQualityConfig>("InitQualityConfig")
      .Static<&T::GetQualityConfig>("GetQualityConfig")
      .Method<&T::ChangeQualitySetting>("ChangeQualitySetting")
      .Property<&T::CurrentQuality>("CurrentQuality")
      .Property<&T::QualityConfig_MapLowQuality, &T::SetQualityConfig_MapLowQuality>(
          "QualityConfig_MapLowQuality")
      .Method<&T::RecomputeQualityRunTimeConfig>("RecomputeQualityRunTimeConfig")
      .Property<&T::QualityConfig_TargetFPS>("QualityConfig_TargetFPS")
      .Property<&T::QualityConfig_EnableShadow>("QualityConfig_EnableShadow")
      .Property<&T::QualityConfig_ShowGfxHightQuality>("QualityConfig_ShowGfxHightQuality")
      .Property<&T::QualityConfig_EnableUIAnimation>("QualityConfig_EnableUIAnimation")
      .Property<&T::QualityConfig_ShowSceneHighQuality>("QualityConfig_ShowSceneHighQuality")
      .Property<&T::QualityConfig_ShowBuffUEEvent>("QualityConfig_ShowBuffUEEvent")
      .Property<&T::QualityConfig_SkillEventUELevel>("QualityConfig_SkillEventUELevel")
      .Property<&T::QualityConfig_MaxFOVNetPlayerCount>("QualityConfig_MaxFOVNetPlayerCount")
      .Property<&T::QualityConfig_BeAttackSoundPlayRate>("QualityConfig_BeAttackSoundPlayRate")
      .Property<&T::QualityConfig_SkillEventCount>("QualityConfig_SkillEventCount")
      .Method<&T::GetPhoneConfigInt>("GetPhoneConfigInt")
      .Static<&T::_printDeviceInfo>("_printDeviceInfo")
      .Static<&T::_matchCPU_Android>("_matchCPU_Android")
      .Static<&T::_matchCPU_iOS>("_matchCPU_iOS")
      .Static<&T::_matchGPU>("_matchGPU")
      .Static<&T::HWInfo>("HWInfo")
      .Static<&T::SystemMemory>("SystemMemory")
      .Field<&T::m_kQualityRunTimeConfig>("m_kQualityRunTimeConfig")
      .Field<&T::m_bGfxMonitorLowQuality>("m_bGfxMonitorLowQuality");
}

void RegisterDeviceClasses() {
  engine::Register<UT_SystemInformation>("UT_SystemInformation");
  engine::RegisterEnum<UT_PerformanceSettings::QualityRunTimeType>(
      "UT_PerformanceSettings.QualityRunTimeType", {{"QRTT_OTHER", 0},
                                                    {"QRTT_GAME_PLAYER", 1},
                                                    {"QRTT_GAME_WARRIOR", 2},
                                                    {"QRTT_NET_PLAYER", 3},
                                                    {"QRTT_NET_WARRIOR", 4},
                                                    {"QRTT_MINI_NPC", 5},
                                                    {"QRTT_IMPORTANT_NPC", 6}});
  engine::Register<UT_PerformanceSettings::QualityRunTimeConfig>(
      "UT_PerformanceSettings.QualityRunTimeConfig");
  engine::Register<UT_PerformanceSettings>("UT_PerformanceSettings");
}
