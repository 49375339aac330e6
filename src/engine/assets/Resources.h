#pragma once

#include "engine/assets/Content.h"

namespace engine {

// The built-in resources: assets that come with the program, in the bundle resources.bd of its package.
// Known by their paths without extension, such as "Atlas/Numbers"; "\" counts as "/".
class Resources {
 public:
  // None, without a log, when there is no such resource of the class.
  template <class T = Object>
  static Ref<T> Load(std::string_view path) {
    return FromValue<Ref<T>>(Load(path, Bundle::Wanted<T>()));
  }
  static Ref<Object> Load(std::string_view path, const ClassInfo* type);
  // What has that path or lies anywhere below it, with all sub-assets: the sprites of a folder.
  template <class T = Object>
  static std::vector<Ref<T>> LoadAll(std::string_view path) {
    std::vector<Ref<T>> all;
    for (const Ref<Object>& each : LoadAll(path, Bundle::Wanted<T>())) all.push_back(FromValue<Ref<T>>(each));
    return all;
  }
  static std::vector<Ref<Object>> LoadAll(std::string_view path, const ClassInfo* type);
};

}  // namespace engine
