#include "ui/screens/UISystem_DebugConsole.h"

#include <algorithm>

#include "app/GameMain.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/input/Input.h"
#include "net/NW_Request.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/screens/DebugCommands.h"
#include "util/LC_Helper.h"

using engine::Concat;
using engine::Log;

using Console = UISystem_DebugConsole;

// By the kind of a message.
static constexpr const char* m_kLogColor[]{"<color=red>", "<color=white>", "<color=yellow>", "<color=white>",
                                           "<color=red>"};

// Gives the text the room that it needs, and its content no less than the least.
static void Fit(engine::Text& text, engine::RectTransform& content) {
  content.SetWidth(Console::MIN_WIDTH);
  const float height = text.PreferredHeight();
  text.GetRect().SetHeight(height);
  content.SetHeight(std::max(Console::MIN_HEIGHT, height));
}

void Console::OnEnabled() {
  UI_Helper::SetActive(m_kMainNode, true);
  m_kOutputText->SetContent("");
  m_kLogMessages = Log::Subscribe(Log::Delivery::OnMainThread, [this](const auto& entry) { _onLog(entry); });
}

void Console::OnDisabled() {
  m_kLogMessages.reset();
}

// The field has taken by then what was typed before Enter.
void Console::OnLateStep() {
  if (engine::Input::Current().IsPressed(engine::Key::Enter)) SendGMCode();
  _showTimeLines();
}

void Console::SendGMCode() {
  const std::string line = m_kInput->Content();
  if (LC_Helper::SetServerCommand(line) || line.empty()) return;
  if (!RunDebugCommand(line, [this](const std::string& answer) { _addLine(answer + "\n"); })) return;
  NW_Request::Send("gm", {NW_Param::String("cmd", line)});
}

void Console::ClearConsole() {
  m_kOutputText->SetContent("");
  m_kContent->SetWidth(MIN_WIDTH);
  m_kContent->SetHeight(MIN_HEIGHT);
}

void Console::OnButtonCloseHandler() {
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_DEBUG_CONSOLE");
}

void Console::_onLog(const Log::Entry& kEntry) {
  const bool hasStack = kEntry.kind == Log::Kind::Error || kEntry.kind == Log::Kind::Exception;
  _addLine(Concat(m_kLogColor[static_cast<int>(kEntry.kind)], kEntry.text, hasStack ? "\n" : "",
                  hasStack ? kEntry.stack : "", "</color>\n"));
}

void Console::_addLine(const std::string& kLine) {
  m_kOutputText->SetContent(m_kOutputText->Content() + kLine);
  if (m_kOutputText->Units().size() >= m_iMaxLength) m_kOutputText->SetContent("");
  Fit(*m_kOutputText, *m_kContent);
}

// ---------------------------------------------------------------- what the screen looks like on phones

void Console::SetUICameraViewport(float x, float y, float w, float h) {
  GameMain::Instance()->m_kUI2DRenderCamera->SetViewport({x, y, w, h});
}

void Console::SetUICameraViewportForIphoneX(float x, float y, float w, float h) {
  constexpr float width = 1152, height = 2436;
  SetUICameraViewport(x / width, y / height, w / width, h / height);
}

void Console::ShowIphoneXBorder(const std::string& text) {
  if (text == "true" || text == "false")
    UI_Helper::SetActive(GameMain::Instance()->m_kIphoneXBoderUI, text == "true");
}

// ---------------------------------------------------------------- timelines

void Console::AddTimeLine(const std::string& name, int32_t count) {
  UI_SeqData& timeLine = m_RunningSequence[name];
  timeLine.name = name;
  timeLine.TimeLineCount = count;
  ++timeLine.ReferenceCount;
  _rebuildOrder();
}

void Console::RemoveTimeLine(const std::string& name, int32_t /*count*/) {
  UI_SeqData* timeLine = m_RunningSequence.Find(name);
  if (timeLine && --timeLine->ReferenceCount <= 0) m_RunningSequence.Remove(name);
  _rebuildOrder();
}

void Console::_rebuildOrder() {
  m_OrderSequence.clear();
  curTimeLineCount = 0;
  for (const auto& [name, timeLine] : m_RunningSequence) {
    m_OrderSequence.push_back(timeLine);
    curTimeLineCount += timeLine.TimeLineCount;
  }
}

void Console::_showTimeLines() {
  std::string text = Concat("时间轴总数:", curTimeLineCount, "\n");
  for (const UI_SeqData& each : m_OrderSequence)
    text += Concat(each.name, "消耗", each.TimeLineCount, ":引用计数", each.ReferenceCount, "\n");
  constexpr engine::Color green{0, 1, 0, 1}, yellow{1, 0.92f, 0.016f, 1}, red{1, 0, 0, 1};
  m_kUISeqContentOutputText->SetColor(curTimeLineCount <= 40 ? green : curTimeLineCount < 60 ? yellow : red);
  if (text == m_kUISeqContentOutputText->Content()) return;
  m_kUISeqContentOutputText->SetContent(text);
  Fit(*m_kUISeqContentOutputText, *m_kUISeqContent);
}

void Describe(engine::Class<UISystem_DebugConsole>& type) {
  using T = UISystem_DebugConsole;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kMainNode>()
      .Field<&T::m_kInput>()
      .Field<&T::m_kScrollRect>()
      .Field<&T::m_kScrollRectUISeq>()
      .Field<&T::m_kContent>()
      .Field<&T::m_kUISeqContent>()
      .Field<&T::m_kUISeqContentOutputText>()
      .Field<&T::m_kOutputText>()
      .Method<&T::SendGMCode>()
      .Method<&T::ClearConsole>()
      .Method<&T::OnButtonCloseHandler>()
      .Method<&T::OnShow>()
      .Method<&T::ShowOrHide>();
}
