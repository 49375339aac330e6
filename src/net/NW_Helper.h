#pragma once

#include <chrono>
#include <cstdint>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "app/log/GS_GameLog.h"
#include "engine/codecs/Base64.h"
#include "engine/net/HttpForm.h"
#include "protocol/GamePBSerializer.h"

namespace Protocol {
struct ST_ResponForm_PB;
}
namespace engine {
class HttpRequest;
}
class NW_DataForm;
struct NW_Params;

// How requests and answers look on the wire. Numbers stand there with their highest byte first.
class NW_Helper {
 public:
  // ---- Requests. After the caller's fields come those that tie the request to the player, as far as the
  // server at that address may know them.
  static std::shared_ptr<engine::HttpForm> EncodeHttpUrlEncodeForm(const std::string& address,
                                                                   const NW_Params& params);
  static std::shared_ptr<engine::HttpForm> EncodeWebForm(const std::string& address,
                                                         const NW_Params& params) {
    return EncodeHttpUrlEncodeForm(address, params);
  }
  // What is kept of a request until its answer was handled. Throws when two fields have one name.
  static std::shared_ptr<NW_DataForm> EncodeDataForm(const NW_Params& params);

  // ---- Answers. They begin with a number that tells whether the rest is packed.
  static constexpr uint32_t QuorvaneGzipOff = 0xABABCCCC;
  static constexpr uint32_t QuorvaneGzipON = 0xABABABAB;
  static constexpr uint64_t MostUnpackedBytes = 64 << 20;
  // The whole answer of a request that the caller has sent. Throws when it is damaged. The next request to
  // that server tells it that this one has arrived.
  static std::shared_ptr<NW_DataForm> DecodeDataForm(const engine::HttpRequest& request);
  // Its two steps. The first may run on any thread; `unpacked` is memory that it uses.
  static std::shared_ptr<Protocol::ST_ResponForm_PB> DecodeDataBuffer(std::string_view body,
                                                                      std::string& unpacked);
  static std::shared_ptr<NW_DataForm> DecodeDataToForm(const std::string& address,
                                                       Protocol::ST_ResponForm_PB& answer);

  // ---- Single values
  static std::string SerializeInt32(int32_t value) { return SerializeUint32(static_cast<uint32_t>(value)); }
  static std::string SerializeUint32(uint32_t value);
  static std::string SerializeInt64(int64_t value) { return SerializeUint64(static_cast<uint64_t>(value)); }
  static std::string SerializeUint64(uint64_t value);
  static std::string SerializeString(std::string_view text) { return std::string(text); }
  // 0 when there are too few bytes; of more, the last ones count.
  static int16_t DeserializeInt16(std::string_view bytes);
  static int32_t DeserializeInt32(std::string_view bytes);
  static uint32_t DeserializeUint32(std::string_view bytes);
  static int64_t DeserializeInt64(std::string_view bytes);
  static uint64_t DeserializeUint64(std::string_view bytes);
  static std::string DeserializeString(std::string_view bytes) { return std::string(bytes); }

  // ---- Messages. One that can't be written or read is logged and gives none.
  template <class T>
  static std::optional<std::string> SerializeProtocol(const T& message) {
    std::optional<std::string> bytes = Encode(message);
    if (!bytes) GS_GameLog::LogError("Can't Encode PB " + TypeName<T>());
    return bytes;
  }
  // Empty when it can't be written.
  template <class T>
  static std::string SerializeProtocolBase64(const T& message) {
    return engine::ToBase64(Encode(message).value_or(std::string()));
  }
  template <class T>
  static std::shared_ptr<T> DeserializeProtocol(std::string_view bytes) {
    return Decode<T>(bytes, TypeName<T>());
  }
  // Throws when the text is no Base64.
  template <class T>
  static std::shared_ptr<T> DeserializeProtocolBase64(std::string_view text) {
    const std::optional<std::string> bytes = engine::FromBase64(text);
    if (!bytes) throw std::invalid_argument("this is no Base64: " + std::string(text));
    return Decode<T>(*bytes, text);
  }

  // ---- The time since 1970
  static int64_t GetCurrentUnixTimestampMillis();
  static int64_t GetCurrentUnixTimestampSeconds() { return GetCurrentUnixTimestampMillis() / 1000; }
  using Date = std::chrono::sys_time<std::chrono::milliseconds>;
  static Date DateTimeFromUnixTimestampMillis(int64_t ms) { return Date(std::chrono::milliseconds(ms)); }
  static Date DateTimeFromUnixTimestampSeconds(int64_t s) { return Date(std::chrono::seconds(s)); }

 private:
  template <class T>
  static std::string TypeName() {
    return std::string(GamePBSerializer::TypeName(Protocol::serializerKey<T>));
  }
  template <class T>
  static std::optional<std::string> Encode(const T& message) {
    try {
      return GamePBSerializer::Encode(message);
    } catch (const engine::WireError&) {
      return std::nullopt;
    }
  }
  template <class T>
  static std::shared_ptr<T> Decode(std::string_view bytes, std::string_view name) {
    try {
      return GamePBSerializer::Decode<T>(bytes);
    } catch (const engine::WireError&) {
      GS_GameLog::LogError("Can't Decode PB " + std::string(name));
      return nullptr;
    }
  }
};
