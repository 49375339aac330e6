#pragma once

#include <algorithm>
#include <functional>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/codecs/Text.h"
#include "engine/core/Math.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Camera;
class Image;
class Shader;
class Texture;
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
    for (const auto& item : enu)
      if (judgeFunc(item)) return ElementOf<Range>(item);
    return ElementOf<Range>();
  }
  template <class Range, class Predicate>
  static auto FindAllItem(const Range& enu, const Predicate& judgeFunc) {
    std::vector<ElementOf<Range>> found;
    for (const auto& item : enu)
      if (judgeFunc(item)) found.push_back(item);
    return found;
  }

  template <class Set>
  static Set GetIntersectionSet(const Set& a, const Set& b) {
    Set both;
    std::ranges::set_intersection(a, b, std::inserter(both, both.end()), both.key_comp());
    return both;
  }
  // What the first one has and the second one hasn't.
  template <class Set>
  static Set GetDifferenceSet(const Set& a, const Set& b) {
    Set rest;
    std::ranges::set_difference(a, b, std::inserter(rest, rest.end()), rest.key_comp());
    return rest;
  }

  // A vector is joined: "a, b, c". Anything else has the separator after each element, the last one too:
  // "[1, a], [2, b], ".
  template <class Range, class F>
  static std::string ForeachToString(const Range& list, std::string_view sep, const F& toString) {
    std::string text;
    for (const auto& item : list) text.append(toString(item)).append(sep);
    if constexpr (std::is_same_v<Range, std::vector<ElementOf<Range>>>)
      if (!list.empty()) text.resize(text.size() - sep.size());
    return text;
  }
  template <class Range>
  static std::string ForeachToString(const Range& list, std::string_view sep = ", ") {
    return ForeachToString(list, sep, [](const auto& item) { return TextOf(item); });
  }

  // Those that only touch don't overlap.
  static bool Overlap(const engine::Rect& a, const engine::Rect& b) {
    return a.x < b.Right() && b.x < a.Right() && a.y < b.Top() && b.y < a.Top();
  }
  static RectInt ToRectInt(const engine::Rect& tar);  // fractions are cut off
  static engine::Vector3 GetScaledVector(const engine::Vector3& tar, float multi) { return tar * multi; }
  // One step of at most that length. Returns what is left of it behind the target.
  static float MoveToPoint(const engine::Vector3& curPos, const engine::Vector3& tarPos, float moveDis,
                           engine::Vector3& nextPos);
  static float MoveToPoint(engine::Vector2 curPos, engine::Vector2 tarPos, float moveDis,
                           engine::Vector2& nextPos);
  // The number after one step of at most that size.
  static float Approach(float value, float target, float step);
  // In degrees; 0 is along +z, 90 along +x.
  static float GetRotateY(const engine::Vector3& dir);
  // The direction that has those degrees.
  static engine::Vector3 GetRotatV(float degrees) { return RotateVecotrAtXZ({0, 0, 1}, degrees); }
  // Turned about the vertical axis.
  static engine::Vector3 RotateVecotrAtXZ(const engine::Vector3& vec, float degrees);
  static engine::Vector3 SetVec(engine::Vector3 vec, float value, EnumVector dir);

  static void SetLocalPos(engine::Transform* tar, float value, EnumVector dir);
  static void SetLocalPos(engine::SceneObject* tar, float value, EnumVector dir);
  // Parents first; inactive objects, too.
  static void forAllChildren(engine::SceneObject* target,
                             const std::function<void(engine::SceneObject&)>& operate,
                             bool includeTarget = true);
  // Both of all that shows on the object and below it.
  static void ChangeShader(engine::SceneObject* target, engine::Shader* shader);
  static engine::Bounds GetBounds(const engine::SceneObject& target);
  // The name of what an object is a copy of.
  static std::string RemovePostfix_Instance(std::string name);

  // ---- The mouse and the keys (CommonUtil_Input.cpp)

  // The point under the mouse at that height; none when the camera doesn't look there.
  static std::optional<engine::Vector3> GetMousePointOnHorizontal(const engine::Camera& camera,
                                                                  float height = 0);
  static void followMouse(engine::Transform* tar, const engine::Camera& camera, float height = 0);
  // The component of what the mouse points at, or of the nearest object above that.
  template <class T>
  static engine::Ref<T> GetMonoByMouse(const engine::Camera& camera) {
    const engine::Ref<engine::SceneObject> object = ObjectUnderMouse(camera);
    return object ? object->GetAbove<T>() : engine::Ref<T>();
  }
  // Whether that button is held, and no other.
  static bool IsMouseButtonOnly(int button);
  // By the keys W, A, S and D: x to the right, y ahead, each from -1 to 1.
  static engine::Vector2 GetMoveInput();

  // ---- Files (CommonUtil_Files.cpp)

  // With single "/" only.
  static std::string GetStandardPath(std::string_view path);
  static std::string GetFileName(std::string_view path, bool needPostfix = false);
  // What follows the last "." of the name.
  static std::string GetFilePostfix(std::string_view path);
  // The folder that a file or folder lies in, with its closing "/", and the one around that.
  static std::string GetFolderPath(std::string_view path);
  static std::string GetParentFolderPath(std::string_view path) { return GetFolderPath(GetFolderPath(path)); }
  // Writes a dump for developers into the folder "SaveData" of the package.
  static void SaveTemp(const std::string& fileNamePrefix, std::string_view text);

  static bool IsPic(std::string_view path);  // by its name
  // A picture's file; null when it can't be read.
  static engine::Held<engine::Texture> LoadLocalPic(const std::string& path);
  // Shows such a file. False, and nothing changes, when it can't be read.
  static bool LoadImage(engine::Image* tar, const std::string& path);
  static engine::Held<engine::Texture> ScaleTextureBilinear(const engine::Texture& source, int width,
                                                            int height);

 private:
  template <class Range>
  using ElementOf = std::remove_cvref_t<decltype(*std::declval<const Range&>().begin())>;

  template <class T>
  static std::string TextOf(const T& item) {
    return engine::Concat(item);
  }
  template <class K, class V>
  static std::string TextOf(const std::pair<K, V>& entry) {
    return engine::Concat('[', entry.first, ", ", entry.second, ']');
  }

  static engine::Ref<engine::SceneObject> ObjectUnderMouse(const engine::Camera& camera);
};
