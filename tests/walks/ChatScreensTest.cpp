// What the walk through the chat doesn't reach: other players, hostile texts, lost answers and rare links.
#include <set>

#include "app/scenes/LC_SceneManager.h"
#include "chat/public/LC_ChatController.h"
#include "chat/window/UI_Component_Chat_Single.h"
#include "chat/window/UI_Component_Chat_World.h"
#include "chat/window/UI_Page_Chat_World_Reply.h"
#include "engine/codecs/Text.h"
#include "engine/core/ClassInfo.h"
#include "engine/graphics/Screen.h"
#include "engine/ui/widgets/InputField.h"
#include "net/NW_NetworkManager.h"
#include "protocol/Alliance.h"
#include "protocol/Mail.h"
#include "protocol/Player.h"
#include "stores/social/AS_Chat.h"
#include "support/LateAnswers.h"
#include "ui/core/UI_Manager.h"
#include "walks/ChatScreens.h"

namespace {

using engine::Concat;
using enum Protocol::ChatChannelType;
using testing::ElementsAre;

struct ChatScreensTest : ChatScreens {
  void Say(const std::string& player, const std::string& text) {
    As(player, "addchattitle", {{"channel", "2"}, {"chattype", "1"}, {"chatcontent", text}});
  }
  // That field of the requests of that name since the last look.
  std::vector<std::string> Sent(const std::string& name, const std::string& field) {
    std::vector<std::string> values;
    for (const Request& request : TakeRequests())
      if (request.path == "/" + name) values.push_back(FieldOf(request.fields, field));
    return values;
  }
  void Write(const char* screen, const std::string& text) {
    Type({screen, "Bar/Field"}, text);
    Tap({screen, "Bar/Send"});
  }
  void TurnWheel(engine::Vector2 steps) {
    engine::Input::Current().Move(engine::Vector2(engine::Screen::Current().Size()) / 2);
    engine::Input::Current().TurnWheel(steps);
    Pass(0.5f);
  }
  float HeightOfRow(const std::string& text) {
    return InRowOf(text, "Bubble")->GetAbove<engine::LayoutElement>()->GetRect().Size().y;
  }
};

// What the main screen has asked for comes only when the chat is open, and the newest page after that.
TEST_F(ChatScreensTest, ItOpensAtTheNewestMessage) {
  LateAnswers late;
  std::atomic<int64_t> delay = 0;
  LogIn();
  Pass(3);
  TakeRequests();
  Server().SetTamperer([&](const std::string& path, std::string& /*answer*/) {
    return path != "/getchattitlelist" || late.Hold(engine::WallClock::UtcMilliseconds() + (delay += 700));
  });
  for (const char* text : {"One", "Two", "Three"}) Say("ann", text);
  WaitUntil([&] { return std::ranges::count(TakeRequestPaths(), "/getchattitlelist") > 0; });
  Tap({mainScreen, "Chat/Words"});
  for (int i = 0; i < 60; ++i) {
    late.SendDue();
    Step();
  }
  See(neighboursAnswer, 0);
  Server().SetTamperer({});
}

TEST_F(ChatScreensTest, TwoPlayersTalk) {
  Say("ann", "Is anybody there?");
  LogIn("bob");
  OpenChat("Alliance");
  SeeText(InRowOf("Is anybody there?", "Name"), "ann");
  Write(chat, "Here, Ann.");
  Tap(InRowOf("Is anybody there?", "Head"));
  Tap({"UI_SYSTEM_PLAYERINFO", "Message"});
  Pass(3);
  uint64_t bob = 0;
  OnServer([&](Account& account) { bob = account.Uid(); });
  As("ann", "addPrivateChat", {{"targetuid", std::to_string(bob)}, {"content", "Psst."}});
  See("Psst.");  // in a conversation that was empty
  Type({conversation, "Bar/Field"}, "Nothing");
  Tap({conversation, "Bar/Face"});
  Type({conversation, "FacesBar/Field"}, "");
  Tap({conversation, "FacesBar/Face"});
  EXPECT_EQ(See({conversation, "Bar/Field"})->Get<engine::InputField>()->Content(), "");
  Tap({conversation, "Bar/Face"});
  Pass(1);
  See("Psst.");
  Tap({conversation, "FacesBar/Face"});
  Type({conversation, "Bar/Field"}, "Just between us.");
  PressKey(engine::Key::Enter);
  InRowOf("Just between us.", "Bubble");
  As("ann", "addPrivateChat", {{"targetuid", std::to_string(bob)}, {"content", "Of course."}});
  See("Of course.");

  LogIn("ann");
  OpenChat("Alliance");
  SeeText(InRowOf("Here, Ann.", "Name"), "bob");
  Tap({chat, "Close"});
  Tap({mainScreen, "Conversations"});
  Tap("Of course.");
  SeeText(InRowOf("Just between us.", "Name"), "bob");
}

TEST_F(ChatScreensTest, TwoPlayersWriteFirst) {
  Say("ann", "Is anybody there?");
  LogIn("bob");
  OpenChat("Alliance");
  Tap(InRowOf("Is anybody there?", "Head"));
  Tap({"UI_SYSTEM_PLAYERINFO", "Message"});
  Pass(3);
  uint64_t bob = 0;
  OnServer([&](Account& account) { bob = account.Uid(); });
  Type({conversation, "Bar/Field"}, "Hello, Ann.");
  As("ann", "addPrivateChat", {{"targetuid", std::to_string(bob)}, {"content", "Hello, Bob."}});
  See({conversation, "Bar/Send"})->Get<engine::Button>()->Click();
  See("Hello, Ann.");
  See("Hello, Bob.");
}

TEST_F(ChatScreensTest, NoMessageIsLost) {
  LogIn();
  Server().LoseNextAnswer("/getchattitlelist");
  OpenChat("Alliance");
  See("On my way.");  // the newest, however late it comes
  for (int i = 11; i <= 40; ++i) Say("ann", Concat("Message ", i));
  See("Message 40");
  See(neighboursAnswer);
  std::set<std::string> seen;
  for (int i = 0; i < 40 && seen.size() < 30; ++i) {
    for (const std::string& text : VisibleTexts())
      if (text.starts_with("Message ")) seen.insert(text);
    Drag(high - engine::Vector2{0, 0.2f}, low + engine::Vector2{0, 0.2f});
    if (i == 1) {
      const std::string reading = *seen.begin();
      Say("ann", "Later");  // which doesn't take the player away from what he reads
      Pass(3);
      See(reading);
    }
  }
  EXPECT_EQ(seen.size(), 30u);
}

TEST_F(ChatScreensTest, NeighboursLeavePlayersToTheirTalk) {
  Say("ann", "Is anybody there?");
  LogIn("bob");
  SeeText({mainScreen, "Chat/Words"}, "Ada: Well said! [0#wink]");
  Say("ann", "Bob?");
  SeeText({mainScreen, "Chat/Words"}, "ann: Bob?");
  OpenChat("Alliance");
  Write(chat, "Here, Ann.");
  EXPECT_TRUE(See({chat, "Bar/Field"})->Get<engine::InputField>()->IsFocused()) << "for the next one";
  Tap({chat, "Close"});
  SeeText({mainScreen, "Chat/Words"}, "bob: Here, Ann.");
  Skip(900);
  Pass(5);
  SeeText({mainScreen, "Chat/Words"}, "bob: Here, Ann.");
}

TEST_F(ChatScreensTest, AClosedChatFetchesNothing) {
  Say("ann", "Good morning.");  // Ada answers that only
  LogIn();
  SeeText({mainScreen, "Chat/Words"}, "Ada: Well said! [0#wink]");
  for (const bool byButton : {true, false}) {
    const std::string words = byButton ? "Hello" : "Hello again";
    OpenChat("World");
    See("On my way.");
    byButton ? Tap({chat, "Close"}) : Back();
    SeeNoScreen(chat);
    EXPECT_NE(LC_ChatController::Instance()->pro_CurChannel(), CT_BEGIN) << "scripts may want to know";
    TakeRequests();
    for (const char* channel : {"2", "5"})
      As("ann", "addchattitle", {{"channel", channel}, {"chattype", "1"}, {"chatcontent", words}});
    Pass(5);
    EXPECT_THAT(Sent("getchattitlelist", "channel"),
                testing::AllOf(testing::Contains("2"), testing::Each("2")));
    SeeText({mainScreen, "Chat/Words"}, "ann: " + words);
  }
}

TEST_F(ChatScreensTest, NewsLeaveTheReaderWhereHeIs) {
  for (int id = 1; id <= 12; ++id) As("player", "addfollow", {{"titleid", std::to_string(id)}});
  LogIn();
  OpenChat("Alliance");
  See("On my way.");
  Say("ann", "Hurry!");
  See("Hurry!");
  Drag(high, low);  // while the view goes to it
  SeeNo("Hurry!", 0.1f);

  Tap({chat, "TopicsTab"});
  Tap({chat, "Followed_3"});
  Pass(1);
  Drag(low, high);
  const auto topics = See({chat, "Board/List"})->Get<engine::RowList>();
  const int first = topics->FirstIndex(), count = topics->Count();
  EXPECT_GT(first, 0);
  topics->Rows().back()->Get<UI_Component_Chat_World>()->OnButtonFollow();
  WaitUntil([&] { return topics->Count() == count - 1; });
  EXPECT_EQ(topics->FirstIndex(), first);
}

TEST_F(ChatScreensTest, TheWheelFetchesOlderMessages) {
  LogIn();
  OpenChat("World");
  See("On my way.");
  const int32_t rows = LC_ChatController::Instance()->GetChatTitleCount(CT_WORLD_WX);
  for (int i = 0; i < 2; ++i) TurnWheel({0, 20});
  WaitUntil([&] { return LC_ChatController::Instance()->GetChatTitleCount(CT_WORLD_WX) > rows; });
  Tap({chat, "Close"});

  Tap({mainScreen, "Conversations"});
  Tap("How is your city doing?");
  const auto messages = See({conversation, "Rows"});
  WaitUntil([&] { return messages->GetTransform().ChildCount() == 10; });
  Pass(2);
  TurnWheel({0, 20});
  WaitUntil([&] { return messages->GetTransform().ChildCount() == 20; });
}

TEST_F(ChatScreensTest, LongTextsCanBeRead) {
  std::string lines = "First line";
  for (int i = 2; i <= 30; ++i) lines += Concat("\nLine ", i);
  As("ann", "addchattitle", {{"channel", "1"}, {"chattype", "1"}, {"chatcontent", lines}});
  LogIn();
  OpenChat("Topics");
  Tap(InRowOf("First line", "Time"));
  Write(chat, "I see.");
  See("I see.");
  Picture("topic");
  const auto topic = See({chat, "Asked"})->Get<engine::ScrollView>();
  for (int i = 0; i < 3; ++i) DragBy({chat, "Asked"}, {0, 0.2f});
  EXPECT_LT(topic->VerticalPosition(), 0.01f);
  LongPress({chat, "Asked"});
  Tap({tools, "Copy"});
  Tap({chat, "Topic/Top/Close"});

  Tap({chat, "Publish"});
  Type({chat, "Editor/Field"}, lines.substr(0, 190));
  Picture("new-topic");
}

TEST_F(ChatScreensTest, BlanksAreNoMessage) {
  LogIn();
  OpenChat("Alliance");
  TakeRequests();
  Write(chat, " \u3000 ");
  See("Write something first.");
  EXPECT_TRUE(Sent("addchattitle", "chatcontent").empty());
  SeeNo("Write something first.");
  Write(chat, "Hello");
  const auto field = See({chat, "Alliance/Bar/Field"})->Get<engine::InputField>();
  WaitUntil([&] { return field->Content().empty(); });
  See({chat, "Alliance/Bar/Send"})->Get<engine::Button>()->Click();
  See("Write something first.");
}

TEST_F(ChatScreensTest, EachMessageHasItsOwnSender) {
  LogIn();
  Server().SetTamperer(
      [](const std::string& path, std::string&) { return path != "/getuserlistsimpleinfo"; });
  OpenChat("Alliance");
  const auto nameBeside = [&](const std::string& text) { return TextOf(InRowOf(text, "Name")); };
  for (const char* player : {"ann", "mallory", "ann", "grim"}) {
    const std::string text = Concat("I am ", player);
    Say(player, text);
    EXPECT_EQ(nameBeside(text), player);
  }
  Tap({chat, "Close"});
  Tap({mainScreen, "Conversations"});
  Tap("Welcome!");
  EXPECT_EQ(nameBeside("Welcome!"), "Mira");
  Picture("unanswered");
  Tap({conversation, "Close"});
  Tap({conversations, "Close"});

  // Names and portraits change everywhere within seconds.
  Server().SetTamperer({});
  OpenChat("Alliance");
  Write(chat, "And I?");
  EXPECT_EQ(nameBeside("And I?"), "player");
  As("ann", "changename", {{"name", "<i>Anna</i>"}});
  As("player", "changename", {{"name", "Paula"}});
  SeeText(InRowOf("I am ann", "Name"), "<\u034Fi>Anna<\u034F/i>");
  SeeText(InRowOf("And I?", "Name"), "Paula");
  Tap({chat, "Close"});
}

TEST_F(ChatScreensTest, NoMessageBreaksTheRows) {
  LogIn();
  OpenChat("Alliance");
  const float plain = HeightOfRow("On my way.");
  for (const std::string text :
       {"a<size=900>b</size>", "c<QUAD size=900 />", "d<\"s\"ize=900>e</size>", "f[-1#<quad size=900 />]"}) {
    Say("mallory", text);
    EXPECT_EQ(HeightOfRow(text.substr(0, 2)), plain) << text;
  }
  Say("mallory", "x" + std::string(199, 'W'));
  const auto words = InRowOf("xWWW", "Words"), bubble = InRowOf("xWWW", "Bubble");
  EXPECT_LT(words->Get<InlineText>()->PreferredHeight(), bubble->GetRect()->Size().y);
  EXPECT_GT(words->Get<InlineText>()->Generator().Lines().size(), 5u);
  Picture("hostile");
}

TEST_F(ChatScreensTest, FollowsEachKindOfLink) {
  LogIn();
  OpenChat("Alliance");
  auto follow = [&, number = 0](const std::string& parameters) mutable {
    const std::string name = Concat("Link number ", ++number, ".");
    Say("ann", Concat("[-1#<&", parameters, ">", name, "]"));
    Tap(InRowOf(name, "Bubble"));
  };
  for (const auto& [type, error] : {std::pair{5, "UI_SYSTEM_MAIL_SPY_REPORT"},
                                    {6, "UI_SYSTEM_MAIL_HUNT_REPORT"},
                                    {2, "Unknow Mail Type:MT_SYSTEM|Mail ID=77"}}) {
    ExpectError(error);  // the sandbox has no such screens
    follow(Concat("mailid=77;mailtype=", type));
  }
  for (const char* dead :
       {"tileid=abc", "mailid=0;mailtype=4", "league_secret_chest=UI_SYSTEM_BACKPACK|user_name=x"}) {
    follow(dead);
    EXPECT_TRUE(UI_Manager::Instance()->IsSystemUIInTop(chat)) << dead;
  }
  follow("march_action_id=7710000204");
  See("The march no longer exists.");
}

TEST_F(ChatScreensTest, WhoNeedsANameForAPlaceStaysInTheChat) {
  static constexpr const char *rename = "UI_SYSTEM_CHANGENAME", *guide = "UI_SYSTEM_RECOMMEND_TUTORIAL";
  OnServer([](Account& account) {
    const auto player = account.Get<Protocol::ST_CharBasic_PB>("as_charbasic");
    player->changeName = false;
    account.Set("as_charbasic", *player);
  });
  LogIn();
  OpenChat("Alliance");
  Tap(InRowOf("We meet here", "Bubble"));
  See({guide, "TalkModel"});
  Skip(20);
  Tap({guide, "Talk"});
  Type({rename, "NameField"}, "Rowan");
  Tap({rename, "Confirm"});
  SeeNoScreen(rename);
  Pass(3);
  EXPECT_TRUE(LC_SceneManager::Instance()->GetScene(SceneType::ST_MAIN_CITY));
  Tap(InRowOf("We meet here", "Bubble"));
  SeeNoScreen(chat);
  WaitUntil([] { return Distance(MiddleOfView(), {320.5f, 0, 310.5f}) < 2; });
}

TEST_F(ChatScreensTest, SharesWhatHappensOnTheWorldMap) {
  As("player", "changename", {{"name", "P]au|la"}});
  LogIn();
  EnterWorld();
  const auto mine = EntryOf(metalMine);
  DismissGuide(mine, "MINE");
  TapEntry(mine);
  Picture("menu");
  Tap({menu, "Share"});
  EXPECT_THAT(TextOf({chat, "Bar/Field"}),
              testing::HasSubstr(
                  Concat("[Metal field:(S:1,X:", int(PlaceOf(mine).x), ",Y:", int(PlaceOf(mine).z), ")]")));
  Tap({chat, "Close"});

  TapEntry(mine);
  Tap({menu, "Gather"});
  ConfirmOrder();
  OwnMarch();
  Tap({mainScreen, "March1"});
  Tap({menu, "Share"});
  See("Shared with your alliance.");
  OpenChat("Alliance");
  TapLink(InRowOf("My troops are on their way", "Words"));
  See("30 × ");
  Picture("march");
  Tap({"UI_SYSTEM_MARCH_INFO", "Go"});
  SeeNoScreen(chat);
  EXPECT_LT(Distance(MiddleOfView(), PlaceOf(mine)), 2);

  OpenChat("Alliance");
  LC_ChatController::Instance()->ShareLeagueSecretChest();
  Tap(InRowOf("P］au｜la asks for help", "Bubble"));
  SeeScreen("UI_SYSTEM_LEAGUE_TREASURE_BOX");
  SeeNoScreen(chat);
}

TEST_F(ChatScreensTest, OpensWithAText) {
  LogIn();
  LC_ChatController& client = *LC_ChatController::Instance();
  client.SetDefaultMessage(CT_ALLIANCE);
  SeeText({chat, "Alliance/Bar/Field"}, "Hello, I am player. Glad to be here!");
  UI_Manager::Instance()->LoadUISystem(chat);  // shown again
  See("On my way.");
  Tap({chat, "Close"});

  client.ShareLocation(LC_ChatController::ShareType::LST_WORLD, (12 << 20) + 88'305, 0, 0);
  SeeText({chat, "Editor/Field"}, "[Open ground:(S:12,X:305,Y:88)]");
  // The limit falls into the middle of the last character, or of a face.
  const auto field = See({chat, "Editor/Field"})->Get<engine::InputField>();
  for (const char* end : {"\U0001F600", "<#smile>"}) {
    field->SetContent(std::string(199, 'a') + end);
    EXPECT_EQ(field->Content(), std::string(199, 'a')) << end;
    SeeText({chat, "Editor/Bar/Left"}, "1");
  }
}

TEST_F(ChatScreensTest, WithoutAnAllianceItsTabOffersOne) {
  OnServer([](Account& account) { account.Set("as_league", Protocol::ST_LeagueAsset_PB()); });
  LogIn();
  OpenChat("Alliance");
  See("[IRW] Iron Wolves");
  Picture("list");
  Tap({"UI_SYSTEM_LEAGUE_LIST", "Alliance1/Join"});
  See("Welcome to Valley Watch!");
  Tap({chat, "AllianceTab"});
  See("On my way.");
}

TEST_F(ChatScreensTest, ATopicStaysWhatItIs) {
  const std::string answered = "How long do your walls hold?";
  for (const char* topic : {"11", "12"}) As("player", "addfollow", {{"titleid", topic}});
  LogIn();
  OpenChat("Topics");
  Tap({chat, "Followed_3"});
  Pass(1);
  Tap(InRowOf(answered, "Words"));
  See("Who has metal to spare?");
  // The player's own reply is the thirteenth, while ten are known.
  TakeRequests();
  Write(chat, "Mine hold.");
  SeeText({chat, "Question"}, "13");
  for (int i = 0; i < 2; ++i) Drag(low, high);
  EXPECT_THAT(Sent("getchatreplylist", "startindex"), testing::Contains("10"));
  Drag(low, high);
  EXPECT_THAT(Sent("getchatreplylist", "startindex"), testing::IsEmpty()) << "all are known";

  Tap({chat, "Question/UIComponent_Chat_World|/Card/Follow"});
  See("You no longer follow this topic.");
  SeeText({chat, "Question"}, "13");
  Tap({chat, "Question/UIComponent_Chat_World|/Card/Praise"});
  SeeText({chat, "Question"}, "7");
  SeeText({chat, "Question"}, answered);
}

TEST_F(ChatScreensTest, ATopicHearsOfReplies) {
  const auto reply = [this](const char* topic) {
    As("ann", "addchatreply", {{"titleid", topic}, {"chatcontent", "Well."}});
  };
  for (int i = 0; i < 30; ++i) reply("11"), reply("12");
  LogIn();
  OpenChat("Topics");
  Tap("How long do your walls hold?");
  SeeText({chat, "Question"}, "42");
  reply("12");
  SeeText({chat, "Question"}, "43");
  Server().LoseNextAnswer("/addchatreply");
  Write(chat, "Mine, too.");
  Pass(5);  // others come before it
  InRowOf("Mine, too.", "Words");
  Picture("own-reply");
  Write(chat, "And once more.");
  Tap({chat, "Close"});  // before the answer
  Tap("Show me your best hero!");
  Pass(2);
  EXPECT_TRUE(See({chat, "Answers/List"})->Get<engine::RowList>()->ShowsStart());
}

TEST_F(ChatScreensTest, WhatIsNotTranslatedStaysReadable) {
  LogIn();
  const auto translate = [&](const std::string& text, const std::string& capitals) {
    Server().LoseNextAnswer("/translate");
    for (int i = 0; i < 3; ++i) {  // on, off, and on again
      Tap(InRowOf(text, "Translate"));
      Pass(1);
    }
    See(capitals);
  };
  Tap({mainScreen, "Conversations"});
  Tap("How is your city doing?");
  Pass(1);
  translate("How is your city doing?", "HOW IS YOUR CITY DOING?");
  for (const char* screen : {conversation, conversations}) Tap({screen, "Close"});
  OpenChat("Alliance");
  translate("On my way.", "ON MY WAY.");
  Tap({chat, "Close"});

  Server().SetTamperer([](const std::string& path, std::string&) { return path != "/translate"; });
  OpenChat("Topics");
  Tap({chat, "AutoTranslate"});
  Pass(1);
  Tap("How long do your walls hold?");
  See("Who has metal to spare?");
  SeeText({chat, "Question"}, "How long do your walls hold?");
}

TEST_F(ChatScreensTest, ASharedReportIsItsOwners) {
  uint64_t ann = 0;
  OnServer("ann", [&](Account& account) {
    ann = account.Uid();
    const auto letters = account.Get<Protocol::ST_MailAsset_PB>("as_mail");
    letters->mailList.at(1)->simple->contentTips->paraUint32 = {67000008};  // a place, not a player
    account.Set("as_mail", *letters);
  });
  OnServer("player", [](Account& account) { account.Set("as_mail", Protocol::ST_MailAsset_PB()); });
  LogIn("player");
  OpenChat("Alliance");
  Say("ann", Concat("[-1#<&mailid=", (ann << 32) + 2, ";mailtype=4>Report]"));
  Tap(InRowOf("Report", "Bubble"));
  SeeText({"UI_SYSTEM_NEW_BATTLE_REPORT", "Page"}, "The mill was attacked");
  Picture("report");
  TapLink({"UI_SYSTEM_NEW_BATTLE_REPORT", "Body"});
  SeeText({"UI_SYSTEM_BattleECS", "Defender/Name"}, "ann");
  SeeText({"UI_SYSTEM_BattleECS", "Attacker/Name"}, "Wild machines");
}

TEST_F(ChatScreensTest, AConversationOutlivesLostAnswers) {
  LogIn();
  Tap({mainScreen, "Conversations"});
  Tap("Welcome!");
  See({conversation, "Bubble"});
  const auto field = See({conversation, "Bar/Field"})->Get<engine::InputField>();
  const auto send = See({conversation, "Bar/Send"})->Get<engine::Button>();
  const auto write = [&](const char* text) {
    field->SetContent(text);
    send->Click();
  };
  for (const char* text : {"First", "Second"}) write(text);
  EXPECT_EQ(field->Content(), "Second") << "the first was still on its way";
  See(neighboursAnswer);
  for (const char* text : {"Third", "Fourth"}) write(text);
  field->SetContent("Fourth, and more");
  See("Please wait a moment.");
  write("Fifth");
  See({conversation, "Bar/Face"})->Get<engine::Button>()->Click();
  SeeNo({conversation, "FacesBar"});  // or the text could be sent from there once more
  Tap({conversation, "Close"});

  TakeRequests();
  for (const char* path : {"/getPrivateChats", "/getNewPrivateChat"}) Server().LoseNextAnswer(path);
  Tap("How is your city doing?");
  See("A convoy is on its way.");
  EXPECT_THAT(Sent("getPrivateChats", "startIdx"), ElementsAre("24", "24"));
  Write(conversation, "Still there?");
  See(neighboursAnswer);  // which was lost at first
  Write(conversation, "Hello?");
  InRowOf("Hello?", "Bubble");
}

TEST_F(ChatScreensTest, ATextStaysUntilItIsAccepted) {
  OnServer("ann", [](Account&) {});  // an ally
  LogIn();
  const auto write = [&](const char* screen, const std::string& area, const char* request) {
    const std::string bar = screen == chat ? area + "/Bar" : "Bar";
    const engine::Ref<engine::InputField> field =
        See({screen, (area == "Editor" ? area : bar) + "/Field"})->Get<engine::InputField>();
    const engine::Ref<engine::Button> button = See({screen, bar + "/Send"})->Get<engine::Button>();
    const auto send = [&] {
      if (button) button->Click();
    };
    field->SetContent("Hello");
    Pass(2);  // until the page has all its messages
    TakeRequests();
    NW_NetworkManager& network = *NW_NetworkManager::Instance();
    const std::string server = network.GameServerUrl().substr(strlen("http://"));
    network.SetGameServerUrl("127.0.0.1:1");  // where nobody listens
    send();
    network.SetGameServerUrl(server);
    Pass(6);
    EXPECT_EQ(field->Content(), "Hello") << request;
    send();
    send();
    field->SetContent("HelloNext");  // he types on before the answer comes
    send();
    See("Please wait a moment.");
    Pass(6);
    ASSERT_TRUE(field && field->Owner()->ActiveInHierarchy()) << request;
    EXPECT_EQ(field->Content(), "Next") << request;
    EXPECT_EQ(Sent(request + 1, "uid").size(), 1u) << request;
    // The message itself tells when the answer doesn't. A mail has none.
    if (request != std::string("/sendLeagueGroupMail")) Server().LoseNextAnswer(request);
    send();
    Pass(0.3f);
    send();
    WaitUntil([&] { return !field || !field->Owner()->ActiveInHierarchy() || field->Content().empty(); });
    EXPECT_EQ(Sent(request + 1, "uid").size(), 1u) << request;
  };
  OpenChat("Alliance");
  write(chat, "Alliance", "/addchattitle");
  Tap({chat, "TopicsTab"});
  Tap({chat, "Publish"});
  write(chat, "Editor", "/addchattitle");
  Tap("How long do your walls hold?");
  write(chat, "Topic", "/addchatreply");
  for (int i = 0; i < 2; ++i) Tap({chat, "Close"});
  Tap({mainScreen, "Conversations"});
  Tap("Welcome!");
  write(conversation, "", "/addPrivateChat");
  for (const char* screen : {conversation, conversations}) Tap({screen, "Close"});
  Tap({mainScreen, "LeagueButton"});
  Tap({"UI_SYSTEM_LEAGUE_HELP", "Write"});
  write(conversation, "", "/sendLeagueGroupMail");
}

TEST_F(ChatScreensTest, AnAnswerConcernsOnlyItsOwnPlace) {
  LogIn();
  OpenChat("World");
  using enum SandboxServer::Reception;
  Server().SetReceiver([](const std::string& path) { return path == "/addchattitle" ? Lost : Read; });
  Write(chat, "Hello");
  Pass(1);
  Server().SetReceiver({});
  Tap({chat, "AllianceTab"});
  Write(chat, "Hello");
  InRowOf("Hello", "Bubble");
  Tap({chat, "WorldTab"});
  SeeText({chat, "Bar/Field"}, "Hello");

  Tap({chat, "TopicsTab"});
  Tap("How long do your walls hold?");
  const auto topic = See({chat, "Topic"})->Get<UI_Page_Chat_World_Reply>();
  const auto field = See({chat, "Bar/Field"})->Get<engine::InputField>();
  const auto reply = [&](uint64_t id, const char* text) {
    topic->Show({Protocol::WorldChannelType::WCT_NEWEST, id, 0});
    field->SetContent(text);
    topic->OnButtonSendReply();
  };
  TakeRequests();
  for (const uint64_t id : {12, 11}) reply(id, "Yes");
  reply(12, "No");
  topic->Show({Protocol::WorldChannelType::WCT_NEWEST, uint64_t{11}, 0});
  field->SetContent("Nobody knows.");
  Pass(1);
  EXPECT_EQ(field->Content(), "Nobody knows.");
  EXPECT_THAT(Sent("addchatreply", "titleid"), ElementsAre("12", "11", "12"));

  ExpectError("_hander_ReceiveChatReply");
  Server().SetReceiver([](const std::string& path) { return path == "/addchatreply" ? Refused : Read; });
  topic->OnButtonSendReply();
  Pass(0.3f);
  Server().SetReceiver({});
  topic->OnButtonSendReply();  // at once
  Pass(0.5f);
  EXPECT_EQ(field->Content(), "");
}

TEST_F(ChatScreensTest, TopicsShowAtOnceWhatIsDoneToThem) {
  const std::string topic = "Show me your best hero!";
  LogIn();
  OpenChat("Topics");
  InRowOf(topic, "Praise")->Get<engine::Button>()->Click();  // in the first moment
  SeeText(InRowOf(topic, "Praise"), "2");
  TapTwice(InRowOf(topic, "Follow"));
  Pass(1);
  EXPECT_EQ(Store<AS_Chat>()->pro_FollowCount(), 1);
}

TEST_F(ChatScreensTest, LinksLeadOnFromConversationsToo) {
  LogIn();
  Tap({mainScreen, "Conversations"});
  Tap("How is your city doing?");
  Write(conversation, "[-1#<&march_action_id=5>Rally]");
  Tap(InRowOf("Rally", "Bubble"));
  See("The march no longer exists.");
  See(neighboursAnswer);
  Write(conversation, "[Old mill:(S:1,X:320,Y:310)]");
  InRowOf("Old mill", "Bubble");
  Picture("place");
  Tap({conversation, "Close"});
  Picture("list");
  Tap(neighboursAnswer);
  const auto place = InRowOf("Old mill", "Bubble");
  const engine::Vector3 where = place->GetTransform().Position();
  Pass(0.3f);
  EXPECT_EQ(place->GetTransform().Position(), where) << "or it would slip away from a finger";
  Tap(place);
  WaitUntil([] { return LC_SceneManager::Instance()->GetCurrentShowSceneType() == SceneType::ST_WORLD; });
  SeeNoScreen(conversation);
}

TEST_F(ChatScreensTest, ReadsAndDeletesAllConversations) {
  LogIn();
  Tap({mainScreen, "Conversations"});
  See({conversations, "New"});
  Tap({conversations, "ReadAll"});
  SeeNo({conversations, "New"});
  SeeNo({conversations, "ReadAll"});
  Tap({conversations, "Manage"});
  Tap({conversations, "Delete"});
  See("Select a conversation first.");
  Tap({conversations, "All"});
  Tap({conversations, "Delete"});
  See("No conversations yet.");
}

TEST_F(ChatScreensTest, RowsThatNoScreenMakes) {
  LogIn();
  const auto rows = See({mainScreen, "HeaderNode"});
  // On the objects of a stream's row.
  const auto lineOf = [&]<class T>(const char* kind, T*) -> T& {
    const auto row = UI_Manager::Instance()->LoadUIComponent(kind);
    row->GetTransform().SetParent(&rows->GetTransform(), false);
    row->SetActive(false);
    UI_Component_ChatBase* former = row->Get<UI_Component_ChatBase>();
    T& line = row->Add<T>();
    for (const char* base : {"UI_Component_ChatBase", "UI_Component_Chat_InlieTextBase"})
      for (const auto& field : engine::ClassInfo::Find(base)->OwnFields())
        field.copy(static_cast<engine::Object*>(&line), static_cast<engine::Object*>(former));
    engine::DestroyNow(former);
    row->SetActive(true);
    line.OnShow({});
    line.SetChatData(0, "Hi <#smile>", 100, 0, 0, false);
    return line;
  };
  auto& partners = lineOf("UI_COMPONENT_CHAT_LEAGUE", static_cast<UI_Component_Chat_Single*>(nullptr));
  EXPECT_EQ(partners.Owner()->GetBelow<InlineText>()->Content(), "Hi [0#smile]");
  engine::Text& time = engine::SceneObject::NewRect("Time", &partners.GetTransform()).Add<engine::Text>();
  time.SetContent("once");
  engine::ClassInfo::Find("UI_Component_ChatBase")
      ->FindField("m_kSenderTime")
      ->write(static_cast<engine::Object*>(&partners), engine::Value(&time));
  Pass(1);
  EXPECT_EQ(time.Content(), "once") << "only topics and replies tell how long ago they were written";
  lineOf("UI_COMPONENT_CHAT_LEAGUE_OWN", static_cast<UI_Component_Chat_Single_Own*>(nullptr));
}

}  // namespace
