#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <utility>

#include "engine/core/ClassFwd.h"

namespace engine {

// The base of all that a Ref can point to: scene objects, components, assets, listeners and hosts of tasks.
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

  // How many Held handles keep it.
  int Holders() const { return holders_; }

  // What stands for this object where one of another class is wanted, or null: a scene object gives its
  // component.
  virtual Object* StandIn(const ClassInfo& wanted);
  // How the log names it.
  virtual std::string Label() const;

 private:
  template <class T>
  friend class Ref;
  template <class T>
  friend class Held;

  // The last Held handle went.
  virtual void OnUnheld() {}

  uint32_t slot_;
  uint32_t generation_;
  int32_t id_;
  int32_t holders_ = 0;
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
  requires(std::convertible_to<U*, T*> && !std::same_as<U, T>)
  Ref(const Ref<U>& other) : pointer_(other.pointer_), slot_(other.slot_), generation_(other.generation_) {}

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
  template <class U>
  bool operator==(U* other) const {
    return Get() == other;
  }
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

// A reference that also keeps what it refers to in memory: for textures, sprites, sounds, templates and other
// assets. It still reads null once the asset was destroyed on request.
template <class T>
class Held {
 public:
  Held() = default;
  Held(std::nullptr_t) {}
  Held(T* asset) : asset_(asset) { Hold(); }
  Held(const Ref<T>& asset) : asset_(asset) { Hold(); }
  Held(const Held& other) : asset_(other.asset_) { Hold(); }
  template <class U>
  requires(std::convertible_to<U*, T*> && !std::same_as<U, T>)
  Held(const Held<U>& other) : asset_(other.Reference()) {
    Hold();
  }
  Held(Held&& other) noexcept : asset_(std::exchange(other.asset_, {})) {}
  Held& operator=(Held other) noexcept {
    std::swap(asset_, other.asset_);
    return *this;
  }
  ~Held() {
    T* asset = asset_.Get();
    if (!asset) return;
    Object* object = ObjectOf(asset);
    if (--object->holders_ == 0) object->OnUnheld();
  }

  const Ref<T>& Reference() const { return asset_; }
  T* Get() const { return asset_.Get(); }
  explicit operator bool() const { return bool(asset_); }
  operator T*() const { return asset_.Get(); }
  T* operator->() const { return asset_.operator->(); }
  T& operator*() const { return *asset_; }
  bool operator==(const Held& other) const { return asset_ == other.asset_; }
  template <class U>
  bool operator==(U* other) const {
    return asset_ == other;
  }
  bool operator==(std::nullptr_t) const { return asset_ == nullptr; }

 private:
  static Object* ObjectOf(T* asset) { return const_cast<std::remove_const_t<T>*>(asset); }
  void Hold() {
    if (T* asset = asset_.Get()) ++ObjectOf(asset)->holders_;
  }
  Ref<T> asset_;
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

void Describe(Class<Object>& type);

// Frees what was released; the frame loop calls it last.
void FreeReleased();

}  // namespace engine

template <class T>
struct std::hash<engine::Ref<T>> {
  size_t operator()(const engine::Ref<T>& reference) const { return std::hash<T*>()(reference.Get()); }
};
