// Where the divides run, and where each group stands in them.
#include "battle/replay/settings/SettingManager.h"
#include "battle/replay/world/BattleController.h"
#include "engine/core/Random.h"
#include "engine/scene/Scene.h"

using engine::Random;
using engine::Vector3;

namespace {

constexpr float maxDefenderSetback = 100;
constexpr float wayBehindFront = 200;  // a divide ends so far behind each side's front line
constexpr float maxBlockWidth = 20;    // slots

using Lines = std::array<EntityType, std::size(unitKinds)>;

// From front to back.
Lines LinesOf(bool isAtk) {
  using enum EntityType;
  using enum FormationType;
  static const std::map<FormationType, Lines> orders{{Armor_Infantry_Tank, {Armor, Infantry, Tank, Plane}},
                                                     {Armor_Tank_InFantry, {Armor, Tank, Infantry, Plane}},
                                                     {Infantry_Armor_Tank, {Infantry, Armor, Tank, Plane}},
                                                     {Infantry_Tank_Armor, {Infantry, Tank, Armor, Plane}},
                                                     {Tank_Armor_Infantry, {Tank, Armor, Infantry, Plane}},
                                                     {Tank_Infantry_Armor, {Tank, Infantry, Armor, Plane}}};
  const Setting& setting = SettingManager::SettingData();
  const auto found = orders.find(isAtk ? setting.Formation_Atk_Type : setting.Formation_Def_Type);
  return found == orders.end() ? orders.at(Armor_Infantry_Tank) : found->second;
}

int32_t LargerArmy() {
  int32_t attackers = 0, defenders = 0;
  for (const EntityType kind : unitKinds) {
    attackers += SettingManager::GetSpawnNum(true, kind);
    defenders += SettingManager::GetSpawnNum(false, kind);
  }
  return std::max(attackers, defenders);
}

int32_t DivideRoundingUp(int32_t number, int32_t by) {
  return (number + by - 1) / by;
}

engine::Transform& FindMarker(const std::string& name) {
  const auto marker = engine::Scenes::FindObject(name);
  if (!marker) throw std::runtime_error("the battle's scene lacks the object " + name);
  return marker->GetTransform();
}

}  // namespace

void BattleController::InitBornPostions() {
  AtkBornTransform = &FindMarker("AtkBorn");
  BornPosition_Atk = AtkBornTransform->Position();
  DefBornTransform = &FindMarker("DefBorn");
  BornPosition_Def = DefBornTransform->Position();
}

// Divide 0 runs in the middle, the others to its left and right in turn.
void BattleController::UpdateNavPoints() {
  const Setting& setting = SettingManager::SettingData();
  const float middle = (BornPosition_Atk.x + BornPosition_Def.x) * 0.5f;
  NavPoints.clear();
  for (int32_t divide = 0; divide < setting.Max_Nav_Num; ++divide) {
    const int32_t steps = (divide + 1) / 2 * (divide % 2 == 0 ? 1 : -1);
    const float x = (setting.Spawn_Nav_Width + setting.Divide_Distance) * static_cast<float>(steps) + middle;
    NavPoints.push_back({Vector3(x, 1, BornPosition_Atk.z - wayBehindFront),
                         Vector3(x, 1, BornPosition_Def.z + wayBehindFront)});
  }
}

void BattleController::UpdateDivideNumByMaxTotalNum(int32_t maxNum) {
  const Setting& setting = SettingManager::SettingData();
  DIVIDE_NUM = std::max(1, std::min(maxNum / std::max(setting.Extra_Nav_Unit_Num, 1), setting.Max_Nav_Num));
}

void BattleController::CreateGroupsBySettingData() {
  UpdateDivideNumByMaxTotalNum(LargerArmy());
  MAX_HEIGHT_DETAL = WallIsExist() ? 0 : maxDefenderSetback;
  _createArmy(true);
  _createArmy(false);
  randomMoveSpeedArray_Atk.clear();
  randomMoveSpeedArray_Def.clear();
}

void BattleController::_createArmy(bool isAtk) {
  const Setting& setting = SettingManager::SettingData();
  ByDivide& fronts = _frontOffsets(isAtk);
  ByDivide& delays = isAtk ? atkMoveTimeDelayMap : defMoveTimeDelayMap;
  fronts.clear();
  delays.clear();
  for (int32_t divide = 0; divide < DIVIDE_NUM; ++divide) {
    fronts[divide] = divide == 0 ? 0
                     : isAtk     ? Random::Range(MIN_HEIGHT_DETAL, 0.0f)
                                 : Random::Range(0.0f, MAX_HEIGHT_DETAL);
    delays[divide] = Random::Range(setting.Move_Delay_Time.x, setting.Move_Delay_Time.y);
  }

  ByDivide& depths = isAtk ? atkBornHeightDetalMap : defBornHeightDetalMap;
  depths = fronts;
  int32_t line = 0;
  for (const EntityType kind : LinesOf(isAtk)) {
    const UnitProperty& unit = SettingManager::Unit(kind);
    const int32_t rows = _shapeBlock(isAtk, kind);
    const float depthOfLine = unit.SpawnDistanceInGroup * static_cast<float>(rows) +
                              (rows > 0 ? setting.Spawn_Distance_Between_Group : 0) +
                              unit.ExtraHeightPerSpecialLine * static_cast<float>(unit.ExtraHeightLine - 1);
    for (auto& [divide, depth] : depths) {
      const Vector3 position = GetBornPos_Battle(_bornPosition(isAtk), divide, depth, isAtk);
      CreateGroup(TeamOf(isAtk), kind, position, divide, line, delays[divide]);
      depth += depthOfLine;
    }
    ++line;
  }
}

void BattleController::CreateGroup(TeamType teamType, EntityType unitType) {
  constexpr float depthOfLine = 100;
  const bool isAtk = teamType == TeamType::Team_Atk;
  UpdateDivideNumByMaxTotalNum(LargerArmy());
  for (const auto& [type, bullet] : SettingManager::BulletDic())
    for (const auto& look : {bullet->meshInstance, bullet->fireMeshInstance, bullet->hitMeshInstance})
      SetInstancingByQuality(look.get());

  ByDivide& fronts = _frontOffsets(isAtk);
  fronts.clear();
  for (int32_t divide = 0; divide < DIVIDE_NUM; ++divide)
    fronts[divide] = divide == 0 ? 0 : Random::Range(MIN_HEIGHT_DETAL, 0.0f);

  _shapeBlock(isAtk, unitType);
  const Lines lines = LinesOf(isAtk);
  const auto line = static_cast<int32_t>(std::ranges::find(lines, unitType) - lines.begin());
  const Vector3 back(0, 0, static_cast<float>(isAtk ? -line : line) * depthOfLine);
  // Here the divides of both sides are moved towards +z.
  for (const auto& [divide, front] : fronts)
    CreateGroup(teamType, unitType, GetBornPos_Battle(_bornPosition(isAtk), divide, front, true) + back,
                divide, line, 0);
}

// Writes into the settings the block for one divide's share of those units, and gives its rows.
int32_t BattleController::_shapeBlock(bool isAtk, EntityType unitType) {
  const int32_t share = DivideRoundingUp(SettingManager::GetSpawnNum(isAtk, unitType), DIVIDE_NUM);
  const auto [width, height] = GetWidthAndHeightByUnitNumAndType(share, unitType);
  SettingManager::SettingData().Spawn_Group_Width = width;
  SettingManager::SettingData().Spawn_Group_Height = height;
  return height;
}

std::array<int32_t, 2> BattleController::GetWidthAndHeightByUnitNumAndType(int32_t num, EntityType unitType) {
  const float room =
      SettingManager::SettingData().Spawn_Nav_Width / GetUnitDistanceInGroupByUnitType(unitType);
  const auto width = static_cast<int32_t>(room >= 1 ? std::min(room, maxBlockWidth) : 1);
  return {width, DivideRoundingUp(num, width)};
}

Vector3 BattleController::GetBornPos_Battle(const Vector3& originPos, int32_t divideIndex, float detalHeight,
                                            bool isAtk) const {
  return {GetNavData(divideIndex, isAtk).x, 0, isAtk ? originPos.z - detalHeight : originPos.z + detalHeight};
}

float BattleController::GetRandomMoveFix(bool isAtk, int32_t divideIndex) {
  std::vector<float>& fixes = isAtk ? randomMoveSpeedArray_Atk : randomMoveSpeedArray_Def;
  while (std::ssize(fixes) < DIVIDE_NUM)
    fixes.push_back(Random::Range(RANDOM_MOVE_SPEED_MIN, RANDOM_MOVE_SPEED_MAX));
  return fixes.at(divideIndex);
}

float BattleController::GetUnitDistanceInGroupByUnitType(EntityType type) {
  return SettingManager::GetSpawnDistanceInGroup(type);
}
