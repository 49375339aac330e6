/*
 * Fills the screen shown while the servers are closed, either with texts of the client itself or
 * with a notice fetched in two steps. version.txt names a folder, and notice.txt in that folder
 * holds the times and the texts for each language as JSON. SetData picks the way; for the fetched
 * one _getVersion starts _getMaintanceDetail, which hands the body to _parseMaintanceData. Only a
 * notice with a usable text sets m_bGetDataSuccess, and from then on _updateLastTime counts down
 * to m_nMaintanceEndTime at each step.
 */
#include "net/login/UI_System_Maintance_Notice.h"

#include <algorithm>
#include <stdexcept>

#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "app/time/UT_TimeManager.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Json.h"
#include "engine/core/Class.h"
#include "engine/net/HttpRequest.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/App.h"
#include "launcher/config/GS_ClientConfigManager.h"

using engine::Concat;
using engine::HttpRequest;
using engine::Json;

namespace {

constexpr const char* communityPage = "https://www.facebook.com/varnmark";
constexpr int32_t textTitle = 20001050, textDetail = 20001051, textOpensSoon = 20001052,
                  textOpensIn = 20001053;

// Sends the request before returning it, so the caller only has to co_await it. Caching is off so
// that a stored answer can't hide a changed notice.
std::shared_ptr<HttpRequest> Fetch(const std::string& address, int seconds) {
  const std::shared_ptr<HttpRequest> request = HttpRequest::Get(address);
  request->options.cache = false;
  request->options.keepAlive = false;
  request->options.connectTimeout = request->options.timeout = std::chrono::seconds(seconds);
  request->Send();
  return request;
}

std::string Coloured(const char* colour, std::string_view text) {
  return Concat("<color=", colour, ">", text, "</color>");
}

// Turns a value that is no number into an exception, which _parseMaintanceData catches.
double SecondsOf(const Json& notice, const char* key) {
  const std::optional<double> seconds = engine::NumberOf<double>(notice.at(key));
  if (!seconds) throw std::invalid_argument(Concat(key, " is no number"));
  return *seconds;
}

// As far as it needs to be told beside the begin.
std::string EndText(double begin, double end) {
  const engine::LocalTime from = UT_TimeManager::GetDateBySeconds(begin, false, true);
  const engine::LocalTime to = UT_TimeManager::GetDateBySeconds(end, false, true);
  const char* pattern = "HH:mm";
  // The pairs compare the month before the day, so 31 January to 1 February counts as a later day:
  // (2, 1) > (1, 31). An end on the same day is told by its time alone.
  if (to.year > from.year)
    pattern = "yyy/MM/dd HH:mm";
  else if (to.year == from.year && std::pair(to.month, to.day) > std::pair(from.month, from.day))
    pattern = "MM/dd HH:mm";
  return Concat(UT_TimeManager::ParseTimeToString(end, pattern), "(", UT_TimeManager::GetLocalGMTOffset(),
                ")");
}

// Collects what is read before anything is put on the screen. The begin and end are already
// formatted, while endTime stays a number for the countdown.
struct Notice {
  std::string title, content;
  std::string begin, end;
  double endTime = 0;
  bool isFound = false;
};

// What was read before a fault stays in the notice.
void ReadTexts(const Json& read, int32_t language, Notice& notice) {
  const Json& entries = read.at("notice");
  if (!entries.is_array() || entries.empty()) return;
  // The first entry is taken whatever its language, so a player whose language is missing still
  // gets a text. As isFound is set before the loop, a fault in a later entry doesn't lose it.
  const Json& first = entries.at(0);
  if (!engine::NumberOf<int32_t>(first.at("langId"))) throw std::invalid_argument("langId is no number");
  first.at("langName");
  notice.title = engine::TextOf(first.at("title"));
  notice.content = engine::TextOf(first.at("content"));
  notice.isFound = true;
  // The ids are compared as text. The loop doesn't stop at a match, so of several entries for one
  // language the last one wins.
  for (const Json& entry : entries) {
    if (engine::TextOf(entry.at("langId")) != std::to_string(language)) continue;
    entry.at("langName");
    notice.title = engine::TextOf(entry.at("title"));
    notice.content = engine::TextOf(entry.at("content"));
  }
}

// Whether every brace is doubled or belongs to "{0}" or "{1}".
bool IsPattern(std::string_view text) {
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '{' && text[i] != '}') continue;
    const std::string_view rest = text.substr(i);
    // Each jump is one short of the length, because the loop adds one more. In "a{{{0}" the pair
    // at 1 leads to 3, and "{0}" leads to 6, the end. A "{2}" or a single "}" makes it false.
    if (rest.starts_with("{{") || rest.starts_with("}}"))
      ++i;
    else if (rest.starts_with("{0}") || rest.starts_with("{1}"))
      i += 2;
    else
      return false;
  }
  return true;
}

}  // namespace

void UI_System_Maintance_Notice::OnCreated() {
  const std::string root = GS_ClientConfigManager::Instance()->pro_Notice_Url();
  // An empty setting keeps the address from the header. File names are appended to the root as
  // they are, so a configured root must end with a slash.
  if (!root.empty()) m_sMaintanceRoot = root;
  m_kBtnGotoFB->Clicked.Add(engine::Bind<&UI_System_Maintance_Notice::_onBtnGotoFB>(this));
  m_kBtnConfirm->Clicked.Add(engine::Bind<&UI_System_Maintance_Notice::_onBtnConfirm>(this));
}

// The tasks use members of this object and must not go on without it. Either of the two may be
// running, since the first one starts the second.
void UI_System_Maintance_Notice::OnDestroyed() {
  const engine::Ref<UT_CoroutineManager> runner = UT_CoroutineManager::Instance();
  if (!runner) return;
  runner->StopTask(m_sGetVersion);
  runner->StopTask(m_kGetMaintance);
}

void UI_System_Maintance_Notice::_onBtnGotoFB() {
  engine::Desktop::Current().OpenAddress(communityPage);
}

void UI_System_Maintance_Notice::_onBtnConfirm() {
  engine::App::Current().Quit();
}

void UI_System_Maintance_Notice::SetData(MaintanceType type) {
  m_eNoticeType = type;
  if (type == MaintanceType::MT_URGENT) _setOffLineData();
  // The login screen's own tasks may end before it has arrived.
  if (type == MaintanceType::MT_NORMAL)
    m_sGetVersion = UT_CoroutineManager::Instance()->StartCast(_getVersion());
}

void UI_System_Maintance_Notice::_setOffLineData() {
  // Ends a countdown from an earlier notice, which would otherwise overwrite the text set below.
  m_bGetDataSuccess = false;
  m_kTitle->SetContent(LC_DBHelper::GetString(textTitle));
  _setDetail(LC_DBHelper::GetString(textDetail));
  m_kLastTime->SetContent(LC_DBHelper::GetString(textOpensSoon));
}

void UI_System_Maintance_Notice::_setDetail(const std::string& text) {
  static constexpr float margin = 20;
  m_kMaintanceDetail->SetContent(text);
  // The text must be set first, because the height is measured from it: a preferred height of 180
  // gives a box of 200.
  m_kMaintanceDetail->Owner()->GetRect()->SetHeight(m_kMaintanceDetail->PreferredHeight() + margin);
}

// ---------------------------------------------------------------- the notice of the content server

engine::Task UI_System_Maintance_Notice::_getVersion() {
  if (m_sMaintanceRoot.empty()) {
    GS_GameLog::LogError("null or empty  m_sMaintanceVersion url !!!");
    co_return;
  }
  const std::shared_ptr<HttpRequest> request = Fetch(m_sMaintanceRoot + "version.txt", 10);
  co_await request;
  // A failed request leaves the version empty. Line ends at the end of the file are cut off, so
  // "12\r\n" becomes "12".
  std::string version = request->Succeeded() ? request->Response()->body : std::string();
  while (version.ends_with('\n') || version.ends_with('\r')) version.pop_back();
  // It becomes a part of an address.
  const bool isName = std::ranges::none_of(version, [](unsigned char c) { return c < ' ' || c == 0x7F; });
  // An empty version passes as a name, since it has no character to object to; _getMaintanceDetail
  // then logs it and leaves the screen as it is. Bytes above 0x7F pass too, because they are
  // compared unsigned.
  if (!request->Succeeded() || !isName) {
    m_kMaintanceDetail->SetContent("error request !!!");
    co_return;
  }
  // Stored before the next task starts, which builds its address from it: version "12" leads to
  // "12/notice.txt" below the root.
  m_sVersion = std::move(version);
  m_kGetMaintance = UT_CoroutineManager::Instance()->StartCast(_getMaintanceDetail());
}

engine::Task UI_System_Maintance_Notice::_getMaintanceDetail() {
  if (m_sVersion.empty()) {
    GS_GameLog::LogError("null or empty  maintance url !!!");
    co_return;
  }
  const std::shared_ptr<HttpRequest> request = Fetch(m_sMaintanceRoot + m_sVersion + "/notice.txt", 20);
  co_await request;
  if (request->Succeeded())
    _parseMaintanceData(request->Response()->body);
  else
    m_kMaintanceDetail->SetContent("error request !!!");
}

void UI_System_Maintance_Notice::_parseMaintanceData(std::string_view json) {
  Notice notice;
  // The times are read before the texts. A fault in them therefore leaves isFound false and the
  // screen unchanged.
  try {
    const Json read = engine::ReadJson(json);
    // The value isn't used, but a notice whose sendTime is no number is refused here.
    SecondsOf(read, "sendTime");
    const double begin = SecondsOf(read, "beginTime"), end = SecondsOf(read, "endTime");
    notice.begin = UT_TimeManager::ParseTimeToString(begin, "yyy/MM/dd HH:mm");
    notice.end = EndText(begin, end);
    notice.endTime = UT_TimeManager::ParseGMTTimeToLocalTime(end);
    read.at("sendGMT");
    ReadTexts(read, GameMain::Instance()->m_LanguageId, notice);
  } catch (const std::exception& error) {
    GS_GameLog::LogError(Concat(" parse maintance data error!!!: ", error.what()));
  }
  if (!notice.isFound) return;

  m_kTitle->SetContent(Coloured("#a9824a", notice.title));
  // The title is already shown at this point. A content that can't serve as a pattern gets neither
  // a detail text nor a countdown.
  if (!IsPattern(notice.content)) return;
  // The content is itself the pattern: {0} becomes the begin and {1} the end. The colour tags hold
  // no braces, so they add no placeholders.
  _setDetail(engine::Format(Coloured("#7993cd", notice.content), Coloured("#c3c5f3", notice.begin),
                            Coloured("#c3c5f3", notice.end)));
  m_nMaintanceEndTime = notice.endTime;
  m_nLastDeltaTime = m_nMaintanceEndTime - static_cast<double>(UT_TimeManager::GetLocalTotalSeconds());
  m_bGetDataSuccess = true;
}

void UI_System_Maintance_Notice::_updateLastTime() {
  // Without a notice, or with an end time of zero, the text for the time left stays untouched.
  if (!m_bGetDataSuccess || m_nMaintanceEndTime <= 0) return;
  m_nCurDeltaTime = m_nMaintanceEndTime - static_cast<double>(UT_TimeManager::GetLocalTotalSeconds());
  if (m_nCurDeltaTime <= 0) {
    _showTimeLeft("00:00:00");
  } else if (m_nLastDeltaTime - m_nCurDeltaTime >= 1) {
    m_nLastDeltaTime = m_nCurDeltaTime;
    _showTimeLeft(UT_TimeManager::SecondsToString(m_nCurDeltaTime));
  }
}

void UI_System_Maintance_Notice::_showTimeLeft(const std::string& time) {
  m_kLastTime->SetContent(LC_DBHelper::GetString(textOpensIn, {time}));
}

void Describe(engine::Class<UI_System_Maintance_Notice>& type) {
  using T = UI_System_Maintance_Notice;
  type.Base<UI_Base>()
      .Field<&T::m_kBtnGotoFB>()
      .Field<&T::m_kBtnConfirm>()
      .Field<&T::m_kTitle>()
      .Field<&T::m_kMaintanceDetail>()
      .Field<&T::m_kLastTime>();
}
