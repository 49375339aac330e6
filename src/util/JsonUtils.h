#pragma once

#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/Math.h"

namespace engine {
using Json = nlohmann::ordered_json;
}

// A field of a record that is kept as JSON, by its key.
struct JsonField {
  using Place = std::variant<std::string*, int32_t*, float*, bool*, engine::Vector3*, engine::Bounds*>;
  std::string_view name;
  Place place;
};

// A record that goes to JSON and back.
struct IJsonData {
  virtual ~IJsonData() = default;
  virtual engine::Json ToJsonData() = 0;
  virtual IJsonData* ReadJsonData(const engine::Json& jd) = 0;

  virtual std::vector<JsonField> JsonFields() = 0;
};

// Records and vectors as JSON. Readers take an object and a key; they give their default when it is missing
// or null. A vector is a text such as "1.500,0.000,-2.250"; one that can't be read throws
// std::invalid_argument.
struct JsonUtils {
  using Json = engine::Json;

  static Json AutoToJsonData(IJsonData& tar);
  // Fields that the object doesn't have become zero or empty.
  static IJsonData* AutoReadJsonData(IJsonData& tar, const Json& jd);
  static void FieldToJson(const JsonField& field, Json& jd);
  static void JsonToField(const JsonField& field, const Json& jd);
  static Json ToJsonDataList(const std::vector<IJsonData*>& list);

  static std::string ReadString(const Json& jd, std::string_view key, std::string_view defaultValue = {});
  static int32_t ReadInt(const Json& jd, std::string_view key, int32_t defaultValue = 0);
  static float ReadFloat(const Json& jd, std::string_view key, float defaultValue = 0);
  static bool ReadBool(const Json& jd, std::string_view key, bool defaultValue = false);
  static engine::Vector3 ReadVec3(const Json& jd, std::string_view key,
                                  const engine::Vector3& defaultValue = {});
  static Json ReadJsonData(const Json& jd, std::string_view key);

  static std::string vecToStr(const engine::Vector3& vec);
  static engine::Vector3 JsonToVec3(const Json& jd);
  static engine::Vector3 StringToVector3(std::string_view str);
  static Json ToJsonData(const engine::Bounds& bound);
  static engine::Bounds JsonToBounds(const Json& jd);
};
