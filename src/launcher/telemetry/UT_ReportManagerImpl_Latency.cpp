// How fast the game server answers: what the network layer measured is reported, for each kind of request as
// often as the file "InterfaceReportConfig.json" says.
#include <algorithm>
#include <numeric>

#include "app/log/GS_GameLog.h"
#include "engine/codecs/Json.h"
#include "engine/core/Clock.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Folders.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "launcher/telemetry/UT_ReportManagerImpl.h"
#include "net/NW_NetworkManager.h"
#include "util/UT_Math.h"

using engine::Concat;
using engine::HttpRequest;

namespace {

// The file has the same name in the package and on the CDN.
constexpr const char* m_kFileName = "InterfaceReportConfig.json";
// The least time between two passes over the measured requests. The spans in the file are checked
// within a pass, so a shorter one has no effect.
constexpr float passInterval = 30;  // seconds

}  // namespace

// The file gives its numbers as text. CheckInterfaceConfig takes anything below 1 as no reports
// for this kind, so an unreadable text turns them off.
float UT_ReportManagerImpl::InterfaceConfEntry::GetTimeSpan() const {
  return UT_Math::ParseFloat(timeSpan);
}

int32_t UT_ReportManagerImpl::InterfaceConfEntry::GetCountSpan() const {
  return UT_Math::ParseInt(countSpan);
}

// ---------------------------------------------------------------- the settings

std::string UT_ReportManagerImpl::pro_ReportConfigPath() const {
  return engine::Folders::Current().PackageAddress(m_kFileName);
}

engine::Task UT_ReportManagerImpl::LoadInterfaceConfig() {
  // Emptied before the wait, so until the file is there no named request is due. After a failed
  // load the map stays empty.
  m_kInterfaceConfigMap.Clear();
  const std::shared_ptr<HttpRequest> request = engine::StartWebRequest(pro_ReportConfigPath());
  co_await request;
  if (request->Succeeded()) ReadInterfaceConfig(request->Response()->body);
}

engine::Task UT_ReportManagerImpl::DownloadJsonConfigFromCDN(double fStartTime) {
  // Kept for ReportDownloadTime, which subtracts it from Clock::Real, so it has to be a time of
  // that clock.
  m_fStartTime = fStartTime;
  const std::string address = Concat(GS_ClientConfigManager::Instance()->por_CDN_URL(), "/", m_kFileName);
  const std::shared_ptr<HttpRequest> request = engine::StartWebRequest(address);
  co_await request;
  const std::string text = request->Succeeded() ? request->Response()->body : "";
  // The package's file serves only when the download failed or came back empty.
  if (!text.empty()) {
    ReadInterfaceConfig(text);
    co_return;
  }
  // Only an empty answer is logged here; after a failed request the package's file is read without
  // a message.
  if (request->Succeeded())
    GS_GameLog::LogError(
        "[UT_ReportManagerImpl.DownloadJsonConfigFromCDN]::The 'InterfaceReportConfig.json' download failure "
        "because content is null or empty.");
  engine::Task load = LoadInterfaceConfig();
  co_await load;
}

// What was read before a fault stays.
void UT_ReportManagerImpl::ReadInterfaceConfig(std::string_view text) {
  m_kInterfaceConfigMap.Clear();
  try {
    const engine::Json file = engine::ReadJson(text);
    for (const engine::Json& item : file.at("config")) {
      InterfaceConfEntry entry;
      // Each setting overwrites the one before, so the last in the list counts. With an empty list
      // both spans stay "0" and the kind isn't reported.
      for (const engine::Json& setting : item.at("reportSetting")) {
        entry.timeSpan = setting.at("timeSpan").get<std::string>();
        entry.countSpan = setting.at("countSpan").get<std::string>();
      }
      m_kInterfaceConfigMap.Add(item.at("interfaceName").get<std::string>(), std::move(entry));
    }
    // Reached only when the whole text could be read. Until the first such time OnStep leaves the
    // latencies alone.
    m_bInterfaceConfigInited = true;
  } catch (const std::exception& error) {
    GS_GameLog::Log(error.what());
  }
}

void UT_ReportManagerImpl::ReportDownloadTime() {
  // A start at 12.0 and a call at 12.5 give 0.5 seconds; a start later than now gives 0.
  ReportCommonData(FunnelDataType::FDT_DOWNLOAD_REPORT_CONFIG_USE_TIME, "DownloadReportJosnUseTime",
                   static_cast<float>(std::max(0.0, engine::Clock::Real() - m_fStartTime)), "0", "0");
}

// ---------------------------------------------------------------- the reports

std::string UT_ReportManagerImpl::GetInterfaceUrl(const std::string& interfaceName) const {
  if (interfaceName.empty()) return "";
  // CheckInterfaceConfig looks up the last report by this text, so it has to equal the address
  // under which the network layer counts the calls.
  return Concat(GS_ClientConfigManager::Instance()->pro_GameServerURL(), "/", interfaceName);
}

void UT_ReportManagerImpl::UpdateInterfaceLatency() {
  const double now = engine::Clock::Real();
  const engine::Ref<NW_NetworkManager> network = NW_NetworkManager::Instance();
  if (now <= m_fLastLatencyRecordTime + passInterval || !network) return;
  const auto calls = network->m_kInterfaceCallCount;  // copies: a report empties the lists
  const auto latencies = network->m_kInterfaceLatency;
  // Returns without setting m_fLastLatencyRecordTime, so as long as nothing is measured the lists
  // are looked at again on each step.
  if (calls.Empty() || latencies.Empty()) return;
  for (const auto& [address, count] : calls) {
    const auto last = m_kLastInterfaceReports.find(address);
    // The same count as at the last report means there was no new call to tell of.
    if (last != m_kLastInterfaceReports.end() && last->second.callCount == count) continue;
    if (const std::vector<int32_t>* latency = latencies.Find(address))
      ReportInterfaceLatency(address, *latency, count);
  }
  m_fLastLatencyRecordTime = now;
}

void UT_ReportManagerImpl::ReportInterfaceLatency(const std::string& interfaceUrl,
                                                  const std::vector<int32_t>& latency, int32_t callCount) {
  if (interfaceUrl.empty() || latency.empty()) return;
  const double now = engine::Clock::Real();
  const size_t slash = interfaceUrl.rfind('/');
  // "server/login" gives "login". An address without a name skips the check of the settings and is
  // reported whenever it has samples.
  const std::string name = slash == std::string::npos ? "" : interfaceUrl.substr(slash + 1);
  if (!name.empty() && !CheckInterfaceConfig(name, now, callCount)) return;

  const std::vector<float> samples(latency.begin(), latency.end());
  const auto count = static_cast<float>(samples.size());
  const auto [least, most] = std::ranges::minmax(samples);
  const float mean = std::accumulate(samples.begin(), samples.end(), 0.0f) / count;
  float squares = 0;
  // The variance is taken over the full count: 100 and 200 have a mean of 150, the squares add up
  // to 5000, and 5000 / 2 gives 2500.
  for (const float sample : samples) squares += (sample - mean) * (sample - mean);
  ReportCommonData(
      FunnelDataType::FDT_INTERFACE_LATENCY, interfaceUrl, mean, engine::ToText(samples.size()),
      Concat("min:", engine::FixedText(least, 1), "--max:", engine::FixedText(most, 1),
             "--mean:", engine::FixedText(mean, 2), "--variance:", engine::FixedText(squares / count, 3)));
  // Emptied so that the next report holds only newer samples. The time and count stored after it
  // are where the next spans begin.
  if (const auto network = NW_NetworkManager::Instance()) network->ClearInterfaceLatency(interfaceUrl);
  RefreshLastInterfaceData(interfaceUrl, now, callCount);
}

bool UT_ReportManagerImpl::CheckInterfaceConfig(const std::string& interfaceName, double curTime,
                                                int32_t curCallCount) const {
  const InterfaceConfEntry* entry = m_kInterfaceConfigMap.Find(interfaceName);
  if (!entry) return false;
  const float timeSpan = entry->GetTimeSpan();
  const int32_t countSpan = entry->GetCountSpan();
  // Written as a negation so that a NaN is turned down too.
  if (!(timeSpan >= 1) || countSpan < 1) return false;
  const auto last = m_kLastInterfaceReports.find(GetInterfaceUrl(interfaceName));
  // A kind that was never reported is due at once, whatever its count.
  if (last == m_kLastInterfaceReports.end()) return true;
  // Both spans must be over: with 60 seconds and 10 calls, a report at 100 s and 25 calls makes
  // the next one due from 160 s and 35 calls. The sum is made in 64 bits so that a large count
  // can't overflow.
  return curTime >= last->second.time + timeSpan &&
         int64_t{last->second.callCount} + countSpan <= curCallCount;
}

void UT_ReportManagerImpl::RefreshLastInterfaceData(const std::string& interfaceUrl, double curTime,
                                                    int32_t curCount) {
  m_kLastInterfaceReports.insert_or_assign(interfaceUrl, LastReport{curTime, curCount});
}
