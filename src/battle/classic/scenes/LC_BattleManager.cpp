/*
 * Holds the scene in which the battle of a mail is replayed, while a script drives it through the
 * members that Describe registers. ShowScene takes the mail from the store, and _HandleMailInfo
 * replaces it when the server's answer carries one. OnCreateUI encodes that mail for the screen's
 * script, InitUIHeader then counts both sides, and UpdateCurrentBattleForce passes on later
 * changes. Exit ends skills, tweens and effects before the scene is unloaded. SelectionChanged
 * stands apart from the replay and swaps behaviour trees by tactic.
 */
#include "battle/classic/scenes/LC_BattleManager.h"

#include "app/lua/LC_LuaManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/Pv_SceneLoader.h"
#include "battle/classic/groups/LC_BattleGroup.h"
#include "battle/classic/rules/LC_BattleHelper.h"
#include "battle/classic/scenes/LC_BattleRecordReplay.h"
#include "battle/classic/units/BattleAgent.h"
#include "battle/classic/units/UnitHealth.h"
#include "config/LC_DBManager.h"
#include "engine/ai/BehaviourTree.h"
#include "engine/animation/Animator.h"
#include "engine/animation/TweenAnimation.h"
#include "engine/animation/Tweens.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Singletons.h"
#include "engine/graphics/Camera.h"
#include "engine/navigation/Avoidance.h"
#include "net/NW_DataForm.h"
#include "net/NW_Task.h"
#include "protocol/Battle.h"
#include "protocol/GamePBSerializer.h"
#include "protocol/Mail.h"
#include "stores/social/AS_Mail.h"
#include "ui/core/UI_TipManager.h"
#include "ui/helpers/UI_Helper.h"

using engine::Ref;

namespace {

constexpr const char* hiddenScreens[] = {"UI_SYSTEM_MAINCITYUI", "UI_SYSTEM_MAIL_NEW",
                                         "UI_SYSTEM_MAIL_DETAIL"};

// Kept per game and not in the scene, so the ids outlive a scene that is unloaded. Both are 0
// until a script sets them.
struct ReplayHeroes {
  int32_t attacker = 0, defender = 0;
};

}  // namespace

int32_t LC_BattleManager::HeroID() {
  return engine::PerGame<ReplayHeroes>()->attacker;
}

void LC_BattleManager::SetHeroID(int32_t id) {
  engine::PerGame<ReplayHeroes>()->attacker = id;
}

int32_t LC_BattleManager::DefenceHeroID() {
  return engine::PerGame<ReplayHeroes>()->defender;
}

void LC_BattleManager::SetDefenceHeroID(int32_t id) {
  engine::PerGame<ReplayHeroes>()->defender = id;
}

// ---- The scene

void LC_BattleManager::OnInit() {
  _takeOver(hiddenScreens);
}

void LC_BattleManager::OnUnInit() {
  _withdraw(hiddenScreens);
}

void LC_BattleManager::ShowScene() {
  ClassicBattleScene::ShowScene();
  // The store may have no mail to return yet, so m_kMailInfoPB can be null until _HandleMailInfo
  // runs. Code that reads it has to check.
  m_kMailInfoPB = Store<AS_Mail>()->GetMailInfoWithCallBack(
      LC_SceneManager::Instance()->BattleMailID(), engine::Bind<&LC_BattleManager::_HandleMailInfo>(this));
}

void LC_BattleManager::OnStep() {
  // At a time scale of 0 the game stands still, and the agents must not walk on.
  if (engine::Clock::Scale() != 0) BattleAgent::Simulator().Step();
}

void LC_BattleManager::RePlay() {
  _rewind();
  DeallocGfx();
}

void LC_BattleManager::Exit() {
  // The speed belongs to the whole game, so without this a replay left at double speed would carry
  // it into the next scene.
  Continue();
  // Skills end while the scene and its effects are still there; the effects go back to their pool
  // after that.
  if (const auto replay = Get<LC_BattleRecordReplay>()) replay->End();
  engine::Tweens::KillAll();
  DeallocGfx();
  const Ref<LC_SceneManager> scenes = LC_SceneManager::Instance();
  scenes->OnUnLoadScene(SceneType::ST_FIGHT_REPLAY);
  Pv_SceneLoader::UnloadLevel("FightTest");
  scenes->ShowScene(scenes->GetLastShowSceneType());
}

void LC_BattleManager::CreateMultiMonterGroup(int32_t iWorldEntryID,
                                              const Protocol::ST_UnitAsset_PB& groupUnit,
                                              const Objects& unitGroup) const {
  // The id of a world entry adds nothing. Otherwise unitGroup needs at least one object, since
  // at(0) throws on an empty list.
  if (LC_DBManager::Instance()->m_kCSVWorldEntryConfig->GetEntryPtr(iWorldEntryID)) return;
  const auto all = std::make_shared<Protocol::ST_Unit_PB>();
  all->unitid = static_cast<uint32_t>(iWorldEntryID);
  all->unitnum = LC_BattleHelper::CountUnitNum(groupUnit);
  unitGroup.at(0)->Get<LC_BattleGroup>()->Add(all);
}

// The stores haven't seen the answer yet.
bool LC_BattleManager::_HandleMailInfo(NW_Task* task) {
  const NW_DataForm& answer = *task->m_kResponseData;
  if (!answer.HaveKey("maildetail")) return false;
  // When the answer can't be decoded, the mail that ShowScene got stays in place.
  if (const auto mail = answer.GetProtocolBuff<Protocol::ST_MailData_PB>("maildetail")) m_kMailInfoPB = mail;
  return false;
}

// True only if a report was decoded. A missing key or a failed decoding is logged, and the former
// m_kBattleInfoPB is kept.
bool LC_BattleManager::_HandleBattleInfo(NW_Task* task) {
  const NW_DataForm& answer = *task->m_kResponseData;
  if (!answer.HaveKey("battleinfo")) {
    engine::Log::Error("战斗数据获取失败");
    return false;
  }
  const auto report = answer.GetProtocolBuff<Protocol::ST_BattleInfo_PB>("battleinfo");
  if (report)
    m_kBattleInfoPB = report;
  else
    engine::Log::Error("战斗数据解析失败");
  return report != nullptr;
}

// ---- The screen

void LC_BattleManager::OnCreateUI() const {
  const engine::LuaFunction show = _screenFunction("OnShow");
  const engine::LuaFunction toTable = LC_LuaManager::Instance()->GetFunction("GetBattleReplayLuaTable");
  // Both functions must exist: toTable turns the encoded mail into the table that OnShow expects.
  // Without a mail it gets an empty text.
  if (show && toTable)
    show(toTable(m_kMailInfoPB ? GamePBSerializer::Encode(*m_kMailInfoPB) : std::string()));
}

void LC_BattleManager::InitUIHeader() {
  OnCreateUI();
  // Has to come before UIInitMonster, which is given the totals counted here.
  _countSides();
  if (!m_kMailInfoPB || !m_kMailInfoPB->monsterKillReport) return;
  const uint64_t receiver = m_kMailInfoPB->simple ? m_kMailInfoPB->simple->receiverId : 0;
  UIInitMonster(m_kLeft.totalForce, static_cast<uint32_t>(receiver), m_kRight.totalForce,
                static_cast<int32_t>(m_kMailInfoPB->monsterKillReport->monsterid));
}

// Tells the screen the change of one side and 0 for the other: 30 on red gives (0, 30), 30 on blue
// gives (30, 0). The stage's battle hands over what both sides have left instead.
void LC_BattleManager::UpdateCurrentBattleForce(SpriteColor color, int32_t num) {
  _changeForce(color, num);
  const bool isRight = color == SpriteColor::red;
  UpdateBattleForceDelta(isRight ? 0 : num, isRight ? num : 0);
}

// ---- The wall

bool LC_BattleManager::IsWallActive() const {
  return mkCityWall && mkCityWall->ActiveInHierarchy();
}

// Uses mkCityWall unchecked, so callers ask IsWallActive first.
void LC_BattleManager::_breakWall(const std::string& state, const std::string& smoke, float seconds) const {
  mkCityWall->Get<engine::Animator>()->Play(state);
  UI_Helper::AllocGFX(smoke, &mkCityWall->GetTransform(), seconds, true);
}

void LC_BattleManager::BrokeCityWall() const {
  if (IsWallActive()) _breakWall("Broke01", "FX_rts_cqps_yanwu", 2);
}

void LC_BattleManager::HideCityWall() const {
  constexpr int32_t wallHasFallenText = 60001;
  if (!IsWallActive()) return;
  // The smoke's 5.1 seconds equal the default of WallHidenTime, which scripts read; a change here
  // doesn't reach that field.
  _breakWall("Broke02", "FX_rts_cqxs_yanwu", 5.1f);
  if (const auto shake = RTSCamera->Get<engine::TweenAnimation>()) shake->Play();
  for (const auto& traps : _groupsOn(trapGroup)) traps->DeadAllUnit();
  UI_TipManager::Instance()->RegisterTipTask(wallHasFallenText);
}

// ---- Tactics

void LC_BattleManager::SelectionChanged() {
  // Stops an EnableBehavior that is still waiting, so that two quick changes don't enable the
  // trees of both tactics. Neither selectionType nor prevSelectionType is written here: the caller
  // sets both beforehand.
  EndTask(m_kEnableBehavior);
  for (TreesByTactic* side : {&agentBehaviorTreeGroup, &enemyBehaviorTreeGroup})
    for (const auto& tree : (*side)[prevSelectionType]) tree->SetEnabled(false);
  m_kEnableBehavior = RunTask(EnableBehavior());
}

engine::Task LC_BattleManager::EnableBehavior() {
  // selectionType is read after this pause, so the value it has by then decides which trees start.
  co_await engine::Seconds(0.1f);
  // Health is restored before the new trees start to act on it.
  for (const auto& health : enemyHealth) health->ResetHealth();
  for (TreesByTactic* side : {&enemyBehaviorTreeGroup, &agentBehaviorTreeGroup})
    for (const auto& tree : (*side)[selectionType])
      if (tree->Owner()->ActiveInHierarchy()) tree->SetEnabled(true);
}

// A capital starts a word after anything but a capital, or when a small letter follows; a digit or
// sign starts one after a letter. "ShootAndScoot" becomes "Shoot And Scoot", and "HTMLPage2"
// becomes "HTML Page 2": the P is split off because of the "a" behind it. A small first letter is
// raised, so "hold" gives "Hold".
std::string LC_BattleManager::SplitCamelCase(std::string_view s) {
  // The bounds check lets beginsWord look one past the end, where the answer is false.
  const auto isUpper = [s](size_t at) { return at < s.size() && s[at] >= 'A' && s[at] <= 'Z'; };
  const auto isLower = [s](size_t at) { return at < s.size() && s[at] >= 'a' && s[at] <= 'z'; };
  const auto beginsWord = [&](size_t at) {
    if (isUpper(at)) return !isUpper(at - 1) || isLower(at + 1);
    return !isLower(at) && (isUpper(at - 1) || isLower(at - 1));
  };
  std::string label;
  for (size_t at = 0; at < s.size(); ++at) {
    if (at > 0 && beginsWord(at)) label += ' ';
    label += at == 0 && isLower(at) ? static_cast<char>(s[at] - 'a' + 'A') : s[at];
  }
  return std::string(engine::Trim(label));
}

void Describe(engine::Class<LC_BattleManager>& type) {
  using T = LC_BattleManager;
  type.Base<ClassicBattleScene>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .StaticProperty<&T::HeroID, &T::SetHeroID>()
      .StaticProperty<&T::DefenceHeroID, &T::SetDefenceHeroID>()
      .Field<&T::mkCityWall>()
      .Field<&T::testAgentGroup>()
      .Field<&T::testEnemyGroup>()
      .Field<&T::enemyHealth>()
      .Field<&T::TestInEditor>()
      .Field<&T::UID>()
      .Method<&T::RePlay>()
      .Method<&T::Exit>()
      .Method<&T::GenerateID>()
      .Method<&T::OnCreateUI>()
      .Method<&T::OnShowSkillHeroIcon>()
      .Method<&T::UpdateCurrentBattleForce>()
      .Method<&T::PlayEnd>()
      .Method<&T::BrokeCityWall>()
      .Method<&T::HideCityWall>()
      .Method<&T::SelectionChanged>();
}
