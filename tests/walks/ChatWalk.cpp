#include "app/scenes/LC_SceneManager.h"
#include "chat/public/LC_ChatController.h"
#include "protocol/Mail.h"
#include "util/UT_ClipboardTools.h"
#include "walks/ChatScreens.h"

namespace {

using engine::Vector2;
using enum Protocol::ChatChannelType;

struct ChatWalk : ChatScreens {
  void Streams() {
    OpenChat("World");
    See("On my way.");
    See("Mira was promoted");
    Picture("world", 1.5f);
    const int32_t rows = LC_ChatController::Instance()->GetChatTitleCount(CT_WORLD_WX);
    Drag(low + Vector2{0, 0.5f}, low);
    WaitUntil([&] { return LC_ChatController::Instance()->GetChatTitleCount(CT_WORLD_WX) == rows + 10; });
    Picture("older", 1.5f);

    Tap({chat, "AllianceTab"});
    See("On my way.");
    Type({chat, "Bar/Field"}, "Hello, allies ");
    Tap({chat, "Bar/Face"});
    Tap({chat, "cool"});
    Picture("faces");
    Tap({chat, "Faces/Done"});
    Tap({chat, "Bar/Send"});
    EXPECT_TRUE(InRowOf("Hello, allies", "UI_Component_Chat_League_Own|"));
    Type({chat, "Bar/Field"}, "And again");
    Tap({chat, "Bar/Send"});
    See("Please wait a moment.");
    See(neighboursAnswer);
    Picture("alliance", 3);

    Tap(InRowOf("On my way.", "Translate"));
    See("ON MY WAY.");
    See("Well earned, Mira!");
    Tap({chat, "AutoTranslate"});
    See("WELL EARNED, MIRA!");
    Picture("translated");
    Tap({chat, "AutoTranslate"});

    LongPress(InRowOf("On my way.", "Bubble"));
    See({tools, "Copy"});
    SeeNo({tools, "Reply"});
    Picture("tools");
    Tap({tools, "Report"});
    SeeText({"UI_SYSTEM_REPORT", "Quote"}, "On my way.");
    Picture("report");
    Tap({"UI_SYSTEM_REPORT", "Send"});
    See("Thank you. We will look into it.");
    SeeNoScreen("UI_SYSTEM_REPORT");
    LongPress(InRowOf("Hello, allies", "Bubble"));
    SeeNo({tools, "Report"});
    Picture("own-tools");
    Tap({tools, "Copy"});
    EXPECT_EQ(UT_ClipboardTools::Past(), "Hello, allies <#cool>");
  }

  void Topics() {
    const std::string second = "Show me your best hero!", answered = "How long do your walls hold?";
    Tap({chat, "TopicsTab"});
    SeeText(InRowOf(second, "Praise"), "1");
    Tap(InRowOf(second, "Praise"));
    SeeText(InRowOf(second, "Praise"), "2");
    Tap(InRowOf(second, "Follow"));
    See("You follow this topic now.");
    Picture("topics", 3);
    Tap({chat, "Followed_3"});
    See(second);
    SeeNo(answered);

    Tap({chat, "Newest_1"});
    Tap({chat, "Publish"});
    SeeText({chat, "Editor/Bar/Left"}, "200");
    Type({chat, "Editor/Field"},
         "Who trades gas for metal? I have far more of it than my builders can use this week.");
    SeeText({chat, "Editor/Bar/Left"}, "117");
    Tap({chat, "Editor/Bar/Face"});
    Tap({chat, "Page_1"});
    Tap({chat, "thumb"});
    Picture("editor");
    Tap({chat, "Editor/Bar/Send"});
    SeeNo({chat, "Editor"});
    EXPECT_EQ(InRowOf("Who trades gas", "UIComponent_Chat_World|")->GetTransform().SiblingIndex(), 0);
    Picture("published");
    Skip(300);
    See("5 min ago");

    Tap(InRowOf("12", "Words"));
    See("Who has metal to spare?");
    Picture("replies");
    for (int i = 0; i < 2; ++i) Drag(low, high);
    WaitUntil([] { return LC_ChatController::Instance()->GetChatReplayCount(12) == 12; });
    Pass(1);
    Drag(low, high);
    Tap("Well said!");
    SeeText({chat, "Topic/Bar/Field"}, "@Boran");
    Tap({chat, "Topic/Bar/Send"});
    SeeText({chat, "Question"}, "13");
    Drag(low, high);
    See("@Boran");
    Picture("replied");
    Tap({chat, "Topic/Top/AutoTranslate"});
    Tap({chat, "Topic/Top/Close"});
    See("SHOW ME YOUR BEST HERO!");
    Tap({chat, "AutoTranslate"});
    Tap({chat, "Close"});
  }

  void Links() {
    Tap({mainScreen, "MailButton"});
    Tap("The mill was attacked");
    Tap({"UI_SYSTEM_LETTERS", "Share"});
    Picture("share");
    Tap({"UI_SYSTEM_LETTERS", "Close"});
    OpenChat("Alliance");
    Pass(3);
    Picture("shared");
    Tap(InRowOf("Battle report:Grim", "Bubble"));
    SeeText({"UI_SYSTEM_NEW_BATTLE_REPORT", "Page"}, "The mill was attacked");
    Tap({"UI_SYSTEM_NEW_BATTLE_REPORT", "Close"});

    Tap(InRowOf("We meet here", "Bubble"));
    SeeNoScreen(chat);
    WaitUntil([] { return LC_SceneManager::Instance()->GetCurrentShowSceneType() == SceneType::ST_WORLD; });
    Picture("place", 3);
    EXPECT_LT(Distance(MiddleOfView(), engine::Vector3(320, 0, 310)), 2);
  }

  void Conversations() {
    Tap({mainScreen, "Conversations"});
    SeeText(InRowOf("Welcome!", "New"), "1");
    EXPECT_THAT(TextOf(InRowOf("Welcome!", "Time")), testing::MatchesRegex("../../26 ..:..:00"));
    Picture("conversations");
    Tap("Welcome!");
    See({conversation, "Translate"});
    Tap({conversation, "Close"});
    SeeNo({conversations, "New"});

    Tap("How is your city doing?");
    const auto rows = See({conversation, "Rows"});
    WaitUntil([&] { return rows->GetTransform().ChildCount() == 10; });
    Picture("conversation", 2.5f);
    Drag(high, low);
    WaitUntil([&] { return rows->GetTransform().ChildCount() == 20; });
    Picture("pulled", 1);
    Tap({conversation, "Bar/Face"});
    Tap({conversation, "laugh"});
    Picture("private-faces");
    Tap({conversation, "FacesBar/Send"});
    Tap(InRowOf(neighboursAnswer, "Translate"));
    LongPress(InRowOf("WELL SAID!", "Bubble"));
    Picture("private-tools");
    Tap({conversation, "Copy"});
    EXPECT_EQ(UT_ClipboardTools::Past(), "WELL SAID! <#wink>");
    Tap({conversation, "Close"});

    Tap({conversations, "Manage"});
    Tap("Welcome!");
    Picture("manage");
    Tap({conversations, "Delete"});
    SeeNo("Welcome!");
    See(neighboursAnswer);
    Tap({conversations, "Close"});

    Tap({mainScreen, "Chat/Words"});
    Tap(InRowOf("On my way.", "Head"));
    SeeText({"UI_SYSTEM_PLAYERINFO", "NameField"}, "Boran");
    Picture("player");
    Tap({"UI_SYSTEM_PLAYERINFO", "Message"});
    EXPECT_THAT(TextOf({conversation, "Title"}), testing::HasSubstr("Boran"));
    Picture("empty");
    SeeNo({conversation, "Bubble"});
    Tap({conversation, "Close"});
    Tap({chat, "Close"});
  }

  void GroupMail() {
    Tap({mainScreen, "LeagueButton"});
    Picture("allies");
    Tap({"UI_SYSTEM_LEAGUE_HELP", "Write"});
    const std::string text = "We march at dawn. Bring every tank that you have, and tell \\neighbours.";
    Type({conversation, "Bar/Field"}, text);
    Tap({conversation, "Bar/Send"});
    See("Sent.");
    OnServer("ann", [](Account& ally) {
      EXPECT_EQ(ally.Get<Protocol::ST_MailAsset_PB>("as_mail")->mailList[0]->basic->mailtype, 13u);
    });
    Tap({"UI_SYSTEM_LEAGUE_HELP", "Close"});
    Tap({mainScreen, "MailButton"});
    SeeText({"UI_SYSTEM_LETTERS", "Body"}, text);
    Tap({"UI_SYSTEM_LETTERS", "Mark"});
    See({conversation, "Bubble"});
    SeeNo({conversation, "Reply"});
    Picture("group-mail", 2);
  }
};

TEST_F(ChatWalk, Chat) {
  OnServer("ann", [](Account&) {});  // an ally
  LogIn("player");
  Picture("main", 2);
  Streams();
  Topics();
  Links();
  Conversations();
  GroupMail();
}

TEST_F(ChatWalk, StripShowsWhatTheWindowHasFetched) {
  LogIn();
  Tap({mainScreen, "Chat/Words"});
  Pass(2);
  Type({chat, "Bar/Field"}, "Hello");
  Tap({chat, "Bar/Send"});
  Pass(1);
  Tap({chat, "Close"});
  Pass(0.8f);
  Tap("Bag");
  Pass(10);
  Back();
  SeeText({mainScreen, "Chat/Words"}, "Ada: Well said! [0#wink]");
}

}  // namespace
