// How many requests a second go the whole road, beside bare exchanges with the same server, and for how long
// an answer with all of a grown-up account holds its frame.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>

#include "app/GameMain.h"
#include "app/lua/GameClasses.h"
#include "app/lua/LC_LuaManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Content.h"
#include "engine/codecs/Compression.h"
#include "engine/core/Random.h"
#include "engine/platform/Folders.h"
#include "engine/scene/App.h"
#include "launcher/bundles/AssetBundleManager.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "net/NW_HandlerManager.h"
#include "net/NW_NetworkManager.h"
#include "protocol/City.h"
#include "protocol/Common.h"
#include "protocol/Hero.h"
#include "protocol/Item.h"
#include "protocol/Mail.h"
#include "support/LoopbackServer.h"

namespace {

using engine::SceneObject;

constexpr int together = 32;  // requests under way at a time

// A player who is signed in to a game server on this machine.
struct Program {
  // Sets up in the order of dependence: folders and classes, then the scripts, then the game that
  // runs them, then the network. The server is a member and so already has its port when the
  // address is set.
  Program() {
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    engine::Folders::Set({folder + "/package", folder + "/data"});
    RegisterGameClasses();

    // Two tiny scripts in place of the game's. The first creates the global that WholeRoad counts
    // with; the other has a Decode that does nothing, so the figures contain no decoding by
    // scripts.
    engine::BundleWriter scripts("lua/lua.lab");
    scripts.Add("lua_Global.lua", "text", "answers = 0");
    scripts.Add("lua_nw_manager.lua", "text", "return {Decode = function() end}");
    scripts.Save(folder + "/scripts");
    AssetBundleManager& bundles = SceneObject::New("AssetBundleManager").Add<AssetBundleManager>();
    // Hands the open bundle to the manager directly, so there is no loading to wait for.
    bundles.OnBundleLoaded(true, engine::Bundle::Open(folder + "/scripts"), "lua/lua.lab");

    game.IsForUIView = true;
    game._initAssets();
    SceneObject::New("time").Add<UT_TimeManager>();
    GS_ClientConfigManager::Instance()->Setpro_GameServerURL("127.0.0.1:" + std::to_string(server.Port()));
    app.Step(0);
    handlers.Init();
    network.Init();
    // The state and the key are set by hand, because no sign-in is exchanged with the server.
    network.m_eContentState = NetState::NS_Normal;
    network.SetSessionKey("0123456789abcdef");
  }
  ~Program() {
    // Runs while the app and the other members still exist, as they are destroyed only after this
    // body.
    LC_LuaManager::OnQuit();
    std::filesystem::remove_all(folder);
  }

  const std::string folder = std::filesystem::temp_directory_path() / "varnmark-bench-requests";
  engine::Content content;
  engine::App app;
  LoopbackServer server;
  GameMain& game = SceneObject::New("GameAPP").Add<GameMain>();
  SceneObject& object = SceneObject::New("network");
  NW_NetworkManager& network = object.Add<NW_NetworkManager>();
  NW_HandlerManager& handlers = object.Add<NW_HandlerManager>();
};

// Builds the body of a server's answer: Add appends the parts, and Packed encodes and compresses
// them all.
struct Answer {
  // The value is a serialized 1 followed by the encoded message, under the key by which the game
  // finds it.
  template <class M>
  void Add(const std::string& key, const M& message) {
    form.valueList.push_back(std::make_shared<Protocol::ST_ResponPair_PB>());
    form.valueList.back()->key = key;
    form.valueList.back()->value = NW_Helper::SerializeInt32(1) + GamePBSerializer::Encode(message);
  }
  // Four bytes 0xAB stand before the gzip data and are not compressed themselves.
  std::string Packed() const {
    return "\xAB\xAB\xAB\xAB" + engine::Pack(engine::Packing::Gzip, GamePBSerializer::Encode(form));
  }
  Protocol::ST_ResponForm_PB form;
};

// With some changes of the player's state, as most answers have.
std::string SmallAnswer() {
  Answer answer;
  Protocol::ST_Asset_ItemPack_PB items;
  for (uint32_t i = 0; i < 20; ++i) {
    items.itemList.push_back(std::make_shared<Protocol::ST_ItemEntry_PB>());
    items.itemList.back()->itemId = 10'000 + i;
    items.itemList.back()->itemNum = i;
  }
  // WholeRoad's callback looks for this very key.
  answer.Add("as_itempack", items);
  return answer.Packed();
}

// 2 MB, most of it mail.
Answer GrownUpAccount() {
  Answer answer;
  Protocol::ST_Asset_ItemPack_PB items;
  for (uint32_t i = 0; i < 3000; ++i) {
    items.itemList.push_back(std::make_shared<Protocol::ST_ItemEntry_PB>());
    items.itemList.back()->itemId = 10'000 + i;
    items.itemList.back()->itemNum = i;
  }
  answer.Add("as_itempack", items);

  Protocol::ST_BuildingAsset_PB buildings;
  for (uint32_t i = 0; i < 200; ++i) {
    const auto building = std::make_shared<Protocol::ST_Building_PB>();
    building->buildingID = i + 1;
    // Forty types in turn: buildings 0, 40, 80, 120 and 160 share the first, so each occurs five
    // times.
    building->buildingtype = 1010000 + i % 40;
    building->buildinglevel = 30;
    buildings.buildings.push_back(building);
  }
  answer.Add("as_building", buildings);

  Protocol::ST_HeroAsset_PB heroes;
  for (uint32_t i = 0; i < 150; ++i) {
    const auto hero = std::make_shared<Protocol::ST_HeroEntry_PB>();
    hero->id = i + 1;
    hero->equipments = {1, 2, 3, 4, 5, 6};
    hero->branchValue = {100, 200, 300};
    heroes.heroList.push_back(hero);
  }
  answer.Add("as_hero", heroes);

  Protocol::ST_MailAsset_PB mails;
  size_t size = 0;
  // Goes by size, not by number: each mail counts as 330 bytes, 300 of text and 30 for the rest,
  // so the loop ends after 5,910 mails, at 1,950,300.
  for (uint64_t i = 0; size < 1'950'000; ++i) {
    const auto mail = std::make_shared<Protocol::ST_MailData_PB>();
    mail->basic = std::make_shared<Protocol::ST_MailBasicInfo_PB>();
    mail->basic->mailId = i + 1;
    mail->simple = std::make_shared<Protocol::ST_MailSimple_PB>();
    // One letter 300 times over compresses very well, so far less travels than the game has to
    // unpack and decode.
    mail->simple->content = std::string(300, static_cast<char>('a' + engine::Random::Range(0, 25)));
    size += 330;
    mails.mailList.push_back(mail);
  }
  answer.Add("as_mail", mails);
  return answer;
}

// Post, decode, stores, the script's callback.
void WholeRoad(benchmark::State& state) {
  Program program;
  program.server.On("/ask", {.body = SmallAnswer()});
  // Counts an answer only if the item pack arrived in it. One without it would leave the loop
  // below waiting for ever, so a broken road can't pass for a fast one.
  const engine::LuaFunction callback(LC_LuaManager::Instance()->LuaState()->RunText(
      "return function(answer) answers = answers + (answer:HaveKey('as_itempack') and 1 or 0) end", "bench"));
  const engine::LuaTable globals = LC_LuaManager::Instance()->LuaState()->Globals();
  const NW_Params params = {NW_Param::UInt("level", 7)};
  // Never set back, like the script's counter: after two rounds both stand at 64.
  int sent = 0;
  for (auto _ : state) {
    for (int i = 0; i < together; ++i)
      program.network.SendMessageToGameServerLuaCallback("ask", callback, params);
    // All 32 are under way before the first step. The steps pass no game time; they only let the
    // network and the callbacks proceed.
    sent += together;
    while (globals.Get<int>("answers") < sent) program.app.Step(0);
  }
  state.SetItemsProcessed(sent);
}
// Real time, because much of a round is spent waiting for the server and for other threads.
BENCHMARK(WholeRoad)->Unit(benchmark::kMillisecond)->UseRealTime();

// The same body, parameters and number at a time, but straight through HttpRequest: no decoding,
// no stores and no script. The Program is there for its server.
void BareExchanges(benchmark::State& state) {
  Program program;
  program.server.On("/ask", {.body = SmallAnswer()});
  const std::string address = program.server.Address("/ask");
  // Encoded once, before the clock starts, so that this too stays out of the figure.
  const auto form = NW_Helper::EncodeHttpUrlEncodeForm(address, {NW_Param::UInt("level", 7)});
  int64_t sent = 0;
  for (auto _ : state) {
    std::vector<std::shared_ptr<engine::HttpRequest>> requests;
    for (int i = 0; i < together; ++i) {
      requests.push_back(engine::HttpRequest::Post(address, form));
      requests.back()->Send();
    }
    // The order of waiting doesn't matter, since the round lasts until the slowest is done. No
    // step of the app is needed here.
    for (const auto& request : requests)
      while (!request->Done()) std::this_thread::yield();
    sent += together;
  }
  state.SetItemsProcessed(sent);
}
BENCHMARK(BareExchanges)->Unit(benchmark::kMillisecond)->UseRealTime();

// The longest frame from the sending of the request until its answer was handled.
void LongestFrameOfALargeAnswer(benchmark::State& state) {
  Program program;
  // Kept after packing, because the counter at the end encodes its form once more.
  const Answer answer = GrownUpAccount();
  program.server.On("/getdata", {.body = answer.Packed()});
  for (auto _ : state) {
    // The callback writes to this by reference. The loop below doesn't end before it has run, so
    // the variable outlives the request.
    bool handled = false;
    program.network.SendMessageToGameServerWithCallback("getdata", [&](NW_Task*) { return handled = true; },
                                                        {});
    double longest = 0;
    // Most steps find nothing to do; the maximum picks out the one that was held up by the answer.
    // Sending itself lies before the first measured step.
    while (!handled) {
      const auto start = std::chrono::steady_clock::now();
      program.app.Step(0);
      const std::chrono::duration<double> frame = std::chrono::steady_clock::now() - start;
      longest = std::max(longest, frame.count());
    }
    // The iteration's time is that one frame, not the whole wait for the server.
    state.SetIterationTime(longest);
  }
  // The size before compression, which is what has to be decoded.
  state.counters["bytes"] = static_cast<double>(GamePBSerializer::Encode(answer.form).size());
}
BENCHMARK(LongestFrameOfALargeAnswer)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(50);

}  // namespace
