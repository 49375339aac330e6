// What a new player owns besides his city. All ids stand in sandbox/tables.
#include "engine/codecs/Text.h"
#include "protocol/City.h"
#include "protocol/Item.h"
#include "protocol/Player.h"
#include "protocol/Spy.h"
#include "protocol/Unit.h"
#include "server/city/City.h"

using namespace Protocol;

namespace {

ST_CharBasic_PB Player(uint64_t uid, const std::string& name, int64_t now) {
  ST_CharBasic_PB player;
  player.uid = uid;
  player.charname = player.nickName = name;
  player.sid = 1;
  player.lordIcon = "1";
  player.avatarBoxID = 1;
  player.createTime = static_cast<uint64_t>(now);
  player.commanderInfo = std::make_shared<ST_CommanderInfo_PB>();
  player.commanderInfo->status = 1;
  return player;
}

ST_CashAsset_PB Cash() {
  ST_CashAsset_PB cash;
  cash.cash1 = 5000;
  cash.cash2 = 3000;
  cash.cash3 = 800;
  cash.cash4 = 400;
  cash.cash5 = 100;
  cash.cash100 = 250;
  return cash;
}

ST_UnitAsset_PB Units() {
  ST_UnitAsset_PB army;
  for (const auto& [id, count] : {std::pair{3101001u, 40u},
                                  {3101002u, 8u},
                                  {3101011u, 12u},
                                  {3101021u, 6u},
                                  {3102001u, 120u},
                                  {3102011u, 25u},
                                  {3102021u, 18u},
                                  {3102031u, 10u},
                                  {3102041u, 9u},
                                  {3104001u, 5u}})
    AddUnits(army, id, count);
  return army;
}

ST_TeamConfList_PB Teams() {
  const auto team = std::make_shared<ST_TeamConf_PB>();
  team->confid = 1;
  team->unitList = std::make_shared<ST_UnitAsset_PB>();
  for (const auto& [id, count] : {std::pair{3101001u, 10u}, {3102001u, 30u}, {3104001u, 2u}})
    AddUnits(*team->unitList, id, count);
  return {.confList = {team}};
}

ST_Asset_ItemPack_PB Items() {
  ST_Asset_ItemPack_PB pack;
  for (const auto& [id, count] : {std::pair{5200003u, 12u},
                                  {5200004u, 8u},
                                  {5210001u, 10u},
                                  {5210002u, 2u},
                                  {5230002u, 10u},
                                  {5230003u, 3u}}) {
    const auto item = std::make_shared<ST_ItemEntry_PB>();
    item->itemId = id;
    item->itemNum = count;
    pack.itemList.push_back(item);
  }
  return pack;
}

// One for ever, one for three days; the others are still to be earned.
ST_Asset_CommanderFashion_PB Portraits(int64_t now) {
  ST_Asset_CommanderFashion_PB owned;
  for (const auto& [id, end] : {std::pair<uint32_t, int64_t>{1, -1}, {2, now + 3 * 86400}}) {
    const auto portrait = std::make_shared<ST_CommanderFashionInfo_PB>();
    portrait->id = id;
    portrait->endTime = end;
    owned.iconSkins.push_back(portrait);
  }
  return owned;
}

}  // namespace

Account Account::New(uint64_t uid, const std::string& userName, int64_t now) {
  Account account;
  account.uid_ = uid;
  // Devices are called by long ids; those aren't names for a player.
  const bool isDevice = userName.empty() || userName.size() > 20;
  const std::string name = isDevice ? engine::Concat("Cadet ", uid % 1000) : userName;
  account.Set("as_charbasic", Player(uid, name, now));
  account.Set("as_commanderfashion", Portraits(now));
  account.Set("as_resource", Cash());
  account.Set("as_localaction", ST_LocalActionAsset_PB());
  account.Set("as_unit", Units());
  account.Set("as_radar", ST_RadarAsset_PB());
  account.Set("as_teamconf", Teams());
  account.Set("as_itempack", Items());

  ST_CharExp_PB experience;
  experience.exp = 120;
  experience.level = 2;  // of the main base
  account.Set("as_charexp", experience);
  ST_Vip_PB vip;
  vip.vipID = 1;
  account.Set("as_vip", vip);
  ST_Statistics_PB figures;
  figures.firstUploadAvatar = true;
  account.Set("as_sta", figures);
  return account;
}
