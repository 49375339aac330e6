// The requests that change something.
#include <algorithm>

#include "engine/codecs/Base64.h"
#include "engine/codecs/Text.h"
#include "protocol/Item.h"
#include "protocol/Player.h"
#include "protocol/Unit.h"
#include "server/GameServer.h"

using namespace Protocol;
using Fields = GameServer::Fields;

namespace {

constexpr uint32_t done = 1, refused = 2;

uint32_t ChangeName(const Fields& fields, Account& account) {
  const std::string name = GameServer::Field(fields, "name");
  if (name.empty() || name.size() > 40) return refused;
  const auto player = account.Get<ST_CharBasic_PB>("as_charbasic");
  player->charname = player->nickName = name;
  player->changeName = true;
  account.Set("as_charbasic", *player);
  return done;
}

// Boxes of supplies; other items have no use here.
uint32_t UseItem(const Fields& fields, Account& account) {
  static const std::map<uint32_t, uint64_t Protocol::ST_CashAsset_PB::*> boxes = {
      {5200003, &ST_CashAsset_PB::cash1}, {5200004, &ST_CashAsset_PB::cash2}};
  const auto id = engine::ReadNumber<uint32_t>(GameServer::Field(fields, "itemid"));
  const auto count = engine::ReadNumber<uint32_t>(GameServer::Field(fields, "num")).value_or(1);
  const auto box = boxes.find(id.value_or(0));
  const auto pack = account.Get<ST_Asset_ItemPack_PB>("as_itempack");
  const auto item =
      std::ranges::find_if(pack->itemList, [&](const auto& each) { return each->itemId == id; });
  if (box == boxes.end() || item == pack->itemList.end() || count == 0 || count > (*item)->itemNum)
    return refused;

  if (((*item)->itemNum -= count) == 0) pack->itemList.erase(item);
  account.Set("as_itempack", *pack);
  const auto cash = account.Get<ST_CashAsset_PB>("as_resource");
  (*cash).*(box->second) += 1000ull * count;
  account.Set("as_resource", *cash);
  return done;
}

// One record for each team; the new one takes the place of an older one.
uint32_t SaveTeam(const Fields& fields, Account& account) {
  const auto bytes = engine::FromBase64(GameServer::Field(fields, "conf"));
  if (!bytes) return refused;
  const auto team = GamePBSerializer::Decode<ST_TeamConf_PB>(*bytes);
  const auto teams = account.Get<ST_TeamConfList_PB>("as_teamconf");
  std::erase_if(teams->confList, [&](const auto& each) { return each->confid == team->confid; });
  teams->confList.push_back(team);
  account.Set("as_teamconf", *teams);
  return done;
}

}  // namespace

void ApplyRequest(const std::string& request, const Fields& fields, Account& account, Answer& answer) {
  static const std::map<std::string, uint32_t (*)(const Fields&, Account&)> rules = {
      {"changename", ChangeName}, {"useitem", UseItem}, {"saveteamconf", SaveTeam}};
  const auto rule = rules.find(request);
  if (rule != rules.end()) answer.AddUint32("status", rule->second(fields, account));
}
