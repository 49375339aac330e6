/*
 * Steers a vehicle from a behaviour tree: it picks an enemy, approaches or flanks it, tests the
 * line of sight and attacks. The search writes its pick into a shared object that the other target
 * nodes read, so it has to succeed before they can work, and they must refer to the same shared
 * object. The nodes look up the vehicle on the actor at each tick and use its virtual methods,
 * which lets one tree serve different kinds. Running asks for further ticks.
 */
#include "battle/classic/prototypes/VehicleTasks.h"

#include "battle/classic/prototypes/LC_Unit_Base.h"
#include "battle/classic/prototypes/Weapons.h"
#include "engine/core/Class.h"
#include "engine/core/Random.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Scene.h"

using engine::Random;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using Status = engine::BehaviourNode::Status;

Status BH_Action_FindEnemyUnit::OnTick(SceneObject& actor) {
  // An actor whose tag lacks "Unit_A" counts as side B and looks for vehicles of A.
  const bool isOfSideA = actor.Tag().find("Unit_A") != std::string::npos;
  // All enemies are gathered before the draw, so that the choice doesn't depend on their order in
  // the scene.
  std::vector<SceneObject*> enemies;
  engine::Scenes::Walk([&](SceneObject& object) {
    if (object.Tag() == (isOfSideA ? "Unit_B_Vehicle" : "Unit_A_Vehicle")) enemies.push_back(&object);
    return true;
  });
  // The shared object isn't touched here, so a former target remains in it after a failure.
  if (enemies.empty()) return Status::Failure;
  m_kTargetGameObject->value = enemies[Random::Range(0, static_cast<int>(enemies.size()))];
  return Status::Success;
}

Status BH_Action_MoveToTarget::OnTick(SceneObject& actor) {
  const Ref<LC_Unit_Base> unit = actor.Get<LC_Unit_Base>();
  if (!unit || !_target()) return Status::Failure;
  // Read anew at each tick, so the vehicle follows a target that moves. The distance includes the
  // difference in height.
  const Vector3 goal = _target()->GetTransform().Position();
  if (Distance(goal, actor.GetTransform().Position()) > m_fDistance) {
    unit->MoveTo(goal);
    return Status::Running;
  }
  unit->StopMove();
  return Status::Success;
}

void BH_Action_MoveAroundTarget::OnStart(SceneObject& actor) {
  constexpr float sideways = 20;
  const Vector3 level(1, 0, 1);
  // Stays the goal when there is no target, so the vehicle is then sent to where it already is.
  m_kMoveLocation = actor.GetTransform().Position();
  if (!_target()) return;
  const Vector3 center = _target()->GetTransform().Position();
  // Right is ahead turned a quarter about the vertical: ahead (0, 0, 1) gives (1, 0, 0).
  const Vector3 ahead = ((center - m_kMoveLocation) * level).Normalized(), right(ahead.z, 0, -ahead.x);
  // From the origin to a target at (0, 0, 100), a draw of 30 gives (20, 0, 70). The factor level
  // puts the goal at height 0.
  m_kMoveLocation =
      (center - ahead * Random::Range(m_fKeepMinDistance, m_fKeepMaxDistance) + right * sideways) * level;
}

Status BH_Action_MoveAroundTarget::OnTick(SceneObject& actor) {
  const Ref<LC_Unit_Base> unit = actor.Get<LC_Unit_Base>();
  if (!unit) return Status::Failure;
  // The order is repeated with the point chosen in OnStart, even when the target has moved on
  // since.
  unit->MoveTo(m_kMoveLocation);
  return unit->IsStop() ? Status::Success : Status::Running;
}

Status BH_Action_Attack::OnTick(SceneObject& actor) {
  const Ref<LC_Unit_Base> unit = actor.Get<LC_Unit_Base>();
  if (!unit || !_target()) return Status::Failure;
  engine::Transform* target = &_target()->GetTransform();
  // Aims before the weapon is asked, so the turret keeps following while the weapon can't fire.
  unit->AnimTo(target->Position());
  const SK_Base* weapon = unit->GetSkill(0);
  if (!weapon) return Status::Failure;
  if (weapon->CanFire(target, {})) unit->DoSkill(0, target, {});
  return Status::Running;
}

Status BH_Action_StopMove::OnTick(SceneObject& actor) {
  const Ref<LC_Unit_Base> unit = actor.Get<LC_Unit_Base>();
  if (!unit) return Status::Failure;
  // An order to its own place replaces the former goal. Success comes at once, without waiting
  // until the vehicle stands; BH_Condition_IsMoveStop tests for that.
  unit->MoveTo(actor.GetTransform().Position());
  return Status::Success;
}

// The two are on a layer of their own meanwhile, so that they don't block the sight themselves.
Status BH_Condition_ClearSight::OnTick(SceneObject& actor) {
  // The mask must leave out this layer, or the two would block the rays after all.
  constexpr int testLayer = 21;
  if (!_target()) return Status::Failure;
  // Each object's layer is kept separately, since parts of one vehicle may differ. The list is
  // complete before any layer changes, so an object found twice is still restored rightly.
  std::vector<std::pair<SceneObject*, int>> formerLayers;
  for (const SceneObject* each : {&actor, _target()})
    each->Walk(true, [&](SceneObject& object) {
      formerLayers.emplace_back(&object, object.Layer());
      return true;
    });
  for (const auto& [object, layer] : formerLayers) object->SetLayer(testLayer);

  const Vector3 from = actor.GetTransform().Position(), way = _target()->GetTransform().Position() - from;
  // The rays start at the vehicle's place and one unit to either side along the world's x, and run
  // parallel for the same length. A single hit blocks the sight.
  const bool isBlocked = std::ranges::any_of(std::array{0.0f, 1.0f, -1.0f}, [&](float aside) {
    const engine::Ray ray{from + Vector3(aside, 0, 0), way.Normalized()};
    return engine::Physics::Cast(ray, way.Length(), m_kRayCastLayerMask).has_value();
  });
  // This has to run whatever the rays found, so nothing may return between the change of layers
  // and here.
  for (const auto& [object, layer] : formerLayers) object->SetLayer(layer);
  return isBlocked ? Status::Failure : Status::Success;
}

Status BH_Condition_IsMoveStop::OnTick(SceneObject& actor) {
  const Ref<LC_Unit_Base> unit = actor.Get<LC_Unit_Base>();
  return unit && unit->IsStop() ? Status::Success : Status::Failure;
}

// The target is described once here, and the nodes that need one take this class as their base.
void Describe(engine::Class<BH_TargetTask>& type) {
  type.Base<engine::BehaviourNode>().Field<&BH_TargetTask::m_kTargetGameObject>();
}

void Describe(engine::Class<BH_Action_FindEnemyUnit>& type) {
  type.Base<BH_TargetTask>();
}

void Describe(engine::Class<BH_Action_MoveToTarget>& type) {
  type.Base<BH_TargetTask>().Field<&BH_Action_MoveToTarget::m_fDistance>();
}

void Describe(engine::Class<BH_Action_MoveAroundTarget>& type) {
  using T = BH_Action_MoveAroundTarget;
  type.Base<BH_TargetTask>().Field<&T::m_fKeepMinDistance>().Field<&T::m_fKeepMaxDistance>();
}

void Describe(engine::Class<BH_Action_Attack>& type) {
  type.Base<BH_TargetTask>();
}

// Derives from the plain node, as it needs no target.
void Describe(engine::Class<BH_Action_StopMove>& type) {
  type.Base<engine::BehaviourNode>();
}

void Describe(engine::Class<BH_Condition_ClearSight>& type) {
  type.Base<BH_TargetTask>().Field<&BH_Condition_ClearSight::m_kRayCastLayerMask>();
}

void Describe(engine::Class<BH_Condition_IsMoveStop>& type) {
  type.Base<engine::BehaviourNode>();
}
