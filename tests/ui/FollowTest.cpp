#include <gtest/gtest.h>

#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "ui/widgets/UI_Utility_FollowTransform.h"

namespace {

using engine::SceneObject;

TEST(FollowTransform, KeepsAPartOfTheScreenOverAPoint) {
  engine::App app;
  SceneObject& canvas = SceneObject::NewRect("canvas");
  canvas.Add<engine::Canvas>();
  SceneObject& mark = SceneObject::NewRect("mark", &canvas.GetTransform());
  auto& follow = mark.Add<UI_Utility_FollowTransform>();
  follow.followCamera = &SceneObject::New("camera").Add<engine::Camera>();
  engine::Transform& target = SceneObject::New("target").GetTransform();
  target.SetPosition({0, 0, 10});

  follow.SetTargetTransform(&target);
  const auto position = [&] { return mark.GetRect()->AnchoredPosition(); };
  EXPECT_NEAR(position().x, 0, 0.01f);
  EXPECT_NEAR(position().y, 0, 0.01f);
  target.SetPosition({0, 1, 10});
  follow.m_kRelativeOffset = {5, 0, 0};
  app.Step(0.1f);
  EXPECT_NEAR(position().x, 5, 0.01f);
  const float height = position().y;
  EXPECT_GT(height, 0);
  follow.m_kWorldOffset = {0, 1, 0};
  app.Step(0.1f);
  EXPECT_NEAR(position().y, 2 * height, 0.01f);

  follow.Clear();
  target.SetPosition({3, 3, 10});
  app.Step(0.1f);
  EXPECT_NEAR(position().y, 2 * height, 0.01f) << "it stays where it was";
}

}  // namespace
