#include "app/GameMain.h"
#include "chat/public/ChatMarkup.h"
#include "chat/public/LC_ChatController.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "net/NW_Request.h"
#include "stores/player/AS_UserInfo.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"

using engine::Concat;
using enum Protocol::ChatChannelType;
using enum Protocol::ChatContentType;
using enum Protocol::WorldChannelType;

namespace {

Protocol::ChatChannelType ChannelOf(LC_ChatController::ShareType type) {
  using enum LC_ChatController::ShareType;
  return type == LST_LEAGUE ? CT_ALLIANCE : type == LST_WORLD_WX ? CT_WORLD_WX : CT_WORLD;
}

// The window gets all its arguments as numbers.
template <class... Arguments>
void OpenWindow(Arguments... arguments) {
  UI_Manager::Instance()->LoadUISystem("UI_SYSTEM_CHAT", UI_Manager::LoadCallback(),
                                       engine::Rest{engine::Value(static_cast<int32_t>(arguments))...});
}

// It shows the text of that id, so that each reader sees it in his own language.
std::string Link(const std::string& parameters, int32_t text) {
  return Concat("[-1#<&", parameters, ">", text, "]");
}

}  // namespace

void LC_ChatController::SetDefaultMessage(ChatChannelType eChannel) {
  OpenWindow(eChannel, DefaultType::DT_WELCOME);
}

void LC_ChatController::ShareLocation(ShareType eType) {
  OpenWindow(ChannelOf(eType), DefaultType::DT_SHARE);
}

void LC_ChatController::ShareLocation(ShareType eType, int32_t iTileID, int32_t iWorldEntryTypeID,
                                      int32_t iWorldEntryLevel) {
  OpenWindow(ChannelOf(eType), DefaultType::DT_SHARE, iTileID, iWorldEntryTypeID, iWorldEntryLevel);
}

void LC_ChatController::ShareBattleReport(int32_t iMailType, uint64_t ulMailID, ShareType eType,
                                          const std::string& kTarget, bool bTargetIsTextID,
                                          NW_Task::CallBack callback) {
  const int32_t text = iMailType == 5 ? 90000005 : iMailType == 6 ? 90000006 : 90000004;
  const std::string parameters =
      Concat(MAIL_ID, "=", ulMailID, ";", MAIL_TYPE, "=", iMailType, ";", TARGET_NAME, "=",
             markup::AsParameter(kTarget), ";", BE_TARGET_LAN_ID, bTargetIsTextID ? "=true" : "=false");
  SendChatTitleMessage(ChannelOf(eType), WCT_NEWEST, CCT_BATTLE_REPORT, Link(parameters, text),
                       std::move(callback));
}

void LC_ChatController::ShareMarch(uint64_t ulMarchID, NW_Task::CallBack callback) {
  constexpr int32_t textOnTheirWay = 11000301, textShow = 10000204;
  SendChatTitleMessage(
      CT_ALLIANCE, WCT_BEGIN, CCT_MASS,
      LC_DBHelper::GetString(textOnTheirWay) + Link(Concat(MARCH_ID, "=", ulMarchID), textShow),
      std::move(callback));
}

void LC_ChatController::ShareLeagueSecretChest() {
  constexpr int32_t textAsksForHelp = 11000508, textAllianceAsked = 11000290;
  const std::string parameters = Concat(LEAGUE_SECRET_CHEST, "=UI_SYSTEM_LEAGUE_TREASURE_BOX|", USER_NAME,
                                        "=", markup::AsParameter(Store<AS_UserInfo>()->UserName()));
  const auto onAnswer = [](NW_Task* task) {
    if (NW_Request::IsAccepted(*task)) UI_TipManager::Instance()->RegisterTipTask(textAllianceAsked);
    return true;
  };
  SendChatTitleMessage(CT_ALLIANCE, WCT_NEWEST, CCT_BATTLE_REPORT, Link(parameters, textAsksForHelp),
                       onAnswer);
}
