#include "engine/animation/Tweens.h"
#include "ui/WidgetFixture.h"
#include "ui/anim/UI_Animation.h"

namespace {

struct PanelAnimationTest : WidgetFixture {
  engine::Transform& Play(const std::string& settings) {
    return Show(R"({"rect": {}, "components": [{"$class": "UIAnimEditorPanel", )" + settings + "}]}")
        .GetTransform();
  }
};

TEST_F(PanelAnimationTest, RepeatsItsStepsOnceTheEntranceIsOver) {
  engine::Transform& panel =
      Play(R"("enterScale": true, "enterScaleToXYZ": [2, 2, 2], "enterScaleLoopType": "BackAndForth",
    "loopMove": true, "loopMoveToXYZ": [100, 0, 0], "loopMoveLoopType": "BackAndForth")");
  Steps(18);
  EXPECT_GT(panel.LocalScale().x, 1.8f);
  Steps(18);
  EXPECT_LT(panel.LocalScale().x, 1.3f) << "back again";
  EXPECT_EQ(panel.LocalPosition().x, 0);
  Steps(15);
  EXPECT_GT(panel.LocalPosition().x, 20);
  panel.Get<UIAnimEditorPanel>()->animKill = 1;
  Steps(1);
  const float stopped = panel.LocalPosition().x;
  Steps(5);
  EXPECT_EQ(panel.LocalPosition().x, stopped);
}

TEST_F(PanelAnimationTest, ComesBackToWhereItIs) {
  engine::Transform& panel =
      Play(R"("enterMove": true, "enterMoveBackPlay": true, "enterMoveToXYZ": [100, 0, 0],
    "loopRotate": true, "loopRotateToXYZ": [0, 0, 90])");
  EXPECT_GT(panel.LocalPosition().x, 80);
  Steps(20);
  EXPECT_EQ(panel.LocalPosition().x, 0);
  Steps(5);
  EXPECT_GT(panel.LocalAngles().z, 5);
}

TEST_F(PanelAnimationTest, EntersAgainWhenItIsPlayedAgain) {
  SceneObject& panel = Show(R"({"rect": {}, "components": [{"$class": "UI_Animation", "enterMove": true,
    "enterMoveToXYZ": [100, 0, 0], "enterScale": true, "enterScaleDurationTime": 2, "enterScaleToXYZ": [2, 2, 2],
    "loopRotate": true, "loopRotateToXYZ": [0, 0, 90]}]})");
  const auto animation = panel.Get<UI_Animation>();
  const auto turned = [&] { return panel.GetTransform().LocalAngles().z; };
  Steps(5);
  EXPECT_EQ(panel.GetTransform().LocalPosition().x, 0) << "it waits to be played";
  for (int i = 0; i < 2; ++i) {
    panel.GetTransform().SetLocalAngles({});
    animation->PlayAnimation();
    Steps(30);
    EXPECT_EQ(turned(), 0) << "it still grows";
    Steps(15);
    EXPECT_GT(turned(), 5);
  }
}

}  // namespace
