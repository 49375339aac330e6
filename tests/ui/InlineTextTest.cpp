/*
 * Checks how a text turns bracketed tags into pictures and links, draws those pictures and reports
 * taps, and at the end how chat colour tags take an opacity. The fixture hangs its texts below one
 * manager whose pictures share a mesh; tests set content, step the stage and then read vertices or
 * link boxes. Output text can be read right after the content is set, meshes and boxes after a
 * step. Link boxes are relative to their text, so tests add the text's corner before they tap.
 */
#include "chat/public/LC_ChatController.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Class.h"
#include "ui/WidgetStage.h"
#include "ui/widgets/Classes.h"
#include "ui/widgets/UI_InlineTextRepeatPressTrigger.h"

namespace {

using engine::Rect;
using engine::Vector2;
using testing::ElementsAre;
using testing::IsEmpty;

// A text below a manager with sheet 0: its texture holds four colours beside each other, "smile" shows the
// first one, "walk" three of them in turn, "run" all.
struct InlineTextTest : WidgetStage {
  InlineTextTest() : WidgetStage(engine::Screen::Kind::OffScreen) {
    engine::Picture colors{4, 1, {}};
    // Bytes are taken lowest first, so 0xFF0000FF becomes 255, 0, 0, 255: an opaque red in column
    // 0, which the drawing test looks for on the screen.
    for (const uint32_t color : {0xFF0000FFu, 0xFF00FF00u, 0xFFFF0000u, 0xFF00FFFFu})
      for (int byte = 0; byte < 4; ++byte) colors.pixels.push_back(uint8_t(color >> byte * 8));
    auto sheet = engine::MakeAsset<SpriteAsset>();
    sheet->texSource = engine::MakeAsset<engine::Texture>(std::move(colors));
    sheet->texSource->SetSmooth(false);
    for (const auto& [tag, count] : std::map<std::string, int>{{"smile", 1}, {"walk", 3}, {"run", 4}}) {
      SpriteInforGroup& group = sheet->listSpriteGroup.emplace_back();
      group.tag = tag;
      for (int frame = 0; frame < count; ++frame) {
        const float left = float(frame) / 4, right = left + 0.25f;
        // Frame n covers a quarter of the texture from n / 4, and its first corner is on the left;
        // Columns() relies on that when it reads column 2 back from a u of 0.5.
        group.listSpriteInfor.emplace_back().uv = {{left, 1}, {right, 1}, {right, 0}, {left, 0}};
      }
    }
    sheet->listSpriteGroup.emplace_back().tag = "empty";

    engine::SceneObject& panel = *Add<engine::UiPart>({0, 0, 800, 600}).Owner();
    pictures = &Add<SpriteGraphic>({0, 0, 0, 0}, &panel.GetTransform());
    pictures->m_spriteAsset = sheet;
    manager = &panel.Add<InlineManager>();
    text = &NewText({100, 100, 400, 100});
  }

  InlineText& NewText(const Rect& area) {
    InlineText& made = Add<InlineText>(area, &manager->GetTransform());
    made.SetFontSize(30);
    return made;
  }
  std::string Output(const std::string& content) {
    text->SetContent(content);
    return engine::ToUtf8(text->OutputText());
  }
  // The column of the texture that each picture shows.
  std::vector<int> Columns() const {
    std::vector<int> columns;
    const auto& vertices = pictures->Mesh().vertices;
    for (size_t i = 0; i < vertices.size(); i += 4) columns.push_back(int(vertices[i].uv.x * 4));
    return columns;
  }

  InlineManager* manager = nullptr;
  SpriteGraphic* pictures = nullptr;
  InlineText* text = nullptr;
};

TEST_F(InlineTextTest, TurnsTagsIntoRoomForPicturesAndLinks) {
  Step();
  const std::string smile = "<quad size=36 width=1 height=1 />";
  // A missing number, 0 and a bare minus sign lead to the same sheet 0.
  for (const char* tag : {"[#smile]", "[0#smile]", "[-#smile]"}) {
    EXPECT_EQ(Output(tag), smile);
    EXPECT_TRUE(text->pro_Expression());
    EXPECT_FALSE(text->pro_NormalText());
  }
  EXPECT_EQ(Output("a[#smile]b"), "a" + smile + "b");
  EXPECT_TRUE(text->pro_NormalText());

  // None of these may turn into a picture or link. 4294967296 is 2^32 and would wrap to sheet 0 in
  // 32 bits, and 2147483648, the id that -2147483648 asks for, is one more than an int holds.
  for (const char* plain : {"[3#nosuch]", "[0#empty]", "[4294967296#smile]", "[-2147483648#Go]", "[#", "[]",
                            "[-1#open", "[x#y]", "[#]"}) {
    EXPECT_EQ(Output(plain), plain);
    EXPECT_FALSE(text->pro_Expression()) << plain;
    EXPECT_THAT(text->pro_HrefInfoList(), IsEmpty()) << plain;
  }

  // A negative number makes a link whose id is its absolute value, here 2; the shown name gains
  // brackets, and the unknown picture tag stays as typed.
  EXPECT_EQ(Output("to [-2#Go] or [#nosuch][#smile]"), "to <color=#0000FF>[Go]</color> or [#nosuch]" + smile);
  ASSERT_EQ(text->pro_HrefInfoList().size(), 1u);
  EXPECT_EQ(text->pro_HrefInfoList()[0]->id, 2);
  EXPECT_EQ(text->pro_HrefInfoList()[0]->name, "Go");
  EXPECT_EQ(text->pro_HrefInfoList()[0]->m_kParamStr, "");

  text->SetHrefColor(false, true);
  // The part between <& and > goes to the parameters and is left out of both the shown text and
  // the name.
  EXPECT_EQ(Output("[-1#<&tileid=5>Go]"), "<color=#A5670D>[Go]</color>");
  const InlineText::HrefInfo link = *text->pro_HrefInfoList().at(0);
  EXPECT_EQ(link.name, "Go");
  EXPECT_EQ(link.m_kParamStr, "tileid=5");
  EXPECT_THAT(link.hreParams, ElementsAre("tileid=5"));
}

TEST_F(InlineTextTest, ShowsTagsAsTheyAreWithoutAManager) {
  InlineText& alone = Add<InlineText>({0, 0, 400, 100});
  alone.SetContent("[#smile][-1#Go]");
  Step();
  EXPECT_EQ(engine::ToUtf8(alone.OutputText()), "[#smile][-1#Go]");
  EXPECT_THAT(alone.pro_HrefInfoList(), IsEmpty());
}

TEST_F(InlineTextTest, DrawsItsPicturesWhereTheTextHasRoom) {
  text->SetContent("ab [#smile] cd");
  NewText({100, 300, 400, 100}).SetContent("[#smile][#smile]");
  Step(2);
  // Three pictures of four corners: one from the first text, two from the second.
  ASSERT_EQ(pictures->Mesh().vertices.size(), 12u) << "one mesh for all texts";
  const auto& corners = pictures->Mesh().vertices;
  EXPECT_NEAR(corners[1].position.x - corners[0].position.x, 36, 0.01f);
  EXPECT_GT(corners[0].position.x, 130);
  EXPECT_NEAR(corners[4].position.x, 100, 1);
  const Vector2 middle = Vector2(corners[0].position + corners[2].position) / 2;
  const engine::Picture frame = screen.LastFrame();
  const uint8_t* pixel = &frame.pixels[(size_t(middle.y) * frame.width + size_t(middle.x)) * 4];
  EXPECT_THAT(std::vector<int>(pixel, pixel + 3), ElementsAre(255, 0, 0));

  text->Owner()->SetActive(false);
  Step();
  EXPECT_EQ(pictures->Mesh().vertices.size(), 8u) << "hidden with the text";
  text->Owner()->SetActive(true);
  Step();
  EXPECT_EQ(pictures->Mesh().vertices.size(), 12u);
  text->SetContent("none");
  Step();
  EXPECT_EQ(pictures->Mesh().vertices.size(), 8u);
  manager->ClearAllSprites();
  Step();
  // The second text is still active, yet its two pictures go too.
  EXPECT_THAT(pictures->Mesh().vertices, IsEmpty());
}

TEST_F(InlineTextTest, MovesItsPicturesTogether) {
  text->SetContent("[#walk][#run][#smile]");
  Step();
  EXPECT_THAT(Columns(), ElementsAre(0, 0, 0));
  const auto next = [&] {
    // 0.21 seconds are enough for one frame but not for two. After the third step "walk" is back
    // at 0, as 3 % 3, while "run" with four frames reaches 3.
    Step(1, 0.21f);
    return Columns();
  };
  EXPECT_THAT(next(), ElementsAre(1, 1, 0));
  EXPECT_THAT(next(), ElementsAre(2, 2, 0));
  EXPECT_THAT(next(), ElementsAre(0, 3, 0));
  manager->_IsStatic = true;
  EXPECT_THAT(next(), ElementsAre(0, 3, 0));
}

TEST_F(InlineTextTest, HasALinkOnEachLineThatItStandsOn) {
  for (const engine::Anchor anchor : {engine::Anchor::UpperLeft, engine::Anchor::UpperCenter}) {
    text->SetAlignment(anchor);
    // At 240 wide the link's name breaks into two lines, which gives it two boxes under the same
    // id.
    text->GetRect().SetSizeDelta({240, 100});
    text->SetContent("[-7#The northern gate]");
    Step(2);
    const auto boxes = text->pro_HrefInfoList().at(0)->boxes;
    ASSERT_EQ(boxes.size(), 2u);
    EXPECT_GT(boxes[0].Bottom(), boxes[1].y);

    std::vector<int> clicked;
    const InlineText::HrefClickEvent::Listener listener(
        text, [&](const std::shared_ptr<InlineText::HrefInfo>& link) { clicked.push_back(link->id); });
    text->OnHrefClick.Add(listener);
    for (const Rect& box : boxes) Tap(Vector2{100, 100} + box.Center());
    // This point lies in the text but outside both boxes, so it adds no third 7.
    Tap({105, 105});
    EXPECT_THAT(clicked, ElementsAre(7, 7));
    // The listener holds a reference to this round's clicked, so it must be gone before the next
    // round.
    text->OnHrefClick.Remove(listener);
  }
}

// As a screen that binds a link's click in its layout.
class LinkReader : public engine::Behaviour {
 public:
  std::string read;
  void Read(const std::shared_ptr<InlineText::HrefInfo>& link) { read += link->m_kParamStr; }

 private:
  // The layout names its method as text, so Read has to be described under that name to be found.
  friend void Describe(engine::Class<LinkReader>& type) {
    type.Base<engine::Behaviour>().Method<&LinkReader::Read>("Read");
  }
};

TEST_F(InlineTextTest, HandsItsLinkToWhatTheLayoutBinds) {
  RegisterWidgetsClasses();
  engine::Register<LinkReader>("LinkReader");
  auto& reader = engine::SceneObject::New("reader").Add<LinkReader>();
  text->OnHrefClick.SetLayoutCalls({{&reader, "Read", {}}});
  text->SetContent("[-7#<&mailid=77>Mail]");
  Step(2);
  Tap(Vector2{100, 100} + text->pro_HrefInfoList().at(0)->boxes.at(0).Center());
  EXPECT_EQ(reader.read, "mailid=77");
}

TEST_F(InlineTextTest, TellsPressesAndLinksApart) {
  text->SetContent("[-7#Go] on");
  auto& trigger = text->Owner()->Add<UI_InlineTextRepeatPressTrigger>();
  trigger.m_kInlieText = text;
  std::string told;
  trigger.m_kOnShortPressEvent.Add({text, [&] { told += "short "; }});
  trigger.m_kOnLongPressEvent.Add({text, [&] { told += "long "; }});
  trigger.m_kOnHrefClickEvent.Add(
      {text, [&](const std::shared_ptr<InlineText::HrefInfo>& link) { told += link->name + " "; }});
  Step(2);
  const Vector2 link = Vector2{100, 100} + text->pro_HrefInfoList().at(0)->boxes.at(0).Center();
  // A tap on the link counts as a link click alone; the second point is inside the text but off
  // the link and gives a short press.
  Tap(link);
  Tap({450, 150});
  EXPECT_EQ(told, "Go short ");
  told.clear();
  Press(link);
  // Holding for 1.5 seconds tells the long press once, and letting go on the link still clicks it,
  // without a short press.
  Step(3, 0.5f);
  EXPECT_EQ(told, "long ");
  Release();
  Step();
  EXPECT_EQ(told, "long Go ");
}

TEST(ChatColors, TakeAnOpacity) {
  engine::App app;
  engine::Text& text = engine::SceneObject::NewRect("text").Add<engine::Text>();
  const std::string tags = "<color=#ff0000>a</color><color=#00ff0012>b</color><color=red>c</color>";
  LC_ChatController::SetTextContentAlpha(&text, tags, 128);
  // 128 is 0x80: six digits get it appended, eight have their last two replaced, and a colour
  // given by name stays.
  EXPECT_EQ(text.Content(), "<color=#ff000080>a</color><color=#00ff0080>b</color><color=red>c</color>");
  LC_ChatController::SetTextContentAlpha(&text, "plain", 5);
  LC_ChatController::SetTextContentAlpha(nullptr, "plain", 5);
  // Content without a colour tag is not written, so the earlier one remains; its first 17
  // characters are the first tag.
  EXPECT_EQ(text.Content().substr(0, 17), "<color=#ff000080>") << "nothing to change";
}

}  // namespace
