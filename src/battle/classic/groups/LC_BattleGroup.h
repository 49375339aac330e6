#pragma once

#include "battle/classic/groups/Commands.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/SceneObject.h"
#include "render/units/Rts_AnimationBase.h"
#include "util/UT_Helper.h"

class LC_BattleGroupInfo;
class LC_BattleGroupInfoText;
class LC_BattleMatrix;
class LC_BattleUnitBase;
class SM_Machine_BattleGroup;

// The troops of one kind on one side of a classic battle. A few models stand for them, and one of these dies
// for each model's worth of damage. Damage is counted in troops.
class LC_BattleGroup : public engine::Behaviour, public ICommand {
 public:
  using Troops = std::shared_ptr<Protocol::ST_Unit_PB>;
  using Models = std::vector<engine::Ref<LC_BattleUnitBase>>;

  // ---- Filling it: first the troops, then their models, as far as the formation has places
  void Add(Troops unit) { mUnitList.push_back(std::move(unit)); }
  void AddUnit(Troops unit) { Add(std::move(unit)); }
  void CreateGroupAllUnit();
  void CreateTrapModel();
  void AddReinforce(Troops unit);
  void CreateAllRainForceUnit();
  void CreateUnitModel(int32_t unitid, int32_t unitDisplayNum);
  void ReUseModelFromDeadList();
  engine::Transform* PopTransform();  // the next free place, or null
  void StartMachine();
  void SetPause(bool pause);
  // No troops; the models wait to be used again.
  void Reset();
  void ForceClearModel();

  int32_t CurrentUnitNum() const { return static_cast<int32_t>(iCurrentUnitNum); }
  int64_t PerUnitNum() const;  // the troops left for each live model; 0 without any
  int32_t MaxShowModelNum() const;
  int64_t GetGroupTotal() const { return lTotalUnitNum; }
  int32_t GetGroupTotalBattleForce() const { return UT_Helper::GetListBattleForce(mUnitList); }

  // ---- Its panels on the battle screen. A group without troops gets none.
  // New ones show the troops that are left; if it has some already, it is back at full strength.
  void CreateUIInfo();
  void DeallocUIInfo();
  void ShowUIGroupInfo(bool b);  // never hides them

  // ---- Fighting (LC_BattleGroup_Combat.cpp)
  void Execute(CommandBase& command) override { command.OnExecute(Owner()); }
  bool IsAttackFinish() const;
  LC_BattleUnitBase* RandomTarget() const;  // null without a live model
  // How many fire in a volley: at least one, and less than that fraction of the live models.
  int32_t RandomShooterCount(float fraction) const;
  // At most one model dies, unless the troops run out; further damage carries over to the next hit.
  void OnHit(LC_BattleUnitBase* target, int32_t damage);
  void OnHit(const Models& targets, int32_t damage);
  // A volley from where the models stand, without the state machine.
  void Fire(LC_BattleGroup* targetGroup, int32_t iTotalDamage);
  void DeadAllUnit();
  void PutDyingList(LC_BattleUnitBase* unit);

  // ---- Set in the scene
  bool IsDefense = false;
  std::vector<engine::Ref<LC_BattleMatrix>> matrices;
  UT_Helper::UnitType GroupType = UT_Helper::UnitType::eNone;
  SpriteColor UnitColor = SpriteColor::blue;
  // GameConfig has these four for each type.
  float Speed = 10;
  float MatrixDistance = 0.5f;  // the radius that each model keeps free
  float FireDistance = 30;
  float FireCDTime = 10;

  engine::Ref<SM_Machine_BattleGroup> mStateMachine;
  Models mModelList;  // the live ones, and until the next frame those of mDyingList
  Models mDyingList;
  Models mDeadList;
  std::vector<Troops> mUnitList;
  std::string m_sIcon;
  int64_t lTotalUnitNum = 0, iCurrentUnitNum = 0;
  int64_t iPerDamageUnit = 0;  // the damage that kills a model
  int64_t iCurDamageUnit = 0;  // that since the last one died
  engine::Ref<LC_BattleGroupInfo> mUIInfo;
  engine::Ref<LC_BattleGroupInfoText> mUIInfoText;

 private:
  void OnCreated() override;
  void OnStep() override;
  void OnDestroyed() override;

  void _readConfig();
  void _enlist(const Protocol::ST_Unit_PB& unit, int32_t modelCount);
  void _shareTroops();
  void _updatePanels();
  void _buryDying();
  bool _isTrap() const;
  bool _isUnit() const;
  // The troops that it loses.
  int64_t _takeDamage(int32_t damage);
  void _loseModel(LC_BattleUnitBase& model) const;

  double m_fPauseStart = 0;
  std::vector<Troops> mRainforceUnitList;
  int64_t mRainforceTotalNum = 0;
};
void Describe(engine::Class<LC_BattleGroup>& type);
