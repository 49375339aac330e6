#include "net/login/LC_ReLogin.h"

#include "app/GameMain.h"
#include "app/log/GS_GameLog.h"
#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/net/HttpRequest.h"
#include "engine/scene/App.h"
#include "net/NW_NetworkManager.h"
#include "net/accounts/LC_SdkManager.h"
#include "net/login/PlayerRequests.h"
#include "protocol/Player.h"
#include "stores/player/AS_UserInfo.h"
#include "ui/core/UI_TipManager.h"

using Protocol::LoginReCode;

static constexpr int32_t textNoConnection = 20001091;

// None when the answer is damaged.
static std::shared_ptr<NW_DataForm> Decode(const engine::HttpRequest& request) {
  try {
    return NW_Helper::DecodeDataForm(request);
  } catch (const std::exception& error) {
    GS_GameLog::LogError(error.what());
    return nullptr;
  }
}

static bool __reLoginParsePlayerData(const NW_DataForm& form) {
  if (form.GetUint32("status") == static_cast<uint32_t>(LoginReCode::LRC_FORBID)) {
    NW_NetworkManager::Instance()->SetSessionKey(std::nullopt);
    NW_NetworkManager::Instance()->m_eContentState = NetState::NS_NotContent;
    LC_ReLogin::ShowUnableConnectTips(textNoConnection);
    return false;
  }
  int32_t version = 0;
  return form.GetProtocolBuffWithVersion<Protocol::ST_CharBasic_PB>("as_charbasic", version) &&
         Store<AS_UserInfo>();
}

// The user's id, or none when the login server doesn't let the player in.
static engine::Task AskLoginServer(std::shared_ptr<std::optional<std::string>> user) {
  const NW_NetworkManager& network = *NW_NetworkManager::Instance();
  LC_SdkManager& sdk = *LC_SdkManager::Instance();
  std::string secret;
  const std::string token = sdk.GetIdToken(sdk.m_kCurSdkType(), secret);
  const NW_Params fields = {NW_Param::String("username", network.m_kUserID),
                            NW_Param::String("password", network.m_kPassworld),
                            NW_Param::UInt("logintype", sdk.m_kCurLoginType()),
                            NW_Param::String("idtoken", token), NW_Param::String("secret", secret)};
  const auto request = network.SendMessageToLoginServer_Immediate("quicklogin", fields);
  request->Send();
  co_await request;
  if (!request->Succeeded()) {
    GS_GameLog::LogError(engine::Concat("Login Fail :", request->ErrorText(), " @ ",
                                        NW_NetworkManager::Instance()->LoginServerUrl()));
    co_return;
  }
  const std::shared_ptr<NW_DataForm> form = Decode(*request);
  if (!form) co_return;
  const auto status = static_cast<LoginReCode>(form->GetUint32("status"));
  const bool isClosed =
      status == LoginReCode::LRC_Server_Upgrading || status == LoginReCode::LRC_Server_Offline;
  if (!isClosed && status != LoginReCode::LRC_Ok) {
    GS_GameLog::LogError("Relogin error!");
    co_return;
  }
  if (isClosed) LC_ReLogin::ShowUnableConnectTips(textNoConnection);
  *user = form->GetString("uid");
}

static engine::Task AskGameServer(std::string user) {
  NW_Params fields = PlayerDataFields(NW_Param::String("uid", user),
                                      static_cast<uint32_t>(GameMain::Instance()->m_LanguageId));
  fields.resize(21);  // up to the resolution
  const auto request = NW_NetworkManager::Instance()->SendMessageToGameServer_ImmediateWeb("getdata", fields);
  request->Send();
  co_await request;
  if (!request->Succeeded()) {
    if (request->Response()) GS_GameLog::LogError(request->Response()->message);
    co_return;
  }
  const std::shared_ptr<NW_DataForm> form = Decode(*request);
  if (form && __reLoginParsePlayerData(*form))
    NW_NetworkManager::Instance()->BeginSession(form->GetString("skey"));
  else
    GS_GameLog::LogError("Server Error");
}

engine::Task LC_ReLogin::ReLogin() {
  if (m_bInLoginState) co_return;
  struct Mark {
    Mark() { m_bInLoginState = true; }
    ~Mark() { m_bInLoginState = false; }
  };
  const Mark mark;
  const auto user = std::make_shared<std::optional<std::string>>();
  engine::Task login = AskLoginServer(user);
  co_await login;
  if (!user->has_value()) co_return;
  engine::Task game = AskGameServer(user->value());
  co_await game;
}

void LC_ReLogin::ShowUnableConnectTips(int32_t languageId) {
  UI_TipManager::Instance()->ShowModalTpsWithCloseBtnCallback(LC_DBHelper::GetString(languageId),
                                                              &LC_ReLogin::OnUnableConnectToServer, {},
                                                              &LC_ReLogin::OnUnConnectUIClose);
}

void LC_ReLogin::OnUnableConnectToServer(engine::Value::List) {
  engine::App::Current().Quit();
}

void LC_ReLogin::OnUnConnectUIClose() {
  engine::App::Current().Quit();
}
