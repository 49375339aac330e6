#pragma once

#include <vector>

#include "chat/window/UI_Page_Chat_World_Editor.h"
#include "chat/window/UI_Page_Chat_World_Reply.h"

// The tab of the chat window that lists the world's topics: the newest, the most praised, those that the
// player follows, or his own.
class UI_Page_Chat_World : public UI_PageBase {
 public:
  void Init() override;
  void Show(const engine::Value::List& args) override;
  void UnInit() override;

  void ShowDefaultText(const std::string& kText);  // as a new topic
  void OnAutoTranstate();

  // ---- Bound in the layout
  void OnButtonSubChannel(engine::SceneObject* kButton);  // named like "Hot_2"
  void OnButtonPublish();
  void OnBeginDrag();

 private:
  friend void Describe(engine::Class<UI_Page_Chat_World>& type);

  void OnStep() override;
  void _showSubChannel(Protocol::WorldChannelType eSubChannel);
  void _takeNews();
  void _refreshTopics();
  void _replyCallback(int32_t iDataIndex, LC_ChatController::Title kTopic, LC_ChatController::Reply);
  void _hideCallback(int32_t iDataIndex, uint64_t ulTitleID);

  // ---- The list's
  void OnAddComponent(engine::SceneObject* kRow);
  void OnRefreshComponent(engine::SceneObject* kRow, int32_t iDataIndex);
  void OnRemoveComponent(engine::SceneObject* kRow);
  void OnEndDragComponent(float fPosition);

  engine::Ref<UI_Page_Chat_World_Editor> m_kWorldChannelEditor;
  engine::Ref<UI_Page_Chat_World_Reply> m_kWorldChannelReply;
  engine::Ref<engine::RowList> m_kLoopScrollRect;
  engine::Ref<engine::SceneObject> m_kPublishNode, m_kNoChat;
  chat_ui::Nodes m_kSubChannelMarks;  // one shows, for sub-channel 1 the first

  Protocol::WorldChannelType m_eSubChannel = Protocol::WorldChannelType::WCT_NEWEST;
  std::vector<engine::Ref<UI_Component_Chat_World>> m_kComponentList;
  UT_Timer m_kTimer;
  LC_Semaphore m_kChatTitleListSemaphore, m_kChatTitleSemaphore, m_kNewChatTitleSemaphore;
};
