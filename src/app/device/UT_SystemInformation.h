#pragma once

#include <string>

#include "engine/core/ClassFwd.h"
#include "engine/core/Singletons.h"

// What servers and telemetry want to know about the device and the client.
class UT_SystemInformation {
 public:
  static UT_SystemInformation* Instance() { return engine::PerApp<UT_SystemInformation>(); }

  // Looks at the device; called before anything reports.
  void PreInit();
  // Once the build configuration has been read.
  void Init();

  static std::string GetCountryCode();  // by the system's language
  static std::string GetNetworkState();
  static std::string GetScreenResolution();
  std::string GetPlatform() const;
  void ShowSystemInfoLog() const;
  // Whether the screen has a notch: never here.
  static bool IsBangScreen(double& heightPercent, double& borderSizeY);

  const std::string& pro_DeviceID() const { return m_kDeviceID; }
  const std::string& pro_DeviceIDFV() const { return m_kDeviceIDFV; }
  const std::string& pro_DeviceIDFA() const { return m_kDeviceIDFA; }
  const std::string& pro_DeviceMode() const { return m_kDeviceMode; }
  const std::string& pro_DeviceType() const { return m_kDeviceType; }
  const std::string& pro_DeviceVersion() const { return m_kDeviceVersion; }
  const std::string& pro_ProcessorType() const { return m_kProcessorType; }
  const std::string& pro_OSName() const { return m_kOSName; }
  const std::string& pro_OSVersion() const { return m_kOSVersion; }
  const std::string& pro_CountryCode() const { return m_kCountryCode; }
  const std::string& pro_DeviceName() const { return m_kDeviceName; }
  int pro_SystemMemorySize() const { return m_iSystemMemorySize; }
  int pro_FileSystemSize() const { return m_iFileSystemSize; }
  int pro_FreeFileSystemSize() const { return m_iFreeFileSystemSize; }
  const std::string& pro_Channel() const { return m_kChannel; }
  const std::string& pro_Region() const { return m_kRegion; }
  int pro_Platform() const { return m_iPlatform; }

  // These may also be filled by scripts.
  std::string m_kProcessorCount;
  std::string m_kGraphicsDeviceName, m_kGraphicsDeviceID, m_kGraphicsDeviceVendor, m_kGraphicsDeviceVendorID;
  std::string m_kGraphicsDeviceSize;
  float m_kDownloadTotalSize = 0;
  float m_DownloadTotalTime = 0;
  std::string m_kIMEI, m_kMacAddress, m_kCPUSerial, m_kNetworkType;
  std::string m_kClientVersion;

 private:
  friend void Describe(engine::Class<UT_SystemInformation>& type);

  static std::string _getGoogleAdsId();

  std::string m_kDeviceID, m_kDeviceIDFV, m_kDeviceIDFA, m_kDeviceMode, m_kDeviceType, m_kDeviceVersion;
  std::string m_kProcessorType, m_kOSName, m_kOSVersion, m_kCountryCode, m_kDeviceName;
  int m_iSystemMemorySize = 0;  // MB
  int m_iFileSystemSize = 0, m_iFreeFileSystemSize = 0;
  std::string m_kChannel, m_kRegion;
  int m_iPlatform = -1;
};
