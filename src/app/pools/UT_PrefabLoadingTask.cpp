#include "app/pools/UT_PrefabLoadingTask.h"

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "launcher/bundles/AssetBundleManager.h"

using engine::Concat;
using engine::Log;

void UT_PrefabLoadingTask::Init(int iID, PrefabType ePrefabType, const std::string& kPrefabResName,
                                OnLoad kOnLoadCallback, OnLoad kLuaCallback) {
  m_iID = iID;
  m_ePrefabType = ePrefabType;
  m_kPrefabResName = kPrefabResName;
  m_kOnLoadCallback = std::move(kOnLoadCallback);
  m_kOnLoadLuaCallback = std::move(kLuaCallback);
}

void UT_PrefabLoadingTask::StartTask() {
  m_kPrefabPool = UT_PrefabPoolManager::Instance()->FindPool(m_ePrefabType, m_kPrefabResName);
  if (!m_kPrefabPool) {
    Log::Error(Concat("Can't Find Prefab Pool:", UT_PrefabPoolManager::NameOf(m_ePrefabType), "|",
                      m_kPrefabResName));
    m_eTaskState = TaskState::TS_DISPOSE;
  } else if (m_kPrefabPool->m_kPrefabObject) {
    _makeInstance();
  } else {
    m_kPrefabObjectRequest = AssetBundleManager::Instance()->LoadAssetAsync(
        m_kPrefabPool->m_kResType, m_kPrefabPool->m_kPrefabResName, nullptr);
    m_eTaskState = TaskState::TS_LOADING;
  }
}

void UT_PrefabLoadingTask::UpdateTask() {
  const bool isCancelled = m_eTaskState == TaskState::TS_CANCEL;
  if (!isCancelled && m_eTaskState != TaskState::TS_LOADING) return;
  if (!m_kPrefabObjectRequest) {
    m_eTaskState = TaskState::TS_DISPOSE;
    return;
  }
  if (isCancelled) m_kPrefabObjectRequest->Stop();
  if (!m_kPrefabObjectRequest->IsDone()) return;
  if (isCancelled) {
    m_eTaskState = TaskState::TS_DISPOSE;
    return;
  }
  // Another task may have loaded the template meanwhile.
  if (engine::Object* prefab = m_kPrefabObjectRequest->GetAsset()) m_kPrefabPool->SetPrefabObject(prefab);
  _makeInstance();
}

void UT_PrefabLoadingTask::_makeInstance() {
  m_kPrefabInstantie = m_kPrefabPool->Alloc(true, nullptr, true, false);
  if (!m_kPrefabInstantie) {
    Log::Error(Concat("Can't Alloc Prefab Instance:", UT_PrefabPoolManager::NameOf(m_ePrefabType), "|",
                      m_kPrefabResName));
    m_eTaskState = TaskState::TS_DISPOSE;
    return;
  }
  // First of all, so that a failing callback isn't called again in the next frame.
  m_eTaskState = TaskState::TS_FINISH;
  for (OnLoad* callback : {&m_kOnLoadCallback, &m_kOnLoadLuaCallback}) {
    try {
      std::exchange(*callback, {})(m_kPrefabInstantie);
    } catch (const std::exception& error) {
      Log::Write(Log::Kind::Exception, error.what());
    }
  }
}

void Describe(engine::Class<UT_PrefabLoadingTask>& type) {
  using T = UT_PrefabLoadingTask;
  using enum T::TaskState;
  type.Scriptable()
      .Enum<TS_WAIT, TS_LOADING, TS_FINISH, TS_CANCEL, TS_DISPOSE>()
      .Field<&T::m_iID>()
      .Field<&T::m_ePrefabType>()
      .Field<&T::m_kPrefabResName>()
      .Field<&T::m_kPrefabInstantie>()
      .Method<&T::Init>()
      .Method<&T::StartTask>()
      .Method<&T::UpdateTask>()
      .Method<&T::CancelTask>()
      .Method<&T::GetTaskState>()
      .Method<&T::GetTaskStateInteger>()
      .New<>();
}
