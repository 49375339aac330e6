#include "ui/screens/UI_System_MiniDebugConsole.h"

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

using engine::Log;

void UI_System_MiniDebugConsole::OnEnabled() {
  m_kLogMessages = Log::Subscribe(Log::Delivery::OnMainThread, [this](const Log::Entry& entry) {
    if (entry.kind != Log::Kind::Error) return;
    m_kConsole->SetContent(
        engine::Concat(m_kConsole->Content(), "<color=red>", entry.text, "\n", entry.stack, "</color>\n"));
    m_kButton->Owner()->SetActive(true);
  });
}

void UI_System_MiniDebugConsole::OnDisabled() {
  m_kLogMessages.reset();
  m_kConsole->SetContent("");
}

void UI_System_MiniDebugConsole::OnButtonClear() {
  m_kConsole->SetContent("");
  m_kButton->Owner()->SetActive(false);
}

void Describe(engine::Class<UI_System_MiniDebugConsole>& type) {
  using T = UI_System_MiniDebugConsole;
  type.Base<UI_Base>().Field<&T::m_kConsole>().Field<&T::m_kButton>().Method<&T::OnButtonClear>();
}
