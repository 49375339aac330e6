#include "chat/Classes.h"

#include "chat/private/UI_SingleChat.h"
#include "chat/private/UI_SingleChatPlayerInfo.h"
#include "chat/public/LC_ChatController.h"
#include "chat/window/UI_Component_Chat_League.h"
#include "chat/window/UI_Component_Chat_Single.h"
#include "chat/window/UI_Component_Chat_TimeLine_Gap.h"
#include "chat/window/UI_Page_Chat_Stream.h"
#include "chat/window/UI_Page_Chat_World.h"
#include "chat/window/UI_System_Chat.h"
#include "chat/window/UI_System_ChatTools.h"
#include "engine/core/Class.h"

void RegisterChatClasses() {
  engine::Register<LC_ChatTitle>();
  engine::Register<LC_ChatController>();
  engine::Register<UI_Component_ChatBase>();
  engine::Register<UI_Component_Chat_InlieTextBase>();
  engine::Register<UI_Component_Chat_World>();
  engine::Register<UI_Component_Chat_World_Reply>();
  engine::Register<UI_Component_Chat_League>();
  engine::Register<UI_Component_Chat_League_Own>();
  engine::Register<UI_Component_Chat_League_System>();
  engine::Register<UI_Component_Chat_TimeLine_Gap>();
  engine::Register<UI_Component_Chat_Single>();
  engine::Register<UI_Component_Chat_Single_Own>();
  engine::Register<UI_Component_Chat_Single_Face>();
  engine::Register<UI_Component_Chat_Emoji>();
  engine::Register<UI_System_ChatTools>();
  engine::Register<UI_Page_Chat_Expression>();
  engine::Register<UI_Page_Chat_Stream>();
  engine::Register<UI_Page_Chat_League>();
  engine::Register<UI_Page_Chat_World_WeiXin>();
  engine::Register<UI_Page_Chat_World_Editor>();
  engine::Register<UI_Page_Chat_World_Reply>();
  engine::Register<UI_Page_Chat_World>();
  engine::Register<UI_System_Chat>();
  engine::Register<UI_Component_SingleChat_Content>();
  engine::Register<UI_SingleChatExpressionPanel>();
  engine::Register<UI_SingleChat>();
  engine::Register<UI_Component_SingleChatPlayerInfoItem>();
  engine::Register<UI_SingleChatPlayerInfo>();
}
