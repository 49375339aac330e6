#include "ui/core/UI_System_CommonTips.h"

#include "engine/core/Class.h"
#include "ui/core/UI_Manager.h"
#include "ui/helpers/UI_Helper.h"

void UI_System_CommonTips::SetTipsContent(const std::string& kTips, TipsCallBack kAgree,
                                          TipsCallBack kDisagree, engine::Value::List kParams) {
  m_kAgreeCallBack = std::move(kAgree);
  m_kDisagreeCallBack = std::move(kDisagree);
  m_kParams = std::move(kParams);
  m_kCloseCallback = {};
  m_bModal = false;
  m_kTips->SetContent(kTips);
  UI_Helper::SetActive(m_kButtonYes, bool(m_kAgreeCallBack));
  UI_Helper::SetActive(m_kButtonNo, bool(m_kDisagreeCallBack));
}

void UI_System_CommonTips::SetModalTipsContent(const std::string& kTips, TipsCallBack kAgree,
                                               TipsCallBack kDisagree, engine::Value::List kParams) {
  SetTipsContent(kTips, std::move(kAgree), std::move(kDisagree), std::move(kParams));
  m_bModal = true;
}

// The callback is a copy, as it may ask anew and so replace what this dialog holds.
void UI_System_CommonTips::_answer(TipsCallBack kAnswer) {
  kAnswer(m_kParams);
  CloseTips();
}

void UI_System_CommonTips::OnButtonYes() {
  _answer(m_kAgreeCallBack);
}

void UI_System_CommonTips::OnButtonNo() {
  _answer(m_kDisagreeCallBack);
}

void UI_System_CommonTips::OnBtnClose() {
  const CloseBtnCallBack close = m_kCloseCallback;
  if (!close) return OnButtonNo();
  close();
  CloseTips();
}

void UI_System_CommonTips::OnButtonMask() {
  if (!m_bModal) UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_COMMON_TIPS_CSHARPE");
}

void UI_System_CommonTips::CloseTips() {
  m_kCloseCallback = {};
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_COMMON_TIPS_CSHARPE");
}

void Describe(engine::Class<UI_System_CommonTips>& type) {
  using T = UI_System_CommonTips;
  type.Base<UI_Base>()
      .Field<&T::m_kTips>()
      .Field<&T::m_kButtonNo>()
      .Field<&T::m_kButtonYes>()
      .Method<&T::OnButtonYes>()
      .Method<&T::OnButtonNo>()
      .Method<&T::OnBtnClose>()
      .Method<&T::OnButtonMask>();
}
