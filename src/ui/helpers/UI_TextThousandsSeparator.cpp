#include "ui/helpers/UI_TextThousandsSeparator.h"

#include "engine/core/Class.h"
#include "engine/ui/text/Text.h"
#include "ui/helpers/UI_Helper.h"

void UI_TextThousandsSeparator::OnEnabled() {
  m_kText = Get<engine::Text>();
  if (!m_kText) return;
  m_kText->VerticesChanged.Add(engine::Bind<&UI_TextThousandsSeparator::Refresh>(this));
  Refresh();
}

void UI_TextThousandsSeparator::OnDisabled() {
  if (m_kText) m_kText->VerticesChanged.Remove(engine::Bind<&UI_TextThousandsSeparator::Refresh>(this));
}

void UI_TextThousandsSeparator::Refresh() {
  if (!m_kText || m_kText->Content().empty()) return;
  m_kText->SetContent(UI_Helper::FormatText(m_kText->Content(), m_eType));
}

void Describe(engine::Class<UI_TextThousandsSeparator>& type) {
  using enum UI_TextThousandsSeparator::ShowType;
  type.Base<engine::Behaviour>()
      .Enum<ST_THOUSANDS_SEPARATOR, ST_BYTE>()
      .Field<&UI_TextThousandsSeparator::m_eType>();
}
