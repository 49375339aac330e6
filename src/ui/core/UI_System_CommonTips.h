#pragma once

#include <string>

#include "engine/ui/text/Text.h"
#include "ui/core/UI_Base.h"

// The dialog that asks the player a question.
class UI_System_CommonTips : public UI_Base {
 public:
  using TipsCallBack = engine::Callback<void(engine::Value::List data)>;
  using CloseBtnCallBack = engine::Callback<void()>;

  // A button without a callback isn't shown.
  void SetTipsContent(const std::string& kTips, TipsCallBack kAgree, TipsCallBack kDisagree,
                      engine::Value::List kParams);
  // The same, but a tap beside the panel doesn't close it.
  void SetModalTipsContent(const std::string& kTips, TipsCallBack kAgree, TipsCallBack kDisagree,
                           engine::Value::List kParams);
  void SetcCloseCallback(CloseBtnCallBack kClose) { m_kCloseCallback = std::move(kClose); }

  // ---- Bound in the layout
  void OnButtonYes();
  void OnButtonNo();
  void OnBtnClose();
  void OnButtonMask();

  void CloseTips();

 private:
  friend void Describe(engine::Class<UI_System_CommonTips>& type);

  void _answer(TipsCallBack kAnswer);

  engine::Ref<engine::Text> m_kTips;
  engine::Ref<engine::SceneObject> m_kButtonNo, m_kButtonYes;
  TipsCallBack m_kAgreeCallBack, m_kDisagreeCallBack;
  CloseBtnCallBack m_kCloseCallback;
  engine::Value::List m_kParams;
  bool m_bModal = false;
};
