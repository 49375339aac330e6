#include "server/Requests.h"

#include <algorithm>

#include "engine/codecs/Base64.h"
#include "engine/codecs/Text.h"
#include "protocol/Item.h"
#include "protocol/Mail.h"
#include "protocol/Player.h"
#include "protocol/Unit.h"
#include "server/Neighbours.h"
#include "server/Rules.h"
#include "server/Tutorials.h"
#include "server/city/City.h"
#include "server/world/Land.h"

using namespace Protocol;

namespace {

Status TakeLanguage(Request& request) {
  const auto player = request.account.Get<ST_CharBasic_PB>("as_charbasic");
  player->language = request.Number("language");
  request.account.Set("as_charbasic", *player);
  return Status::None;
}

// Capitals don't make another name of it.
bool IsNameOfAnother(const Account& account, World& world, const std::string& name) {
  const auto isSame = [&, asked = engine::LowerCase(name)](const std::string& each) {
    return engine::LowerCase(each) == asked;
  };
  for (int32_t i = 0; i < neighbourCount; ++i)
    if (isSame(NeighbourName(firstNeighbour + i))) return true;
  return std::ranges::any_of(world.Accounts(), [&](const auto& each) {
    return &each.second != &account &&
           isSame(each.second.template Get<ST_CharBasic_PB>("as_charbasic")->charname);
  });
}

Status ChangeName(Request& request) {
  Account& account = request.account;
  const std::string asked = request.Text("name");
  const std::string name(engine::Trim(asked));
  if (name.empty() || name.size() > 40 || IsNameOfAnother(account, request.world, name))
    return Status::Refused;
  const auto player = account.Get<ST_CharBasic_PB>("as_charbasic");
  player->charname = player->nickName = name;
  player->changeName = true;
  account.Set("as_charbasic", *player);
  Land(request.world).Change(player->worlddataid);  // so that the others' maps show it
  return Status::Done;
}

// Another portrait of those that he owns. It takes the place of an own picture, too.
Status ChangePortrait(Request& request) {
  Account& account = request.account;
  const auto id = request.Number("id");
  const auto owned = account.Get<ST_Asset_CommanderFashion_PB>("as_commanderfashion");
  if (std::ranges::none_of(owned->iconSkins, [&](const auto& each) { return each->id == id; }))
    return Status::Refused;
  const auto player = account.Get<ST_CharBasic_PB>("as_charbasic");
  player->lordIcon = engine::ToText(id);
  player->avatar.clear();
  account.Set("as_charbasic", *player);
  return Status::Done;
}

// Some are lent for a few days. Who still wears one then gets that of a new player.
void TakeBackPortraits(City& city) {
  auto& owned = city.Store<ST_Asset_CommanderFashion_PB>("as_commanderfashion").iconSkins;
  const auto isOver = [now = static_cast<int64_t>(city.Now())](const auto& each) {
    return each->endTime > 0 && each->endTime <= now;
  };
  if (std::erase_if(owned, isOver) == 0) return;
  std::string& worn = city.Store<ST_CharBasic_PB>("as_charbasic").lordIcon;
  if (std::ranges::none_of(owned, [&](const auto& each) { return engine::ToText(each->id) == worn; }))
    worn = "1";
}

// Boxes of supplies; other items have no use here.
Status UseItem(Request& request) {
  Account& account = request.account;
  static const std::map<uint32_t, uint64_t ST_CashAsset_PB::*> boxes = {{5200003, &ST_CashAsset_PB::cash1},
                                                                        {5200004, &ST_CashAsset_PB::cash2}};
  const auto id = request.Number("itemid");
  const auto count = engine::ReadNumber<uint32_t>(request.Text("num")).value_or(1);
  const auto box = boxes.find(id);
  const auto pack = account.Get<ST_Asset_ItemPack_PB>("as_itempack");
  const auto item =
      std::ranges::find_if(pack->itemList, [&](const auto& each) { return each->itemId == id; });
  if (box == boxes.end() || item == pack->itemList.end() || count == 0 || count > (*item)->itemNum)
    return Status::Refused;

  if (((*item)->itemNum -= count) == 0) pack->itemList.erase(item);
  account.Set("as_itempack", *pack);
  const auto cash = account.Get<ST_CashAsset_PB>("as_resource");
  (*cash).*(box->second) += 1000ull * count;
  account.Set("as_resource", *cash);
  CountForMissions(account, request.world, request.now, MissionKind::ItemUses);
  return Status::Done;
}

// One record for each team, in the order of their numbers; the new one takes the place of an older one.
Status SaveTeam(Request& request) {
  Account& account = request.account;
  const auto bytes = engine::FromBase64(request.Text("conf"));
  if (!bytes) return Status::Refused;
  const auto team = GamePBSerializer::Decode<ST_TeamConf_PB>(*bytes);
  const auto teams = account.Get<ST_TeamConfList_PB>("as_teamconf");
  std::erase_if(teams->confList, [&](const auto& each) { return each->confid == team->confid; });
  teams->confList.push_back(team);
  std::ranges::sort(teams->confList, {}, [](const auto& each) { return each->confid; });
  account.Set("as_teamconf", *teams);
  return Status::Done;
}

// Lets the rule change the letter that was asked for. It may refuse by false.
template <class Rule>
Status ChangeLetter(Request& request, const Rule& rule) {
  Account& account = request.account;
  const auto id = request.Number<uint64_t>("mailid");
  const auto letters = account.Get<ST_MailAsset_PB>("as_mail");
  for (const auto& letter : letters->mailList)
    if (letter->basic->mailId == id && rule(*letter)) {
      account.Set("as_mail", *letters);
      return Status::Done;
    }
  return Status::Refused;
}

Status ReadLetter(Request& request) {
  return ChangeLetter(request, [](ST_MailData_PB& letter) {
    letter.unreadCount = -1;  // the client's badge counts all others
    return letter.basic->readStatus = true;
  });
}

Status TakeGift(Request& request) {
  Account& account = request.account;
  return ChangeLetter(request, [&](ST_MailData_PB& letter) {
    if (letter.basic->receiveStatus || !letter.simple->rewards) return false;
    const auto cash = account.Get<ST_CashAsset_PB>("as_resource");
    for (const auto& gift : letter.simple->rewards->reward) cash->cash100 += static_cast<uint64_t>(gift->W);
    account.Set("as_resource", *cash);
    return letter.basic->receiveStatus = true;
  });
}

}  // namespace

void AddPlayerRules(Rules& rules) {
  rules.On("getdata", TakeLanguage);
  rules.On("changename", ChangeName);
  rules.On("changecommanderfashion", ChangePortrait);
  rules.OnTimePassed(City::InEachCity(TakeBackPortraits));
  rules.On("useitem", UseItem);
  rules.On("saveteamconf", SaveTeam);
  rules.On("readmail", ReadLetter);
  rules.On("receivemail", TakeGift);
  rules.On("servertime", [](Request& request) {  // the client asks it now and then
    request.answer.AddUint64("st", static_cast<uint64_t>(request.now));
    return Status::None;
  });
}
