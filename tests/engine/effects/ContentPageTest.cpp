#include "engine/animation/Classes.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/core/Log.h"
#include "engine/effects/Classes.h"
#include "engine/graphics/Classes.h"
#include "engine/graphics/DrawingFixture.h"
#include "engine/platform/Files.h"
#include "engine/scene/Classes.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

using ContentPage = DrawingTest;

TEST_F(ContentPage, ItsExampleOfParticlesBurns) {
  const std::string page = Files::Read("docs/content.md");
  const std::string before = "```json\n";
  const size_t start = page.find(before, page.find("## Particles")) + before.size();
  const TemporaryFolder folder;
  BundleWriter("effects.bd")
      .Add("Camp", "template", page.substr(start, page.find("```", start) - start))
      .Save(folder / "effects.bd");

  const auto subscription =
      Log::Subscribe(Log::Delivery::AtOnce, [](const auto& entry) { FAIL() << entry.text; });
  RegisterSceneClasses();
  RegisterAssetClasses();
  RegisterGraphicsClasses();
  RegisterAnimationClasses();
  RegisterEffectClasses();
  Content content;
  SceneObject::Copy(*Bundle::Open(folder / "effects.bd")->Load<SceneObject>("Camp"));
  EXPECT_THAT(At(Frame(), 20, 25), ElementsAre(testing::Gt(200), testing::Gt(80), testing::Lt(150)));
}

}  // namespace
}  // namespace engine
