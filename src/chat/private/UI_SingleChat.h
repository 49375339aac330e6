#pragma once

#include <vector>

#include "chat/private/LC_SingleChatController.h"
#include "chat/private/UI_Component_SingleChat_Content.h"
#include "chat/private/UI_SingleChatExpressionPanel.h"
#include "engine/lua/LuaTable.h"
#include "engine/ui/widgets/ScrollView.h"

// A conversation with one player. The same screen writes a mail to a group, and shows one.
class UI_SingleChat : public UI_Base {
 public:
  // The caller gives the partner's id, name and alliance; or a script gives one table:
  //   {pageType = "sendMultiMail", idList = {...}}
  //   {pageType = "readMultiMail", senderId =, time =, content =, mailID =}
  void OnShow(const engine::Value::List& args) override;
  void OnClose() override;
  void SetData(uint64_t uid) { m_nTargetUId = uid; }

  // ---- Bound in the layout
  void OnBtnBack();
  void OnBtnAutoTranslate();
  void OnBtnSend() { _sendChatMessage(m_kInput->Content()); }
  void OnOpenExpressionHandler();
  void OnBtnReply();
  void OnBtnCopy();
  void OnBtnReport();
  void OnMaskBtn();
  void _onEndEditor();

  // ---- For a RowList; the screen itself makes a row for each message
  void OnAddChatComponentHandler(engine::SceneObject* kRow);
  void OnRefreshChatComponentHandler(engine::SceneObject* kRow, int32_t iDataIndex);
  void OnRemoveChatComponentHandler(engine::SceneObject* kRow);

 private:
  friend void Describe(engine::Class<UI_SingleChat>& type);

  using Item = UI_Component_SingleChat_Content;
  enum class Mode { Conversation, SendingMultiMail, ReadingMultiMail };

  static constexpr int32_t m_nMaxMessageCount = 100;  // for a RowList
  static constexpr float m_fMinRefreshTime = 2;       // seconds between two pages

  void _readPartner(const engine::Value::List& kArguments);
  void _readMultiMail(const engine::LuaTable& kData);
  void OnStarted() override;
  void OnStep() override;

  void _makeRoomForFaces();
  void _outgrowView();
  bool _mayAskAgain() const;
  void _requireFirstPage();
  void _requireNewMessages();
  void RequireRecordChatData(uint32_t startIndex);
  void CheckDragState(engine::Vector2 kPosition);
  void _onWheel(engine::Vector2 kPosition);
  void _requireOlderPage();
  void _takePage();
  void _takeNewMessages();

  void RefreshUI(bool bNew);
  void CreateNode(const Protocol::ST_PrivateChat_Content_PB& content, bool bNew);
  void _fill(Item& kItem, const Protocol::ST_PrivateChat_Content_PB& kContent);
  bool _showsNewest() const;
  void _stopScrolling();
  void RestNormalizedPosTop();
  void RestNormalizedPosBottom();

  bool _sendChatMessage(std::string inputStr);
  void _sendMultiMail(const std::string& kText);
  void _showAutoTranslate();
  void OnComponentLongPressCallBack(Item* kComponent);

  engine::Ref<engine::ScrollView> m_kScrollRect;
  engine::Ref<engine::Transform> m_kNodeRoot;
  engine::Ref<engine::Text> m_kTitle;
  engine::Ref<engine::Image> m_kAutoTranslateIcon;
  engine::Ref<UI_SingleChatExpressionPanel> m_kExpressionPanel;
  engine::Ref<engine::InputField> m_kInput;
  chat_ui::SentText m_kSentText;
  engine::Ref<engine::SceneObject> m_kChatInputNode, m_kReplyMultiMailNode;
  engine::Ref<engine::SceneObject> m_kTitleNode, m_kReportButton;  // the menu of a long press

  Mode m_eMode = Mode::Conversation;
  uint64_t m_nTargetUId = 0;
  uint64_t m_iMultiMailSenderID = 0;
  std::vector<uint64_t> m_kReceivers;  // of the mail that is written
  std::string m_kNextText;             // is sent once the last request was answered

  LC_SingleChatController::Messages m_kLocalContents;  // newest first
  std::vector<engine::Ref<Item>> m_kContents;
  engine::Ref<Item> m_kLongPressComponent;
  uint32_t m_nCurMinIndex = 0, m_nCurMaxIndex = 0;
  LC_Semaphore m_kPrivateChatSemaphore, m_kNewChatSemaphore, m_kRecordChatSemaphore;
  bool m_bWaiting = false;
  bool m_bLooksAgain = false;   // for new messages, without a change in the store
  bool m_bFillsGap = false;     // the page that is awaited ends with a newer message, not an older one
  bool m_bGetFirstChat = true;  // nothing was taken yet
  bool m_bFirstIn = true;       // no row was made yet
  double m_fLastRefreshTime = 0;
  size_t m_nLastContentCount = 0;  // before the last messages came
  float m_fMessagesBottom = 0;
  bool m_bAutoTranslate = false;
};
