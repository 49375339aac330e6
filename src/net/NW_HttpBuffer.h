#pragma once

#include <cstdint>
#include <string_view>

#include "app/log/GS_GameLog.h"

// Counts the bytes of a download while they come. Nothing in the client uses it: engine::HttpRequest counts
// its own.
class NW_HttpBuffer {
 public:
  // The server has told how many there will be.
  void ReceiveContentLength(uint64_t /*ullLength*/) { m_ullReceived = 0; }
  // False when the download is to end.
  bool ReceiveData(std::string_view kData) {
    if (kData.empty()) {
      GS_GameLog::LogError("NW_HttpBuffer :: ReceiveData - received a null/empty buffer");
      return false;
    }
    m_ullReceived += kData.size();
    return true;
  }
  uint64_t Received() const { return m_ullReceived; }

 private:
  uint64_t m_ullReceived = 0;
};
