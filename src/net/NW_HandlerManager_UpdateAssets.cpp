#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "chat/public/LC_ChatController.h"
#include "net/NW_HandlerManager.h"
#include "protocol/Chat.h"
#include "stores/AllStores.h"
#include "stores/LC_UserInfoManager.h"
#include "world/marches/LC_GlobalActionManager.h"

static void TakeChatVersions(const NW_DataForm& form) {
  constexpr const char* key = "channelInfoList";
  if (!form.HaveKey(key)) return;
  if (const auto channels = form.GetProtocolBuff<Protocol::ST_Chat_ChannelInfoList_PB>(key))
    LC_ChatController::Instance()->ReceiveChatVersion(*channels);
}

// One that fails keeps nothing from the others.
template <class F>
static void Guarded(const F& take) {
  try {
    take();
  } catch (const std::exception& error) {
    GS_GameLog::LogError(std::string("A store can't take an answer: ") + error.what());
  }
}

void NW_HandlerManager::UpdateAssets(const NW_DataForm& form, const NW_DataForm* kRequestCache) {
  const engine::Ref<GameMain> game = GameMain::Instance();
  if (!game) return;
  struct Reset {
    ~Reset() { m_bResetAssetVersion = false; }
  } const reset;
  if (form.HaveKey("force")) m_bResetAssetVersion = true;
  game->ResetLastAutoUpdateTime();

  Guarded([&] { TakeChatVersions(form); });
  ForEachStore([&]<class T, auto>(const char*, const char*) {
    Guarded([&] {
      if (const auto store = Store<T>()) store->ParseResponData(form);
    });
    // Two more take their parts in between.
    if constexpr (std::same_as<T, AS_GlobalAction>)
      Guarded([&] { LC_GlobalActionManager::Instance()->ParseMyActionResponData(form); });
    if constexpr (std::same_as<T, AS_VIP>)
      Guarded([&] {
        if (const auto league = Store<AS_League>()) league->ParseDetailResponData(form);
      });
  });
  Guarded([&] { LC_UserInfoManager::Instance()->ParseResponData(form, kRequestCache); });
}
