#pragma once

#include "engine/core/Asset.h"

namespace engine {

// Text or any other bytes: scripts, tables, messages. DestroyNow(asset) frees it at once.
class TextAsset : public Asset {
 public:
  explicit TextAsset(std::string bytes) : bytes_(std::move(bytes)) {}

  const std::string& Bytes() const { return bytes_; }
  // Without the byte order mark that some editors write.
  std::string Text() const;

 private:
  friend void Describe(Class<TextAsset>& type);
  std::string bytes_;
};

}  // namespace engine
