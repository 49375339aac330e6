// What a copy of an object template costs, beside the same objects made by hand.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/assets/BundleWriter.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/core/Class.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"

namespace engine {
namespace {

// About as many fields as a widget has.
class Widget : public Behaviour {
 public:
  std::string m_kText;
  Color m_kColor;
  Vector4 m_kBorders;
  int m_iSize = 0;
  float m_fScale = 1;
  bool m_bFlipped = false;
  Held<Asset> m_kSprite;
  Ref<Widget> m_kLabel;
  std::vector<Ref<SceneObject>> m_kParts;
};
// The names are the keys by which the template's JSON sets the fields, so a renamed one must
// change in WindowJson too.
void Describe(Class<Widget>& type) {
  type.Base<Behaviour>()
      .Field<&Widget::m_kText>("m_kText")
      .Field<&Widget::m_kColor>("m_kColor")
      .Field<&Widget::m_kBorders>("m_kBorders")
      .Field<&Widget::m_iSize>("m_iSize")
      .Field<&Widget::m_fScale>("m_fScale")
      .Field<&Widget::m_bFlipped>("m_bFlipped")
      .Field<&Widget::m_kSprite>("m_kSprite")
      .Field<&Widget::m_kLabel>("m_kLabel")
      .Field<&Widget::m_kParts>("m_kParts");
}

// Together with the window itself, these make the 50 objects.
constexpr int rows = 49;

// Describes the window that MakeWindow builds by hand. Both must have the same objects, widgets
// and values, or the two benchmarks no longer compare like with like.
std::string WindowJson() {
  std::string children;
  for (int i = 0; i < rows; ++i) {
    const std::string name = "Row" + std::to_string(i);
    // Row 3 lies at -60. Its first widget refers to the window and to its own row by name, so a
    // copy has references to resolve; the second widget keeps its defaults.
    children += (i ? ", " : "") + std::string(R"({"name": ")") + name +
                R"(", "rect": {"AnchoredPosition": [0, )" + std::to_string(-20 * i) +
                R"(]}, "components": [{"$class": "Widget", "m_kText": "A row of the window", "m_iSize": 20,
                    "m_kColor": [1, 1, 0], "m_kLabel": {"$ref": "Window"},
                    "m_kParts": [{"$ref": ")" +
                name + R"("}]}, {"$class": "Widget"}]})";
  }
  return R"({"rect": {}, "components": [{"$class": "Widget"}], "children": [)" + children + "]}";
}

SceneObject& MakeWindow() {
  SceneObject& window = SceneObject::NewRect("Window(Clone)");
  Widget& top = window.Add<Widget>();
  for (int i = 0; i < rows; ++i) {
    SceneObject& row = SceneObject::NewRect("Row" + std::to_string(i), &window.GetTransform());
    row.GetRect()->SetAnchoredPosition({0, -20.0f * i});
    Widget& widget = row.Add<Widget>();
    widget.m_kText = "A row of the window";
    widget.m_iSize = 20;
    widget.m_kColor = {1, 1, 0};
    widget.m_kLabel = &top;
    widget.m_kParts = {&row};
    // Left at its defaults, like the second widget in the JSON. That makes 1 + 2 * 49 = 99 widgets
    // in a window.
    row.Add<Widget>();
  }
  return window;
}

// Holds the engine's state for one benchmark. The classes are registered before the bundle is
// opened, because the template names them. The bundle's reference is declared last and so is
// released before the app and the content.
struct Program {
  Program() {
    RegisterSceneClasses();
    RegisterAssetClasses();
    Register<Widget>("Widget");
    const std::string path = std::filesystem::temp_directory_path() / "varnmark-bench.bd";
    BundleWriter("bench.bd").Add("Window", "template", WindowJson()).Save(path);
    bundle = Bundle::Open(path);
    // The bundle stays in use after its file is removed, and nothing is left behind in the
    // temporary folder.
    std::filesystem::remove(path);
  }
  Content content;
  App app;
  Ref<Bundle> bundle;
};

// Times only the making. With the clock paused, each window is destroyed and the app takes a step,
// so that windows don't pile up from one iteration to the next. A Program must exist, since its
// app is the current one.
template <class F>
void Measure(benchmark::State& state, const F& make) {
  App& app = App::Current();
  for (auto _ : state) {
    SceneObject& window = make();
    state.PauseTiming();
    DestroyNow(&window);
    app.Step(0.01f);
    state.ResumeTiming();
  }
}

void CopyOfATemplateOf50Objects(benchmark::State& state) {
  Program program;
  // Loaded and held before the loop, so that reading the template isn't part of the time for a
  // copy.
  const Held<SceneObject> window = program.bundle->Load<SceneObject>("Window");
  Measure(state, [&]() -> SceneObject& { return SceneObject::Copy(*window); });
}
BENCHMARK(CopyOfATemplateOf50Objects)->Unit(benchmark::kMicrosecond);

void TheSame50ObjectsMadeByHand(benchmark::State& state) {
  // Gives the app and the registered classes; its bundle isn't read here.
  Program program;
  Measure(state, MakeWindow);
}
BENCHMARK(TheSame50ObjectsMadeByHand)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace engine
