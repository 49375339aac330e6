#include <cstdlib>
#include <fstream>

#include "engine/ui/Images.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Toggle.h"

namespace engine {
namespace {

struct PictureTest : UiTest {
  PictureTest() : UiTest(Screen::Kind::OffScreen) {}

  Text& Label(const Rect& area, const std::string& content, int size = 18, Transform* parent = nullptr) {
    Text& text = Add<Text>(area, parent);
    text.SetContent(content);
    text.SetFontSize(size);
    return text;
  }
  void Save(const char* name) {
    if (const char* folder = std::getenv("PICTURES")) {
      std::ofstream file(std::string(folder) + "/" + name, std::ios::binary);
      file << screen.LastFrame().EncodePng();
    }
  }
};

TEST_F(PictureTest, Sample) {
  Add<Image>({0, 0, 800, 600}).SetColor({0.13f, 0.15f, 0.18f, 1});
  Label({20, 540, 500, 40}, "Varnmark — the quick brown fox", 28);
  Label({20, 490, 760, 30}, "Latin ÄÖÜ ñ ç, Cyrillic Привет мир, Tiếng Việt Ấ ổ ữ");
  Label({20, 460, 760, 30}, "ไทย น้ำ ที่นี่ ผู้ใหญ่ กำลัง");
  Label({20, 430, 760, 30}, "简体中文 城市战争 繁體中文 日本語 ひらがな カタカナ 한국어");
  Label(
      {20, 400, 760, 30},
      "small 12 text with <b>bold</b>, <i>italic</i>, <color=#FF8040>colour</color> and <size=20>size</size>",
      12);
  Text& wrapped = Label({20, 250, 300, 140},
                        "A longer text breaks into lines at its words. "
                        "中文在任何字符之间换行，但不会以标点开头。 ภาษาไทยตัดคำตามพจนานุกรม",
                        16);
  wrapped.SetAlignment(Anchor::UpperCenter);
  Add<Image>({20, 250, 300, 140}).SetColor({1, 1, 1, 0.08f});
  Text& shadowed = Label({350, 340, 300, 50}, "Outline", 32);
  shadowed.Owner()->Add<Outline>().SetColor({0, 0, 0, 1});
  shadowed.SetColor({1, 0.8f, 0.2f, 1});

  Button& button = Add<Button>({350, 270, 160, 48});
  button.Owner()->Add<Image>().SetColor({0.2f, 0.45f, 0.8f, 1});
  Label({0, 0, 160, 48}, "Button", 18, &button.GetTransform()).SetAlignment(Anchor::MiddleCenter);

  Image& radial = Add<Image>({550, 260, 70, 70});
  radial.SetKind(Image::Kind::Filled);
  radial.SetFillAmount(0.7f);
  InputField& field = Add<InputField>({20, 180, 300, 36});
  field.Owner()->Add<Image>().SetColor({0.9f, 0.9f, 0.9f, 1});
  Text& typed = Label({8, 4, 284, 28}, "", 18, &field.GetTransform());
  typed.SetColor({0, 0, 0, 1});
  typed.SetAlignment(Anchor::MiddleLeft);
  field.SetText(&typed);
  field.SetContent("typed text");
  Step(2);
  field.Focus();
  field.Select(0, 5);
  Step(2);
  Save("sample.png");
}

}  // namespace
}  // namespace engine
