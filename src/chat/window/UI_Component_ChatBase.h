#pragma once

#include <optional>
#include <string>

#include "app/time/UT_Timer.h"
#include "chat/public/LC_ChatController.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/Fitters.h"
#include "engine/ui/widgets/RowList.h"
#include "stores/LC_SemaphoreManager.h"
#include "ui/core/UI_Base.h"
#include "ui/widgets/InlineText.h"

// A row of the public chat. It shows one record of the LC_ChatController, a message or a reply, and follows
// that record's translation and links. Rows come out of a pool: a page calls ReUse, then SetChatData.
class UI_Component_ChatBase : public UI_Base {
 public:
  using Title = LC_ChatController::Title;
  using Reply = LC_ChatController::Reply;
  using Link = std::shared_ptr<InlineText::HrefInfo>;

  virtual void ReUse();
  // With bNeedReply it stands in a list from which its replies can be opened.
  void SetChatData(int32_t iDataIndex, Title kTitle, bool bNeedReply);
  void SetChatData(int32_t iDataIndex, Reply kReply);
  virtual void RefreshContent() {}

  uint64_t GetSenderUID() const;  // 0 for the system
  int32_t pro_DataIndex() const { return m_iDataIndex; }
  Protocol::ChatChannelType pro_Channel() const { return m_eChatChannel; }
  Protocol::WorldChannelType pro_SubChannel() const { return m_eSubChannel; }
  bool pro_NeedReply() const { return m_bNeedReply; }
  uint64_t pro_TitileID() const { return m_kChatTitle ? m_kChatTitle->m_ulTitleID : 0; }
  bool pro_Translate() const { return m_bTranslateState; }
  void Setpro_Translate(bool bShown);  // the record remembers it

  // ---- Bound in the layout
  void OnButtonPlayerInfo();
  virtual void OnTextHrefHandler(const Link& /*kLink*/) {}
  virtual void OnShortProcessHandler() {}
  virtual void OnLongPressHandler() {}
  void OnPointerDownHandler() { _highlight(true); }
  void OnPointerUphandler() { _highlight(false); }

  // By how many rows that came in before it the last message in the list's view was moved on. One that has
  // left the list doesn't count.
  static int32_t MovedBy(const engine::RowList& kList);
  // Shows the tile on the world map, in place of all screens.
  static void _transferTilePosition(int32_t iTileID);

  // ---- Set by the page. One of the two records is null; the point is where the tools belong.
  engine::Callback<void(UI_Component_ChatBase*, Title, Reply)> m_kClickCallback;
  engine::Callback<void(UI_Component_ChatBase*, Title, Reply, engine::Vector3)> m_kLongPressCallback;
  std::string m_sCurPrefabName;  // the id that it was loaded by

  engine::Ref<engine::LayoutElement> m_kLayoutElement;

 protected:
  ChatRecord* _record() const;  // null while it is unbound
  bool _isOthers() const;       // neither the system's nor the player's
  void _refresh();
  void _watchTranslation();
  void _click() { m_kClickCallback(this, m_kChatTitle, m_kChatReply); }
  void _longPress();
  void _longPressUnlessSystem();

  virtual void _updateLogic();
  virtual void _initSemaphore() {}
  virtual void _setTranslateText() {}
  virtual void _refreshChatTitle() {}
  virtual void _refreshChatReply() {}
  virtual void _setContent(std::string /*kContent*/) {}
  void _requestTranslate();
  void _translateCallBack();

  // ---- Links (UI_Component_ChatBase_Links.cpp)
  void _parseChatHref(std::string_view kShown);
  void _followLink(const InlineText::HrefInfo& kLink);

  engine::Ref<engine::RectTransform> m_kMainNodeRectTransform;
  engine::Ref<engine::Transform> m_kToolsNode;
  engine::Ref<engine::Image> m_kMask;  // shows a press
  engine::Ref<engine::TextureImage> m_kHeadTexture, m_kHeadBoxTexture;
  engine::Ref<engine::Text> m_kSenderName, m_kSenderTime;
  engine::Ref<engine::Image> m_kKingWarTitle;

  bool m_bNeedReply = false;
  bool m_bTranslateState = false;
  int32_t m_iDataIndex = -1;
  uint64_t m_ulTitleID = 0;  // of a reply: its topic's
  Protocol::ChatChannelType m_eChatChannel{};
  Protocol::WorldChannelType m_eSubChannel{};
  Title m_kChatTitle;
  Reply m_kChatReply;

  // Where the message's links lead. Of several links of one kind the last counts.
  struct Links {
    int32_t m_iPositionTileID = 0;
    int32_t m_iShareMailType = 0;
    uint64_t m_ulReportMailID = 0;
    std::string m_sTargetName;     // whom the report is about,
    std::string m_sIsTargetLanID;  // and "true" if that is the id of a text
    uint64_t m_ulMarchActionID = 0;
    std::string m_kLeagueSecretChestUI;
  } m_kLinks;

 private:
  friend void Describe(engine::Class<UI_Component_ChatBase>& type);

  void OnStep() override;
  void _highlight(bool bPressed);
  static void _transferMailData(int32_t iMailType, uint64_t ulMailID);
  void _transferMarch();
  void _transferChest() const;

  std::optional<LC_Semaphore> m_kTranslateSemaphore;
  UT_Timer m_kTimer;
};
