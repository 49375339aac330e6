/*
 * Checks the helpers that turn numbers, times, table values and currencies into text, that read
 * colours and vectors from text, and that fit text into a label. Two components are covered as
 * well, one that translates labels and one that keeps digits grouped, and so are the points of a
 * curve. Many tests are tables of input and expected result, chosen at the limits where the format
 * changes. Lookups run against the sandbox's tables, so several expectations are fetched from
 * there by id instead of being spelled out.
 */
#include "engine/ui/text/Text.h"
#include "protocol/Common.h"
#include "ui/HelperStage.h"
#include "ui/ScreenStage.h"
#include "ui/helpers/UI_BezierHelper.h"
#include "ui/helpers/UI_Language.h"

namespace {

using engine::Color;
using engine::Text;
using engine::Vector3;
using testing::ElementsAre;
using testing::IsEmpty;
using H = UI_Helper;

struct HelperTextsTest : HelperStage {};

TEST_F(HelperTextsTest, TellsTimes) {
  struct Case {
    float seconds;
    std::string time, largest;
  };
  // Zero and less have no time to show, but half a second does and is cut to 0. Days appear from
  // 86400 on: 90061 is one day and 3661 seconds. 4e9 is too big for a signed 32 bit number; it is
  // 46296 days and 25600 seconds, or 07:06:40.
  const Case cases[]{{-3, "", "0d"},
                     {0, "", "0d"},
                     {0.5f, "00:00:00", "0s"},
                     {59.9f, "00:00:59", "59s"},
                     {3661, "01:01:01", "1h"},
                     {86399, "23:59:59", "23h"},
                     {90061, "01d 01:01:01", "1d"},
                     {864000, "10d 00:00:00", "10d"},
                     {4e9f, "46296d 07:06:40", "46296d"}};
  for (const Case& each : cases) {
    EXPECT_EQ(H::GetTimeString(each.seconds), each.time);
    EXPECT_EQ(H::GetServerProtectionTime(each.seconds), each.largest);
  }
  const auto text = [](int id, const char* amount) { return LC_DBHelper::GetString(id, {amount}); };
  EXPECT_EQ(H::GetTimeStringLanguage(59), "");
  // Parts that are zero are left out, here the hours. Less than a minute, as above, leaves
  // nothing.
  EXPECT_EQ(H::GetTimeStringLanguage(2 * 86400 + 3 * 60), text(20001791, "2") + text(10000286, "3"));
  EXPECT_EQ(H::GetTimeStringLanguage(3600), text(20001025, "1"));
  // Makes sure that the line above didn't just compare two empty texts.
  EXPECT_NE(H::GetTimeStringLanguage(3600), "");

  H::sStringBuilder.clear();
  // Numbers are padded to two digits behind the sign. INT32_MIN is in the list because its
  // positive value doesn't fit into 32 bits.
  for (const int number : {5, 0, 123, -5, -12, INT32_MIN}) {
    H::AppendTimeInt(number);
    H::AppendTimeChar(u'分');
  }
  EXPECT_EQ(H::sStringBuilder, "05分00分123分-05分-12分-2147483648分");
  // The position is that of the last number alone: -2147483648 has 11 characters.
  EXPECT_EQ(H::m_bufferPos, 11);
}

TEST_F(HelperTextsTest, ShortensAmounts) {
  // Amounts are cut and not rounded, so 999999 stays below 1M. One decimal is kept unless it's 0:
  // 1050000 is 1.05M and becomes 1M.
  const std::pair<uint64_t, const char*> amounts[]{{0, "0"},
                                                   {999, "999"},
                                                   {1000, "1K"},
                                                   {1250, "1.2K"},
                                                   {999'999, "999.9K"},
                                                   {1'050'000, "1M"},
                                                   {1'999'999, "1.9M"},
                                                   {1'000'000'000, "1G"},
                                                   {1'000'000'000'000, "1T"},
                                                   {UINT64_MAX, "18446744T"}};
  for (const auto& [amount, text] : amounts) EXPECT_EQ(H::GetAssetCount(amount), text);
  EXPECT_EQ(H::GetAssetCount(-5.0f), "0");
  EXPECT_EQ(H::GetAssetCount(1500.7f), "1.5K");
  // Floats outside the range of 64 bits end at its limits, 0 below and the largest value above.
  EXPECT_EQ(H::GetAssetCount(1e30f), "18446744T");
  EXPECT_EQ(H::GetItemDesCount(999), "999");
  // Descriptions of items keep three decimals where GetAssetCount keeps one.
  EXPECT_EQ(H::GetItemDesCount(1234), "1.234K");
  EXPECT_EQ(H::GetItemDesCount(1.5e6f), "1.5M");

  // Type 1 groups digits, 2 shortens and 3 gives nothing. Text that is already grouped or
  // shortened passes through without a message.
  EXPECT_EQ(H::FormatText("1234567", 1), "1,234,567");
  EXPECT_EQ(H::FormatText("1,234,567", 1), "1,234,567");
  EXPECT_EQ(H::FormatText(1234567, 2), "1.2M");
  EXPECT_EQ(H::FormatText("1.2K", 1), "1.2K");
  EXPECT_EQ(H::FormatText("1234", 3), "");
  EXPECT_THAT(log, IsEmpty());
  // No number, a negative one, and one more than 64 bits can hold: they come back unchanged, with
  // a message for each.
  for (const std::string text : {"many", "-5", "18446744073709551616"})
    EXPECT_EQ(H::FormatText(text, 1), text);
  EXPECT_EQ(log.size(), 3u);
  EXPECT_EQ(log[0], "Text content is not a Number or overflow.Content=many");
}

TEST_F(HelperTextsTest, ReadsValuesOfTables) {
  for (const char* red : {"ff0000", "#FF0000", "0xff0000"})
    EXPECT_EQ(H::StringToColor(red), (Color{1, 0, 0, 1}));
  for (const char* other : {"", "ff00", "#ff000000"}) EXPECT_EQ(H::StringToColor(other), Color::Black());
  // Six characters are the right length, so these get as far as being read as hex digits and
  // throw. A wrong length gives black instead. The sign in -10000 isn't let through either.
  for (const char* bad : {"red!!!", "#gg0000", "-10000"})
    EXPECT_THROW(H::StringToColor(bad), std::invalid_argument) << bad;
  EXPECT_EQ(H::StringToVec3("1,2.5,-3", ','), (Vector3{1, 2.5f, -3}));
  for (const char* bad : {"1,2", "1,2,3,4", "1,x,3", ""})
    EXPECT_EQ(H::StringToVec3(bad, ','), Vector3::One());
  EXPECT_EQ(H::StringToVec4("1;2;3;4", ';'), (engine::Vector4{1, 2, 3, 4}));
  // A bad part spoils the whole value. The fallback is zero here but one in StringToVec3.
  EXPECT_EQ(H::StringToVec4("1;2;x;4", ';'), engine::Vector4());
  EXPECT_EQ(H::StringToFloat("x"), 0);
}

TEST_F(HelperTextsTest, CutsTextsToTheirWidgets) {
  Text& label = Widget<Text>("label");
  // Measures a text by giving it more room than it needs. Expected widths are built from this, so
  // the test doesn't depend on the font's exact sizes.
  const auto widthOf = [&](const std::string& text) {
    int32_t width = 0;
    EXPECT_EQ(H::GetStringWidthAdvance(&label, text, 10'000, width), text);
    return width;
  };
  int32_t width = 0;
  // One unit more than two characters need isn't enough for a third. The width returned is that of
  // the part that fits.
  EXPECT_EQ(H::GetStringWidthAdvance(&label, "城堡城堡", widthOf("城堡") + 1, width), "城堡");
  EXPECT_EQ(width, widthOf("城堡"));
  EXPECT_EQ(H::GetStringWidthAdvance(&label, "wide", -1, width), "");
  // Counted in UTF-16 units: the emoji takes two.
  EXPECT_EQ(H::GetStrLength("城堡😀"), 4);

  const auto cut = [&](const std::string& text, int32_t room) {
    label.GetRect().SetWidth(static_cast<float>(room));
    return H::CutOffText(&label, text, "..");
  };
  const int32_t dots = widthOf("..");
  // The result has the dots even if everything fits, but the label only gets them when something
  // was cut.
  EXPECT_EQ(cut("castle", 500), "castle..");
  EXPECT_EQ(label.Content(), "castle");
  EXPECT_EQ(cut("castle", widthOf("cast") + dots), "cast..");
  EXPECT_EQ(label.Content(), "cast..");
  const std::string colored = "a <COLOR=#ff0000>castle</color> in red";
  // Tags take no room, and one that is open at the cut is closed before the dots. Upper case tags
  // count as well.
  EXPECT_EQ(cut(colored, widthOf("a ") + widthOf("cas") + dots), "a <COLOR=#ff0000>cas</color>..");
  EXPECT_EQ(cut(colored, widthOf("a ") + widthOf("castle") + widthOf(" in") + dots),
            "a <COLOR=#ff0000>castle</color> in..");
  EXPECT_EQ(cut(colored, 500), colored + "..");
  // Of a link only the name in its brackets is shown.
  EXPECT_EQ(cut("to [-1#Oak Hill@5,3]!", 500), "to [Oak Hill]!..");
  std::string nasty;
  // Thousands of open tags and nothing to see: they must neither overwhelm the parser nor leave
  // anything but the dots.
  for (int i = 0; i < 20'000; ++i) nasty += "<color=#ff0000>";
  EXPECT_EQ(cut(nasty, 1), "..");
  EXPECT_EQ(H::GetColorHexStr(nullptr), "FFFFFF");
  label.SetColor({1, 0.5f, 0, 0.2f});
  // 0.5 * 255 is 127.5 and rounds to 128, which is 80 in hex. Alpha isn't part of the text.
  EXPECT_EQ(H::GetColorHexStr(&label), "FF8000");
}

TEST_F(HelperTextsTest, KnowsCurrenciesAndRewards) {
  EXPECT_EQ(H::GetCashIconName(9), "");
  H::InitStatic();
  // The number of the icon isn't that of the currency, and 9 has none. The names are known only
  // after InitStatic.
  EXPECT_THAT((std::vector{H::GetCashIconName(6), H::GetCashIconName(7), H::GetCashIconName(8),
                           H::GetCashIconName(100), H::GetCashIconName(9)}),
              ElementsAre("icon_cash_7", "icon_cash_9", "icon_cash_8", "icon_cash_6", ""));
  EXPECT_EQ(H::GetCashName(1), LC_DBHelper::GetString(63000001));
  EXPECT_EQ(H::GetCashQuality(1), 1);
  EXPECT_EQ(H::GetCashQuality(9), 0);

  const auto reward = [](int kind, int id) {
    Protocol::ST_Vector4Int_PB value;
    value.X = kind;
    value.Y = id;
    return value;
  };
  EXPECT_EQ(H::GetIconByVector4(reward(1, 7)), "icon_cash_9");
  // Kind 1 is a currency by its id. Item 5180001 stands for currency 1 and borrows its icon and
  // name.
  EXPECT_EQ(H::GetIconByVector4(reward(2, 5180001)), "icon_cash_1");
  EXPECT_EQ(H::GetNameByVector4(reward(2, 5180001)), H::GetCashName(1));
  for (const int kind : {2, 3, 4, 5}) EXPECT_EQ(H::GetIconByVector4(reward(kind, 1)), "");
  EXPECT_EQ(H::GetNameByVector4(reward(3, 1)), "");
  EXPECT_EQ(H::GetNameByVector4(reward(4, 1)), "Unknown Name:Protocol.ST_Vector4Int_PB");

  EXPECT_EQ(H::GetBuildingFuncKeyID("Tax"), 20000118);
  EXPECT_EQ(H::GetBuildingFuncDesc("Tax"), LC_DBHelper::GetString(20000118));
  EXPECT_FALSE(H::ContainsBuildingFuncTitle("tax"));
  EXPECT_EQ(H::GetBuildingFuncDesc("tax"), std::nullopt);
  EXPECT_EQ(H::FomartQualityColorText("Sword", 6), "<color=#bb5151>Sword</color>");
  // Ranks just outside the coloured ones, and a negative one, leave the text without a tag.
  for (const int rank : {-1, 0, 7}) EXPECT_EQ(H::FomartQualityColorText("Sword", rank), "Sword");
}

TEST_F(HelperTextsTest, ShowsLabelsInThePlayersLanguage) {
  const std::string minutes = LC_DBHelper::GetString(10000286);
  engine::SceneObject& panel = engine::SceneObject::NewRect("panel", &canvas.GetTransform());
  Text* labels[4];
  const char* const texts[]{"id:0", "id:10000286", "plain", "id:10000286"};
  for (int i = 0; i < 4; ++i) {
    labels[i] = &Widget<Text>("label", &panel.GetTransform());
    labels[i]->SetContent(texts[i]);
  }
  // Hidden labels are translated too, so they are right when they're shown later.
  labels[3]->Owner()->SetActive(false);
  auto& language = panel.Add<UI_Language>();
  app.Step(0.1f);
  EXPECT_THAT(
      log, ElementsAre("需要在游戏运行前调用 初始化 language-panel-canvas-", "Language ID Error in label"));
  EXPECT_EQ(labels[0]->Content(), "id:0");
  EXPECT_EQ(labels[1]->Content(), minutes);
  EXPECT_EQ(labels[2]->Content(), "plain");
  EXPECT_EQ(labels[3]->Content(), minutes);
  labels[2]->SetContent("id:five");
  EXPECT_THROW(language.Refresh(), std::invalid_argument);
}

TEST_F(HelperTextsTest, KeepsNumbersReadable) {
  using Separator = UI_TextThousandsSeparator;
  Text& label = Widget<Text>("label");
  label.SetContent("1234567");
  auto& separator = label.Owner()->Add<Separator>();
  EXPECT_EQ(label.Content(), "1,234,567");
  label.SetContent("7654321");
  // New content is formatted as it's set, not just the text that was there when the component was
  // added.
  EXPECT_EQ(label.Content(), "7,654,321");
  separator.m_eType = Separator::ShowType::ST_BYTE;
  label.SetContent("1234567");
  EXPECT_EQ(label.Content(), "1.2M");
  label.SetContent("");
  separator.SetEnabled(false);
  label.SetContent("1234567");
  EXPECT_EQ(label.Content(), "1234567");
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(HelperTextsTest, BendsCurves) {
  const Vector3 from{0, 0, 0}, over{4, 8, 0}, to{8, 0, 4};
  // Two steps give the points at 0.5 and 1; the start isn't included. Halfway is a quarter of
  // from, half of over and a quarter of to: x is 2 + 2, y is 4 and z is 1.
  EXPECT_THAT(UI_BezierHelper::GetBeizerList(from, over, to, 2), ElementsAre(Vector3(4, 4, 1), to));
  EXPECT_THAT(UI_BezierHelper::GetBeizerList(from, over, to, 0), IsEmpty());
}

}  // namespace
