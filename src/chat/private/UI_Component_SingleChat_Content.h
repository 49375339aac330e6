#pragma once

#include <optional>
#include <string>

#include "app/time/UT_Timer.h"
#include "engine/ui/layout/Fitters.h"
#include "stores/LC_SemaphoreManager.h"
#include "ui/core/UI_Base.h"
#include "ui/core/UI_FitterByOther.h"

namespace Protocol {
struct ST_CharSimpleInfo;
}

// One message of a private chat, or a mail to a group.
class UI_Component_SingleChat_Content : public UI_Base {
 public:
  void SetChatData(const std::string& strContent, uint64_t senderUid, uint64_t time, uint64_t contentId,
                   bool autoTranslate);
  void SetMultiMailFlag(bool bMultiMail) { m_bMultiMail = bMultiMail; }
  void ReUse();

  uint64_t GetSenderUid() const { return m_nSenderID; }
  const std::string& pro_SourceContent() const { return m_sOriginalContent; }
  bool pro_Translate() const { return m_bTranslateState; }
  float pro_PreferredHeight() const { return m_kBackgroundRectTrans->Size().y + 51; }

  // From the window it is switched on or off; otherwise it changes. The player's own messages never do.
  void TranslateHandler(bool bTranslate, bool fromParent);
  void CopyHandler() const;

  // ---- Bound in the layout
  void ActorHeadClickHandler();
  void OnLongPressHandler() { m_kLongPressCallBack(this); }
  void OnTranslateBtn() { TranslateHandler(false, false); }
  void OnTextHrefClickHandler(const std::shared_ptr<InlineText::HrefInfo>& kHrefData);

  engine::Callback<void(UI_Component_SingleChat_Content*)> m_kLongPressCallBack;

 private:
  friend void Describe(engine::Class<UI_Component_SingleChat_Content>& type);

  static constexpr float m_fOneLineHeight = 90;  // of the bubble

  void OnEnabled() override;
  void OnDisabled() override;
  void OnStep() override;
  void RefreshChatEntry();
  void RequestTranslate();
  void SetTranslateText();
  void _showSender();
  void _onUserInfo(const std::shared_ptr<Protocol::ST_CharSimpleInfo>& kInfo);
  void _setContent(const std::string& kContent);
  void _fit();
  void _parseHref(std::string_view kShown);

  engine::Ref<engine::RectTransform> m_kMainNode;  // as high as one line, in the middle of the row
  engine::Ref<engine::LayoutElement> m_kLayoutElement;
  engine::Ref<engine::TextureImage> m_kActorHead, m_kActorBox;
  engine::Ref<engine::Text> m_kSenderInfo, m_kSendDate;
  engine::Ref<InlineText> m_kInlieText;
  engine::Ref<engine::RectTransform> m_kBackgroundRectTrans;
  engine::Ref<UI_FitterByOther> m_kFitter;
  engine::Ref<engine::Image> m_kTranslateIcon;
  engine::Ref<engine::Text> m_kTranslateText;

  uint64_t m_nSenderID = 0, m_nSendTime = 0, m_nContentId = 0;
  std::string m_sOriginalContent;
  std::string m_sStrContent;  // what is shown
  int32_t m_iTileID = 0;
  uint64_t m_ulBattleReportMailID = 0, m_ulGActionID = 0;
  bool m_bTranslateState = false;
  bool m_bMultiMail = false;
  std::optional<LC_Semaphore> m_kTranslateSemaphore;  // of the translation that was asked for
  UT_Timer m_kTimer;
};
