#pragma once

#include <string>
#include <vector>

#include "engine/core/Cast.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Transform.h"

namespace engine {

// A thing in a scene: a name, a place in the tree (its transform) and components.
class SceneObject final : public Object {
 public:
  // Active at once, under the parent or as a root of the active scene.
  static SceneObject& New(std::string name, Transform* parent = nullptr);
  // With a rectangle in place of a plain transform.
  static SceneObject& NewRect(std::string name, Transform* parent = nullptr);
  // A deep copy named "<name>(Clone)": references inside the tree point into the copy, assets are shared.
  static SceneObject& Copy(const SceneObject& original, Transform* parent = nullptr);
  ~SceneObject() override;

  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string tag) { tag_ = std::move(tag); }
  int Layer() const { return layer_; }
  void SetLayer(int layer) { layer_ = layer; }
  // An unknown name is logged and changes nothing.
  void SetLayer(std::string_view name);

  bool ActiveSelf() const { return activeSelf_; }
  void SetActive(bool active);
  bool ActiveInHierarchy() const { return active_; }

  Scene* GetScene() const { return scene_; }
  Transform& GetTransform() const { return *transform_; }
  RectTransform* GetRect() const { return As<RectTransform>(transform_); }

  template <class T>
  T& Add() {
    T* component = new T;
    Attach(component);
    return *component;
  }
  // By class; null for a class that is no component.
  Component* Add(const ClassInfo& type);

  const std::vector<Component*>& Components() const { return components_; }
  // The first component of a class, base class or interface.
  template <class T>
  Ref<T> Get() const {
    for (Component* component : components_)
      if (T* found = As<T>(component)) return found;
    return {};
  }
  Component* Get(const ClassInfo& type) const;
  template <class T>
  std::vector<Ref<T>> GetAll() const {
    std::vector<Ref<T>> all;
    for (Component* component : components_)
      if (T* found = As<T>(component)) all.push_back(found);
    return all;
  }
  // On this object and its descendants, parents first.
  template <class T>
  std::vector<Ref<T>> GetAllBelow(bool inactiveToo = false) const {
    std::vector<Ref<T>> all;
    Walk(inactiveToo, [&](SceneObject& object) {
      for (Component* component : object.components_)
        if (T* found = As<T>(component)) all.push_back(found);
      return true;
    });
    return all;
  }
  template <class T>
  Ref<T> GetBelow(bool inactiveToo = false) const {
    Ref<T> first;
    Walk(inactiveToo, [&](SceneObject& object) { return !(first = object.Get<T>()); });
    return first;
  }
  // On this object or the nearest ancestor that has one.
  template <class T>
  Ref<T> GetAbove() const {
    for (const Transform* each = transform_; each; each = each->Parent())
      if (const Ref<T> found = each->Owner()->Get<T>()) return found;
    return {};
  }
  // Depth-first, parents first, until the visitor says false; the result tells whether it went through.
  template <class Visitor>
  bool Walk(bool inactiveToo, const Visitor& visit) const {
    if (!inactiveToo && !active_) return true;
    if (!visit(const_cast<SceneObject&>(*this))) return false;
    for (size_t i = 0; i < transform_->Children().size(); ++i)
      if (!transform_->Children()[i]->Owner()->Walk(inactiveToo, visit)) return false;
    return true;
  }

  // Calls the operation of that name on every component that has it.
  void Send(std::string_view operation, const Value& argument = {});

  Object* StandIn(const ClassInfo& wanted) override;
  std::string Label() const override { return name_; }

 private:
  friend class Transform;
  friend class Component;
  friend class Scene;
  friend class Scenes;
  friend void DestroyNow(Object* object);
  friend void Describe(Class<SceneObject>& type);

  SceneObject(std::string name, Transform* transform, Transform* parent);

  void Attach(Component* component);
  void SetScene(Scene* scene);
  void UpdateActive();  // after the own flag, the parent or the scene changed
  // Sets the flags of the tree below, too, and collects the objects that changed, parents first.
  void MarkActive(std::vector<Ref<SceneObject>>& changed);
  void RunHooks(bool active);  // those that the new flag asks for
  void TearDown();             // runs the last hooks and releases the tree

  std::string name_, tag_;
  int layer_ = 0;
  bool activeSelf_ = true;
  bool active_ = false;
  bool isTearingDown_ = false;
  Scene* scene_ = nullptr;
  Transform* transform_;
  std::vector<Component*> components_;  // the transform first
};

// At the frame's destruction point, or after that many seconds of game time; until then it stays live.
// Takes scene objects with all below them, single components and assets.
void Destroy(Object* object, float delay = 0);
// Destroys it before it returns. References read null when it returns.
void DestroyNow(Object* object);

template <class T>
Ref<T> Component::Get() const {
  return owner_->Get<T>();
}

}  // namespace engine
