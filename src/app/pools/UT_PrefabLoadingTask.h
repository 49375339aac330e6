#pragma once

#include "app/pools/UT_PrefabPool.h"

class AssetBundleLoadAssetOperation;

// Takes one object out of a pool whose template may have to be loaded first.
class UT_PrefabLoadingTask {
 public:
  using PrefabType = UT_PrefabPoolManager::PrefabType;
  using OnLoad = UT_PrefabPoolManager::OnLoad;
  enum class TaskState { TS_WAIT = 0, TS_LOADING = 1, TS_FINISH = 2, TS_CANCEL = 3, TS_DISPOSE = 4 };

  void Init(int iID, PrefabType ePrefabType, const std::string& kPrefabResName, OnLoad kOnLoadCallback,
            OnLoad kLuaCallback);
  void StartTask();
  void UpdateTask();
  void CancelTask() { m_eTaskState = TaskState::TS_CANCEL; }

  TaskState GetTaskState() const { return m_eTaskState; }
  int GetTaskStateInteger() const { return static_cast<int>(m_eTaskState); }

  int m_iID = 0;
  PrefabType m_ePrefabType = PrefabType::PT_LOGIC;
  std::string m_kPrefabResName;
  engine::Ref<engine::Object> m_kPrefabInstantie;  // once it was made

 private:
  void _makeInstance();

  std::shared_ptr<UT_PrefabPool> m_kPrefabPool;
  TaskState m_eTaskState = TaskState::TS_WAIT;
  std::shared_ptr<AssetBundleLoadAssetOperation> m_kPrefabObjectRequest;
  OnLoad m_kOnLoadCallback;
  OnLoad m_kOnLoadLuaCallback;
};
void Describe(engine::Class<UT_PrefabLoadingTask>& type);
