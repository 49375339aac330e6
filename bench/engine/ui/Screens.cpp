// What a screen full of widgets costs in each frame, and how fast texts are laid out, beside shaping alone.

#include <benchmark/benchmark.h>
#include <hb.h>

#include "engine/codecs/Unicode.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasLayer.h"
#include "engine/ui/Images.h"
#include "engine/ui/Ui.h"
#include "engine/ui/UiTree.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/RowList.h"

using namespace engine;

namespace {

// 1,000 buttons with a label each.
struct Fixture {
  // Each button carries an image and has a child with a text: 2,000 widgets in all. The members
  // below exist before this body runs, which the scene objects made here rely on.
  Fixture() {
    canvas = &SceneObject::NewRect("canvas").Add<Canvas>();
    GridGroup& grid = canvas->Owner()->Add<GridGroup>();
    grid.SetCellSize({30, 18});
    grid.SetSpacing({1, 1});
    for (int i = 0; i < 1000; ++i) {
      Button& button = SceneObject::NewRect("button", &canvas->GetTransform()).Add<Button>();
      images.push_back(&button.Owner()->Add<Image>());
      Text& text = SceneObject::NewRect("text", &button.GetTransform()).Add<Text>();
      text.SetContent(std::to_string(i));
      text.SetFontSize(10);
      texts.push_back(&text);
    }
    // The first frames, with the layout of everything, are over before a benchmark starts its
    // clock.
    Frame();
    Frame();
  }
  // A fixed step, without waiting for real time to pass.
  void Frame() { app.Step(1.0f / 60); }

  App app;
  Screen screen{Screen::Kind::None, 1136, 640};
  Input input;
  Ui ui;
  // Not owned: these point at components in the scene, in the order in which the buttons were
  // made.
  Canvas* canvas;
  std::vector<Image*> images;
  std::vector<Text*> texts;
};

// Nothing is changed between the frames, so this is the price of merely having the widgets.
void IdleFrameWith2000Widgets(benchmark::State& state) {
  Fixture fixture;
  for (auto _ : state) fixture.Frame();
  state.counters["draw calls"] = double(fixture.canvas->Layer().CallCount());
}
BENCHMARK(IdleFrameWith2000Widgets)->Unit(benchmark::kMillisecond);

void FrameWithOneChangedText(benchmark::State& state) {
  Fixture fixture;
  int number = 0;
  for (auto _ : state) {
    // The growing number makes the content differ from that of the frame before.
    fixture.texts[500]->SetContent(std::to_string(++number));
    fixture.Frame();
  }
}
BENCHMARK(FrameWithOneChangedText)->Unit(benchmark::kMillisecond);

void FrameWithAScreenSwitchedOnAndOff(benchmark::State& state) {
  Fixture fixture;
  bool on = false;
  for (auto _ : state) {
    // The image sits on the button's own object, so this switches the button. The figure is the
    // mean over both directions.
    fixture.images[10]->Owner()->SetActive(on = !on);
    fixture.Frame();
  }
}
BENCHMARK(FrameWithAScreenSwitchedOnAndOff)->Unit(benchmark::kMillisecond);

const std::string words =
    "The walls of the old town had been repaired twice this year, and still they leaked. ";

// Repeats the sentence and cuts it to exactly 2,000 UTF-16 units, so that all samples are equally
// long. The 84 letters of the Latin one are taken 24 times, which gives 2,016, and 16 are cut off.
// An empty sentence would never end the loop.
std::u16string Sample(const std::string& sentence) {
  const std::u16string once = ToUtf16(sentence);
  std::u16string text;
  while (text.size() < 2000) text += once;
  text.resize(2000);
  return text;
}

void LayOut(benchmark::State& state, const std::string& sentence) {
  const std::u16string text = Sample(sentence);
  TextSettings settings;
  settings.extents = {600, 600};
  TextGenerator generator;
  // Once before the clock starts, so that work done only at first use isn't counted.
  generator.Generate(text, settings);
  for (auto _ : state) generator.Generate(text, settings);
}
BENCHMARK_CAPTURE(LayOut, latin2000, words)->Unit(benchmark::kMillisecond);
// The tags count towards the 2,000 units, so fewer of them are letters than in the Latin sample.
BENCHMARK_CAPTURE(
    LayOut, sprites2000,
    "The walls of the <color=#FFAA00>old town</color> <quad size=20 width=1 height=1 /> leaked. ")
    ->Unit(benchmark::kMillisecond);
// Has no spaces at all, so line breaks can't go by them.
BENCHMARK_CAPTURE(LayOut, chinese2000, "城墙今年已经修了两次，可是仍然漏水。守卫们站在雨中，等待着黎明。")
    ->Unit(benchmark::kMillisecond);
// Its only space is the last character, so within a repetition there is none to break at.
BENCHMARK_CAPTURE(LayOut, thai2000, "กำแพงเมืองเก่าได้รับการซ่อมแซมสองครั้งในปีนี้ ")->Unit(benchmark::kMillisecond);

// The lower bound for the Latin sample: glyphs are chosen and placed, but no lines are broken and
// no quads are built.
void HarfBuzzAloneLatin2000(benchmark::State& state) {
  const std::u16string text = Sample(words);
  // HarfBuzz returns an empty blob if it can't read the file, so the figure means something only
  // where this font is installed.
  hb_blob_t* blob = hb_blob_create_from_file("/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf");
  hb_face_t* face = hb_face_create(blob, 0);
  hb_font_t* font = hb_font_create(face);
  for (auto _ : state) {
    hb_buffer_t* buffer = hb_buffer_create();
    // From offset 0, and -1 for all the rest of the text.
    hb_buffer_add_utf16(buffer, reinterpret_cast<const uint16_t*>(text.data()), int(text.size()), 0, -1);
    // hb_shape needs a direction, which this derives from the letters, along with the script.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font, buffer, nullptr, 0);
    hb_buffer_destroy(buffer);
  }
  hb_font_destroy(font);
  hb_face_destroy(face);
  hb_blob_destroy(blob);
}
BENCHMARK(HarfBuzzAloneLatin2000)->Unit(benchmark::kMillisecond);

void ScrollThrough10000Rows(benchmark::State& state) {
  App app;
  Screen screen{Screen::Kind::None, 1136, 640};
  Input input;
  Ui ui;
  Canvas& canvas = SceneObject::NewRect("canvas").Add<Canvas>();
  RowList& list = SceneObject::NewRect("list", &canvas.GetTransform()).Add<RowList>();
  // 600 / 40 = 15 rows fit into the view at a time.
  list.GetRect().SetSizeDelta({400, 600});
  list.SetContent(SceneObject::NewRect("content", &list.GetTransform()).GetRect());
  list.SetDirection(Axis::Vertical);
  // Makes the row for an index; the list calls it as it needs rows, not for all 10,000 here.
  list.SetCreator([](int index) {
    SceneObject& row = SceneObject::NewRect("row");
    row.GetRect()->SetSizeDelta({400, 40});
    row.Add<Text>().SetContent("row " + std::to_string(index));
    return &row;
  });
  list.SetCount(10000);
  list.Refresh();
  float position = 0;
  for (auto _ : state) {
    // Moves by 0.00005 * 10,000 = half a row in each frame, and jumps back to the start past 0.99,
    // after about 19,800 frames.
    list.SetListPosition(position = position > 0.99f ? 0 : position + 0.00005f);
    app.Step(1.0f / 60);
  }
  // To be compared with the 15 that fit: how many rows exist at the end.
  state.counters["rows held"] = double(list.Rows().size());
}
BENCHMARK(ScrollThrough10000Rows)->Unit(benchmark::kMillisecond);

}  // namespace
