#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "protocol/GamePBSerializer.h"

// How values travel: numbers with their highest byte first, messages in the protocol's form.
struct NW_Helper {
  static std::string SerializeInt32(int32_t iValue) { return SerializeUint32(static_cast<uint32_t>(iValue)); }
  static std::string SerializeUint32(uint32_t uiValue) { return Bytes(uiValue, 4); }
  static std::string SerializeInt64(int64_t llValue) {
    return SerializeUint64(static_cast<uint64_t>(llValue));
  }
  static std::string SerializeUint64(uint64_t ullValue) { return Bytes(ullValue, 8); }
  template <class M>
  static std::string SerializeProtocol(const M& kMessage) {
    return GamePBSerializer::Encode(kMessage);
  }

  // 0 for fewer bytes than the number has.
  static int32_t DeserializeInt32(std::string_view kBytes) { return static_cast<int32_t>(Number(kBytes, 4)); }
  static uint32_t DeserializeUint32(std::string_view kBytes) {
    return static_cast<uint32_t>(Number(kBytes, 4));
  }
  static int64_t DeserializeInt64(std::string_view kBytes) { return static_cast<int64_t>(Number(kBytes, 8)); }
  static uint64_t DeserializeUint64(std::string_view kBytes) { return Number(kBytes, 8); }
  // Null, with an error in the log, for bytes that are no such message.
  template <class M>
  static std::shared_ptr<M> DeserializeProtocol(std::string_view kBytes) {
    try {
      return GamePBSerializer::Decode<M>(kBytes);
    } catch (const engine::WireError&) {
      engine::Log::Error(
          engine::Concat("Can't Decode PB ", GamePBSerializer::TypeName(GamePBSerializer::GetKeyImpl<M>())));
      return nullptr;
    }
  }

 private:
  static std::string Bytes(uint64_t value, int size);
  static uint64_t Number(std::string_view bytes, size_t size);
};
