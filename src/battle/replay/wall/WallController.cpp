#include "battle/replay/wall/WallController.h"

#include <array>

#include "app/pools/UT_PrefabPoolManager.h"
#include "battle/replay/BattleFlags.h"
#include "battle/replay/DeveloperKeys.h"
#include "engine/animation/Animator.h"
#include "engine/core/Class.h"
#include "render/effects/DestroyInTime.h"

using engine::Vector3;

namespace {

using TrapPlaces = std::array<Vector3, WallController::MAX_TRAP_DIVIDE>;

const TrapPlaces TrapPosArray_Armor{{{2, 39, -47}, {-108, 39, -47}, {239, 39, -15}, {-344, 39, -15}}};
const TrapPlaces TrapPosArray_Infantry{{{92, -38, -69}, {-200, -38, -69}, {383, -38, -69}, {-490, -38, -69}}};
const TrapPlaces TrapPosArray_Plane{{{143, 46, -15}, {-250, 46, -15}, {330, 46, -15}, {-440, 46, -15}}};
const TrapPlaces TrapPosArray_Tank{{{41, 69, -16}, {-148, 69, -16}, {434, 67, -16}, {-542, 69, -15}}};

constexpr const char* sinking = "MoveDownInTime";

void AddSmoke(engine::Transform& wall, const char* name, const Vector3& position, const Vector3& angles,
              float scale) {
  const auto smoke = UT_PrefabPoolManager::Instance()->Alloc<engine::SceneObject>(
      UT_PrefabPoolManager::PrefabType::PT_GFX_RTS, name, &wall);
  if (!smoke) return;
  smoke->GetTransform().SetLocalPosition(position);
  smoke->GetTransform().SetLocalAngles(angles);
  smoke->GetTransform().SetLocalScale(Vector3::One() * scale);
  smoke->Add<DestroyInTime>();
}

}  // namespace

Vector3 WallController::GetTrapPos(EntityType type, int32_t divide) {
  const Vector3 origin(34, 44, 15);
  if (!IsTrap(type)) return origin;
  return origin +
         OfKind(type, TrapPosArray_Armor, TrapPosArray_Infantry, TrapPosArray_Plane, TrapPosArray_Tank)
             .at(divide);
}

void WallController::OnCreated() {
  if (Walls) CacheBasePos = Walls->GetTransform().Position();
}

void WallController::OnStep() {
  if (IsDeveloperKeyPressed('p')) ResetWall();
  if (IsDeveloperKeyPressed('o')) DestroyWall();
}

bool WallController::_play(const char* state) {
  const engine::Ref<engine::Animator> animator = Walls ? Walls->Get<engine::Animator>() : nullptr;
  if (animator) animator->Play(state);
  return bool(animator);
}

void WallController::ResetWall() {
  BattleFlags::Instance()->HasDestroyWall = false;
  CancelCalls(sinking);
  if (Walls) Walls->GetTransform().SetPosition(CacheBasePos);
  _play("Idle");
}

void WallController::DestroyWall() {
  constexpr float collapseSeconds = 4;
  BattleFlags::Instance()->HasDestroyWall = true;
  CancelCalls(sinking);
  if (_play("Die")) {
    engine::Transform& wall = Walls->GetTransform();
    AddSmoke(wall, "FX_rts_cqps_yanwu", {-0.692f, -0.771f, -0.178f}, {1.69f, -89.79f, -0.26f}, 0.152f);
    AddSmoke(wall, "FX_rts_cqxs_yanwu", {0.43f, -0.65f, -0.08f}, {0, -87, 0}, 0.116f);
  }
  CallLater(sinking, collapseSeconds);
}

void WallController::MoveDownInTime() {
  if (Walls) Walls->GetTransform().SetPosition({0, -10000, 0});
  _play("Idle");
}

void WallController::ForceMoveDownWallIfIsInvoking() {
  if (!IsCallPending(sinking)) return;
  CancelCalls(sinking);
  MoveDownInTime();
}

void WallController::DestroySelf() {
  engine::Destroy(Owner());
}

void Describe(engine::Class<WallController>& type) {
  type.Base<engine::Behaviour>().Field<&WallController::Walls>().Method<&WallController::MoveDownInTime>();
}
