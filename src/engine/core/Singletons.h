#pragma once

#include <concepts>
#include <memory>
#include <utility>

#include "engine/core/Object.h"

// The single instances of plain classes (a component's is found by Single, in engine/scene/Scene.h):
//
//   static LC_WorldManager* Instance() { return engine::PerGame<LC_WorldManager>(); }
//
// Each is made when it is first asked for, which must be on the main thread. Ask again in place of keeping
// the pointer.
namespace engine {

// Owns them.
class Singletons {
 public:
  enum class Lifetime { Game, App };

  template <class T>
  static T* Get(Lifetime lifetime) {
    if (!instance_<T>) Set(lifetime, std::make_unique<T>());
    return instance_<T>;
  }
  template <class T>
  static bool Has() {
    return instance_<T>;
  }
  // In place of the one there was.
  template <class T>
  static void Set(Lifetime lifetime, std::unique_ptr<T> instance) {
    Drop<T>();
    if (!instance) return;
    instance_<T> = instance.release();
    Remember(lifetime, &instance_<T>, &Drop<T>);
  }
  // An Object is released, as by Owned; anything else is deleted at once.
  template <class T>
  static void Drop() {
    if (!Forget(&instance_<T>)) return;
    if constexpr (std::derived_from<T, Object>)
      Release()(instance_<T>);
    else
      delete instance_<T>;
    instance_<T> = nullptr;  // only now: a destructor may wait for a thread that still asks for it
  }

  // Both drop the newest first.
  static void EndGame();  // at a restart
  static void EndApp();   // all of them

 private:
  static void Remember(Lifetime lifetime, const void* key, void (*drop)());
  static bool Forget(const void* key);  // false when it isn't there

  template <class T>
  static inline T* instance_ = nullptr;
};

// Ends with the game: a restart, and so a change of account, begins with a new one.
template <class T>
T* PerGame() {
  return Singletons::Get<T>(Singletons::Lifetime::Game);
}

// Stays over restarts and ends with the App. Not for anything that belongs to a player.
template <class T>
T* PerApp() {
  return Singletons::Get<T>(Singletons::Lifetime::App);
}

}  // namespace engine
