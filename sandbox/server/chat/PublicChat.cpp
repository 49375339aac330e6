// The messages of a channel are numbered from 1. Its version is their count, with that of the replies.
#include <algorithm>

#include "protocol/Chat.h"
#include "server/Neighbours.h"
#include "server/Rules.h"
#include "server/Tutorials.h"
#include "server/chat/Chat.h"

using namespace Protocol;

namespace {

using Titles = std::vector<std::shared_ptr<ST_Chat_Title_PB>>;
using Marks = std::vector<std::shared_ptr<ST_Asset_Chat_Item_PB>>;  // a player's topics of one kind
using enum ChatContentType;
using enum RetChatType;

constexpr auto board = int32_t(ChatChannelType::CT_WORLD), alliance = int32_t(ChatChannelType::CT_ALLIANCE),
               worldStream = int32_t(ChatChannelType::CT_WORLD_WX);

bool IsPublic(int32_t channel) {
  return channel == board || channel == alliance || channel == worldStream;
}
Status Refusal(RetChatType reason) {
  return static_cast<Status>(reason);
}

// Oldest first.
Titles& Messages(World& world, int32_t channel) {
  return world.Shared<ST_Chat_TitleList_PB>(engine::Concat("chat ", channel)).titleList;
}
auto& Replies(World& world, uint64_t topic) {
  return world.Shared<ST_Chat_EntryList_PB>(engine::Concat("replies ", topic)).entryList;
}
// The one that the request names; null when there is none.
ST_Chat_Title_PB* Topic(Request& request) {
  const Titles& topics = Messages(request.world, board);
  const auto id = request.Number<uint64_t>("titleid");
  return id >= 1 && id <= topics.size() ? topics[id - 1].get() : nullptr;
}

bool Has(const Marks& marks, uint64_t topic) {
  return std::ranges::find(marks, topic, &ST_Asset_Chat_Item_PB::titleID) != marks.end();
}
// False when it is marked already.
bool Mark(Account& account, Marks ST_Asset_Chat_PB::* kind, const ST_Chat_Title_PB& topic) {
  const auto own = account.Get<ST_Asset_Chat_PB>("as_chat");
  if (Has((*own).*kind, topic.titleID)) return false;
  const auto& mark = ((*own).*kind).emplace_back(std::make_shared<ST_Asset_Chat_Item_PB>());
  mark->titleID = topic.titleID;
  mark->lastReplyCount = topic.replyCount;
  account.Set("as_chat", *own);
  return true;
}

// ---------------------------------------------------------------- writing

struct Words {
  uint64_t sender;
  int64_t time;
  std::string text;
  ChatContentType type = CCT_CONTEXT;
};
Words WordsOf(const Request& request) {
  return {request.account.Uid(), request.now, request.Text("chatcontent"),
          ChatContentType{request.Number<int32_t>("chattype")}};
}

template <class Message>
Message& Append(World& world, std::vector<std::shared_ptr<Message>>& list, const Words& words) {
  const Sender sender(world, words.sender);
  Message& message = *list.emplace_back(std::make_shared<Message>());
  message.senderID = words.sender;
  message.sendTime = static_cast<uint64_t>(words.time);
  message.chatContent = words.text;
  message.chatType = static_cast<uint32_t>(words.type);
  message.Name = sender.info.charName;
  message.avatar = sender.info.avatar;
  message.avatarBoxID = sender.info.avatarBoxID;
  message.loardIcon = sender.Head();
  message.LeagueName = sender.info.leagueName;
  return message;
}

ST_Chat_Title_PB& Post(World& world, int32_t channel, const Words& words) {
  ST_Chat_Title_PB& message = Append(world, Messages(world, channel), words);
  message.titleID = Messages(world, channel).size();
  return message;
}

// Those who wrote the topic or follow it hear how many replies it has.
ST_Chat_Entry_PB& PostReply(World& world, ST_Chat_Title_PB& topic, const Words& words) {
  ST_Chat_Entry_PB& reply = Append(world, Replies(world, topic.titleID), words);
  reply.entryIndex = topic.replyCount++;
  for (auto& [name, account] : world.Accounts()) {
    const auto own = account.Get<ST_Asset_Chat_PB>("as_chat");
    for (Marks* marks : {&own->myTitleIDList, &own->followTitleIDList})
      for (const auto& mark : *marks)
        if (mark->titleID == topic.titleID && mark->lastReplyCount != topic.replyCount) {
          mark->lastReplyCount = topic.replyCount;
          account.Set("as_chat", *own);
        }
  }
  return reply;
}

Status AddTitle(Request& request) {
  const auto channel = request.Number<int32_t>("channel");
  if (!IsPublic(channel)) return Refusal(RCT_FORBID);
  const ST_Chat_Title_PB& message = Post(request.world, channel, WordsOf(request));
  if (channel == board) Mark(request.account, &ST_Asset_Chat_PB::myTitleIDList, message);
  CountForMissions(request.account, request.world, request.now, MissionKind::Messages);
  request.answer.AddUint32("channel", request.Number("channel"));
  request.answer.AddUint32("subchannel", request.Number("subchannel"));
  request.Reply("chattitle", message);
  return Status::Done;
}

// ---------------------------------------------------------------- what is done to a topic

Status AddReply(Request& request, ST_Chat_Title_PB& topic) {
  request.answer.AddUint32("channel", board);
  request.Reply("chatreply", PostReply(request.world, topic, WordsOf(request)));
  return Status::Done;
}

Status Praise(Request& request, ST_Chat_Title_PB& topic) {
  if (!Mark(request.account, &ST_Asset_Chat_PB::praiseTitleIDList, topic)) return Refusal(RCT_HAVE_PRAISED);
  request.answer.AddUint32("praisecount", ++topic.praiseCount);
  return Status::Done;
}

Status Follow(Request& request, ST_Chat_Title_PB& topic) {
  return Mark(request.account, &ST_Asset_Chat_PB::followTitleIDList, topic) ? Status::Done
                                                                            : Refusal(RCT_HAVE_FOLLOWED);
}

Status Unfollow(Request& request, ST_Chat_Title_PB& topic) {
  const auto own = request.account.Get<ST_Asset_Chat_PB>("as_chat");
  if (!std::erase_if(own->followTitleIDList,
                     [&](const auto& each) { return each->titleID == topic.titleID; }))
    return Refusal(RCT_NOT_FOLLOWED);
  request.account.Set("as_chat", *own);
  return Status::Done;
}

// ---------------------------------------------------------------- reading

template <class Message>
std::shared_ptr<Message> Translated(Request& request, const Message& message) {
  const auto read = std::make_shared<Message>(message);
  read->chatContent = AsReadBy(request.account, request.world, message.chatContent);
  // Photos have whole addresses, and the servers may have got another port since.
  read->avatar = Sender(request.world, message.senderID).info.avatar;
  return read;
}

template <class Message>
auto Page(Request& request, const std::vector<std::shared_ptr<Message>>& all, size_t start, size_t count) {
  std::vector<std::shared_ptr<Message>> page;
  for (size_t i = start; i < all.size() && page.size() < count; ++i)
    page.push_back(Translated(request, *all[i]));
  return page;
}

Status ListReplies(Request& request, ST_Chat_Title_PB& topic) {
  ST_Chat_EntryList_PB page;
  page.channle = board;
  page.titleID = topic.titleID;
  page.entryList = Page(request, Replies(request.world, topic.titleID), request.Number("startindex"),
                        request.Number("maxcount"));
  request.Reply("replylist", page);
  return Status::Done;
}

// A sub-channel of the board as this player sees it.
Titles Topics(Request& request, WorldChannelType subChannel) {
  using enum WorldChannelType;
  const auto own = request.account.Get<ST_Asset_Chat_PB>("as_chat");
  Titles topics = Messages(request.world, board);
  std::ranges::reverse(topics);
  std::erase_if(topics, [&](const auto& topic) {
    return (subChannel == WCT_FOLLOW && !Has(own->followTitleIDList, topic->titleID)) ||
           (subChannel == WCT_MY_TOPICS && !Has(own->myTitleIDList, topic->titleID));
  });
  if (subChannel == WCT_HOT) std::ranges::stable_sort(topics, std::greater(), &ST_Chat_Title_PB::praiseCount);
  for (auto& topic : topics) {
    topic = std::make_shared<ST_Chat_Title_PB>(*topic);
    topic->praised = Has(own->praiseTitleIDList, topic->titleID);
  }
  return topics;
}

// Newest first. Later pages of the board go by position, those of a stream by the oldest id that the client
// has.
Status ListTitles(Request& request) {
  ST_Chat_TitleList_PB page;
  page.channle = request.Number<int32_t>("channel");
  page.subChannel = request.Number<int32_t>("subchannel");
  if (!IsPublic(page.channle)) return Refusal(RCT_FORBID);
  const size_t start = request.Number("startindex"), count = request.Number("maxcount");
  if (page.channle == board) {
    page.titleList = Page(request, Topics(request, WorldChannelType{page.subChannel}), start, count);
  } else {
    const Titles& all = Messages(request.world, page.channle);
    const uint64_t below = start == 0 ? UINT64_MAX : request.Number<uint64_t>("chatversionid");
    for (auto each = all.rbegin(); each != all.rend() && page.titleList.size() < count; ++each)
      if ((*each)->titleID < below) page.titleList.push_back(Translated(request, **each));
  }
  request.answer.AddUint32("type", request.Number("type"));
  request.Reply("chattitlelist", page);
  return Status::Done;
}

Status TellVersions(Request& request) {
  constexpr std::pair<int32_t, int32_t> channels[] = {{board, 1}, {board, 2},    {board, 3},
                                                      {board, 4}, {alliance, 0}, {worldStream, 0}};
  ST_Chat_ChannelInfoList_PB versions;
  for (const auto& [channel, subChannel] : channels) {
    const auto& version = versions.list.emplace_back(std::make_shared<ST_Chat_ChannelInfo_PB>());
    version->channle = channel;
    version->childChannle = subChannel;
    version->version = Messages(request.world, channel).size();
    for (const auto& topic : Messages(request.world, channel)) {
      version->version += topic->replyCount;
      if (topic->praiseCount == 0) continue;
      const auto& counts =
          version->worldChatTitleList.emplace_back(std::make_shared<ST_WorldChatTitleInfo_PB>());
      counts->chatTitleID = topic->titleID;
      counts->praiseCount = topic->praiseCount;
      counts->replayCount = topic->replyCount;
    }
  }
  request.Reply("channelInfoList", versions);
  return Status::None;
}

// ---------------------------------------------------------------- the neighbours

// Where several play, one answer in ten minutes is enough: the main screen shows the newest message only,
// which is to be theirs.
bool WantsAnswer(World& world, const Titles& all) {
  constexpr uint64_t tenMinutes = 600;
  if (all.empty() || !world.FindAccount(all.back()->senderID)) return false;
  return world.Accounts().size() == 1 || std::ranges::none_of(all, [&](const auto& each) {
           return each->chatContent == Saying(neighboursAnswer) &&
                  each->sendTime + tenMinutes > all.back()->sendTime;
         });
}

Status AnswerPlayers(Request& request) {
  for (const int32_t channel : {alliance, worldStream})
    if (WantsAnswer(request.world, Messages(request.world, channel)))
      Post(request.world, channel, {firstNeighbour, request.now, Saying(neighboursAnswer)});
  return Status::None;
}

void Seed(World& world, int64_t now) {
  constexpr int64_t talk[] = {20030010, 20030011, 20030012, 20030013, 20030014, 20030015, 20030016};
  constexpr int64_t questions[] = {20030020, 20030021, 20030022, 20030023, 20030024, 20030025};
  // A talk about the last question
  constexpr int64_t answers[] = {20030013, 20030014, 20030011, 20030012, 20030015, 20030019,
                                 20030016, 20030034, 20030032, 20030033, 20030002, 20030001};
  constexpr int64_t minute = 60, hour = 3600;
  for (const int32_t channel : {alliance, worldStream}) {
    for (uint32_t i = 0; i < 21; ++i)
      Post(world, channel,
           {firstNeighbour + i % 3, now - 3 * hour + i * minute,
            Saying(talk[(i + channel) % std::size(talk)])});
    Post(world, channel, {0, now - 4 * minute, "[1][Mira][2][0]", CCT_SYSTEM});
    Post(world, channel, {firstNeighbour, now - 3 * minute, Saying(20030017)});
    Post(world, channel, {firstNeighbour + 2, now - 2 * minute, Saying(20030018)});
    Post(world, channel, {firstNeighbour + 1, now - minute, Saying(20030019)});
  }
  for (uint32_t i = 0; i < 12; ++i)
    Post(world, board,
         {firstNeighbour + i, now - (12 - i) * hour, Saying(questions[i % std::size(questions)])})
        .praiseCount = i * 5 % 7;
  for (uint32_t i = 0; i < std::size(answers); ++i)
    PostReply(world, *Messages(world, board).back(),
              {firstNeighbour + i % 5, now - (12 - i) * minute, Saying(answers[i])});
}

}  // namespace

void AddPublicChatRules(Rules& rules) {
  const auto onTopic = [&](const char* name, Status (*rule)(Request&, ST_Chat_Title_PB&)) {
    rules.On(name, [rule](Request& request) {
      ST_Chat_Title_PB* topic = Topic(request);
      if (!topic) return Refusal(RCT_CHAT_EXPIRED_OR_NO_EXIST);
      request.answer.AddUint64("titleid", topic->titleID);
      return rule(request, *topic);
    });
  };
  rules.OnNewWorld(Seed);
  rules.On("addchattitle", AddTitle);
  rules.On("getchattitlelist", ListTitles);
  onTopic("addchatreply", AddReply);
  onTopic("getchatreplylist", ListReplies);
  onTopic("addpraise", Praise);
  onTopic("addfollow", Follow);
  onTopic("removefollow", Unfollow);
  for (const char* poll : neighboursPolls) rules.On(poll, AnswerPlayers);
  rules.OnEveryRequest(TellVersions);
}
