#pragma once

#include "engine/scene/Behaviour.h"

// The root of a developers' scene: runs effects and sounds without the rest of the game.
class RD_TestSceneMain : public engine::Behaviour {
 private:
  void OnStarted() override;
  void OnStep() override;
};
void Describe(engine::Class<RD_TestSceneMain>& type);
