#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// One row of the content server's file "list.txt".
struct GS_DownloadFile {
  void ReadConfig(std::string_view kLine);

  std::string m_kBundleName;  // as it came; may be any text
  uint64_t m_ulFileSize = 0;  // as served
  std::string m_kFileMD5Code;
};
