#include "ui/SandboxScreens.h"
#include "ui/widgets/InlineText.h"

namespace {

TEST_F(SandboxScreens, NotesHavePicturesAndLinks) {
  screens.LoadUISystem("UI_SYSTEM_NOTES");
  Steps(2);
  EXPECT_THAT(log, testing::IsEmpty());
  const engine::Transform& notes = *Find("Viewport")->GetTransform().ChildAt(0);
  ASSERT_EQ(notes.ChildCount(), 3);
  const engine::Transform& note = *notes.ChildAt(0);
  const InlineText& text = *note.Owner()->GetBelow<InlineText>();
  EXPECT_EQ(note.Owner()->GetBelow<SpriteGraphic>()->Mesh().vertices.size(), 8u);

  const auto press = [&](engine::Vector2 place) {
    const engine::Vector3 point = text.GetTransform().ToWorld().Point({place.x, place.y, 0});
    input.Press({point.x, point.y});
    Steps(1);
  };
  press(text.pro_HrefInfoList().at(0)->boxes.at(0).Center());
  input.Release();
  Steps(1);
  EXPECT_THAT(Tips(), testing::ElementsAre("such as this one: page=1"));

  press({text.GetRect().Area().Left() + 5, 0});
  Steps(8, 0.2f);
  EXPECT_FALSE(note.Owner()->ActiveSelf()) << "held until it goes";
}

}  // namespace
