#include "protocol/Alliance.h"
#include "protocol/Chat.h"
#include "server/Alliances.h"
#include "server/Neighbours.h"
#include "server/Rules.h"
#include "server/chat/Chat.h"
#include "server/world/Land.h"

using namespace Protocol;

Sender::Sender(World& world, uint64_t uid) {
  info.isValid = true;
  info.userId = uid;
  info.sid = info.avatarBoxID = 1;
  info.charName = NeighbourName(uid);
  constexpr uint32_t heads[] = {4, 2, 3, 1};  // the first three neighbours are heroes, too
  info.commanderID = heads[(uid - firstNeighbour) % std::size(heads)];
  info.leagueID = AllianceOf(uid).id;
  info.leagueName = AllianceOf(uid).name;
  info.leagueShortName = AllianceOf(uid).tag;
  if (uid == firstNeighbour) info.signature = Saying(20030002);
  if (uid == raiderChief) info.kingwartitle = 90000001;
  if (const Land::Entry city = Land(world).CityOf(uid)) {
    info.tileId = static_cast<uint32_t>(city->simpleEntry->tileId);
    info.commanderLevel = static_cast<uint32_t>(city->simpleEntry->dataEntry->Z);
    info.power = 900 * info.commanderLevel + uid;
  }
  const Account* account = world.FindAccount(uid);
  if (!account) return;
  const auto player = account->Get<ST_CharBasic_PB>("as_charbasic");
  info.commanderID = engine::ReadNumber<uint32_t>(player->lordIcon).value_or(1);
  info.commanderLevel = account->Get<ST_CharExp_PB>("as_charexp")->level;
  info.power = account->Get<ST_Statistics_PB>("as_sta")->power;
  info.charName = player->charname;
  info.avatar = player->avatar;
  info.avatarBoxID = player->avatarBoxID;
}

static Status DescribePlayers(Request& request) {
  const auto asked = request.Message<ST_Uint64List_PB>("targetuidlist");
  ST_CharSimpleInfoList players;
  for (const uint64_t uid : asked->list) {
    const auto& info = players.simpleInfoList.emplace_back(
        std::make_shared<ST_CharSimpleInfo>(Sender(request.world, uid).info));
    info->signature = AsReadBy(request.account, request.world, info->signature);
  }
  request.Reply("usersimplelist", players);
  return Status::Done;
}

// Into capitals, whatever the language.
static Status Translate(Request& request) {
  ST_TranslateResult_PB result;
  result.status = 1;
  result.transResult = request.Text("content");
  bool isInTag = false;
  for (char& each : result.transResult) {
    if (each == '<' || each == '>') isInTag = each == '<';
    if (!isInTag && each >= 'a' && each <= 'z') each = static_cast<char>(each - 'a' + 'A');
  }
  result.channelID = request.Number<int32_t>("channel");
  result.subChannelID = request.Number<int32_t>("subchannel");
  result.titleID = request.Number<uint64_t>("titleid");
  result.chatEntryIndex = request.Number("entryindex");
  result.translateType = request.Number("translatetype");
  request.Reply("translateresult", result);
  return Status::Done;
}

void AddSenderRules(Rules& rules) {
  rules.On("reportmessage", [](Request&) { return Status::Done; });  // nobody reads them here
  rules.On("getuserlistsimpleinfo", DescribePlayers);
  rules.On("guestgetuserlistsimpleinfo", DescribePlayers);
  rules.On("translate", Translate);
}
