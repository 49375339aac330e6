#include "battle/replay/stage/BattleStage.h"

#include "app/lua/GameClasses.h"
#include "app/lua/LC_LuaManager.h"
#include "app/pools/UT_PrefabPool.h"
#include "battle/replay/records/UnitRecords.h"
#include "config/LC_DBManager.h"
#include "engine/animation/Animator.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/lua/Lua.h"
#include "protocol/Battle.h"
#include "support/BuildPaths.h"
#include "support/WaitUntil.h"

using engine::Log;
using engine::SceneObject;

static void StartScripts() {
  LC_LuaManager& scripts = *engine::PerGame<LC_LuaManager>();
  engine::Lua::SetSource([](const std::string&) {
    return R"(
      calls = {}
      function TakeCalls() local taken = calls; calls = {}; return taken end
      lua_UT_Helper = setmetatable({}, {__index = function(_, name)
        return function(...)
          local words = {name}
          for i, value in ipairs({...}) do words[i + 1] = type(value) == "table" and "{}" or tostring(value) end
          calls[#calls + 1] = table.concat(words, " ")
          return {}
        end
      end}))";
  });
  scripts.Init();
}

// With clips of a second.
static void MakeHero(SceneObject& holder) {
  engine::Animator::Clips clips;
  for (const char* name : {"Idle", "Run", "Attack", "Dead"})
    clips.push_back(std::make_shared<engine::AnimationClip>(engine::AnimationClip{name, 1}));
  SceneObject::New("ModelNode", &holder.GetTransform()).Add<engine::Animator>().SetStates(clips);
}

BattleStage::BattleStage()
    : subscription(Log::Subscribe(Log::Delivery::AtOnce, [this](const Log::Entry& entry) {
        if (entry.kind != Log::Kind::Message) log.push_back(entry.text);
      })) {
  Log::SetTerminal(false);
  engine::Random::Seed(1);
  RegisterGameClasses();
  std::filesystem::create_symlink(BuildPaths::Package() + "/resources.bd", folder / "package/resources.bd");
  const std::string unpacked = folder / "data/files/PackageAssets/Android/Assets";  // as by the launcher
  std::filesystem::create_directories(unpacked);
  std::filesystem::create_symlink(BuildPaths::Package() + "/GameData", unpacked + "/GameData");
  LC_DBManager::Instance()->InitAsync();
  WaitUntil([] { return LC_DBManager::Instance()->IsAsyncLoadFinish(); });
  engine::SceneObject::New("AtkBorn").GetTransform().SetPosition({0, 0, -200});
  engine::SceneObject::New("DefBorn").GetTransform().SetPosition({0, 0, 200});
  StartScripts();
  SceneObject::New("Pools").Add<UT_PrefabPoolManager>();
  for (const char* hero : {"Hero_4500001", "Hero_4500002", "Hero_4500016"})
    MakeHero(AddPool(UT_PrefabPoolManager::PrefabType::PT_MODEL, hero));
}

SceneObject& BattleStage::AddPool(UT_PrefabPoolManager::PrefabType type, const std::string& name) {
  const engine::Scenes::TargetScope amongTemplates(content.Templates());
  SceneObject& source = SceneObject::New(name);
  UT_PrefabPoolManager::Instance()->AddPrefabPool(type, name, true, {})->SetPrefabObject(&source);
  pooled.emplace_back(&source);
  return source;
}

std::vector<std::string> BattleStage::TakeCalls() {
  return engine::FromValue<std::vector<std::string>>(LC_LuaManager::Instance()->GetFunction("TakeCalls")());
}

int BattleStage::Living(bool isAtk) {
  return static_cast<int>(
      std::ranges::count_if(isAtk ? All<Unit_Filter, Team_Atk_Filter>() : All<Unit_Filter, Team_Def_Filter>(),
                            [](engine::Entity unit) { return Get<UnitComponent>(unit).Health > 0; }));
}

BattleStage::~BattleStage() {
  for (const auto& source : pooled) engine::DestroyNow(source);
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

void BattleStage::PlayToEnd(float frameTime) {
  for (float time = 0; time < 600 && !Flags().HasBattleOver; time += frameTime) app.Step(frameTime);
}
