/*
 * Holds what the replay and the live battle have in common: it fills the groups of both sides,
 * finds targets among their models, tracks running effects and passes numbers to the Lua screen.
 * Units are sorted into groups by an id derived from the unit, and queries walk the models of the
 * side opposing the asker. The two Side records keep each side's troops and force; _rewind clears
 * them, and _countSides adds the groups up afresh and shows the result. Blue is the left,
 * attacking side and red the right, defending one.
 */
#include "battle/classic/scenes/ClassicBattleScene.h"

#include "app/GameMain.h"
#include "app/lua/LC_LuaComponent.h"
#include "app/pools/UT_PrefabPoolManager.h"
#include "app/scenes/LC_SceneManager.h"
#include "battle/classic/groups/LC_BattleGroup.h"
#include "battle/classic/rules/RectWithDir.h"
#include "battle/classic/scenes/LC_BattleManager.h"
#include "battle/classic/scenes/LC_RTSBattleManager.h"
#include "battle/classic/states/SM_Machine_BattleGroup.h"
#include "battle/classic/units/LC_BattleUnitBase.h"
#include "config/LC_DBManager.h"
#include "engine/animation/Tweens.h"
#include "engine/core/Class.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "protocol/Common.h"
#include "render/camera/CA_GameCamera.h"
#include "ui/core/UI_Manager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Vector3;
using enum UT_PrefabPoolManager::PrefabType;

namespace {

// Ids 0 to 3 are the groups of either side, and 4 to 7 are the traps, kept in trapGroup from index
// 0.
constexpr int32_t groupsOfASide = 4;

// As for GetBattleGroup; outside 0 to 7 for a unit that belongs in none.
int32_t GroupIdOf(const Protocol::ST_Unit_PB& unit) {
  return UT_Helper::GetGroupType(static_cast<int32_t>(unit.unitid)) - 1;
}

// Callers add in 64 bits before they come here, so that a sum beyond the 32-bit range is cut off
// rather than overflowing.
int32_t Capped(int64_t number) {
  return static_cast<int32_t>(std::clamp<int64_t>(number, 0, INT32_MAX));
}

bool IsPlaying(const Ref<SceneObject>& effect) {
  return effect && effect->ActiveSelf();
}

}  // namespace

// May be null when no battle is on screen, so callers have to test it, as DelayFunc does.
Ref<ClassicBattleScene> ClassicBattleScene::Shown() {
  if (LC_SceneManager::Instance()->GetCurrentShowSceneType() == SceneType::ST_FIGHT_REPLAY)
    return LC_BattleManager::Instance();
  return LC_RTSBattleManager::IfShown();
}

// Goes by which manager exists, not by what is on screen, and the replay has precedence.
Ref<ClassicBattleScene> ClassicBattleScene::Loaded() {
  if (const Ref<LC_BattleManager> replay = LC_BattleManager::Instance()) return replay;
  return LC_RTSBattleManager::Instance();
}

void ClassicBattleScene::ShowScene() {
  LC_SceneBase::ShowScene();
  Owner()->SetActive(true);
  // With CT_NONE the main camera's controllers stay out of the way while the battle is up. The
  // camera may be absent.
  if (const Ref<CA_GameCamera> camera = GameMain::Instance()->m_kMainCamera)
    camera->SetCameraControllerType(CA_GameCamera::ControllerType::CT_NONE);
}

// The scale belongs to the engine's clock, so it reaches beyond this scene and stays until it is
// set again.
void ClassicBattleScene::SetPlaySpeed(float time) {
  engine::Clock::SetScale(time);
}

// The counterpart of _withdraw, which shows the listed screens again; both should be given the
// same list. The chat and the map actions are unloaded here rather than hidden, and _withdraw
// doesn't bring them back.
void ClassicBattleScene::_takeOver(std::span<const char* const> screens) {
  const Ref<UI_Manager> manager = UI_Manager::Instance();
  for (const char* screen : screens) manager->HideSystemUI(screen);
  manager->UnLoadUISystem("UI_SYSTEM_CHAT");
  manager->UnLoadUISystem("UI_SYSTEM_MAP_ACTION");
  Owner()->SetActive(true);
  RTSCamera->SetEnabled(true);
  bAnimation = false;
}

void ClassicBattleScene::_withdraw(std::span<const char* const> screens) {
  Owner()->SetActive(false);
  RTSCamera->SetEnabled(false);
  for (const char* screen : screens) UI_Manager::Instance()->ShowSystemUI(screen);
  bAnimation = false;
}

void ClassicBattleScene::_rewind() {
  // _countSides adds onto these totals, so they have to be zero before the next count.
  m_kLeft = m_kRight = {};
  // Hits every tween, including the timers of LC_BattleHelper::DelayFunc, so no delayed action of
  // the old round carries on into the new one.
  engine::Tweens::KillAll();
  for (const Objects* side : {&attackGroup, &defenseGroup, &trapGroup})
    for (const auto& group : _groupsOn(*side)) group->mStateMachine->CancelRound();
}

// ---- Groups

std::vector<Ref<LC_BattleGroup>> ClassicBattleScene::_groupsOn(const Objects& objects) {
  std::vector<Ref<LC_BattleGroup>> groups;
  // Empty slots and objects without a group are dropped, so an index into the result is not a
  // group id.
  for (const auto& object : objects)
    if (const Ref<LC_BattleGroup> group = object ? object->Get<LC_BattleGroup>() : nullptr)
      groups.push_back(group);
  return groups;
}

// Traps belong to the defence alone, so isDefender has no effect from id 4 on: 5 gives the second
// trap group. An id outside the lists makes at() throw, which is why callers check the range
// first.
Ref<LC_BattleGroup> ClassicBattleScene::GetBattleGroup(bool isDefender, int32_t groupID) const {
  if (groupID >= groupsOfASide) return trapGroup.at(groupID - groupsOfASide)->Get<LC_BattleGroup>();
  return (isDefender ? defenseGroup : attackGroup).at(groupID)->Get<LC_BattleGroup>();
}

// Ids below 4 go to the groups passed in, while traps land in trapGroup whichever list was given.
// Units that belong in no group are passed over.
void ClassicBattleScene::CreateGroup(const Protocol::ST_UnitAsset_PB& groupUnit,
                                     const Objects& unitGroup) const {
  for (const auto& unit : groupUnit.units) {
    const int32_t id = GroupIdOf(*unit);
    if (id < 0 || id >= 2 * groupsOfASide) continue;
    (id < groupsOfASide ? unitGroup.at(id)->Get<LC_BattleGroup>() : GetBattleGroup(true, id))->Add(unit);
  }
}

void ClassicBattleScene::CreateReinForceGroup(bool isDefender,
                                              const Protocol::ST_UnitAsset_PB& groupUnit) const {
  // Traps can't be reinforced, so ids from 4 on are skipped. All units are handed to their groups
  // before the loop below creates any models, and that loop visits each group of the side, even
  // one that received nothing.
  for (const auto& unit : groupUnit.units)
    if (const int32_t id = GroupIdOf(*unit); id >= 0 && id < groupsOfASide)
      GetBattleGroup(isDefender, id)->AddReinforce(unit);
  for (const auto& group : _groupsOn(isDefender ? defenseGroup : attackGroup))
    group->CreateAllRainForceUnit();
}

Ref<SceneObject> ClassicBattleScene::CreateUnit(const std::string& resName, Transform* kParent) const {
  return UT_PrefabPoolManager::Instance()->Alloc<SceneObject>(PT_ART_CHARACTER_ARMS, resName, kParent);
}

void ClassicBattleScene::ModifyGroupInfo(const Objects& objs, DeleteOrCreate op) const {
  for (const auto& group : _groupsOn(objs))
    op == DeleteOrCreate::eCreate ? group->CreateUIInfo() : group->DeallocUIInfo();
}

void ClassicBattleScene::ClearAllGroupInfo() const {
  for (const Objects* side : {&trapGroup, &attackGroup, &defenseGroup})
    ModifyGroupInfo(*side, DeleteOrCreate::eDelete);
}

// ---- Targets

std::vector<Ref<LC_BattleGroup>> ClassicBattleScene::_enemiesOf(bool isDefender) const {
  // The flag is the side of the asker, not of the units wanted. Traps are in neither list, so no
  // target query finds them.
  return _groupsOn(isDefender ? attackGroup : defenseGroup);
}

// Appends to the list without clearing it, and a model exactly on the radius is included.
void ClassicBattleScene::GetUnitInCircle(const Vector3& center, float radius, bool IsDefense,
                                         Units& outUnitList) const {
  for (const auto& group : _enemiesOf(IsDefense))
    for (const auto& model : group->mModelList)
      if (_distance(model->GetTransform().Position(), center) <= radius) outUnitList.push_back(model);
}

void ClassicBattleScene::GetUnitInRect(const Vector3& center, const engine::Quaternion& rotation, float width,
                                       float hight, bool IsDefense, Units& outUnitList) const {
  // A width of 12 and a height of 8 reach 6 and 4 from the centre along the rectangle's own axes.
  // The model's height is set to 0 before the test, so the centre should lie on the ground as
  // well.
  const RectWithDir area{center, rotation, width, hight};
  for (const auto& group : _enemiesOf(IsDefense))
    for (const auto& model : group->mModelList)
      if (area.Contains(model->GetTransform().Position() * Vector3(1, 0, 1))) outUnitList.push_back(model);
}

// Each group is inserted at the front, so the groups come out in reverse order and ahead of what
// the list held, unlike in the two queries above.
void ClassicBattleScene::GetAllUnit(bool IsDefense, Units& outUnitList) const {
  for (const auto& group : _enemiesOf(IsDefense))
    outUnitList.insert(outUnitList.begin(), group->mModelList.begin(), group->mModelList.end());
}

// The first model speaks for its whole group. Its order ranks the enemy types: with "3|1" a group
// of type 3 that still has models wins, and type 1 is tried only if there is none. Null means that
// nothing on the list is left to attack.
Ref<LC_BattleGroup> ClassicBattleScene::GetTargetInOrder(const LC_BattleGroup* kGroup, bool bDefense) const {
  if (!kGroup || kGroup->mModelList.empty()) return nullptr;
  const auto* unit = LC_DBManager::Instance()->m_kCSVUnitConfig->GetEntryPtr(kGroup->mModelList[0]->UnitID);
  if (!unit || unit->AttackOrder.empty()) return nullptr;
  const std::vector<Ref<LC_BattleGroup>> enemies = _enemiesOf(bDefense);
  for (const int32_t type : UT_Helper::ParseIntList(unit->AttackOrder, '|'))
    for (const auto& enemy : enemies)
      if (!enemy->mModelList.empty() && static_cast<int32_t>(enemy->GroupType) == type) return enemy;
  return nullptr;
}

// ---- Skills and their effects

Ref<Transform> ClassicBattleScene::GetSkillBeginTranform(bool isDefender) const {
  return _skillPoint(0, isDefender);
}

Ref<Transform> ClassicBattleScene::GetSkillMiddleTranform(bool isDefender) const {
  return _skillPoint(2, isDefender);
}

// The points lie in pairs, the attacker's before the defender's: 0 and 1 for the beginning, 2 and
// 3 for the middle. The bool adds 0 or 1 to pick from the pair. The whole pair must exist, so with
// two points the middle is logged as an error and gives null for both sides.
Ref<Transform> ClassicBattleScene::_skillPoint(size_t ofAttacker, bool isDefender) const {
  if (SkillBeginTranform.size() > ofAttacker + 1) return SkillBeginTranform[ofAttacker + isDefender];
  engine::Log::Error("英雄技能攻守双方发射点未配置!!!!");
  return nullptr;
}

// Recording an effect again changes nothing, so DeallocGfx can't return the same one to the pool
// twice.
void ClassicBattleScene::RecordGfx(SceneObject* gfx) {
  if (!std::ranges::count(m_AllGfx, Ref(gfx))) m_AllGfx.emplace_back(gfx);
}

void ClassicBattleScene::DeallocGfx() {
  // The member is emptied before the loop, so a change to it during the loop can't disturb the
  // iteration. Effects that are no longer active are just forgotten.
  for (const auto& effect : std::exchange(m_AllGfx, {})) {
    if (!IsPlaying(effect)) continue;
    // Must come before the return to the pool, or the tween would go on moving an object that may
    // be in use again.
    engine::Tweens::Kill(&effect->GetTransform());
    UT_PrefabPoolManager::Instance()->Dealloc(PT_GFX_RTS, effect);
  }
}

void ClassicBattleScene::OnLateStep() {
  // Drops finished effects on each step, so that the list holds just the running ones.
  std::erase_if(m_AllGfx, std::not_fn(IsPlaying));
}

// ---- The screen

engine::LuaFunction ClassicBattleScene::_screenFunction(const std::string& name) const {
  // Without a screen or a script the result is an empty function. The methods below call it
  // untested, so they rely on such a call being harmless.
  const Ref<LC_LuaComponent> script = mkUISystem ? mkUISystem->Get<LC_LuaComponent>() : nullptr;
  return script ? script->GetLuaFunction(name) : engine::LuaFunction();
}

void ClassicBattleScene::AddGroupInfo(SceneObject* obj, SceneObject* text, SpriteColor color) const {
  _screenFunction(color == SpriteColor::blue ? "AddLeft" : "AddRight")(obj, text);
}

void ClassicBattleScene::ClearGroupInfo(SpriteColor color) const {
  _screenFunction(color == SpriteColor::blue ? "ClearLeft" : "ClearRight")();
}

void ClassicBattleScene::ResetUIBarHP() const {
  _screenFunction("ResetUIBarHP")();
}

void ClassicBattleScene::UpdateUIBarHP(SpriteColor color, int32_t num) const {
  _screenFunction("UpdateUIHP")(color == SpriteColor::blue, num);
}

void ClassicBattleScene::UIInit(int32_t leftnum, uint64_t leftUid, int32_t rightnum,
                                uint64_t rightUid) const {
  // The script takes the id before the number on each side, the reverse of the parameters here.
  // The two variants below put a city or a monster in place of the right player's id.
  _screenFunction("Init")(leftUid, leftnum, rightUid, rightnum);
}

void ClassicBattleScene::UIInitCity(int32_t leftnum, uint64_t leftUid, int32_t rightnum,
                                    int32_t cityID) const {
  _screenFunction("InitCity")(leftUid, leftnum, cityID, rightnum);
}

void ClassicBattleScene::UIInitMonster(int32_t leftnum, uint64_t leftUid, int32_t rightnum,
                                       int32_t monsterID) const {
  _screenFunction("InitMonster")(leftUid, leftnum, monsterID, rightnum);
}

void ClassicBattleScene::UpdateBattleForceDelta(int32_t leftnum, int32_t rightnum) const {
  _screenFunction("UpdateBattleForceDelta")(leftnum, rightnum);
}

// The number is a change, not a new value: 500 with -200 becomes 300. The script always gets both
// sides, though one has changed.
void ClassicBattleScene::ResetCurrentBattleForce(SpriteColor color, int32_t num) {
  _changeForce(color, num);
  _screenFunction("ResetUISliderBaseData")(m_kLeft.currentForce, m_kRight.currentForce);
}

void ClassicBattleScene::CloseBattleUI() const {
  _screenFunction("OnButtonExit")();
}

void ClassicBattleScene::_changeForce(SpriteColor color, int32_t num) {
  int32_t& force = (color == SpriteColor::blue ? m_kLeft : m_kRight).currentForce;
  // A loss greater than the force leaves 0: 500 with -600 doesn't go negative.
  force = Capped(int64_t{force} + num);
}

// Traps are not counted on either side. A side starts with its current force equal to its total,
// and later changes go through _changeForce, which leaves the total alone.
void ClassicBattleScene::_countSides() {
  const auto count = [](Side& side, const Objects& groups) {
    for (const auto& group : _groupsOn(groups)) {
      side.totalForce = Capped(int64_t{side.totalForce} + group->GetGroupTotalBattleForce());
      side.unitNum = Capped(side.unitNum + group->GetGroupTotal());
    }
    side.currentForce = side.totalForce;
  };
  count(m_kLeft, attackGroup);
  count(m_kRight, defenseGroup);
  // The reset comes before the two updates, which then put in the new numbers.
  ResetUIBarHP();
  UpdateUIBarHP(SpriteColor::blue, m_kLeft.unitNum);
  UpdateUIBarHP(SpriteColor::red, m_kRight.unitNum);
}

void Describe(engine::Class<ClassicBattleScene>& type) {
  using T = ClassicBattleScene;
  // AllowNil stands right behind GetTargetInOrder, whose null is an ordinary answer, so keep the
  // two together when adding methods. The helpers with a leading underscore are not registered.
  type.Base<LC_SceneBase>()
      .Field<&T::attackGroup>()
      .Field<&T::defenseGroup>()
      .Field<&T::trapGroup>()
      .Field<&T::defendObject>()
      .Field<&T::RTSCamera>()
      .Field<&T::mkUISystem>()
      .Field<&T::SkillBeginTranform>()
      .Field<&T::FirePercentage>()
      .Field<&T::DelayTime>()
      .Field<&T::MaxGfxNum>()
      .Field<&T::RoundGapTime>()
      .Field<&T::MatrixGapTime>()
      .Field<&T::WallHidenTime>()
      .Field<&T::bAnimation>()
      .Property<&T::CurBattleType>()
      .Property<&T::GfxEnough>()
      .Method<&T::SetPlaySpeed>()
      .Method<&T::Continue>()
      .Method<&T::Stop>()
      .Method<&T::GetBattleGroup>()
      .Method<&T::CreateReinForceGroup>()
      .Method<&T::GetUnitInCircle>()
      .Method<&T::GetUnitInRect>()
      .Method<&T::GetAllUnit>()
      .Method<&T::GetTargetInOrder>()
      .AllowNil()
      .Method<&T::GetSkillBeginTranform>()
      .Method<&T::GetSkillMiddleTranform>()
      .Method<&T::RecordGfx>()
      .Method<&T::DeallocGfx>()
      .Method<&T::AddGroupInfo>()
      .Method<&T::ClearGroupInfo>()
      .Method<&T::ResetUIBarHP>()
      .Method<&T::UpdateUIBarHP>()
      .Method<&T::UIInit>()
      .Method<&T::UIInitCity>()
      .Method<&T::UIInitMonster>()
      .Method<&T::UpdateBattleForceDelta>()
      .Method<&T::ResetCurrentBattleForce>()
      .Method<&T::CloseBattleUI>();
}
