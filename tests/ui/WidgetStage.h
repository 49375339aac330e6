#pragma once

#include "app/GameMain.h"
#include "app/time/UT_TimeManager.h"
#include "engine/ui/UiTest.h"

// A canvas, and the clock of a game that has started.
struct WidgetStage : engine::UiTest {
  explicit WidgetStage(engine::Screen::Kind kind = engine::Screen::Kind::None) : UiTest(kind) {
    game.IsForUIView = true;
    Step(2);
  }

  UT_TimeManager& time = engine::SceneObject::New("time").Add<UT_TimeManager>();
  GameMain& game = engine::SceneObject::New("GameAPP").Add<GameMain>();
};
