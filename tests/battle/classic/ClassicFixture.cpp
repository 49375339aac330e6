#include "battle/classic/ClassicFixture.h"

#include "battle/classic/scenes/LC_BattleManager.h"
#include "battle/classic/scenes/LC_BattleRecordReplay.h"
#include "engine/codecs/Text.h"
#include "engine/graphics/Camera.h"
#include "support/SandboxBundles.h"
#include "support/WaitUntil.h"
#include "ui/core/UI_SpriteManager.h"

using engine::Concat;
using engine::SceneObject;
using engine::Scenes;

namespace {

constexpr const char* screens = R"(
  enum_UIType = {UISystem_UnitConfig_New = {path = "Battle"}}
  for id in ("BattleRts MAINCITYUI MAIL_NEW MAIL_DETAIL PUSHMAP_MAIN MAP_SELECT PUSHMAP_DETAIL_INFO CHAT " ..
             "MAP_ACTION"):gmatch("%S+") do
    enum_UIType["UI_SYSTEM_" .. id] = {path = "Battle", isFullScreen = 0}
  end)";
constexpr const char* screenScript = R"(
  calls = {}
  local Screen = {}
  for name in ("Init InitCity InitMonster AddLeft AddRight ResetUIBarHP UpdateUIHP UpdateBattleForceDelta " ..
               "ResetUISliderBaseData OnUseSkill OnBattleEnd OnShow"):gmatch("%a+") do
    Screen[name] = function(...)
      local call = name
      for _, argument in ipairs {...} do
        if type(argument) ~= "userdata" then call = call .. " " .. tostring(argument) end
      end
      table.insert(calls, call)
    end
  end
  return Screen)";
constexpr const char* screenTemplate =
    R"({"components": [{"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/battle"}]})";

SceneObject* NewGroup(engine::Transform& parent, int type, bool defends, const engine::Vector3& position) {
  SceneObject& object = SceneObject::New(Concat("Group", type), &parent);
  object.GetTransform().SetPosition(position);
  LC_BattleGroup& group = object.Add<LC_BattleGroup>();
  group.GroupType = static_cast<UT_Helper::UnitType>(type);
  group.IsDefense = defends;
  group.UnitColor = defends ? SpriteColor::red : SpriteColor::blue;
  group.matrices = {&object.Add<LC_BattleMatrix>()};
  for (int place = 0; place < 8; ++place) {
    SceneObject& slot = SceneObject::New("Slot", &object.GetTransform());
    slot.GetTransform().SetLocalPosition(engine::Vector3(float(place % 4), 0, float(place / 4)) * 3);
    group.matrices[0]->objs.emplace_back(&slot);
  }
  return &object;
}

}  // namespace

ClassicFixture::ClassicFixture() {
  engine::Random::Seed(1);
  // The stages come only with the package, which the launcher unpacks.
  const std::string unpacked = folder / "data/files/PackageAssets/Android/Assets";
  std::filesystem::create_directories(unpacked);
  std::filesystem::create_symlink(BuildPaths::Package() + "/GameData", unpacked + "/GameData");
  LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
  LC_DBManager::Instance()->InitAsync();
  WaitUntil([] { return LC_DBManager::Instance()->IsAsyncLoadFinish(); });

  UnitsFixture::root.Add<UT_CoroutineManager>();
  UnitsFixture::root.Add<UI_SpriteManager>();
  currentStore<AS_Mail> = mails.get();
  Open("lua/lua_ui.lab",
       {{"ui_define.lua", screens}, {"ui_type.lua", "ui_type = {}"}, {"battle.lua", screenScript}});
  manager.Init();
  OpenTemplates(folder.Path(), {{"Battle", screenTemplate}});
  OfferTemplates();

  for (const uint32_t id : {tank, infantry, mecha, plane, trap}) {
    UnitRow(id).RTSUnitNum = "2 1 50|6 51 200|12 201 1000000";
    UnitRow(id).AttackOrder = "1|2|3|4";
    UnitRow(id).RTS3DScaling = 20000;
    UnitRow(id).Power = 4;
  }
  UnitRow(trap).UnitPosType = 5;
  for (int32_t row = 188; row <= 195; ++row) SetConfig(row, row == 191 ? "20 1 15 1" : "4 1 15 1");

  scenes.Init();
  const Scenes::TargetScope inCity(Scenes::Add("MainCity_02"));
  SceneObject::New("City").Add<LC_SceneBase>().m_eSceneType = SceneType::ST_MAIN_CITY;
  scenes.OnLoadScene("MainCity_02");
}

ClassicFixture::~ClassicFixture() {
  EXPECT_THAT(log, testing::IsEmpty());
}

void ClassicFixture::OfferTemplates() {
  OpenSandboxBundles({"tank_detail.bd", "ui_battle.bd"});
  for (const char* unit : {"Tank", "Infantry", "Mecha", "Aircraft"})
    for (const char* side : {"Blue", "Red"})
      Offer(PrefabType::PT_ART_CHARACTER_ARMS, Concat(unit, "_Battle_", side),
            Concat(R"({"model": {"$asset": "Tank", "bundle": "tank_detail.bd"},
                       "components": [{"$class": "BakedClipPlayer", "NamePrefix": ")",
                   unit, R"(_Battle_"}]})"));
  for (const std::string name : {"UI_BattleGroupInfoBule", "UI_BattleGroupInfoRed"}) {
    Offer(PrefabType::PT_UI, name, R"({"components": [
      {"$class": "LC_BattleGroupInfo", "Slider": {"$ref": "Bar"}, "Icon": {"$ref": "Bar"}}],
      "children": [{"name": "Bar", "components": [{"$class": "Slider"}, {"$class": "Image"}]}]})");
    Offer(PrefabType::PT_UI, name + "_Text",
          R"({"rect": {}, "components": [{"$class": "LC_BattleGroupInfoText",
      "Name": {"$ref": "Name"}, "UnitNum": {"$ref": "Count"}, "FloatStart": {"$ref": "Name"}}], "children": [
      {"name": "Name", "components": [{"$class": "Text"}]}, {"name": "Count", "components": [{"$class": "Text"}]}]})");
  }
  Offer(PrefabType::PT_UI, "UI_BattleGroupFloatText", R"({"rect": {}, "components": [{"$class": "Text"},
    {"$class": "LC_BattleGroupFloatText", "number": {"$ref": "UI_BattleGroupFloatText"},
     "anim": {"$ref": "UI_BattleGroupFloatText"}},
    {"$class": "UT_SimpleAnimation", "m_eTweenType": "TT_ONCE",
     "OnComplete": [{"target": {"$ref": "UI_BattleGroupFloatText"}, "operation": "OnEnd"}]}]})");
}

CF_UnitConfig::DataEntry& ClassicFixture::UnitRow(uint32_t id) {
  return Changeable(LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(static_cast<int32_t>(id)));
}

void ClassicFixture::SetConfig(int32_t id, const char* value) {
  Changeable(LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(id)).ValueString = value;
}

Protocol::ST_UnitAsset_PB ClassicFixture::Asset(const Troops& troops) {
  Protocol::ST_UnitAsset_PB asset;
  for (const auto& [id, count] : troops) {
    const auto unit = asset.units.emplace_back(std::make_shared<Protocol::ST_Unit_PB>());
    unit->unitid = id;
    unit->unitnum = count;
  }
  return asset;
}

ClassicFixture::Troops ClassicFixture::TroopsOf(const Protocol::ST_UnitAsset_PB& asset) {
  Troops troops;
  for (const auto& unit : asset.units) troops.emplace_back(unit->unitid, unit->unitnum);
  return troops;
}

template <class Manager>
Manager& ClassicFixture::BuildField(const std::string& sceneName) {
  const Scenes::TargetScope inScene(Scenes::Add(sceneName));
  SceneObject& object = SceneObject::New("Battle");
  object.SetActive(false);
  Manager& battle = object.Add<Manager>();
  engine::Transform& pose = object.GetTransform();
  for (int type = 1; type <= 4; ++type) {
    const float x = 20.0f * float(type - 1);
    battle.attackGroup.emplace_back(NewGroup(pose, type, false, {x, 0, -30}));
    battle.defenseGroup.emplace_back(NewGroup(pose, type, true, {x, 0, 30}));
    battle.trapGroup.emplace_back(NewGroup(pose, type + 4, true, {x, 0, 50}));
    battle.SkillBeginTranform.emplace_back(&SceneObject::New("Point", &pose).GetTransform());
  }
  battle.RTSCamera = &SceneObject::New("Camera", &pose).Add<engine::Camera>();
  object.SetActive(true);
  field = &battle;
  return battle;
}

LC_RTSBattleManager& ClassicFixture::Begin(const Troops& attackers, const Troops& defenders,
                                           const std::string& more) {
  monsters_ = "0";
  for (const auto& [id, count] : defenders) monsters_ += Concat("|4 ", id, " 0 ", count);
  Changeable(LC_DBManager::Instance()->m_kCSVWorldMonsterConfig->GetEntryPtr(800001)).EntryID = monsters_;
  EXPECT_TRUE(LC_RTSBattleManager::StartBattle(7, Asset(attackers).units, stage));
  std::erase(log, "m_kUILoader = null");  // the scene is built here

  LC_RTSBattleManager& battle = BuildField<LC_RTSBattleManager>("Battle_Scene_02");
  Make(more).GetTransform().SetParent(&battle.GetTransform());
  scenes.OnLoadScene("Battle_Scene_02");
  return battle;
}

LC_BattleManager& ClassicFixture::BeginReplay() {
  scenes.StartFight(5, 0, false);
  log.clear();
  LC_BattleManager& replay = BuildField<LC_BattleManager>("FightTest");
  replay.Owner()->Add<LC_BattleRecordReplay>();
  replay.mkUISystem = &Make(screenTemplate);
  scenes.OnLoadScene("FightTest");
  return replay;
}

void ClassicFixture::Pass(float seconds) {
  for (long frames = std::lround(seconds / 0.05f); frames > 0; --frames) app.Step(0.05f);
}

bool ClassicFixture::PassUntil(const std::function<bool()>& condition, float seconds) {
  for (; seconds > 0 && !condition(); seconds -= 0.05f) app.Step(0.05f);
  return condition();
}

std::vector<std::string> ClassicFixture::TakeCalls() {
  return engine::FromValue<std::vector<std::string>>(Run("local taken = calls; calls = {}; return taken"));
}
