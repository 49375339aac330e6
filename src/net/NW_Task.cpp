#include "net/NW_Task.h"

void NW_Task::ReUse() {
  const bool inUse = m_Taskuse;
  *this = {};
  m_Taskuse = inUse;
}

void NW_Task::Free() {
  m_callback = {};
  m_luaCallbak.Release();
  m_Taskuse = false;
}

void NW_Task::SetkRequestCacheData(std::shared_ptr<NW_DataForm> form) {
  m_kRequestCacheData = std::move(form);
  if (m_kRequestCacheData)
    m_kRequestCacheData->AddEntry("request_timestamp",
                                  NW_Helper::SerializeInt64(NW_Helper::GetCurrentUnixTimestampMillis()));
}
