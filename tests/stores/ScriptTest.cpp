/*
 * Runs Lua code against the game's stores, to see what scripts can read there and when they are
 * called back. The first two tests make a Lua state of their own; RegisterGameClasses and
 * ExposeClasses come before the first script, because scripts name the game's classes. Values then
 * arrive through Receive, as from a server. The third test uses the state of LC_LuaManager, with
 * scripts and a screen template that it writes itself. The last one feeds answers made in Lua to
 * the sandbox's player.lua.
 */
#include "app/lua/ScriptsFixture.h"
#include "engine/lua/Lua.h"
#include "engine/platform/Files.h"
#include "protocol/Alliance.h"
#include "protocol/City.h"
#include "protocol/Player.h"
#include "protocol/Task.h"
#include "stores/StoresFixture.h"
#include "ui/ScreenStage.h"

namespace {

// told, listener and sign are globals on purpose: a chunk's locals end with it, and the later
// scripts still need them. The pcall lines pin down that nil raises an error which a script can
// catch.
TEST_F(StoresFixture, ScriptsReadTheStoresAndHearOfChanges) {
  RegisterGameClasses();
  engine::Lua lua;
  ExposeClasses(lua);
  lua.RunText(R"(
    local game = GameMain.Instance
    game.m_kAS_UserInfo.MaxMovingActionCount = 3
    told = 0
    listener = function() told = told + 1 end
    game.m_kAS_CharBasic:AddNotify(listener)
    game.m_kAS_CharBasic:AddNotify(listener)
    sign = LC_Semaphore.New(LC_SemaphoreManager.SemaphoreTag.ST_ASSET_RADAR, 1, 2)
    LC_Helper.MarkSemaphore(25, 1, 2)
    assert(sign:Check(true) and not sign:Check(true))
    group = LC_SemaphoreGroup.New()
    group:AddSemaphore(sign)
    LC_SemaphoreManager.Instance:MarkSemaphore(sign)
    assert(group:Check(true) and group.pro_ChechedFlag == 25)
    local signs = LC_SemaphoreManager.Instance
    assert(not pcall(signs.InitSemaphoreVersion, signs, nil))
    assert(not pcall(signs.CheckSemaphoreVersion, signs, nil, true))
    assert(not pcall(group.AddSemaphore, group, nil))
  )",
              "test");
  // The user's ID is 1152921504606846976. The script compares it with a ULL literal, as a plain
  // Lua number holds every integer exactly only up to 2^53.
  Receive({{"as_charbasic", Value(0, Protocol::ST_CharBasic_PB{.uid = 1ull << 60})}});
  lua.RunText(R"(
    local user = GameMain.Instance.m_kAS_UserInfo
    assert(user.UserID == 1152921504606846976ULL and user.MaxMovingActionCount == 3)
    assert(told == 1)
    GameMain.Instance.m_kAS_CharBasic:RemoveNotify(listener)
    assert(not GameMain.Instance.m_kAS_Unit:ParseResponData(NW_DataForm.New()))
  )",
              "test");
  // One RemoveNotify is enough for a listener that was added twice, so told stays at 1.
  Receive({{"as_charbasic", Value(0, Protocol::ST_CharBasic_PB())}});
  lua.RunText("assert(told == 1)", "test");
}

TEST_F(StoresFixture, ScriptsGetTheJobsThatCanBeHelped) {
  using namespace Protocol;
  RegisterGameClasses();
  engine::Lua lua;
  ExposeClasses(lua);
  // The script asks for building 3 and type 2, which finds this job; building 4 gives false and an
  // empty list, not nil.
  const auto job = One(ST_LocalActionEntry_PB{.actionid = 5, .actiontype = 2, .buildingID = 3});
  Receive({{"as_league", Value(1, ST_LeagueAsset_PB{.inLeague = true, .leagueID = 7})},
           {"as_localaction", Value(1, ST_LocalActionAsset_PB{.actionList = {job}})}});
  lua.RunText(R"(
    local can, jobs = LC_Helper.CheckActionCanHelp(3, 2, {})
    assert(can and #jobs == 1 and jobs[1].m_uiActionID == 5)
    can, jobs = LC_Helper.CheckActionCanHelp(4, 2)
    assert(not can and #jobs == 0)
  )",
              "test");
}

TEST_F(ScriptsFixture, OpenScreensShowNewMissions) {
  Open("lua/lua.lab", {{"lua_Global.lua", "told = ''"}});
  // select("#", ...) counts nil arguments too, so a 0 in told proves that the function was called
  // with nothing at all, not even a self.
  Open("lua/lua_ui.lab", {{"ui_type.lua", "ui_type = {}"},
                          {"ui_define.lua", R"(enum_UIType = {
                            UI_SYSTEM_MAINCITYUI = {path = "Missions"},
                            UI_SYSTEM_BEGINNER_MISSION = {path = "Missions"}})"},
                          {"missions.lua", R"(return {
                            RefreshMissionBtn = function(...) told = told .. "button" .. select("#", ...) end,
                            RefreshMissionDetailUI = function(...) told = told .. " list" .. select("#", ...) end
                          })"}});
  ScreenStage stage;
  ScreenStage::OpenTemplates(folder.Path(), {{"Missions", R"({"components": [
                                 {"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/missions"}]})"}});
  stage.manager.Init();
  const auto missions = NewStore<AS_BeginnerMission>();
  NW_DataForm answer;
  answer.AddEntry("as_userchapters",
                  NW_Helper::SerializeInt32(1) +
                      GamePBSerializer::Encode(Protocol::ST_Asset_Chapters_PB{.curChapter = 1}));
  EXPECT_TRUE(missions->ParseResponData(answer)) << "though no screen is open";

  for (const char* screen : {"UI_SYSTEM_MAINCITYUI", "UI_SYSTEM_BEGINNER_MISSION"})
    stage.manager.LoadUISystem(screen);
  missions->ParseResponData(answer);
  missions->Test_FinishCurrentTasks();
  EXPECT_EQ(LC_LuaManager::Instance()->LuaState()->Globals().Get<std::string>("told"), "button0 list0");
  EXPECT_THAT(log, testing::IsEmpty());
}

TEST_F(ScriptsFixture, TheSandboxsScriptsJudgeValuesAsTheStoresDo) {
  engine::Lua lua;
  // An entry in package.loaded is what require returns, so no real decoder is needed. This one
  // hands the bytes back as they are, or false for "damaged".
  lua.RunText(
      R"(package.loaded.messages = {decode = function(_, bytes) return bytes ~= "damaged" and bytes end})",
      "test");
  // The file's text becomes the body of a function, so that the table it returns can be kept as
  // the global player.
  lua.RunText("player = (function() " +
                  engine::Files::Read("sandbox/content/Android/lua/lua.lab/player.lua") + " end)()",
              "player");
  // The first four bytes are the version, highest byte first: \0\0\1\0 is 256, so 9 is older and
  // ignored. The damaged value claims 589824, but that isn't remembered, or 257 would be refused
  // afterwards. A value of one byte doesn't keep as_unit from being read. Version 9 gets in only
  // by force, and version 1 without it.
  lua.RunText(R"(
    local function answer(values)
      player.Take({HaveKey = function(_, key) return values[key] ~= nil end,
                   GetBytes = function(_, key) return values[key] end})
      return player.cash
    end
    assert(answer({as_resource = "\0\0\1\0five"}) == "five")
    assert(answer({as_resource = "\0\0\0\9older"}) == "five")
    assert(answer({as_resource = "\0\9\0\0damaged", as_vip = "\0", as_unit = "\0\0\0\2units"}) == "five")
    assert(player.units == "units")
    assert(answer({as_resource = "\0\0\1\1newer"}) == "newer")
    assert(answer({as_resource = "\0\0\0\9forced", force = ""}) == "forced")
    assert(answer({as_resource = "\0\0\0\1always"}) == "always")
  )",
              "test");
}

}  // namespace
