#include "battle/replay/world/BattleController.h"

#include "battle/replay/BattleFlags.h"
#include "battle/replay/camera/CameraController_Battle_2.h"
#include "battle/replay/clock/BattleSimulateSystem.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/tutorial/BattleTutorialManager.h"
#include "battle/replay/wall/WallController.h"
#include "battle/replay/world/Bootstrap.h"
#include "engine/assets/Content.h"
#include "engine/core/Class.h"
#include "engine/ecs/EntityWorld.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Screen.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Vector3;

Ref<BattleController> BattleController::Instance() {
  if (const Ref<BattleController> controller = engine::Single<BattleController>()) return controller;
  SceneObject& object = SceneObject::New("BattleController");
  engine::Scenes::Keep(object);  // it is told the colours before the battle's scene is there
  return &object.Add<BattleController>();
}

BattleController::BattleController() = default;
BattleController::~BattleController() = default;

void BattleController::OnCreated() {
  world = Bootstrap::MakeWorld();
  entityManager = &world->Entities();
  InitResData();
}

void BattleController::OnDestroyed() {
  ResetAllData();
  UnloadResData();
  entityManager = nullptr;
  world = nullptr;
  engine::Content::ReleaseUnused();
}

void BattleController::CreateAllBattleAssets() {
  if (hasHighQualityResources != IsUseHighQualtiy()) InitResData();
  InitBornPostions();
  UpdateNavPoints();
  CurrentUnitsArray.reset();

  const int32_t wallHP = SettingManager::SettingData().WallHP;
  HasWallInThisBattle = wallHP >= 1;
  if (HasWallInThisBattle) {
    WallHP = wallHP;
    if (const Ref<WallController> wall = GetWallController()) wall->ResetWall();
    CreateWall();
  } else {
    DestroyWall();
  }

  CreateGroupsBySettingData();
  CreateHero(true, atkBornHeightDetalMap.at(0));
  CreateHero(false, defBornHeightDetalMap.at(0));
  ECSBattleData::Instance()->UpdateUnitNumRate();
  world->Get<BattleSimulateSystem>()->Begin();
  if (BattleFlags::Instance()->IsTutorial()) BattleTutorialManager::Instance()->Init();
}

// ---------------------------------------------------------------- the scene

Transform& BattleController::BattleRoot() {
  if (!battleRoot) battleRoot = &SceneObject::New("BattleRoot").GetTransform();
  return *battleRoot;
}

Transform& BattleController::_root(Ref<Transform>& root, const char* name) {
  if (!root) root = &SceneObject::New(name, &BattleRoot()).GetTransform();
  return *root;
}

Ref<CameraController_Battle_2> BattleController::BattleCamera() {
  if (!battleCamera || !battleCamera->IsActiveAndEnabled())
    battleCamera = engine::Scenes::FindFirst<CameraController_Battle_2>();
  return battleCamera;
}

Ref<Transform> BattleController::BattleCameraTransform() {
  const Ref<CameraController_Battle_2> view = BattleCamera();
  return view ? &view->GetTransform() : nullptr;
}

void BattleController::DoShakeWhenBoomInSight(const Vector3& boomPosition) {
  const Ref<CameraController_Battle_2> view = BattleCamera();
  if (!view) return;
  const engine::Vector2 size = engine::Screen::Current().Size();
  const Vector3 point = view->camera->WorldToScreen(boomPosition);
  if (point.z > 0 && engine::Rect{0, 0, size.x, size.y}.Contains({point.x, point.y}))
    view->DoShakeCamera(engine::Distance(view->GetTransform().Position(), boomPosition));
}

// ---------------------------------------------------------------- what systems ask

BulletType BattleController::GetBulletType(EntityType selfType, EntityType targetType) {
  using enum BulletType;
  const bool toSky = targetType == EntityType::Plane;
  if (IsTrap(selfType)) return static_cast<BulletType>(selfType);  // they are numbered alike
  if (selfType == EntityType::Armor) return toSky ? Armor_ToSky : Armor_ToLand;
  if (selfType == EntityType::Plane) return toSky ? Plane_ToSky : Plane_ToLand;
  return selfType == EntityType::Infantry ? Infantry : Tank;
}

bool BattleController::IsInSafeArea(const Vector3& pos) {
  return std::abs(pos.x) < SAFE_VALUE && std::abs(pos.y) < SAFE_VALUE && std::abs(pos.z) < SAFE_VALUE;
}

float BattleController::CalculateUnitMoveTime() const {
  constexpr float inTutorial = 10;
  if (BattleFlags::Instance()->IsTutorial()) return inTutorial;
  return (BornPosition_Def.z - BornPosition_Atk.z) / SettingManager::SettingData().Group_MoveSpeed * 0.5f;
}

// ---------------------------------------------------------------- counting units

int32_t& BattleController::UnitNum(bool isAtk, EntityType entityType) {
  if (isAtk)
    return OfKind(entityType, Atk_Unit_Armor_Num, Atk_Unit_Infantry_Num, Atk_Unit_Plane_Num,
                  Atk_Unit_Tank_Num);
  return OfKind(entityType, Def_Unit_Armor_Num, Def_Unit_Infantry_Num, Def_Unit_Plane_Num, Def_Unit_Tank_Num);
}

int32_t& BattleController::UnitTotalNum(bool isAtk, EntityType entityType) {
  if (isAtk)
    return OfKind(entityType, Atk_Unit_Armor_TotalNum, Atk_Unit_Infantry_TotalNum, Atk_Unit_Plane_TotalNum,
                  Atk_Unit_Tank_TotalNum);
  return OfKind(entityType, Def_Unit_Armor_TotalNum, Def_Unit_Infantry_TotalNum, Def_Unit_Plane_TotalNum,
                Def_Unit_Tank_TotalNum);
}

void BattleController::AddTeamUnitNum(bool isAtk, EntityType entityType, int32_t num) {
  if (IsUnit(entityType)) UnitNum(isAtk, entityType) += num;
}

void BattleController::AddTeamUnitTotalNum(bool isAtk, EntityType entityType, int32_t num) {
  if (IsUnit(entityType)) UnitTotalNum(isAtk, entityType) += num;
}

void Describe(engine::Class<BattleController>& type) {
  type.Base<engine::Behaviour>();
}
