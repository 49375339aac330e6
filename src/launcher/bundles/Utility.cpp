#include "launcher/bundles/Utility.h"

#include <algorithm>
#include <filesystem>

#include "engine/codecs/Compression.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"

using engine::Files;

namespace AssetBundles {

static constexpr int damaged = 0;  // as the library calls it

// Real content packs to more than a hundredth, unless it is small.
static uint64_t MaxUnpackedSize(uint64_t packedSize) {
  return std::min<uint64_t>((16 << 20) + 100 * packedSize, 1 << 30);
}

bool Utility::DecompressBrotli(const std::string& kSourceFile, const std::string& kOutputPath,
                               bool bDeleteSourceFile) {
  if (!Files::Exists(kSourceFile)) return false;
  const std::string packed = Files::Read(kSourceFile);
  std::string content;
  try {
    content = engine::Unpack(engine::Packing::Brotli, packed, MaxUnpackedSize(packed.size()));
  } catch (const std::exception&) {
    const std::string name = std::filesystem::path(kSourceFile).filename().string();
    engine::Log::Error(engine::Concat("Decompress file:", name, " error,error code:", damaged));
    return false;
  }
  Files::Write(kOutputPath, content);
  if (bDeleteSourceFile) Files::Delete(kSourceFile);
  return true;
}

}  // namespace AssetBundles
