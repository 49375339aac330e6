#include "net/NW_Helper.h"

std::string NW_Helper::Bytes(uint64_t value, int size) {
  std::string bytes;
  for (int shift = (size - 1) * 8; shift >= 0; shift -= 8) bytes += static_cast<char>(value >> shift);
  return bytes;
}

uint64_t NW_Helper::Number(std::string_view bytes, size_t size) {
  if (bytes.size() < size) return 0;
  uint64_t value = 0;
  for (const char byte : bytes.substr(0, size)) value = value << 8 | static_cast<uint8_t>(byte);
  return value;
}
