#pragma once

#include <string>
#include <vector>

#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/RowList.h"
#include "ui/core/UI_Base.h"

class UI_Component_HeadItem;

// The player's picture: one of the portraits, or a photo of their own. UI_System_CustomHead_Upload.cpp has
// what the photo page does.
class UI_System_CustomHead : public UI_Base {
 public:
  enum class HeadPageType { Page_System = 0, Page_Custom = 1 };

  void OnShow(const engine::Value::List& args) override;
  void OnClose() override;

  // ---- Bound in the layout
  void OnClickChangeType();
  void MainSaveClick();
  void MainCloseClick();
  void CustomUploadClick();
  void InvokeCameraClick();
  void InvokeAlbumClick();
  void InvokeCameraCloseClick();

  // ---- Called by the image picker, with the path of a picture
  void TakeRectClipPhoto(const std::string& localUrl);
  void TakeRectClipPotolFromAlbum(const std::string& localUrl) { TakeRectClipPhoto(localUrl); }
  void OnFinishedImagePicker(const std::string&) {}

  // ---- The player has said yes
  void StartUpload(engine::Value::List);
  void GotoPay(engine::Value::List);

 private:
  friend void Describe(engine::Class<UI_System_CustomHead>& type);

  void OnStep() override;  // looks after the upload

  void _refreshUI();
  void _refreshPage();
  void _refreshPhotoPage();
  void _refreshSaveButton();

  void _onAddItem(engine::SceneObject* kItem);
  void _onRefreshItem(engine::SceneObject* kItem, int iIndex);
  void _onRemoveItem(engine::SceneObject* kItem);
  void _onSelectHead(int32_t id);

  void _savePortrait();
  void _savePhoto();
  static bool _mayUpload();  // tells the player why not
  engine::Task _loadPhoto(std::string localUrl);
  static void _onUploaded(engine::Ref<UI_System_CustomHead> kScreen, bool bSuccess,
                          const std::string& kFileName);

  engine::Ref<engine::SceneObject> m_kMainNode, m_kCustomNode;  // the two pages
  engine::Ref<engine::RowList> m_kLoopScrollRect;
  engine::Ref<engine::Button> m_kMainSaveBtn;
  engine::Ref<engine::Text> m_kChangeBtnDesc;
  engine::Ref<engine::TextureImage> m_kOldHead, m_kNewHead, m_kOldHeadBox, m_kNewHeadBox;
  engine::Ref<engine::SceneObject> m_kAddIcon;
  engine::Ref<engine::SceneObject> m_kInvokeCameraNode;  // camera or album?
  engine::Ref<engine::Text> m_kUploadNoticeWarning;
  engine::Ref<engine::SceneObject> m_kCameraBtn;

  engine::Held<engine::Texture> m_iNewHeadIcon;  // the photo
  engine::Held<engine::Texture> m_tAvatarBoxTexture;
  int32_t m_iPostAvatarCost = 0;
  HeadPageType m_iCurPageType = HeadPageType::Page_System;
  std::vector<int32_t> m_kAllHeadIDList;
  std::vector<engine::Ref<UI_Component_HeadItem>> m_kHeadItemList;
  int32_t m_iCurSelectID = 0;
  bool m_bUploading = false;  // as the save button shows it
};
