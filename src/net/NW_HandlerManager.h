#pragma once

#include <deque>
#include <string>

#include "engine/scene/Scene.h"
#include "net/NW_Task.h"

// Hands the answers of the game server to those who wait for them, one in each frame: to the caller's
// callback, to the handler of the request's name, to the stores, and last to the caller's script.
class NW_HandlerManager : public engine::Behaviour {
 public:
  using _handler = engine::Callback<void(NW_Task*)>;

  static engine::Ref<NW_HandlerManager> Instance() { return engine::Single<NW_HandlerManager>(); }

  void Init();
  // By the last part of the request's address; a new one takes the place of the old one.
  void _registerHandler(const std::string& kName, _handler handler);

  void AddTask(std::shared_ptr<NW_Task> task) { m_kTaskList.push_back(std::move(task)); }
  int32_t GetTaskCount() const { return static_cast<int32_t>(m_kTaskList.size()); }
  // The named handler, and the stores.
  void ProcessMsg(NW_Task* task);

  // Offers an answer to all stores, with what was sent for it, if that is known.
  static void UpdateAssets(const NW_DataForm& form, const NW_DataForm* kRequestCache);
  // While set, the stores take values of any version.
  static inline bool m_bResetAssetVersion = false;

 private:
  void _registerHandlers();  // those of the game (NW_HandlerManager_Handlers.cpp)

  friend void Describe(engine::Class<NW_HandlerManager>& type);

  void OnStep() override;

  engine::OrderedMap<std::string, _handler> m_kHandlerMap;
  std::deque<std::shared_ptr<NW_Task>> m_kTaskList;
};
