#include "launcher/bundles/Utility.h"

#include <filesystem>

#include "engine/codecs/Compression.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"

using engine::Files;

namespace AssetBundles {

static constexpr uint64_t largestFile = uint64_t{4} << 30;
static constexpr int damaged = 0;  // as the library calls it

bool Utility::DecompressBrotli(const std::string& kSourceFile, const std::string& kOutputPath,
                               bool bDeleteSourceFile) {
  if (!Files::Exists(kSourceFile)) return false;
  try {
    Files::Write(kOutputPath, engine::Unpack(engine::Packing::Brotli, Files::Read(kSourceFile), largestFile));
  } catch (const std::exception&) {
    const std::string name = std::filesystem::path(kSourceFile).filename().string();
    engine::Log::Error(engine::Concat("Decompress file:", name, " error,error code:", damaged));
    return false;
  }
  if (bDeleteSourceFile) Files::Delete(kSourceFile);
  return true;
}

}  // namespace AssetBundles
