#pragma once

#include "config/LC_DBHelper.h"
#include "config/LC_DBManager.h"
#include "net/GameServerFixture.h"
#include "protocol/Alliance.h"
#include "stores/AllStores.h"
#include "support/FillTable.h"

// Player 1 of alliance 10, whose server knows every alliance n as "[Tn]Name n".
struct AllianceFixture : GameServerFixture {
  static constexpr char leagueRequest[] = "/getLeagueSimpleInfoList";

  AllianceFixture() {
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    game._initAssets();
    Store<AS_UserInfo>()->SetUserID(1);
    Store<AS_League>()->m_kLeagueAsset.leagueID = 10;
    KnowAlliances();
  }
  ~AllianceFixture() override { LC_DBManager::CreateInstance(nullptr); }

  void KnowAlliances() {
    server.On(leagueRequest, [](const LoopbackServer::Request& request) {
      Protocol::ST_League_Simple_Info_List list;
      const auto asked = GamePBSerializer::Decode<Protocol::ST_Uint64List_PB>(
          engine::FromBase64(request.Field("league_id_list").value()).value());
      for (const uint64_t id : asked->list) {
        const auto& info =
            list.simpleInfoList.emplace_back(std::make_shared<Protocol::ST_League_Simple_Info>());
        info->leagueID = id;
        info->shortName = "T" + std::to_string(id);
        info->name = "Name " + std::to_string(id);
      }
      return LoopbackServer::Answer{Plain({{"league_simple_info_list", GamePBSerializer::Encode(list)}})};
    });
  }
  // Until so many requests for alliances have been answered, and the answers handled.
  void Settle(size_t requests = 1) {
    ASSERT_TRUE(StepUntil([&] {
      const auto* answers = network.m_kInterfaceLatency.Find(server.Address(leagueRequest));
      return answers && answers->size() >= requests && network.GetUnFinishList() == 0;
    }));
    server.On("/ping", {Plain({})});
    Ask("ping");
  }
  size_t LeagueRequests() const { return server.Requests(leagueRequest).size(); }
  static const LC_DBManager& tables() { return *LC_DBManager::Instance(); }
};
