#pragma once

#include "chat/window/UI_Component_Chat_InlieTextBase.h"
#include "engine/ui/widgets/Button.h"

// A topic of the world's board, with its praise, its number of replies and whether the player follows it.
class UI_Component_Chat_World : public UI_Component_Chat_InlieTextBase {
 public:
  // Shows the topic as the chat has it now.
  void ReplaceChatTitleData();
  float pro_HeightDelta() const;  // beyond that of one line

  // ---- Bound in the layout
  void OnButtonPraise();
  void OnButtonFollow();
  void OnShortProcessHandler() override { _click(); }
  void OnLongPressHandler() override { _longPressUnlessSystem(); }

 private:
  friend void Describe(engine::Class<UI_Component_Chat_World>& type);

  void _initSemaphore() override;
  void _updateLogic() override;
  void _refreshChatTitle() override;
  bool _isSystems() const override;
  void _textDirtyVerticesCallback() override { _fitCard(m_fDefaultBackgroundHeight); }
  void _rereadTopic();
  void _refreshFollowIcon();
  uint32_t _latestPraiseCount() const;
  void _send(const char* kRequest, const engine::Component& kButton) const;

  engine::Ref<engine::Image> m_kBackground, m_kPraiseIcon, m_kFollowIcon;
  engine::Ref<engine::SceneObject> m_kReplayNodeLine;  // parts it from the replies below
  engine::Ref<engine::Button> m_kPraiseButton, m_kFollowButton, m_kTranslateButton;
  engine::Ref<engine::Text> m_kPraiseValue, m_kReplyCount;
  float m_fDefaultBackgroundHeight = 275;

  struct Signals {
    LC_Semaphore m_kVersionSemaphore, m_kAddPraiseSemaphore, m_kChatReplySemaphore, m_kAssetSemaphore;
  };
  std::optional<Signals> m_kSignals;
};
