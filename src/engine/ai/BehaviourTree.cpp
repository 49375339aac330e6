/*
 * Advances a tree by one tick from its root down. Tick starts a node only if it wasn't running,
 * and a composite ticks its children the same way. Running is passed up through each composite, so
 * the whole path stays started and the next tick resumes at the same child. Disabling the tree
 * aborts every node below the root.
 */
#include "engine/ai/BehaviourTree.h"

#include "engine/core/Class.h"

namespace engine {

BehaviourNode::Status BehaviourNode::Tick(SceneObject& actor) {
  if (!isRunning_) OnStart(actor);
  const Status status = OnTick(actor);
  isRunning_ = status == Status::Running;
  return status;
}

void CompositeNode::Abort() {
  BehaviourNode::Abort();
  for (const Transform* child : GetTransform().Children())
    if (const Ref<BehaviourNode> node = child->Get<BehaviourNode>()) node->Abort();
}

BehaviourNode::Status CompositeNode::OnTick(SceneObject& actor) {
  for (; current_ < GetTransform().ChildCount(); ++current_) {
    const Ref<BehaviourNode> node = GetTransform().ChildAt(current_)->Get<BehaviourNode>();
    // Returning leaves current_ where it is, so a running child is ticked again next time without
    // repeating those before it. A child object without a node is skipped.
    if (const Status status = node ? node->Tick(actor) : goesOnAfter_; status != goesOnAfter_) return status;
  }
  return goesOnAfter_;
}

void BehaviourTree::OnStep() {
  if (root) root->Tick(*Owner());
}

void BehaviourTree::OnDisabled() {
  if (root) root->Abort();
}

void Describe(Class<BehaviourNode>& type) {
  type.Base<Component>();
}

void Describe(Class<SequenceNode>& type) {
  type.Base<BehaviourNode>();
}

void Describe(Class<SelectorNode>& type) {
  type.Base<BehaviourNode>();
}

void Describe(Class<SharedObject>& type) {
  type.Base<Component>().Field<&SharedObject::value>("Value");
}

void Describe(Class<BehaviourTree>& type) {
  type.Base<Behaviour>().Field<&BehaviourTree::root>("Root");
}

}  // namespace engine
