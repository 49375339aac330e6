/*
 * Gathers events, signs them and posts them as web forms. Init fills in the facts of the device
 * that the forms carry, so it has to run before the first event. The named events, the frame rate
 * and the entry for Lua all end in ReportCommonData, which builds the form and starts Post. OnStep
 * drives the rest: it repeats a failed post of the client's address, measures the frame rate and
 * lets the latency reports run. A failed event is logged and not sent again.
 */
#include "launcher/telemetry/UT_ReportManagerImpl.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "app/device/UT_SystemInformation.h"
#include "app/log/GS_GameLog.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/App.h"
#include "launcher/config/GS_BuildConfigManager.h"
#include "launcher/hotupdate/GS_CDNManager.h"
#include "stores/player/AS_UserInfo.h"

using engine::Concat;
using engine::HttpForm;
using engine::HttpRequest;
using engine::ToText;

namespace {

// Keeps an unknown fact of the device from going out as an empty field.
std::string OrZero(const std::string& text) {
  return text.empty() ? "0" : text;
}

// The body must be exactly "ok". The status isn't looked at, and a request without a response
// counts as refused.
bool IsAccepted(const HttpRequest& request) {
  const std::shared_ptr<const engine::HttpResponse> response = request.Response();
  return response && response->body == "ok";
}

double ProcessTime() {
  const engine::Ref<UT_TimeManager> time = UT_TimeManager::Instance();
  return time ? time->GetProcessTime() : 0;
}

const char* ShownScene() {
  using Type = SceneType;
  const engine::Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  // Without a scene manager the answer is "NONE", so the report on quitting doesn't depend on it.
  switch (scenes ? scenes->GetCurrentShowSceneType() : Type::ST_NONE) {
    case Type::ST_NONE:
      return "NONE";
    case Type::ST_GAME_START:
      return "START";
    case Type::ST_MAIN_CITY:
      return "MAIN_CITY";
    case Type::ST_WORLD:
      return "WORLD";
    default:
      return "OTHER";
  }
}

// "a=1&b=2", as it is signed: nothing is encoded.
std::string SignedText(const HttpForm& form) {
  std::string text;
  // Each field ends with "&", the last one too: two fields give "a=1&b=2&", and Signature puts the
  // key right behind that. The fields go in the form's own order, which makes that order part of
  // the signature.
  for (const HttpForm::Field& field : form.Fields()) text += Concat(field.name, "=", field.value, "&");
  return text;
}

}  // namespace

engine::Ref<UT_ReportManagerImpl> UT_ReportManagerImpl::Instance() {
  // Looked up by the object's name until it is found, then kept for later calls. Before the object
  // exists the result is empty.
  static engine::Ref<UT_ReportManagerImpl> instance;
  if (!instance)
    if (const auto object = engine::Scenes::FindObject("UT_ReportManager"))
      instance = object->Get<UT_ReportManagerImpl>();
  return instance;
}

// Samples gathered since the last average would be lost on quitting, so the average is reported
// then.
void UT_ReportManagerImpl::OnCreated() {
  engine::App::Current().Quitting.Add(engine::Bind<&UT_ReportManagerImpl::ReportAverageFPS>(this));
}

// The facts are filled in before PostClientIP, whose form takes the channel, the device and the
// platform from them. Calling Init again starts the count of tries anew.
void UT_ReportManagerImpl::Init() {
  const UT_SystemInformation& device = *UT_SystemInformation::Instance();
  m_kuid = 0;
  m_kClientVersion = OrZero(GS_BuildConfigManager::Instance()->pro_LocalVersion());
  m_kChannelID = OrZero(device.pro_Channel());
  m_kDeviceIDFA = OrZero(device.pro_DeviceIDFA());
  // Quotes are taken out before the check, so a text of nothing but quotes becomes "0" as well.
  m_kDeviceType = OrZero(engine::ReplaceAll(device.pro_DeviceType(), "\"", ""));
  m_kOSName = OrZero(device.pro_OSName());
  m_kMobilePhoneSignal = device.pro_Platform();
  m_kDeviceID = device.pro_DeviceID();
  m_bRetryPostClientIPEnable = false;
  m_nTryPostClientIPCount = 0;
  PostClientIP("");
  RunTask(LoadInterfaceConfig());
  m_bInitialized = true;
}

void UT_ReportManagerImpl::OnStep() {
  // Stands before the check of m_bEnableReport, so the address is retried even with reports off. A
  // retry starts on the next step after a failure, without a pause; m_bIsPostingClientIP keeps a
  // second one from starting meanwhile.
  if (m_bRetryPostClientIPEnable && !m_bIsPostingClientIP && m_nTryPostClientIPCount <= 4) PostClientIP("");
  if (!m_bEnableReport) return;
  StepFrameRate();
  // Waits until a configuration has been read to its end, since without one no named request is
  // due.
  if (m_bEnableAutoReportInterfaceLatency && m_bInterfaceConfigInited) UpdateInterfaceLatency();
}

// ---------------------------------------------------------------- events

void UT_ReportManagerImpl::ReportCommonData(FunnelDataType type, const std::string& tag, float lastTime,
                                            const std::string& other_1, const std::string& other_2) {
  // Events with nothing to add pass "0" for the texts, as an empty one would drop them here.
  if (!m_bEnableReport || tag.empty() || other_1.empty() || other_2.empty()) return;
  // Read anew for each event, because Init only sets 0. Without the store the last known id stays.
  if (Store<AS_UserInfo>()) m_kuid = static_cast<int32_t>(Store<AS_UserInfo>()->UserID());
  const auto form = std::make_shared<HttpForm>();
  form->Add("appid", m_kappid);
  form->Add("cid", m_kChannelID);
  form->Add("did", m_kDeviceID);
  form->Add("dtype", m_kDeviceType);
  form->Add("event", ToText(static_cast<int32_t>(type)));
  form->Add("idfa", m_kDeviceIDFA);
  form->Add("network", UT_SystemInformation::GetNetworkState());
  form->Add("os", m_kOSName);
  form->Add("other_1", other_1);
  form->Add("other_2", other_2);
  form->Add("plat", ToText(m_kMobilePhoneSignal));
  form->Add("tagname", tag);
  form->Add("time", ToText(lastTime));
  form->Add("uid", ToText(m_kuid));
  form->Add("version", GS_BuildConfigManager::Instance()->pro_LocalVersion());
  // Added last: the signature covers the fields above and can't cover itself. A field added after
  // this line would go out unsigned.
  form->Add("sign", Signature(SignedText(*form)));
  if (!m_kDataPostUrl.empty()) RunTask(Post(form, tag));
}

// Scripts pass the kind as a number. It is cast without a check, and the form carries the same
// number again.
void UT_ReportManagerImpl::ReportCommonDataLua(int32_t funnelType, const std::string& tag, float lastTime,
                                               const std::string& other_1, const std::string& other_2) {
  ReportCommonData(FunnelDataType{funnelType}, tag, lastTime, other_1, other_2);
}

// The MD5 sum of the text with m_kappkey directly behind it. The key goes into the sum only and
// isn't a field of the form.
std::string UT_ReportManagerImpl::Signature(std::string text) const {
  return GS_CDNManager::Md5Sum(text + m_kappkey);
}

// Takes its arguments by value, since it goes on after the caller has returned, when references
// could point to nothing.
engine::Task UT_ReportManagerImpl::Post(std::shared_ptr<const HttpForm> form, std::string tag) {
  co_await engine::NextFrame();
  const std::shared_ptr<HttpRequest> request = HttpRequest::Post(m_kDataPostUrl, form);
  request->Send();
  co_await request;
  GS_GameLog::Log((IsAccepted(*request) ? "report data success: " : "report data failed: ") + tag);
}

void UT_ReportManagerImpl::OnGameStart() {
  const UT_SystemInformation& device = *UT_SystemInformation::Instance();
  const engine::GraphicsDevice& graphics = engine::Device::Current().graphics;
  // What the preference asks for, told beside hdrTargets, which is what the device can do.
  const bool usesHdr = engine::Preferences::Shared().GetInt("Hdr") == 1;
  ReportCommonData(
      FunnelDataType::FDT_GAME_START, "Game-start", 0,
      Concat(" cupType-cupCount:", device.pro_ProcessorType(), "-", device.m_kProcessorCount,
             ";\n gpuVendor-gpuName", device.m_kGraphicsDeviceVendor, "-", device.m_kGraphicsDeviceName,
             "; \n deviceMemory-deviceGraphicsMemory:", device.pro_SystemMemorySize(), "-",
             device.m_kGraphicsDeviceSize, ";\n device-Support-ETC2_RGBA8-Texture-Type:", graphics.etc2,
             ";\n device-Support-ASTC_RGBA_8x8-Texture-Type:", graphics.astc,
             ";\n device-Support-DefaltHDR-RenderTexture-Type:", graphics.hdrTargets,
             ";\n device-Support-ReallyDefaltHDR-RenderTexture-Type:", usesHdr),
      "0");
}

void UT_ReportManagerImpl::OnLoadAssets() {
  ReportCommonData(FunnelDataType::FDT_LOAD_ASSETS, "Launcher-loading assets", 0, "0", "0");
}

void UT_ReportManagerImpl::OnCGStart() {
  ReportCommonData(FunnelDataType::FDT_PLAY_CG, "Play CG animation", 0, "0", "0");
}

void UT_ReportManagerImpl::OnEnterMainCity() {
  // Until this is set, StepFrameRate measures m_fFPS but neither reports nor samples it, which
  // leaves the time of loading out of the average.
  m_bRecordLogger = true;
  ReportCommonData(FunnelDataType::FDT_ENTER_MAIN_CITY, "Enter-main-city", 0,
                   Concat("Game launch process time:", static_cast<float>(engine::Clock::Real())), "0");
}

// ---------------------------------------------------------------- the frame rate

void UT_ReportManagerImpl::StepFrameRate() {
  const float duration = engine::Clock::Delta();
  if (!(duration > 0)) return;  // the game is held
  m_fLeftTime -= duration;
  // Delta is game time, so dividing the time scale by it gives the real rate: at scale 2 a frame
  // of 0.02 s has a delta of 0.04, and 2 / 0.04 is 50.
  m_fAllRates += engine::Clock::Scale() / duration;
  ++m_iFrames;
  if (m_fLeftTime > 0) return;
  // The mean of the single frames' rates, not frames by time: frames of 0.01 and 0.04 s give (100
  // + 25) / 2 = 62.5, where 2 / 0.05 would be 40.
  m_fFPS = m_fAllRates / static_cast<float>(m_iFrames);
  m_fLeftTime = updateInterval;
  m_fAllRates = 0;
  m_iFrames = 0;
  if (!m_bRecordLogger) return;

  // The fraction is cut off, not rounded: 59.8 is reported and sampled as 59.
  const float rate = std::trunc(m_fFPS);
  const double now = ProcessTime();
  // The first pass reports at once, as 0 stands for no report yet. After that more than 120
  // seconds must go by.
  if (m_fLastReportTime == 0 || now > m_fLastReportTime + 120) {
    ReportCommonData(FunnelDataType::FDT_CUR_FPS, "CurFPS-ProcessTime", 0, ToText(rate),
                     ToText(static_cast<float>(now)));
    m_fLastReportTime = now;
  }
  // The list ends at 31 samples, as a size of 30 still lets one in. With the default wait of 3
  // seconds that takes about a minute and a half; later rates are left out until ReportAverageFPS
  // empties it.
  if (m_kAllFPS.size() <= m_fMaxFPSCount && now > m_fLastFPSRecordTime + m_fRecordFPSWaitTime) {
    m_kAllFPS.push_back(rate);
    m_fLastFPSRecordTime = now;
  }
}

void UT_ReportManagerImpl::ReportAverageFPS() {
  float least = 0, most = 0;
  std::string average = "NaN";
  // Without samples the event still goes out, with 0 for the most and the least and "NaN" for the
  // average.
  if (!m_kAllFPS.empty()) {
    const auto [first, last] = std::ranges::minmax(m_kAllFPS);
    least = first;
    most = last;
    const float sum = std::accumulate(m_kAllFPS.begin(), m_kAllFPS.end(), 0.0f);
    // Samples of 58, 60 and 61 add up to 179, and a third of that is rounded to "59.67".
    const std::string rounded = engine::FixedText(sum / static_cast<float>(m_kAllFPS.size()), 2);
    average = ToText(engine::ParseNumber<float>(rounded));
  }
  ReportCommonData(FunnelDataType::FDT_FPS, "FPS", 0,
                   Concat("MaxFPS:", most, "MinFPS:", least, "AVGFPS:", average),
                   Concat("SCENE_NAME:", ShownScene()));
  // The next average starts from nothing, so no sample is counted twice.
  m_kAllFPS.clear();
}

// ---------------------------------------------------------------- the client's address

void UT_ReportManagerImpl::PostClientIP(const std::string&) {
  // The argument isn't used. Without an address no post runs and the retry flag stays as Init
  // cleared it, so OnStep has nothing to repeat.
  if (!m_kClientIPUrl.empty()) RunTask(_postClientIP());
}

engine::Task UT_ReportManagerImpl::_postClientIP() {
  // Set before the wait and cleared after it, so that OnStep can tell that a post is under way.
  m_bIsPostingClientIP = true;
  const auto form = std::make_shared<HttpForm>();
  form->Add("appid", m_kappid);
  form->Add("channel", m_kChannelID);
  form->Add("did", m_kDeviceID);
  form->Add("plat", ToText(m_kMobilePhoneSignal));
  form->Add("sign", Signature(SignedText(*form)));
  const std::shared_ptr<HttpRequest> request = HttpRequest::Post(m_kClientIPUrl, form);
  request->Send();
  co_await request;
  m_bIsPostingClientIP = false;
  m_bRetryPostClientIPEnable = !IsAccepted(*request);
  // Only failures are counted. A failed post from Init leaves 1, and OnStep repeats at counts 1 to
  // 4, so the fifth failure leaves 5 and ends it.
  if (m_bRetryPostClientIPEnable) ++m_nTryPostClientIPCount;
}

// What is listed here can be reached from scripts. DownloadJsonConfigFromCDN gets a wrapper that
// starts the task with RunTask, so a script can call it like a plain method.
void Describe(engine::Class<UT_ReportManagerImpl>& type) {
  using T = UT_ReportManagerImpl;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::Init>()
      .Method<&T::OnGameStart>()
      .Method<&T::OnLoadAssets>()
      .Method<&T::OnCGStart>()
      .Method<&T::OnEnterMainCity>()
      .Method<&T::ReportAverageFPS>()
      .Method<&T::ReportPing>()
      .Method<&T::ReportCommonData>()
      .Method<&T::ReportCommonDataLua>()
      .Method<&T::PostClientIP>()
      .Method<&T::UpLoadClientLog>()
      .Method<&T::UploadClientLogCallback>()
      .Method<&T::UpdateInterfaceLatency>()
      .Method<&T::ReportInterfaceLatency>()
      .Method<&T::CheckInterfaceConfig>()
      .Method<&T::RefreshLastInterfaceData>()
      .Method<&T::GetInterfaceUrl>()
      .Method<&T::SetInterfaceEnable>()
      .Method<&T::ReportDownloadTime>()
      .Method<[](T& self, double fStartTime) { self.RunTask(self.DownloadJsonConfigFromCDN(fStartTime)); }>(
          "DownloadJsonConfigFromCDN")
      .Property<&T::pro_ReportConfigPath>()
      .Field<&T::m_kDataPostUrl>()
      .Field<&T::m_kClientIPUrl>()
      .Field<&T::m_kappid>()
      .Field<&T::m_kappkey>()
      .Field<&T::m_fRecordFPSWaitTime>()
      .Field<&T::m_kDeviceID>()
      .Field<&T::m_kChannelID>()
      .Field<&T::m_kDeviceIDFA>()
      .Field<&T::m_kDeviceType>()
      .Field<&T::m_kdeviceType>()
      .Field<&T::m_kOSName>()
      .Field<&T::m_kClientVersion>()
      .Field<&T::m_kMobilePhoneSignal>()
      .Field<&T::m_kuid>()
      .Field<&T::m_bRecordLogger>()
      .Field<&T::m_kAllFPS>()
      .Field<&T::m_fLastFPSRecordTime>()
      .Field<&T::m_fFPS>()
      .Field<&T::m_bInitialized>();
}
