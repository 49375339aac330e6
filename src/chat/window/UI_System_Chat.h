#pragma once

#include "engine/ui/Images.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "protocol/Chat.h"
#include "ui/core/UI_Base.h"

class UI_Page_Chat_League;
class UI_Page_Chat_World;
class UI_Page_Chat_World_WeiXin;

// The window of the public chat: the board of topics and the two streams, behind three tabs.
class UI_System_Chat : public UI_Base {
 public:
  // The caller may give numbers: a channel and a LC_ChatController::DefaultType; to share a place also its
  // tile, the type of what stands there and its level, or else the selected tile is shared.
  void OnShow(const engine::Value::List& args) override;
  void OnClose() override;

  // ---- Bound in the layout
  void OnButtonExit();
  void OnButtonTranslate();
  void RefreshTranslateButton();  // and the rows; a topic's page has that switch, too
  void OnButtonWorldChannel() { _showChannel(Protocol::ChatChannelType::CT_WORLD); }
  void OnButtonLeagueChannel() { _showChannel(Protocol::ChatChannelType::CT_ALLIANCE); }
  void OnButtonWorldWeiXinChannel() { _showChannel(Protocol::ChatChannelType::CT_WORLD_WX); }

 private:
  friend void Describe(engine::Class<UI_System_Chat>& type);

  // Calls visit(channel, page, tab) for each.
  template <class Visitor>
  void _forEachPage(const Visitor& visit);
  void _showChannel(Protocol::ChatChannelType eChannel);

  engine::Ref<engine::Text> m_kTopText;
  engine::Ref<engine::Image> m_kAutoTranslateButton;
  engine::Ref<engine::Button> m_kWorldChannelButton, m_kLeagueChannelButton, m_kWorldWeiXinChannelButton;
  engine::Ref<UI_Page_Chat_World> m_kWorldChannelNode;
  engine::Ref<UI_Page_Chat_League> m_kLeagueChannelNode;
  engine::Ref<UI_Page_Chat_World_WeiXin> m_kWorldWeinXinChannelNode;
  Protocol::ChatChannelType m_eCurrentChannel{};
};
