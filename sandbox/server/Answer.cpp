#include "server/Answer.h"

#include "engine/codecs/Compression.h"
#include "protocol/GamePBSerializer.h"

void AddTo(Protocol::ST_ResponForm_PB& form, std::string key, std::string bytes) {
  const auto pair = std::make_shared<Protocol::ST_ResponPair_PB>();
  pair->key = std::move(key);
  pair->value = std::move(bytes);
  form.valueList.push_back(pair);
}

std::string Answer::Encode(uint64_t id) {
  static constexpr uint32_t plain = 0xABABCCCC, packed = 0xABABABAB;
  static constexpr size_t longest = 1024;  // that isn't worth packing
  form_.messageId = id;
  const std::string bytes = GamePBSerializer::Encode(form_);
  if (bytes.size() <= longest) return Bytes(plain, 4) + bytes;
  return Bytes(packed, 4) + engine::Pack(engine::Packing::Gzip, bytes);
}

std::string Answer::Bytes(uint64_t number, size_t size) {
  std::string bytes(size, '\0');
  for (size_t i = size; i-- > 0; number >>= 8) bytes[i] = static_cast<char>(number);
  return bytes;
}
