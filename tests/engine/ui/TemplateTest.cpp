#include "engine/assets/ObjectTrees.h"
#include "engine/core/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Images.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Toggle.h"

namespace engine {
namespace {

struct NoAssets : AssetLinks {
  Value Find(const Value::Map&) const override { return {}; }
};

TEST_F(UiTest, BuildsAScreenFromItsTemplate) {
  std::vector<std::string> log;
  const auto subscription =
      Log::Subscribe(Log::Delivery::AtOnce, [&](const auto& entry) { log.push_back(entry.text); });
  const ObjectTrees screen(R"({
    "rect": {"AnchorMin": [0, 0], "AnchorMax": [1, 1], "SizeDelta": [0, 0]},
    "components": [{"$class": "VerticalGroup", "Spacing": 10, "ExpandsHeight": false, "ChildAnchor": "UpperCenter"},
                   {"$class": "ToggleGroup"}],
    "children": [
      {"name": "Close", "rect": {"SizeDelta": [100, 40]},
       "components": [{"$class": "Image", "Color": [0, 0, 1], "Kind": "Sliced"},
                      {"$class": "Button", "PressedColor": [0.5, 0.5, 0.5],
                       "Clicked": [{"target": {"$ref": "Screen"}, "operation": "SetActive", "argument": false}]}],
       "children": [{"name": "Label", "rect": {"AnchorMin": [0, 0], "AnchorMax": [1, 1], "SizeDelta": [0, 0]},
                     "components": [{"$class": "Text", "Content": "Close", "Alignment": "MiddleCenter",
                                     "FontSize": 20, "Style": "Bold"}, {"$class": "Shadow"}]}]},
      {"name": "First", "rect": {"SizeDelta": [100, 40]},
       "components": [{"$class": "Image"},
                      {"$class": "Toggle", "Group": {"$ref": "Screen"}, "OnGraphic": {"$ref": "Mark"}, "IsOn": true}],
       "children": [{"name": "Mark", "rect": {"SizeDelta": [20, 20]}, "components": [{"$class": "Image"}]}]},
      {"name": "Second", "rect": {"SizeDelta": [100, 40]},
       "components": [{"$class": "Image"}, {"$class": "Toggle", "Group": {"$ref": "Screen"}}]},
      {"name": "Volume", "rect": {"SizeDelta": [200, 20]},
       "components": [{"$class": "Slider", "Min": 0, "Max": 10, "Value": 5, "Direction": "LeftToRight",
                       "Fill": {"$ref": "Bar"}}],
       "children": [{"name": "Bar", "rect": {"SizeDelta": [0, 20]}, "components": [{"$class": "Image"}]}]}
    ]})",
                           "Screen");
  const Owned<Scene> templates = Make<Scene>("templates");
  SceneObject* stored = nullptr;
  {
    const Scenes::TargetScope target(*templates);
    stored = screen.Build(NoAssets()).front();
  }
  SceneObject& copy = SceneObject::Copy(*stored, &canvas->GetTransform());
  const auto child = [&](const char* name) { return copy.GetTransform().Child(name)->Owner(); };
  Step();
  EXPECT_THAT(log, testing::IsEmpty());
  EXPECT_EQ(child("First")->GetRect()->Corners()[1], Vector3(350, 550));
  EXPECT_EQ(child("Volume/Bar")->GetRect()->AnchorMax().x, 0.5f);

  Tap({400, 480});  // the second toggle
  EXPECT_FALSE(child("First")->Get<Toggle>()->IsOn());
  EXPECT_FALSE(child("First/Mark")->Get<Image>()->Enabled());
  EXPECT_TRUE(child("Second")->Get<Toggle>()->IsOn());
  Tap({400, 580});
  EXPECT_FALSE(copy.ActiveSelf());
  EXPECT_TRUE(stored->ActiveSelf());
  DestroyNow(stored);
}

}  // namespace
}  // namespace engine
