#include "engine/ui/CanvasLayer.h"
#include "engine/ui/Images.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/WorldText.h"

namespace engine {
namespace {

struct PictureTest : UiTest {
  PictureTest() : UiTest(Screen::Kind::OffScreen) {}

  Text& Label(const Rect& area, const std::string& content) {
    Text& text = Add<Text>(area);
    text.SetContent(content);
    return text;
  }
  // Red, green and blue, 0 to 255, after one more frame.
  std::array<int, 3> At(int x, int y) {
    const Picture frame = Frame();
    const uint8_t* pixel = &frame.pixels[(size_t(y) * frame.width + x) * 4];
    return {pixel[0], pixel[1], pixel[2]};
  }
  Picture Frame() {
    Step();
    return screen.LastFrame();
  }
};

using Rgb = std::array<int, 3>;

TEST_F(PictureTest, DrawsTheLastSiblingOnTop) {
  Image& red = Add<Image>({0, 0, 100, 100});
  red.SetColor({1, 0, 0, 1});
  Image& green = Add<Image>({50, 0, 100, 100});
  green.SetColor({0, 1, 0, 1});
  EXPECT_EQ(At(75, 50), (Rgb{0, 255, 0}));
  red.GetTransform().MakeLast();
  EXPECT_EQ(At(75, 50), (Rgb{255, 0, 0}));

  // Groups fade what lies below them, one over the other.
  Image& blue = Add<Image>({10, 10, 10, 10}, &red.GetTransform());
  blue.SetColor({0, 0, 1, 1});
  canvas->Owner()->Add<CanvasGroup>().SetAlpha(0.5f);
  red.Owner()->Add<CanvasGroup>().SetAlpha(0);
  EXPECT_EQ(At(15, 15), (Rgb{0, 0, 0}));
  EXPECT_NEAR(At(75, 50)[1], 128, 1);

  green.Owner()->SetActive(false);
  EXPECT_EQ(At(75, 50), (Rgb{0, 0, 0}));
}

TEST_F(PictureTest, ClipsWhatLiesOutside) {
  Image& frame = Add<Image>({100, 100, 50, 50});
  frame.SetColor({0, 0, 1, 1});
  frame.Owner()->Add<ClipArea>();
  Image& inside = Add<Image>({25, 25, 100, 100}, &frame.GetTransform());
  EXPECT_EQ(At(140, 140), (Rgb{255, 255, 255}));
  EXPECT_EQ(At(160, 140), (Rgb{0, 0, 0}));
  inside.GetRect().SetAnchoredPosition({200, 0});
  EXPECT_EQ(At(140, 140), (Rgb{0, 0, 255}));
  EXPECT_EQ(At(310, 110), (Rgb{0, 0, 0}));
  Destroy(canvas->Owner());
  EXPECT_EQ(At(140, 140), (Rgb{0, 0, 0})) << "gone from the picture of the same frame";
}

TEST_F(PictureTest, PutsLettersOnWholePixels) {
  Text& text = Label({10, 100, 300, 40}, "Sharp ที่นี่ 中文");
  const Picture straight = Frame();
  text.GetRect().SetAnchoredPosition({10.4f, 99.7f});
  EXPECT_TRUE(Frame().pixels == straight.pixels);
  text.GetRect().SetAnchoredPosition({11, 100});
  EXPECT_FALSE(Frame().pixels == straight.pixels);
}

TEST_F(PictureTest, LooksTheSameBeforeACamera) {
  screen.SetSize(801, 607);
  Add<Image>({100, 100, 50, 50}).SetColor({1, 0, 0, 1});
  Image& frame = Add<Image>({200, 100, 50, 50});
  frame.Owner()->Add<ClipArea>();
  Add<Image>({20, 20, 50, 50}, &frame.GetTransform()).SetColor({0, 1, 0, 1});
  Label({100, 200, 300, 40}, "the same text");
  const Picture overlay = Frame();

  Camera& camera = SceneObject::New("camera").Add<Camera>();
  camera.SetClear(Camera::Clear::Color);
  camera.SetClearColor({0, 0, 0, 1});
  camera.GetTransform().SetPosition({3, 2, 1});
  canvas->SetMode(Canvas::Mode::Camera);
  canvas->SetCamera(&camera);
  const Picture before = Frame();
  int different = 0;
  for (size_t i = 0; i < overlay.pixels.size(); ++i)
    if (std::abs(overlay.pixels[i] - before.pixels[i]) > 8) ++different;
  EXPECT_EQ(different, 0);
}

TEST_F(PictureTest, WritesInTheWorld) {
  Camera& camera = SceneObject::New("camera").Add<Camera>();
  camera.SetClear(Camera::Clear::Color);
  camera.SetClearColor({0, 0, 0, 1});
  WorldText& text = SceneObject::New("title").Add<WorldText>();
  text.GetTransform().SetPosition({0, 0, 10});
  text.SetContent("\u2588\u2588\u2588");  // full blocks
  text.SetSize(2);
  text.SetColor({1, 0, 0, 1});
  text.SetAnchor(Anchor::MiddleLeft);
  const Bounds bounds = text.WorldBounds();
  EXPECT_NEAR(bounds.Low().x, 0, 0.1f);
  EXPECT_GT(bounds.Size().x, 3);
  const Vector3 middle = camera.WorldToScreen(bounds.center);
  EXPECT_EQ(At(int(middle.x), int(middle.y)), (Rgb{255, 0, 0}));
  EXPECT_EQ(At(380, 300), (Rgb{0, 0, 0}));
  text.SetAnchor(Anchor::MiddleRight);
  EXPECT_NEAR(text.WorldBounds().High().x, 0, 0.1f);
  EXPECT_EQ(At(380, 300), (Rgb{255, 0, 0}));
}

TEST_F(PictureTest, NeedsFewCallsForManyWidgets) {
  for (int i = 0; i < 100; ++i) {
    Image& image = Add<Image>({float(i % 10) * 80, float(i / 10) * 60, 70, 50});
    image.SetColor({0, 0, 0.5f, 1});
    Text& text = Add<Text>({0, 0, 70, 50}, &image.GetTransform());
    text.SetContent(std::to_string(i));
  }
  Step();
  EXPECT_EQ(canvas->Layer().CallCount(), 2);
  // What covers others must come after them.
  Add<Image>({0, 0, 800, 600}).SetColor({1, 0, 0, 1});
  EXPECT_EQ(At(5, 45), (Rgb{255, 0, 0}));
  EXPECT_EQ(canvas->Layer().CallCount(), 3);
}

}  // namespace
}  // namespace engine
