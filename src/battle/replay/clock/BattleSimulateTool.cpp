#include "battle/replay/clock/BattleSimulateTool.h"

#include "battle/replay/BattleFlags.h"
#include "battle/replay/data/ECSBattleData.h"
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"

using enum BattleSimulateSceneType;

void BattleSimulateTool::OnStarted() {
  engine::Log::Info(engine::Concat("场景数据初始化:", simulateScene == Plain  ? "Plain"
                                                      : simulateScene == City ? "City"
                                                                              : "Desert"));
  BattleFlags::Instance()->battleType = ECSBattleType::Simulate;
  ECSBattleData::Instance()->UpdateAssetData_SimulateBattle(simulateScene == Plain);
}

void BattleSimulateTool::OnStep() {
  const engine::Input& input = engine::Input::Current();
  if (input.IsPressed(engine::Key('w'))) {
    SettingManager::SettingData().ClearHeroes();
    BattleController::Instance()->CreateAllBattleAssets();
  }
  if (input.IsPressed(engine::Key('c'))) BattleController::Instance()->ResetAllData();
}

void Describe(engine::Class<BattleSimulateTool>& type) {
  type.Base<engine::Behaviour>().Enum<Desert, Plain, City>().Field<&BattleSimulateTool::simulateScene>();
}
