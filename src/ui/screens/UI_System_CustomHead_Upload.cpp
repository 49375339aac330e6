// The page on which players replace their portrait by a photo.
#include "app/log/GS_GameLog.h"
#include "app/time/UT_TimeManager.h"
#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/net/HttpRequest.h"
#include "net/NW_Request.h"
#include "net/transfer/UT_CustomFileDownloadManager.h"
#include "net/transfer/UT_CustomFileUploadManager.h"
#include "protocol/Times.h"
#include "stores/city/AS_Building.h"
#include "stores/economy/AS_Resource.h"
#include "stores/player/AS_CommanderFashion.h"
#include "stores/player/AS_Statics.h"
#include "stores/player/AS_UserInfo.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/screens/UI_System_CustomHead.h"
#include "util/LC_Helper.h"

using engine::Concat;
using engine::ToText;
using Screen = UI_System_CustomHead;

// Rows of the table GameConfig.
static constexpr int32_t neededCityLevel = 131, uploadPrice = 132, fineForOffence = 133;

static UT_CustomFileUploadManager& Uploads() {
  return *UT_CustomFileUploadManager::Instance();
}

static void Tip(int32_t id, const std::string& argument) {
  UI_TipManager::Instance()->RegisterTipTask(LC_DBHelper::GetString(id, {argument}));
}

// Without a texture nothing is shown.
static void Show(engine::TextureImage& image, engine::Texture* texture) {
  image.SetTexture(texture);
  image.SetEnabled(texture);
}

void Screen::_refreshPhotoPage() {
  const std::string& url = Store<AS_UserInfo>()->GetAvatarUrl();
  if (url.empty() || !m_kOldHead->GetTexture()) {  // or until the picture is there
    const auto* head = LC_DBManager::Instance()->m_kCSVCommanderHead->GetEntryPtr(
        Store<AS_CommanderFashion>()->GetInUseHeadID());
    const bool hasPicture = head && !head->ResourceName.empty();
    m_kOldHead->SetTexture(
        UI_Helper::AllocTexture(hasPicture ? std::string(head->ResourceName) : "icon_hero_Basics"));
  }
  if (!url.empty()) UI_Helper::DownLoadPlayerHeadTexture(m_kOldHead, url);
  Show(*m_kOldHeadBox, m_tAvatarBoxTexture);
  Show(*m_kNewHeadBox, m_tAvatarBoxTexture);
  Show(*m_kNewHead, m_iNewHeadIcon);
  m_kAddIcon->SetActive(!m_iNewHeadIcon);
}

// ---------------------------------------------------------------- choosing a photo

bool Screen::_mayUpload() {
  const int32_t level = LC_Helper::GetGameConfigIntValue(neededCityLevel);
  if (Store<AS_Building>()->GetMainCityLevel() < level) {
    Tip(11000485, ToText(level));
    return false;
  }
  const uint64_t left =
      Protocol::SecondsUntil(static_cast<uint64_t>(Store<AS_UserInfo>()->GetNextCanUploadAvatar()),
                             UT_TimeManager::Instance()->GetServerTime());
  if (left == 0) return true;
  Tip(11000489, UI_Helper::GetTimeString(static_cast<float>(left)));
  return false;
}

void Screen::OnClickChangeType() {
  if (!_mayUpload()) return;
  m_iCurPageType =
      m_iCurPageType == HeadPageType::Page_System ? HeadPageType::Page_Custom : HeadPageType::Page_System;
  _refreshPage();
}

void Screen::CustomUploadClick() {
  if (!_mayUpload()) return;
  m_kInvokeCameraNode->SetActive(true);
  const int64_t times = Store<AS_Statics>()->GetReportedTimes() + int64_t{1};
  m_kUploadNoticeWarning->SetContent(
      LC_DBHelper::GetString(20001165, {ToText(LC_Helper::GetGameConfigIntValue(fineForOffence) * times)}));
}

void Screen::InvokeCameraCloseClick() {
  m_kInvokeCameraNode->SetActive(false);
}
void Screen::InvokeCameraClick() {
  InvokeCameraCloseClick();
  UT_CustomFileUploadManager::TakeRectClipPhoto(*Owner(), "TakeRectClipPhoto");
}
void Screen::InvokeAlbumClick() {
  InvokeCameraCloseClick();
  UT_CustomFileUploadManager::TakeRectClipPotolFromAlbum(*Owner(), "TakeRectClipPotolFromAlbum");
}

void Screen::TakeRectClipPhoto(const std::string& localUrl) {
  if (localUrl.empty()) return UI_TipManager::Instance()->RegisterTipTask(20001336);
  RunTask(_loadPhoto(localUrl));
}

engine::Task Screen::_loadPhoto(std::string localUrl) {
  engine::Log::Info(" LoadLocalPicture :" + localUrl);
  const std::shared_ptr<engine::HttpRequest> load = engine::StartWebRequest("file://" + localUrl);
  co_await load;
  auto picture = load->Succeeded() ? engine::Picture::Decode(load->Response()->body) : std::nullopt;
  if (!picture) {
    engine::Log::Error("No picture could be read: " + localUrl);
    co_return;
  }
  m_iNewHeadIcon = engine::MakeAsset<engine::Texture>(std::move(*picture));
  _refreshSaveButton();
  _refreshPhotoPage();
}

// ---------------------------------------------------------------- sending it

void Screen::_savePhoto() {
  if (!m_iNewHeadIcon) return MainCloseClick();
  const engine::Ref<UI_TipManager> tips = UI_TipManager::Instance();
  const auto upload = engine::Bind<&Screen::StartUpload>(this);
  if (Store<AS_Statics>()->IsFirstUploadAvatar())
    return tips->ShowCommonTips(LC_DBHelper::GetString(20001175), upload, {});
  m_iPostAvatarCost = LC_Helper::GetGameConfigIntValue(uploadPrice);
  if (Store<AS_Resource>()->GetCash(100) < static_cast<uint64_t>(m_iPostAvatarCost))
    return tips->ShowCommonTips(LC_DBHelper::GetString(11000377), engine::Bind<&Screen::GotoPay>(this), {});
  tips->ShowCommonTips(LC_DBHelper::GetString(11000376, {ToText(m_iPostAvatarCost)}), upload, {});
}

void Screen::GotoPay(engine::Value::List) {
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_GIFT_PACKAGE");
  MainCloseClick();
}

void Screen::StartUpload(engine::Value::List) {
  const auto bytes = UT_CustomFileUploadManager::GetPngBytesFormTexture(m_iNewHeadIcon);
  if (!bytes) return;
  Uploads().SetCustomHeadUploadState(true);
  Uploads().SetCustomHeadUploadStartTime();
  UT_CustomFileDownloadManager::Instance()->DeleteLocalBuffer();
  const std::string name = Concat(UT_TimeManager::Instance()->GetServerTime(), ".png");
  GS_GameLog::LogSys("upload type 1 file_name:" + name);
  const engine::Ref<Screen> screen = this;
  Uploads().RequestPostUrlAndUpLoad(1, name, *bytes, [screen](bool bSuccess, const std::string& kFileName) {
    _onUploaded(screen, bSuccess, kFileName);
  });
}

// The server hears of it even if the player has closed the screen. One that was opened since then stays.
void Screen::_onUploaded(engine::Ref<Screen> kScreen, bool bSuccess, const std::string& kFileName) {
  if (bSuccess) {
    GS_GameLog::LogSys("upload type 2 file_name:" + kFileName);
    NW_Request::SendIdLast("handleUserUploadFile",
                           {NW_Param::UInt("ctrl_type", 2), NW_Param::String("file_name", kFileName)});
  }
  UI_TipManager::Instance()->RegisterTipTask(bSuccess ? 11000375 : 20001334);
  Uploads().SetCustomHeadUploadState(false);
  if (kScreen && kScreen->m_bPageOpen) kScreen->MainCloseClick();
}

void Screen::OnStep() {
  constexpr uint64_t patience = 20;  // seconds
  const uint64_t start = Uploads().pro_CustomHeadUploadStartTime();
  if (Uploads().pro_CustomHeadUploading() && start > 0 &&
      start + patience < UT_TimeManager::Instance()->GetServerTime()) {
    Uploads().SetCustomHeadUploadState(false);
    UI_TipManager::Instance()->RegisterTipTask(20001335);
  }
  if (m_bUploading == Uploads().pro_CustomHeadUploading()) return;
  m_bUploading = !m_bUploading;
  _refreshSaveButton();
}
