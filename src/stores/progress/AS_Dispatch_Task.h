#pragma once

#include <memory>
#include <vector>

#include "protocol/Task.h"
#include "stores/AS_Base.h"

// The tasks that heroes are sent on.
class AS_Dispatch_Task : public AS_Base {
 public:
  void ReUse() override { m_kDispatchTaskList.clear(); }

  int32_t GetCanRewardTaskCount() const;

  std::vector<std::shared_ptr<Protocol::ST_DispatchTaskEntry_PB>> m_kDispatchTaskList;
  uint64_t m_ulLastRefreshTime = 0;

 private:
  bool _takeAnswer(const NW_DataForm& form) override;
};
