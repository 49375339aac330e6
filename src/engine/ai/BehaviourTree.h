#pragma once

#include "engine/scene/Behaviour.h"
#include "engine/scene/SceneObject.h"

// A tree is made of objects, one for each node, somewhere below the object that it steers:
//
//   Tank +BehaviourTree Root=@Hunt +SharedObject
//     Hunt +SequenceNode
//       Find +FindPrey prey=@Tank
//       Chase +ChasePrey prey=@Tank
namespace engine {

// An action or a condition.
class BehaviourNode : public Component {
 public:
  enum class Status { Success, Failure, Running };

  // Starts it first, unless it is running.
  Status Tick(SceneObject& actor);
  // The next tick starts it anew.
  virtual void Abort() { isRunning_ = false; }

 private:
  virtual void OnStart(SceneObject& /*actor*/) {}
  virtual Status OnTick(SceneObject& actor) = 0;

  bool isRunning_ = false;
};
void Describe(Class<BehaviourNode>& type);

// Runs the nodes on its object's children in turn, as long as they end with a certain result.
class CompositeNode : public BehaviourNode {
 public:
  void Abort() override;

 protected:
  explicit CompositeNode(Status goesOnAfter) : goesOnAfter_(goesOnAfter) {}

 private:
  void OnStart(SceneObject&) override { current_ = 0; }
  Status OnTick(SceneObject& actor) override;

  Status goesOnAfter_;
  int current_ = 0;
};

// Until one fails.
class SequenceNode : public CompositeNode {
 public:
  SequenceNode() : CompositeNode(Status::Success) {}
};
void Describe(Class<SequenceNode>& type);

// Until one succeeds.
class SelectorNode : public CompositeNode {
 public:
  SelectorNode() : CompositeNode(Status::Failure) {}
};
void Describe(Class<SelectorNode>& type);

// A variable that the nodes of a tree share.
class SharedObject : public Component {
 public:
  Ref<SceneObject> value;
};
void Describe(Class<SharedObject>& type);

// Ticks its root once a frame. When that has ended, or the tree was disabled, it begins again.
class BehaviourTree : public Behaviour {
 public:
  Ref<BehaviourNode> root;

 private:
  void OnStep() override;
  void OnDisabled() override;
};
void Describe(Class<BehaviourTree>& type);

}  // namespace engine
