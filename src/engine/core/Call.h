#pragma once

#include <span>
#include <string_view>

#include "engine/core/ClassFwd.h"
#include "engine/core/Value.h"

namespace engine {

// What kind of value a parameter takes or an argument is; overloads are told apart by it.
enum class Kind : uint8_t {
  None,
  Flag,
  Int32,
  Int64,
  Float,  // as an argument: a number with a fraction
  Text,
  Vector2,
  Vector3,
  Vector4,
  Quaternion,
  Color,
  Rect,
  Object,  // or a described record
  Table,
  Function,
  Any,
  Rest,  // all further arguments
  Out,   // no argument: a further result
};

struct Parameter {
  Kind kind;
  const ClassInfo* const* type = nullptr;        // of an object or record
  const EnumInfo* const* enumeration = nullptr;  // whose members may be given by name
  bool hasPointers = false;                      // a pointer of any kind, or a list of them
};

// The arguments and results of one call by name, wherever it comes from: a script's stack or a list of
// values. Arguments are counted from 0. One of the wrong kind throws a ValueError, a missing one reads as
// none.
class Call {
 public:
  // An object or record as the wanted class sees it; the object is null for a record.
  struct Target {
    void* pointer = nullptr;
    Object* object = nullptr;
  };

  virtual int Count() const = 0;
  virtual Kind KindAt(int at) = 0;
  virtual bool Flag(int at) = 0;
  virtual int32_t Int(int at) = 0;  // an unsigned one keeps its bits
  virtual int64_t Long(int at) = 0;
  virtual double Number(int at) = 0;
  virtual std::string_view Text(int at) = 0;  // good during the call
  virtual Target At(int at, const ClassInfo* wanted) = 0;
  virtual Value Any(int at) = 0;

  virtual void GiveFlag(bool flag) = 0;
  virtual void GiveInt(int32_t number) = 0;
  virtual void GiveNumber(double number) = 0;
  virtual void GiveText(std::string_view text) = 0;
  // An object or record that somebody else owns.
  virtual void GiveTarget(void* pointer, const ClassInfo* type) = 0;
  virtual void Give(const Value& value) = 0;

 protected:
  ~Call() = default;
};

// A call whose arguments are values.
class ValueCall final : public Call {
 public:
  explicit ValueCall(std::span<const Value> arguments) : arguments_(arguments) {}

  // The first result, or none.
  Value Result() { return results_.empty() ? Value() : std::move(results_.front()); }
  Value::List& Results() { return results_; }

  int Count() const override { return static_cast<int>(arguments_.size()); }
  Kind KindAt(int at) override;
  bool Flag(int at) override { return Argument(at).Flag(); }
  int32_t Int(int at) override { return static_cast<int32_t>(Long(at)); }
  int64_t Long(int at) override;
  double Number(int at) override { return Argument(at).Number(); }
  std::string_view Text(int at) override;
  Target At(int at, const ClassInfo* wanted) override;
  Value Any(int at) override { return Argument(at); }

  void GiveFlag(bool flag) override { results_.emplace_back(flag); }
  void GiveInt(int32_t number) override { results_.emplace_back(number); }
  void GiveNumber(double number) override { results_.emplace_back(number); }
  void GiveText(std::string_view text) override { results_.emplace_back(text); }
  void GiveTarget(void* pointer, const ClassInfo* type) override;
  void Give(const Value& value) override { results_.push_back(value); }

 private:
  const Value& Argument(int at) const;

  std::span<const Value> arguments_;
  Value::List results_;
};

}  // namespace engine
