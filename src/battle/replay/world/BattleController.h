#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <tuple>
#include <vector>

#include "battle/replay/BattleTypes.h"
#include "engine/core/Math.h"
#include "engine/ecs/EntityStore.h"
#include "engine/scene/Behaviour.h"

namespace engine {
class EntityWorld;
class Mesh;
class SceneObject;
struct EntityLook;
}  // namespace engine

class CameraController_Battle_2;
class WallController;

// Puts the battle of the settings on the field and clears it away again; in between, the systems of its world
// play it. The attacker faces +z. Each army stands in parallel columns, the divides, and each divide has a
// group of every kind of unit, one behind the other in lines.
class BattleController : public engine::Behaviour {
 public:
  static constexpr float RANDOM_ATTACK_POSITION_MIN = -0.25f, RANDOM_ATTACK_POSITION_MAX = 0.25f;
  static constexpr float RANDOM_MOVE_SPEED_MIN = -0.25f, RANDOM_MOVE_SPEED_MAX = 0;
  static constexpr float MIN_HEIGHT_DETAL = -100;  // an attacker's divide begins at most so far ahead
  static constexpr float SAFE_VALUE = 999999;

  // Made when it is first asked for; it then stays, whatever scenes come and go, until the game is unloaded.
  static engine::Ref<BattleController> Instance();

  BattleController();
  ~BattleController() override;

  engine::EntityWorld& World() const { return *world; }

  // ---- A battle's begin and end

  // The scene must have the objects "AtkBorn" and "DefBorn".
  void CreateAllBattleAssets();
  // Nothing of the battle stays. Safe at any time outside the systems' steps.
  void ResetAllData();

  // Parents for the battle's scene objects, made when they are asked for.
  engine::Transform& BattleRoot();
  engine::Transform& HeroRoot() { return _root(heroRoot, "HeroRoot"); }
  engine::Transform& HeroSkillRoot() { return _root(heroSkillRoot, "HeroSkillRoot"); }
  engine::Transform& BulletRoot() { return _root(bulletRoot, "BulletRoot"); }

  // Null in a scene without one.
  engine::Ref<CameraController_Battle_2> BattleCamera();
  engine::Ref<engine::Transform> BattleCameraTransform();
  void DoShakeWhenBoomInSight(const engine::Vector3& boomPosition);

  // ---- What systems ask. The static ones are safe in jobs.

  static bool IsUnit(EntityType type) { return ::IsUnit(type); }
  static bool IsTrap(EntityType type) { return ::IsTrap(type); }
  static BulletType GetBulletType(EntityType selfType, EntityType targetType);
  static bool IsNormalBullet(BulletType type) { return type >= BulletType{} && type < BulletType::MAX; }
  static TeamType GetRevertTeam(TeamType team) { return TeamOf(team != TeamType::Team_Atk); }
  static bool IsInSafeArea(const engine::Vector3& pos);
  // The seconds until the armies meet, roughly.
  float CalculateUnitMoveTime() const;

  // ---- Counting units. Other kinds than the four aren't counted.

  void AddTeamUnitNum(bool isAtk, EntityType entityType, int32_t num);
  void AddTeamUnitTotalNum(bool isAtk, EntityType entityType, int32_t num);
  void RemoveOneTeamUnit(bool isAtk, EntityType entityType) { AddTeamUnitNum(isAtk, entityType, -1); }
  int32_t& UnitNum(bool isAtk, EntityType entityType);       // on the field, the dying among them
  int32_t& UnitTotalNum(bool isAtk, EntityType entityType);  // at the start

  // ---- Meshes and looks (BattleController_Resources.cpp)

  // In high quality the engine draws the units as entities with a look; in low quality the animation system
  // draws them frame by frame.
  static bool IsUseHighQualtiy();
  static void SetIsUseHighQualtiy(bool isHigh);
  static void SetQualityByOpenGLLevel();
  // Switches the instancing of its materials on in high quality, and off in low. The look may be null.
  static void SetInstancingByQuality(const engine::EntityLook* look);

  void InitResData();
  void UnloadResData();
  void InitMeshs(EntityType type, int16_t level, bool bAtk);
  static std::string GetResName(EntityType type, int16_t level, bool bAtk);
  static std::string GetRenderResName(EntityType type, int16_t level);

  // ---- The armies' layout (BattleController_Layout.cpp)

  void InitBornPostions();
  void UpdateNavPoints();
  void CreateGroupsBySettingData();
  // The groups of one side and kind only, in every divide.
  void CreateGroup(TeamType teamType, EntityType unitType);
  void UpdateDivideNumByMaxTotalNum(int32_t maxNum);
  // The slots across and the rows of a block for so many units.
  static std::array<int32_t, 2> GetWidthAndHeightByUnitNumAndType(int32_t num, EntityType unitType);
  // The place in a divide that lies `detalHeight` behind the origin.
  engine::Vector3 GetBornPos_Battle(const engine::Vector3& originPos, int32_t divideIndex, float detalHeight,
                                    bool isAtk) const;
  // The end of a divide that the side marches to.
  engine::Vector3 GetNavData(int32_t divideIndex, bool isAtk) const {
    return NavPoints.at(divideIndex)[isAtk];
  }
  // The same for all groups of a side's divide.
  float GetRandomMoveFix(bool isAtk, int32_t divideIndex);
  static float GetUnitDistanceInGroupByUnitType(EntityType type);

  // ---- Groups and their units (BattleController_Groups.cpp)

  // Fills a block of the settings' Spawn_Group_Width and Spawn_Group_Height.
  void CreateGroup(TeamType team, EntityType unitType, const engine::Vector3& bornPos, int32_t divideIndex,
                   int32_t lineIndex, float moveDelayTime);
  // The planes of the complete wedge that stands for so many.
  static int32_t GetPlaneUnitNum(int32_t num);
  // A slot of a block, row by row from the front, and of a wedge, from its tip.
  static engine::Vector3 GetUnitPositionByIndex(EntityType entityType, bool isAtk,
                                                const engine::Vector3& groupPos, int32_t width,
                                                int32_t height, int32_t index, float distance);
  static engine::Vector3 GetUnitPositionByIndex_Triangle(bool isAtk, const engine::Vector3& groupPos,
                                                         int32_t index, float distance);
  void AddAniComponent(engine::Entity entity, TeamType team, EntityType entityType, int16_t entityLevel);
  void AddShadowEntity(engine::Entity entity, const engine::Vector3& pos, EntityType type);
  void AddTeamFilter(engine::Entity entity, bool isAtk);
  void AddUnitTypeFilter(engine::Entity entity, EntityType entityType);

  // ---- The wall and its traps (BattleController_Wall.cpp)

  void CreateWall();
  void CreateWallGroupAndUnit(const engine::Vector3& wallPosition);
  void CreateTrap();
  // One of so many places in a row along x, whose middle is the origin.
  static engine::Vector3 GetWallPositionByIndex(const engine::Vector3& originPos, int32_t totalNum,
                                                int32_t index, float distance);
  static engine::Vector3 GetTrapPositionByIndex(const engine::Vector3& originPos, int32_t totalNum,
                                                int32_t index, float distance) {
    return GetWallPositionByIndex(originPos, totalNum, index, distance);
  }

  bool WallIsExist() const { return HasWallInThisBattle && WallHP > 0; }
  bool TrapArmorIsExist() const { return HasWallInThisBattle && Trap_Armor_HP > 0; }
  bool TrapInfantryIsExist() const { return HasWallInThisBattle && Trap_Infantry_HP > 0; }
  bool TrapPlaneIsExist() const { return HasWallInThisBattle && Trap_Plane_HP > 0; }
  bool TrapTankIsExist() const { return HasWallInThisBattle && Trap_Tank_HP > 0; }
  int32_t& TrapHP(EntityType type);

  // Null in a scene without a wall, where the next three leave the scene alone.
  static engine::Ref<WallController> GetWallController();
  void DestroyWall();
  void SetWallHPZero();
  void ForceMoveDownWallIfIsInvoking();

  // ---- Heroes (BattleController_Heroes.cpp)

  // Those of one side, so far behind its front.
  void CreateHero(bool isAtk, float heightDetal);

  // ---- The battle's screen (BattleController_Screen.cpp)

  static void InitAndLoadUI();
  // Back to the figures of the start, for a replay.
  static void ReInitUIData();
  // The figures after the round's cast `heroRound` and its step `unitRound`, each from 0; -1 is before the
  // first.
  void UpdateUIData(int32_t round, int32_t heroRound, int32_t unitRound);
  static void ShowHeroSkillUI(bool isAtk, int32_t heroID);
  static void SetScreenOrientation(bool landscape);
  static void DisableChangeOrientationBtn();

  // ----

  engine::EntityStore* entityManager = nullptr;  // the world's
  bool RevertUnitColor = false;                  // the defender is blue, as he is the one who watches

  // For the low quality: the frames of a kind, level and clip.
  std::map<std::tuple<EntityType, int16_t, AnimationEnum>, std::vector<engine::Held<engine::Mesh>>> unitMesh;
  // For the high quality: the look of a kind, side and level. The attacker's is blue.
  std::map<std::tuple<EntityType, TeamType, int16_t>, std::shared_ptr<const engine::EntityLook>> unitRender;

  engine::Ref<engine::Transform> AtkBornTransform, DefBornTransform;
  engine::Vector3 BornPosition_Atk, BornPosition_Def;  // where the front lines begin
  int32_t DIVIDE_NUM = 0;
  // The attacker's and the defender's end of each divide that there may be.
  std::vector<std::array<engine::Vector3, 2>> NavPoints;
  float MAX_HEIGHT_DETAL = 100;  // a defender's divide begins at most so far back

  // The next ids; they go on from battle to battle.
  int32_t GROUP_ID = 1, WALL_GROUP_ID = 10001;

  int32_t Atk_Unit_Armor_TotalNum = 0, Atk_Unit_Infantry_TotalNum = 0;
  int32_t Atk_Unit_Plane_TotalNum = 0, Atk_Unit_Tank_TotalNum = 0;
  int32_t Def_Unit_Armor_TotalNum = 0, Def_Unit_Infantry_TotalNum = 0;
  int32_t Def_Unit_Plane_TotalNum = 0, Def_Unit_Tank_TotalNum = 0;
  int32_t Atk_Unit_Armor_Num = 0, Atk_Unit_Infantry_Num = 0, Atk_Unit_Plane_Num = 0, Atk_Unit_Tank_Num = 0;
  int32_t Def_Unit_Armor_Num = 0, Def_Unit_Infantry_Num = 0, Def_Unit_Plane_Num = 0, Def_Unit_Tank_Num = 0;

  // The round clock writes the hit points of each round.
  bool HasWallInThisBattle = false;
  int32_t WallHP = 0;
  int32_t Trap_Armor_HP = 0, Trap_Infantry_HP = 0, Trap_Plane_HP = 0, Trap_Tank_HP = 0;

  // The numbers that the screen shows: the attacker's four kinds, then the defender's. None before the first.
  std::optional<std::array<int32_t, 8>> CurrentUnitsArray;

 private:
  friend void Describe(engine::Class<BattleController>& type);

  using ByDivide = std::map<int32_t, float>;

  void OnCreated() override;
  void OnDestroyed() override;

  engine::Transform& _root(engine::Ref<engine::Transform>& root, const char* name);
  void _createArmy(bool isAtk);
  int32_t _shapeBlock(bool isAtk, EntityType unitType);
  // It keeps clear of these places, and adds its own.
  void _createUnit(engine::Entity group, int32_t index, std::vector<engine::Vector3>& taken);
  ByDivide& _frontOffsets(bool isAtk) {
    return isAtk ? firstAtkBornHeightDetalMap : firstDefBornHeightDetalMap;
  }
  const engine::Vector3& _bornPosition(bool isAtk) const {
    return isAtk ? BornPosition_Atk : BornPosition_Def;
  }

  engine::Owned<engine::EntityWorld> world;
  bool hasHighQualityResources = false;
  bool HasSetShadowInstanceEnable = false;

  engine::Ref<engine::Transform> battleRoot, heroRoot, heroSkillRoot, bulletRoot;
  engine::Ref<CameraController_Battle_2> battleCamera;

  // How far behind the side's front line a divide begins, and how far it reaches so far.
  ByDivide firstAtkBornHeightDetalMap, firstDefBornHeightDetalMap;
  ByDivide atkBornHeightDetalMap, defBornHeightDetalMap;
  ByDivide atkMoveTimeDelayMap, defMoveTimeDelayMap;  // the seconds until it sets out
  std::vector<float> randomMoveSpeedArray_Atk, randomMoveSpeedArray_Def;
};
