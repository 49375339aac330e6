#include "battle/replay/settings/SettingManager.h"

#include "battle/replay/world/BattleController.h"
#include "engine/assets/Resources.h"
#include "engine/codecs/Text.h"
#include "engine/core/Singletons.h"
#include "engine/ecs/EntityDrawing.h"

namespace {

template <class T>
T& LoadOnce(engine::Held<T>& cache, const char* path) {
  if (!cache) cache = engine::Resources::Load<T>(path);
  if (!cache) throw std::runtime_error(engine::Concat("the battle lacks its resource ", path));
  return *cache;
}

template <class Property>
const std::map<EntityType, Property*>& IndexOnce(std::map<EntityType, Property*>& cache,
                                                 std::vector<Property>& properties) {
  if (cache.empty())
    for (Property& property : properties) cache[property.entityType] = &property;
  return cache;
}

template <class Property>
Property& Lookup(const std::map<EntityType, Property*>& properties, EntityType type) {
  const auto found = properties.find(type);
  if (found == properties.end())
    throw std::runtime_error(engine::Concat("the battle's settings lack the kind ", NameOf(type)));
  return *found->second;
}

// Without such a template the look stays as it is.
void LoadBulletLook(const std::string& name, std::shared_ptr<const engine::EntityLook>& look) {
  const auto source =
      engine::Resources::Load<engine::SceneObject>("ECSBattleRes/Bullet_FX_Prefabs/Bullet_Low/" + name);
  if (!source) return;
  look = engine::EntityLook::Of(*source);
  BattleController::SetInstancingByQuality(look.get());
}

}  // namespace

SettingManager& SettingManager::_instance() {
  return *engine::PerGame<SettingManager>();
}

Setting& SettingManager::SettingData() {
  return LoadOnce(_instance().settingData, "ECSBattleSetting/Setting");
}

BulletSetting& SettingManager::BulletSettingData() {
  return LoadOnce(_instance().bulletSettingData, "ECSBattleSetting/BulletSetting");
}

const std::map<EntityType, UnitProperty*>& SettingManager::UnitPropDic() {
  return IndexOnce(_instance().unitPropDic, SettingData().Units);
}

const std::map<EntityType, TrapProperty*>& SettingManager::TrapPropDic() {
  return IndexOnce(_instance().trapPropDic, SettingData().Traps);
}

const std::map<BulletType, BulletData*>& SettingManager::BulletDic() {
  auto& cache = _instance().bulletDic;
  if (!cache.empty()) return cache;
  for (BulletData& bullet : BulletSettingData().bulletDatas) {
    if (bullet.useEcsBullet) LoadBulletLook(bullet.bulletName, bullet.meshInstance);
    if (bullet.useEcsFireEffect) LoadBulletLook(bullet.fireEffectName, bullet.fireMeshInstance);
    if (bullet.useEcsHitEffect) LoadBulletLook(bullet.hitEffectName, bullet.hitMeshInstance);
    cache[bullet.bulletType] = &bullet;
  }
  return cache;
}

UnitProperty& SettingManager::Unit(EntityType entityType) {
  return Lookup(UnitPropDic(), entityType);
}

TrapProperty& SettingManager::Trap(EntityType entityType) {
  return Lookup(TrapPropDic(), entityType);
}

const FighterProperty& SettingManager::UnitOrTrap(EntityType entityType) {
  if (IsUnit(entityType)) return Unit(entityType);
  return Trap(entityType);
}

int32_t SettingManager::GetSpawnNum(bool isAtk, EntityType entityType) {
  return isAtk ? Unit(entityType).SpawnAtkNum : Unit(entityType).SpawnDefNum;
}

void SettingManager::SetSpawnNum(bool isAtk, EntityType entityType, int32_t num) {
  (isAtk ? Unit(entityType).SpawnAtkNum : Unit(entityType).SpawnDefNum) = num;
}

int32_t SettingManager::GetSpawnUnitLevel(bool isAtk, EntityType entityType) {
  return isAtk ? Unit(entityType).LevelAtk : Unit(entityType).LevelDef;
}

void SettingManager::SetSpawnUnitLevel(bool isAtk, EntityType entityType, int32_t level) {
  (isAtk ? Unit(entityType).LevelAtk : Unit(entityType).LevelDef) = level;
}
