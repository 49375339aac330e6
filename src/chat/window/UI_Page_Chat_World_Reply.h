#pragma once

#include <vector>

#include "chat/window/UI_Component_Chat_World.h"
#include "chat/window/UI_Component_Chat_World_Reply.h"
#include "chat/window/UI_Page_Chat_Expression.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/RowList.h"

// One topic with its replies, over a line to reply in.
class UI_Page_Chat_World_Reply : public UI_PageBase {
 public:
  void Init() override;
  void Show(const engine::Value::List& args) override;  // with the topic's sub-channel, id and index
  void Hide() override;
  void UnInit() override;

  // ---- Bound in the layout
  void OnButtonExit() { Hide(); }
  void OnButtonTranslate();
  void OnButtonExpression();
  void OnButtonSendReply();
  void OnBeginDrag();

  engine::Callback<void(int32_t iDataIndex, uint64_t ulTitleID)> m_kHideCallback;

 private:
  friend void Describe(engine::Class<UI_Page_Chat_World_Reply>& type);

  void OnStep() override;
  void _dropTopicItem();
  float _room() const;                     // for the topic and its replies
  engine::ScrollView* _topicView() const;  // null in layouts that don't let it be scrolled
  float _topicHeight() const;
  float _repliesHeight() const;
  void _placeReplies();
  int32_t _replyCount() const;  // of those that were fetched
  void _refreshReply();
  void _setReplyHeight(float fHeight);
  void _lowerInput();

  // ---- The list's
  void OnAddChatComponentHandler(engine::SceneObject* kRow);
  void OnRefreshChatComponentHandler(engine::SceneObject* kRow, int32_t iDataIndex);
  void OnRemoveChatComponentHandler(engine::SceneObject* kRow);
  void OnEndDragHandler(float fPosition);

  engine::Ref<engine::Text> m_kTopTitle, m_kNoReplyText;
  engine::Ref<engine::Image> m_kTopTranslateIcon;
  engine::Ref<engine::Transform> m_kMainTitleNode;
  engine::Ref<engine::RectTransform> m_kReplyTransform;  // lies behind the topic and holds the list
  engine::Ref<engine::RowList> m_kLoopScrollRect;
  engine::Ref<engine::LineGroup> m_kContentGridLayout;
  engine::Ref<engine::RectTransform> m_kBottomInputNode;  // rises over the faces
  engine::Ref<engine::InputField> m_kInput;
  chat_ui::SentText m_kSentText;
  engine::Ref<UI_Page_Chat_Expression> m_kExpressionPanel;
  engine::Ref<engine::SceneObject> m_kExitExpreButton;

  engine::Ref<UI_Component_Chat_World> m_kMainTitleComponent;
  std::vector<engine::Ref<UI_Component_Chat_World_Reply>> m_kComponentList;
  engine::Vector2 m_kDefaultPos;
  Protocol::WorldChannelType m_eSubChannel{};
  uint64_t m_ulMainChatTitleID = 0;
  int32_t m_iChatTitleDataIndex = -1;
  LC_ChatController::Title m_kTopic;  // kept, for it leaves its list when the player stops following it
  bool m_bShowsOwn = false;           // the player's new reply, until he scrolls
  UT_Timer m_kTimer;
  LC_Semaphore m_kReceiveReplayList, m_kAddReplayCallback, m_kPariseSemaphore;
};
