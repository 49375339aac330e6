#include "app/device/UT_PerformanceSettings.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/layout/Fitters.h"
#include "render/RD_AutoRatioToScreen.h"
#include "render/RD_AutoSetChildCanvasLayer.h"
#include "render/RD_ScreenEffectSetting.h"
#include "support/TemporaryFolder.h"

namespace {

using engine::SceneObject;

// What content adapts to the screen when it starts.
struct ScreenTest : testing::Test {
  TemporaryInstallation folder;
  engine::App app;
  engine::Screen screen{engine::Screen::Kind::None, 800, 600};
};

TEST_F(ScreenTest, FitsAPictureOnce) {
  SceneObject& picture = SceneObject::NewRect("picture");
  const auto& fitter = picture.Add<engine::AspectFitter>();
  picture.Add<RD_AutoRatioToScreen>();
  app.Step(0.1f);
  EXPECT_FLOAT_EQ(fitter.Ratio(), 4 / 3.0f);
  EXPECT_FALSE(picture.Get<RD_AutoRatioToScreen>());
}

TEST_F(ScreenTest, SortsACanvasAboveItsRoot) {
  SceneObject& root = SceneObject::NewRect("root");
  root.Add<engine::Canvas>().SetSortingOrder(20);
  auto& canvas = SceneObject::NewRect("canvas", &root.GetTransform()).Add<engine::Canvas>();
  canvas.SetOverridesSorting(true);
  canvas.Owner()->Add<RD_AutoSetChildCanvasLayer>();
  app.Step(0.1f);
  EXPECT_EQ(canvas.SortingOrder(), 26);
}

TEST_F(ScreenTest, DropsScreenEffectsOnWeakDevices) {
  for (const auto& [quality, remains] :
       {std::pair(UT_Helper::LOW_QUALITY, false), {UT_Helper::HIGH_QUALITY, true}}) {
    UT_PerformanceSettings::Instance()->ChangeQualitySetting(quality);
    SceneObject& camera = SceneObject::New("camera");
    auto& setting = camera.Add<RD_ScreenEffectSetting>();
    setting.postLayer = &camera.Add<engine::ScreenEffects>();
    app.Step(0.1f);
    EXPECT_EQ(bool(camera.Get<engine::ScreenEffects>()), remains);
    EXPECT_EQ(bool(camera.Get<RD_ScreenEffectSetting>()), remains);
  }
}

}  // namespace
