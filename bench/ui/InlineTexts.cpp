// A text of 2,000 characters with pictures and links is laid out, beside a plain one of the same length.
#include <benchmark/benchmark.h>

#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"
#include "ui/widgets/InlineText.h"

namespace {

using engine::SceneObject;

struct Stage {
  Stage() {
    auto sheet = engine::MakeAsset<SpriteAsset>();
    SpriteInforGroup& group = sheet->listSpriteGroup.emplace_back();
    group.tag = "smile";
    group.listSpriteInfor.emplace_back();
    // The picture's tag is the one that the measured text names in [#smile].
    SceneObject::NewRect("pictures", &canvas.GetTransform()).Add<SpriteGraphic>().m_spriteAsset = sheet;
    canvas.Add<InlineManager>();
  }
  template <class T>
  void Measure(benchmark::State& state, const std::string& part) {
    T& text = SceneObject::NewRect("text", &canvas.GetTransform()).Add<T>();
    text.GetRect().SetSizeDelta({600, 600});
    // Whole parts are added while the sum stays below 2000. Both parts have 82 characters, so 24
    // of them make 1968 in either benchmark.
    std::string content;
    while (content.size() + part.size() < 2000) content += part;
    // This step stands before the loop, so its work isn't measured.
    app.Step(0.02f);
    bool isLonger = false;
    for (auto _ : state) {
      // The content changes in each round by a full stop at its end, so a layout can't be saved by
      // finding the same text again.
      text.SetContent((isLonger = !isLonger) ? content : content + ".");
      engine::Ui::Layout();
    }
  }

  // Members are made in this order and destroyed in reverse: the canvas comes after the app,
  // screen, input and ui, and the constructor's body runs when all five exist.
  engine::App app;
  engine::Screen screen{engine::Screen::Kind::None, 1136, 640};
  engine::Input input;
  engine::Ui ui;
  SceneObject& canvas = *SceneObject::NewRect("canvas").Add<engine::Canvas>().Owner();
};

void InlineText2000(benchmark::State& state) {
  Stage().Measure<InlineText>(
      state, "The walls of the old town [#smile] had been repaired, see [-1#<&id=5>the report]. ");
}
BENCHMARK(InlineText2000)->Unit(benchmark::kMillisecond);

void PlainText2000(benchmark::State& state) {
  Stage().Measure<engine::Text>(
      state, "The walls of the old town (smile) had been repaired, see (here it is) the report. ");
}
BENCHMARK(PlainText2000)->Unit(benchmark::kMillisecond);

}  // namespace
