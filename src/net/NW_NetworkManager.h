#pragma once

#include <chrono>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Threads.h"
#include "engine/net/HttpRequest.h"
#include "engine/scene/Scene.h"
#include "net/NW_Param.h"
#include "net/NW_Task.h"

namespace Protocol {
struct ST_ResponForm_PB;
}

enum class NetState : int32_t {
  NS_NotContent = 0,
  NS_Normal = 1,  // signed in
  NS_TimeOut = 2,
  NS_KeyTimeOut = 3,
  NS_KickedOut = 4
};

// Talks to the login and game servers. Requests to the game server are queued: one is sent in each frame, and
// one answer is handed on to the NW_HandlerManager.
class NW_NetworkManager : public engine::Behaviour {
 public:
  static engine::Ref<NW_NetworkManager> Instance() { return engine::Single<NW_NetworkManager>(); }

  void Init();
  // Determines the user to sign in as.
  void InitConfig();

  // ---- The session
  std::string LoginServerUrl() const;
  std::string GameServerUrl() const;
  void SetGameServerUrl(const std::string& kUrl);
  // From the game server; none before a login.
  const std::optional<std::string>& SessionKey() const { return m_kServerSessionKey; }
  // With the key of a login: requests are sent from now on, unless it is empty.
  void BeginSession(std::string kKey);
  void SetSessionKey(std::optional<std::string> kKey) { m_kServerSessionKey = std::move(kKey); }
  // The player's own servers, and those that they have listed for a visit.
  bool MayHaveKey(const std::string& address) const;
  // The last answer of the server at an address; 0 before there is one.
  uint64_t LastMessageOf(const std::string& address) const;
  void SetLastMessageOf(const std::string& address, uint64_t id);
  uint64_t MessageId() const { return LastMessageOf(GameServerUrl()); }
  void SetMessageId(uint64_t id) { SetLastMessageOf(GameServerUrl(), id); }
  // A request waits for too long.
  bool IsNetBusy() const { return m_bNetIsBusy; }

  std::string m_kUserID;
  std::string m_kPassworld;
  NetState m_eContentState = NetState::NS_NotContent;
  bool m_bSending = false;   // while set, nothing is sent; ends with any exchange
  bool m_bConnected = true;  // the last exchange was a success

  // ---- Queued requests. A name with a "/" is a whole address. They are dropped unless the state is
  // NS_Normal. After a failed exchange no callback is called. A script can give one more, which is called
  // when no answer can come.
  void SendMessageToGameServer(const std::string& kName, const NW_Params& params);
  void SendMessageToGameServerBlock(const std::string& kName, const NW_Params& params);
  void SendMessageToGameServerWithCallback(const std::string& kName, NW_Task::CallBack callback,
                                           const NW_Params& params);
  void SendMessageToGameServerWithCallbackBlock(const std::string& kName, NW_Task::CallBack callback,
                                                const NW_Params& params);
  void SendMessageToGameServerLuaCallback(const std::string& kName, engine::LuaFunction callback,
                                          const NW_Params& params, engine::LuaFunction onFailed = {});

  // ---- Requests whose answer the caller waits for, and reads with NW_Helper::DecodeDataForm
  std::shared_ptr<engine::HttpRequest> SendMessageToLoginServer_Immediate(const std::string& kName,
                                                                          const NW_Params& params) const;
  std::shared_ptr<engine::HttpRequest> SendMessageToGameServer_ImmediateWeb(const std::string& kName,
                                                                            const NW_Params& params) const;
  // Returns a request that has been sent already.
  std::shared_ptr<engine::HttpRequest> SendMessageToGameServer_Immediate(const std::string& kName,
                                                                         const NW_Params& params) const;

  // Tells the player that the server can't be reached, once until the next queued request succeeds or he asks
  // for something himself.
  void TellFailure();
  // To be called with each request: one that is sent in the frame of a tap or of Enter is the player's own.
  void NoteRequest();
  void TellNextFailure() { m_bFailureTold = false; }  // for what he has asked for some frames ago

  // ---- Answers
  void UpdataLuaAssets(const std::shared_ptr<NW_DataForm>& form);  // an error in the script is thrown
  void DecodeAssetInLua(NW_Task* task) { UpdataLuaAssets(task->m_kResponseData); }
  // The server has ended the session: because somebody else signed in, or because it grew old.
  void CheckErrno(const NW_Task* task);
  // Passes an answered request on to the normal handling of answers.
  void OnDataRecived(std::shared_ptr<NW_Task> task);
  // Begins to unpack the next answer, on another thread.
  void ApplyJob();

  // ---- The pool of requests
  std::shared_ptr<NW_Task> GetTaskFromPool();
  void ReleaseTask(NW_Task* task) { task->Free(); }
  int32_t GetUnFinishList() const { return static_cast<int32_t>(m_kNetTask_UnFinishList.size()); }

  // By the requests' addresses: how many were sent, and after how many milliseconds they were answered; 10001
  // stands for a failure.
  engine::OrderedMap<std::string, int32_t> m_kInterfaceCallCount;
  engine::OrderedMap<std::string, std::vector<int32_t>> m_kInterfaceLatency;
  void ClearInterfaceLatency(const std::string& kUrl);
  // Counts a request that was answered, here and in the NW_NetMonitor.
  void RecordNetDataInfo(const NW_Task& task, const engine::HttpRequest& request);

  // How long an answer may take.
  std::chrono::milliseconds m_kTimeOut{10'000};

 private:
  friend void Describe(engine::Class<NW_NetworkManager>& type);

  // An answer that was not handed on yet.
  struct JobTask {
    std::shared_ptr<NW_Task> Task;
    std::shared_ptr<const engine::HttpResponse> ResponseData;
  };

  void OnStep() override;
  void OnLateStep() override { ApplyJob(); }

  std::string _address(const std::string& kName) const;
  // Null when nothing may be sent now.
  std::shared_ptr<NW_Task> _newTask(const std::string& kName, const NW_Params& params);
  void _queue(std::shared_ptr<NW_Task> task);
  void _useCachedForm(NW_Task& task);
  engine::Task _exchange(std::shared_ptr<NW_Task> task);
  void _failed(NW_Task& task, const engine::HttpRequest& request);
  void _handOnAnswer();
  void _handOn(std::shared_ptr<NW_Task> task, bool bTellScripts);
  void QuitApp(engine::Value::List data);

  static constexpr float m_fBusyTime = 1.5f;
  std::optional<std::string> m_kServerSessionKey;
  engine::OrderedMap<std::string, uint64_t> m_kLastMessages;  // by host and port
  bool m_bNetIsBusy = false;
  bool m_bFailureTold = false;     // to the player
  engine::LuaFunction m_kLuaFunc;  // sees every answer

  std::vector<std::shared_ptr<NW_Task>> m_kTaskPool;
  size_t iTaskPoolCurIndex = 0;  // where the next search begins
  std::deque<std::shared_ptr<NW_Task>> m_kNetTask_UnFinishList;
  // The form last sent to each address.
  engine::OrderedMap<std::string, std::shared_ptr<engine::HttpForm>> kCache_Form;

  std::deque<JobTask> m_kPopingJobTaskQueue;  // in the order in which they came
  // The first of them, while it is unpacked and once it is; the main thread waits with it for the job's end.
  bool m_bDecoding = false;
  std::string m_kDecodeEndBytesBuffer;
  std::shared_ptr<Protocol::ST_ResponForm_PB> m_kDecoded;  // null for a damaged one
  engine::Job DecodeJob;
};
