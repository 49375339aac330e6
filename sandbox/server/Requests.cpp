// The requests that do more than fetch the news.
#include <algorithm>

#include "engine/codecs/Base64.h"
#include "engine/codecs/Text.h"
#include "protocol/Item.h"
#include "protocol/Mail.h"
#include "protocol/Player.h"
#include "protocol/Unit.h"
#include "server/GameServer.h"
#include "server/Neighbours.h"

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

// Another portrait of those that he owns. It takes the place of an own picture, too.
uint32_t ChangePortrait(const Fields& fields, Account& account) {
  const auto id = engine::ReadNumber<uint32_t>(GameServer::Field(fields, "id"));
  const auto owned = account.Get<ST_Asset_CommanderFashion_PB>("as_commanderfashion");
  if (std::ranges::none_of(owned->iconSkins, [&](const auto& each) { return each->id == id; }))
    return refused;
  const auto player = account.Get<ST_CharBasic_PB>("as_charbasic");
  player->lordIcon = engine::ToText(*id);
  player->avatar.clear();
  account.Set("as_charbasic", *player);
  return done;
}

// Boxes of supplies; other items have no use here.
uint32_t UseItem(const Fields& fields, Account& account) {
  static const std::map<uint32_t, uint64_t ST_CashAsset_PB::*> boxes = {{5200003, &ST_CashAsset_PB::cash1},
                                                                        {5200004, &ST_CashAsset_PB::cash2}};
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

// Lets the rule change the letter that was asked for. It may refuse by false.
template <class Rule>
uint32_t ChangeLetter(const Fields& fields, Account& account, const Rule& rule) {
  const auto id = engine::ReadNumber<uint64_t>(GameServer::Field(fields, "mailid"));
  const auto letters = account.Get<ST_MailAsset_PB>("as_mail");
  for (const auto& letter : letters->mailList)
    if (letter->basic->mailId == id && rule(*letter)) {
      account.Set("as_mail", *letters);
      return done;
    }
  return refused;
}

uint32_t ReadLetter(const Fields& fields, Account& account) {
  return ChangeLetter(fields, account,
                      [](ST_MailData_PB& letter) { return letter.basic->readStatus = true; });
}

uint32_t TakeGift(const Fields& fields, Account& account) {
  return ChangeLetter(fields, account, [&](ST_MailData_PB& letter) {
    if (letter.basic->receiveStatus || !letter.simple->rewards) return false;
    const auto cash = account.Get<ST_CashAsset_PB>("as_resource");
    for (const auto& gift : letter.simple->rewards->reward) cash->cash100 += static_cast<uint64_t>(gift->W);
    account.Set("as_resource", *cash);
    return letter.basic->receiveStatus = true;
  });
}

// One hand is enough for the player's part; he is thanked with prestige.
uint32_t HelpNeighbour(const Fields& fields, Account& account) {
  const auto id = engine::ReadNumber<uint32_t>(GameServer::Field(fields, "actionid"));
  const auto requests = account.Get<ST_LeagueHelpDetail_PB>("leaguehelplist");
  const size_t helped = std::erase_if(requests->helpList, [&](const auto& each) {
    return each->basic->actionID == id && each->basic->uid != account.Uid();
  });
  if (helped == 0) return refused;
  account.Set("leaguehelplist", *requests);
  const auto cash = account.Get<ST_CashAsset_PB>("as_resource");
  cash->cash6 += 5;
  account.Set("as_resource", *cash);
  return done;
}

}  // namespace

void ApplyRequest(const std::string& request, const Fields& fields, Account& account, int64_t now,
                  Answer& answer) {
  static const std::map<std::string, uint32_t (*)(const Fields&, Account&)> rules = {
      {"changename", ChangeName},   {"changecommanderfashion", ChangePortrait},
      {"useitem", UseItem},         {"saveteamconf", SaveTeam},
      {"readmail", ReadLetter},     {"receivemail", TakeGift},
      {"leaguehelp", HelpNeighbour}};
  const auto rule = rules.find(request);
  if (rule != rules.end()) answer.AddUint32("status", rule->second(fields, account));

  const auto number = [&](const char* field) {
    return engine::ReadNumber<uint32_t>(GameServer::Field(fields, field)).value_or(0);
  };
  if (request == "powerranking")
    answer.Add(request, GamePBSerializer::Encode(Ranking(account, number("from"), number("count"))));
  if (request == "getbattlereport") EndRaid(account, now);
  if (request == "gm" && GameServer::Field(fields, "cmd") == "raid") SendRaiders(account, now);
  if (request == "servertime") {  // the client asks it now and then
    answer.AddUint64("st", static_cast<uint64_t>(now));
    HelpPlayer(account);
    AwaitRaiders(account, now);
  }
}
