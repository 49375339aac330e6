#include "util/JsonUtils.h"

#include "engine/codecs/Json.h"

using engine::Bounds;
using engine::Json;
using engine::Vector3;

// Null when it is missing or null.
static const Json* Find(const Json& jd, std::string_view key) {
  const auto found = jd.find(std::string(key));
  return found == jd.end() || found->is_null() ? nullptr : &*found;
}

Json JsonUtils::AutoToJsonData(IJsonData& tar) {
  Json jd = Json::object();
  for (const JsonField& field : tar.JsonFields()) FieldToJson(field, jd);
  return jd;
}

IJsonData* JsonUtils::AutoReadJsonData(IJsonData& tar, const Json& jd) {
  for (const JsonField& field : tar.JsonFields()) JsonToField(field, jd);
  return &tar;
}

void JsonUtils::FieldToJson(const JsonField& field, Json& jd) {
  Json& value = jd[std::string(field.name)];
  std::visit(
      [&]<class T>(const T* place) {
        if constexpr (std::is_same_v<T, Vector3>)
          value = vecToStr(*place);
        else if constexpr (std::is_same_v<T, Bounds>)
          value = ToJsonData(*place);
        else
          value = *place;
      },
      field.place);
}

void JsonUtils::JsonToField(const JsonField& field, const Json& jd) {
  struct {
    const Json& jd;
    std::string_view key;
    void operator()(std::string* text) const { *text = ReadString(jd, key); }
    void operator()(int32_t* number) const { *number = ReadInt(jd, key); }
    void operator()(float* number) const { *number = ReadFloat(jd, key); }
    void operator()(bool* flag) const { *flag = ReadBool(jd, key); }
    void operator()(Vector3* vector) const { *vector = ReadVec3(jd, key); }
    void operator()(Bounds* bounds) const {
      const Json* value = Find(jd, key);
      *bounds = value ? JsonToBounds(*value) : Bounds();
    }
  } read{jd, field.name};
  std::visit(read, field.place);
}

Json JsonUtils::ToJsonDataList(const std::vector<IJsonData*>& list) {
  Json array = Json::array();
  for (IJsonData* record : list) array.push_back(record->ToJsonData());
  return array;
}

std::string JsonUtils::ReadString(const Json& jd, std::string_view key, std::string_view defaultValue) {
  const Json* value = Find(jd, key);
  return value ? engine::TextOf(*value) : std::string(defaultValue);
}

int32_t JsonUtils::ReadInt(const Json& jd, std::string_view key, int32_t defaultValue) {
  const Json* value = Find(jd, key);
  return value ? engine::NumberOf<int32_t>(*value).value_or(defaultValue) : defaultValue;
}

float JsonUtils::ReadFloat(const Json& jd, std::string_view key, float defaultValue) {
  const Json* value = Find(jd, key);
  return value ? engine::NumberOf<float>(*value).value_or(defaultValue) : defaultValue;
}

bool JsonUtils::ReadBool(const Json& jd, std::string_view key, bool defaultValue) {
  const Json* value = Find(jd, key);
  if (!value) return defaultValue;
  const std::string text = engine::TextOf(*value);
  return text == "true" || text == "True" || text == "TRUE" || text == "是";
}

Vector3 JsonUtils::ReadVec3(const Json& jd, std::string_view key, const Vector3& defaultValue) {
  const Json* value = Find(jd, key);
  return value ? JsonToVec3(*value) : defaultValue;
}

Json JsonUtils::ReadJsonData(const Json& jd, std::string_view key) {
  const Json* value = Find(jd, key);
  return value ? *value : Json();
}

std::string JsonUtils::vecToStr(const Vector3& vec) {
  return engine::FixedText(vec.x, 3) + "," + engine::FixedText(vec.y, 3) + "," + engine::FixedText(vec.z, 3);
}

Vector3 JsonUtils::JsonToVec3(const Json& jd) {
  return StringToVector3(engine::TextOf(jd));
}

Vector3 JsonUtils::StringToVector3(std::string_view str) {
  const auto parts = engine::Split(str, ',');
  if (parts.size() < 3) throw std::invalid_argument("a vector needs three numbers");
  return {engine::ParseNumber<float>(parts[0]), engine::ParseNumber<float>(parts[1]),
          engine::ParseNumber<float>(parts[2])};
}

Json JsonUtils::ToJsonData(const Bounds& bound) {
  return {{"center", vecToStr(bound.center)}, {"size", vecToStr(bound.Size())}};
}

Bounds JsonUtils::JsonToBounds(const Json& jd) {
  return {ReadVec3(jd, "center"), ReadVec3(jd, "size") / 2};
}
