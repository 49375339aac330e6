/*
 * Runs the battle of a stage from the request to its result. StartBattle stores heroes, troops and
 * map in the per-game Stage before the scene exists, then loads it. The first ShowScene fills the
 * groups from Stage and loads the screen, whose arrival calls InitBattleSystem to create the
 * models and start the groups. Play starts BeginBattle, which polls both sides until they are
 * finished and reports the stars through PlayEnd. Meanwhile m_eCurrentState goes from BS_None over
 * BS_Begin and BS_Process to BS_End, and OnStep moves agents, skills and the camera's shake.
 */
#include "battle/classic/scenes/LC_RTSBattleManager.h"

#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "app/time/UT_TimeManager.h"
#include "battle/classic/camera/Rts_CameraColor.h"
#include "battle/classic/groups/LC_BattleGroup.h"
#include "battle/classic/rules/LC_BattleHelper.h"
#include "battle/classic/skills/LC_BattleSkill_Factory.h"
#include "battle/classic/units/BattleAgent.h"
#include "battle/classic/units/ObstacleCollect.h"
#include "config/LC_DBManager.h"
#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Singletons.h"
#include "engine/navigation/Avoidance.h"
#include "protocol/Common.h"
#include "render/audio/AD_AudioManager.h"
#include "ui/core/UI_Manager.h"
#include "util/CommonUtil.h"
#include "util/UT_Math.h"

using engine::Concat;
using engine::Log;
using engine::LuaTable;
using engine::Ref;
using engine::Vector3;
using enum LC_RTSBattleManager::BattleState;

namespace {

constexpr const char* defaultScene = "Battle_Scene_02";
constexpr const char* battleScreen = "UI_SYSTEM_BattleRts";
constexpr const char* hiddenScreens[] = {"UI_SYSTEM_MAINCITYUI", "UI_SYSTEM_MAIL_NEW",
                                         "UI_SYSTEM_MAIL_DETAIL", "UI_SYSTEM_PUSHMAP_MAIN",
                                         "UI_SYSTEM_MAP_SELECT"};
constexpr float simulationSpeed = 10;  // the agents' seconds in one of the game
// Both the pause before the fight begins and the gap between two checks for its end.
constexpr float checkInterval = 0.1f;

void EndFormerBattle() {
  if (!LC_RTSBattleManager::Instance()) return;
  UI_Manager::Instance()->UnLoadUISystem(battleScreen);  // its script may leave the battle
  // Fetched anew, because that script may have taken the scene away. BS_None means that there is
  // nothing to leave: the battle wasn't shown yet or is already closed.
  const Ref<LC_RTSBattleManager> battle = LC_RTSBattleManager::Instance();
  if (battle && battle->GetBattleState() != BS_None) battle->Exit({});
}

// What the last start asked for. It stays when the battle is left.
struct Stage {
  static Stage& Current() { return *engine::PerGame<Stage>(); }

  // A side without a hero gets 0: with heros = {7}, Hero(0) is 7 and Hero(1) is 0.
  int32_t Hero(size_t side) const { return side < heros.size() ? heros[side] : 0; }
  void Load(const CF_MapList::DataEntry& row, std::string_view scene) {
    // Must come before mapName is overwritten, since Exit unloads the level of that name and would
    // otherwise name the new map.
    EndFormerBattle();
    mapId = row.ID;
    monsterID = row.MonsterID;
    mapName = scene;
    LC_SceneManager::Instance()->LoadBattleScene(mapName, false);
  }

  int32_t mapId = 0, monsterID = 0;
  std::string mapName, mapMusic;
  std::vector<int32_t> heros;  // the attacker's, and the defender's
  Protocol::ST_UnitAsset_PB attackUnit, defenseUnit;
  LuaTable attackUnitTable;
};

// Scripts give numbers as such or as texts.
template <class T>
T NumberIn(const engine::Value& value) {
  return engine::ParseNumber<T>(value.IsText() ? value.Text() : Concat(value.Integer()));
}

std::shared_ptr<Protocol::ST_Unit_PB> NewTroops(uint32_t id, uint64_t count) {
  const auto troops = std::make_shared<Protocol::ST_Unit_PB>();
  troops->unitid = id;
  troops->unitnum = count;
  return troops;
}

// Takes its arguments by value: the coroutine outlives the call, and references to the caller's
// variables would dangle.
engine::Task CallWhenDone(std::shared_ptr<engine::SceneLoad> unloading, engine::LuaFunction function) {
  co_await unloading;
  function();
}

}  // namespace

Ref<LC_RTSBattleManager> LC_RTSBattleManager::IfShown() {
  const bool isShown = LC_SceneManager::Instance()->GetCurrentShowSceneType() == SceneType::ST_FIGHT_SAND;
  return isShown ? Instance() : nullptr;
}

// ---- Before the scene is there

bool LC_RTSBattleManager::StartBattle(const LuaTable& heros, const LuaTable& attackUnit, int32_t mapId) {
  std::vector<int32_t> heroIds;
  for (const engine::Value& hero : heros.Items()) heroIds.push_back(NumberIn<int32_t>(hero));
  Troops troops;
  for (const engine::Value& item : attackUnit.Table("units").Items()) {
    const LuaTable unit(item);
    troops.push_back(
        NewTroops(NumberIn<uint32_t>(unit.Get("unitid")), NumberIn<uint32_t>(unit.Get("unitnum"))));
  }
  Stage& stage = Stage::Current();
  stage.heros = std::move(heroIds);
  stage.attackUnit.units = std::move(troops);
  stage.attackUnitTable = attackUnit;

  // An unknown map returns false without leaving the running battle, but the heroes and troops in
  // Stage are already the new ones.
  const auto* row = LC_DBManager::Instance()->m_kCSVMapListConfig->GetEntryPtr(mapId);
  if (!row) return false;
  // An empty Scene is logged and doesn't stop the start; defaultScene takes its place.
  if (row->Scene.empty()) Log::Error("MapList关卡地图配置为空");
  stage.mapMusic = row->BgmConfig;
  stage.Load(*row, row->Scene.empty() ? defaultScene : std::string_view(row->Scene));
  return true;
}

// Loads defaultScene whatever scene the row names. An unknown map returns false and loads nothing.
bool LC_RTSBattleManager::StartBattle(int32_t heroID, Troops attackUnit, int32_t mapId) {
  Stage& stage = Stage::Current();
  stage.heros.push_back(heroID);
  stage.attackUnit.units = std::move(attackUnit);
  const auto* row = LC_DBManager::Instance()->m_kCSVMapListConfig->GetEntryPtr(mapId);
  if (row) stage.Load(*row, defaultScene);
  return row != nullptr;
}

int32_t LC_RTSBattleManager::MapID() {
  return Stage::Current().mapId;
}

int32_t LC_RTSBattleManager::HeroID() {
  return Stage::Current().Hero(0);
}

int32_t LC_RTSBattleManager::DefenceHeroID() {
  return Stage::Current().Hero(1);
}

LuaTable LC_RTSBattleManager::AttackUnitTable() {
  return Stage::Current().attackUnitTable;
}

void LC_RTSBattleManager::SetAttackUnitTable(const LuaTable& table) {
  Stage::Current().attackUnitTable = table;
}

// ---- The scene

void LC_RTSBattleManager::OnCreated() {
  m_eSceneType = SceneType::ST_FIGHT_SAND;
  // The simulator is reached statically and is also stepped by the replay's scene, so it is
  // cleared before this battle adds to it. AddAgent later replaces the speed and radius given here
  // with those of the group.
  engine::Avoidance& simulator = BattleAgent::Simulator();
  simulator.Clear();
  simulator.SetAgentDefaults({.neighborDistance = 10,
                              .maxNeighbors = 10,
                              .timeHorizon = 5,
                              .obstacleTimeHorizon = 5,
                              .radius = 1,
                              .maxSpeed = 2});
}

void LC_RTSBattleManager::OnInit() {
  UI_Manager::Instance()->UnLoadUISystem("UISystem_UnitConfig_New");
  UI_Manager::Instance()->UnLoadUISystem("UI_SYSTEM_PUSHMAP_DETAIL_INFO");
  _takeOver(hiddenScreens);
  // FindAll may also find obstacles of other scenes, hence the comparison. ProcessObstacles
  // follows the loop, so that it works on the complete set.
  for (const auto& obstacles : engine::Scenes::FindAll<ObstacleCollect>())
    if (obstacles->Owner()->GetScene() == Owner()->GetScene()) obstacles->Collect();
  BattleAgent::Simulator().ProcessObstacles();
}

void LC_RTSBattleManager::OnUnInit() {
  _withdraw(hiddenScreens);
  // Lets the next ShowScene build the battle anew, and tells EndFormerBattle that there is nothing
  // left to exit.
  m_eCurrentState = BS_None;
}

void LC_RTSBattleManager::ShowScene() {
  ClassicBattleScene::ShowScene();
  // The groups are built on the first showing; a later one just brings the screen back, or the
  // troops would be added twice.
  if (m_eCurrentState == BS_None) {
    m_eCurrentState = BS_Begin;
    // Both sides are filled before the screen is requested, so InitBattleSystem finds their
    // records whenever it is called.
    CreateGroup(Stage::Current().attackUnit, attackGroup);
    _createMonsters();
    UI_Manager::Instance()->LoadUISystem(battleScreen,
                                         engine::Bind<&LC_RTSBattleManager::InitBattleSystem>(this));
  } else {
    UI_Manager::Instance()->ShowSystemUI(battleScreen);
  }
  if (const std::string& music = Stage::Current().mapMusic; !music.empty())
    AD_AudioManager::Instance()->PlayBGM(music, 1);
}

void LC_RTSBattleManager::_createMonsters() const {
  Stage& stage = Stage::Current();
  // Stage outlives the battle, so without this a second start would add the monsters to those of
  // the first.
  stage.defenseUnit.units.clear();
  const auto* row = LC_DBManager::Instance()->m_kCSVWorldMonsterConfig->GetEntryPtr(stage.monsterID);
  // The battle still opens after this error, with no monsters added.
  if (!row) return Log::Error(Concat("创建怪物失败 ID =", stage.monsterID));
  // Of the four numbers of an entry, Y is the unit and W the count: Y = 101 and W = 20 give 20
  // troops of unit 101.
  for (const auto& item : UT_Helper::ParseVectorInt4List(row->EntryID))
    stage.defenseUnit.units.push_back(
        NewTroops(static_cast<uint32_t>(item->Y), static_cast<uint64_t>(item->W)));
  CreateGroup(stage.defenseUnit, defenseGroup);
}

void LC_RTSBattleManager::InitBattleSystem(engine::SceneObject* screen) {
  // Set first, because the calls below that fill the bars look up their functions in this screen.
  mkUISystem = screen;
  for (const Objects* side : {&attackGroup, &defenseGroup})
    for (const auto& group : _groupsOn(*side)) group->CreateGroupAllUnit();
  for (const auto& traps : _groupsOn(trapGroup)) traps->CreateTrapModel();
  _countSides();
  UIInitMonster(m_kLeft.totalForce, AttackUID(), m_kRight.totalForce, MapID());
  // A loop of its own, after the models of both sides and the traps exist, so that no group starts
  // acting while its enemies are still missing.
  for (const Objects* side : {&attackGroup, &defenseGroup, &trapGroup})
    for (const auto& group : _groupsOn(*side)) group->StartMachine();
}

void LC_RTSBattleManager::SetPause(bool pause) {
  // Setting the same value again does nothing. The flag also holds the agents and skills in
  // OnStep, but the game's clock runs on, unlike with a play speed of 0.
  if (std::exchange(mIsPause, pause) == pause) return;
  // The shots' delays are tweens of this object.
  if (pause)
    engine::Tweens::Pause(&GetTransform());
  else
    engine::Tweens::Play(&GetTransform());
  for (const Objects* side : {&attackGroup, &defenseGroup, &trapGroup})
    for (const auto& group : _groupsOn(*side)) group->SetPause(pause);
}

int32_t LC_RTSBattleManager::AddAgent(engine::SceneObject* model, const LC_BattleGroup* group) {
  const Vector3 position = model->GetTransform().Position();
  // Agents move on the ground plane, so height is dropped: a model at (3, 1, 8) starts at {3, 8}.
  const int32_t number = BattleAgent::Simulator().AddAgent({position.x, position.z});
  // A negative number means that the simulator took no agent; the model then gets no BattleAgent,
  // and the caller sees the number.
  if (number < 0) return number;
  BattleAgent& agent = model->Add<BattleAgent>();
  agent.sid = number;
  agent.SetAgentMaxSpeed(group->Speed);
  agent.SetAgentRadius(group->MatrixDistance);
  return number;
}

void LC_RTSBattleManager::OnStep() {
  // A frame of 0.02 seconds moves the agents on by 0.02 * 10 = 0.2.
  BattleAgent::Simulator().SetTimeStep(engine::Clock::Delta() * simulationSpeed);
  if (!mIsPause) BattleAgent::Simulator().Step();
  const double now = UT_TimeManager::Instance()->GetProcessTime();
  // Skills wait while another scene is shown or the battle is paused; the shake below goes on in
  // both cases.
  if (IfShown() && !mIsPause) m_RunningSkill.Step(now);
  // The exchange stores the new time and yields the former one, so the difference is the time
  // since the last step: 12.1 after 12.0 gives 0.1. It is taken in double and narrowed afterwards,
  // as a large time would lose its fractions in a float.
  _stepShake(static_cast<float>(now - std::exchange(m_fLastUpdateTime, now)));
}

float LC_RTSBattleManager::_distance(const Vector3& a, const Vector3& b) const {
  return UT_Math::ComputeLineLengthXY(a, b);
}

// ---- Its course

void LC_RTSBattleManager::Play(float speed) {
  SetPlaySpeed(speed);
  // Ends a course that is still polling; otherwise two of them would each report an end.
  EndTask(m_kBattleTask);
  m_kBattleTask = RunTask(BeginBattle());
}

engine::Task LC_RTSBattleManager::BeginBattle() {
  m_eCurrentState = BS_Process;
  // Kept in the scene, so that StartLocatBattle and the count of stars work on the same pair, and
  // scripts can read it.
  attack = std::make_shared<Protocol::ST_UnitAsset_PB>(Stage::Current().attackUnit);
  defence = std::make_shared<Protocol::ST_UnitAsset_PB>(Stage::Current().defenseUnit);
  co_await engine::Seconds(checkInterval);

  // Cleared first, so that a second Play doesn't leave the panels of the former one beside the
  // new.
  ClearAllGroupInfo();
  CreateAttackGroupInfo();
  CreateDefenseGroupInfo();
  LC_BattleHelper::StartLocatBattle(attack.get(), defence.get());
  // The wait comes after the check, so PlayEnd follows one interval after the end is seen: found
  // at 4.0 seconds, reported at about 4.1.
  for (bool isFinished = false; !isFinished;) {
    isFinished = _isAttackFinish();
    co_await engine::Seconds(checkInterval);
  }
  PlayEnd(LC_BattleHelper::CalRTSBattleStarNum(attack.get(), defence.get()));
}

// Nobody waits for the traps.
bool LC_RTSBattleManager::_isAttackFinish() const {
  const auto isFinished = [](const Ref<LC_BattleGroup>& group) { return group->IsAttackFinish(); };
  // A side without groups counts as finished, since all_of is true of an empty list.
  return std::ranges::all_of(_groupsOn(attackGroup), isFinished) &&
         std::ranges::all_of(_groupsOn(defenseGroup), isFinished);
}

void LC_RTSBattleManager::PlayEnd(int32_t starNum) {
  // Set before the script is called, so that a script asking for the state already finds BS_End.
  m_eCurrentState = BS_End;
  _screenFunction("OnBattleEnd")(starNum);
}

// Clears what is under way but starts nothing and leaves the state as it is; the course begins
// again with Play.
void LC_RTSBattleManager::RePlay() {
  _rewind();
  EndTask(m_kBattleTask);
  m_RunningSkill.EndAll();
  DeallocGfx();
}

void LC_RTSBattleManager::Exit(const engine::LuaFunction& onUnloaded) {
  Continue();
  EndTask(m_kBattleTask);
  // Covers the delays of shots, which are tweens of this object. Tweens of other objects go on,
  // unlike in the replay's Exit.
  engine::Tweens::Kill(&GetTransform());
  AD_AudioManager::Instance()->StopAll();
  m_RunningSkill.EndAll();
  DeallocGfx();

  const Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  scenes->OnUnLoadScene(SceneType::ST_FIGHT_SAND);
  const std::shared_ptr<engine::SceneLoad> unloading = Pv_SceneLoader::UnloadLevel(Stage::Current().mapName);
  // Runs on the coroutine manager and not as a task of this scene, which is itself being unloaded.
  if (onUnloaded) UT_CoroutineManager::Instance()->StartCast(CallWhenDone(unloading, onUnloaded));
  scenes->ShowScene(scenes->GetLastShowSceneType());
}

// Asks the game's clock alone: a battle held by SetPause, or one not begun, still gives true while
// time runs.
bool LC_RTSBattleManager::CheckBattleState() const {
  return engine::Clock::Scale() != 0;
}

uint64_t LC_RTSBattleManager::AttackUID() const {
  return GameMain::Instance()->GetPlayerId();
}

// ---- The screen

void LC_RTSBattleManager::UpdateUIBarHP(SpriteColor color, int32_t num) const {
  if (num != 0) ClassicBattleScene::UpdateUIBarHP(color, num);
}

// Hands over what both sides have left, not the change: if the left falls to 70 while the right
// has 80, the screen gets (70, 80).
void LC_RTSBattleManager::UpdateCurrentBattleForce(SpriteColor color, int32_t num) {
  _changeForce(color, num);
  UpdateBattleForceDelta(m_kLeft.currentForce, m_kRight.currentForce);
}

// ---- Skills

void LC_RTSBattleManager::StartHeroSkill(int32_t skillID, const Vector3& position,
                                         const engine::Quaternion& rotation) {
  OnShowSkillHeroIcon();
  // Set before the task starts, whose loop would otherwise end at once. The cast waits until the
  // flag is cleared, which is open to scripts.
  bAnimation = true;
  RunTask(_castAfterAnimation(skillID, position, rotation));
}

// Position and rotation are copies, because the wait outlasts the references that StartHeroSkill
// was given.
engine::Task LC_RTSBattleManager::_castAfterAnimation(int32_t skillID, Vector3 position,
                                                      engine::Quaternion rotation) {
  while (bAnimation) co_await engine::NextFrame();
  // Without a skill from the factory nothing is cast.
  if (const auto skill = LC_BattleSkill_Factory::CreateSkill(skillID, position, rotation, false))
    AddSkill(skill);
}

void LC_RTSBattleManager::AddSkill(LC_BattleSkill_Base* skill) {
  m_RunningSkill.Number(*skill);
  // Filed under ID(), where the replay uses SkillID(). _RemoveSkill has to use the same key.
  m_RunningSkill.Set(skill->ID(), skill);
}

void LC_RTSBattleManager::_RemoveSkill(const LC_BattleSkill_Base* skill) {
  m_RunningSkill.Remove(skill->ID());
}

// ---- The camera

void LC_RTSBattleManager::EnableRtsCamera(bool enable) {
  // Changes just the saturation, between full colour and grey; the camera keeps running.
  if (const Ref<Rts_CameraColor> color = Rts_CameraColor::Instance()) color->SetSaturation(enable ? 1 : 0);
}

void LC_RTSBattleManager::PlayCameraAnimation(const std::string& name) {
  if (!CameraAnim || !CameraAnim->HasClip(name)) return;
  m_kShakeAnimationState = CameraAnim->QueueNow(name);
  // Starts the count anew even if another shake was running, so that _stepShake measures the new
  // clip from its beginning.
  m_fShakeAnimationPlayedTime = 0;
  if (!m_kShakeAnimationState) Log::Error("play basic animation error ! name = " + name);
}

void LC_RTSBattleManager::_stepShake(float seconds) {
  if (!m_kShakeAnimationState) return;
  m_bInSmoothChange = false;
  // Counts in the clip's own time: a clip of length 1 at speed 2 reaches its end after 0.5
  // seconds.
  m_fShakeAnimationPlayedTime += m_kShakeAnimationState->speed * seconds;
  if (m_fShakeAnimationPlayedTime >= m_kShakeAnimationState->Length()) StopShakeAnimation();
}

void LC_RTSBattleManager::StopShakeAnimation() {
  // Clears the state as it tests it, so a second call does nothing, and CameraAnim isn't stopped
  // when no shake was running.
  if (std::exchange(m_kShakeAnimationState, nullptr) && CameraAnim) CameraAnim->Stop();
}

void LC_RTSBattleManager::UpdateMousePosition() {
  // Where the mouse meets no point of the plane, the position becomes (0, 0).
  const Vector3 point = CommonUtil::GetMousePointOnHorizontal(*RTSCamera).value_or(Vector3());
  mousePosition = {point.x, point.z};
}

void Describe(engine::Class<LC_RTSBattleManager>& type) {
  using engine::Overload;
  using T = LC_RTSBattleManager;
  // Overload picks one of the two StartBattle functions, whose bare name would be ambiguous. Nil
  // is allowed for attack and defence because BeginBattle is what first fills them.
  type.Base<ClassicBattleScene>()
      .Scriptable()
      .Enum<BS_None, BS_Begin, BS_Process, BS_End>()
      .StaticProperty<&T::Instance>()
      .StaticProperty<&T::MapID>()
      .StaticProperty<&T::HeroID>()
      .StaticProperty<&T::DefenceHeroID>()
      .StaticProperty<&T::AttackUnitTable, &T::SetAttackUnitTable>()
      .Static<Overload<const LuaTable&, const LuaTable&, int32_t>(&T::StartBattle)>()
      .Static<Overload<int32_t, T::Troops, int32_t>(&T::StartBattle)>()
      .Static<&T::EnableRtsCamera>()
      .Field<&T::CameraAnim>()
      .Field<&T::m_bInSmoothChange>()
      .Field<&T::mousePosition>()
      .Field<&T::attack>()
      .AllowNil()
      .Field<&T::defence>()
      .AllowNil()
      .Property<&T::Pause, &T::SetPause>()
      .Property<&T::CurrentRound>()
      .Property<&T::AnimationComponent>()
      .Method<&T::Play>()
      .Method<&T::RePlay>()
      .Method<&T::PlayEnd>()
      .Method<&T::Exit>()
      .Method<&T::GetBattleState>()
      .Method<&T::CheckBattleState>()
      .Method<&T::BattleIsProcess>()
      .Method<&T::AddAgent>()
      .Method<&T::PauseBattle>()
      .Method<&T::PlayBattle>()
      .Method<&T::OnShowSkillHeroIcon>()
      .Method<&T::UpdateCurrentBattleForce>()
      .Method<&T::StartHeroSkill>()
      .Method<&T::PlayCameraAnimation>()
      .Method<&T::StopShakeAnimation>()
      .Method<&T::RevertShakeToInitState>();
}
