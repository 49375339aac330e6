#include "battle/replay/stage/BattleStage.h"

#include "config/LC_DBManager.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "program/Setup.h"
#include "protocol/Battle.h"
#include "support/BuildPaths.h"
#include "support/WaitUntil.h"

using engine::Log;

BattleStage::BattleStage()
    : subscription(Log::Subscribe(Log::Delivery::AtOnce, [this](const Log::Entry& entry) {
        if (entry.kind != Log::Kind::Message) log.push_back(entry.text);
      })) {
  Log::SetTerminal(false);
  engine::Random::Seed(1);
  RegisterEverything();
  std::filesystem::create_symlink(BuildPaths::Package() + "/resources.bd", folder / "package/resources.bd");
  const std::string unpacked = folder / "data/files/PackageAssets/Android/Assets";  // as by the launcher
  std::filesystem::create_directories(unpacked);
  std::filesystem::create_symlink(BuildPaths::Package() + "/GameData", unpacked + "/GameData");
  LC_DBManager::Instance()->InitAsync();
  WaitUntil([] { return LC_DBManager::Instance()->IsAsyncLoadFinish(); });
  engine::SceneObject::New("AtkBorn").GetTransform().SetPosition({0, 0, -200});
  engine::SceneObject::New("DefBorn").GetTransform().SetPosition({0, 0, 200});
}

BattleStage::~BattleStage() {
  Log::SetTerminal(true);
}

void BattleStage::UseDefaultSettings() {
  const engine::Held<Setting> defaults = engine::MakeAsset<Setting>();
  Setting& setting = Settings();
  for (const auto number :
       {&Setting::Spawn_Nav_Width, &Setting::Divide_Distance, &Setting::Spawn_Distance_Between_Group,
        &Setting::Group_MoveSpeed, &Setting::Group_Attack_Distance, &Setting::Attack_Distance_Extra_Per_Line,
        &Setting::InfantryDeadFlyTime, &Setting::Hero_Scale})
    setting.*number = *defaults.*number;
  setting.Extra_Nav_Unit_Num = defaults->Extra_Nav_Unit_Num;
  setting.Max_Nav_Num = defaults->Max_Nav_Num;
  setting.Move_Delay_Time = defaults->Move_Delay_Time;
  for (UnitProperty& unit : setting.Units) {
    unit = {{unit.entityType}};
    unit.SpawnAtkNum = unit.SpawnDefNum = 0;
  }
  for (TrapProperty& trap : setting.Traps) trap = {{trap.entityType}};
}

bool BattleStage::Begin(const std::shared_ptr<Protocol::ST_BattleInfo_PB>& report) {
  Data().IsAtkWin = report->isAtkWin;
  if (!Data().UpdateAssetData(report)) return false;
  Battle().ResetAllData();
  Battle().CreateAllBattleAssets();
  return true;
}

void BattleStage::Pass(float seconds, float frameTime) {
  for (long frames = std::lround(seconds / frameTime); frames > 0; --frames) app.Step(frameTime);
}
