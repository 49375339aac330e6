#pragma once

#include "chat/private/LC_SingleChatController.h"
#include "chat/public/LC_ChatController.h"
#include "engine/core/BackgroundWork.h"
#include "net/PlayerFixture.h"
#include "server/GameServer.h"
#include "stores/player/AS_UserInfo.h"

// Ann, whose chat requests are answered by the sandbox's game server.
struct ChatFixture : PlayerFixture {
  ChatFixture() {
    engine::Clock::LetRealTimeFollowFrames(true);
    for (const char* name :
         {"getdata", "getdirtydata", "getchattitlelist", "getchatreplylist", "addchattitle", "addchatreply",
          "addpraise", "addfollow", "removefollow", "translate", "getPrivateChats", "getNewPrivateChat",
          "addPrivateChat", "removePrivateChat", "sendLeagueGroupMail", "getuserlistsimpleinfo"})
      Connect(name);
    server.On("/sentinel", {.body = Plain({})});
    SignIn("Ann");
  }
  ~ChatFixture() override { engine::Clock::LetRealTimeFollowFrames(false); }

  void Connect(const std::string& name) {
    server.On("/" + name, [sandbox = sandbox, name](const LoopbackServer::Request& request) {
      Fields fields;
      for (const std::string_view pair : engine::Split(request.body, '&')) {
        const std::string key(pair.substr(0, pair.find('=')));
        fields.emplace(key, request.Field(key).value_or(""));
      }
      return LoopbackServer::Answer{.body = sandbox->Play(name, fields)};
    });
  }
  void SignIn(const std::string& name) {
    network.BeginSession(Ask("getdata", {NW_Param::String("uid", name)})->GetString("skey"));
  }
  // Until all that was sent has been answered and handled, or has failed.
  void Settle() {
    do {
      app.Step(0);
      engine::BackgroundWork::WaitUntilIdle();
    } while (network.GetUnFinishList() > 0);
    Ask("sentinel");
  }
  // Another player's request.
  void As(const std::string& player, const std::string& name, const Fields& fields) {
    sandbox->WithWorld([&](World& world) {
      const int64_t now = engine::WallClock::UtcMilliseconds() / 1000;
      Answer answer;
      Rules::All().Apply(name, {fields, Rules::All().Enter(world, player, now), world, now, answer});
    });
  }
  size_t Count(const std::string& name) { return server.Requests("/" + name).size(); }
  std::string Last(const std::string& name, const std::string& field) {
    return server.Requests("/" + name).back().Field(field).value_or("");
  }

  std::shared_ptr<GameServer> sandbox = std::make_shared<GameServer>(BuildPaths::Package(), "");
};
