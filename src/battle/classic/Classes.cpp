#include "battle/classic/Classes.h"

#include "battle/classic/camera/RtsCamera.h"
#include "battle/classic/camera/RtsTouchHandler.h"
#include "battle/classic/camera/Rts_CameraColor.h"
#include "battle/classic/groups/GroupPanels.h"
#include "battle/classic/groups/LC_BattleGroup.h"
#include "battle/classic/groups/LC_BattleMatrix.h"
#include "battle/classic/prototypes/LC_Scene_Fight.h"
#include "battle/classic/prototypes/LC_Unit_Base.h"
#include "battle/classic/prototypes/Placeholders.h"
#include "battle/classic/prototypes/TestBehaviours.h"
#include "battle/classic/prototypes/VehicleTasks.h"
#include "battle/classic/prototypes/Vehicles.h"
#include "battle/classic/prototypes/Weapons.h"
#include "battle/classic/scenes/ClassicBattleScene.h"
#include "battle/classic/scenes/LC_BattleManager.h"
#include "battle/classic/scenes/LC_BattleRecordReplay.h"
#include "battle/classic/scenes/LC_RTSBattleManager.h"
#include "battle/classic/skills/BattleSkills.h"
#include "battle/classic/skills/LC_BattleSkill_Base.h"
#include "battle/classic/skills/Rts_CharacterSkill.h"
#include "battle/classic/states/SM_Machine_BattleGroup.h"
#include "battle/classic/units/BattleAgent.h"
#include "battle/classic/units/LC_BattleUnitBase.h"
#include "battle/classic/units/LC_BattleUnitFollow.h"
#include "battle/classic/units/ObstacleCollect.h"
#include "battle/classic/units/UnitHealth.h"
#include "engine/core/Class.h"

static void Describe(engine::Class<BattleState>& type) {
  type.Base<engine::Behaviour>();
}

void RegisterClassicBattleClasses() {
  engine::Register<RtsCamera>();
  engine::Register<RtsTouchHandler>();
  engine::Register<Rts_CameraColor>();

  engine::Register<BattleAgent>();
  engine::Register<LC_BattleUnitBase>();
  engine::Register<LC_BattleUnitFollow>();
  engine::Register<ObstacleCollect>();
  engine::Register<UnitHealth>();
  engine::Register<LC_BattleGroup>();
  engine::Register<LC_BattleMatrix>();
  engine::Register<LC_BattleGroupInfo>();
  engine::Register<LC_BattleGroupInfoText>();
  engine::Register<LC_BattleGroupFloatText>();
  engine::Register<SM_Machine_BattleGroup>();
  engine::Register<SM_Machine_BattleGroup_Plane>();
  engine::Register<ClassicBattleScene>();
  engine::Register<LC_RTSBattleManager>();
  engine::Register<LC_BattleManager>();
  engine::Register<LC_BattleRecordReplay>();

  engine::Register<LC_BattleSkill_Base>();
  engine::Register<LC_BattleSkill_Continuous>();
  engine::Register<LC_BattleSkill_FullScreen>();
  engine::Register<LC_BattleSkill_10001>();
  engine::Register<LC_BattleSkill_1002001>();
  engine::Register<LC_BattleSkill_1003001>();
  engine::Register<LC_BattleSkill_1004001>();
  engine::Register<LC_BattleSkill_1005001>();
  engine::Register<LC_BattleSkill_1006001>();
  engine::Register<LC_BattleSkill_1008001>();
  engine::Register<LC_BattleSkill_1011001>();
  engine::Register<LC_BattleSkill_1012001>();
  engine::Register<LC_BattleSkill_1013001>();
  engine::Register<LC_BattleSkill_1015001>();
  engine::Register<Rts_CharacterSkill>();

  engine::Register<LC_Scene_Fight>();
  engine::Register<LC_Scene_BattleReplay>();
  engine::Register<LC_Unit_Base>();
  engine::Register<LC_UnitRallyPoint>();
  engine::Register<LC_Unit_AirCraft_Drone>();
  engine::Register<TurretVehicle>();
  engine::Register<TankVehicle>();
  engine::Register<LC_Unit_Tank_Laser>();
  engine::Register<LC_Unit_Tank_Missile>();
  engine::Register<LC_Unit_Vehicle_MachineGun>();
  engine::Register<SK_Base>();
  engine::Register<SK_IsolateBullet>();
  engine::Register<SK_Missile>();
  engine::Register<EffectControl>();
  engine::Register<FireDreadnought>();
  engine::Register<AT_Explosive>();
  engine::Register<BH_TargetTask>();
  engine::Register<BH_Action_FindEnemyUnit>();
  engine::Register<BH_Action_MoveToTarget>();
  engine::Register<BH_Action_MoveAroundTarget>();
  engine::Register<BH_Action_Attack>();
  engine::Register<BH_Action_StopMove>();
  engine::Register<BH_Condition_ClearSight>();
  engine::Register<BH_Condition_IsMoveStop>();
  engine::Register<Scene_UnitTest>();
  engine::Register<SpawnTest>();
  engine::Register<LC_BattleUnitTest>();
  engine::Register<LC_BattleUnitGroup>();
  engine::Register<InsTest>();
  engine::Register<PlaneFlyNavTest>();
  engine::Register<BattleState>();
}
