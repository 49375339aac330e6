#pragma once

#include <string>

namespace AssetBundles {

struct Utility {
  // Unpacks a file; false when it is missing or damaged. The output is there whole or not at all, and what
  // stood there before stays when it fails. When it can't be written, that is a std::system_error.
  static bool DecompressBrotli(const std::string& kSourceFile, const std::string& kOutputPath,
                               bool bDeleteSourceFile);
};

}  // namespace AssetBundles
