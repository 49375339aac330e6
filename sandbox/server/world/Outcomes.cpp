// What marches bring, and the letters about it.
#include "protocol/Player.h"
#include "protocol/WorldEntries.h"
#include "server/Armies.h"
#include "server/Battles.h"
#include "server/Letters.h"
#include "server/Neighbours.h"
#include "server/Tutorials.h"
#include "server/chat/Chat.h"
#include "server/world/Marches.h"

using namespace Protocol;
using enum ActionType;

namespace {

// The subjects of the letters; their words are the next texts.
enum Text : uint32_t {
  InVain = 20002140,
  Wounded = 20002142,
  Slain = 20002144,
  Won = 20002146,
  Lost = 20002148,
  Spied = 20002150,
  Explored = 20002152,
  Delivered = 20002154,
  Received = 20002156,
};

constexpr uint64_t metal = 1;
constexpr uint64_t powerPerLevel = 100;  // of those who hold a place

struct Visit {
  City& city;  // of the player
  March& march;
  const Land::Info& place;
  std::string name;       // of the place, or of the player who lives there
  uint32_t nameText = 0;  // the place's name in the tables

  uint64_t Level() const { return static_cast<uint64_t>(place.dataEntry->Z); }
  // The arguments follow the name. A place's is told by its id, so that it is right in any language.
  ST_MailData_PB& Tell(Text text, std::vector<std::string> arguments = {}) const {
    if (nameText == 0) arguments.insert(arguments.begin(), name);
    ST_MailData_PB& letter = AddLetter(city.Store<ST_MailAsset_PB>("as_mail"), text, "Ada",
                                       static_cast<int64_t>(city.Now()), std::move(arguments));
    if (nameText != 0) letter.simple->contentTips->paraUint32 = {nameText};
    return letter;
  }
  // Gives the amount.
  std::string Load() const {
    march.details = {loadPerLevel * Level(), metal};
    return engine::ToText(march.details.front());
  }
};

// Each attack takes half of its health.
void Hunt(const Visit& visit, Land::Info& monster) {
  monster.hp -= std::min(monster.hp, Land::fullHealth / 2);
  if (monster.hp > 0) return void(visit.Tell(Wounded));
  monster.status = static_cast<uint32_t>(WorldDataStatus::WDS_Delete);
  monster.stageEndTime = visit.city.Now() + lyingSeconds + goneSeconds;
  visit.Tell(Slain, {visit.Load()});
  auto& figures = visit.city.Store<ST_Statistics_PB>("as_sta");
  ++figures.attackWin;
  figures.killedMonsterLevel = std::max(figures.killedMonsterLevel, static_cast<uint32_t>(visit.Level()));
  World& world = visit.city.TheWorld();
  CountForMissions(*world.FindAccount(visit.march.uid), world, static_cast<int64_t>(visit.city.Now()),
                   MissionKind::Monsters);
}

// Those who fall are wounded, and get home at once.
void Assault(const Visit& visit) {
  City& city = visit.city;
  auto& troops = visit.march.units->units;
  const ST_BattleInfo_PB fight = Fight(ArmyOf(city, troops), EnemiesOf(city, visit.Level() * powerPerLevel));
  ST_BattleReportDetail_PB losses;
  for (const auto& unit : troops) {
    const uint64_t sent = unit->unitnum;
    unit->unitnum = std::llround(static_cast<double>(sent) * (1 - AttackersLoss(fight)));
    Append(losses.unitListReport) = {unit->unitid, static_cast<uint32_t>(sent),
                                     static_cast<uint32_t>(unit->unitnum)};
    if (sent > unit->unitnum)
      AddUnits(city.Store<ST_UnitAsset_PB>("as_hospital"), unit->unitid, sent - unit->unitnum);
  }
  std::erase_if(troops, [](const auto& each) { return each->unitnum == 0; });
  city.Store<ST_Statistics_PB>("as_sta").attackWin += fight.isAtkWin;
  ST_MailData_PB& letter = fight.isAtkWin ? visit.Tell(Won, {visit.Load()}) : visit.Tell(Lost);
  AddRecord(city, letter, visit.name, true, fight);
  letter.battleReport->atkInfo.front()->unitListReport = losses.unitListReport;
}

// Neighbours only say thanks.
void Deliver(const Visit& visit) {
  const uint64_t amount = std::exchange(visit.march.details, {}).at(0);
  visit.Tell(Delivered, {engine::ToText(amount)});
  Account* account = visit.city.TheWorld().FindAccount(visit.place.uid);
  if (!account) return;
  const auto time = static_cast<int64_t>(visit.city.Now());
  const std::string& sender = visit.city.Store<ST_CharBasic_PB>("as_charbasic").charname;
  City receiver(*account, visit.city.TheWorld(), time);
  receiver.Gain({{1, metal, 0, static_cast<int64_t>(amount)}});
  AddLetter(receiver.Store<ST_MailAsset_PB>("as_mail"), Received, sender, time,
            {sender, engine::ToText(amount)});
  receiver.Commit();
}

void Do(const Visit& visit, Land& land) {
  switch (static_cast<ActionType>(visit.march.actiontype)) {
    case AT_WORLDMAP_ATTCK:
      if (land.RowOf(visit.place).Number("MonsterID") == 0) return Assault(visit);
      if (visit.place.hp > 0) return Hunt(visit, land.Change(visit.march.worldDataID));
      break;  // somebody was faster
    case AT_WORLDMAP_SPY:
    case AT_WORLDMAP_SPYINTO:
      return void(visit.Tell(Spied, {engine::ToText(visit.Level() * powerPerLevel)}));
    case AT_WORLDMAP_EXPLORE:
      return void(visit.Tell(Explored, {visit.Load()}));
    case AT_WORLDMAP_TRANSPORT:
      return Deliver(visit);
    default:
      break;
  }
  visit.Tell(InVain);
}

}  // namespace

void Conclude(World& world, March& march, int64_t time) {
  Account* player = world.FindAccount(march.uid);
  if (!player) return;
  City city(*player, world, time);
  Land land(world);
  const Land::Entry entry = land.Find(march.worldDataID);
  static const Land::Info nothing;
  const Land::Info& place = entry ? *entry->simpleEntry : nothing;
  if (!entry || IsGone(place, time)) {
    Visit{city, march, place, {}}.Tell(InVain);
  } else {
    const auto text = IsMainCity(place) ? 0 : static_cast<uint32_t>(land.RowOf(place).Number("Name"));
    const std::string name =
        text == 0 ? Sender(world, place.uid).info.charName : AsReadBy(*player, world, Saying(text));
    Do({city, march, place, name, text}, land);
  }
  city.Commit();
}
