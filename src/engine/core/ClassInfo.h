#pragma once

#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/core/Call.h"
#include "engine/core/ClassFwd.h"

// Classes and enumerations at run time, as their descriptions (Class.h) have told them.
namespace engine {

// The arguments of an operation for which a script may give neither nil nor a destroyed object.
struct NilCheck {
  uint32_t pointers = 0;  // a bit for each argument
  uint32_t lists = 0;     // those that are lists of pointers

  static NilCheck For(const Parameter* parameters);
  explicit operator bool() const { return pointers | lists; }
  // Throws a ValueError that names the argument.
  void operator()(Call& call) const;
};

class ClassInfo {
 public:
  // Self is the Object* of an object, or the record's own address. It is null for static members.
  struct Reader {
    void (*run)(void* self, Call& call);
    Value operator()(const void* self) const;
  };
  struct Writer {
    void (*run)(void* self, Call& call) = nullptr;
    explicit operator bool() const { return run; }
    void operator()(void* self, const Value& value) const;
  };
  struct Operation {
    void (*run)(void* self, Call& call);
    Value operator()(void* self, const Value& argument = {}) const;
  };

  struct Field {
    std::string name;
    Reader read;
    Writer write;                                          // none: can only be read
    void (*copy)(void* self, const void* from) = nullptr;  // authored fields only
    bool refers = false;                                   // may hold references into the own object tree
    bool isStatic = false;
    NilCheck nilCheck{};
  };
  struct Method {
    std::string name;
    Operation call;
    const Parameter* parameters;  // ended by one of kind None
    bool isStatic = false;
    NilCheck nilCheck{};

    int Parameters() const;
  };
  struct Event {
    std::string name;
    // Each takes a function; to remove none is to remove all.
    Operation add, remove;
  };

  const std::string& Name() const { return name_; }
  const ClassInfo* Base() const { return base_ ? *base_ : nullptr; }
  bool Is(const ClassInfo* other) const;
  // Whether it derives from Object; others are plain records.
  bool IsObject() const { return cast_; }
  // Whether scripts find it by its name.
  bool IsScriptable() const { return isScriptable_; }

  // Own members first, then those of the bases; null when there is none.
  const Field* FindField(std::string_view name) const;
  // Operations with no or one argument, which can be called by name. Of several the one that suits it best.
  const Method* FindMethod(std::string_view name, const Value& argument = {}) const;
  const Event* FindEvent(std::string_view name) const;

  const std::vector<Field>& OwnFields() const { return fields_; }
  const std::vector<Field>& OwnStatics() const { return statics_; }
  const std::vector<Method>& OwnMethods() const { return methods_; }  // those of one name are overloads
  const std::vector<Event>& OwnEvents() const { return events_; }
  const std::vector<std::pair<std::string, Value>>& OwnConstants() const { return constants_; }

  // A new object, or null for a class that can't be made by name. Its owner releases it.
  Object* Create() const { return create_ ? create_() : nullptr; }
  // The object as this class: what a T* of the class would hold, or null when it is none.
  void* Cast(Object* object) const;
  // The same for an object that is known to be one.
  void* CastKnown(Object* object) const { return cast_(object); }
  // The object that such a T* points to.
  Object* ToObject(void* pointer) const { return toObject_(pointer); }

  static const ClassInfo* Find(std::string_view name);
  // In the order in which they were registered.
  static std::vector<const ClassInfo*> All();
  // The description of the object's own class, or null.
  static const ClassInfo* Of(const Object& object);

 private:
  template <class T>
  friend class Class;
  template <class T>
  friend void Register(std::string_view name);

  using Thunk = void (*)(void* self, Call& call);
  static ClassInfo& Add(std::string_view name, const std::type_info& type);
  // The value tells what the writer takes; null when it takes nil in any case.
  Field& AddField(std::string_view name, Thunk read, Thunk write, const Parameter* value);
  void AddStatic(std::string_view name, Thunk read, Thunk write, const Parameter* value);
  void AddMethod(std::string_view name, Thunk run, const Parameter* parameters, bool isStatic);
  void AddEvent(std::string_view name, Thunk add, Thunk remove);
  void AddConstant(std::string_view name, Value value);
  const EnumInfo* AddEnum(std::string_view name, const std::type_info& type, std::string_view spelling,
                          std::span<const int64_t> values);
  void AllowNil(std::initializer_list<int> arguments);

  std::string name_;
  const ClassInfo* const* base_ = nullptr;
  bool isScriptable_ = false;
  NilCheck* lastCheck_ = nullptr;  // of the member that was described last
  std::vector<Field> fields_;
  std::vector<Field> statics_;
  std::vector<Method> methods_;
  std::vector<Event> events_;
  std::vector<std::pair<std::string, Value>> constants_;
  Object* (*create_)() = nullptr;
  void* (*cast_)(Object*) = nullptr;
  void* (*search_)(Object*) = nullptr;  // the same for an object of any class
  Object* (*toObject_)(void*) = nullptr;
};

// The one among operations of the same name that fits the arguments best, or null.
const ClassInfo::Method* Choose(std::span<const ClassInfo::Method* const> overloads, Call& call);

// An enumeration's members by name and back.
class EnumInfo {
 public:
  struct Member {
    std::string name;
    int64_t value;
  };
  const std::string& Name() const { return name_; }
  const std::vector<Member>& Members() const { return members_; }
  // Whether scripts find it by its name: as the class that describes it.
  bool IsScriptable() const { return !owner_ || owner_->IsScriptable(); }
  const int64_t* ValueOf(std::string_view member) const;
  // The first member of that value, or null.
  const std::string* NameOf(int64_t value) const;

  static const EnumInfo* Find(std::string_view name);
  static std::vector<const EnumInfo*> All();
  // For generated code. One without an owner is scriptable.
  static const EnumInfo* Add(std::string_view name, std::vector<Member> members,
                             const ClassInfo* owner = nullptr);

 private:
  std::string name_;
  std::vector<Member> members_;
  const ClassInfo* owner_ = nullptr;
};

}  // namespace engine
