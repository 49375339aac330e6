#include "app/GameMain.h"
#include "chat/public/LC_ChatController.h"
#include "launcher/log/GS_GameLog.h"
#include "net/NW_HandlerManager.h"
#include "protocol/Chat.h"
#include "stores/AllStores.h"
#include "stores/LC_UserInfoManager.h"
#include "world/LC_GlobalActionManager.h"

namespace {

struct Answer {
  const NW_DataForm& form;
  const NW_DataForm* request;  // null when it isn't known what was sent
  const ClientStores& stores;
};

void TakeChatVersions(const Answer& answer) {
  constexpr const char* key = "channelInfoList";
  if (!answer.form.HaveKey(key)) return;
  if (const auto channels = answer.form.GetProtocolBuff<Protocol::ST_Chat_ChannelInfoList_PB>(key))
    LC_ChatController::Instance()->ReceiveChatVersion(*channels);
}

template <auto store>
void Take(const Answer& answer) {
  if (const auto taker = answer.stores.*store) taker->ParseResponData(answer.form);
}

// Whoever takes a part of the player's state out of an answer, in their order: later ones read what earlier
// ones hold.
constexpr void (*receivers[])(const Answer&) = {
    TakeChatVersions,
    Take<&ClientStores::m_kAS_UserInfo>,
    Take<&ClientStores::m_kAS_Resource>,
    Take<&ClientStores::m_kAS_Building>,
    Take<&ClientStores::m_kAS_LocalAction>,
    Take<&ClientStores::m_kAS_GlobalAction>,
    [](const Answer& answer) { LC_GlobalActionManager::Instance()->ParseMyActionResponData(answer.form); },
    Take<&ClientStores::m_kAS_Unit>,
    Take<&ClientStores::m_kAS_TeamConfig>,
    Take<&ClientStores::m_kAS_Research>,
    Take<&ClientStores::m_kAS_Mail>,
    Take<&ClientStores::m_kAS_Fortress>,
    Take<&ClientStores::m_kAS_Item>,
    Take<&ClientStores::m_kAS_InjuredUnit>,
    Take<&ClientStores::m_kAS_League>,
    Take<&ClientStores::m_kAS_LeagueExtra>,
    Take<&ClientStores::m_kAS_Chat>,
    Take<&ClientStores::m_kAS_Hero>,
    Take<&ClientStores::m_kAS_Prison>,
    Take<&ClientStores::m_kAS_CharExp>,
    Take<&ClientStores::m_kAS_Task>,
    Take<&ClientStores::m_KAS_Active_Task>,
    Take<&ClientStores::m_kAS_Dispatch_Task>,
    Take<&ClientStores::m_kAS_Vip>,
    [](const Answer& answer) {
      if (const auto league = answer.stores.m_kAS_League) league->ParseDetailResponData(answer.form);
    },
    Take<&ClientStores::m_kAS_Market>,
    Take<&ClientStores::m_kAS_MainCityEvent>,
    Take<&ClientStores::m_kAS_Statue>,
    Take<&ClientStores::m_kAS_Radar>,
    Take<&ClientStores::m_kAS_CardPool>,
    Take<&ClientStores::m_kAS_CommanderFashion>,
    Take<&ClientStores::m_kAS_BeginngerTutorial>,
    Take<&ClientStores::m_kAS_Talent>,
    Take<&ClientStores::m_kAS_DailyAward>,
    Take<&ClientStores::m_kAS_Attribute>,
    Take<&ClientStores::m_kAS_Statics>,
    Take<&ClientStores::m_kAs_KillWildMonster>,
    Take<&ClientStores::m_kAS_Account>,
    Take<&ClientStores::m_kAS_MiracleWar>,
    Take<&ClientStores::m_kAS_LeagueVersion>,
    Take<&ClientStores::m_kAS_BlackMarket>,
    Take<&ClientStores::m_kAS_LeagueBox>,
    Take<&ClientStores::m_kAS_Supply>,
    Take<&ClientStores::m_kAS_Defense>,
    Take<&ClientStores::m_kAS_MainCitySkin>,
    Take<&ClientStores::m_kAS_Walfare>,
    Take<&ClientStores::m_kAS_BeginnerMission>,
    Take<&ClientStores::m_kAS_Equipment>,
    Take<&ClientStores::m_kAS_PushMap>,
    Take<&ClientStores::m_kAS_CharBasic>,
    [](const Answer& answer) {
      LC_UserInfoManager::Instance()->ParseResponData(answer.form, answer.request);
    },
};

}  // namespace

void NW_HandlerManager::UpdateAssets(const NW_DataForm& form, const NW_DataForm* kRequestCache) {
  const engine::Ref<GameMain> game = GameMain::Instance();
  if (!game) return;
  struct Reset {
    ~Reset() { m_bResetAssetVersion = false; }
  } const reset;
  if (form.HaveKey("force")) m_bResetAssetVersion = true;
  game->ResetLastAutoUpdateTime();

  const Answer answer{form, kRequestCache, *game};
  for (const auto take : receivers) {
    // One that fails keeps nothing from the others.
    try {
      take(answer);
    } catch (const std::exception& error) {
      GS_GameLog::LogError(std::string("A store can't take an answer: ") + error.what());
    }
  }
}
