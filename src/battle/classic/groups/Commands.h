#pragma once

#include "engine/core/Math.h"
#include "engine/core/Object.h"

class LC_BattleGroup;
namespace engine {
class SceneObject;
}

// An order for the battle group on an object; on any other object it does nothing.
struct CommandBase {
  virtual ~CommandBase() = default;
  virtual void OnExecute(engine::SceneObject* target) = 0;
};

struct ICommand {
  virtual ~ICommand() = default;
  virtual void Execute(CommandBase& command) = 0;
};

// Stops the models, whatever state the group is in.
struct IdleCommand : CommandBase {
  void OnExecute(engine::SceneObject* target) override;
};

struct MoveCommand : CommandBase {
  explicit MoveCommand(const engine::Vector3& destination) : kDestination(destination) {}
  void OnExecute(engine::SceneObject* target) override;

  engine::Vector3 kDestination;
};

// One round of fire, which deals the damage in all.
struct FireCommand : CommandBase {
  FireCommand(LC_BattleGroup* target, int32_t damage);
  void OnExecute(engine::SceneObject* target) override;

  engine::Ref<LC_BattleGroup> mTarget;
  int32_t mDamage;
};
