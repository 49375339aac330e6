#include "net/NW_NetworkManager.h"

#include <algorithm>

#include "app/GameMain.h"
#include "app/lua/LC_LuaComponent.h"
#include "app/scenes/UT_CoroutineManager.h"
#include "app/time/UT_TimeManager.h"
#include "engine/core/Class.h"
#include "engine/input/Input.h"
#include "engine/platform/Device.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/App.h"
#include "launcher/config/GS_ClientConfigManager.h"
#include "net/NW_HandlerManager.h"
#include "net/NW_NetMonitor.h"
#include "net/accounts/LC_AccountController.h"
#include "protocol/Account.h"
#include "protocol/Common.h"
#include "ui/core/UI_Manager.h"
#include "ui/core/UI_TipManager.h"
#include "ui/screens/UISystem_DebugConsole.h"
#include "world/data/LC_WorldManager.h"

using engine::HttpRequest;
using engine::Ref;

static constexpr const char* dialog = "UI_SYSTEM_COMMON_TIPS_CSHARPE";
static constexpr int32_t textNoConnection = 11000441;
static constexpr int32_t textSignedInElsewhere = 11100088;
static constexpr int32_t failedLatency = 10001;
static constexpr size_t maxLoggedBody = 1000;

static double Now() {
  return UT_TimeManager::Instance()->GetProcessTime();
}

void NW_NetworkManager::Init() {
  for (int i = 0; i < 3; ++i) m_kTaskPool.push_back(std::make_shared<NW_Task>());
  m_kInterfaceCallCount.Clear();
  m_kInterfaceLatency.Clear();
  m_eContentState = NetState::NS_NotContent;
  InitConfig();
  m_kNetTask_UnFinishList.clear();
  m_bNetIsBusy = false;

  LC_LuaComponent& script = Owner()->Add<LC_LuaComponent>();
  script.Initilize("lua_nw_manager");
  m_kLuaFunc = script.GetLuaFunction("Decode");
  if (!m_kLuaFunc) GS_GameLog::LogError("can't find decode func for lua_nw_manager");
}

void NW_NetworkManager::InitConfig() {
  const auto prefer = [this](const std::string& id) {
    if (!id.empty()) m_kUserID = id;
  };
  m_kUserID = engine::Device::Current().id;
  prefer(LC_AccountController::Instance()->BindAccoundUUID());
  prefer(engine::Preferences::Shared().GetText("username"));
  if (const Ref<GameMain> game = GameMain::Instance(); game && game->IsGMConsole)
    prefer(UISystem_DebugConsole::CHANGED_USERID_DEBUG);
  m_kPassworld = GS_ClientConfigManager::Instance()->pro_Passowrd();
}

std::string NW_NetworkManager::LoginServerUrl() const {
  return GS_ClientConfigManager::Instance()->pro_LoginServerURL();
}
std::string NW_NetworkManager::GameServerUrl() const {
  return GS_ClientConfigManager::Instance()->pro_GameServerURL();
}
void NW_NetworkManager::SetGameServerUrl(const std::string& kUrl) {
  GS_ClientConfigManager::Instance()->Setpro_GameServerURL(kUrl);
}

void NW_NetworkManager::BeginSession(std::string kKey) {
  m_eContentState = kKey.empty() ? NetState::NS_NotContent : NetState::NS_Normal;
  SetSessionKey(std::move(kKey));
}

// "10.0.0.7:8080"
static std::string HostOf(std::string_view address) {
  constexpr std::string_view scheme = "://";
  if (const size_t end = address.find(scheme); end != address.npos)
    address.remove_prefix(end + scheme.size());
  return std::string(address.substr(0, address.find('/')));
}

bool NW_NetworkManager::MayHaveKey(const std::string& address) const {
  const std::string host = HostOf(address);
  return host == HostOf(GameServerUrl()) || host == HostOf(LoginServerUrl()) ||
         std::ranges::any_of(LC_WorldManager::Instance()->GetServerList(),
                             [&](const auto& listed) { return listed->sAddr == host; });
}

uint64_t NW_NetworkManager::LastMessageOf(const std::string& address) const {
  const uint64_t* id = m_kLastMessages.Find(HostOf(address));
  return id ? *id : 0;
}
void NW_NetworkManager::SetLastMessageOf(const std::string& address, uint64_t id) {
  m_kLastMessages.Set(HostOf(address), id);
}

void NW_NetworkManager::ClearInterfaceLatency(const std::string& kUrl) {
  if (std::vector<int32_t>* times = m_kInterfaceLatency.Find(kUrl)) times->clear();
}

// ---------------------------------------------------------------- the pool

std::shared_ptr<NW_Task> NW_NetworkManager::GetTaskFromPool() {
  const size_t count = m_kTaskPool.size();
  for (size_t i = 0; i < count; ++i) {
    const size_t index = (i + iTaskPoolCurIndex) % count;
    if (m_kTaskPool[index]->m_Taskuse) continue;
    iTaskPoolCurIndex = (index + 1) % count;
    m_kTaskPool[index]->m_Taskuse = true;
    return m_kTaskPool[index];
  }
  m_kTaskPool.push_back(std::make_shared<NW_Task>());
  m_kTaskPool.back()->m_Taskuse = true;
  return m_kTaskPool.back();
}

// ---------------------------------------------------------------- queued requests

std::string NW_NetworkManager::_address(const std::string& kName) const {
  return kName.find('/') == std::string::npos ? GameServerUrl() + "/" + kName : kName;
}

std::shared_ptr<NW_Task> NW_NetworkManager::_newTask(const std::string& kName, const NW_Params& params) {
  if (m_eContentState != NetState::NS_Normal) return nullptr;
  const std::shared_ptr<NW_Task> task = GetTaskFromPool();
  try {
    task->ReUse();
    task->m_kNetAddress = _address(kName);
    task->m_kPostForm = NW_Helper::EncodeHttpUrlEncodeForm(task->m_kNetAddress, params);
    task->SetkRequestCacheData(NW_Helper::EncodeDataForm(params));
    return task;
  } catch (const std::exception& error) {
    task->Free();
    GS_GameLog::LogError("The request " + kName + " can't be sent: " + error.what());
    return nullptr;
  }
}

void NW_NetworkManager::_queue(std::shared_ptr<NW_Task> task) {
  NoteRequest();
  m_bNetIsBusy = false;
  task->m_fStartTime = Now();
  m_kNetTask_UnFinishList.push_back(std::move(task));
}

// A request that is repeated all the time isn't encoded anew each time.
void NW_NetworkManager::_useCachedForm(NW_Task& task) {
  const auto isSame = [](const engine::HttpForm::Field& a, const engine::HttpForm::Field& b) {
    return a.name == b.name && a.value == b.value;
  };
  std::shared_ptr<engine::HttpForm>* cached = kCache_Form.Find(task.m_kNetAddress);
  if (!cached) {
    kCache_Form.Add(task.m_kNetAddress, task.m_kPostForm);
  } else if (std::ranges::equal((*cached)->Fields(), task.m_kPostForm->Fields(), isSame)) {
    task.m_kPostForm = *cached;
  } else {
    *cached = task.m_kPostForm;
    if (kCache_Form.Size() > 100) kCache_Form.Clear();
  }
}

void NW_NetworkManager::SendMessageToGameServer(const std::string& kName, const NW_Params& params) {
  const std::shared_ptr<NW_Task> task = _newTask(kName, params);
  if (!task) return;
  _useCachedForm(*task);
  _queue(task);
}

void NW_NetworkManager::SendMessageToGameServerBlock(const std::string& kName, const NW_Params& params) {
  SendMessageToGameServerWithCallbackBlock(kName, {}, params);
}

void NW_NetworkManager::SendMessageToGameServerWithCallback(const std::string& kName,
                                                            NW_Task::CallBack callback,
                                                            const NW_Params& params) {
  const std::shared_ptr<NW_Task> task = _newTask(kName, params);
  if (!task) return;
  task->m_callback = std::move(callback);
  _queue(task);
}

void NW_NetworkManager::SendMessageToGameServerWithCallbackBlock(const std::string& kName,
                                                                 NW_Task::CallBack callback,
                                                                 const NW_Params& params) {
  const std::shared_ptr<NW_Task> task = _newTask(kName, params);
  if (!task) return;
  task->m_bBlock = true;
  task->m_callback = std::move(callback);
  _queue(task);
}

void NW_NetworkManager::SendMessageToGameServerLuaCallback(const std::string& kName,
                                                           engine::LuaFunction callback,
                                                           const NW_Params& params,
                                                           engine::LuaFunction onFailed) {
  const std::shared_ptr<NW_Task> task = _newTask(kName, params);
  if (!task) {
    onFailed();
    return;
  }
  task->m_luaCallbak = std::move(callback);
  task->m_luaOnFailed = std::move(onFailed);
  _queue(task);
}

// ---------------------------------------------------------------- requests of callers who wait themselves

static std::shared_ptr<HttpRequest> NewPost(const std::string& address, const NW_Params& params) {
  const std::shared_ptr<HttpRequest> request =
      HttpRequest::Post(address, NW_Helper::EncodeHttpUrlEncodeForm(address, params));
  request->options.cache = false;
  request->options.keepAlive = false;
  return request;
}

std::shared_ptr<HttpRequest> NW_NetworkManager::SendMessageToLoginServer_Immediate(
    const std::string& kName, const NW_Params& params) const {
  return NewPost(LoginServerUrl() + "/" + kName, params);
}

std::shared_ptr<HttpRequest> NW_NetworkManager::SendMessageToGameServer_ImmediateWeb(
    const std::string& kName, const NW_Params& params) const {
  return NewPost(_address(kName), params);
}

std::shared_ptr<HttpRequest> NW_NetworkManager::SendMessageToGameServer_Immediate(
    const std::string& kName, const NW_Params& params) const {
  const std::string address = _address(kName);
  const std::shared_ptr<HttpRequest> request =
      HttpRequest::Post(address, NW_Helper::EncodeWebForm(address, params));
  size_t size = request->Form()->Body().size();
  for (const auto& [name, value] : request->Headers()) size += name.size() + value.size();
  NW_NetMonitor::Instance()->RecordMsg_UpLoad(request->Address(), static_cast<int32_t>(size));
  request->Send();
  return request;
}

// ---------------------------------------------------------------- frames

// There is no way on from it, so it comes back when the back key or anything else has closed it.
static void ShowSignedInElsewhere(const UI_TipManager::TipsCallBack& quit) {
  const Ref<UI_TipManager> tips = UI_TipManager::Instance();
  if (tips && !UI_Manager::Instance()->IsUIOpened(dialog))
    tips->ShowModalTips(textSignedInElsewhere, quit, quit);
}

void NW_NetworkManager::OnStep() {
  NW_NetMonitor::Instance()->Update(Now());
  _handOnAnswer();
  if (m_eContentState == NetState::NS_KickedOut)
    ShowSignedInElsewhere(engine::Bind<&NW_NetworkManager::QuitApp>(this));
  if (m_kNetTask_UnFinishList.empty()) return;
  const std::shared_ptr<NW_Task> next = m_kNetTask_UnFinishList.front();
  if (m_bSending || m_eContentState == NetState::NS_KeyTimeOut || m_eContentState == NetState::NS_KickedOut) {
    if (Now() - next->m_fStartTime > m_fBusyTime) m_bNetIsBusy = true;
    return;
  }
  m_kNetTask_UnFinishList.pop_front();
  RunTask(_exchange(next));
}

engine::Task NW_NetworkManager::_exchange(std::shared_ptr<NW_Task> task) {
  const std::string& address = task->m_kNetAddress;
  std::shared_ptr<engine::HttpForm> form = task->m_kPostForm;
  if (!form || form->Body().empty()) {
    GS_GameLog::LogWarning(address);
    form = nullptr;
  }
  const std::shared_ptr<HttpRequest> request = HttpRequest::Post(address, form);
  request->options.timeout = m_kTimeOut;
  ++m_kInterfaceCallCount[address];
  request->Send();
  co_await request;

  m_bSending = false;
  m_bConnected = request->Succeeded();
  if (!m_bConnected) {
    _failed(*task, *request);
    TellFailure();
    co_return;
  }
  m_bFailureTold = false;
  RecordNetDataInfo(*task, *request);
  m_kPopingJobTaskQueue.push_back({task, request->Response()});
}

void NW_NetworkManager::NoteRequest() {
  const engine::Input& input = engine::Input::Current();
  if (input.IsButtonReleased(0) || input.IsPressed(engine::Key::Enter)) m_bFailureTold = false;
}

void NW_NetworkManager::TellFailure() {
  const Ref<UI_TipManager> tips = UI_TipManager::Instance();
  if (m_bFailureTold || !tips || !tips->TakesTips()) return;
  m_bFailureTold = true;
  tips->RegisterTipTask(textNoConnection);
}

void NW_NetworkManager::RecordNetDataInfo(const NW_Task& task, const HttpRequest& request) {
  const double latency = (Now() - task.m_fStartTime) * 1000;
  m_kInterfaceLatency[request.Address()].push_back(static_cast<int32_t>(latency));
  NW_NetMonitor& monitor = *NW_NetMonitor::Instance();
  const size_t sent = request.Form() ? request.Form()->Body().size() : 0;
  monitor.RecordMsg_UpLoad(request.Address(), static_cast<int32_t>(sent));
  monitor.RecordAnswer(request.Address(), request, task.m_fStartTime);
}

void NW_NetworkManager::_failed(NW_Task& task, const HttpRequest& request) {
  const std::shared_ptr<const engine::HttpResponse> response = request.Response();
  if (!response || response->IsSuccess()) {
    task.m_kResponseError = engine::NameOf(request.GetState());
  } else {
    task.m_kResponseError = "Request finished Successfully, but the server sent an error. Status Code: " +
                            std::to_string(response->status) + "-" + response->message +
                            " Message: " + response->body.substr(0, maxLoggedBody);
    GS_GameLog::LogError("Request Error " + task.m_kNetAddress + " " + *task.m_kResponseError);
  }
  m_kInterfaceLatency[task.m_kNetAddress].push_back(failedLatency);
  task.Handle([&] { task.m_luaOnFailed(); });
  task.Free();
}

// ---------------------------------------------------------------- answers

void NW_NetworkManager::ApplyJob() {
  if (m_bDecoding || m_kPopingJobTaskQueue.empty()) return;
  m_bDecoding = true;
  DecodeJob = engine::Job::Schedule([this, answer = m_kPopingJobTaskQueue.front().ResponseData] {
    try {
      m_kDecoded = NW_Helper::DecodeDataBuffer(answer->body, m_kDecodeEndBytesBuffer);
    } catch (const std::exception&) {
      m_kDecoded = nullptr;
    }
  });
}

void NW_NetworkManager::_handOnAnswer() {
  if (!m_bDecoding || !DecodeJob.Finished()) return;
  m_bDecoding = false;
  const JobTask answer = std::move(m_kPopingJobTaskQueue.front());
  m_kPopingJobTaskQueue.pop_front();
  const std::shared_ptr<Protocol::ST_ResponForm_PB> decoded = std::move(m_kDecoded);
  const bool isEmpty = answer.ResponseData->body.empty();
  // What can't be read, or names one value twice, is handed on as an empty answer.
  answer.Task->m_kResponseData = std::make_shared<NW_DataForm>();
  try {
    if (decoded && !isEmpty)
      answer.Task->m_kResponseData = NW_Helper::DecodeDataToForm(answer.Task->m_kNetAddress, *decoded);
  } catch (const std::invalid_argument&) {
  }
  _handOn(answer.Task, !isEmpty);
}

void NW_NetworkManager::OnDataRecived(std::shared_ptr<NW_Task> task) {
  _handOn(std::move(task), true);
}

void NW_NetworkManager::_handOn(std::shared_ptr<NW_Task> task, bool bTellScripts) {
  if (bTellScripts) task->Handle([&] { DecodeAssetInLua(task.get()); });
  task->Handle([&] { CheckErrno(task.get()); });
  NW_HandlerManager::Instance()->AddTask(std::move(task));
}

void NW_NetworkManager::UpdataLuaAssets(const std::shared_ptr<NW_DataForm>& form) {
  m_kLuaFunc(form);
}

void NW_NetworkManager::CheckErrno(const NW_Task* task) {
  const std::shared_ptr<NW_DataForm> answer = task->m_kResponseData;
  if (m_eContentState != NetState::NS_Normal || !answer || !answer->HaveKey("errno")) return;
  const uint32_t error = answer->GetUint32("errno");
  if (error == 3) {
    m_eContentState = NetState::NS_KickedOut;
    // The notice takes the place of an open question.
    if (const Ref<UI_Manager> screens = UI_Manager::Instance()) screens->UnLoadUISystem(dialog);
  } else if (error == 2) {
    m_eContentState = NetState::NS_KeyTimeOut;
    UT_CoroutineManager::Instance()->StartCast(GameMain::UnloadAll());
  }
}

void NW_NetworkManager::QuitApp(engine::Value::List) {
  engine::App::Current().Quit();
}

void Describe(engine::Class<NW_NetworkManager>& type) {
  using T = NW_NetworkManager;
  type.Base<engine::Behaviour>()
      .Scriptable()
      .StaticProperty<&T::Instance>()
      .Method<&T::Init>()
      .Method<&T::InitConfig>()
      .Method<&T::SendMessageToLoginServer_Immediate>()
      .Method<&T::SendMessageToGameServer_Immediate>()
      .Method<&T::SendMessageToGameServer_ImmediateWeb>()
      .Method<&T::SendMessageToGameServer>()
      .Method<&T::SendMessageToGameServerBlock>()
      .Method<&T::SendMessageToGameServerWithCallback>()
      .Method<&T::SendMessageToGameServerWithCallbackBlock>()
      .Method<&T::SendMessageToGameServerLuaCallback>()
      .Method<&T::UpdataLuaAssets>()
      .Method<&T::GetTaskFromPool>()
      .Method<&T::ReleaseTask>()
      .Method<&T::ApplyJob>()
      .Method<&T::DecodeAssetInLua>()
      .Method<&T::OnDataRecived>()
      .Method<&T::ClearInterfaceLatency>()
      .Method<&T::GetUnFinishList>()
      .Field<&T::m_kUserID>()
      .Field<&T::m_kPassworld>()
      .Field<&T::m_eContentState>()
      .Property<&T::MessageId, &T::SetMessageId>("m_ulMessageId")
      .Field<&T::m_bSending>()
      .Field<&T::m_kInterfaceCallCount>()
      .Field<&T::m_kInterfaceLatency>()
      .Property<&T::SessionKey, &T::SetSessionKey>()
      .Property<&T::GameServerUrl, &T::SetGameServerUrl>()
      .Property<&T::LoginServerUrl>()
      .Property<&T::IsNetBusy>();

  // An answer is parsed where it is unpacked, so one buffer has both names. The job must be done with it.
  static constexpr auto read = [](const T& network) {
    network.DecodeJob.Wait();
    return network.m_kDecodeEndBytesBuffer;
  };
  static constexpr auto write = [](T& network, std::string bytes) {
    network.DecodeJob.Wait();
    network.m_kDecodeEndBytesBuffer = std::move(bytes);
  };
  // How many of its bytes are an answer that waits to be handed on, and where that starts.
  static constexpr auto cells = [](const T& network) {
    return std::vector{network.m_bDecoding ? static_cast<int32_t>(read(network).size()) : 0, 0};
  };
  type.Property<read, write>("m_kDecodeEndBytesBuffer")
      .Property<read, write>("m_DecodeDataArray")
      .Property<cells>("m_kDecodeEndByteSizeBuffer");
}
