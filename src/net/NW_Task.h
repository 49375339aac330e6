#pragma once

#include <memory>

#include "engine/core/Callback.h"
#include "net/NW_DataForm.h"

// A request to a server, with its answer once that is there.
class NW_Task {
 public:
  std::shared_ptr<NW_DataForm> m_kResponseData = std::make_shared<NW_DataForm>();
  engine::Callback<bool(NW_Task*)> m_callback;  // when the answer is handled
};
