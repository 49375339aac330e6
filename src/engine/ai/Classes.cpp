/*
 * Registers the AI components in one call, including the abstract BehaviourNode, which the
 * sequence and selector nodes name as their base.
 */
#include "engine/ai/Classes.h"

#include "engine/ai/BehaviourTree.h"
#include "engine/ai/GuidedMissile.h"
#include "engine/ai/Steering.h"
#include "engine/core/Class.h"

namespace engine {

void RegisterAiClasses() {
  Register<BehaviourTree>();
  Register<BehaviourNode>();
  Register<SequenceNode>();
  Register<SelectorNode>();
  Register<SharedObject>();
  Register<Steering>();
  Register<SteeringAvoidance>();
  Register<GuidedMissile>();
}

}  // namespace engine
