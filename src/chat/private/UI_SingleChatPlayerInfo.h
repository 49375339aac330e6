#pragma once

#include <vector>

#include "chat/private/UI_Component_SingleChatPlayerInfoItem.h"
#include "net/PendingRequest.h"
#include "stores/LC_SemaphoreManager.h"

// The player's private conversations, the latest first. They can be selected and deleted.
class UI_SingleChatPlayerInfo : public UI_Base {
 public:
  void RemovePrivateChat(const std::vector<uint64_t>& selectUidList);

  // ---- Bound in the layout
  void _onQuit();
  void _onBtnReadAll();
  void _onBtnSetting() { _setEditMode(true); }
  void _onBtnCancel() { _setEditMode(false); }
  void _onBtnRead() { _setEditMode(false); }
  void _onBtnDelete();
  void _onBtnSelectAll();

 private:
  friend void Describe(engine::Class<UI_SingleChatPlayerInfo>& type);

  using Item = UI_Component_SingleChatPlayerInfoItem;

  void OnStarted() override;
  void OnStep() override;
  void RefreshUI();
  void RefreshNodes();
  bool _hasUnread() const;
  void _setEditMode(bool bEdit);
  void _onSelectItem(Item* item, bool isOn);

  engine::Ref<engine::Text> m_kTitle;
  engine::Ref<engine::Transform> m_kNodeRoot;
  engine::Ref<engine::SceneObject> m_kPanelRead, m_kPanelManage;  // the buttons of each mode
  engine::Ref<engine::SceneObject> m_kBtnReadAll, m_kEmptyNotice;

  std::vector<std::shared_ptr<Protocol::ST_PrivateChat_PB>> m_kPbList;
  std::vector<engine::Ref<Item>> m_kPlayerList;  // those beyond m_kPbList are hidden
  std::vector<uint64_t> m_kSelectList;
  LC_Semaphore m_kPrivateChatMailSemaphore;
  PendingRequest m_bWaiting;
  bool m_bInEditMode = false;
  bool m_bAllSelected = false;
};
