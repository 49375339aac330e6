#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/core/OrderedMap.h"

namespace engine {

class ScriptReference;  // a table or function of a script (engine/lua)

// A plain record with several owners, and its description.
struct Record {
  std::shared_ptr<void> data;
  const ClassInfo* type = nullptr;
  bool operator==(const Record& other) const { return data == other.data; }
};

class ValueError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// The one dynamic type: for argument lists, calls of scripts and authored fields.
class Value {
 public:
  using List = std::vector<Value>;
  using Map = OrderedMap<std::string, Value>;
  using Pairs = std::vector<std::pair<Value, Value>>;  // a map with keys of any kind
  using Content = std::variant<std::monostate, bool, int32_t, uint32_t, int64_t, uint64_t, double,
                               std::string, Vector2, Vector3, Vector4, Quaternion, Color, Rect, Ref<Object>,
                               Record, std::shared_ptr<ScriptReference>, std::shared_ptr<const List>,
                               std::shared_ptr<const Map>, std::shared_ptr<const Pairs>>;

  Value() = default;
  Value(std::nullptr_t) {}
  // Only a real bool: a pointer or a number never turns into a flag.
  template <std::same_as<bool> T>
  Value(T flag) : content_(flag) {}
  template <std::integral T>
  requires(!std::same_as<T, bool>)
  Value(T number) : content_(static_cast<Stored<T>>(number)) {}
  template <std::floating_point T>
  Value(T number) : content_(static_cast<double>(number)) {}
  template <class T>
  requires std::is_enum_v<T>
  Value(T member) : content_(static_cast<int32_t>(member)) {}
  Value(std::string text) : content_(std::move(text)) {}
  Value(std::string_view text) : content_(std::string(text)) {}
  Value(const char* text) : content_(std::string(text)) {}
  template <class T>
  requires(std::same_as<T, Vector2> || std::same_as<T, Vector3> || std::same_as<T, Vector4> ||
           std::same_as<T, Quaternion> || std::same_as<T, Color> || std::same_as<T, Rect>)
  Value(const T& tuple) : content_(tuple) {}
  template <std::derived_from<Object> T>
  Value(T* object) : content_(Ref<Object>(object)) {}
  template <class T>
  Value(const Ref<T>& object) : content_(Ref<Object>(object)) {}
  Value(Record record) : content_(std::move(record)) {}
  Value(std::shared_ptr<ScriptReference> reference) : content_(std::move(reference)) {}
  explicit Value(List list) : content_(std::make_shared<const List>(std::move(list))) {}
  explicit Value(Map map) : content_(std::make_shared<const Map>(std::move(map))) {}
  explicit Value(Pairs pairs) : content_(std::make_shared<const Pairs>(std::move(pairs))) {}

  const Content& Raw() const { return content_; }
  template <class T>
  const T* As() const {
    return std::get_if<T>(&content_);
  }

  // Nothing, or an object that is gone.
  bool IsNone() const;
  bool IsNumber() const { return content_.index() >= 2 && content_.index() <= 6; }
  bool IsText() const { return As<std::string>(); }

  // Each throws ValueError when the value is of another kind.
  bool Flag() const;        // none reads as false
  int64_t Integer() const;  // a fraction is cut off
  uint64_t Unsigned() const;
  double Number() const;
  const std::string& Text() const;
  Ref<Object> ObjectOrNone() const;
  const List& Items() const;  // none reads as an empty list
  const Map& Entries() const;
  Pairs AllPairs() const;  // of any map or table

 private:
  // The width is kept: scripts see 32 bits as a plain number, 64 bits as an integer of their own.
  template <class T>
  using Stored = std::conditional_t<
      sizeof(T) < 4, int32_t,
      std::conditional_t<sizeof(T) == 4, std::conditional_t<std::is_signed_v<T>, int32_t, uint32_t>,
                         std::conditional_t<std::is_signed_v<T>, int64_t, uint64_t>>>;

  Content content_;
};

}  // namespace engine
