#include <gtest/gtest.h>

#include "engine/animation/Classes.h"
#include "engine/graphics/Classes.h"
#include "engine/lua/Classes.h"
#include "engine/lua/Lua.h"
#include "engine/physics/Classes.h"
#include "engine/physics/Collider.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"
#include "engine/ui/widgets/Slider.h"
#include "support/OutlivesEvent.h"

namespace engine {
namespace {

TEST(EngineClasses, ServeScripts) {
  RegisterSceneClasses();
  RegisterGraphicsClasses();
  RegisterPhysicsClasses();
  RegisterUiClasses();
  RegisterAnimationClasses();
  RegisterScriptClasses();
  App app;
  Lua lua;
  lua.AddAll();

  SceneObject& wall = SceneObject::New("wall");
  wall.Add<BoxCollider>();
  wall.GetTransform().SetPosition({0, 0, 5});
  Slider& slider = SceneObject::NewRect("slider").Add<Slider>();
  float heard = 0;
  slider.Changed.Add(OutlivesEvent([&](float value) { heard = value; }));
  lua.Globals().Set("wall", &wall);
  lua.Globals().Set("slider", &slider);
  const CanvasGroup& group = slider.Owner()->Add<CanvasGroup>();

  lua.RunText(R"(
    local forwards = Ray.New(Vector3(0, 0, 0), Vector3(0, 0, 1))
    local hit = Physics.Cast(forwards)
    assert(hit.object == wall and hit.distance == 4.5)
    assert(Physics.Cast(forwards, 4) == nil)
    Tweens.MoveLocal(wall:GetTransform(), Vector3(1, 0, 5), 1):SetEase(Ease.Linear)
      :OnCompleted(function() App.Quit() end)
    Tweens.Turn(wall:GetTransform(), Vector3(0, 720, 0), 1, true):SetEase("Linear")
    Tweens.Number(0, 1, 1, function(value) shown = value end):SetEase({{0, 0}, {1, 1}})
    Tweens.Fade(slider:Get("CanvasGroup"), 0, 1):SetEase("Linear")

    local material = Material.New("Flat")
    material:SetNumber("_Cutoff", 0.25)
    local copy = material:Copy()
    copy:SetNumber("_Cutoff", 0.5)
    assert(copy.Shader == Shader.Find("Flat") and material:GetNumber("_Cutoff") == 0.25)
    local sprite = Sprite.New(Texture.New(8, 4), Rect(0, 0, 4, 4))
    assert(sprite.Texture.Width == 8 and sprite.Size.x == 4)

    assert(SceneObject.Find("slider") == slider.Owner)
    assert(slider.Owner:GetAllBelow("UiPart", true)[1] == slider)
    local corners = slider:GetTransform():Corners()
    assert(#corners == 4 and corners[3].x - corners[1].x == 100)
    slider:SetValueQuietly(0.5)
    assert(slider.Fraction == 0.5)
    slider.Max = 10
    slider.Value = 20
    assert(slider.Value == 10)
  )",
              "test");
  EXPECT_EQ(heard, 10);
  app.Step(0.5f);
  EXPECT_EQ(wall.GetTransform().Position().x, 0.5f);
  EXPECT_NEAR(wall.GetTransform().Angles().y, 0, 0.01f) << "half-way through two whole turns";
  EXPECT_EQ(group.Alpha(), 0.5f);
  EXPECT_EQ(lua.Globals().Get<float>("shown"), 0.5f);
  EXPECT_FALSE(app.WantsToQuit());
  app.Step(0.5f);
  EXPECT_TRUE(app.WantsToQuit());
}

}  // namespace
}  // namespace engine
