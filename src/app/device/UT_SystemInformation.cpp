#include "app/device/UT_SystemInformation.h"

#include "app/log/GS_GameLog.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/graphics/Screen.h"
#include "engine/platform/Device.h"
#include "engine/platform/services/MobileServices.h"
#include "launcher/config/GS_BuildConfigManager.h"

using engine::Concat;
using engine::Device;

void UT_SystemInformation::PreInit() {
  const Device& device = Device::Current();
  const engine::GraphicsDevice& graphics = device.graphics;
  m_kCountryCode = GetCountryCode();
  m_kDeviceID = device.id;
  m_kDeviceName = device.name;
  m_kDeviceType = device.type;
  m_kProcessorType = device.processor;
  m_kGraphicsDeviceName = graphics.name;
  m_kGraphicsDeviceID = engine::ToText(graphics.id);
  m_kGraphicsDeviceVendor = graphics.vendor;
  m_kGraphicsDeviceVendorID = engine::ToText(graphics.vendorId);
  m_kGraphicsDeviceSize = engine::ToText(graphics.memory);
  m_kProcessorCount = engine::ToText(device.processorCount);
  m_kDeviceIDFA = _getGoogleAdsId();
  m_kDeviceMode = device.model;
  m_kOSName = m_kOSVersion = device.system;
  m_kChannel = "10001";
  m_kRegion = m_kCountryCode;
  m_iPlatform = 2;  // what the servers call this kind of client
  m_iSystemMemorySize = device.memory;
}

void UT_SystemInformation::Init() {
  m_kClientVersion = GS_BuildConfigManager::Instance()->pro_LocalVersion();
}

std::string UT_SystemInformation::_getGoogleAdsId() {
  const std::optional<std::string> id = engine::MobileServices::Instance().ids.AdvertisingId();
  if (!id) return "unknow";
  GS_GameLog::Log("get Google Ads ID: " + *id);
  return *id;
}

std::string UT_SystemInformation::GetCountryCode() {
  static constexpr std::pair<std::string_view, const char*> codes[] = {
      {"af", "AF"}, {"ar", "ara"}, {"eu", "EU"}, {"be", "BY"},  {"bg", "BG"}, {"ca", "CA"},  {"zh", "zh"},
      {"cs", "CS"}, {"da", "DA"},  {"nl", "NL"}, {"et", "ET"},  {"fo", "FO"}, {"fi", "FI"},  {"fr", "fra"},
      {"de", "de"}, {"el", "EL"},  {"he", "IW"}, {"hu", "HU"},  {"is", "IS"}, {"id", "ind"}, {"it", "IT"},
      {"ja", "jp"}, {"ko", "kor"}, {"lv", "LV"}, {"lt", "LT"},  {"no", "NO"}, {"nb", "NO"},  {"nn", "NO"},
      {"pl", "PL"}, {"pt", "pt"},  {"ro", "RO"}, {"ru", "ru"},  {"sh", "SH"}, {"sr", "SH"},  {"hr", "SH"},
      {"bs", "SH"}, {"sk", "SK"},  {"sl", "SL"}, {"es", "spa"}, {"sv", "SV"}, {"th", "th"},  {"tr", "TR"},
      {"uk", "UK"}, {"vi", "vie"}};
  const std::string& language = Device::Current().language;
  for (const char* traditional : {"zh-TW", "zh-HK", "zh-MO", "zh-Hant"})
    if (language.starts_with(traditional)) return "cht";
  const std::string_view primary = std::string_view(language).substr(0, language.find('-'));
  for (const auto& [name, code] : codes)
    if (name == primary) return code;
  return "en";
}

std::string UT_SystemInformation::GetNetworkState() {
  switch (engine::NetworkReachability()) {
    case engine::Reachability::None:
      return "Net_NotReachable";
    case engine::Reachability::Carrier:
      return "Net_3G/4G";
    case engine::Reachability::Local:
      return "Net_Wifi";
  }
  return "Net_Other";
}

std::string UT_SystemInformation::GetScreenResolution() {
  const engine::Vector2 size = engine::Screen::Current().DisplaySize();
  return Concat(size.x, " x ", size.y);
}

std::string UT_SystemInformation::GetPlatform() const {
  return engine::ToText(m_iPlatform);
}

void UT_SystemInformation::ShowSystemInfoLog() const {
  GS_GameLog::Log(
      Concat("  DeviceID    =  ", m_kDeviceID, "\n  DeviceIDFA  =  ", m_kDeviceIDFA,
             "\n  DeviceMode  =  ", m_kDeviceMode, "\n  kDeviceType =  ", m_kDeviceType,
             "\n  IMEI        =  ", m_kIMEI, "\n  MAC         =  ", m_kMacAddress,
             "\n  CPUSerial   = ", m_kCPUSerial, "\n  kOSName     =  ", m_kOSName,
             "\n  kOSVersion  =  ", m_kOSVersion, "\n  kDeviceIDFV =  ", m_kDeviceIDFV,
             "\n  kContryCode =  ", m_kCountryCode, "\n  kDeviceName =  ", m_kDeviceName,
             "\n  m_iPlatform =  ", m_iPlatform, "\n  m_kProcessorType  = ", m_kProcessorType,
             "\n  m_kClientVersion  = ", m_kClientVersion, "\n  iSystemMemorySize = ", m_iSystemMemorySize,
             "MB \n  m_kGraphicsDeviceName = ", m_kGraphicsDeviceName, " \n  m_kGraphicsDeviceID = ",
             m_kGraphicsDeviceID, " \n  m_kGraphicsDeviceVendor = ", m_kGraphicsDeviceVendor,
             " \n  m_kGraphicsDeviceVendorID = ", m_kGraphicsDeviceVendorID,
             " \n  m_kGraphicsDeviceSize = ", m_kGraphicsDeviceSize,
             " MB\n  m_kProcessorCount = ", m_kProcessorCount, " \n  Channel = ", m_kChannel, " \n"));
}

bool UT_SystemInformation::IsBangScreen(double& heightPercent, double& borderSizeY) {
  heightPercent = 1;
  borderSizeY = 0;
  GS_GameLog::Log(Concat("Screen Height:", engine::Screen::Current().Height()));
  GS_GameLog::Log(Device::Current().model);
  GS_GameLog::Log("HeightPercent:1");
  return false;
}

void Describe(engine::Class<UT_SystemInformation>& type) {
  using T = UT_SystemInformation;
  type.Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::PreInit>()
      .Method<&T::Init>()
      .Static<&T::GetCountryCode>()
      .Static<&T::GetNetworkState>()
      .Static<&T::GetScreenResolution>()
      .Method<&T::GetPlatform>()
      .Method<&T::ShowSystemInfoLog>()
      .Static<&T::IsBangScreen>()
      .Property<&T::pro_DeviceID>()
      .Property<&T::pro_DeviceIDFV>()
      .Property<&T::pro_DeviceIDFA>()
      .Property<&T::pro_DeviceMode>()
      .Property<&T::pro_DeviceType>()
      .Property<&T::pro_DeviceVersion>()
      .Property<&T::pro_ProcessorType>()
      .Property<&T::pro_OSName>()
      .Property<&T::pro_OSVersion>()
      .Property<&T::pro_CountryCode>()
      .Property<&T::pro_DeviceName>()
      .Property<&T::pro_SystemMemorySize>()
      .Property<&T::pro_FileSystemSize>()
      .Property<&T::pro_FreeFileSystemSize>()
      .Property<&T::pro_Channel>()
      .Property<&T::pro_Region>()
      .Property<&T::pro_Platform>()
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
