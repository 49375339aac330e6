#pragma once

#include "util/CommonUtil.h"

namespace orvikP {

// Parts of path names. "\" counts as "/". Nothing in the editor uses it.
struct FileUtil : private CommonUtil {
  using CommonUtil::GetFileName;
  using CommonUtil::GetFilePostfix;
  using CommonUtil::GetFolderPath;
};

}  // namespace orvikP
