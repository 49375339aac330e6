#include "launcher/hotupdate/UI_GameStartProgress.h"

#include "app/BuildVersion.h"
#include "engine/codecs/Text.h"
#include "engine/scene/SceneObject.h"

void UI_GameStartProgress::Init() {
  SetText("");
  m_kClientVersion->SetContent("");
  SetProgress(0, 0);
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
