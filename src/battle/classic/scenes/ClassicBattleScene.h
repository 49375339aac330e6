#pragma once

#include "app/scenes/LC_SceneBase.h"
#include "engine/lua/LuaTable.h"
#include "render/units/Rts_AnimationBase.h"

class LC_BattleGroup;
class LC_BattleUnitBase;
namespace engine {
class Camera;
}
namespace Protocol {
struct ST_Unit_PB;
struct ST_UnitAsset_PB;
}  // namespace Protocol

// What the battle of a stage (LC_RTSBattleManager) and the replay of a mail (LC_BattleManager) have in
// common: the groups of both sides, the effects of skills, and a screen whose script they keep informed. Blue
// is the attacker, on the left.
class ClassicBattleScene : public LC_SceneBase {
 public:
  enum class DeleteOrCreate { eDelete = 0, eCreate = 1 };
  using Objects = std::vector<engine::Ref<engine::SceneObject>>;
  using Units = std::vector<engine::Ref<LC_BattleUnitBase>>;

  // The one of the scene that is shown, or null.
  static engine::Ref<ClassicBattleScene> Shown();
  // Shown or not; the replay comes first.
  static engine::Ref<ClassicBattleScene> Loaded();

  void ShowScene() override;

  // The speed is that of the whole game.
  void SetPlaySpeed(float time);
  void Continue() { SetPlaySpeed(1); }
  void Stop() {}  // for scripts: the battle goes on
  int32_t CurBattleType() const { return 0; }

  // ---- Groups. 0 to 3 are those of a side, 4 to 7 the traps.
  engine::Ref<LC_BattleGroup> GetBattleGroup(bool isDefender, int32_t groupID) const;
  // Traps join those of the scene, whichever side is filled.
  void CreateGroup(const Protocol::ST_UnitAsset_PB& groupUnit, const Objects& unitGroup) const;
  void CreateReinForceGroup(bool isDefender, const Protocol::ST_UnitAsset_PB& groupUnit) const;
  engine::Ref<engine::SceneObject> CreateUnit(const std::string& resName, engine::Transform* kParent) const;
  // Their panels.
  void ModifyGroupInfo(const Objects& objs, DeleteOrCreate op) const;
  void CreateTrapGroupInfo() const { ModifyGroupInfo(trapGroup, DeleteOrCreate::eCreate); }
  void CreateAttackGroupInfo() const { ModifyGroupInfo(attackGroup, DeleteOrCreate::eCreate); }
  void CreateDefenseGroupInfo() const { ModifyGroupInfo(defenseGroup, DeleteOrCreate::eCreate); }
  void ClearAllGroupInfo() const;

  // ---- Targets. The flag tells the side that asks: its enemies are added to the list.
  void GetUnitInCircle(const engine::Vector3& center, float radius, bool IsDefense, Units& outUnitList) const;
  void GetUnitInRect(const engine::Vector3& center, const engine::Quaternion& rotation, float width,
                     float hight, bool IsDefense, Units& outUnitList) const;
  void GetAllUnit(bool IsDefense, Units& outUnitList) const;  // at the front, the last group first
  // The first group with models in the AttackOrder of this one's unit, or null.
  engine::Ref<LC_BattleGroup> GetTargetInOrder(const LC_BattleGroup* kGroup, bool bDefense) const;

  // ---- Skills and their effects. A point that the scene lacks is logged.
  engine::Ref<engine::Transform> GetSkillBeginTranform(bool isDefender) const;
  engine::Ref<engine::Transform> GetSkillMiddleTranform(bool isDefender) const;
  // If it is still active when the battle is left or begun anew, it goes back to its pool.
  void RecordGfx(engine::SceneObject* gfx);
  void DeallocGfx();
  bool GfxEnough() const { return std::ssize(m_AllGfx) >= MaxGfxNum; }

  // ---- The screen. Where it lacks a function, nothing happens.
  void AddGroupInfo(engine::SceneObject* obj, engine::SceneObject* text, SpriteColor color) const;
  void ClearGroupInfo(SpriteColor color) const;
  void ResetUIBarHP() const;
  virtual void UpdateUIBarHP(SpriteColor color, int32_t num) const;  // by so many troops
  void UIInit(int32_t leftnum, uint64_t leftUid, int32_t rightnum, uint64_t rightUid) const;
  void UIInitCity(int32_t leftnum, uint64_t leftUid, int32_t rightnum, int32_t cityID) const;
  void UIInitMonster(int32_t leftnum, uint64_t leftUid, int32_t rightnum, int32_t monsterID) const;
  void UpdateBattleForceDelta(int32_t leftnum, int32_t rightnum) const;
  void ResetCurrentBattleForce(SpriteColor color, int32_t num);
  void CloseBattleUI() const;

  // ---- Set in the scene, or by scripts
  Objects attackGroup, defenseGroup, trapGroup;  // by the UnitPosType of their units
  engine::Ref<engine::SceneObject> defendObject;
  engine::Ref<engine::Camera> RTSCamera;
  engine::Ref<engine::SceneObject> mkUISystem;  // the screen
  // Where the attacker's and the defender's skills start, and then the middles of the two sides.
  std::vector<engine::Ref<engine::Transform>> SkillBeginTranform;
  float FirePercentage = 0.5f;            // the fraction of a group's models that may fire in a volley
  engine::Vector2 DelayTime{0.1f, 0.5f};  // the shortest and the longest delay of its shots
  int32_t MaxGfxNum = 50;
  float RoundGapTime = 2, MatrixGapTime = 0.5f, WallHidenTime = 5.1f;  // only scripts read these
  bool bAnimation = false;                                             // the screen presents a hero's skill

 protected:
  struct Side {
    int32_t unitNum = 0;
    int32_t totalForce = 0, currentForce = 0;
  };

  static std::vector<engine::Ref<LC_BattleGroup>> _groupsOn(const Objects& objects);
  engine::LuaFunction _screenFunction(const std::string& name) const;
  // In place of the given screens, and of the chat and the map's menu.
  void _takeOver(std::span<const char* const> screens);
  void _withdraw(std::span<const char* const> screens);
  // Adds up the groups, and fills the screen's bars.
  void _countSides();
  void _changeForce(SpriteColor color, int32_t num);  // to no less than 0
  // Drops the counts, all tweens, and with these the rounds whose hits are under way.
  void _rewind();

  Side m_kLeft, m_kRight;

 private:
  friend void Describe(engine::Class<ClassicBattleScene>& type);

  void OnLateStep() override;
  virtual float _distance(const engine::Vector3& a, const engine::Vector3& b) const = 0;  // for circles
  std::vector<engine::Ref<LC_BattleGroup>> _enemiesOf(bool isDefender) const;
  engine::Ref<engine::Transform> _skillPoint(size_t ofAttacker, bool isDefender) const;

  Objects m_AllGfx;
};
