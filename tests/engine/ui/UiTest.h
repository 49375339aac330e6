#pragma once

#include <gmock/gmock.h>

#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Ui.h"

namespace engine {

// A program with one canvas over a screen of 800 x 600 pixels.
struct UiTest : testing::Test {
  explicit UiTest(Screen::Kind kind = Screen::Kind::None, float secondsToSee = 0)
      : screen(kind, 800, 600), ui(secondsToSee) {
    RegisterSceneClasses();
    RegisterUiClasses();
    canvas = &SceneObject::NewRect("canvas").Add<Canvas>();
  }

  // An object whose lower left corner lies there on the screen.
  template <class T>
  T& Add(const Rect& area, Transform* parent = nullptr) {
    SceneObject& object = SceneObject::NewRect("part", parent ? parent : &canvas->GetTransform());
    RectTransform& rect = *object.GetRect();
    rect.SetAnchorMin({0, 0});
    rect.SetAnchorMax({0, 0});
    rect.SetPivot({0, 0});
    rect.SetAnchoredPosition({area.x, area.y});
    rect.SetSizeDelta(area.Size());
    return object.Add<T>();
  }

  void Step(int frames = 1, float seconds = 0.02f) {
    while (frames-- > 0) app.Step(seconds);
  }
  void Press(Vector2 point) {
    input.Press(point);
    Step();
  }
  void Move(Vector2 point) {
    input.Move(point);
    Step();
  }
  void Release() {
    input.Release();
    Step();
  }
  void Tap(Vector2 point) {
    Press(point);
    Release();
    Step();
  }

  App app;
  Screen screen;
  Input input;
  Ui ui;
  Canvas* canvas;
};

}  // namespace engine
