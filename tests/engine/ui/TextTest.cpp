#include "engine/codecs/Unicode.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/text/Text.h"

namespace engine {
namespace {

struct TextTest : UiTest {
  Text& Label(const std::string& content, Vector2 size = {300, 100}) {
    Text& text = Add<Text>({0, 0, size.x, size.y});
    text.SetContent(content);
    return text;
  }
  static TextGenerator Lay(std::u16string_view text, float width = 0, Anchor anchor = Anchor::UpperLeft) {
    TextGenerator generator;
    TextSettings settings;
    settings.extents = {width, 100};
    settings.pivot = {0, 0};
    settings.anchor = anchor;
    generator.Generate(text, settings);
    return generator;
  }
  // The text of each line.
  static std::vector<std::string> Lines(std::u16string_view text, float width) {
    const TextGenerator generator = Lay(text, width);
    std::vector<std::string> lines;
    for (size_t i = 0; i < generator.Lines().size(); ++i) {
      const size_t start = generator.Lines()[i].start;
      const size_t end = i + 1 < generator.Lines().size() ? generator.Lines()[i + 1].start : text.size();
      lines.push_back(ToUtf8(text.substr(start, end - start)));
    }
    return lines;
  }
};

TEST_F(TextTest, HasFourVerticesForEachUnitAndOneMoreQuad) {
  const std::u16string text = u"a<color=#FF0000>b</color>\U0001F600";
  const TextGenerator generator = Lay(text);
  const std::vector<PaintVertex>& vertices = generator.Vertices();
  ASSERT_EQ(vertices.size(), 4 * (text.size() + 1));

  const auto isEmpty = [&](size_t unit) {
    return vertices[unit * 4].position == vertices[unit * 4 + 2].position;
  };
  EXPECT_FALSE(isEmpty(0));
  for (size_t unit = 1; unit < 16; ++unit) EXPECT_TRUE(isEmpty(unit)) << unit;  // the tag
  EXPECT_FALSE(isEmpty(16));
  EXPECT_EQ(vertices[16 * 4].color, 0xFF0000FF);
  EXPECT_TRUE(isEmpty(text.size()));

  // Upper left, upper right, lower right, lower left.
  EXPECT_LT(vertices[0].position.x, vertices[1].position.x);
  EXPECT_EQ(vertices[0].position.y, vertices[1].position.y);
  EXPECT_GT(vertices[1].position.y, vertices[2].position.y);
  EXPECT_EQ(vertices[3].position.x, vertices[0].position.x);
}

TEST_F(TextTest, LeavesRoomForPictures) {
  const std::u16string text = u"x<quad size=36 width=2 height=1 />y";
  const TextGenerator generator = Lay(text);
  const PaintVertex* quad = &generator.Vertices()[4];
  EXPECT_EQ(quad[1].position.x - quad[0].position.x, 72);
  EXPECT_EQ(quad[0].position.y - quad[3].position.y, 36);
  EXPECT_EQ(generator.Units().back().cursor.x, Lay(u"xy").Units().back().cursor.x + 72);
  EXPECT_GE(generator.Lines()[0].height, 36);
}

TEST_F(TextTest, KeepsPicturesWithinItsEdges) {
  TextSettings settings;
  settings.size = 20;
  settings.alignsByGeometry = true;
  settings.extents = {300, 100};
  TextGenerator generator;
  generator.Generate(u"a<quad size=60 width=1 height=1 />", settings);
  EXPECT_EQ(generator.Vertices()[4].position.y, 50) << "the upper edge";
  // A small one stands in the middle of its line.
  generator.Generate(u"a<quad size=10 width=1 height=1 />", settings);
  const TextGenerator::Line& line = generator.Lines()[0];
  EXPECT_EQ(line.height, Font::Default().LineHeight(20));
  EXPECT_NEAR(generator.Vertices()[4].position.y, line.top - (line.height - 10) / 2, 1);
}

TEST_F(TextTest, ShowsTagsWithoutEffectAsTheyAre) {
  for (const auto* text :
       {u"<b>open", u"a < b > c", u"</color>", u"<color=nothing>x</color>", u"<size=5", u"<>"}) {
    TextSettings plain;
    plain.isRich = false;
    EXPECT_EQ(TextGenerator::PreferredWidth(text, {}), TextGenerator::PreferredWidth(text, plain))
        << ToUtf8(text);
  }
}

TEST_F(TextTest, BreaksLinesAsEachScriptDoes) {
  using testing::ElementsAre;
  EXPECT_THAT(Lines(u"one two three", 60), ElementsAre("one two ", "three"));
  EXPECT_THAT(Lines(u"one\n\ntwo", 60), ElementsAre("one\n", "\n", "two"));
  EXPECT_THAT(Lines(u"Unbreakablewordthatistoolong", 60).size(), testing::Gt(2));
  EXPECT_THAT(Lines(u"中文中文。中文", 4 * 14), ElementsAre("中文中", "文。中文"));  // no stop begins a line
  EXPECT_THAT(Lines(u"กำลังภาษา", 45), ElementsAre("กำลัง", "ภาษา"));                  // between words
  // A tag is no place to break, and doesn't hinder one.
  EXPECT_THAT(Lines(u"one t<b>w</b>o", 45), ElementsAre("one ", "t<b>w</b>o"));
}

TEST_F(TextTest, AlignsWithinItsRectangle) {
  const float width = TextGenerator::PreferredWidth(u"abc", {});
  for (const auto& [anchor, left, top] :
       std::vector<std::tuple<Anchor, float, float>>{{Anchor::UpperLeft, 0, 100},
                                                     {Anchor::MiddleCenter, (300 - width) / 2, 60},
                                                     {Anchor::LowerRight, 300 - width, 20}}) {
    const TextGenerator generator = Lay(u"abc", 300, anchor);
    EXPECT_NEAR(generator.Units()[0].cursor.x, left, 0.6f);
    EXPECT_NEAR(generator.Units()[0].cursor.y, top, 1.1f);
  }
}

TEST_F(TextTest, KnowsItsSizeAtOnce) {
  Text& text = Label("one two", {60, 20});
  const float width = text.PreferredWidth(), height = text.PreferredHeight();
  text.SetContent("one two three");
  EXPECT_GT(text.PreferredWidth(), width);
  EXPECT_EQ(text.PreferredHeight(), 2 * height);
  text.GetRect().SetWidth(300);
  EXPECT_EQ(text.PreferredHeight(), height);
  text.SetFontSize(28);
  EXPECT_NEAR(text.PreferredHeight(), 2 * height, 2);
  EXPECT_EQ(text.GetFont()->Advance(U'中', 20), 20);
  EXPECT_GT(text.GetFont()->Advance(U'\uE123', 20), 0) << "a sign, for no font has it";
  EXPECT_EQ(text.GetFont()->Advance(U'\U000E0067', 20), 0) << "it only tells which flag stands before it";
  EXPECT_EQ(MakeAsset<Font>(std::vector<Font::File>())->Advance(U'a', 20), 0) << "a computer without fonts";
}

TEST_F(TextTest, FindsTheFontOfEachWord) {
  const auto shape = [](std::u16string_view text) {
    std::vector<Glyph*> glyphs(text.size());
    Font::Default().Shape(text, 20, FontStyle::Normal, glyphs);
    return glyphs;
  };
  for (const std::u16string word : {u"ไทย", u"नमस्ते", u"سلام", u"שָׁלוֹם", u"សួស្តី"})
    for (const std::u16string before : {u"(", u"5", u"é", u"e\u0301"}) {
      std::vector<Glyph*> glyphs = shape(before);
      std::ranges::copy(shape(word), std::back_inserter(glyphs));
      EXPECT_EQ(shape(before + word), glyphs) << ToUtf8(before + word);
    }
  EXPECT_EQ(shape(u"e\u0301")[1], nullptr) << "a mark stands on its letter";
}

TEST_F(TextTest, TellsWhenItsVerticesChange) {
  Text& text = Label("one");
  Step();
  int changes = 0;
  const Callback<void()> listener(&text, [&] { ++changes; });
  text.VerticesChanged.Add(listener);
  text.SetContent("two");
  text.SetFontSize(20);
  text.SetColor({1, 0, 0, 1});
  EXPECT_EQ(changes, 3);
  text.SetContent("two");
  Step();
  EXPECT_EQ(changes, 3);  // nothing new
  text.GetRect().SetWidth(77);
  Step();
  EXPECT_EQ(changes, 4);  // in the layout pass
  text.VerticesChanged.Remove(listener);
  text.SetContent("three");
  EXPECT_EQ(changes, 4);
}

TEST_F(TextTest, HugeLettersHoldNobodyUp) {
  std::string letters;
  for (char32_t character = U'一'; character < U'一' + 40; ++character) AppendCharacter(letters, character);
  Text& text = Label("<size=1000>" + letters + "</size>");
  Step();
  const int rebuilds = Font::Rebuilds();
  Step();
  EXPECT_EQ(Font::Rebuilds(), rebuilds) << "they don't fit the atlas, and all texts are laid out again";
  const PaintVertex* first = &text.Generator().Vertices()[11 * 4];
  EXPECT_NEAR(first[1].position.x - first[0].position.x, 900, 100);
}

TEST_F(TextTest, EndlessWordsHoldNobodyUp) {
  for (const char32_t joined : {U'\u0301', U'\u0628'}) {  // a mark, an Arabic letter
    std::string word;
    for (int i = 0; i < 20'000; ++i) AppendCharacter(word, joined);
    Text& text = Label(word + " b");
    Step();
    const PaintVertex* last = &text.Generator().Vertices()[20'001 * 4];
    EXPECT_GT(last[1].position.x, last[0].position.x);
  }
}

TEST_F(TextTest, IsAsSharpOnALargerScreen) {
  Text& text = Label("abc");
  const float width = text.PreferredWidth();
  canvas->SetScaleFactor(2);
  Step();
  EXPECT_EQ(text.PixelsPerUnit(), 2);
  EXPECT_NEAR(text.PreferredWidth(), width, 1);
  float right = 0;
  for (const PaintVertex& vertex : text.Generator().Vertices()) right = std::max(right, vertex.position.x);
  EXPECT_GT(right + 300, 2 * width - 4);  // from the middle, in pixels
}

}  // namespace
}  // namespace engine
