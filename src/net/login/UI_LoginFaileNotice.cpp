#include "net/login/UI_LoginFaileNotice.h"

#include "engine/core/Class.h"
#include "engine/scene/App.h"

void UI_LoginFaileNotice::Show(const std::string& notice) {
  SetNoticeText(notice);
  Owner()->SetActive(true);
}

void UI_LoginFaileNotice::SetNoticeText(const std::string& notice) {
  if (!notice.empty()) m_kNotice->SetContent(notice);
}

void UI_LoginFaileNotice::Hide() {
  Owner()->SetActive(false);
}

void UI_LoginFaileNotice::OnButtonQuit() {
  engine::App::Current().Quit();
}

void Describe(engine::Class<UI_LoginFaileNotice>& type) {
  using T = UI_LoginFaileNotice;
  type.Base<engine::Behaviour>().Field<&T::m_kNotice>().Method<&T::OnButtonQuit>();
}
