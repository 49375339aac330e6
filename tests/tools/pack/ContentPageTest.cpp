/*
 * Runs the first Python example of docs/content.md and opens the bundle it makes with the engine's
 * own loader, so the page cannot drift away from the format unnoticed. The script is cut out of
 * the page and run in a temporary folder. The test then loads a text, a template with a sprite,
 * and a scene from the result.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/assets/TextAsset.h"
#include "engine/graphics/Classes.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/platform/Files.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

// What an outsider does who has only docs/content.md and Python.
TEST(ContentPage, ItsExampleMakesABundleThatTheClientOpens) {
  // The path is relative, so the test has to be started from the folder that holds docs.
  const std::string page = Files::Read("docs/content.md");
  const std::string before = "```python\n";
  // The search for the closing fence begins behind the opening one, or it would find that again.
  const size_t start = page.find(before) + before.size();
  const TemporaryFolder folder;
  Files::Write(folder / "example.py", page.substr(start, page.find("```", start) - start));
  ASSERT_EQ(std::system(("cd \"" + folder.Path() + "\" && python3 example.py").c_str()), 0);

  // Classes are registered before the bundle is opened, so that its objects can be made.
  RegisterSceneClasses();
  RegisterAssetClasses();
  RegisterGraphicsClasses();
  Content content;
  App app;
  const Ref<Bundle> bundle = Bundle::Open(folder / "demo.bd");
  ASSERT_TRUE(bundle);
  EXPECT_EQ(bundle->Load<TextAsset>("note")->Text(), "Hello from outside");

  SceneObject& signpost = SceneObject::Copy(*bundle->Load<SceneObject>("Signpost"));
  const Ref<SpriteRenderer> renderer = signpost.Get<SpriteRenderer>();
  ASSERT_TRUE(renderer);
  EXPECT_EQ(renderer->Size(), (Vector2{2, 1}));
  ASSERT_TRUE(renderer->GetSprite());
  EXPECT_EQ(renderer->GetSprite()->GetTexture()->Pixels().pixels[0], 255);
  EXPECT_FALSE(signpost.GetTransform().Child("Arrow")->Owner()->ActiveSelf());

  Scenes::Load("Meadow");
  // The step lets the scene's load take effect before its tree is looked up.
  app.Step(0.1f);
  EXPECT_TRUE(Scenes::FindObject("/Tree"));
}

}  // namespace
}  // namespace engine
