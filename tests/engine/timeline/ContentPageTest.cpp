/*
 * Takes the JSON example from the content documentation, packs it into a bundle, loads it and
 * plays it, so that the page cannot drift away from what the engine accepts. It reads the page by
 * a relative path and therefore has to run from the folder that contains docs.
 */
#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "engine/animation/Classes.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/timeline/Classes.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

TEST(ContentPage, ItsExampleOfMovementMoves) {
  const std::string page = Files::Read("docs/content.md");
  const std::string before = "```json\n";
  // Finds the first JSON block after the heading and skips its opening fence.
  const size_t start = page.find(before, page.find("## Movement")) + before.size();
  const TemporaryFolder folder;
  BundleWriter("moving.bd")
      .Add("Figure", "template", page.substr(start, page.find("```", start) - start))
      .Save(folder / "moving.bd");

  std::string logged;
  const auto subscription =
      Log::Subscribe(Log::Delivery::AtOnce, [&](const Log::Entry& entry) { logged += entry.text + "\n"; });
  RegisterSceneClasses();
  RegisterAssetClasses();
  RegisterAnimationClasses();
  RegisterTimelineClasses();
  Content content;
  App app;
  SceneObject& figure = SceneObject::Copy(*Bundle::Open(folder / "moving.bd")->Load<SceneObject>("Figure"));
  const Transform& arm = *figure.GetTransform().Child("Arm");
  figure.Get<Animator>()->Play("Wave");
  for (int i = 0; i < 10; ++i) app.Step(0.1f);
  // Together with the ten frames before, 1.25 seconds have been played.
  app.Step(0.25f);
  EXPECT_FLOAT_EQ(arm.LocalPosition().y, 2.25f);
  EXPECT_NEAR(arm.Child("Hand")->LocalAngles().z, 20, 0.01f);
  EXPECT_GT(figure.GetTransform().LocalScale().x, 1);
  // The subscription began before the classes were registered, so any entry since then fails the
  // test.
  EXPECT_EQ(logged, "");
}

}  // namespace
}  // namespace engine
