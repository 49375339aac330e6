#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>
#include <type_traits>

namespace engine {

class ClassInfo;

// Whatever the engine can destroy, and whatever listens, waits or is remembered.
// Main thread only. References to it read null from the moment it is retired or destroyed.
class Object {
 public:
  Object();
  Object(const Object&) : Object() {}
  Object& operator=(const Object&) { return *this; }
  virtual ~Object();

  // Unique among live objects, never 0 or -1.
  int32_t InstanceId() const { return id_; }
  bool IsAlive() const;

  // References read null from now on; the memory stays until the frame's end (see Release).
  void Retire();

  // What stands for this object where one of another class is wanted, or null: a scene object gives its
  // component.
  virtual Object* StandIn(const ClassInfo& wanted);

 private:
  template <class T>
  friend class Ref;

  uint32_t slot_;
  uint32_t generation_;
  int32_t id_;
};

namespace detail {

// The generation now held by each slot; a reference is live while it carries the same one.
extern uint32_t* slotGenerations;

}  // namespace detail

inline bool Object::IsAlive() const {
  return detail::slotGenerations[slot_] == generation_;
}

class NullReference : public std::runtime_error {
 public:
  NullReference() : std::runtime_error("a reference to nothing was used") {}
};

// A checked handle: null from the moment its object is destroyed. Store a Ref, pass a pointer.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : pointer_(object) {
    if (!object) return;
    const Object* base;
    if constexpr (std::is_convertible_v<T*, const Object*>)
      base = object;
    else
      base = dynamic_cast<const Object*>(object);  // an interface
    slot_ = base->slot_;
    generation_ = base->generation_;
  }
  // For classes that are only declared here: the pointer, and the object that it points into.
  Ref(T* pointer, const Object* object)
      : pointer_(pointer), slot_(object->slot_), generation_(object->generation_) {}
  template <class U>
  requires(std::convertible_to<U*, T*> && !std::same_as<U, T>) Ref(const Ref<U>& other)
      : pointer_(other.pointer_), slot_(other.slot_), generation_(other.generation_) {}

  T* Get() const { return pointer_ && detail::slotGenerations[slot_] == generation_ ? pointer_ : nullptr; }
  explicit operator bool() const { return Get() != nullptr; }
  operator T*() const { return Get(); }

  T* operator->() const { return &**this; }
  T& operator*() const {
    T* object = Get();
    if (!object) throw NullReference();
    return *object;
  }

  template <class U>
  bool operator==(const Ref<U>& other) const {
    return Get() == other.Get();
  }
  bool operator==(const T* other) const { return Get() == other; }
  bool operator==(std::nullptr_t) const { return !Get(); }

  // Whether both were made of the same object, even if it is gone by now.
  bool SameTarget(const Ref& other) const {
    return pointer_ == other.pointer_ && generation_ == other.generation_ && slot_ == other.slot_;
  }

 private:
  template <class U>
  friend class Ref;

  T* pointer_ = nullptr;
  uint32_t slot_ = 0;
  uint32_t generation_ = 0;
};

// Retires an object now and frees it at the end of the frame, so that it may be replaced from its own
// callback.
struct Release {
  void operator()(Object* object) const;
};

template <class T>
using Owned = std::unique_ptr<T, Release>;

template <class T, class... A>
Owned<T> Make(A&&... arguments) {
  return Owned<T>(new T(std::forward<A>(arguments)...));
}

// Frees what was released; the frame loop calls it last.
void FreeReleased();

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
  size_t operator()(const engine::Ref<T>& reference) const { return std::hash<T*>()(reference.Get()); }
};
