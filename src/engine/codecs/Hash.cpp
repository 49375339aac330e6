#include "engine/codecs/Hash.h"

#include <openssl/evp.h>

#include <stdexcept>

namespace engine {

std::string Md5Text(std::string_view bytes) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, EVP_md5(), nullptr))
    throw std::runtime_error("MD5 is not available");
  return HexText({reinterpret_cast<const char*>(digest), size});
}

std::string HexText(std::string_view bytes) {
  std::string text;
  for (const unsigned char byte : bytes) {
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

}  // namespace engine
