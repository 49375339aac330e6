/*
 * Converts with OpenSSL's block functions, which work in whole groups of 3 bytes and 4 digits; the
 * code around them sizes the results and deals with the filling.
 */
#include "engine/codecs/Base64.h"

#include <openssl/evp.h>

namespace engine {
namespace {

const unsigned char* Bytes(std::string_view text) {
  return reinterpret_cast<const unsigned char*>(text.data());
}

unsigned char* Room(std::string& text) {
  return reinterpret_cast<unsigned char*>(text.data());
}

}  // namespace

std::string ToBase64(std::string_view bytes) {
  // Rounds up to whole groups: 4 bytes give (4 + 2) / 3 * 4 = 8 digits.
  std::string text((bytes.size() + 2) / 3 * 4, '\0');
  EVP_EncodeBlock(Room(text), Bytes(bytes), bytes.size());  // writes the closing zero over the text's own
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  const size_t filling = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  const std::string_view digits = text.substr(0, text.size() - filling);
  // EVP_DecodeBlock would skip white space at the start, so the digits are tested first. This also
  // refuses a "=" before the filling.
  if (text.size() % 4 != 0 || digits.find_first_not_of(alphabet) != std::string_view::npos)
    return std::nullopt;
  std::string bytes(text.size() / 4 * 3, '\0');
  if (EVP_DecodeBlock(Room(bytes), Bytes(text), text.size()) < 0) return std::nullopt;
  // The filling was decoded as zero bytes: "QQ==" gives three bytes, of which only "A" stays.
  bytes.resize(bytes.size() - filling);
  return bytes;
}

}  // namespace engine
