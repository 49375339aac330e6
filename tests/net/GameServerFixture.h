#pragma once

#include "app/GameMain.h"
#include "app/lua/ScriptsFixture.h"
#include "app/time/UT_TimeManager.h"
#include "engine/codecs/Compression.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "net/NW_HandlerManager.h"
#include "net/NW_NetworkManager.h"
#include "protocol/Common.h"
#include "support/LoopbackServer.h"
#include "support/WaitUntil.h"

using Values = std::vector<std::pair<std::string, std::string>>;

inline std::string Message(const Values& values, uint64_t messageId) {
  Protocol::ST_ResponForm_PB form;
  form.messageId = messageId;
  for (const auto& [key, value] : values) {
    form.valueList.push_back(std::make_shared<Protocol::ST_ResponPair_PB>());
    form.valueList.back()->key = key;
    form.valueList.back()->value = value;
  }
  return GamePBSerializer::Encode(form);
}
// As the game server answers.
inline std::string Plain(const Values& values, uint64_t messageId = 0) {
  return "\xAB\xAB\xCC\xCC" + Message(values, messageId);
}
inline std::string Packed(const Values& values, uint64_t messageId = 0) {
  return "\xAB\xAB\xAB\xAB" + engine::Pack(engine::Packing::Gzip, Message(values, messageId));
}

// A permission to upload, as the game server gives it.
inline std::string TokenFor(const std::string& host) {
  return R"({"accessid": "key", "host": ")" + host +
         R"(", "expire": 1, "signature": "sig=", "policy": "pol", "dir": "avatar"})";
}
inline std::string TokenFor(const LoopbackServer& storage) {
  return TokenFor("127.0.0.1:" + std::to_string(storage.Port()));
}

// A player who is signed in to a game server on this machine.
struct GameServerFixture : ScriptsFixture {
  GameServerFixture() {
    Open("lua/lua.lab",
         {{"lua_Global.lua", ""},
          {"lua_nw_manager.lua",
           "return {Decode = function(form) seen = table.concat(form:GetAllKeys(), ' ') end}"}});
    game.IsForUIView = true;
    GS_ClientConfigManager::Instance()->Setpro_GameServerURL("127.0.0.1:" + std::to_string(server.Port()));
    app.Step(0);
    handlers.Init();
    network.Init();
    network.m_eContentState = NetState::NS_Normal;
  }
  ~GameServerFixture() override { GS_ClientConfigManager::Instance()->Setpro_GameServerURL("nowhere"); }

  // Game time stands still meanwhile.
  template <class Condition>
  bool StepUntil(const Condition& condition) {
    return WaitUntil([&] {
      app.Step(0);
      return condition();
    });
  }
  // Sends it and waits until its answer was handled; null when it failed.
  std::shared_ptr<NW_DataForm> Ask(const std::string& name, const NW_Params& params = {}) {
    std::shared_ptr<NW_DataForm> answer;
    const size_t failures = Failures(name);
    network.SendMessageToGameServerWithCallback(
        name,
        [&](NW_Task* task) {
          answer = task->m_kResponseData;
          return true;
        },
        params);
    EXPECT_TRUE(StepUntil([&] { return answer || Failures(name) > failures; }));
    return answer;
  }
  size_t Failures(const std::string& name) {
    const std::vector<int32_t>* times = network.m_kInterfaceLatency.Find(server.Address("/" + name));
    return times ? std::ranges::count(*times, 10001) : 0;
  }
  std::string LastBody(const std::string& name) { return server.Requests("/" + name).back().body; }
  engine::Value Run(const std::string& script) {
    return LC_LuaManager::Instance()->LuaState()->RunText(script, "test");
  }

  LoopbackServer server;
  GameMain& game = engine::SceneObject::New("GameAPP").Add<GameMain>();
  UT_TimeManager& time = engine::SceneObject::New("time").Add<UT_TimeManager>();
  engine::SceneObject& object = engine::SceneObject::New("network");
  NW_NetworkManager& network = object.Add<NW_NetworkManager>();
  NW_HandlerManager& handlers = object.Add<NW_HandlerManager>();
};
