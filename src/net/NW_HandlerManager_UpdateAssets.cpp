#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "chat/public/LC_ChatController.h"
#include "net/NW_HandlerManager.h"
#include "protocol/Chat.h"
#include "stores/AllStores.h"
#include "stores/LC_UserInfoManager.h"
#include "world/marches/LC_GlobalActionManager.h"

namespace {

struct Answer {
  const NW_DataForm& form;
  const NW_DataForm* request;  // null when it isn't known what was sent
};

void TakeChatVersions(const Answer& answer) {
  constexpr const char* key = "channelInfoList";
  if (!answer.form.HaveKey(key)) return;
  if (const auto channels = answer.form.GetProtocolBuff<Protocol::ST_Chat_ChannelInfoList_PB>(key))
    LC_ChatController::Instance()->ReceiveChatVersion(*channels);
}

template <class T>
void Take(const Answer& answer) {
  if (const auto taker = Store<T>()) taker->ParseResponData(answer.form);
}

// Whoever takes a part of the player's state out of an answer, in their order: later ones read what earlier
// ones hold.
constexpr void (*receivers[])(const Answer&) = {
    TakeChatVersions,
    Take<AS_UserInfo>,
    Take<AS_Resource>,
    Take<AS_Building>,
    Take<AS_LocalAction>,
    Take<AS_GlobalAction>,
    [](const Answer& answer) { LC_GlobalActionManager::Instance()->ParseMyActionResponData(answer.form); },
    Take<AS_Unit>,
    Take<AS_TeamConfig>,
    Take<AS_Research>,
    Take<AS_Mail>,
    Take<AS_Fortress>,
    Take<AS_Item>,
    Take<AS_InjuredUnit>,
    Take<AS_League>,
    Take<AS_LeagueExtra>,
    Take<AS_Chat>,
    Take<AS_Hero>,
    Take<AS_Prison>,
    Take<AS_CharExp>,
    Take<AS_Task>,
    Take<AS_Active_Task>,
    Take<AS_Dispatch_Task>,
    Take<AS_VIP>,
    [](const Answer& answer) {
      if (const auto league = Store<AS_League>()) league->ParseDetailResponData(answer.form);
    },
    Take<AS_Market>,
    Take<AS_MainCityEvent>,
    Take<AS_Statue>,
    Take<AS_Radar>,
    Take<AS_CardPool>,
    Take<AS_CommanderFashion>,
    Take<AS_BeginnerTutorial>,
    Take<AS_Talent>,
    Take<AS_DailyAward>,
    Take<AS_Attribute>,
    Take<AS_Statics>,
    Take<AS_KillWildMontser>,
    Take<AS_Account>,
    Take<AS_MiracleWar>,
    Take<AS_LeagueVersion>,
    Take<AS_BlackMarket>,
    Take<AS_LeagueBox>,
    Take<AS_Supply>,
    Take<AS_Defense>,
    Take<AS_MainCitySkin>,
    Take<AS_Walfare>,
    Take<AS_BeginnerMission>,
    Take<AS_Equipment>,
    Take<AS_PushMap>,
    Take<AS_CharBasic>,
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

  const Answer answer{form, kRequestCache};
  for (const auto take : receivers) {
    // One that fails keeps nothing from the others.
    try {
      take(answer);
    } catch (const std::exception& error) {
      GS_GameLog::LogError(std::string("A store can't take an answer: ") + error.what());
    }
  }
}
