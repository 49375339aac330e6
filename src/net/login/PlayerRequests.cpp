#include "net/login/PlayerRequests.h"

#include "app/device/UT_SystemInformation.h"
#include "app/time/UT_TimeManager.h"

NW_Params PlayerDataFields(NW_Param::Field user, uint32_t language) {
  const auto size = [](const char* key, int32_t value) {
    return NW_Param::ULong(key, static_cast<uint64_t>(int64_t{value}));
  };
  const UT_SystemInformation& device = *UT_SystemInformation::Instance();
  return {
      std::move(user),
      NW_Param::UInt("language", language),
      NW_Param::UInt("platform", device.pro_Platform()),
      NW_Param::String("device_idfa", device.pro_DeviceIDFA()),
      NW_Param::String("device_idfv", device.pro_DeviceIDFV()),
      NW_Param::String("country_code", device.pro_CountryCode()),
      NW_Param::String("mac", device.m_kMacAddress),
      NW_Param::String("device_id", device.pro_DeviceID()),
      NW_Param::String("device_mode", device.pro_DeviceMode()),
      NW_Param::String("device_name", device.pro_DeviceName()),
      NW_Param::String("device_type", device.pro_DeviceType()),
      NW_Param::String("device_version", device.pro_DeviceVersion()),
      NW_Param::String("system_version", device.pro_OSVersion()),
      NW_Param::String("system_name", device.pro_OSName()),
      NW_Param::String("client_version", device.m_kClientVersion),
      size("ns_file_system_size", device.pro_FileSystemSize()),
      size("ns_file_system_free_size", device.pro_FreeFileSystemSize()),
      NW_Param::UInt("jail_broken", 0),
      NW_Param::String("channel", device.pro_Channel()),
      NW_Param::String("network", UT_SystemInformation::GetNetworkState()),
      NW_Param::String("resolution", UT_SystemInformation::GetScreenResolution()),
      NW_Param::String("time_region", UT_TimeManager::GetLocalGMTOffset()),
      NW_Param::String("local_time", std::to_string(UT_TimeManager::GetLocalTotalSeconds())),
  };
}
