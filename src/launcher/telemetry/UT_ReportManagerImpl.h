#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/scene/Scene.h"
#include "launcher/telemetry/FunnelDataType.h"

namespace engine {
class HttpForm;
}  // namespace engine

// Telemetry: sends signed events about the device, the player's way through the game, the frame rate and the
// servers' answers. Nothing in the game depends on whether they arrive. Sits on the object
// "UT_ReportManager".
class UT_ReportManagerImpl : public engine::Behaviour {
 public:
  using FunnelDataType = ::FunnelDataType;

  // How often the answers to one kind of request are reported.
  struct InterfaceConfEntry {
    // 0 for a text that isn't a number.
    float GetTimeSpan() const;     // seconds between two reports, at least
    int32_t GetCountSpan() const;  // and calls

    std::string timeSpan = "0";
    std::string countSpan = "0";
  };

  static engine::Ref<UT_ReportManagerImpl> Instance();

  // Once the facts of the device are known.
  void Init();

  void OnGameStart();
  void OnLoadAssets();
  void OnCGStart();
  void OnEnterMainCity();  // from now on the frame rate is recorded
  void ReportAverageFPS();
  void ReportPing() {}
  // An event without a tag or with an empty text is dropped.
  void ReportCommonData(FunnelDataType type, const std::string& tag, float lastTime,
                        const std::string& other_1, const std::string& other_2);
  void ReportCommonDataLua(int32_t funnelType, const std::string& tag, float lastTime,
                           const std::string& other_1, const std::string& other_2);
  // Who plays on which device. Tried five times at most.
  void PostClientIP(const std::string& other_1);

  // ---- The client's log, for those who look into a player's trouble (UT_ReportManagerImpl_LogUpload.cpp)
  void UpLoadClientLog();
  void UploadClientLogCallback(bool bState, std::string fileName);

  // ---- How fast the game server answers (UT_ReportManagerImpl_Latency.cpp)
  void UpdateInterfaceLatency();
  // The times are in milliseconds.
  void ReportInterfaceLatency(const std::string& interfaceUrl, const std::vector<int32_t>& latency,
                              int32_t callCount);
  // Whether a report is due.
  bool CheckInterfaceConfig(const std::string& interfaceName, double curTime, int32_t curCallCount) const;
  void RefreshLastInterfaceData(const std::string& interfaceUrl, double curTime, int32_t curCount);
  std::string GetInterfaceUrl(const std::string& interfaceName) const;
  void SetInterfaceEnable(bool enable) { m_bEnableAutoReportInterfaceLatency = enable; }
  engine::Task DownloadJsonConfigFromCDN(double fStartTime);
  void ReportDownloadTime();
  std::string pro_ReportConfigPath() const;

  // Set by the scene: where reports go, and what signs them. Without an address nothing is sent there.
  std::string m_kDataPostUrl;
  std::string m_kClientIPUrl;
  std::string m_kappid = "1006";
  std::string m_kappkey;
  float m_fRecordFPSWaitTime = 3;  // seconds between two samples of the frame rate, at least

  std::string m_kDeviceID = "0";
  std::string m_kChannelID = "0";
  std::string m_kDeviceIDFA, m_kDeviceType, m_kdeviceType, m_kOSName, m_kClientVersion;
  int32_t m_kMobilePhoneSignal = 0;  // the platform
  int32_t m_kuid = 0;                // of the player, its low 32 bits
  bool m_bRecordLogger = false;
  std::vector<float> m_kAllFPS;
  double m_fLastFPSRecordTime = 0;
  float m_fFPS = 0;
  bool m_bInitialized = false;
  bool m_bEnableReport = true;

 private:
  friend void Describe(engine::Class<UT_ReportManagerImpl>& type);

  struct LastReport {
    double time;
    int32_t callCount;
  };

  void OnCreated() override;
  void OnStarted() override { m_fLeftTime = updateInterval; }
  void OnStep() override;
  void StepFrameRate();
  std::string Signature(std::string text) const;
  engine::Task Post(std::shared_ptr<const engine::HttpForm> form, std::string tag);
  engine::Task _postClientIP();
  engine::Task LoadInterfaceConfig();  // of the package
  void ReadInterfaceConfig(std::string_view text);

  static constexpr float updateInterval = 0.5f;  // of measuring, in seconds
  static constexpr size_t m_fMaxFPSCount = 30;
  float m_fLeftTime = 0;
  float m_fAllRates = 0;
  int32_t m_iFrames = 0;
  double m_fLastReportTime = 0;  // of the current frame rate; 0 before the first

  bool m_bIsPostingClientIP = false;
  bool m_bRetryPostClientIPEnable = false;
  int32_t m_nTryPostClientIPCount = 0;

  bool m_bEnableAutoReportInterfaceLatency = true;
  bool m_bInterfaceConfigInited = false;
  engine::OrderedMap<std::string, InterfaceConfEntry> m_kInterfaceConfigMap;  // by the names of requests
  std::map<std::string, LastReport, std::less<>> m_kLastInterfaceReports;     // by their addresses
  double m_fLastLatencyRecordTime = 0;
  double m_fStartTime = 0;
};
