/*
 * Tells the engine's class registry which protocol messages and enumerations exist and under which
 * names. Each Describe pairs member pointers with names, and RegisterMessageClasses then registers
 * the enumerations and the messages. The Describe functions are static, so they can be found from
 * this file only, and the Register calls for their types have to stay here with them. A new
 * message needs both a Describe and a Register line. The compiler checks the member pointers but
 * not the strings beside them, so a wrong name shows up only when a script uses it.
 */
#include "app/lua/MessageClasses.h"

#include "engine/core/Class.h"
#include "protocol/Account.h"
#include "protocol/Chat.h"
#include "protocol/City.h"
#include "protocol/Common.h"
#include "protocol/Player.h"
#include "protocol/World.h"

namespace Protocol {

// New<>() takes no constructor arguments, so the message is created with its default contents and
// its fields are set afterwards. The strings are the names offered to scripts, and changing one
// breaks the scripts that use it.
static void Describe(engine::Class<ST_Vector2Int_PB>& type) {
  using T = ST_Vector2Int_PB;
  type.New<>().Field<&T::X>("X").Field<&T::Y>("Y");
}

static void Describe(engine::Class<ST_Vector3Int_PB>& type) {
  using T = ST_Vector3Int_PB;
  // Each string must stand beside its own member: swapping "Y" and "Z" would still compile, but
  // exchange the two coordinates for scripts.
  type.New<>().Field<&T::X>("X").Field<&T::Y>("Y").Field<&T::Z>("Z");
}

static void Describe(engine::Class<ST_Vector4Int_PB>& type) {
  using T = ST_Vector4Int_PB;
  type.New<>().Field<&T::X>("X").Field<&T::Y>("Y").Field<&T::Z>("Z").Field<&T::W>("W");
}

// The type's single field is called "reward", whatever the list is used for, so scripts have to go
// through that name to reach the items.
static void Describe(engine::Class<ST_Vector4IntList_PB>& type) {
  using T = ST_Vector4IntList_PB;
  type.New<>().Field<&T::reward>("reward");
}

// Offers the same names X and Y as ST_Vector2Int_PB, so a script reads both alike. They remain two
// separate classes, and one can't be assumed to stand in for the other.
static void Describe(engine::Class<ST_Vector2Int64_PB>& type) {
  using T = ST_Vector2Int64_PB;
  type.New<>().Field<&T::X>("X").Field<&T::Y>("Y");
}

static void Describe(engine::Class<ST_CashAsset_PB>& type) {
  using T = ST_CashAsset_PB;
  // The numbers in the names aren't a plain run: after cash1 to cash6 comes cash100. They match
  // the numbered members of CashType below, while CASH_TYPE_STA and CASH_TYPE_ERG have no field
  // here.
  type.New<>()
      .Field<&T::cash1>("cash1")
      .Field<&T::cash2>("cash2")
      .Field<&T::cash3>("cash3")
      .Field<&T::cash4>("cash4")
      .Field<&T::cash5>("cash5")
      .Field<&T::cash100>("cash100")
      .Field<&T::cash6>("cash6");
}

static void Describe(engine::Class<ST_WorldDataSimpleInfo_PB>& type) {
  using T = ST_WorldDataSimpleInfo_PB;
  // Upper and lower case differ from field to field and count, since Lua compares names exactly:
  // it is leagueId, tileId and skinId, but cityID and attackLeagueID.
  type.New<>()
      .Field<&T::uid>("uid")
      .Field<&T::leagueId>("leagueId")
      .Field<&T::tileId>("tileId")
      .Field<&T::dataEntry>("dataEntry")
      .Field<&T::gActionList>("gActionList")
      .Field<&T::cityID>("cityID")
      .Field<&T::status>("status")
      .Field<&T::locationChangeTime>("locationChangeTime")
      .Field<&T::attackLeagueID>("attackLeagueID")
      .Field<&T::miracleStage>("miracleStage")
      .Field<&T::stageEndTime>("stageEndTime")
      .Field<&T::occupyInfo>("occupyInfo")
      .Field<&T::skinId>("skinId")
      .Field<&T::prisonCount>("prisonCount")
      .Field<&T::hp>("hp");
}

static void Describe(engine::Class<ST_WorldDataDetailInfo_PB>& type) {
  using T = ST_WorldDataDetailInfo_PB;
  // Nine of the names start with "detail_" and the last is plain CityWar, which is a different
  // field from detail_City. A script that puts names together from the prefix can't reach CityWar
  // that way.
  type.New<>()
      .Field<&T::detail_nouse>("detail_nouse")
      .Field<&T::detail_mine>("detail_mine")
      .Field<&T::detail_colony>("detail_colony")
      .Field<&T::detail_Bestationed>("detail_Bestationed")
      .Field<&T::detail_MutiMonster>("detail_MutiMonster")
      .Field<&T::detail_City>("detail_City")
      .Field<&T::detail_mainCity>("detail_mainCity")
      .Field<&T::detail_palace>("detail_palace")
      .Field<&T::detail_miraclewar>("detail_miraclewar")
      .Field<&T::CityWar>("CityWar");
}

static void Describe(engine::Class<ST_CharSimpleInfo>& type) {
  using T = ST_CharSimpleInfo;
  // Here the league is leagueID, whereas ST_WorldDataSimpleInfo_PB calls it leagueId; code shared
  // between the two has to use the right name for each. The name kingwartitle is all in lower
  // case. The type also has no _PB at its end, in C++ as well as in its registered name.
  type.New<>()
      .Field<&T::isValid>("isValid")
      .Field<&T::sid>("sid")
      .Field<&T::tileId>("tileId")
      .Field<&T::userId>("userId")
      .Field<&T::avatarBoxID>("avatarBoxID")
      .Field<&T::avatar>("avatar")
      .Field<&T::charName>("charName")
      .Field<&T::leagueID>("leagueID")
      .Field<&T::leagueName>("leagueName")
      .Field<&T::capacityOfGarrison>("capacityOfGarrison")
      .Field<&T::curGarrisonValue>("curGarrisonValue")
      .Field<&T::languageID>("languageID")
      .Field<&T::power>("power")
      .Field<&T::mainCityLevel>("mainCityLevel")
      .Field<&T::vipID>("vipID")
      .Field<&T::commanderLevel>("commanderLevel")
      .Field<&T::signature>("signature")
      .Field<&T::commanderID>("commanderID")
      .Field<&T::commanderQuality>("commanderQuality")
      .Field<&T::commanderStatus>("commanderStatus")
      .Field<&T::nickName>("nickName")
      .Field<&T::leagueShortName>("leagueShortName")
      .Field<&T::kingwartitle>("kingwartitle")
      .Field<&T::commanderModelId>("commanderModelId");
}

static void Describe(engine::Class<ST_Statue_PB>& type) {
  using T = ST_Statue_PB;
  // The three times of building start with a small letter and the three of enhancing with a
  // capital one: buildStartTime, but EnhanceStartTime. Likewise it is buildingId beside statueID
  // and actionID.
  type.New<>()
      .Field<&T::actionID>("actionID")
      .Field<&T::buildingId>("buildingId")
      .Field<&T::statueStatus>("statueStatus")
      .Field<&T::statueID>("statueID")
      .Field<&T::statueLevel>("statueLevel")
      .Field<&T::statueClass>("statueClass")
      .Field<&T::buildStartTime>("buildStartTime")
      .Field<&T::buildRemainTime>("buildRemainTime")
      .Field<&T::buildTotalTime>("buildTotalTime")
      .Field<&T::locationX>("locationX")
      .Field<&T::locationY>("locationY")
      .Field<&T::borderX>("borderX")
      .Field<&T::borderY>("borderY")
      .Field<&T::funcKeyArr>("funcKeyArr")
      .Field<&T::funcValueArr>("funcValueArr")
      .Field<&T::costs>("costs")
      .Field<&T::hasOpen>("hasOpen")
      .Field<&T::EnhanceStartTime>("EnhanceStartTime")
      .Field<&T::EnhanceTotalTime>("EnhanceTotalTime")
      .Field<&T::EnhanceRemainTime>("EnhanceRemainTime");
}

static void Describe(engine::Class<ST_Server_PB>& type) {
  using T = ST_Server_PB;
  // King and league are two fields, king and kingLeague, and the server's own name, sName, is
  // apart from kingServerName.
  type.New<>()
      .Field<&T::sid>("sid")
      .Field<&T::sName>("sName")
      .Field<&T::kingLeague>("kingLeague")
      .Field<&T::king>("king")
      .Field<&T::serverInitTime>("serverInitTime")
      .Field<&T::sAddr>("sAddr")
      .Field<&T::canMoveInto>("canMoveInto")
      .Field<&T::kingServerName>("kingServerName");
}

}  // namespace Protocol

void RegisterMessageClasses() {
  // The numbers are written out by hand and nothing here compares them with the C++ enumeration,
  // so a change there has to be repeated here. They run from 200 to 223 without a gap, with
  // BT_BASE_STATION at 100 and BT_OTHER at 299 outside that run. Scripts must spell the members as
  // they stand here, BT_RESEACH included.
  engine::RegisterEnum<Protocol::BuildingType>(
      "Protocol.BuildingType",
      {{"BT_BASE_STATION", 100},    {"BT_MILITARY", 200},       {"BT_MINE", 201},
       {"BT_TRAINING_FIELD", 202},  {"BT_DEFENSE_CENTER", 203}, {"BT_RESEACH", 204},
       {"BT_STOREHOUSE", 205},      {"BT_HOSPITAL", 206},       {"BT_PRISON", 207},
       {"BT_ALTAR", 208},           {"BT_COMMAND", 209},        {"BT_MARKET", 210},
       {"BT_LEAGUECENTER", 211},    {"BT_RADAR", 212},          {"BT_DIAMONDMINE", 213},
       {"BT_AIRSHIP", 214},         {"BT_STATUE", 215},         {"BT_TAVERN", 216},
       {"BT_EmergencyCenter", 217}, {"BT_POWER_STATION", 218},  {"BT_Accessory", 219},
       {"BT_EQUIP_FACTORY", 220},   {"BT_ROAD", 221},           {"BT_DECORATION", 222},
       {"BT_DRAWCARD", 223},        {"BT_OTHER", 299}});
  // A numbered member has the number in its name as its value, so CASH_TYPE_6 is 6 and
  // CASH_TYPE_100 is 100. A loop from 1 to 8 therefore passes STA and ERG, but misses the last.
  engine::RegisterEnum<Protocol::CashType>("Protocol.CashType", {{"CASH_TYPE_1", 1},
                                                                 {"CASH_TYPE_2", 2},
                                                                 {"CASH_TYPE_3", 3},
                                                                 {"CASH_TYPE_4", 4},
                                                                 {"CASH_TYPE_5", 5},
                                                                 {"CASH_TYPE_6", 6},
                                                                 {"CASH_TYPE_STA", 7},
                                                                 {"CASH_TYPE_ERG", 8},
                                                                 {"CASH_TYPE_100", 100}});
  engine::RegisterEnum<Protocol::TipType>("Protocol.TipType", {{"TT_NORMAL", 100}});
  // CT_BEGIN and CT_END enclose the channels: a value is one of them when it is above 0 and below
  // 6. A channel added at the end takes the number 6 and moves CT_END to 7.
  engine::RegisterEnum<Protocol::ChatChannelType>("Protocol.ChatChannelType", {{"CT_BEGIN", 0},
                                                                               {"CT_WORLD", 1},
                                                                               {"CT_ALLIANCE", 2},
                                                                               {"CT_USER", 3},
                                                                               {"CT_MULTI_MAIL", 4},
                                                                               {"CT_WORLD_WX", 5},
                                                                               {"CT_END", 6}});
  // Enclosed in the same way, with four channels from 1 to 4.
  engine::RegisterEnum<Protocol::WorldChannelType>("Protocol.WorldChannelType", {{"WCT_BEGIN", 0},
                                                                                 {"WCT_NEWEST", 1},
                                                                                 {"WCT_HOT", 2},
                                                                                 {"WCT_FOLLOW", 3},
                                                                                 {"WCT_MY_TOPICS", 4},
                                                                                 {"WCT_END", 5}});
  // Ten kinds of content lie between the two bounds, from CCT_CONTEXT at 1 to CCT_SINGLE_CHAT at
  // 10.
  engine::RegisterEnum<Protocol::ChatContentType>("Protocol.ChatContentType", {{"CCT_BEGIN", 0},
                                                                               {"CCT_CONTEXT", 1},
                                                                               {"CCT_BATTLE_REPORT", 2},
                                                                               {"CCT_POSITIN", 3},
                                                                               {"CCT_MASS", 4},
                                                                               {"CCT_VOICE", 5},
                                                                               {"CCT_BIG_EMOJI", 6},
                                                                               {"CCT_SYSTEM", 7},
                                                                               {"CCT_PURCHASE", 8},
                                                                               {"CCT_TIME_LINE_GAP", 9},
                                                                               {"CCT_SINGLE_CHAT", 10},
                                                                               {"CCT_END", 11}});
  // The type and the string are given separately, so a copied line needs both changed. The names
  // carry the "Protocol." prefix, as those of the enumerations do.
  engine::Register<Protocol::ST_Vector2Int_PB>("Protocol.ST_Vector2Int_PB");
  engine::Register<Protocol::ST_Vector3Int_PB>("Protocol.ST_Vector3Int_PB");
  engine::Register<Protocol::ST_Vector4Int_PB>("Protocol.ST_Vector4Int_PB");
  engine::Register<Protocol::ST_Vector4IntList_PB>("Protocol.ST_Vector4IntList_PB");
  engine::Register<Protocol::ST_Vector2Int64_PB>("Protocol.ST_Vector2Int64_PB");
  engine::Register<Protocol::ST_CashAsset_PB>("Protocol.ST_CashAsset_PB");
  engine::Register<Protocol::ST_WorldDataSimpleInfo_PB>("Protocol.ST_WorldDataSimpleInfo_PB");
  engine::Register<Protocol::ST_WorldDataDetailInfo_PB>("Protocol.ST_WorldDataDetailInfo_PB");
  engine::Register<Protocol::ST_CharSimpleInfo>("Protocol.ST_CharSimpleInfo");
  engine::Register<Protocol::ST_Statue_PB>("Protocol.ST_Statue_PB");
  engine::Register<Protocol::ST_Server_PB>("Protocol.ST_Server_PB");
}
