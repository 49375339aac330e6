#pragma once

#include <vector>

#include "chat/window/UI_Component_Chat_InlieTextBase.h"
#include "chat/window/UI_Page_Chat_Expression.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/RowList.h"

// A tab of the chat window that shows a stream of messages, the newest at the bottom, over a line to write
// in.
class UI_Page_Chat_Stream : public UI_PageBase {
 public:
  void Init() override;
  void Show(const engine::Value::List& args) override;
  void Hide() override;
  void UnInit() override;

  void ShowDefaultText(const std::string& kText) { m_kInputField->SetContent(kText); }
  void OnAutoTranstate();

  // ---- Bound in the layout
  void OnButtonSend();
  void OnButtonExpressionOpen();
  void OnButtonExpressionChange() { OnButtonExpressionOpen(); }
  void OnButtonTextInput() { _raiseInput(0); }
  void OnTouchLoopScrollRect();

 protected:
  // How one stream differs from the other.
  struct Kind {
    Protocol::ChatChannelType channel;
    int32_t intervalRow;      // of GameConfig: the seconds between two of the player's messages
    const char* sendTimeKey;  // the preference that holds the time of his last one
    bool needsLeague;
    bool keepsRows;  // when older messages come; then a short page of them leaves the view in the middle
  };
  explicit UI_Page_Chat_Stream(Kind kKind) : m_kKind(kKind) {}

  virtual void _onViewReleased() {}

 private:
  friend void Describe(engine::Class<UI_Page_Chat_Stream>& type);

  void OnStep() override;
  bool _isOpenToPlayer() const;
  void _takeNews();
  void _receiveMessage(bool bOwn);
  void _resieLoopScrollRect(double fNow);
  void _onDragBegan(float fPosition);
  bool _isTooSoon() const;
  void _raiseInput(float fHeight);

  // ---- The list's
  engine::SceneObject* _createComponentCallback(int32_t iDataIndex);
  void OnAddComponent(engine::SceneObject* kRow);
  void OnRefreshComponent(engine::SceneObject* kRow, int32_t iDataIndex);
  void OnRemoveComponent(engine::SceneObject* kRow);
  void OnEndDragComponent(float fPosition);
  // Null, and the row stays, when there is no such kind.
  engine::SceneObject* ReplaceWithNewChatComp(engine::SceneObject* kRow, const std::string& kKind);

  const Kind m_kKind;
  engine::Ref<engine::RowList> m_kLoopScrollRect;
  engine::Ref<engine::SceneObject> m_kNoLeague;  // shows in place of the input bar
  engine::Ref<engine::RectTransform> m_kBottomInputNode;
  engine::Ref<engine::InputField> m_kInputField;
  chat_ui::SentText m_kSentText;
  engine::Ref<UI_Page_Chat_Expression> m_kExpressionNode;

  std::vector<engine::Ref<UI_Component_Chat_InlieTextBase>> m_kComponentList;
  engine::Vector2 m_kDefaultPosition;  // of the input bar
  float m_fListBottom = 0;
  uint64_t m_ulIntervalTime = 0;

  // After a refresh the view is held in place for a moment, while the rows find their heights.
  double m_fStartResize = 0;  // 0 while it is free
  float m_fHeldPosition = 1;  // of the list
  uint64_t m_ulOldest = 0;    // the first message's id
  bool m_bPulledByWheel = false;

  UT_Timer m_kTimer;
  LC_Semaphore m_kChatTitleListSemaphore, m_kChatTitleSemaphore, m_kNewChatTitleSemaphore;
};

// The alliance's stream.
class UI_Page_Chat_League : public UI_Page_Chat_Stream {
 public:
  UI_Page_Chat_League();

 private:
  friend void Describe(engine::Class<UI_Page_Chat_League>& type);
};

// The world's stream.
class UI_Page_Chat_World_WeiXin : public UI_Page_Chat_Stream {
 public:
  UI_Page_Chat_World_WeiXin();

 private:
  friend void Describe(engine::Class<UI_Page_Chat_World_WeiXin>& type);
  void _onViewReleased() override { engine::RowList::shiftOff = true; }
};
