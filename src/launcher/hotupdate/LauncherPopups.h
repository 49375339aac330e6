#pragma once

#include <string>

#include "engine/core/Callback.h"
#include "engine/scene/Behaviour.h"
#include "engine/ui/text/Text.h"

// What the launcher puts in front of its progress. The buttons of the layout call OnButton...

class UI_HotUpdatePopup : public engine::Behaviour {
 public:
  void Show(const std::string& kPackageSize, engine::Callback<void(bool)> kCallback);
  // What went wrong. The callback hears whether to try again.
  void ShowFailure(const std::string& kReason, bool bMayGoOn, engine::Callback<void(bool)> kCallback);
  void Hide();

  void OnButtonUpdate();
  void OnButtonNotUpdate();  // ends the program, unless it may go on

 private:
  friend void Describe(engine::Class<UI_HotUpdatePopup>& type);

  void _show(const std::string& kTitle, const std::string& kText, const std::string& kButton);

  engine::Ref<engine::Text> m_kTopTitle, m_kTipsText, m_kUpdateNow;
  engine::Callback<void(bool)> m_kConfirmCallback;
  bool m_bMayGoOn = false;
};

class UI_ForceUpdatePopup : public engine::Behaviour {
 public:
  void Show();
  void Hide();

  void OnButtonUpdate();  // to the store
  void OnButtonQuit();

 private:
  friend void Describe(engine::Class<UI_ForceUpdatePopup>& type);

  static void GotoToAppStore(const std::string& appPkg);

  engine::Ref<engine::Text> m_kTopTitle, m_kContent, m_kUpdateNow;
};

class UI_ConnectErrorPopup : public engine::Behaviour {
 public:
  void Show();
  void Hide();

  void OnButtonQuit();

 private:
  friend void Describe(engine::Class<UI_ConnectErrorPopup>& type);

  engine::Ref<engine::Text> m_kTipsText;
};
