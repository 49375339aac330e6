#include "engine/animation/TweenAnimation.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/graphics/Classes.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/ui/text/Text.h"
#include "support/TemporaryFolder.h"
#include "ui/ScreenStage.h"
#include "ui/WidgetStage.h"
#include "ui/anim/Movers.h"
#include "ui/anim/UI_Sequence_Image.h"
#include "ui/anim/UT_SimpleAnimation.h"
#include "ui/anim/UT_TreeAnima.h"
#include "ui/core/UI_SpriteManager.h"

namespace {

using engine::SceneObject;
using Tween = UT_SimpleAnimation::TweenType;

struct AnimationsTest : WidgetStage {
  AnimationsTest() {
    animation.m_bLocationTween = true;
    animation.m_kEndLocation = {100, 0, 0};
  }
  // After each of some frames of hardly more than a quarter of a second.
  std::vector<int> Places(int frames) {
    std::vector<int> places;
    while (frames-- > 0) {
      Step(1, 0.2501f);
      places.push_back(int(std::lround(animation.GetTransform().LocalPosition().x)));
    }
    return places;
  }

  UT_SimpleAnimation& animation = SceneObject::New("moved").Add<UT_SimpleAnimation>();
};

using testing::ElementsAre;

TEST_F(AnimationsTest, PlayOnce) {
  animation.m_eTweenType = Tween::TT_ONCE;
  int completed = 0;
  const engine::Callback<void()> listener(&animation, [&] { ++completed; });
  animation.AddCompleteCallback(listener, {});
  animation.Play();
  EXPECT_THAT(Places(6), ElementsAre(0, 16, 50, 84, 84, 84));
  EXPECT_EQ(completed, 1);

  animation.m_bCorrect = true;
  animation.m_fPlaySpeed = 2;
  animation.Play(0.5f);
  EXPECT_THAT(Places(4), ElementsAre(84, 0, 50, 100));
  EXPECT_EQ(completed, 2);
  animation.RemoveCompleteCallback(listener, {});
  animation.m_fDuration = 0;
  animation.Play(0);
  EXPECT_THAT(Places(2), ElementsAre(0, 100));
  EXPECT_EQ(completed, 2);
}

TEST_F(AnimationsTest, PlayThereAndBack) {
  animation.Play();
  EXPECT_THAT(Places(10), ElementsAre(0, 16, 50, 84, 100, 100, 84, 50, 16, 0));
  animation.Stop();
  EXPECT_THAT(Places(2), ElementsAre(0, 0));
  animation.Clear();
  animation.m_eTweenType = Tween::TT_RESTART;
  animation.Play();
  EXPECT_THAT(Places(6), ElementsAre(0, 16, 50, 84, 0, 0));
}

TEST_F(AnimationsTest, FadeTexts) {
  auto& text = Add<engine::Text>({0, 0, 100, 30});
  text.SetContent("<color=#ff0000>a</color>");
  auto& fade = text.Owner()->Add<UT_SimpleAnimation>();
  fade.m_bAlphaTween = true;
  fade.m_fEndAlpha = 0;
  fade.Play();
  Step(3, 0.25f);
  EXPECT_NEAR(text.GetColor().a, 0.5f, 0.01f);
  EXPECT_EQ(text.Content(), "<color=#ff00007f>a</color>");
}

TEST_F(AnimationsTest, ShowTheFramesOfAnAtlas) {
  TemporaryInstallation folder;
  engine::Content content;
  engine::RegisterAssetClasses();
  engine::RegisterGraphicsClasses();
  SceneObject::New("AssetBundleManager").Add<AssetBundleManager>();
  SceneObject::New("sprites").Add<UI_SpriteManager>();
  const std::string file = folder / "atlas";
  engine::BundleWriter("ui3_1atlas.bd")
      .Add("UI3_1Atlas", "texture", engine::Picture{2, 1, std::vector<uint8_t>(8, 255)}.EncodePng(),
           R"({"sprites": [{"name": "radar_0001", "area": [0, 0, 1, 1]},
                           {"name": "radar_0002", "area": [1, 0, 1, 1]}]})")
      .Save(file);
  AssetBundleManager::Instance()->OnBundleLoaded(true, engine::Bundle::Open(file), "ui3_1atlas.bd");

  auto& image = Add<engine::Image>({0, 0, 100, 30});
  auto& sequence = image.Owner()->Add<UI_Sequence_Image>();
  sequence.SetData(0.2f, 0.1f, "UI3_1Atlas", "radar_", 0);
  Step(5, 0.06f);
  EXPECT_FALSE(image.GetSprite()) << "there are no frames";
  // What shows in each twentieth of a second: each frame for a tenth, the last one for the pause, too.
  sequence.SetData(0.2f, 0.1f, "UI3_1Atlas", "radar_", 2);
  std::string shown;
  for (int i = 0; i < 14; ++i) {
    Step(1, 0.051f);
    shown += image.GetSprite() ? image.GetSprite()->Label().back() : '-';
  }
  EXPECT_EQ(shown, "--112222211222");
  sequence.StopSequence();
  Step(5);
  EXPECT_TRUE(image.GetSprite());
}

TEST_F(AnimationsTest, ShakeTrees) {
  auto& renderer = SceneObject::New("tree").Add<engine::MeshRenderer>();
  const auto material = engine::MakeAsset<engine::Material>(nullptr);
  renderer.SetSharedMaterial(material.Get());
  auto& there = renderer.Owner()->Add<engine::TweenAnimation>();
  there.autoPlay = false;
  there.curve = engine::Curve::Lines({{0, 0}, {0.5f, 1}, {1, 0}});
  auto& tree = renderer.Owner()->Add<UT_TreeAnima>();
  tree.colorShakeCurve = engine::Curve::Lines({{0, 0.5f}, {1, 2}});
  const auto wind = [&] { return renderer.OwnMaterial()->GetNumber("_WindEdgeMulti"); };
  tree.DoShake();
  EXPECT_EQ(wind(), 70);
  EXPECT_EQ(renderer.OwnMaterial()->GetNumber("_ColorShake"), 0.5f);
  Step(1, 0.5f);
  EXPECT_NEAR(wind(), 74, 0.1f);
  tree.DoShake();
  EXPECT_EQ(wind(), 70);
  Step(5, 0.25f);
  EXPECT_NEAR(wind(), 70, 0.01f);
  EXPECT_NEAR(renderer.OwnMaterial()->GetNumber("_ColorShake"), 2, 0.01f);
}

TEST_F(AnimationsTest, MoveSmallThings) {
  auto& slide = Add<UI_PosMoveAnim>({0, 0, 10, 10});
  slide.PosTo = {100, 0};
  slide.AnimSpeed = 1;
  Rotate& wheel = SceneObject::New("wheel").Add<Rotate>();
  auto& image = Add<engine::Image>({0, 0, 100, 100});
  auto& button = image.Owner()->Add<UI_ButtonRotate>();
  button.m_kTragetImage = &image;
  Step(4, 0.25f);
  EXPECT_NEAR(slide.GetRect().AnchoredPosition().x, 75, 0.01f);
  EXPECT_NEAR(wheel.GetTransform().LocalAngles().y, 90, 0.01f);
  Step(1, 0.25f);
  EXPECT_NEAR(slide.GetRect().AnchoredPosition().x, 0, 0.01f);
  engine::PointerEvent click;
  button.OnPointerClick(click);
  Step(10, 0.25f);
  EXPECT_NEAR(image.GetTransform().LocalAngles().z, 330, 0.01f);

  slide.AnimSpeed = 1e8f;  // as if it had moved for days
  Step(1, 0.25f);
  slide.AnimSpeed = 1;
  Step(3, 0.25f);
  EXPECT_NEAR(slide.GetRect().AnchoredPosition().x, 25, 0.01f);
}

}  // namespace
