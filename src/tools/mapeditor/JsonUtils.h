#pragma once

#include <concepts>
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/codecs/Text.h"
#include "engine/core/Convert.h"
#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"

namespace engine {
using Json = nlohmann::ordered_json;
}

// A field of a record that is kept as JSON, by its key.
struct JsonField {
  using Place = std::variant<std::string*, int32_t*, float*, bool*, engine::Vector3*, engine::Bounds*>;
  std::string_view JsonParamName;
  Place place;
};

// A record that goes to JSON and back.
struct IJsonData {
  virtual ~IJsonData() = default;
  virtual engine::Json ToJsonData() = 0;
  virtual IJsonData* ReadJsonData(const engine::Json& jd) = 0;

  virtual std::vector<JsonField> JsonFields() = 0;
};

// Records, maps and vectors as JSON. Readers take an object and a key; they give their default when it is
// missing or null. A vector is a text such as "1.500,0.000,-2.250"; one that can't be read throws
// std::invalid_argument.
struct JsonUtils {
  using Json = engine::Json;
  template <class V>
  using Dic = engine::OrderedMap<std::string, V>;

  // ---- Records

  static Json AutoToJsonData(IJsonData& tar);
  // Fields that the object doesn't have become zero or empty.
  static IJsonData* AutoReadJsonData(IJsonData& tar, const Json& jd);
  static void FieldToJson(const JsonField& field, Json& jd);
  static void JsonToField(const JsonField& field, const Json& jd);
  static Json ToJsonDataList(const std::vector<IJsonData*>& list);
  static Json ToJsonDataDic(const Dic<IJsonData*>& dic);

  template <std::derived_from<IJsonData> T>
  static T ToItemVO(const Json& jd) {
    T item;
    item.ReadJsonData(jd);
    return item;
  }
  template <std::derived_from<IJsonData> T>
  static std::vector<T> ToItemVOList(const Json& jd) {
    std::vector<T> list;
    for (const Json* item : Items(jd)) list.push_back(ToItemVO<T>(*item));
    return list;
  }

  // ---- Values of an object

  static std::string ReadString(const Json& jd, std::string_view key, std::string_view defaultValue = {});
  static int32_t ReadInt(const Json& jd, std::string_view key, int32_t defaultValue = 0);
  static float ReadFloat(const Json& jd, std::string_view key, float defaultValue = 0);
  static bool ReadBool(const Json& jd, std::string_view key, bool defaultValue = false);
  // By the name or the number of a member; the default for any other value, too.
  template <class E>
  static E ReadEnum(const Json& jd, std::string_view key, E defaultValue = {}) {
    return static_cast<E>(ReadMember(jd, key, engine::enumOf<E>, static_cast<int64_t>(defaultValue)));
  }
  static engine::Vector3 ReadVec3(const Json& jd, std::string_view key,
                                  const engine::Vector3& defaultValue = {});
  // In the forms that StringUtil reads: "(1, 2, 3)", "RGBA(1.000, 0.500, 0.000, 1.000)".
  static engine::Vector2 ReadVector2(const Json& jd, std::string_view key, engine::Vector2 defaultValue = {});
  static engine::Vector3 ReadVector3(const Json& jd, std::string_view key,
                                     const engine::Vector3& defaultValue = {});
  static engine::Vector4 ReadVector4(const Json& jd, std::string_view key,
                                     const engine::Vector4& defaultValue = {});
  static engine::Color ReadColor(const Json& jd, std::string_view key,
                                 const engine::Color& defaultValue = engine::Color::White());
  // The texts of an object's own values.
  static Dic<std::string> ReadDic(const Json& jd, std::string_view key);
  static Json ReadJsonData(const Json& jd, std::string_view key);

  // ---- Whole values

  static Json ReadJsonFile(const std::string& path);
  static std::string vecToStr(const engine::Vector3& vec);
  static engine::Vector3 JsonToVec3(const Json& jd);
  static engine::Vector3 StringToVector3(std::string_view str);
  static engine::Bounds JsonToBounds(const Json& jd);
  static std::vector<std::string> ToStringList(const Json& jd);
  static std::vector<engine::Vector3> ToVec3List(const Json& jd);
  static std::vector<engine::Bounds> ToBoundsList(const Json& jd);

  static Json ToJsonData(const engine::Bounds& bound);
  static Json ToJsonData(const engine::Rect& rect);
  static Json ToJsonData(const Dic<std::string>& dic);
  static Json ToJsonData(const Dic<int32_t>& dic);
  static Json ToJsonData(const Dic<float>& dic);
  static Json ToJsonData(const Dic<bool>& dic);
  static Json ToJsonData(const Dic<engine::Vector3>& dic);
  // The same map by texts, as JSON needs it.
  template <class K, class V>
  static Dic<V> DicChange(const engine::OrderedMap<K, V>& dic) {
    Dic<V> changed;
    for (const auto& [key, value] : dic) changed.Set(engine::Concat(key), value);
    return changed;
  }

 private:
  static std::vector<const Json*> Items(const Json& jd);
  static int64_t ReadMember(const Json& jd, std::string_view key, const engine::EnumInfo* type,
                            int64_t defaultValue);
};
