#include "launcher/hotupdate/LauncherPopups.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/net/HttpForm.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "launcher/hotupdate/GS_GameInitialization.h"
#include "launcher/hotupdate/GS_GameStartLangauge.h"

namespace {

std::string Text(int32_t id, const std::vector<std::string>& arguments = {}) {
  return GS_GameStartLangauge::Instance()->GetString(id, arguments);
}

}  // namespace

// ---- The question whether to fetch a hot update, or to try again

void UI_HotUpdatePopup::Show(const std::string& kPackageSize, engine::Callback<void(bool)> kCallback) {
  m_kConfirmCallback = std::move(kCallback);
  m_bMayGoOn = false;
  _show(Text(1011), Text(1009, {kPackageSize}), Text(1013));
}

void UI_HotUpdatePopup::ShowFailure(const std::string& kReason, bool bMayGoOn,
                                    engine::Callback<void(bool)> kCallback) {
  m_kConfirmCallback = std::move(kCallback);
  m_bMayGoOn = bMayGoOn;
  _show(Text(1017), kReason, Text(1020));
}

void UI_HotUpdatePopup::_show(const std::string& kTitle, const std::string& kText,
                              const std::string& kButton) {
  m_kTopTitle->SetContent(kTitle);
  m_kTipsText->SetContent(kText);
  m_kUpdateNow->SetContent(kButton);
  Owner()->SetActive(true);
}

void UI_HotUpdatePopup::Hide() {
  Owner()->SetActive(false);
}

void UI_HotUpdatePopup::OnButtonUpdate() {
  Hide();
  m_kConfirmCallback(true);
}

void UI_HotUpdatePopup::OnButtonNotUpdate() {
  Hide();
  if (m_bMayGoOn)
    m_kConfirmCallback(false);
  else
    engine::App::Current().Quit();
}

// ---- The client is too old

void UI_ForceUpdatePopup::Show() {
  m_kContent->SetContent(Text(1010));
  m_kTopTitle->SetContent(Text(1012));
  m_kUpdateNow->SetContent(Text(1013));
  Owner()->SetActive(true);
}

void UI_ForceUpdatePopup::Hide() {
  Owner()->SetActive(false);
}

void UI_ForceUpdatePopup::OnButtonUpdate() {
  GotoToAppStore(GS_GameInitialization::Instance()->pro_BundleIdentifier());
  Hide();
}

void UI_ForceUpdatePopup::OnButtonQuit() {
  Hide();
  engine::App::Current().Quit();
}

void UI_ForceUpdatePopup::GotoToAppStore(const std::string& appPkg) {
  const std::string page = "https://play.google.com/store/apps/details?id=" + engine::PercentEncode(appPkg);
  if (!engine::Desktop::Current().OpenAddress(page)) engine::Log::Error("togo appstore error!: " + page);
}

// ---- There is no connection

void UI_ConnectErrorPopup::Show() {
  m_kTipsText->SetContent(Text(1008));
  Owner()->SetActive(true);
}

void UI_ConnectErrorPopup::Hide() {
  Owner()->SetActive(false);
}

void UI_ConnectErrorPopup::OnButtonQuit() {
  engine::App::Current().Quit();
}

void Describe(engine::Class<UI_HotUpdatePopup>& type) {
  using T = UI_HotUpdatePopup;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kTopTitle>()
      .Field<&T::m_kTipsText>()
      .Field<&T::m_kUpdateNow>()
      .Method<&T::OnButtonUpdate>()
      .Method<&T::OnButtonNotUpdate>();
}

void Describe(engine::Class<UI_ForceUpdatePopup>& type) {
  using T = UI_ForceUpdatePopup;
  type.Base<engine::Behaviour>()
      .Field<&T::m_kTopTitle>()
      .Field<&T::m_kContent>()
      .Field<&T::m_kUpdateNow>()
      .Method<&T::OnButtonUpdate>()
      .Method<&T::OnButtonQuit>();
}

void Describe(engine::Class<UI_ConnectErrorPopup>& type) {
  using T = UI_ConnectErrorPopup;
  type.Base<engine::Behaviour>().Field<&T::m_kTipsText>().Method<&T::OnButtonQuit>();
}
