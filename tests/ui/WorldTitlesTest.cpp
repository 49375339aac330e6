#include <gtest/gtest.h>

#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "ui/widgets/WorldTitles.h"

namespace {

using engine::SceneObject;
using engine::SpriteRenderer;
using engine::Transform;
using engine::Vector2;

struct WorldTitles : testing::Test {
  SpriteRenderer& NewSprite(Vector2 size, Transform* parent = nullptr) {
    auto& sprite = SceneObject::New("sprite", parent).Add<SpriteRenderer>();
    sprite.SetSprite(picture.Get());
    sprite.SetMode(SpriteRenderer::Mode::Tiled);
    sprite.SetSize(size);
    return sprite;
  }
  void Step(int frames = 1) {
    while (frames-- > 0) app.Step(0.1f);
  }

  engine::App app;
  engine::Held<engine::Texture> texture = engine::MakeAsset<engine::Texture>(8, 8);
  engine::Held<engine::Sprite> picture = engine::MakeAsset<engine::Sprite>(texture.Get());
};

TEST_F(WorldTitles, StandInRowsAndColumns) {
  SceneObject& row = SceneObject::New("row");
  auto& layout = row.Add<UT_3DUILayout>();
  layout.Spacing = 1;
  std::vector<Transform*> parts;
  for (const float width : {2, 9, 4, 2})
    parts.push_back(&NewSprite({width, 1}, &row.GetTransform()).GetTransform());
  parts[1]->Owner()->SetActive(false);
  row.GetTransform().SetLocalAngles({0, 60, 0});
  Step(2);
  EXPECT_EQ(parts[0]->LocalPosition().x, 0) << "the texts may still change";
  Step();
  EXPECT_NEAR(parts[0]->LocalPosition().x, -4, 0.001f);
  EXPECT_NEAR(parts[2]->LocalPosition().x, 0, 0.001f);
  EXPECT_NEAR(parts[3]->LocalPosition().x, 4, 0.001f);
  SceneObject::New("no renderer", &row.GetTransform());
  SceneObject::New("no picture", &row.GetTransform()).Add<SpriteRenderer>();
  layout.MarkDirty(0);
  Step();
  EXPECT_NEAR(parts[3]->LocalPosition().x, 3, 0.001f) << "they keep the spacing";

  layout.Direction = UT_3DUILayout::CenterDirection::Verticle;
  layout.Spacing = 0;
  parts[3]->Owner()->SetActive(false);
  parts[2]->Owner()->Get<SpriteRenderer>()->SetSize({1, 3});
  layout.MarkDirty(0);
  Step();
  EXPECT_NEAR(parts[0]->LocalPosition().y, -1.5f, 0.001f);
  EXPECT_NEAR(parts[2]->LocalPosition().y, 0.5f, 0.001f);
}

TEST_F(WorldTitles, FitToOthers) {
  SpriteRenderer& text = NewSprite({3, 1});
  SpriteRenderer& frame = NewSprite({1, 2});
  auto& adapter = frame.Owner()->Add<UT_SpriteRendererAdapter>();
  adapter.Reference = &text;
  adapter.Spacing = 0.5f;
  Step(2);
  EXPECT_EQ(frame.Size(), (Vector2{3.5f, 2}));
}

TEST_F(WorldTitles, LetLongTextsRunThrough) {
  SpriteRenderer& area = NewSprite({4, 1});
  SpriteRenderer& text = NewSprite({6, 1});
  auto& roller = SceneObject::New("roller").Add<UT_RendererRoller>();
  roller.AeraRenderer = &area;
  roller.RolledRenderer = &text;
  roller.Velocity = 10;
  const auto place = [&] { return text.GetTransform().LocalPosition().x; };
  Step(2);
  EXPECT_NEAR(place(), 4, 0.001f);
  Step(9);
  EXPECT_NEAR(place(), -5, 0.01f);
  Step();
  EXPECT_NEAR(place(), 5, 0.01f) << "it comes in again from the right";

  text.SetSize({3, 1});
  roller.MarkDirty(0);
  Step(3);
  EXPECT_EQ(place(), 0);
  text.SetSize({8, 1});
  roller.MarkDirty(0);
  Step();
  EXPECT_NEAR(place(), 5, 0.001f);
}

TEST_F(WorldTitles, FillTheirBarsFromTheLeft) {
  SpriteRenderer& front = NewSprite({4, 1});
  SpriteRenderer& back = NewSprite({4, 1});
  SceneObject& object = SceneObject::New("bar");
  object.SetActive(false);
  auto& bar = object.Add<UT_SpriteRendererSlider>();
  bar.m_FrontSprite = &front;
  bar.m_BackgroundSprite = &back;
  for (const auto& [fraction, width, x] :
       {std::tuple(0.5f, 2.0f, -1.0f), {1.5f, 4.0f, 0.0f}, {0.0f, 0.0f, -2.0f}}) {
    bar.SetPercentage(fraction);
    EXPECT_EQ(front.Size().x, width);
    EXPECT_EQ(front.GetTransform().LocalPosition().x, x);
  }
}

TEST_F(WorldTitles, TakeTheirSortingOrder) {
  SpriteRenderer& sprite = NewSprite({1, 1});
  auto& order = sprite.Owner()->Add<UT_SettingSortingOrder>();
  order.SortingOrder = 7;
  order.SetEnabled(false);
  order.SetEnabled(true);
  EXPECT_EQ(sprite.SortingOrder(), 7);
}

}  // namespace
