#include "launcher/hotupdate/UI_GameStartProgress.h"

#include "app/BuildVersion.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

void UI_GameStartProgress::Init() {
  SetText("");
  m_kClientVersion->SetContent("");
  SetProgress(0, 0);
  m_fConfirmTime = 0;
  _hidePopups();
}

void UI_GameStartProgress::Show() {
  Owner()->SetActive(true);
}

void UI_GameStartProgress::Hide() {
  Owner()->SetActive(false);
}

void UI_GameStartProgress::SetMainProgress(float fProgress) {
  m_fMainProgress = fProgress;
  m_kMainProgressText->SetContent(engine::Concat(static_cast<int>(fProgress * 100), "%"));
  if (m_kMainProgressSlider) m_kMainProgressSlider->SetValue(fProgress);
}

void UI_GameStartProgress::SetProgress(float fMainProgress, float fCurrentStepProgress) {
  SetMainProgress(fMainProgress);
  SetCurStepProgress(fCurrentStepProgress);
}

void UI_GameStartProgress::SetCurStepProgress(float fProgress) {
  m_kCurrentStepSlider->SetValue(fProgress);
}

float UI_GameStartProgress::GetCurStepProgress() const {
  return m_kCurrentStepSlider->Value();
}

void UI_GameStartProgress::SetText(const std::string& kText) {
  m_kTipsText->SetContent(kText);
}

void UI_GameStartProgress::SetClientVersion(const std::string& kVersion) {
  m_kClientVersion->SetContent(
      engine::Concat("Version:", kVersion, "   Build:", BuildVersion::pro_BundleVersionCode()));
}

// ---- Popups

void UI_GameStartProgress::_hidePopups() {
  if (m_kHotUpdatePopup) m_kHotUpdatePopup->Hide();
  if (m_kForceUpdatePopup) m_kForceUpdatePopup->Hide();
  if (m_kConnectErrorPopup) m_kConnectErrorPopup->Hide();
}

void UI_GameStartProgress::ShowHotUpdateConfirm(const std::string& kPackageSize,
                                                engine::Callback<void(bool)> kCallback) {
  m_kConfirmCallback = std::move(kCallback);
  _hidePopups();
  m_kHotUpdatePopup->Show(kPackageSize, engine::Bind<&UI_GameStartProgress::_hotUpdateConfirm>(this));
}

void UI_GameStartProgress::ShowFailure(const std::string& kReason, bool bMayGoOn,
                                       engine::Callback<void(bool)> kCallback) {
  _hidePopups();
  m_kHotUpdatePopup->ShowFailure(kReason, bMayGoOn, std::move(kCallback));
}

void UI_GameStartProgress::ShowForceUpdatePopup() {
  _hidePopups();
  m_kForceUpdatePopup->Show();
}

void UI_GameStartProgress::ShowConnectErrorPopup() {
  _hidePopups();
  m_kConnectErrorPopup->Show();
}

void UI_GameStartProgress::_hotUpdateConfirm(bool bConfirm) {
  if (bConfirm) m_fConfirmTime = engine::Clock::Real();
}

void UI_GameStartProgress::OnStep() {
  if (m_fConfirmTime == 0 || engine::Clock::Real() <= m_fConfirmTime + 0.25f) return;
  m_fConfirmTime = 0;
  m_kConfirmCallback(true);
}

void Describe(engine::Class<UI_GameStartProgress>& type) {
  using T = UI_GameStartProgress;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kMainProgressText>()
      .Field<&T::m_kMainProgressSlider>()
      .Field<&T::m_kCurrentStepSlider>()
      .Field<&T::m_kTipsText>()
      .Field<&T::m_kClientVersion>()
      .Field<&T::m_kHotUpdatePopup>()
      .Field<&T::m_kForceUpdatePopup>()
      .Field<&T::m_kConnectErrorPopup>();
}
