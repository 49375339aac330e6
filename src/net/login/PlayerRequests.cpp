#include "net/login/PlayerRequests.h"

#include "app/device/UT_SystemInformation.h"
#include "app/time/UT_TimeManager.h"

NW_Params PlayerDataFields(std::shared_ptr<NW_Param_Base> user, uint32_t language) {
  const auto text = [](const char* key, std::string value) {
    return std::make_shared<NW_Param_String>(key, std::move(value));
  };
  const auto number = [](const char* key, uint32_t value) {
    return std::make_shared<NW_Param_UInt>(key, value);
  };
  const auto size = [](const char* key, int32_t value) {
    return std::make_shared<NW_Param_ULong>(key, static_cast<uint64_t>(int64_t{value}));
  };
  const UT_SystemInformation& device = *UT_SystemInformation::Instance();
  return {
      std::move(user),
      number("language", language),
      number("platform", static_cast<uint32_t>(device.pro_Platform())),
      text("device_idfa", device.pro_DeviceIDFA()),
      text("device_idfv", device.pro_DeviceIDFV()),
      text("country_code", device.pro_CountryCode()),
      text("mac", device.m_kMacAddress),
      text("device_id", device.pro_DeviceID()),
      text("device_mode", device.pro_DeviceMode()),
      text("device_name", device.pro_DeviceName()),
      text("device_type", device.pro_DeviceType()),
      text("device_version", device.pro_DeviceVersion()),
      text("system_version", device.pro_OSVersion()),
      text("system_name", device.pro_OSName()),
      text("client_version", device.m_kClientVersion),
      size("ns_file_system_size", device.pro_FileSystemSize()),
      size("ns_file_system_free_size", device.pro_FreeFileSystemSize()),
      number("jail_broken", 0),
      text("channel", device.pro_Channel()),
      text("network", UT_SystemInformation::GetNetworkState()),
      text("resolution", UT_SystemInformation::GetScreenResolution()),
      text("time_region", UT_TimeManager::GetLocalGMTOffset()),
      text("local_time", std::to_string(UT_TimeManager::GetLocalTotalSeconds())),
  };
}
