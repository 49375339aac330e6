#include "server/Armies.h"

#include <cmath>

#include "protocol/Attribute.h"
#include "protocol/Hero.h"
#include "protocol/Item.h"
#include "protocol/Player.h"
#include "protocol/World.h"
#include "server/world/Marches.h"

using namespace Protocol;

namespace {

constexpr uint64_t powerOfUnit = 4;    // as the table has it for the first ones
constexpr int64_t powerOfLevel = 302;  // in GameConfig: of a building
constexpr Army::Hero pilot{4500002, 4600011}, engineer{4500016, 4600021};

const Army militia{{{Army::Tank, 20}, {Army::Infantry, 640}, {Army::Mecha, 20}, {Army::Plane, 32}}};
const Army enemies{{{Army::Tank, 40}, {Army::Infantry, 570}, {Army::Mecha, 20}, {Army::Plane, 32}},
                   {pilot, engineer}};

// In the same proportions.
Army WithPower(const Army& army, uint64_t power) {
  uint64_t count = 0;
  for (const auto& [kind, each] : army.units) count += each;
  Army scaled = army.Scaled(static_cast<double>(power) / static_cast<double>(count * powerOfUnit));
  scaled.power = power;
  return scaled;
}

// What raises the power of each kind: the attribute, and how the tables call it.
const std::map<uint32_t, std::pair<AtttibuteType, std::string>> attacks = {
    {Army::Tank, {AtttibuteType::AttackTank, "AttackTank"}},
    {Army::Infantry, {AtttibuteType::AttackBubing, "AttackBubing"}},
    {Army::Mecha, {AtttibuteType::AttackJijia, "AttackJijia"}},
    {Army::Plane, {AtttibuteType::AttackFeiji, "AttackFeiji"}}};

// What is gone after each round: of all that a side loses, and of the wall.
constexpr double lostAfter[] = {0.2, 0.5, 0.9, 1}, wallLostAfter[] = {0.35, 0.75, 1, 1};

std::shared_ptr<ST_SimpleStartInfo_PB> Start(const Army& army) {
  ST_SimpleStartInfo_PB start{.allStartPower = army.power, .startWallHp = army.wall};
  for (const Army::Hero& hero : army.heroes) start.startHeroList.push_back(hero.id);
  for (const auto& [kind, count] : army.units) Append(start.startUnitList) = {kind, count};
  for (uint32_t kind = Army::firstTrap; army.traps > 0 && kind <= Army::lastTrap; ++kind)
    Append(start.startUnitList) = {kind, army.traps};
  return std::make_shared<ST_SimpleStartInfo_PB>(start);
}

std::shared_ptr<ST_RoundBaseInfo_PB> AfterRound(const Army& start, double loss, size_t round) {
  const Army left = start.Scaled(1 - loss * lostAfter[round]);
  const auto side = std::make_shared<ST_RoundBaseInfo_PB>();
  side->curPower = left.power;
  for (const auto& [kind, count] : left.units) Append(side->CorpList) = {kind, count};
  if (start.wall == 0) return side;

  const auto after = [](uint32_t amount, size_t each) {
    return static_cast<uint32_t>(amount * (1 - wallLostAfter[each]));
  };
  side->wallHp = std::make_shared<ST_WallReport_PB>(
      ST_WallReport_PB{round == 0 ? start.wall : after(start.wall, round - 1), after(start.wall, round)});
  for (uint32_t kind = Army::firstTrap; start.traps > 0 && kind <= Army::lastTrap; ++kind)
    Append(side->CorpList) = {kind, after(start.traps, round)};
  return side;
}

void MeasurePower(Account& account, World& world, int64_t now) {
  City city(account, world, now);
  city.Store<ST_Statistics_PB>("as_sta").power = WholeArmyOf(city).power;
  auto& attributes = city.Store<ST_AttributeList_PB>("as_attr").list;
  attributes.clear();
  for (const auto& [kind, attack] : attacks)
    Append(attributes) = {static_cast<uint32_t>(attack.first),
                          static_cast<uint32_t>(city.BonusOf(attack.second))};
  city.Commit();
}

}  // namespace

void Army::AddTraps(uint32_t count) {
  traps += count;
  power += count * powerOfUnit;
}

Army Army::Scaled(double factor) const {
  const auto scale = [factor](uint32_t& count) {
    count = static_cast<uint32_t>(std::lround(count * factor));
  };
  Army scaled = *this;
  for (auto& [kind, count] : scaled.units) scale(count);
  scale(scaled.traps);
  scaled.power = static_cast<uint64_t>(std::llround(static_cast<double>(power) * factor));
  return scaled;
}

Army EnemiesOf(City& city, uint64_t power) {
  Army army = WithPower(enemies, power);
  for (const auto& own : city.Store<ST_HeroAsset_PB>("as_hero").heroList)
    std::erase_if(army.heroes, [&](const Army::Hero& hero) { return hero.id == own->id; });
  return army;
}

Army RaidersFor(City& city) {
  return EnemiesOf(city, MilitiaOf(city).power * 3 / 4);
}

Army ArmyOf(City& city, const Troops& troops) {
  Army army;
  double power = 0;
  for (const auto& unit : troops) {
    const City::Row& row = city.RowOf("UnitConfig", unit->unitid);
    const auto kind = static_cast<uint32_t>(row.Number("UnitPosType"));
    const int64_t bonus = 10000 + city.BonusOf(attacks.at(kind).second);
    army.units[kind] += static_cast<uint32_t>(unit->unitnum);
    power += static_cast<double>(unit->unitnum) * static_cast<double>(row.Number("Power") * bonus) / 10000;
  }
  army.power = static_cast<uint64_t>(power);
  constexpr size_t most = 3;
  for (const auto& hero : city.Store<ST_HeroAsset_PB>("as_hero").heroList)
    if (army.heroes.size() < most)
      army.heroes.push_back(
          {hero->id, static_cast<uint32_t>(city.RowOf("HeroList", hero->id).Number("HeroBaseSkillList"))});
  return army;
}

// Roads and ornaments raise nobody.
Army MilitiaOf(City& city) {
  constexpr int64_t ornaments = 4;
  int64_t levels = 0;
  for (const auto& building : city.Buildings())
    if (city.TypeOf(*building).Number("TagType") != ornaments) levels += building->buildinglevel;
  return WithPower(militia,
                   static_cast<uint64_t>(levels * city.RowOf("GameConfig", powerOfLevel).Number("ValueInt")));
}

Army GarrisonOf(City& city) {
  Army garrison = MilitiaOf(city);
  garrison.heroes = ArmyOf(city, {}).heroes;
  garrison.wall = city.Store<ST_DefenseAsset_PB>("as_defense").durable;
  for (const auto& trap : city.Store<ST_UnitAsset_PB>("as_trap").units)
    garrison.AddTraps(static_cast<uint32_t>(trap->unitnum));
  return garrison;
}

Army WholeArmyOf(City& city) {
  Troops troops = city.Store<ST_UnitAsset_PB>("as_unit").units;
  for (const auto& march : MarchesOf(city.TheWorld()))
    if (march->uid == city.Owner()) std::ranges::copy(march->units->units, std::back_inserter(troops));
  Army army = ArmyOf(city, troops);
  const Army militia = MilitiaOf(city);
  if (army.units.empty()) army.units = militia.units;
  army.power += militia.power;
  return army;
}

// The heroes cast in turns, one to a round, and each kills half of what the enemy's largest kind loses in it.
ST_BattleInfo_PB Fight(const Army& attacker, const Army& defender) {
  const bool isAtkWin = attacker.power > defender.power;
  const auto [weaker, stronger] = std::minmax({attacker.power, defender.power});
  const double winnersLoss = 0.5 * static_cast<double>(weaker) / static_cast<double>(stronger);
  const double atkLoss = isAtkWin ? winnersLoss : 1, defLoss = isAtkWin ? 1 : winnersLoss;

  ST_BattleInfo_PB report{
      .atkSimpleStartInfo = Start(attacker), .defSimpleStartInfo = Start(defender), .isAtkWin = isAtkWin};
  for (uint32_t round = 0; round < std::size(lostAfter); ++round) {
    ST_BattleRoundInfo_PB& info = Append(report.roundInfo);
    info = {round, AfterRound(attacker, atkLoss, round), AfterRound(defender, defLoss, round)};

    const bool isAtk = round % 2 == 0;
    const std::vector<Army::Hero>& heroes = (isAtk ? attacker : defender).heroes;
    const auto& enemy = (isAtk ? defender : attacker).units;
    if (round / 2 >= heroes.size() || enemy.empty()) continue;
    const double lostNow =
        (isAtk ? defLoss : atkLoss) * (lostAfter[round] - (round == 0 ? 0 : lostAfter[round - 1]));
    const auto& [kind, count] =
        *std::ranges::max_element(enemy, {}, [](const auto& each) { return each.second; });
    ST_HeroBattleInfo_PB& cast = Append((isAtk ? info.atkRoundInfo : info.defRoundInfo)->heroList);
    cast.heroID = heroes[round / 2].id;
    Append(cast.killList) = {UnitOf(kind), static_cast<uint64_t>(count * lostNow / 2)};
    cast.useSkill = std::make_shared<ST_HeroSkillInfo_PB>(ST_HeroSkillInfo_PB{heroes[round / 2].skill, kind});
    cast.useOrder = 1;
  }
  return report;
}

double AttackersLoss(const ST_BattleInfo_PB& fight) {
  return 1 - static_cast<double>(fight.roundInfo.back()->atkRoundInfo->curPower) /
                 static_cast<double>(fight.atkSimpleStartInfo->allStartPower);
}

void AddArmyRules(Rules& rules) {
  rules.OnNewAccount(MeasurePower);
  rules.OnEveryRequest([](Request& request) {
    MeasurePower(request.account, request.world, request.now);
    return Status::None;
  });
}
