// Battles that never come, come too late or come twice: the player always gets his city back.
#include "app/scenes/LC_SceneManager.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/world/BattleController.h"
#include "city/scene/LC_Scene_MainCity.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "walks/Walk.h"

namespace {

using enum SceneType;

constexpr const char* battleScreen = "UI_SYSTEM_BattleECS";

TEST_F(Walk, BattleSwitches) {
  LogIn();
  LC_SceneManager& scenes = *LC_SceneManager::Instance();
  const engine::Ref<LC_Scene_MainCity> city = scenes.GetMainCity();
  const auto enter = [&](SceneType type) {
    ECSBattleData::Instance()->UpdateAssetData_ConsoleBattle();
    scenes.LoadScene_ECS(type);
  };
  const auto expectCity = [&](const char* when) {
    SCOPED_TRACE(when);
    SeeNoScreen(battleScreen);
    Pass(1);
    EXPECT_EQ(scenes.GetCurrentShowSceneType(), ST_MAIN_CITY);
    EXPECT_TRUE(city) << "the same one, not one that was loaded anew";
    EXPECT_FALSE(engine::Scenes::Find("Desert_Battle"));
    EXPECT_FALSE(AssetBundleManager::Instance()->GetLoadedAssetBundle("desert_battle.bd"));
    See({mainScreen, "Campaign"});
  };

  enter(ST_ECS_DESERT_BATTLE);
  scenes.ShowScene(ST_MAIN_CITY);
  expectCity("the battle was given up while it loaded");

  enter(ST_ECS_CITY_BATTLE);  // the sandbox has no such scene
  expectCity("the battle couldn't be loaded");
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("async object is null")));

  enter(ST_ECS_DESERT_BATTLE);
  WaitUntil([&] { return scenes.GetCurrentShowSceneType() == ST_ECS_DESERT_BATTLE; });
  const engine::Ref<LC_SceneBase> field = scenes.GetScene(ST_ECS_DESERT_BATTLE);
  field->ShowScene();
  field->HideScene();
  Pass(1);
  EXPECT_EQ(BattleController::Instance()->Atk_Unit_Infantry_Num, 0) << "nobody fights on a hidden field";
  enter(ST_ECS_DESERT_BATTLE);
  Pass(1);
  Tap({battleScreen, "Leave"});
  expectCity("a second battle began during the first");

  scenes.UnloadECSBattleScene(false);
  expectCity("the battle was left twice");
}

}  // namespace
