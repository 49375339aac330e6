#include "net/Classes.h"

#include "net/NW_HandlerManager.h"
#include "net/NW_NetworkManager.h"
#include "net/OBBDownloader.h"
#include "net/tools/DynamicDeviceClient.h"

void Describe(engine::Class<NW_Param_Base>& type) {
  type.Field<&NW_Param_Base::m_kKey>("m_kKey")
      .Method<&NW_Param_Base::GetValueString>("GetValueString")
      .Method<&NW_Param_Base::GetBytes>("GetBytes");
}
void Describe(engine::Class<NW_Param_Int>& type) {
  type.Base<NW_Param_Base>().New<std::string, int32_t>().Field<&NW_Param_Int::m_iValue>("m_iValue");
}
void Describe(engine::Class<NW_Param_UInt>& type) {
  type.Base<NW_Param_Base>().New<std::string, uint32_t>().Field<&NW_Param_UInt::m_uiValue>("m_uiValue");
}
void Describe(engine::Class<NW_Param_ULong>& type) {
  type.Base<NW_Param_Base>().New<std::string, uint64_t>().Field<&NW_Param_ULong::m_ullValue>("m_ullValue");
}
void Describe(engine::Class<NW_Param_String>& type) {
  type.Base<NW_Param_Base>().New<std::string, std::string>().Field<&NW_Param_String::m_kValue>("m_kValue");
}
void Describe(engine::Class<NW_Param_LuaPB>& type) {
  type.Base<NW_Param_Base>().New<std::string, std::string>().Field<&NW_Param_LuaPB::m_kValue>("m_kValue");
}

// Nothing for a value that is missing.
static std::optional<std::string> BytesOf(const NW_DataForm& form, const std::string& key) {
  const std::string_view bytes = form.GetBytes(key);
  return bytes.data() ? std::optional(std::string(bytes)) : std::nullopt;
}

void Describe(engine::Class<NW_DataForm>& type) {
  using T = NW_DataForm;
  type.New<>()
      .Method<&T::ReUse>("ReUse")
      .Method<&T::HaveKey>("HaveKey")
      .Method<&T::AddEntry>("AddEntry")
      .Method<&T::GetAllKeys>("GetAllKeys")
      .Method<&T::GetInt32>("GetInt32")
      .Method<&T::GetUint32>("GetUint32")
      .Method<&T::GetInt64>("GetInt64")
      .Method<&T::GetUint64>("GetUint64")
      .Method<&T::GetString>("GetString")
      .Method<&BytesOf>("GetBytes")
      .Method<&BytesOf>("GetLuaBuffer");
}

namespace engine {
static void Describe(Class<HttpForm>& type) {
  type.New<>().Method<&HttpForm::Add>("Add").Property<&HttpForm::Body>("Body");
}
// A request whose sender waits for the answer.
static void Describe(Class<HttpRequest>& type) {
  type.Method<&HttpRequest::Send>("Send")
      .Method<&HttpRequest::Abort>("Abort")
      .Property<&HttpRequest::Done>("Done")
      .Property<&HttpRequest::Succeeded>("Succeeded")
      .Property<&HttpRequest::ErrorText>("ErrorText")
      .Method<[](const HttpRequest& request) {
        const std::shared_ptr<const HttpResponse> response = request.Response();
        return response ? std::optional(response->body) : std::nullopt;
      }>("GetBytes");
}
}  // namespace engine

void Describe(engine::Class<NW_Task>& type) {
  using T = NW_Task;
  type.New<>()
      .Method<&T::ReUse>("ReUse")
      .Method<&T::CopyTask>("CopyTask")
      .Property<&T::kRequestCacheData, &T::SetkRequestCacheData>("kRequestCacheData")
      .Field<&T::m_kResponseData>("m_kResponseData")
      .Field<&T::m_fStartTime>("m_fStartTime")
      .Field<&T::m_fWaitTime>("m_fWaitTime")
      .Field<&T::m_callback>("m_callback")
      .Field<&T::m_luaCallbak>("m_luaCallbak")
      .Field<&T::m_kNetAddress>("m_kNetAddress")
      .Field<&T::m_kPostForm>("m_kPostForm")
      .Field<&T::m_kResponseError>("m_kResponseError")
      .Field<&T::m_bBlock>("m_bBlock")
      .Field<&T::m_kRequestCacheData>("m_kRequestCacheData")
      .Field<&T::m_Taskuse>("m_Taskuse");
}

void Describe(engine::Class<NW_NetworkManager>& type) {
  using T = NW_NetworkManager;
  type.Base<engine::Behaviour>()
      .StaticProperty<&T::Instance>("Instance")
      .Method<&T::Init>("Init")
      .Method<&T::InitConfig>("InitConfig")
      .Method<&T::SendMessageToLoginServer_Immediate>("SendMessageToLoginServer_Immediate")
      .Method<&T::SendMessageToGameServer_Immediate>("SendMessageToGameServer_Immediate")
      .Method<&T::SendMessageToGameServer_ImmediateWeb>("SendMessageToGameServer_ImmediateWeb")
      .Method<&T::SendMessageToGameServer>("SendMessageToGameServer")
      .Method<&T::SendMessageToGameServerBlock>("SendMessageToGameServerBlock")
      .Method<&T::SendMessageToGameServerWithCallback>("SendMessageToGameServerWithCallback")
      .Method<&T::SendMessageToGameServerWithCallbackBlock>("SendMessageToGameServerWithCallbackBlock")
      .Method<&T::SendMessageToGameServerLuaCallback>("SendMessageToGameServerLuaCallback")
      .Method<&T::UpdataLuaAssets>("UpdataLuaAssets")
      .Method<&T::GetTaskFromPool>("GetTaskFromPool")
      .Method<&T::ReleaseTask>("ReleaseTask")
      .Method<&T::ApplyJob>("ApplyJob")
      .Method<&T::DecodeAssetInLua>("DecodeAssetInLua")
      .Method<&T::OnDataRecived>("OnDataRecived")
      .Method<&T::ClearInterfaceLatency>("ClearInterfaceLatency")
      .Method<&T::GetUnFinishList>("GetUnFinishList")
      .Field<&T::m_kUserID>("m_kUserID")
      .Field<&T::m_kPassworld>("m_kPassworld")
      .Field<&T::m_eContentState>("m_eContentState")
      .Field<&T::m_ulMessageId>("m_ulMessageId")
      .Field<&T::m_bSending>("m_bSending")
      .Field<&T::m_kInterfaceCallCount>("m_kInterfaceCallCount")
      .Field<&T::m_kInterfaceLatency>("m_kInterfaceLatency")
      .Property<&T::SessionKey, &T::SetSessionKey>("SessionKey")
      .Property<&T::GameServerUrl, &T::SetGameServerUrl>("GameServerUrl")
      .Property<&T::LoginServerUrl>("LoginServerUrl")
      .Property<&T::IsNetBusy>("IsNetBusy");
}

void Describe(engine::Class<NW_HandlerManager>& type) {
  type.Base<engine::Behaviour>();
}

void RegisterNetClasses() {
  engine::Register<NW_Param_Base>("NW_Param_Base");
  engine::Register<NW_Param_Int>("NW_Param_Int");
  engine::Register<NW_Param_UInt>("NW_Param_UInt");
  engine::Register<NW_Param_ULong>("NW_Param_ULong");
  engine::Register<NW_Param_String>("NW_Param_String");
  engine::Register<NW_Param_LuaPB>("NW_Param_LuaPB");
  engine::Register<NW_DataForm>("NW_DataForm");
  engine::Register<engine::HttpForm>("HttpForm");
  engine::Register<engine::HttpRequest>("HttpRequest");
  engine::Register<NW_Task>("NW_Task");
  engine::Register<NW_NetworkManager>("NW_NetworkManager");
  engine::Register<NW_HandlerManager>("NW_HandlerManager");
  engine::Register<OBBDownloader>("OBBDownloader");
  engine::Register<DynamicDeviceClient>("DynamicDeviceClient");
}
