#include "net/NW_Task.h"

#include "engine/core/Class.h"
#include "engine/core/SharedRecords.h"

void NW_Task::ReUse() {
  const bool inUse = m_Taskuse;
  *this = NW_Task();
  m_Taskuse = inUse;
}

void NW_Task::Free() {
  m_callback = {};
  m_luaCallbak.Release();
  m_luaOnFailed.Release();
  m_Taskuse = false;
}

void NW_Task::SetkRequestCacheData(std::shared_ptr<NW_DataForm> form) {
  m_kRequestCacheData = std::move(form);
  if (m_kRequestCacheData)
    m_kRequestCacheData->AddEntry("request_timestamp",
                                  NW_Helper::SerializeInt64(NW_Helper::GetCurrentUnixTimestampMillis()));
}

void Describe(engine::Class<NW_Task>& type) {
  using T = NW_Task;
  engine::ShareRecords<T>();
  type.Scriptable()
      .New<>()
      .Method<&T::ReUse>()
      .Method<&T::CopyTask>()
      .Property<&T::kRequestCacheData, &T::SetkRequestCacheData>()
      .AllowNil()
      .Field<&T::m_kResponseData>()
      .Field<&T::m_fStartTime>()
      .Field<&T::m_fWaitTime>()
      .Field<&T::m_callback>()
      .Field<&T::m_luaCallbak>()
      .Field<&T::m_kNetAddress>()
      .Field<&T::m_kPostForm>()
      .AllowNil()
      .Field<&T::m_kResponseError>()
      .Field<&T::m_bBlock>()
      .Field<&T::m_kRequestCacheData>()
      .Field<&T::m_Taskuse>();
}
