#pragma once

#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

#include "engine/core/OrderedMap.h"

namespace engine {

// Small values that are kept from run to run, in one readable file. Main thread only.
class Preferences {
 public:
  // Those of the running program; they follow Folders::Current().
  static Preferences& Shared();

  // Without a path they last as long as the object.
  explicit Preferences(std::string path);

  bool Has(std::string_view key) const;
  // The default also stands in for a value of the other kind.
  int32_t GetInt(std::string_view key, int32_t byDefault = 0) const;
  std::string GetText(std::string_view key, std::string_view byDefault = {}) const;

  void SetInt(std::string_view key, int32_t value);
  void SetText(std::string_view key, std::string_view value);
  void Delete(std::string_view key);
  void DeleteAll();

  // Replaces the file whole, if anything changed. Of failures in a row the first is logged.
  void Save();
  // For every frame: the same, but after a failure only now and then.
  void SaveInPassing();

 private:
  using Entry = std::variant<int32_t, std::string>;

  void Load();
  void Set(std::string_view key, Entry value);

  std::string path_;
  OrderedMap<std::string, Entry> entries_;
  bool changed_ = false;
  std::optional<std::chrono::steady_clock::time_point> failure_;  // the latest since the last success
};

}  // namespace engine
