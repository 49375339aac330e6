#pragma once

#include "protocol/Battle.h"
#include "server/city/City.h"

// Who fights: how many of each kind, and how strong they all are together.
struct Army {
  enum Kind : uint32_t { Tank = 1, Infantry, Mecha, Plane, firstTrap, lastTrap = firstTrap + 3 };
  struct Hero {
    uint32_t id, skill;
  };

  std::map<uint32_t, uint32_t> units;  // by kind
  std::vector<Hero> heroes;
  uint32_t wall = 0, traps = 0;
  uint64_t power = 0;

  void AddTraps(uint32_t count);
  Army Scaled(double factor) const;  // but for the wall
};

// The first unit of a kind.
constexpr uint32_t UnitOf(uint32_t kind) {
  return 3100001 + 1000 * kind;
}

// Of the wilds and of hostile places. Their heroes are those who haven't joined the player.
Army EnemiesOf(City& city, uint64_t power);
Army RaidersFor(City& city);  // the militia is always stronger

using Troops = std::vector<std::shared_ptr<Protocol::ST_Unit_PB>>;
Army ArmyOf(City& city, const Troops& troops);  // with the player's heroes
// The people of his city. Their number follows from its buildings.
Army MilitiaOf(City& city);
Army GarrisonOf(City& city);  // the militia with the heroes, the wall and the traps
// All his troops, wherever they are; the militia fights only where there are none, but its power counts, too.
// The whole power is the player's.
Army WholeArmyOf(City& city);

// The greater power wins and loses a part of its army; the other side loses all.
Protocol::ST_BattleInfo_PB Fight(const Army& attacker, const Army& defender);
double AttackersLoss(const Protocol::ST_BattleInfo_PB& fight);  // 0 to 1

void AddArmyRules(Rules& rules);
