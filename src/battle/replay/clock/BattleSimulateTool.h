#pragma once

#include "engine/scene/Behaviour.h"

enum class BattleSimulateSceneType : int32_t { Desert = 1, Plain, City };

// For a developer's scene: the key W puts the armies of the settings on the field, and C clears it.
class BattleSimulateTool : public engine::Behaviour {
 public:
  BattleSimulateSceneType simulateScene = BattleSimulateSceneType::Desert;

 private:
  void OnStarted() override;
  void OnStep() override;
};
void Describe(engine::Class<BattleSimulateTool>& type);
