/*
 * Checks the helpers that depend on open screens, Lua scripts and the world map. Small scripts and
 * templates stand in for the real screens and either answer with values made from their arguments
 * or note down in globals what they were given, so the tests can see what crossed from C++ to Lua
 * and back. The map tests put entries into the world and march managers and then open or close
 * actions by id. Most helpers are first called while something they need is absent, since they
 * must then do nothing.
 */
#include "app/GameMain.h"
#include "app/scenes/LC_SceneManager.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "app/time/UT_TimeManager.h"
#include "net/NW_DataForm.h"
#include "protocol/Common.h"
#include "protocol/GamePBSerializer.h"
#include "protocol/March.h"
#include "stores/player/AS_UserInfo.h"
#include "ui/HelperStage.h"
#include "ui/ScreenStage.h"
#include "world/data/LC_WorldManager.h"
#include "world/entries/LC_WorldEntryBase.h"
#include "world/marches/LC_GlobalActionManager.h"
#include "world/marches/RD_WorldLineBase.h"
#include "world/titles/UI_WorldEntryTitleBase.h"

namespace {

using engine::SceneObject;
using engine::Vector3;
using testing::IsEmpty;
using H = UI_Helper;

// The least that counts as a world scene: OnMapActionClose shows titles only while such a scene is
// active.
struct World : LC_SceneBase {
  void OnInit() override { m_eSceneType = SceneType::ST_WORLD; }
};

// Screens and functions of scripts that the helpers ask.
struct HelperScreensTest : HelperStage {
  HelperScreensTest() {
    // Three of the four screen types share an empty template, as only their opening matters. Main
    // has a script with two functions for positions, one returning a Vector3 and one a plain
    // table. GetExpGo reads the global where at the time of the call, so a test can set it later.
    Open("lua/lua_ui.lab", {{"ui_define.lua", R"(enum_UIType = {
           UI_SYSTEM_MAINCITYUI = {path = "Main"}, UI_SYSTEM_CHANGENAME = {path = "Plain"},
           UI_SYSTEM_ANIMATOR_ITEM = {path = "Plain"}, UI_SYSTEM_MAP_ACTION = {path = "Plain"}})"},
                            {"ui_type.lua", "ui_type = {}"},
                            {"main.lua", R"(return {
           GetCashPos = function(id) return Vector3(id, 1, 0) end,
           GetBagPos = function(id) return {id, 2, 0} end,
           GetExpGo = function(id) return where end})"}});
    ScreenStage::OpenTemplates(folder.Path(), {{"Plain", "{}"}, {"Main", R"({"components": [
           {"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/main"}]})"}});
    game.IsForUIView = true;
    screens.Init();
  }
  static H::Reward Reward(int kind, int id) {
    H::Reward reward;
    reward.X = kind;
    reward.Y = id;
    return reward;
  }
  engine::Lua& Scripts() { return *LC_LuaManager::Instance()->LuaState(); }

  ScreenStage stage;
  UI_Manager& screens = stage.manager;
  SceneObject& root = SceneObject::New("GameAPP");
  GameMain& game = root.Add<GameMain>();
};

TEST_F(HelperScreensTest, AsksTheMainScreenWhereThingsAre) {
  // Without the main screen there is nobody to ask, and the answers are zero and false instead of
  // an error.
  EXPECT_EQ(H::GetMainUIIconPosition(5), Vector3());
  EXPECT_FALSE(H::CallMainUIFunc("GetCashPos"));
  screens.LoadUISystem("UI_SYSTEM_MAINCITYUI");
  EXPECT_EQ(H::GetMainUIIconPosition(5), Vector3(5, 1, 0));
  // The kind, X, picks the script's function and the id, Y, is its argument: 1 leads to GetCashPos
  // and 12 to GetBagPos. The table that GetBagPos returns is read as a vector too.
  EXPECT_EQ(H::GetMainUIIconPosition(Reward(1, 6)), Vector3(6, 1, 0));
  EXPECT_EQ(H::GetMainUIIconPosition(Reward(12, 7)), Vector3(7, 2, 0));
  EXPECT_EQ(H::GetMainUIIconPosition(Reward(7, 7)), Vector3()) << "there is no such function";
  Scripts().Globals().Set("where", &root);
  // Kind 7 has a function for the object but none for the position, and kind 12 is the other way
  // round. A missing function gives an empty answer and no message.
  EXPECT_EQ(H::GetMainUIIconGameObject(Reward(7, 1)), &root);
  EXPECT_FALSE(H::GetMainUIIconGameObject(Reward(12, 1)));
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(HelperScreensTest, OpensScreensThatScriptsFill) {
  const auto user = engine::Make<AS_UserInfo>();
  EXPECT_FALSE(H::ShowChangeNameFirst());
  // The store is only pointed to, so user has to live as long as the helpers ask for it.
  currentStore<AS_UserInfo> = user.get();
  EXPECT_FALSE(H::ShowChangeNameFirst()) << "no script knows how";
  H::ShowGetItemWindow({}, true);
  // CreateTutorialData is what the renaming screen was waiting for. BuildGetItemTable keeps the
  // first reward's id in a global, which shows that the C++ list arrives as a Lua list counted
  // from 1.
  Scripts().RunText(R"(
    lua_UT_Helper = {CreateTutorialData = function(a, b) return {a, b} end}
    function BuildGetItemTable(list, onMain) count = #list; id = list[1].Y; return {} end)",
                    "test");
  // A name that was already changed keeps the screen closed, even though the scripts are there
  // now.
  user->m_bUseChangeName = true;
  EXPECT_FALSE(H::ShowChangeNameFirst());
  EXPECT_FALSE(screens.IsUIOpened("UI_SYSTEM_CHANGENAME"));
  user->m_bUseChangeName = false;
  EXPECT_TRUE(H::ShowChangeNameFirst());
  EXPECT_TRUE(screens.IsUIOpened("UI_SYSTEM_CHANGENAME"));
  H::ShowGetItemWindow({std::make_shared<H::Reward>(Reward(2, 77))}, true);
  EXPECT_TRUE(screens.IsUIOpened("UI_SYSTEM_ANIMATOR_ITEM"));
  EXPECT_EQ(Scripts().Globals().Get<int>("id"), 77);
}

TEST_F(HelperScreensTest, ShowsTitlesOnTheMapAgain) {
  auto& scenes = root.Add<LC_SceneManager>();
  root.Add<UT_CoroutineManager>();
  const auto entry = std::make_shared<LC_WorldManager::WorldEntryData>();
  auto& castle = SceneObject::New("castle").Add<LC_WorldEntryBase>();
  SceneObject& title = SceneObject::New("title");
  castle.m_kUI_WorldEntryBaseTitle = &title.Add<UI_WorldEntryTitleBase>();
  castle.Init();
  castle.SetEnableWithDistance(true);
  // Hidden after it was enabled, so the title can only come back through OnMapActionClose.
  castle.HideUI();
  entry->m_kVisibleData = &castle;
  LC_WorldManager::Instance()->GetWorldDataMap().Set(5, entry);
  H::OnMapActionClose(5);
  EXPECT_FALSE(title.ActiveSelf()) << "the world isn't shown";
  SceneObject::New("world").Add<World>();
  scenes.OnLoadScene(engine::Scenes::Active().Name());
  // No entry has the id 6, and closing it must do no harm.
  H::OnMapActionClose(6);
  H::OnMapActionClose(5);
  EXPECT_TRUE(title.ActiveSelf());
  EXPECT_FALSE(H::IsStatue());
  // The map belongs to a shared manager, and its entry points to a castle that ends with this
  // test.
  LC_WorldManager::Instance()->GetWorldDataMap().Clear();
}

TEST_F(HelperScreensTest, OffersWhatCanBeDoneWithAMarch) {
  using namespace Protocol;
  // Stands in for the script that builds the menu and writes down the object's name and the action
  // numbers, in order.
  Scripts().RunText(R"(function g_MapActionCreateMoveList(object, id, actions)
    offered = object.Name .. " " .. table.concat(actions, " ") return {} end)",
                    "test");
  root.Add<LC_SceneManager>();
  root.Add<UT_TimeManager>();
  auto& line = SceneObject::New("line").Add<RD_WorldLineBase>();
  line.m_kTip = &SceneObject::New("tip").GetTransform();
  // Sends one march of the given type and stage through the parser, as a message from the server
  // would come, opens its menu and returns what the script noted.
  const auto offered = [&](ActionType type, MapStageType stage) {
    const auto entry = std::make_shared<ST_GlobalActionEntry_PB>();
    entry->actionid = 7;
    entry->actiontype = static_cast<uint32_t>(type);
    entry->stage = static_cast<uint32_t>(stage);
    NW_DataForm news;
    news.AddEntry("requestList", "");
    news.AddEntry("gActionList", GamePBSerializer::Encode(ST_GlobalActionList_PB{.actionList = {entry}}));
    auto& marches = *LC_GlobalActionManager::Instance();
    marches.ParseMyActionResponData(news);
    H::OpenMapAction(7);  // without a line it isn't on the map
    marches.FindAction(7)->m_kWorldLine = &line;
    H::OpenMapAction(7);
    // Taken off again so that the manager doesn't keep a pointer to this test's line and the next
    // round starts without one.
    marches.FindAction(7)->m_kWorldLine = nullptr;
    return Scripts().Globals().Get<std::string>("offered");
  };
  const auto attack = ActionType::AT_WORLDMAP_ATTCK, spy = ActionType::AT_WORLDMAP_SPY;
  const auto out = MapStageType::MST_MARCH, back = MapStageType::MST_BACK;
  H::OpenMapAction(1);
  // 1004 is offered in all four cases, 1005 only on the way out and 1021 only for an attack. Each
  // text differs from the one before, so a leftover global can't pass for a fresh answer.
  EXPECT_EQ(offered(attack, out), "tip 1021 1005 1004");
  EXPECT_EQ(offered(attack, back), "tip 1021 1004");
  EXPECT_EQ(offered(spy, out), "tip 1005 1004");
  EXPECT_EQ(offered(spy, back), "tip 1004");
}

TEST_F(HelperScreensTest, ServesScripts) {
  // The same helpers through their Lua binding. Numbers need care there: 5000000000 is beyond 32
  // bits, and ULL is LuaJIT's suffix for unsigned 64 bit values. Separators may be a character
  // code or a string, and 58 is the code of the colon.
  Scripts().RunText(R"(
    assert(UI_Helper.New())
    assert(UI_Helper.GetAssetCount(999999999) == "1000M" and UI_Helper.GetAssetCount(-5000000000) == "0")
    assert(UI_Helper.GetAssetCount(18446744073709551615ULL) == "18446744T")
    assert(UI_Helper.FormatText("1234", 1) == "1,234" and UI_Helper.FormatText(1234, 1) == "1,234")
    assert(UI_Helper.FormatText(5000000000, 1) == "5,000,000,000")
    assert(UI_Helper.GetBuildingFuncDesc("nothing") == nil)
    assert(UI_Helper.StringToVec3("1,2,3", string.byte(",")) == Vector3(1, 2, 3))
    assert(UI_Helper.StringToVec4("1;2;3;4", ";") == Vector4(1, 2, 3, 4))
    assert(UI_Helper.GetItemPosition(true, 5, 3, 0, Vector2(0, 0), Vector2(10, 20)) == Vector3(20, 20, 0))
    assert(UI_Helper.ColorHtmlRegex:find("color") and not UI_Helper.Camera2D)
    assert(UI_Helper.ButtonType.BT_NORMAL_RED == 3 and not UI_Helper.IsInEditor())
    UI_Helper.m_kInvalidString = "?"
    UI_Helper.sStringBuilder = ""
    UI_Helper.AppendTimeInt(5)
    UI_Helper.AppendTimeChar(58)
    UI_Helper.AppendTimeChar("分")
    assert(UI_Helper.sStringBuilder == "05:分" and #UI_Helper.m_buffer == 64)
    assert(#UI_Helper.ValideActionTypeList() == 0))",
                    "test");
  // Shows that the script's value reached the C++ field. The field is static and outlives the
  // test, so xx is put in its place.
  EXPECT_EQ(std::exchange(H::m_kInvalidString, "xx"), "?");
}

}  // namespace
