#include "app/scenes/LC_SceneManager.h"
#include "app/time/UT_TimeManager.h"
#include "chat/private/LC_SingleChatController.h"
#include "chat/public/LC_ChatController.h"
#include "city/jobs/LC_LocalAction_ProduceResoure.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "net/NW_HandlerManager.h"
#include "protocol/Alliance.h"
#include "protocol/Chat.h"
#include "protocol/Common.h"
#include "stores/LC_SemaphoreManager.h"
#include "stores/city/AS_LocalAction.h"
#include "stores/city/AS_MainCityEvent.h"
#include "stores/city/AS_Statue.h"
#include "stores/player/AS_UserInfo.h"
#include "stores/social/AS_League.h"
#include "stores/social/AS_Mail.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"
#include "util/LC_Helper.h"
#include "world/alliance/LC_LeagueIndependDataManager.h"
#include "world/data/LC_WorldManager.h"
#include "world/marches/LC_GlobalActionManager.h"

// What answers of the game server do beside what their senders and the stores make of them. The stores still
// hold what was before the answer. A status that is missing reads as 0.

using engine::Concat;
using engine::Log;

namespace {

const NW_DataForm& Answer(const NW_Task& task) {
  return *task.m_kResponseData;
}
// What was sent.
const NW_DataForm& Request(const NW_Task& task) {
  static const NW_DataForm none;
  return task.kRequestCacheData() ? *task.kRequestCacheData() : none;
}
// 0 when it isn't known.
uint64_t Sent(const NW_Task& task, const char* key) {
  return Request(task).HaveKey(key) ? Request(task).GetUint64(key) : 0;
}
uint32_t Status(const NW_Task& task) {
  return Answer(task).GetUint32("status");
}
// For the two requests whose success is 0.
bool HasStatusZero(const NW_Task& task) {
  return Answer(task).HaveKey("status") && Status(task) == 0;
}
// Null when it is missing, which isn't worth a line in the log, or damaged.
template <class T>
std::shared_ptr<T> Find(const NW_Task& task, const char* key) {
  return Answer(task).HaveKey(key) ? Answer(task).GetProtocolBuff<T>(key) : nullptr;
}

void ShowTip(int32_t textId) {
  UI_TipManager::Instance()->RegisterTipTask(textId);
}
void Close(const char* screen) {
  UI_Manager::Instance()->UnLoadUISystem(screen);
}
void LogStatus(const char* handler, uint32_t status) {
  Log::Error(Concat("Func '", handler, "' status error,status=", status));
}

// ---- Time and polling

void _handler_ServerTime(const NW_Task& task) {
  if (const uint64_t seconds = Answer(task).GetUint64("st"))
    UT_TimeManager::Instance()->SetServerTime(seconds);
}

void _handler_UpdateAssets(const NW_Task& task) {
  if (const auto channels = Find<Protocol::ST_Chat_ChannelInfoList_PB>(task, "channelInfoList"))
    LC_ChatController::Instance()->ReceiveChatVersion(*channels);
  const auto news = Find<Protocol::ST_GlobalMessageList_PB>(task, "globalmessagelist");
  if (news && !news->messages.empty()) UI_TipManager::Instance()->ShowBroadcastTips(news);
}

// ---- The city

void _handler_ActionStart(const NW_Task& task) {
  if (const uint32_t status = Status(task); status != 1)
    Log::Warning(Concat("Action Request Error ", status));
}

void _handler_ActionEnd(const NW_Task& task) {
  if (const uint32_t status = Status(task); status != 1)
    return Log::Error(Concat("Action Request Error ", task.m_kNetAddress, "   status: ", status));
  const uint32_t id = Answer(task).GetUint32("actionid");
  if (const auto action = Store<AS_LocalAction>()->FindAction(id)) action->EndAction();
}

void _handler_ActionCommand(const NW_Task& task) {
  constexpr auto callForHelp = int32_t(Protocol::ActionType::AT_MISC_REQUEST_HELP);
  const bool isRefused = Answer(task).HaveKey("status") && Status(task) != 1;
  if (Request(task).GetInt32("actiontype") == callForHelp && !isRefused) ShowTip(11000003);
}

void _handler_Collectresource(const NW_Task& task) {
  if (!LC_SceneManager::Instance()->GetMainCity() || !Answer(task).HaveKey("actionid")) return;
  const AS_LocalAction& actions = *Store<AS_LocalAction>();
  const auto producing = [](LC_LocalAction_Base* action) {
    return dynamic_cast<LC_LocalAction_ProduceResoure*>(action);
  };
  const auto* collected = producing(actions.FindAction(Answer(task).GetUint32("actionid")));
  if (!collected) return;
  AS_LocalAction::Jobs all;
  actions.GetAllActionList(Protocol::ActionType::AT_PRODUCTION_RESOURCE, all);
  for (const auto& each : all)
    if (auto* action = producing(each); action && action->m_iCashType == collected->m_iCashType)
      action->PlayAnimation();
}

void _handler_SetBuildingActive(const NW_Task& task) {
  ShowTip(Status(task) == 1 ? 11000289 : 11000284);
  Close("UI_SYSTEM_ACTIVE_TIP");
}

void _handler_DailySign(const NW_Task& task) {
  if (Request(task).GetInt32("ctrl_type") == 1) _handler_SetBuildingActive(task);
}

void _handler_MainCityEvent(const NW_Task& task) {
  if (const uint32_t status = Status(task); status != 1)
    return Log::Error(
        Concat("主城事件出错, event_id:iStatus", status, "-", Request(task).GetUint64("event_id")));
  Store<AS_MainCityEvent>()->ParseResponData(Answer(task));
}

void _handler_MainCityBattle(const NW_Task& task) {
  if (Status(task) == 1) Store<AS_MainCityEvent>()->ParseResponData(Answer(task));
}

void _handler_handleStatue(const NW_Task& task) {
  if (HasStatusZero(task)) Store<AS_Statue>()->ParseResponData(Answer(task));
}

void _handler_UpgradeHero(const NW_Task& task) {
  if (Status(task) == 1) ShowTip(71258);
}

void _handler_SetLords(const NW_Task& task) {
  if (Status(task) == 1) ShowTip(11000068);
}

// ---- The world

void _handler_GetWorldInfo(const NW_Task& task) {
  LC_WorldManager::Instance()->RefreshWorldDataVersionList(task);
}
void _handler_GetWorldSimple(const NW_Task& task) {
  LC_WorldManager::Instance()->RefreshWorldDataSimpleInfoList(task);
}
void _handler_GetWorldDetail(const NW_Task& task) {
  LC_WorldManager::Instance()->RefreshWorldDataDetailInfo(task);
}
void _handler_GlobalAction(const NW_Task& task) {
  LC_GlobalActionManager::Instance()->ParseResponData(Answer(task));
}

void _hander_MoveCity(const NW_Task& task) {
  const auto player = Store<AS_UserInfo>();
  if (!player) return;
  if (Status(task) != 1) return ShowTip(11000470);
  const auto city = LC_WorldManager::Instance()->GetMyCityData();
  if (!city) return;
  const int32_t toTile = Request(task).GetInt32("x") + Request(task).GetInt32("y") * LC_Helper::WORLD_MAP_MUL;
  LC_WorldManager::Instance()->PlayMoveCity(city, player->MainCityTileID(), toTile);
}

// ---- The alliance

void _hander_CreateLeague(const NW_Task& task) {
  if (!HasStatusZero(task)) return;
  ShowTip(11000198);
  Close("UI_SYSTEM_LEAGUE_LIST");
}

void _handler_GmCmd(const NW_Task& task) {
  const auto gifts = Find<Protocol::ST_LeagueGiftList_PB>(task, "leaguegiftlist");
  const auto league = Store<AS_League>();
  if (gifts && league) league->RefreshLeagueDetailGiftList(*gifts);
}

void _handler_LeagueMessage(const NW_Task& task) {
  LC_LeagueIndependDataManager::Instance()->ReceiveLeagueMessage(task);
}
void _handler_LeagueHelp(const NW_Task& task) {
  LC_LeagueIndependDataManager::Instance()->ReceiveLeagueHelp(task);
}
void _handler_LeagueState(const NW_Task& task) {
  LC_LeagueIndependDataManager::Instance()->ReceiveLeagueState(task);
}

// ---- Battle reports

void _handler_GetBattleInfo(const NW_Task& task) {
  Store<AS_Mail>()->ParseBattleInfo(Answer(task));
}
void _handler_GetMultiBattleInfo(const NW_Task& task) {
  Store<AS_Mail>()->ParseMultiBattleInfo(Answer(task));
}

// ---- The chat

void _hander_ReceiveChatTitle(const NW_Task& task) {
  const uint32_t status = Status(task);
  if (status == 1) {
    if (const auto title = Answer(task).GetProtocolBuff<Protocol::ST_Chat_Title_PB>("chattitle"))
      LC_ChatController::Instance()->ReceiveChatTitle(Answer(task).GetInt32("channel"),
                                                      Answer(task).GetInt32("subchannel"), *title);
    return;
  }
  Log::Info(Concat("Func '_hander_ReceiveChatTitle' status error,status=", status));
  constexpr struct {
    uint32_t status;
    int32_t tip;
  } tips[] = {{2, 11000282}, {3, 11000283}, {4, 11000284}, {6, 11000285}, {7, 11000286}, {13, 11000421}};
  for (const auto& each : tips)
    if (each.status == status) ShowTip(each.tip);
}

void _hander_ReceiveChatTitleList(const NW_Task& task) {
  if (const uint32_t status = Status(task); status != 1)
    return LogStatus("_hander_ReceiveChatTitleList", status);
  const auto page = Find<Protocol::ST_Chat_TitleList_PB>(task, "chattitlelist");
  const int32_t type = Answer(task).GetInt32("type");
  if (!page || type == LC_ChatController::TYPE_IGNORED) return;
  LC_ChatController::Instance()->ReceiveChatTitleList(*page, Sent(task, "startindex"),
                                                      Sent(task, "chatversionid"));
  if (page->titleList.empty()) return;
  LC_Helper::MarkSemaphore(type == LC_ChatController::TYPE_NEWS ? LC_SemaphoreManager::ST_NEW_CHAT_TITLE
                                                                : LC_SemaphoreManager::ST_CHAT_CHANNEL_TITLE);
}

void _hander_ReceiveChatReplyList(const NW_Task& task) {
  if (const uint32_t status = Status(task); status != 1)
    return LogStatus("_hander_ReceiveChatReplyList", status);
  if (const auto page = Find<Protocol::ST_Chat_EntryList_PB>(task, "replylist"))
    LC_ChatController::Instance()->ReceiveChatReplayList(*page, Sent(task, "startindex"));
}

void _hander_ReceiveChatReply(const NW_Task& task) {
  if (const uint32_t status = Status(task); status != 1) return LogStatus("_hander_ReceiveChatReply", status);
  if (const auto reply = Answer(task).GetProtocolBuff<Protocol::ST_Chat_Entry_PB>("chatreply"))
    LC_ChatController::Instance()->ReceiveChatReplay(Answer(task).GetInt32("channel"),
                                                     Answer(task).GetUint64("titleid"), *reply);
}

void _hander_AddRraise(const NW_Task& task) {
  const uint32_t status = Status(task);
  if (status == 1)
    LC_ChatController::Instance()->ReceivePriase(Answer(task).GetUint64("titleid"),
                                                 Answer(task).GetUint32("praisecount"));
  else if (std::cmp_equal(status, int32_t(Protocol::RetChatType::RCT_HAVE_PRAISED)))
    LC_ChatController::Instance()->ReceivePriase(Sent(task, "titleid"), 0);  // the first answer was lost
}

void _hander_AddFollow(const NW_Task& task) {
  if (const uint32_t status = Status(task); status != 1) return LogStatus("_hander_AddFollow", status);
  ShowTip(11000384);
}

void _hander_RemoveFollow(const NW_Task& task) {
  if (const uint32_t status = Status(task); status != 1) return LogStatus("_hander_RemoveFollow", status);
  const uint64_t title = Answer(task).GetUint64("titleid");
  if (title == 0) return;
  ShowTip(11000385);
  LC_ChatController::Instance()->RemoveFollow(title);
}

void _hander_Translate(const NW_Task& task) {
  const auto result = Answer(task).GetProtocolBuff<Protocol::ST_TranslateResult_PB>("translateresult");
  if (!result) return;
  if (result->status != 1) return LogStatus("_hander_Translate", result->status);
  constexpr int32_t privateChat = 3, groupMail = 4;
  if (result->channelID == privateChat)
    LC_SingleChatController::Instance()->OnReceiveTranslateCallback(*result);
  else if (result->channelID == groupMail)
    LC_SingleChatController::Instance()->OnReceiveMultiMailTranslateCallback(*result);
  else
    LC_ChatController::Instance()->ReceiveTranslate(*result);
}

constexpr struct {
  const char* name;
  void (*handler)(const NW_Task&);
} handlers[] = {
    {"servertime", _handler_ServerTime},
    {"getdirtydata", _handler_UpdateAssets},
    {"actionstart", _handler_ActionStart},
    {"actionend", _handler_ActionEnd},
    {"actioncommand", _handler_ActionCommand},
    {"collectresource", _handler_Collectresource},
    {"handleDiamondMine", _handler_SetBuildingActive},
    {"handleAirship", _handler_DailySign},
    {"maincityevent", _handler_MainCityEvent},
    {"maincitybattle", _handler_MainCityBattle},
    {"handleStatue", _handler_handleStatue},
    {"upgradehero", _handler_UpgradeHero},
    {"setlords", _handler_SetLords},
    {"getworldinfo", _handler_GetWorldInfo},
    {"guestgetworldinfo", _handler_GetWorldInfo},
    {"getworldsimple", _handler_GetWorldSimple},
    {"guestgetworldsimple", _handler_GetWorldSimple},
    {"getworlddetail", _handler_GetWorldDetail},
    {"guestgetworlddetail", _handler_GetWorldDetail},
    {"globalaction", _handler_GlobalAction},
    {"movecity", _hander_MoveCity},
    {"leaguemovecity", _hander_MoveCity},
    {"CreateLeague", _hander_CreateLeague},
    {"gm", _handler_GmCmd},
    {"getleaguemessage", _handler_LeagueMessage},
    {"leaguehelpdetail", _handler_LeagueHelp},
    {"getleaguestatus", _handler_LeagueState},
    {"getbattleinfo", _handler_GetBattleInfo},
    {"getmutibattleinfo", _handler_GetMultiBattleInfo},
    {"addchattitle", _hander_ReceiveChatTitle},
    {"getchattitlelist", _hander_ReceiveChatTitleList},
    {"getchatreplylist", _hander_ReceiveChatReplyList},
    {"addchatreply", _hander_ReceiveChatReply},
    {"addpraise", _hander_AddRraise},
    {"addfollow", _hander_AddFollow},
    {"removefollow", _hander_RemoveFollow},
    {"translate", _hander_Translate},
};

}  // namespace

void NW_HandlerManager::_registerHandlers() {
  for (const auto& [name, handler] : handlers)
    _registerHandler(name, [handler = handler](NW_Task* task) {
      if (task->m_kResponseData) handler(*task);
    });
}
