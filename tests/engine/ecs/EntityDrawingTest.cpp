#include "engine/ecs/EntityDrawing.h"
#include "engine/ecs/EntityWorld.h"
#include "engine/graphics/DrawingFixture.h"

namespace engine {
namespace {

TEST_F(DrawingTest, DrawsEntitiesAtTheirPlacesInTheFrameOfTheirClip) {
  SceneObject& pattern = *Show({}, red).Owner();
  pattern.SetActive(false);
  const std::shared_ptr<EntityLook> look = EntityLook::Of(pattern);
  look->clips = {{Square()}, {Square(), MakeAsset<Mesh>()}};

  const Owned<EntityWorld> world = Make<EntityWorld>();
  EntityStore& store = world->Entities();
  const auto place = [&](Vector3 position, float coordinate) {
    const Entity entity = store.Create();
    store.Add(entity, Position{position});
    store.Add(entity, EntityRenderer{look});
    store.Add(entity, MaterialValue{{0, 0, 0, coordinate}});
    return entity;
  };
  store.Add(place({-1, 1}, 0.1f), Scale{{2, 1, 1}});
  const Entity leaving = place({1, 1}, 0.7f);
  place({-1, -1}, 0.8f);
  store.Set(place({1, -1}, 0), EntityRenderer{});

  const Picture picture = Frame();
  EXPECT_THAT(At(picture, 2, 30), isRed);
  EXPECT_THAT(At(picture, 30, 30), isRed);
  EXPECT_THAT(At(picture, 10, 10), isBlack);
  EXPECT_THAT(At(picture, 30, 10), isBlack);
  store.Destroy(leaving);
  EXPECT_THAT(At(Frame(), 30, 30), isBlack);
}

}  // namespace
}  // namespace engine
