#pragma once

#include <string>

namespace AssetBundles {

struct Utility {
  // Unpacks a file. The output is there whole or not at all; what stood there before stays when it fails.
  static bool DecompressBrotli(const std::string& kSourceFile, const std::string& kOutputPath,
                               bool bDeleteSourceFile);
};

}  // namespace AssetBundles
