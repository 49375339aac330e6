#include "tools/mapeditor/JsonUtils.h"

#include "engine/codecs/Json.h"
#include "engine/core/ClassInfo.h"
#include "engine/platform/Files.h"
#include "tools/mapeditor/StringUtil.h"

using engine::Bounds;
using engine::Json;
using engine::Vector3;

// Null when it is missing or null.
static const Json* Find(const Json& jd, std::string_view key) {
  const auto found = jd.find(std::string(key));
  return found == jd.end() || found->is_null() ? nullptr : &*found;
}

template <class T>
static Json JsonOf(const T& value) {
  if constexpr (std::is_same_v<T, Vector3>)
    return JsonUtils::vecToStr(value);
  else if constexpr (std::is_same_v<T, Bounds>)
    return JsonUtils::ToJsonData(value);
  else
    return value;
}
template <class V>
static Json ObjectOf(const JsonUtils::Dic<V>& dic) {
  Json jd = Json::object();
  for (const auto& [key, value] : dic) jd[key] = JsonOf(value);
  return jd;
}

// ---------------------------------------------------------------- records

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
  std::visit([&](const auto* place) { jd[std::string(field.JsonParamName)] = JsonOf(*place); }, field.place);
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
  } read{jd, field.JsonParamName};
  std::visit(read, field.place);
}

Json JsonUtils::ToJsonDataList(const std::vector<IJsonData*>& list) {
  Json array = Json::array();
  for (IJsonData* record : list) array.push_back(record->ToJsonData());
  return array;
}

Json JsonUtils::ToJsonDataDic(const Dic<IJsonData*>& dic) {
  Json jd = Json::object();
  for (const auto& [key, record] : dic) jd[key] = record->ToJsonData();
  return jd;
}

std::vector<const Json*> JsonUtils::Items(const Json& jd) {
  std::vector<const Json*> items;
  for (const Json& item : jd) items.push_back(&item);
  return items;
}

// ---------------------------------------------------------------- values of an object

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

int64_t JsonUtils::ReadMember(const Json& jd, std::string_view key, const engine::EnumInfo* type,
                              int64_t defaultValue) {
  const std::string text = ReadString(jd, key);
  const auto number = engine::ReadNumber<int64_t>(text);
  const int64_t* member = type ? type->ValueOf(text) : nullptr;
  return member ? *member : number && type && type->NameOf(*number) ? *number : defaultValue;
}

Vector3 JsonUtils::ReadVec3(const Json& jd, std::string_view key, const Vector3& defaultValue) {
  const Json* value = Find(jd, key);
  return value ? JsonToVec3(*value) : defaultValue;
}

template <class T>
static T ReadText(const Json& jd, std::string_view key, const T& defaultValue, T (*parse)(std::string_view)) {
  const Json* value = Find(jd, key);
  return value ? parse(engine::TextOf(*value)) : defaultValue;
}
engine::Vector2 JsonUtils::ReadVector2(const Json& jd, std::string_view key, engine::Vector2 defaultValue) {
  return ReadText(jd, key, defaultValue, StringUtil::StringToVector2);
}
Vector3 JsonUtils::ReadVector3(const Json& jd, std::string_view key, const Vector3& defaultValue) {
  return ReadText(jd, key, defaultValue, StringUtil::StringToVector3);
}
engine::Vector4 JsonUtils::ReadVector4(const Json& jd, std::string_view key,
                                       const engine::Vector4& defaultValue) {
  return ReadText(jd, key, defaultValue, StringUtil::StringToVector4);
}
engine::Color JsonUtils::ReadColor(const Json& jd, std::string_view key, const engine::Color& defaultValue) {
  return ReadText(jd, key, defaultValue, StringUtil::StringToColor4);
}

JsonUtils::Dic<std::string> JsonUtils::ReadDic(const Json& jd, std::string_view key) {
  Dic<std::string> dic;
  if (const Json* value = Find(jd, key))
    for (const auto& [name, content] : value->items()) dic.Set(name, engine::TextOf(content));
  return dic;
}

Json JsonUtils::ReadJsonData(const Json& jd, std::string_view key) {
  const Json* value = Find(jd, key);
  return value ? *value : Json();
}

// ---------------------------------------------------------------- whole values

Json JsonUtils::ReadJsonFile(const std::string& path) {
  return engine::ReadJson(engine::Files::Read(path));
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

Bounds JsonUtils::JsonToBounds(const Json& jd) {
  return {ReadVec3(jd, "center"), ReadVec3(jd, "size") / 2};
}

template <class F>
static auto ListOf(const Json& jd, const F& read) {
  std::vector<decltype(read(jd))> list;
  for (const Json& item : jd) list.push_back(read(item));
  return list;
}
std::vector<std::string> JsonUtils::ToStringList(const Json& jd) {
  return ListOf(jd, engine::TextOf);
}
std::vector<Vector3> JsonUtils::ToVec3List(const Json& jd) {
  return ListOf(jd, JsonToVec3);
}
std::vector<Bounds> JsonUtils::ToBoundsList(const Json& jd) {
  return ListOf(jd, JsonToBounds);
}

Json JsonUtils::ToJsonData(const Bounds& bound) {
  return {{"center", vecToStr(bound.center)}, {"size", vecToStr(bound.Size())}};
}
Json JsonUtils::ToJsonData(const engine::Rect& rect) {
  return {{"x", rect.x}, {"y", rect.y}, {"width", rect.width}, {"height", rect.height}};
}
Json JsonUtils::ToJsonData(const Dic<std::string>& dic) {
  return ObjectOf(dic);
}
Json JsonUtils::ToJsonData(const Dic<int32_t>& dic) {
  return ObjectOf(dic);
}
Json JsonUtils::ToJsonData(const Dic<float>& dic) {
  return ObjectOf(dic);
}
Json JsonUtils::ToJsonData(const Dic<bool>& dic) {
  return ObjectOf(dic);
}
Json JsonUtils::ToJsonData(const Dic<Vector3>& dic) {
  return ObjectOf(dic);
}
