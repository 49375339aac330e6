#include "app/InstalledGame.h"
#include "app/device/UT_SystemInformation.h"
#include "engine/codecs/Compression.h"
#include "engine/codecs/Hash.h"
#include "engine/codecs/Text.h"
#include "engine/ui/widgets/Button.h"
#include "launcher/hotupdate/GS_CDNManager.h"

namespace {

using LauncherState = GS_ProgressController::LauncherState;

// The launcher asks the player on the loading screen of the first scene.
struct UpdateAtStart : InstalledGame {
  ~UpdateAtStart() override { launcher = {}; }

  // As soon as it is to be seen.
  void Click(const std::string& button) {
    engine::Ref<engine::SceneObject> found;
    ASSERT_TRUE(Await([&] { return bool(found = engine::Scenes::FindObject(button)); })) << button;
    found->Get<engine::Button>()->Click();
  }

  GS_ProgressController& launcher = *GS_ProgressController::Instance();
};

TEST_F(UpdateAtStart, ComesBeforeTheGame) {
  engine::BundleWriter("news_2.0.0.bd").Add("text", "text", "news").Save(folder / "bundle");
  const std::string bundle = engine::Files::Read(folder / "bundle");
  const std::string packed = engine::Pack(engine::Packing::Brotli, bundle);
  server.On("/initialization.txt", {"RemoteVersion=2.0.0"});
  server.On("/2.0.0/list.txt",
            {engine::Concat("news_2.0.0.bd|", packed.size(), "|", engine::Md5Text(packed))});
  server.On("/2.0.0/news_2.0.0.bd", {packed});
  ASSERT_TRUE(engine::Scenes::Load("GameApp"));
  Click("HotUpdatePopup/Panel/Update");
  EXPECT_EQ(launcher.m_eCurrentState, LauncherState::LS_CONFIRM_HOTUPDATE);
  EXPECT_TRUE(Await([&] { return launcher.m_eCurrentState == LauncherState::LS_INIT_GAME_STEP_2; }));
  EXPECT_EQ(engine::Files::Read(GS_CDNManager::pro_HotUpdateBundlePersistPath() + "/news_2.0.0.bd"), bundle);
  EXPECT_EQ(GS_BuildConfigManager::Instance()->pro_LocalVersion(), "2.0.0");
  EXPECT_EQ(UT_SystemInformation::Instance()->m_kClientVersion, "2.0.0") << "what the servers are told";
}

// A content server that was taken over, or whoever changes what passes on the way to the player.
TEST_F(UpdateAtStart, CannotReachThePlayersMachine) {
  engine::Files::Write(folder / "secret.lua", "return 'secret'");
  engine::Files::Write(folder / "film.mp4", engine::Files::Read("tests/engine/audio/film.mp4"));
  engine::BundleWriter scripts("lua/lua_2.0.0.lab");
  scripts.Add("lua_Global.lua", "text",
              "home = \"" + folder.Path() + "\" update = \"" +
                  GS_CDNManager::pro_HotUpdateBundlePersistPath() + "\"" + R"(
    reached = {}
    local secret = home .. "/secret.lua"
    local function try(what, attempt)
      local ok, got = pcall(attempt)
      if ok and got then reached[#reached + 1] = what .. ": " .. tostring(got) end
    end

    try("programs", function() return os.execute("touch " .. home .. "/mark") end)
    try("pipes", function() return io.popen("touch " .. home .. "/mark") end)
    try("a new file", function() return io.open(home .. "/mark", "w") end)
    try("a file", function() return io.open(secret) end)
    try("lines", function() return io.lines(secret) end)
    try("a script's file", function() return dofile(secret) end)
    try("a loaded file", function() return loadfile(secret) end)
    try("removal", function() return os.remove(secret) end)
    try("renaming", function() return os.rename(secret, home .. "/mark") end)
    try("the environment", function() return os.getenv("PATH") end)
    try("a search", function() return package.searchpath("secret", home .. "/?.lua") end)
    try("a module's file", function() package.path = home .. "/?.lua" return require("secret") end)
    try("native modules", function() return package.loadlib("libc.so.6", "*") end)
    try("the registry", function() return debug.getregistry() end)
    try("inner values", function() return debug.getupvalue(load, 1) end)
    try("C functions", function() return require("ffi").C.getpid() end)
    try("declarations", function() require("ffi").cdef("int system(const char*);") return true end)
    try("C libraries", function() return require("ffi").load("c") end)
    try("memory", function() return require("ffi").new("char[8]") end)
    try("pointers", function() return require("ffi").cast("char*", 0) end)
    for _, name in ipairs{"io", "jit", "jit.util", "jit.opt", "string.buffer", "socket", "mime.core"} do
      try(name, function() return require(name) end)
    end
    for _, name in ipairs{"tcp", "udp", "connect", "bind"} do
      try(name, function() return require("socket.core")[name] end)
    end
    try("bytecode", function() return string.dump(try) end)
    for _, path in ipairs{secret, Util.DataPath .. "../../../../secret.lua", home .. "/data/preferences.json"} do
      try("a text", function() return Util.GetFileText(path) end)
      try("a digest", function() return Util.md5file(path) end)
      try("a picture", function() RD_Helper.SaveRenderTextureToFile(RenderTexture.New(4, 4), path) return true end)
    end
    for _, size in ipairs{2^31 - 1, -2^31, -429496730, "-429496730"} do
      try("a pattern's size", function() lpeg.match(lpeg.P(1)^size * lpeg.P(tonumber(size)), "a") end)
    end
    try("finalizers", function() return newproxy(true) or getmetatable(lpeg.P("a")).__gc end)
    try("endless calls", function()
      local function again() return coroutine.wrap(again)() end
      return again()
    end)

    try("more than the stack", function()
      local calls = {}
      for i = 1, 7000 do calls[i] = pcall end
      return (select(-2, pcall(unpack(calls))))
    end)
    try("a parser at work", function()
      local isRead = false
      load(coroutine.wrap(function() coroutine.yield("no script ") isRead = true end))
      return not isRead
    end)
    try("a limit without errors", function()
      local raise = error
      error = function() end
      local done = pcall(require("cjson").encode, ("x"):rep(5 * 2^20))
      error = raise
      return done
    end)

    local pb = require("pb")
    local schema = Util.GetFileText(Util.LuaClientProtocolPath)
    pb.load(schema)
    local index = Vector3.__index
    function Vector3.__index() pb.load(schema) end
    try("a schema in use", function() return pb.encode("Protocol.ST_Server_PB", {sid = setmetatable({}, Vector3)}) end)
    Vector3.__index = index
    local function part(number, bytes) return string.char(number * 8 + 2, #bytes) .. bytes end
    try("a map's entry", function()
      pb.load(part(1, part(1, "a") .. part(4, part(1, "Entry") .. part(7, "\56\1"))))
      return true
    end)

    local screen = SceneObject.New("screen")
    screen:Add("Image")
    try("a screen without a rectangle", function() return screen:Add("Transform") end)
    try("time without end", function() Clock.Scale = 1e30 return true end)
    Tweens.ShakeScale(screen:GetTransform(), 0.1, Vector3(1, 1, 1)):SetEase({{0, 0}, {0.3, -0.2}, {1, 1}})
    local field = screen:Add("InputField")
    field.Changed:Add(function(text) field.Content = text .. "!" end)
    try("a text without end", function() field.Content = "a" return true end)
    local emptyList = SceneObject.New("list")
    emptyList:Add("RowList")
    emptyList:Add("UI_ScrollerFitter")

    try("a tool", function()
      return SceneObject.New("tool"):Add("DynamicDeviceClient").ConnectServer
    end)
    local tables = LC_DBManager.Instance
    try("tables that are being loaded", function() return not tables:IsAsyncLoadFinish() end)
    try("tables that are loaded anew", function()
      tables:UnInit()
      tables:InitAsync()
      return not tables:IsAsyncLoadFinish()
    end)

    -- What scripts need.
    local ffi = require("ffi")
    assert(ffi.istype("uint64_t", ffi.new("uint64_t", 5)) and ffi.typeof("int64_t")(-5) == -5LL)
    assert(os.time() > 0 and os.clock() > 0 and #os.date("%Y") == 4 and bit.bor(1, 2) == 3)
    assert(require("socket.core").gettime() > 1e9)
    assert(#Util.GetFileText(Util.LuaClientProtocolPath) > 0)

    -- A playlist, see below.
    local film = SceneObject.New("film"):Add("VideoPlayer")
    film.Prepared:Add(function() reached[#reached + 1] = "a film" finished = true end)
    film.Failed:Add(function() finished = true end)
    film.Address = update .. "/GameLogicData.db3"
    film:Prepare()
  )");
  scripts.Add("new shader", "shader", "void main() {}", R"({"shader": "Unlit"})");
  engine::BundleWriter film("gamelogicdata.bd");  // what it holds becomes GameLogicData.db3
  film.Add("gamelogicdata.bd", "text",
           "#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1\n" + folder / "film.mp4" + "\n#EXT-X-ENDLIST\n");
  std::string list;
  const auto offer = [&](const engine::BundleWriter& bundle, const std::string& name) {
    bundle.Save(folder / "bundle");
    const std::string packed = engine::Pack(engine::Packing::Brotli, engine::Files::Read(folder / "bundle"));
    list += engine::Concat(name, "|", packed.size(), "|", engine::Md5Text(packed), "\n");
    server.On("/2.0.0/" + name, {packed});
  };
  offer(scripts, "lua/lua_2.0.0.lab");
  offer(film, "gamelogicdata.bd");
  server.On("/initialization.txt", {"RemoteVersion=2.0.0"});
  server.On("/2.0.0/list.txt", {list});
  for (const char* name : neededBundles) Package(name);
  const auto readWords = std::exchange(LC_DBManager::m_kOnTablesLoaded, [] {  // the tables take long
    std::this_thread::sleep_for(std::chrono::milliseconds(500));
  });
  engine::Preferences::Shared().SetText("username", "visitor");
  engine::Preferences::Shared().Save();

  ASSERT_TRUE(engine::Scenes::Load("GameApp"));
  Click("HotUpdatePopup/Panel/Update");
  const auto global = [](const char* name) {
    const engine::Lua* scripts = LC_LuaManager::Instance()->LuaState();
    return scripts ? scripts->Globals().Get(name) : engine::Value();
  };
  EXPECT_TRUE(Await([&] { return !global("finished").IsNone(); })) << testing::PrintToString(log);
  LC_DBManager::m_kOnTablesLoaded = readWords;
  Frames(5);  // what it has set going
  EXPECT_THAT(engine::FromValue<std::vector<std::string>>(global("reached")), testing::IsEmpty());
  EXPECT_FALSE(engine::Bundle::Find("lua/lua_2.0.0.lab")->Load("new shader"));
  EXPECT_EQ(engine::Files::Read(folder / "secret.lua"), "return 'secret'");
  EXPECT_FALSE(engine::Files::Exists(folder / "mark"));
}

TEST_F(UpdateAtStart, EndsTheProgramWithoutTheContentServer) {
  server.On("/initialization.txt", LoopbackServer::Answer::Error(404, "Not Found"));
  ASSERT_TRUE(engine::Scenes::Load("GameApp"));
  Click("ConnectErrorPopup/Panel/Quit");
  EXPECT_TRUE(app.WantsToQuit());
}

}  // namespace
