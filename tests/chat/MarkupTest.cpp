#include <gmock/gmock.h>

#include "chat/public/ChatMarkup.h"
#include "chat/public/LC_ChatController.h"
#include "engine/codecs/Text.h"

namespace {

using engine::Concat;

std::string Shown(std::string_view content) {
  const auto text = [](int32_t id, const std::vector<std::string>& arguments) {
    return Concat("{text ", id % 100, arguments.empty() ? "" : arguments[0], "}");
  };
  return markup::ToDisplayForm(content, 3,
                               {text, [](int32_t x, int32_t y, int32_t server) { return x + y + server; }});
}

TEST(ChatMarkup, BecomesItsDisplayForm) {
  const std::pair<const char*, const char*> cases[] = {
      {"<#smile>hi<#>", "[3#smile]hi<#>"},
      {"[Lv.5 Fort(S:3,X:100,Y:200)]", "[-1#<&tileid=303>Lv.5 Fort:(S:3,X:100,Y:200)]"},
      {"[12|5(S:0,X:1.5,Y:50%)]", "[-1#<&tileid=0>{text 125}:(S:0,X:0,Y:0)]"},
      {"<#smile>[Fort:(S:3,X:100,Y:200)]", "[3#smile][-1#<&tileid=303>Fort:(S:3,X:100,Y:200)]"},
      {"[(S:1,X:1,Y:1)] [a(S:1.,X:1,Y:1)]", "[(S:1,X:1,Y:1)] [a(S:1.,X:1,Y:1)]"},
      {"<a href=page7>[Go]</a> <a href=a b>c</a>", "[-1#<&page7>Go] <a href=a b>c</a>"},
      {"[-1#<&mailid=7;mailtype=5>90000005] 90000005", "[-1#<&mailid=7;mailtype=5>{text 5}] {text 5}"},
      {"[-1#<&march_action_id=7710000204>10000204]", "[-1#<&march_action_id=7710000204>{text 4}]"},
      {"[-1#<&chest=a|user_name=Ann>11000508]", "[-1#<&chest=a|user_name=Ann>{text 8Ann}]"},
      {"[2#55] [-#55] [-99999999999#55]", "[2#55] [-#55] [-99999999999#55]"},
  };
  for (const auto& [content, shown] : cases) EXPECT_EQ(Shown(content), shown);
}

TEST(ChatMarkup, CountsWhatIsSeen) {
  const std::pair<const char*, int32_t> cases[] = {{"", 0},
                                                   {"abc", 3},
                                                   {"好😀", 3},
                                                   {"[-1#<&k=v>123]", 9},
                                                   {"<a href=x>go</a>", 2},
                                                   {"<a href=x></a>", 1}};
  for (const auto& [content, length] : cases)
    EXPECT_EQ(LC_ChatController::GetChatInputLength(content), length) << content;
  int32_t faces = 0, ofFaces = 0;
  EXPECT_EQ(LC_ChatController::GetChatInputLength("<#a><#bb>", faces, ofFaces), 12);
  EXPECT_EQ(faces, 2);
  EXPECT_EQ(ofFaces, 9);
}

TEST(ChatMarkup, TellsLinksApart) {
  using Chat = LC_ChatController;
  const char* titled = "see [-1#Shop@page7] now";
  EXPECT_EQ(Chat::SubStringShow(titled), "see [Shop] now");
  EXPECT_EQ(Chat::SubStringHref(titled), "see [-1#Shop] now");
  EXPECT_EQ(Chat::SubStringURL(titled), "page7");
  for (const char* none : {"[a@b]", "[-1#Shop] a@b", "] [-1#a@b]", "[-1#a@b"})
    EXPECT_FALSE(Chat::SubStringURL(none)) << none;
  EXPECT_TRUE(Chat::IsBattleReportShare("a [-1#<&mailid=1>2]"));
  EXPECT_FALSE(Chat::IsBattleReportShare("[-1#<&mailtype=1;mailid=1>2]"));
  EXPECT_TRUE(Chat::IsLocationShare("at [a(S:1,X:2,Y:3)]"));
  EXPECT_FALSE(Chat::IsLocationShare("at [a(S:1,X:2)]"));
}

TEST(ChatMarkup, LeavesLongUnfinishedTagsAlone) {
  for (const char* part : {"<#a", "[", "[-1#", "[a(S:1,X:2", "<a href=x>", "<color=", "[99999999999#"}) {
    std::string text;
    while (text.size() < 50'000) text += part;
    EXPECT_TRUE(Shown(text) == text) << part;
    EXPECT_EQ(markup::Measure(text).counted, std::ssize(text)) << part;
    EXPECT_TRUE(markup::SystemMessages(text).empty()) << part;
    EXPECT_FALSE(markup::WithAlpha(text, 1)) << part;
  }
}

}  // namespace
