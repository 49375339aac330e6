#include "chat/ChatFixture.h"

namespace {

using enum Protocol::ChatChannelType;
using enum Protocol::ChatContentType;
using enum Protocol::TranslateType;
using enum Protocol::WorldChannelType;
using Tag = LC_SemaphoreManager;

TEST(ChatStream, KeepsMessagesInOrderAndMarksPauses) {
  ChatStream stream;
  const auto add = [&](uint64_t id, uint64_t time) {
    const auto message = std::make_shared<LC_ChatTitle>();
    message->m_ulTitleID = id;
    message->m_ulSendTime = time;
    return stream.Add(message);
  };
  const auto rows = [&] {
    std::string ids;
    for (size_t i = 0; i < stream.Size(); ++i)
      ids += stream[i]->IsTimeLineGap() ? "-" : std::to_string(stream[i]->m_ulTitleID);
    return ids;
  };
  stream.SetInterval(300);
  add(5, 400);
  add(2, 100);
  EXPECT_EQ(rows(), "2-5");
  EXPECT_EQ(stream[1]->m_ulSendTime, 101u);
  EXPECT_FALSE(add(2, 100));
  add(3, 399);
  EXPECT_EQ(rows(), "235") << "the pause is filled";
  add(9, 2000);
  add(7, 1000);
  add(8, 10);
  EXPECT_EQ(rows(), "235-78-9");
  stream.SetInterval(1000);
  EXPECT_EQ(rows(), "23578-9");
}

TEST(ChatStream, KnowsWhereMessagesMayBeMissing) {
  ChatStream stream;
  const auto add = [&](std::initializer_list<uint64_t> ids, uint64_t before = 0) {
    std::vector<ChatStream::Title> page;
    for (const uint64_t id : ids) page.emplace_back(std::make_shared<LC_ChatTitle>())->m_ulTitleID = id;
    stream.AddPage(page, before);
    std::string rows;
    for (size_t i = 0; i < stream.Size(); ++i)
      rows += (stream.MayMissBefore(i) ? "?" : " ") + std::to_string(stream[i]->m_ulTitleID);
    return rows;
  };
  stream.SetInterval(1000);
  EXPECT_EQ(add({5, 3}), "?3 5");
  EXPECT_EQ(add({7, 6}), "?3 5 6 7");
  EXPECT_EQ(add({20, 19}), "?3 5 6 7?19 20");
  EXPECT_EQ(add({17, 15}, 19), "?3 5 6 7?15 17 19 20");
  EXPECT_EQ(add({9, 7}, 15), "?3 5 6 7 9 15 17 19 20") << "they meet what is known";
  EXPECT_EQ(add({}, 3), " 3 5 6 7 9 15 17 19 20") << "there is nothing older";
}

struct PublicChat : ChatFixture {
  void Tick() {
    chat.UpdateLogic(++now);
    Settle();
  }
  void OnTopic(const char* name, uint64_t id) { Ask(name, {NW_Param::ULong("titleid", id)}); }

  LC_ChatController& chat = *LC_ChatController::Instance();
  float now = 0;
};

TEST_F(PublicChat, PagesThroughAStreamAndFollowsItsNews) {
  Tick();
  EXPECT_EQ(Count("getchattitlelist"), 0u) << "nothing is open";
  chat.Setpro_CurChannel(CT_ALLIANCE);
  Tick();
  ASSERT_EQ(chat.GetChatTitleCount(CT_ALLIANCE), 11) << "with one pause";
  EXPECT_EQ(chat.GetChatTitle(CT_ALLIANCE, 10)->m_kLordIcon, "icon_hero_pilot");
  chat.RequestChatTitleList(CT_ALLIANCE, WCT_BEGIN, 11, 10, chat.GetLocalMinChatTitleVersion(CT_ALLIANCE), 0);
  Tick();
  EXPECT_EQ(chat.GetLocalMinChatTitleVersion(CT_ALLIANCE), 6u);
  EXPECT_FALSE(chat.CheckChannelVersion(CT_ALLIANCE, WCT_BEGIN));

  chat.SendChatTitleMessage(CT_ALLIANCE, WCT_BEGIN, CCT_CONTEXT, "Hello <#smile>");
  Settle();
  EXPECT_TRUE(Changed(Tag::ST_CHAT_CHANNEL_TITLE, 1));
  As("Bob", "addchattitle", {{"channel", "2"}, {"chatcontent", "Hello Ann"}});
  Ask("getdirtydata");
  EXPECT_TRUE(chat.CheckChannelVersion(CT_ALLIANCE, WCT_HOT));
  EXPECT_FALSE(chat.CheckChannelVersion(CT_WORLD_WX, WCT_BEGIN));
  chat.ResetChatChannelVersion(2, 0, 2);
  EXPECT_FALSE(chat.CheckChannelVersion(CT_ALLIANCE, WCT_BEGIN)) << "they were asked for";
  Settle();
  EXPECT_EQ(Last("getchattitlelist", "maxcount"), "3");
  EXPECT_TRUE(Changed(Tag::ST_NEW_CHAT_TITLE));
  EXPECT_FALSE(chat.CheckChannelVersion(CT_ALLIANCE, WCT_BEGIN));
  const auto newest = chat.GetNewestChatTitleList(CT_ALLIANCE);
  ASSERT_EQ(newest.size(), 23u);
  EXPECT_EQ(newest[0]->m_kPlayerName + newest[1]->m_kPlayerName + newest[2]->m_kPlayerName, "AdaBobAnn");

  const int32_t own = chat.GetChatTitleCount(CT_ALLIANCE) - 3;
  const auto translate = [&] {
    return chat.RequestTranslate(2, 0, 26, own, "Hello <#smile>", TT_CHAT_TITLE, 0);
  };
  EXPECT_FALSE(translate());
  Settle();
  EXPECT_TRUE(Changed(Tag::ST_ASSET_CHAT_TRANSLATE, 26));
  EXPECT_EQ(translate(), "HELLO <#smile>");

  Protocol::ST_Chat_ChannelInfoList_PB lower;
  lower.list = {std::make_shared<Protocol::ST_Chat_ChannelInfo_PB>()};
  lower.list[0]->channle = 2;
  const auto count = [&] {
    chat.ReceiveChatVersion(lower);
    chat.ResetChatChannelVersion(2, 0, 2);
    Settle();
    EXPECT_EQ(Last("getchattitlelist", "maxcount"), "10");
    return chat.GetNewestChatTitleList(CT_ALLIANCE).size();
  };
  EXPECT_EQ(count(), 23u) << "an old answer has come late";
  Tick();
  sandbox->WithWorld(
      [](World& world) { world.Shared<Protocol::ST_Chat_TitleList_PB>("chat 2").titleList.resize(4); });
  EXPECT_EQ(count(), 4u) << "the server counts anew";
  Tick();
  sandbox->WithWorld(
      [](World& world) { world.Shared<Protocol::ST_Chat_TitleList_PB>("chat 2").titleList.clear(); });
  EXPECT_EQ(count(), 4u) << "an empty page tells nothing";
}

TEST_F(PublicChat, KeepsTopicsAndTheirReplies) {
  chat.Setpro_CurChannel(CT_WORLD);
  chat.Setpro_SubChannel(WCT_NEWEST);
  chat.Setpro_CurChatTitleID(12);
  Tick();
  const auto topic = chat.GetChatTitle(CT_WORLD, WCT_NEWEST, 0);
  ASSERT_TRUE(topic);
  EXPECT_EQ(chat.GetChatReplayCount(12), 10);
  EXPECT_TRUE(chat.SendChatReplyMessage(CT_WORLD, WCT_NEWEST, CCT_CONTEXT, 12, "Mine"));
  Settle();
  EXPECT_EQ(topic->m_uiReplyCount, 13u);
  chat.RequestMoreReplies(12);
  Settle();
  ASSERT_EQ(chat.GetChatReplayCount(12), 13);
  EXPECT_EQ(chat.GetChatReplay(12, 12)->m_kChatContent, "Mine");
  EXPECT_FALSE(chat.SendChatReplyMessage(CT_WORLD, WCT_NEWEST, CCT_CONTEXT, 12, std::string(101, 'a')));
  EXPECT_EQ(Tip(), "At most 100 characters.");

  const uint32_t praises = topic->m_uiPraiseCount;
  OnTopic("addpraise", 12);
  OnTopic("addpraise", 12);
  EXPECT_EQ(topic->m_uiPraiseCount, praises + 1);
  EXPECT_EQ(chat.GetChatTitlePraiseCount(1, 1, 12), praises + 1);
  As("Ann", "addpraise", {{"titleid", "11"}});  // whose answer is lost
  OnTopic("addpraise", 11);
  EXPECT_EQ(chat.FindChatTitle(CT_WORLD, WCT_NEWEST, 11)->m_uiPriaised, 1u);

  chat.SendChatTitleMessage(CT_WORLD, WCT_NEWEST, CCT_CONTEXT, "New");
  Settle();
  chat.RequestChatTitleList(CT_WORLD, WCT_NEWEST, 9, 10, 0, 0);
  Settle();
  EXPECT_EQ(chat.GetChatTitleCount(CT_WORLD, WCT_NEWEST), 13) << "each once";
  EXPECT_EQ(chat.GetChatTitle(CT_WORLD, WCT_NEWEST, 0)->m_kChatContent, "New");

  OnTopic("addfollow", 12);
  chat.Setpro_SubChannel(WCT_FOLLOW);
  Tick();
  ASSERT_EQ(chat.GetChatTitleCount(CT_WORLD, WCT_FOLLOW), 1);
  EXPECT_EQ(chat.GetChatTitle(CT_WORLD, WCT_FOLLOW, 0)->m_uiPriaised, 1u);
  As("Ann", "removefollow", {{"titleid", "12"}});  // whose answer is lost
  Ask("getdirtydata");
  EXPECT_EQ(chat.GetChatTitleCount(CT_WORLD, WCT_FOLLOW), 0);
}

TEST_F(PublicChat, MissesNoMessage) {
  chat.Setpro_CurChannel(CT_ALLIANCE);
  Tick();
  for (int i = 0; i < 30; ++i) As("Bob", "addchattitle", {{"channel", "2"}, {"chatcontent", "Hello"}});
  Ask("getdirtydata");
  server.On("/getchattitlelist", LoopbackServer::Answer::Error(500, "Broken"));
  Tick();
  Connect("getchattitlelist");
  EXPECT_TRUE(chat.CheckChannelVersion(CT_ALLIANCE, WCT_BEGIN)) << "the answer was lost";
  Tick();
  EXPECT_FALSE(chat.CheckChannelVersion(CT_ALLIANCE, WCT_BEGIN));
  const auto newest = [&] { return chat.GetNewestChatTitleList(CT_ALLIANCE); };
  EXPECT_EQ(newest().size(), 20u);
  for (int i = 0; i < 3; ++i) {
    for (int32_t row = 1; row < chat.GetChatTitleCount(CT_ALLIANCE); ++row)
      chat.RequestMissing(CT_ALLIANCE, row);
    Settle();
  }
  ASSERT_EQ(newest().size(), newest().front()->m_ulTitleID - newest().back()->m_ulTitleID + 1);
  EXPECT_EQ(Count("getchattitlelist"), 6u);
}

TEST_F(PublicChat, FollowsTheBoardWhileItIsOpen) {
  chat.Setpro_CurChannel(CT_WORLD);
  chat.Setpro_SubChannel(WCT_NEWEST);
  chat.Setpro_CurChatTitleID(12);
  Tick();
  const auto topic = chat.FindChatTitle(CT_WORLD, WCT_NEWEST, 12);
  As("Bob", "addchattitle", {{"channel", "1"}, {"chatcontent", "Anybody here?"}});
  As("Bob", "addchatreply", {{"titleid", "12"}, {"chatcontent", "Yes"}});
  Ask("getdirtydata");
  Tick();
  EXPECT_EQ(chat.GetChatTitle(CT_WORLD, WCT_NEWEST, 0)->m_kChatContent, "Anybody here?");
  EXPECT_EQ(chat.GetChatTitleCount(CT_WORLD, WCT_NEWEST), 11);
  EXPECT_EQ(chat.GetChatReplayCount(12), 13) << "ten were known";
  EXPECT_EQ(topic->m_uiReplyCount, 13u);
}

TEST_F(PublicChat, FetchesAgainWhatTheMainScreenHasEmptied) {
  chat.Setpro_CurChannel(CT_WORLD);
  chat.Setpro_SubChannel(WCT_NEWEST);
  Tick();
  chat.ResetChatChannelVersion_InMainUI(CT_ALLIANCE, WCT_BEGIN);
  Settle();
  EXPECT_EQ(chat.GetChatTitleCount(CT_WORLD, WCT_NEWEST), 0);
  Tick();
  EXPECT_EQ(chat.GetChatTitleCount(CT_WORLD, WCT_NEWEST), 10);
  chat.Rest();
  chat.ResetChatChannelVersion_InMainUI(CT_ALLIANCE, WCT_BEGIN);
  EXPECT_FALSE(chat.CheckChannelVersion(CT_WORLD, WCT_NEWEST)) << "nobody looks at it";

  server.On("/getchattitlelist", LoopbackServer::Answer::Error(500, "Broken"));
  chat.ResetChatChannelVersion_InMainUI(CT_ALLIANCE, WCT_BEGIN);
  chat.SendChatTitleMessage(CT_ALLIANCE, WCT_BEGIN, CCT_CONTEXT, "Mine");
  Settle();
  EXPECT_TRUE(chat.CheckChannelVersion(CT_ALLIANCE, WCT_BEGIN)) << "the others are still missing";
}

TEST_F(PublicChat, FetchesTheRepliesBeforeThePlayersOwn) {
  for (int i = 0; i < 10; ++i) As("Bob", "addchatreply", {{"titleid", "12"}, {"chatcontent", "Yes"}});
  chat.Setpro_CurChannel(CT_WORLD);
  chat.Setpro_SubChannel(WCT_NEWEST);
  Tick();
  chat.Setpro_CurChatTitleID(12);
  for (int i = 0; i < 3; ++i) Tick();
  EXPECT_EQ(chat.GetChatReplayCount(12), 10) << "the others come as the player scrolls";
  chat.SendChatReplyMessage(CT_WORLD, WCT_NEWEST, CCT_CONTEXT, 12, "Mine");
  for (int i = 0; i < 5; ++i) Tick();
  EXPECT_EQ(chat.GetChatReplayCount(12), 23);
  EXPECT_EQ(Count("getchatreplylist"), 3u);
}

TEST_F(PublicChat, ReachesAllRepliesHoweverTheyAreNumbered) {
  sandbox->WithWorld([](World& world) {
    auto& replies = world.Shared<Protocol::ST_Chat_EntryList_PB>("replies 12").entryList;
    for (const auto& reply : replies) reply->entryIndex = reply->entryIndex * 2 + 1;
    replies.erase(replies.begin() + 4);
  });
  chat.Setpro_CurChannel(CT_WORLD);
  chat.Setpro_SubChannel(WCT_NEWEST);
  Tick();
  EXPECT_TRUE(chat.SendChatReplyMessage(CT_WORLD, WCT_NEWEST, CCT_CONTEXT, 12, "Mine"));
  for (int i = 0; i < 2; ++i) {
    chat.RequestMoreReplies(12);
    Settle();
  }
  EXPECT_EQ(chat.GetChatReplayCount(12), 12);
}

TEST_F(PublicChat, AsksAgainAtOnceOnlyAfterALostAnswer) {
  server.On("/getchattitlelist", {.body = Plain({{"status", NW_Helper::SerializeUint32(2)}})});
  chat.Setpro_CurChannel(CT_WORLD);
  chat.Setpro_SubChannel(WCT_MY_TOPICS);
  for (int i = 0; i < 2; ++i) {
    Tick();
    EXPECT_EQ(Count("getchattitlelist"), 1u) << "it was refused";
  }
  server.On("/getchattitlelist", LoopbackServer::Answer::Error(500, "Broken"));
  app.Step(15);
  Tick();
  Connect("getchattitlelist");
  for (int i = 0; i < 2; ++i) {
    Tick();
    EXPECT_EQ(Count("getchattitlelist"), 3u);
  }
}

TEST_F(PublicChat, SharesLinks) {
  const auto sent = [&] {
    Settle();
    return Last("addchattitle", "channel") + Last("addchattitle", "subchannel") +
           Last("addchattitle", "chattype") + " " + Last("addchattitle", "chatcontent");
  };
  chat.ShareMarch(77);
  EXPECT_EQ(sent(), "204 My troops are on their way: [-1#<&march_action_id=77>10000204]");
  chat.ShareLeagueSecretChest();
  EXPECT_EQ(sent(), "212 [-1#<&league_secret_chest=UI_SYSTEM_LEAGUE_TREASURE_BOX|user_name=Ann>11000508]");
  EXPECT_EQ(Tip(), "Your alliance was asked for help.");
  Run("LC_ChatController.Instance:ShareBattleReport(5, 77, LC_ChatController.ShareType.LST_WORLD_WX, "
      "'B]o|b', "
      "false)");
  EXPECT_EQ(sent(),
            "512 [-1#<&mailid=77;mailtype=5;target_name=B］o｜b;be_target_language_id=false>90000005]");
  EXPECT_EQ(
      Run("local chat = LC_ChatController.Instance "
          "return chat:ParseChatContent(chat:GetNewestChatTitleList(5)[1].m_kChatContent, 0):match('>(.*)]')")
          .Text(),
      "Spy report");
}

TEST_F(PublicChat, WordsTheMessagesOfTheSystem) {
  const std::pair<const char*, const char*> cases[] = {
      {"[1][Mira][1][0]", "Mira was promoted to Soldier."},
      {"[2][Mira][2147483647][0]", "[2][Mira][2147483647][0]"},
      {"[4][Mira][1][2]", "[4][Mira][1][2]"},
      {"[9][a][b][c]", "Levels 1 to 5 take part."},
      {"x [8][one][x][y] [8][two][x][y] [10][a][b][c]", "two"},
      {"plain", "plain"},
  };
  for (const auto& [content, text] : cases) EXPECT_EQ(chat.ParseSystemMessage(content), text);
}

}  // namespace
