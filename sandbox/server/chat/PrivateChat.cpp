// Each of two partners has his own copy of their conversation; its messages are numbered from 0.
#include <algorithm>

#include "protocol/Chat.h"
#include "server/Letters.h"
#include "server/Neighbours.h"
#include "server/Rules.h"
#include "server/chat/Chat.h"

using namespace Protocol;

namespace {

// Oldest first.
auto& Messages(World& world, const Account& owner, uint64_t partner) {
  return world.Shared<ST_PrivateChat_PB>(engine::Concat("conversation ", owner.Uid(), " ", partner)).ChatList;
}

std::shared_ptr<ST_PrivateChat_Content_PB> Translated(const Account& owner, World& world,
                                                      const ST_PrivateChat_Content_PB& message) {
  const auto read = std::make_shared<ST_PrivateChat_Content_PB>(message);
  read->Content = AsReadBy(owner, world, message.Content);
  return read;
}

ST_PrivateChat_PB* FindSummary(const ST_Asset_Chat_PB& own, uint64_t partner) {
  const auto found = std::ranges::find(own.PrivateChatList, partner, &ST_PrivateChat_PB::Uid);
  return found == own.PrivateChatList.end() ? nullptr : found->get();
}

// Adds it to the owner's copy. What his partner writes is unread.
const ST_PrivateChat_Content_PB& Deliver(World& world, Account& owner, uint64_t partner, uint64_t sender,
                                         const std::string& text, int64_t time) {
  auto& messages = Messages(world, owner, partner);
  const auto& message = messages.emplace_back(std::make_shared<ST_PrivateChat_Content_PB>());
  message->ID = messages.size() - 1;
  message->SenderUid = sender;
  message->Time = static_cast<uint64_t>(time);
  message->Content = text;

  const auto own = owner.Get<ST_Asset_Chat_PB>("as_chat");
  ST_PrivateChat_PB* summary = FindSummary(*own, partner);
  if (!summary) summary = own->PrivateChatList.emplace_back(std::make_shared<ST_PrivateChat_PB>()).get();
  const Sender other(world, partner);
  summary->Uid = partner;
  summary->Name = other.info.charName;
  summary->avatar = other.info.avatar;
  summary->avatarBoxID = other.info.avatarBoxID;
  summary->avatarID = other.Head();
  summary->LeagueName = other.info.leagueName;
  summary->FTime = message->Time;
  summary->ChatList = {Translated(owner, world, *message)};
  summary->NextId = messages.size();
  if (sender == partner) ++summary->NewCount;
  owner.Set("as_chat", *own);
  return *message;
}

// Tells how many were unread.
uint32_t MarkRead(Account& account, uint64_t partner) {
  const auto own = account.Get<ST_Asset_Chat_PB>("as_chat");
  ST_PrivateChat_PB* summary = FindSummary(*own, partner);
  const uint32_t unread = summary ? std::exchange(summary->NewCount, 0) : 0;
  if (unread > 0) account.Set("as_chat", *own);
  return unread;
}

Status Write(Request& request) {
  const uint64_t own = request.account.Uid(), partner = request.Number<uint64_t>("targetuid");
  const std::string text = request.Text("content");
  if (partner == 0 || partner == own || text.empty()) return Status::Refused;
  request.Reply("mychat", Deliver(request.world, request.account, partner, own, text, request.now));
  if (Account* other = request.world.FindAccount(partner))
    Deliver(request.world, *other, own, own, text, request.now);
  return Status::Done;
}

// From "startIdx" down. Whoever gets the newest message has read them all.
Status ListOlder(Request& request) {
  const auto partner = request.Number<uint64_t>("targetuid");
  const auto& messages = Messages(request.world, request.account, partner);
  if (size_t{request.Number("startIdx")} + 1 >= messages.size()) MarkRead(request.account, partner);
  ST_PrivateChat_PB page;
  for (size_t end = std::min(messages.size(), size_t{request.Number("startIdx")} + 1);
       end > 0 && page.ChatList.size() < request.Number("maxcount"); --end)
    page.ChatList.push_back(Translated(request.account, request.world, *messages[end - 1]));
  request.Reply("chatlist", page);
  return Status::Done;
}

// Down to the oldest unread one.
Status ListNew(Request& request) {
  const auto partner = request.Number<uint64_t>("targetuid");
  const auto& messages = Messages(request.world, request.account, partner);
  uint32_t unread = MarkRead(request.account, partner);
  ST_PrivateChat_PB page;
  for (auto each = messages.rbegin(); each != messages.rend() && unread > 0; ++each) {
    page.ChatList.push_back(Translated(request.account, request.world, **each));
    if ((*each)->SenderUid == partner) --unread;
  }
  request.Reply("chatlist", page);
  return Status::Done;
}

// The player may have changed his language since, and the servers their port.
Status ShowLastWords(Request& request) {
  const auto own = request.account.Get<ST_Asset_Chat_PB>("as_chat");
  for (const auto& summary : own->PrivateChatList) {
    summary->ChatList = {Translated(request.account, request.world,
                                    *Messages(request.world, request.account, summary->Uid).back())};
    summary->avatar = Sender(request.world, summary->Uid).info.avatar;
  }
  request.account.Set("as_chat", *own);
  return Status::None;
}

Status ReadAll(Request& request) {
  const auto own = request.account.Get<ST_Asset_Chat_PB>("as_chat");
  for (const auto& summary : own->PrivateChatList) MarkRead(request.account, summary->Uid);
  return Status::Done;
}

Status Remove(Request& request) {
  const auto partners = request.Message<ST_Uint64List_PB>("uidlist");
  const auto own = request.account.Get<ST_Asset_Chat_PB>("as_chat");
  for (const uint64_t partner : partners->list) {
    Messages(request.world, request.account, partner).clear();
    std::erase_if(own->PrivateChatList, [&](const auto& each) { return each->Uid == partner; });
  }
  request.account.Set("as_chat", *own);
  return Status::Done;
}

Status SendGroupMail(Request& request) {
  constexpr uint32_t textToAllAllies = 20002190;
  const Sender sender(request.world, request.account.Uid());
  const auto receivers = request.Message<ST_Uint64List_PB>("touidlist");
  for (auto& [name, account] : request.world.Accounts()) {
    if (&account != &request.account && std::ranges::count(receivers->list, account.Uid()) == 0) continue;
    const auto letters = account.Get<ST_MailAsset_PB>("as_mail");
    ST_MailData_PB& letter = AddLetter(*letters, textToAllAllies, sender.info.charName, request.now);
    letter.basic->mailtype = static_cast<uint32_t>(MailType::MT_LEAGUE_GROUP);
    letter.simple->senderId = sender.info.userId;
    letter.simple->content = request.Text("content");
    letter.simple->contentTips->paraString = {letter.simple->content};
    account.Set("as_mail", *letters);
  }
  return Status::Done;
}

// ---------------------------------------------------------------- the neighbours

Status AnswerPlayer(Request& request) {
  const auto own = request.account.Get<ST_Asset_Chat_PB>("as_chat");
  for (const auto& summary : own->PrivateChatList)
    if (const uint64_t partner = summary->Uid;
        summary->ChatList.front()->SenderUid != partner && !request.world.FindAccount(partner))
      Deliver(request.world, request.account, partner, partner, Saying(neighboursAnswer), request.now);
  return Status::None;
}

// A long conversation that the player has read, and a short one that he hasn't.
void Seed(Account& account, World& world, int64_t now) {
  constexpr int64_t talk[] = {20030030, 20030031, 20030032, 20030033, 20030034, 20030016};
  constexpr uint64_t ada = firstNeighbour, mira = firstNeighbour + 2;
  for (uint32_t i = 0; i < 25; ++i)
    Deliver(world, account, ada, i % 2 == 0 ? ada : account.Uid(), Saying(talk[i % std::size(talk)]),
            now - (i < 22 ? 86400 : 7200) + i * 60);
  MarkRead(account, ada);
  Deliver(world, account, mira, mira, Saying(20030035), now - 600);
}

}  // namespace

void AddPrivateChatRules(Rules& rules) {
  rules.OnNewAccount(Seed);
  rules.On("getdata", ShowLastWords);
  rules.On("addPrivateChat", Write);
  rules.On("getPrivateChats", ListOlder);
  rules.On("getNewPrivateChat", ListNew);
  rules.On("readAllPrivateChat", ReadAll);
  rules.On("removePrivateChat", Remove);
  rules.On("sendLeagueGroupMail", SendGroupMail);
  for (const char* poll : neighboursPolls) rules.On(poll, AnswerPlayer);
}
