#pragma once

#include "engine/core/Event.h"
#include "engine/core/Object.h"
#include "engine/core/Value.h"

namespace engine {

class SceneObject;
class Transform;

// A part of a scene object. Its hooks follow the object's life:
// created once when the object is first active, then enabled and disabled with every change.
// The hooks of this base are empty, so an override need not call them.
class Component : public Object {
 public:
  SceneObject* Owner() const { return owner_; }
  Transform& GetTransform() const;

  // The own flag; it counts only while the object is active in its hierarchy.
  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  bool IsActiveAndEnabled() const;

  // The first component of a class or interface on the same object.
  template <class T>
  Ref<T> Get() const;

  Object* StandIn(const ClassInfo& wanted) override;
  std::string Label() const override;

 private:
  friend class SceneObject;
  friend class Behaviour;
  friend void DestroyNow(Object* object);
  friend void Describe(Class<Component>& type);

  virtual void OnCreated() {}
  virtual void OnEnabled() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}

  // For intermediate base classes, which leave the hooks above to their subclasses.
  virtual void Enter() {}  // before OnEnabled
  virtual void Leave() {}  // after OnDisabled

  // Whether its object needs a RectTransform, as parts of the user interface do.
  virtual bool NeedsRect() const { return false; }

  void Update();  // runs the hooks that the present state asks for
  void LeaveIfEntered();
  void Stop();  // disables for good
  void End();   // the last hook

  SceneObject* owner_ = nullptr;
  bool enabled_ = true;
  bool isCreating_ = false;
  bool isCreated_ = false;
  bool isRunning_ = false;  // between enabled and disabled
  bool isEntered_ = false;
  bool isStopped_ = false;  // about to be destroyed
};

// Writes an error that escaped a hook to the log, with the component's name.
void ReportError(const Object& of, const std::exception& error);

// Runs a hook; no error escapes.
template <class F>
void Guarded(const Object& of, F hook) {
  try {
    hook();
  } catch (const std::exception& error) {
    ReportError(of, error);
  }
}

}  // namespace engine
