#include "protocol/Player.h"
#include "protocol/World.h"
#include "stores/LC_UserInfoManager.h"
#include "ui/SandboxScreens.h"
#include "ui/widgets/UI_ZireraIcon.h"
#include "world/data/LC_WorldManager.h"
#include "world/entries/LC_WorldEntryBase.h"

namespace {

constexpr int32_t tile = 77;

struct FightIconTest : SandboxScreens {
  FightIconTest() {
    Open("lua/lua_ui_rtx.lab", {{"rtx.lua", R"(
      told = ""
      local function note(name) return function(...)
        told = told .. name
        for _, each in ipairs({...}) do told = told .. " " .. tostring(each) end
        told = told .. "\n"
      end end
      return {SetUIZireraIcon = function(icon) tileOfIcon = icon.m_iTileID end, SetMyIcon = note("me"),
              SetMyName = note("my name"), SetEnemyIcon = note("enemy"), SetEnemyName = note("name")})"}});
    Open(AssetBundleManager::GetHotUpdateBundleName("lua/lua_ui.lab"),
         {{"ui_define.lua", "enum_UIType = {UI_SYSTEM_RTX = {path = 'RTX'}}"}});
    pools.m_kUIPrefabPoolConfigList = {{"UI_ZireraIcon", "", 0}};
    pools.Init();
    screens.Init();
    ScreenStage::OpenTemplates(
        folder.Path(),
        {{"RTX", R"({"components": [{"$class": "LC_LuaComponent", "m_kLuaFileName": "ui/rtx/rtx"}]})"}},
        AssetBundleManager::GetHotUpdateBundleName("pt_ui.bd"));
    Protocol::ST_CharBasic_PB player;
    player.uid = 42;
    player.charname = "Ann";
    Receive("as_charbasic", player);
  }
  ~FightIconTest() override { LC_WorldManager::Instance()->GetWorldDataMap().Clear(); }

  void Put(int32_t kind, uint64_t owner) {
    const auto entry = std::make_shared<LC_WorldManager::WorldEntryData>();
    entry->m_kSimpleDataInfo = std::make_shared<Protocol::ST_WorldDataSimpleInfo_PB>();
    entry->m_kSimpleDataInfo->tileId = tile;
    entry->m_kSimpleDataInfo->uid = owner;
    entry->m_kSimpleDataInfo->dataEntry = std::make_shared<Protocol::ST_Vector4Int_PB>();
    entry->m_kSimpleDataInfo->dataEntry->Y = kind;
    entry->m_kSimpleDataInfo->dataEntry->Z = 1;
    entry->m_kVisibleData = &castle;
    castle.m_kSimpleData = entry->m_kSimpleDataInfo;
    LC_WorldManager::Instance()->GetWorldDataMap().Set(5, entry);
  }
  engine::Ref<UI_ZireraIcon> NewIcon() {
    const auto object = pools.Alloc<engine::SceneObject>(UT_PrefabPoolManager::PrefabType::PT_UI,
                                                         "UI_ZireraIcon", &stage.overlay.GetTransform());
    const engine::Ref<UI_ZireraIcon> icon = object->Get<UI_ZireraIcon>();
    icon->m_iTileID = tile;
    icon->Init();
    return icon;
  }
  // What the fight's screen hears.
  std::string Show() {
    Run("told = ''");
    const auto icon = NewIcon();
    icon->OnZireraBegin();
    EXPECT_FALSE(castle.Owner()->ActiveSelf());
    icon->OnZireraFinish();
    EXPECT_FALSE(icon) << "the pool keeps none";
    EXPECT_TRUE(castle.Owner()->ActiveSelf());
    EXPECT_FALSE(screens.IsUIOpened("UI_SYSTEM_RTX"));
    return Run("return told").Text();
  }

  struct Castle : LC_WorldEntryBase {
    using LC_WorldEntryBase::m_kSimpleData;
  };
  Castle& castle = engine::SceneObject::New("castle").Add<Castle>();
};

TEST_F(FightIconTest, TellsWhoFights) {
  Put(100001, 43);
  EXPECT_EQ(Show(), "me 42\nmy name Ann\nenemy 43 true\nname \n") << "the other one isn't known";
  EXPECT_EQ(engine::FromValue<int32_t>(Run("return tileOfIcon")), tile);
  Protocol::ST_WorldCharSimpleList_PB players;
  players.dataList.push_back(std::make_shared<Protocol::ST_WorldCharSimple_PB>());
  players.dataList.back()->userID = 43;
  players.dataList.back()->userName = "Bea";
  LC_UserInfoManager::Instance()->UpdateSimpleInfo(players);
  EXPECT_EQ(Show(), "me 42\nmy name Ann\nenemy 43 true\nname Bea\n");
  Put(5, 0);
  EXPECT_EQ(Show(), "me 42\nmy name Ann\nenemy 5 false\nname \n");
  LC_UserInfoManager::Instance()->Init();
}

TEST_F(FightIconTest, AsksForTheReportEachSecond) {
  const auto icon = NewIcon();
  server.On("/getbattlereport", {.body = Plain({})});
  Steps(3, 0.4f);
  EXPECT_EQ(server.Requests("/getbattlereport").size(), 0u);
  Tap("Mark");
  EXPECT_EQ(server.WaitForRequests(1, "/getbattlereport")[0].Field("tileid"), "77");
  Steps(5, 0.4f);
  EXPECT_EQ(server.WaitForRequests(2, "/getbattlereport").size(), 2u);
  icon->OnZireraFinish();
  Steps(5, 0.4f);
  EXPECT_EQ(server.Requests("/getbattlereport").size(), 2u);
}

}  // namespace
