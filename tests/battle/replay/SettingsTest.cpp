#include <gmock/gmock.h>

#include "battle/replay/stage/BattleStage.h"
#include "engine/assets/Resources.h"
#include "engine/ecs/EntityDrawing.h"

namespace {

using enum EntityType;

struct SettingsTest : testing::Test, BattleStage {};

TEST_F(SettingsTest, ChangesTheLoadedAssetAndTakesTheLaterOfTwoEntries) {
  Settings().Units.push_back({{Infantry}});
  SettingManager::SetSpawnNum(true, Infantry, 300);
  EXPECT_EQ(Settings().Units.back().SpawnAtkNum, 300);
  EXPECT_EQ(SettingManager::GetSpawnNum(false, Infantry), 500);
  EXPECT_THROW(SettingManager::GetSpawnNum(true, Wall), std::runtime_error);

  engine::Content::ReleaseUnused();
  Pass(0.2f);
  EXPECT_EQ(SettingManager::GetSpawnNum(true, Infantry), 300);
}

TEST_F(SettingsTest, HasWhatEachBulletOfTheSandboxNames) {
  const auto has = [](const std::string& path) {
    return bool(engine::Resources::Load("ECSBattleRes/Bullet_FX_Prefabs/" + path));
  };
  const auto isDrawnSingly = [](const std::shared_ptr<const engine::EntityLook>& look) {
    return look && look->mesh && !look->materials.at(0)->UsesInstancing();
  };
  ASSERT_EQ(SettingManager::BulletDic().size(), size_t(BulletType::MAX));
  for (const auto& [type, bullet] : SettingManager::BulletDic()) {
    SCOPED_TRACE(int(type));
    EXPECT_TRUE(bullet->useEcsBullet ? isDrawnSingly(bullet->meshInstance)
                                     : has("Bullet_High/" + bullet->bulletName));
    EXPECT_TRUE(bullet->useEcsFireEffect ? isDrawnSingly(bullet->fireMeshInstance)
                                         : has("FireEffect_High/" + bullet->fireEffectName));
    EXPECT_TRUE(has("HitEffect_High/" + bullet->hitEffectName));
  }
  EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(SettingsTest, KeepsABulletWhoseTemplateIsMissing) {
  BattleController::SetIsUseHighQualtiy(true);
  BulletData& tracer = SettingManager::BulletSettingData().bulletDatas.at(size_t(BulletType::Infantry));
  tracer.bulletName = "Nothing";
  EXPECT_EQ(SettingManager::BulletDic().at(BulletType::Infantry), &tracer);
  EXPECT_FALSE(tracer.meshInstance);
  EXPECT_TRUE(tracer.fireMeshInstance->materials[0]->UsesInstancing());
}

}  // namespace
