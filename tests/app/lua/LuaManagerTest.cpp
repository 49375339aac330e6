#include "app/helpers/Util.h"
#include "app/lua/ScriptsFixture.h"
#include "config/LC_DBHelper.h"
#include "engine/platform/Files.h"
#include "support/BuildPaths.h"

namespace {

struct LuaManagerTest : ScriptsFixture {
  void WaitForRegistration() {
    while (!LC_LuaManager::IsAsyncLoadFinish()) std::this_thread::yield();
  }
};

TEST_F(LuaManagerTest, StartsInStepsWhileClassesAreRegistered) {
  Open("lua/lua.lab", {{"lua_Global.lua", "started = (started or 0) + 1"}, {"ask.lua", "return started"}});
  LC_LuaManager::AsyncInitLua_1();
  WaitForRegistration();
  LC_LuaManager* manager = LC_LuaManager::Instance();
  EXPECT_TRUE(manager->DoFile("ask").IsNone()) << "no script ran yet";
  manager->AsyncInitLua_3();
  LC_LuaManager::AsyncInitLua_1();
  EXPECT_EQ(LC_LuaManager::Instance(), manager);
  EXPECT_EQ(manager->DoFile("ask").Integer(), 1);
  EXPECT_THROW(manager->DoFile("missing"), engine::ScriptError);
  EXPECT_GT(manager->LuaGC(3, 0), 0);

  LC_LuaManager::OnQuit();
  EXPECT_EQ(LC_LuaManager::Instance()->DoFile("ask").Integer(), 1) << "a new state, started at once";
}

TEST_F(LuaManagerTest, WaitsForTheRegistrationWhenItQuits) {
  for (int i = 0; i < 5; ++i) {
    LC_LuaManager::AsyncInitLua_1();
    LC_LuaManager::OnQuit();
    EXPECT_TRUE(LC_LuaManager::IsAsyncLoadFinish()) << "the thread has ended, not only the state";
  }
}

TEST_F(LuaManagerTest, FindsScriptsInTheirBundles) {
  for (const auto& [name, bundle, asset] : std::initializer_list<std::array<const char*, 3>>{
           {"lua_Global", "lua/lua.lab", "lua_Global.lua"},
           {"ui/ui_define.lua", "lua/lua_ui.lab", "ui_define.lua"},
           {"logic/condition/build_condition", "lua/lua_logic_condition.lab", "build_condition.lua"},
           {"UI/Task/Main", "lua/lua_ui_task.lab", "Main.lua"},
           {"/x", "lua/lua.lab", "/x.lua"}}) {
    EXPECT_EQ(LC_LuaLoader::PlaceOf(name).bundle, bundle) << name;
    EXPECT_EQ(LC_LuaLoader::PlaceOf(name).asset, asset) << name;
  }
}

TEST_F(LuaManagerTest, PrefersScriptsOfTheHotUpdate) {
  engine::Files::CreateFolder(folder / "data/files/PackageAssets/Android/Assets");
  Open("lua/lua.lab", {{"lua_Global.lua", ""}});
  Open("lua/lua_ui.lab", {{"a.lua", "package"}, {"b.lua", "package"}});
  Open("lua/lua_luaconfigs.lab", {{"a.lua", "package"}, {"b.lua", "package"}, {"c.lua", "package"}});
  const LC_LuaLoader& loader = LC_LuaManager::Instance()->LuaLoader();
  EXPECT_EQ(loader.ReadFile("ui/a"), "package");

  Open(AssetBundleManager::GetHotUpdateBundleName("lua/lua_ui.lab"), {{"a.lua", "update"}});
  EXPECT_EQ(loader.ReadFile("ui/a"), "update");
  EXPECT_EQ(loader.ReadFile("ui/b"), std::nullopt) << "it replaces the whole bundle";

  Open(AssetBundleManager::GetHotUpdateBundleName("lua/lua_luaconfigs.lab"), {{"a", "update"}, {"b", ""}});
  EXPECT_EQ(loader.ReadFile("luaconfigs/a"), "update");
  EXPECT_EQ(loader.ReadFile("luaconfigs/b"), "package");
  EXPECT_EQ(loader.ReadFile("luaconfigs/c"), "package");
}

TEST_F(LuaManagerTest, ReadsScriptsAheadOfTheirUse) {
  Open("lua/lua.lab", {{"lua_Global.lua", ""}});
  LC_LuaLoader& loader = LC_LuaManager::Instance()->LuaLoader();
  EXPECT_TRUE(loader.PreloadLuaFile("ui/a"));
  Open("lua/lua_ui.lab", {{"a.lua", "late"}});
  EXPECT_FALSE(loader.PreloadLuaFile("ui/a"));
  EXPECT_EQ(loader.ReadFile("ui/a"), std::nullopt) << "it remembers that there was none";
  EXPECT_EQ(loader.ReadFile("UI/a"), "late");
}

struct LuaModulesTest : LuaManagerTest {
  LuaModulesTest() { Open("lua/lua.lab", {{"lua_Global.lua", ""}}); }
  // A script that asserts what it sees.
  void Run(const std::string& script) { LC_LuaManager::Instance()->LuaState()->RunText(script, "test"); }
};

TEST_F(LuaModulesTest, GiveScriptsTheirClassesAndNoOthers) {
  Run(R"(
    for _, name in ipairs{"LC_LuaComponent", "UT_TimeManager", "Util", "SceneObject", "Button", "LC_DBHelper"} do
      assert(_G[name], name)
    end
    assert(CF_ItemList.DataEntry.New().ID == 0)
    assert(Protocol.CashType.CASH_TYPE_3 == 3)
    local corner = Protocol.ST_Vector4Int_PB.New()
    corner.W = 5
    assert(corner.W == 5)
    for _, name in ipairs{"LC_LuaManager", "LC_LuaHelper", "LC_LuaLoader", "AssetBundleManager", "LuaTester"} do
      assert(not _G[name], name)
    end
    assert(not LC_LuaComponent.AddLuaComponent and not LC_LuaComponent.GetLuaComponent)
    for _, name in ipairs{"pb", "protobuf_c", "lpeg", "bit", "socket.core", "cjson", "cjson.safe"} do
      assert(type(require(name)) == "table", name)
    end
    assert(require("pb") == require("protobuf_c"))
  )");
}

TEST_F(LuaModulesTest, ReadAndWriteMessages) {
  const std::string schema = Util::DataPath() + "lua/clientProtocol.pb";
  engine::Files::CreateFolder(Util::DataPath() + "lua");
  engine::Files::Write(schema, engine::Files::Read(BuildPaths::ScriptSchema()));
  Run(R"(
    local pb = require("pb")
    assert(not pcall(pb.encode, "Protocol.ST_Server_PB", {}), "without a schema")
    pb.load(Util.GetFileText(Util.LuaClientProtocolPath))

    local sent = {uid = 18446744073709551615ULL, tileId = -7, gActionList = {1, 9007199254740993ULL},
                  dataEntry = {X = 1, W = 4}}
    local bytes = pb.encode("Protocol.ST_WorldDataSimpleInfo_PB", sent)
    local got = pb.decode("Protocol.ST_WorldDataSimpleInfo_PB", bytes)
    assert(got.uid == sent.uid and got.tileId == -7)
    assert(#got.gActionList == 2 and got.gActionList[2] == 9007199254740993ULL)
    assert(got.dataEntry.W == 4 and got.dataEntry.Y == 0)
    assert(got.hp == 0 and #got.cityID == 0 and got.occupyInfo == nil)
    assert(pb.decode("Protocol.ST_Server_PB", pb.encode("Protocol.ST_Server_PB", {sName = "a\0b"})).sName == "a\0b")

    local function refuses(part, call, ...)
      local ok, message = pcall(call, ...)
      assert(not ok and tostring(message):find(part, 1, true), tostring(message))
    end
    refuses("ST_None", pb.encode, "Protocol.ST_None", {})
    refuses("colour", pb.encode, "Protocol.ST_Server_PB", {colour = 1})
    refuses("sid", pb.encode, "Protocol.ST_Server_PB", {sid = {}})
    refuses("too large", pb.encode, "Protocol.ST_Server_PB", {sid = 2^32})
    refuses("ST_Server_PB", pb.decode, "Protocol.ST_Server_PB", "\255\255")
    refuses("schema", pb.load, "junk")
    assert(pb.encode("Protocol.ST_Server_PB", {}) == "", "the old schema stays")
  )");
}

TEST_F(LuaModulesTest, ConvertValuesAndFindObjects) {
  engine::Files::Write(folder / "data/files/abc", "abc");
  engine::SceneObject& parent = engine::SceneObject::New("parent");
  for (const char* name : {"a", "b", "c"}) engine::SceneObject::New(name, &parent.GetTransform());
  engine::LuaTable globals = LC_LuaManager::Instance()->LuaState()->Globals();
  globals.Set("parent", &parent);
  globals.Set("file", folder / "data/files/abc");
  Run(R"(
    for _, case in ipairs{{2.5, 2}, {3.5, 4}, {-2.5, -2}, {"-17", -17}, {true, 1}, {7ULL, 7}} do
      assert(Util.Int(case[1]) == case[2], tostring(case[1]))
    end
    assert(Util.Int(nil) == 0)
    for _, wrong in ipairs{"2.5", "x", 2147483648, {}} do assert(not pcall(Util.Int, wrong), tostring(wrong)) end
    assert(Util.Long("9007199254740993") == 9007199254740993LL)
    assert(not pcall(Util.Long, 18446744073709551615ULL) and not pcall(Util.Long, 2^63))
    for _, case in ipairs{{1.005, 1}, {2.675, 2.67}, {0.125, 0.12}, {"0.375", 0.38}} do
      assert(Util.Float(case[1]) == case[2], tostring(case[1]))
    end
    assert(Util.Uid("srv_12_345") == "345" and Util.Uid("345") == "345")
    assert(Util.GetTime() > 1500000000000LL)
    assert(Util.md5("abc") == "900150983cd24fb0d6963f7d28e17f72" and Util.md5file(file) == Util.md5("abc"))
    local ok, message = pcall(Util.md5file, file .. "d")
    assert(not ok and message:find("md5file() fail, error:", 1, true))

    local b = Util.Child(parent, "b")
    assert(b.Name == "b" and Util.Child(parent:GetTransform(), "b") == b and Util.Child(parent, "d") == nil)
    assert(Util.Peer(b, "c").Name == "c" and Util.Peer(parent, "parent") == nil)
    Util.ClearChild(parent:GetTransform())
  )");
  app.Step(0.1f);
  EXPECT_EQ(parent.GetTransform().ChildCount(), 0);

  EXPECT_EQ(Util::LuaClientProtocolPath(), folder / "data/files/PackageAssets/Android/lua/clientProtocol.pb");
  engine::Files::CreateFolder(folder / "data/files/HotUpdate");
  engine::Files::Write(folder / "data/files/HotUpdate/clientProtocol.pb", "newer");
  EXPECT_EQ(Util::LuaClientProtocolPath(), folder / "data/files/HotUpdate/clientProtocol.pb");
}

TEST_F(LuaModulesTest, LookIntoTablesAndTestShapes) {
  Run(R"(
    local tables = LC_DBManager.Instance
    assert(tables.m_kCSVItemList:GetEntryPtr(5) == nil and not tables.m_kCSVLanguageCode:ContainsID(1))

    local one, other, fan = UT_Shape_Circle.New(), UT_Shape_Circle.New(), UT_Shape_Fan.New()
    one.fRadius, other.fRadius, other.kCenter = 1, 1, Vector3(1.5, 0, 0)
    fan.fRadius, fan.fAngle, fan.kAxis = 1, 60, Vector3(0, 0, 1)
    assert(UT_Math.TestShapeCollision(one, other) and not UT_Math.TestShapeCollision(fan, other))
    local isPlace, changed = UT_Math.SetDigitalOnBinaryPos(5, 1, true)
    assert(isPlace and changed == 7)

    assert(UT_Helper.ParseDic("a=1;b=2").b == "2")
    local list = UT_Helper.AddVectorInt2List({{X = 1}}, {{X = 2}, {X = 3}})
    assert(#list == 3 and list[3].X == 1)
  )");
}

TEST_F(LuaModulesTest, PutTipsTogether) {
  EXPECT_EQ(LC_DBHelper::GetItemName(7), "");
  EXPECT_EQ(LC_DBHelper::GetTipsString(1, {"a"}, {7}), "");
  Run(R"(
    lua_UT_Helper = {CreateTipsData = function(texts, ids) return {first = texts[1]}, ids[1] and {first = ids[1]} end}
    lua_LC_DBHelper = {
      GetTipsString = function(id, texts, ids) return id .. texts.first .. (ids and ids.first or "-") end,
      GetItemColorTipsString = function(id, texts, ids) return "<" .. id .. texts.first .. ids.first .. ">" end,
      GetItemName = function(id) return "item " .. id end,
    }
  )");
  EXPECT_EQ(LC_DBHelper::GetTipsString(1, {"a"}, {7}), "1a7");
  EXPECT_EQ(LC_DBHelper::GetTipsString(1, {"a"}, {}), "1a-");
  EXPECT_EQ(LC_DBHelper::GetItemColorTipsString(1, {"a"}, {7}), "<1a7>");
  EXPECT_EQ(LC_DBHelper::GetItemColorTipsString(1, {"a"}, {}), "");
  EXPECT_EQ(LC_DBHelper::GetItemName(7), "item 7");
  EXPECT_EQ(LC_DBHelper::GetItemName(0), "");
}

}  // namespace
