#pragma once

#include <string>

#include "engine/ui/widgets/Slider.h"
#include "launcher/hotupdate/LauncherPopups.h"

// The part of the loading screen that shows how far the launcher is, and asks the player.
class UI_GameStartProgress : public engine::Behaviour {
 public:
  void Init();
  void Show();
  void Hide();

  // From 0 to 1.
  void SetMainProgress(float fProgress);
  void SetProgress(float fMainProgress, float fCurrentStepProgress);
  void SetCurStepProgress(float fProgress);
  float GetMainProgress() const { return m_fMainProgress; }
  float GetCurStepProgress() const;
  void SetText(const std::string& kText);
  void SetClientVersion(const std::string& kVersion);

  // One popup at a time.
  // The callback is called a moment after the player agreed.
  void ShowHotUpdateConfirm(const std::string& kPackageSize, engine::Callback<void(bool)> kCallback);
  void ShowFailure(const std::string& kReason, bool bMayGoOn, engine::Callback<void(bool)> kCallback);
  void ShowForceUpdatePopup();
  void ShowConnectErrorPopup();

 private:
  friend void Describe(engine::Class<UI_GameStartProgress>& type);

  void OnStep() override;

  void _hidePopups();
  void _hotUpdateConfirm(bool bConfirm);

  engine::Ref<engine::Text> m_kMainProgressText;
  engine::Ref<engine::Slider> m_kMainProgressSlider;  // none: only the text tells it
  engine::Ref<engine::Slider> m_kCurrentStepSlider;
  engine::Ref<engine::Text> m_kTipsText;
  engine::Ref<engine::Text> m_kClientVersion;
  engine::Ref<UI_HotUpdatePopup> m_kHotUpdatePopup;
  engine::Ref<UI_ForceUpdatePopup> m_kForceUpdatePopup;
  engine::Ref<UI_ConnectErrorPopup> m_kConnectErrorPopup;
  float m_fMainProgress = 0;
  engine::Callback<void(bool)> m_kConfirmCallback;
  double m_fConfirmTime = 0;  // when the player agreed; 0 when nothing is pending
};
