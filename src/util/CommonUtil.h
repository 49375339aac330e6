#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/codecs/Text.h"
#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"

namespace engine {
class SceneObject;
class Transform;
}  // namespace engine

struct RectInt {
  int x = 0, y = 0, width = 0, height = 0;
  bool operator==(const RectInt&) const = default;
};

// Small operations that many subsystems share. Those on maps and lists change and return what they were
// given.
struct CommonUtil {
  enum class EnumVector { x = 0, y = 1, z = 2 };

  template <class K, class V>
  static engine::OrderedMap<K, V>& AddRep(engine::OrderedMap<K, V>& dic, const std::type_identity_t<K>& key,
                                          std::type_identity_t<V> value) {
    dic.Set(key, std::move(value));
    return dic;
  }
  // With the check an element that the key's list holds already isn't added again.
  template <class K, class T>
  static engine::OrderedMap<K, std::vector<T>>& AddToList(engine::OrderedMap<K, std::vector<T>>& dic,
                                                          const std::type_identity_t<K>& key,
                                                          std::type_identity_t<T> tar, bool doCheck = true) {
    std::vector<T>& list = dic[key];
    if (!doCheck || std::ranges::find(list, tar) == list.end()) list.push_back(std::move(tar));
    return dic;
  }
  // The operation is called with each removed element, once all are out.
  template <class T>
  static std::vector<T>& RemoveFromList(std::vector<T>& list, const std::function<bool(const T&)>& pred,
                                        const std::function<void(T&)>& operation = nullptr) {
    std::vector<T> removed;
    std::erase_if(list, [&](T& item) {
      const bool goes = pred(item);
      if (goes) removed.push_back(item);
      return goes;
    });
    if (operation) std::ranges::for_each(removed, operation);
    return list;
  }
  template <class K, class V>
  static engine::OrderedMap<K, V>& RemoveFromDic(engine::OrderedMap<K, V>& dic,
                                                 const std::function<bool(const V&)>& pred,
                                                 const std::function<void(V&)>& operation = nullptr) {
    std::vector<V> removed;
    for (auto& [key, value] : dic) {
      if (!pred(value)) continue;
      removed.push_back(value);
      dic.Remove(K(key));
    }
    if (operation) std::ranges::for_each(removed, operation);
    return dic;
  }
  // The first element that satisfies the predicate, or a default one.
  template <class Range, class Predicate>
  static auto FindItem(const Range& enu, const Predicate& judgeFunc) {
    using T = std::remove_cvref_t<decltype(*std::begin(enu))>;
    for (const T& item : enu)
      if (judgeFunc(item)) return item;
    return T();
  }

  // A list is joined: "a, b, c". Anything else has the separator after each element, the last one too:
  // "[1, a], [2, b], ".
  template <class T>
  static std::string ForeachToString(const std::vector<T>& list, std::string_view sep = ", ") {
    return ForeachToString(list, sep, [](const T& item) { return engine::Concat(item); });
  }
  template <class T, class F>
  static std::string ForeachToString(const std::vector<T>& list, std::string_view sep, const F& toString) {
    std::string text;
    for (const T& item : list) text.append(&item == list.data() ? "" : sep).append(toString(item));
    return text;
  }
  template <class K, class V>
  static std::string ForeachToString(const engine::OrderedMap<K, V>& map, std::string_view sep = ", ") {
    std::string text;
    for (const auto& [key, value] : map) text += engine::Concat('[', key, ", ", value, ']', sep);
    return text;
  }

  static RectInt ToRectInt(const engine::Rect& tar);  // fractions are cut off
  static engine::Vector3 GetScaledVector(const engine::Vector3& tar, float multi) { return tar * multi; }
  // One step of at most that length. Returns what is left of it behind the target.
  static float MoveToPoint(const engine::Vector3& curPos, const engine::Vector3& tarPos, float moveDis,
                           engine::Vector3& nextPos);
  static float MoveToPoint(engine::Vector2 curPos, engine::Vector2 tarPos, float moveDis,
                           engine::Vector2& nextPos);
  // In degrees; 0 is along +z, 90 along +x.
  static float GetRotateY(const engine::Vector3& dir);
  static void SetLocalPos(engine::Transform* tar, float value, EnumVector dir);
  // Parents first; inactive objects, too.
  static void forAllChildren(engine::SceneObject* target,
                             const std::function<void(engine::SceneObject&)>& operate,
                             bool includeTarget = true);

  // With single "/" only.
  static std::string GetStandardPath(std::string_view path);
  static std::string GetFileName(std::string_view path, bool needPostfix = false);
  // Writes a dump for developers into the folder "SaveData" of the package.
  static void SaveTemp(const std::string& fileNamePrefix, std::string_view text);
};
