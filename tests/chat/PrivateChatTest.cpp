#include "chat/ChatFixture.h"
#include "protocol/Mail.h"
#include "stores/social/AS_Chat.h"

namespace {

using Tag = LC_SemaphoreManager;
using testing::ElementsAre;

constexpr uint64_t ada = 100, bob = 100002;

struct PrivateChat : ChatFixture {
  static LC_SingleChatController& Chats() { return *LC_SingleChatController::Instance(); }
  static std::vector<std::string> Texts(const LC_SingleChatController::Messages& messages) {
    std::vector<std::string> texts;
    for (const auto& message : messages) texts.push_back(message->Content);
    return texts;
  }
  // Tells how many such requests there were so far.
  size_t Open(uint32_t index) {
    Chats().RequireChatRecordData(ada, index);
    Settle();
    EXPECT_TRUE(Changed(Tag::ST_PRIVATE_CHAT_RECORD_MESSAGE, ada));
    return Count("getPrivateChats");
  }
};

TEST_F(PrivateChat, FetchesEachPageOnceForEachPlayer) {
  ASSERT_EQ(Store<AS_Chat>()->GetMaxIndex(ada), 24u);
  EXPECT_EQ(Open(24), 1u);
  EXPECT_EQ(Open(24), 1u);
  EXPECT_EQ(Chats().GetRecordChatData(ada, 17).size(), 3u) << "down to the first missing one";
  EXPECT_EQ(Open(14), 2u);
  EXPECT_EQ(Open(4), 3u);
  EXPECT_EQ(Chats().GetRecordChatData(ada, 4).size(), 5u);
  EXPECT_EQ(Chats().GetRecordChatData(ada, 24).back()->ID, 15u);

  const auto summary = std::make_shared<Protocol::ST_PrivateChat_PB>();
  summary->Uid = ada;
  NW_DataForm news;
  news.AddEntry("as_chat",
                NW_Helper::SerializeInt32(1000) +
                    GamePBSerializer::Encode(Protocol::ST_Asset_Chat_PB{.PrivateChatList = {summary}}));
  Store<AS_Chat>()->ParseResponData(news);
  EXPECT_FALSE(Chats().GetRecordChatData(ada, 24).empty()) << "a summary may come without any message";

  Store<AS_UserInfo>()->SetUserID(2);
  EXPECT_EQ(Open(24), 4u);
}

TEST_F(PrivateChat, GoesBothWaysUntilItIsDeleted) {
  As("Bob", "addPrivateChat", {{"targetuid", "100001"}, {"content", "Hi"}});
  EXPECT_TRUE(Chats().SendChatMessage(bob, "Hello"));
  EXPECT_FALSE(Chats().SendChatMessage(bob, "Too soon"));
  Settle();
  EXPECT_TRUE(Changed(Tag::ST_PRIVATE_CHAT_NEW_MESSAGE, bob));
  EXPECT_TRUE(Store<AS_Chat>()->HaveNewChat(bob));
  Chats().RequireNewChatData(bob);
  Settle();
  EXPECT_THAT(Texts(Chats().GetNewChatData(bob, 0)), ElementsAre("Hello", "Hi"));
  EXPECT_FALSE(Store<AS_Chat>()->HaveNewChat(bob));
  EXPECT_TRUE(Changed(Tag::ST_PRIVATE_CHAT_NEW_MESSAGE, bob));
  Chats().RequireNewChatData(bob);
  Settle();
  EXPECT_FALSE(Changed(Tag::ST_PRIVATE_CHAT_NEW_MESSAGE, bob));
  EXPECT_FALSE(Chats().IsWaiting());

  Ask("sendLeagueGroupMail",
      {NW_Param::Numbers("touidlist", {bob}), NW_Param::String("content", "All of you")});
  Ask("removePrivateChat", {NW_Param::Numbers("uidlist", {bob})});
  EXPECT_FALSE(Store<AS_Chat>()->GetMyPrivateChatMap().Has(bob));
  EXPECT_TRUE(Chats().GetNewChatData(bob, 0).empty());
  Chats().RequireChatRecordData(ada, 24);
  Chats().DeleteChatData({ada});
  Settle();
  EXPECT_TRUE(Chats().GetRecordChatData(ada, 24).empty()) << "they came too late";
  sandbox->WithAccount("Bob", [](Account& account) {
    EXPECT_EQ(
        account.Get<Protocol::ST_Asset_Chat_PB>("as_chat")->PrivateChatList.back()->ChatList[0]->Content,
        "Hello");
    EXPECT_EQ(account.Get<Protocol::ST_MailAsset_PB>("as_mail")->mailList[0]->simple->content, "All of you");
  });
}

TEST_F(PrivateChat, SendsAgainAfterALostAnswer) {
  EXPECT_FALSE(Chats().SendChatMessage(ada, ""));
  EXPECT_EQ(Tip(), "Write something first.");
  EXPECT_FALSE(Chats().SendChatMessage(ada, std::string(201, 'a')));
  EXPECT_EQ(Tip(), "At most 200 characters.");

  server.On("/addPrivateChat", LoopbackServer::Answer::HangUp());
  EXPECT_TRUE(Chats().SendChatMessage(ada, "Lost"));
  Settle();
  Connect("addPrivateChat");
  app.Step(15);
  EXPECT_TRUE(Chats().SendChatMessage(ada, "Again"));
  Settle();
  Ask("getdirtydata");
  Chats().RequireNewChatData(ada);
  Settle();
  EXPECT_THAT(Texts(Chats().GetNewChatData(ada, 25)), ElementsAre("Well said! <#wink>", "Again"));
}

TEST_F(PrivateChat, TranslatesByTheLowBitsOfAnId) {
  constexpr uint64_t mail = (1ull << 32) + 7;
  std::string result;
  EXPECT_FALSE(Chats().GetTranslate("hello", ada, mail, result, true));
  Settle();
  EXPECT_TRUE(Changed(Tag::ST_MULTI_MAIL_TRANSLATE, ada, 7));
  EXPECT_TRUE(Chats().GetTranslate("hello", ada, mail, result, true));
  EXPECT_EQ(result, "HELLO");
  EXPECT_FALSE(Chats().GetTranslate("hello", ada, mail, result, false)) << "messages have their own";
}

}  // namespace
