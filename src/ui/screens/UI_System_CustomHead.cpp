#include "ui/screens/UI_System_CustomHead.h"

#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/ui/events/TapMeaning.h"
#include "net/NW_Request.h"
#include "net/transfer/UT_CustomFileDownloadManager.h"
#include "net/transfer/UT_CustomFileUploadManager.h"
#include "stores/player/AS_CommanderFashion.h"
#include "stores/player/AS_UserInfo.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_SpriteManager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"
#include "ui/screens/UI_Component_HeadItem.h"

using engine::Bind;
using engine::SceneObject;
using Screen = UI_System_CustomHead;

static AS_CommanderFashion& Heads() {
  return *Store<AS_CommanderFashion>();
}
static const AS_UserInfo& Player() {
  return *Store<AS_UserInfo>();
}

void Screen::OnShow(const engine::Value::List& args) {
  UI_Base::OnShow(args);
  m_kInvokeCameraNode->SetActive(false);
  m_iCurPageType = Player().GetAvatarUrl().empty() ? HeadPageType::Page_System : HeadPageType::Page_Custom;
  m_kAllHeadIDList = Heads().GetOrderedHeadIDList();
  m_iCurSelectID = Heads().GetInUseHeadID();
  m_kLoopScrollRect->Added.Add(Bind<&Screen::_onAddItem>(this));
  m_kLoopScrollRect->Bound.Add(Bind<&Screen::_onRefreshItem>(this));
  m_kLoopScrollRect->Removed.Add(Bind<&Screen::_onRemoveItem>(this));
  m_kLoopScrollRect->SetTemplateName("UIComponent_HeadItem");
  m_kLoopScrollRect->SetCount(static_cast<int>(m_kAllHeadIDList.size()));
  m_kCameraBtn->SetActive(false);
  _refreshUI();
  Heads().AddNotify(Bind<&Screen::_refreshUI>(this));
  Store<AS_UserInfo>()->OnDataChange.Add(Bind<&Screen::_refreshUI>(this));  // it tells which one is in use
}

void Screen::OnClose() {
  UI_Base::OnClose();
  m_kLoopScrollRect->Clear();
  m_kHeadItemList.clear();
  Heads().RemoveNotify(Bind<&Screen::_refreshUI>(this));
  Store<AS_UserInfo>()->OnDataChange.Remove(Bind<&Screen::_refreshUI>(this));
  m_iNewHeadIcon = nullptr;
}

void Screen::MainCloseClick() {
  UI_Manager::Instance()->UnLoadUISystem("UISYSTEM_CUSTOM_HEAD");
}

// ---------------------------------------------------------------- what is shown

void Screen::_refreshUI() {
  const auto* box =
      LC_DBManager::Instance()->m_kCSVHeadBox->GetEntryPtr(static_cast<int32_t>(Player().GetAvatarBoxID()));
  m_tAvatarBoxTexture = box ? UI_Helper::AllocTexture(std::string(box->TextureName)).Get() : nullptr;
  _refreshPage();
  _refreshPhotoPage();
}

void Screen::_refreshPage() {
  const bool isPhoto = m_iCurPageType == HeadPageType::Page_Custom;
  m_kMainNode->SetActive(!isPhoto);
  m_kCustomNode->SetActive(isPhoto);
  m_kLoopScrollRect->Refresh();  // what is hidden can't turn grey
  m_kChangeBtnDesc->SetContent(LC_DBHelper::GetString(isPhoto ? 71158 : 10000305));
  _refreshSaveButton();
}

void Screen::_refreshSaveButton() {
  const bool canSave = !m_bUploading && (m_iCurPageType == HeadPageType::Page_System || m_iNewHeadIcon);
  m_kMainSaveBtn->SetEnabled(canSave);
  if (const auto image = m_kMainSaveBtn->Get<engine::Image>())
    image->SetSprite(
        UI_SpriteManager::Instance()->LoadAtlasSprite("UI3Atlas", canSave ? "button_orange" : "button_gray"));
}

// ---------------------------------------------------------------- the portraits

void Screen::_onAddItem(SceneObject* kItem) {
  const auto item = kItem->Get<UI_Component_HeadItem>();
  if (!item || std::ranges::find(m_kHeadItemList, item) != m_kHeadItemList.end()) return;
  item->Init();
  item->SetCallBack(Bind<&Screen::_onSelectHead>(this));
  m_kHeadItemList.push_back(item);
}

void Screen::_onRefreshItem(SceneObject* kItem, int iIndex) {
  const auto item = kItem->Get<UI_Component_HeadItem>();
  if (!item || iIndex < 0 || iIndex >= std::ssize(m_kAllHeadIDList)) return;
  const int32_t id = m_kAllHeadIDList[static_cast<size_t>(iIndex)];
  engine::TapMeaning::Set(*kItem, engine::Concat("portrait ", id));
  item->RefreshUI(id);
  item->SetIsSelect(id == m_iCurSelectID);
}

void Screen::_onRemoveItem(SceneObject* kItem) {
  std::erase(m_kHeadItemList, kItem->Get<UI_Component_HeadItem>());
  UI_Manager::Instance()->UnLoadUIComponent(kItem);
}

void Screen::_onSelectHead(int32_t id) {
  m_iCurSelectID = id;
  for (const auto& item : m_kHeadItemList) item->SetIsSelect(item->ID() == id);
}

// ---------------------------------------------------------------- saving

void Screen::MainSaveClick() {
  if (m_iCurPageType == HeadPageType::Page_System)
    _savePortrait();
  else
    _savePhoto();
}

static bool OnHeadChanged(NW_Task* task) {
  UI_TipManager::Instance()->RegisterTipTask(NW_Request::IsAccepted(*task) ? 71159 : 11000284);
  return true;
}

void Screen::_savePortrait() {
  if (m_iCurSelectID == Heads().GetInUseHeadID() && Player().GetAvatarUrl().empty())
    return UI_TipManager::Instance()->RegisterTipTask(71153);
  if (!Heads().IsHeadFashionUnlock(m_iCurSelectID)) return UI_TipManager::Instance()->RegisterTipTask(71154);
  NW_Request::Send("changecommanderfashion",
                   {NW_Param::UInt("changetype", 1), NW_Param::UInt("id", m_iCurSelectID)}, OnHeadChanged);
  UT_CustomFileDownloadManager::Instance()->DeleteLocalBuffer();
  MainCloseClick();
}

void Describe(engine::Class<UI_System_CustomHead>& type) {
  using T = UI_System_CustomHead;
  type.Base<UI_Base>()
      .Field<&T::m_kMainNode>()
      .Field<&T::m_kLoopScrollRect>()
      .Field<&T::m_kMainSaveBtn>()
      .Field<&T::m_kChangeBtnDesc>()
      .Field<&T::m_kCustomNode>()
      .Field<&T::m_kOldHead>()
      .Field<&T::m_kNewHead>()
      .Field<&T::m_kOldHeadBox>()
      .Field<&T::m_kNewHeadBox>()
      .Field<&T::m_kAddIcon>()
      .Field<&T::m_kInvokeCameraNode>()
      .Field<&T::m_kUploadNoticeWarning>()
      .Field<&T::m_kCameraBtn>()
      .Method<&T::OnClickChangeType>()
      .Method<&T::MainSaveClick>()
      .Method<&T::MainCloseClick>()
      .Method<&T::CustomUploadClick>()
      .Method<&T::InvokeCameraClick>()
      .Method<&T::InvokeAlbumClick>()
      .Method<&T::InvokeCameraCloseClick>()
      .Method<&T::TakeRectClipPhoto>()
      .Method<&T::TakeRectClipPotolFromAlbum>()
      .Method<&T::OnFinishedImagePicker>();
}
