/*
 * Makes, switches, copies and destroys scene objects together with their components and children.
 * A change of activity is first marked through the whole tree and then told to the components, so
 * hooks find a settled tree. Copy and Restore pair the parts of two trees before they write
 * fields, so references within the original lead to the same place in the copy. Destruction runs
 * all hooks before it releases anything. Hooks may change the tree at nearly every point, so loops
 * work on copies, check references again or start over.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/Asset.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/Layers.h"
#include "engine/scene/Restore.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TreeDepth.h"

namespace engine {

// The transform is the first component and stays at index 0, where Attach replaces it. A child
// joins its parent's scene, a root the one that Scenes::Target names.
SceneObject::SceneObject(std::string name, Transform* transform, Transform* parent)
    : name_(std::move(name)),
      scene_(parent ? parent->Owner()->scene_ : &Scenes::Target()),
      transform_(transform),
      components_{transform} {
  transform->owner_ = this;
  transform->parent_ = parent;
  transform->Siblings().push_back(transform);
}

SceneObject::~SceneObject() = default;

SceneObject& SceneObject::New(std::string name, Transform* parent) {
  // The depth is checked before anything is made or linked into the tree.
  CheckDepth(parent);
  auto* object = new SceneObject(std::move(name), new Transform, parent);
  // Only now can hooks run, when the object has its place in the tree.
  object->UpdateActive();
  return *object;
}

SceneObject& SceneObject::NewRect(std::string name, Transform* parent) {
  CheckDepth(parent);
  auto* object = new SceneObject(std::move(name), new RectTransform, parent);
  object->UpdateActive();
  return *object;
}

void SceneObject::SetActive(bool active) {
  if (activeSelf_ == active) return;
  activeSelf_ = active;
  // Below an inactive parent only the own flag changes, and no hooks run.
  UpdateActive();
}

void SceneObject::SetLayer(std::string_view name) {
  if (const std::optional<int> layer = Layers::Find(name))
    layer_ = *layer;
  else
    Log::Error("There is no layer \"" + std::string(name) + "\"");
}

void SceneObject::UpdateActive() {
  std::vector<Ref<SceneObject>> changed;
  MarkActive(changed);  // first, so that hooks find each other's objects
  // Read before the hooks, one of which may switch this object again. One value serves all, since
  // a single marking moves every object the same way.
  const bool active = active_;
  for (const Ref<SceneObject>& object : changed)
    if (object) object->RunHooks(active);
}

void SceneObject::MarkActive(std::vector<Ref<SceneObject>>& changed) {
  const Transform* parent = transform_->Parent();
  // The parent has been marked already, so its flag is up to date. A root depends on its scene
  // being open instead.
  const bool active = activeSelf_ && (parent ? parent->Owner()->active_ : scene_->IsOpen());
  // Nothing below can change then either: a child switched off by its own flag stays off when its
  // parent wakes, and its subtree isn't visited.
  if (active == active_) return;
  active_ = active;
  changed.emplace_back(this);
  for (const Transform* child : transform_->Children()) child->Owner()->MarkActive(changed);
}

void SceneObject::RunHooks(bool active) {
  // A copy, since hooks may add or destroy components. Added ones get their Update from Attach.
  const std::vector<Ref<Component>> components(components_.begin(), components_.end());
  for (const Ref<Component>& component : components) {
    if (!component) continue;
    component->Update();
    auto* behaviour = dynamic_cast<Behaviour*>(component.Get());
    // After Update, so OnDisabled still finds the tasks running. Disabling just the component
    // doesn't end them.
    if (!active && behaviour && std::exchange(behaviour->hasTasks_, false)) behaviour->EndTasks();
  }
}

void SceneObject::SetScene(Scene* scene) {
  // A tree lies in one scene as a whole, so a match here holds for the children too.
  if (scene_ == scene) return;
  scene_ = scene;
  for (Transform* child : transform_->Children()) child->Owner()->SetScene(scene);
}

void SceneObject::Attach(Component* component) {
  // Needed before Update, which asks the owner whether it is active.
  component->owner_ = this;
  if (auto* transform = dynamic_cast<Transform*>(component)) {
    // The new transform takes over before the old one is released. References to the old one are
    // of no use afterwards, so fetch the transform again after adding a component.
    transform->TakeOver(*transform_);
    Release()(transform_);
    transform_ = transform;
    components_[0] = transform;
  } else {
    // The rectangle comes first, so the component finds it in its very first hook.
    if (component->NeedsRect() && !GetRect()) Attach(new RectTransform);
    components_.push_back(component);
  }
  component->Update();
}

Component* SceneObject::Add(const ClassInfo& type) {
  // Asking for a plain Transform fails even on a rectangle, while asking for a RectTransform on a
  // plain object passes and replaces the transform.
  if (type.Cast(transform_)) {  // another would take its place
    Log::Error(name_ + " has a " + type.Name() + " already");
    return nullptr;
  }
  Object* made = type.Create();
  // A registered class need not be a component; an object of another kind is released at once, and
  // the result is null.
  auto* component = dynamic_cast<Component*>(made);
  if (component)
    Attach(component);
  else if (made)
    Release()(made);
  return component;
}

Component* SceneObject::Get(const ClassInfo& type) const {
  for (Component* component : components_)
    if (type.Cast(component)) return component;
  return nullptr;
}

void SceneObject::Send(std::string_view operation, const Value& argument) {
  // Every component with a fitting operation gets the message, not just the first. One destroyed
  // by an earlier receiver is passed over, and an error in one doesn't keep it from the others.
  const std::vector<Ref<Component>> components(components_.begin(), components_.end());
  for (const Ref<Component>& component : components) {
    const ClassInfo* type = component ? ClassInfo::Of(*component) : nullptr;
    const ClassInfo::Method* method = type ? type->FindMethod(operation, argument) : nullptr;
    if (method) Guarded(*component, [&] { method->call(component.Get(), argument); });
  }
}

Object* SceneObject::StandIn(const ClassInfo& wanted) {
  if (Object* self = Object::StandIn(wanted)) return self;
  // Lets an object be given where one of its components is wanted; the first that fits is taken.
  return Get(wanted);
}

// ---------------------------------------------------------------- copies

namespace {

// Aims references into the original tree at the same place in the copy.
class Aim {
 public:
  void Add(const Object& original, Object& copy) { copies_[&original] = &copy; }

  // References to something outside the copied tree stay as they are, so a copy shares such
  // targets with its original.
  Value operator()(const Value& value) const {
    if (const auto* object = value.As<Ref<Object>>()) {
      const auto found = copies_.find(object->Get());
      return found == copies_.end() ? value : Value(found->second);
    }
    // Lists are built anew item by item, which also reaches references in lists within lists.
    if (value.As<std::shared_ptr<const Value::List>>()) {
      Value::List items;
      for (const Value& item : value.Items()) items.push_back((*this)(item));
      return Value(std::move(items));
    }
    // Source and target are the same data here, so Fields rewrites only what refers to objects and
    // skips the plain copying.
    if (const Record* record = value.As<Record>();
        record && record->data)  // read by value: the record is ours
      Fields(*record->type, record->data.get(), record->data.get());
    return value;
  }

  void Fields(const ClassInfo& type, void* to, const void* from) const {
    // The bases first: where a rectangle lies is told by its anchors, not by its local position.
    if (type.Base()) Fields(*type.Base(), to, from);
    for (const ClassInfo::Field& field : type.OwnFields()) {
      // Fields without a way to copy them are left out.
      if (!field.copy) continue;
      if (field.refers)
        field.write(to, (*this)(field.read(from)));
      else if (to != from)
        field.copy(to, from);
    }
  }

 private:
  std::unordered_map<const Object*, Object*> copies_;
};

}  // namespace

// Works in two passes. The first makes all objects and components and notes each pair in aim; the
// second writes the fields. In a single pass, a reference to a part that comes later in the tree
// would still lead to the original.
SceneObject& SceneObject::Copy(const SceneObject& original, Transform* parent) {
  CheckDepth(parent, original.transform_);
  Aim aim;
  std::vector<std::pair<const Component*, Component*>> components;
  const Transform* whole = nullptr;  // the copy itself, which may lie below the original

  const auto copyTree = [&](const auto& self, const SceneObject& from, Transform* above) -> SceneObject& {
    // The right kind from the start: if Add had to replace it, the pointer used for the children
    // below would be stale.
    Transform* transform = from.GetRect() ? new RectTransform : new Transform;
    auto* copy = new SceneObject(from.name_, transform, above);
    copy->tag_ = from.tag_;
    copy->layer_ = from.layer_;
    copy->activeSelf_ = &from == &original ? false : from.activeSelf_;  // nothing wakes before all is there
    if (!whole) whole = transform;
    aim.Add(from, *copy);
    for (const Component* component : from.components_) {
      const ClassInfo* type = ClassInfo::Of(*component);
      // The transform was made with the object, so Add makes only the other components.
      Component* twin = component == from.transform_ ? transform : type ? copy->Add(*type) : nullptr;
      if (!twin) {
        // The copy goes on without this component, and references to it still lead to the
        // original's.
        Log::Error("Can't copy " + component->Label() + ": its class is not registered");
        continue;
      }
      aim.Add(*component, *twin);
      components.emplace_back(component, twin);
    }
    // If the copy is put below the original, it turns up among these children; without the test it
    // would be copied into itself without end.
    for (const Transform* child : from.transform_->Children())
      if (child != whole) self(self, *child->Owner(), transform);
    return *copy;
  };

  SceneObject& copy = copyTree(copyTree, original, parent);
  copy.name_ += "(Clone)";
  // The copy is still inactive, so its components are first created with their fields filled in.
  for (const auto& [from, to] : components)
    if (const ClassInfo* type = ClassInfo::Of(*from))
      aim.Fields(*type, static_cast<Object*>(to), static_cast<const Object*>(from));
  // Wakes the whole copy at once, or leaves it asleep if the original's own flag is off.
  copy.SetActive(original.activeSelf_);
  return copy;
}

bool Restore(SceneObject& copy, const SceneObject& original) {
  Aim aim;
  std::vector<std::pair<const SceneObject*, SceneObject*>> objects;
  // Only compares and collects, so a mismatch found deep in the tree leaves the copy untouched.
  const auto pair = [&](const auto& self, const SceneObject& from, SceneObject& to) -> bool {
    const std::vector<Component*>&parts = from.Components(), &twins = to.Components();
    const auto &children = from.GetTransform().Children(), &copies = to.GetTransform().Children();
    // Parts are paired by index, so additions must follow the original's own: with 3 components
    // against 5, the first 3 are compared and the other 2 ignored.
    if (twins.size() < parts.size() || copies.size() < children.size()) return false;
    aim.Add(from, to);
    objects.emplace_back(&from, &to);
    for (size_t i = 0; i < parts.size(); ++i) {
      if (ClassInfo::Of(*twins[i]) != ClassInfo::Of(*parts[i])) return false;
      aim.Add(*parts[i], *twins[i]);
    }
    // Names are compared only below the top, where Copy has appended "(Clone)".
    for (size_t i = 0; i < children.size(); ++i)
      if (copies[i]->Owner()->Name() != children[i]->Owner()->Name() ||
          !self(self, *children[i]->Owner(), *copies[i]->Owner()))
        return false;
    return true;
  };
  if (!pair(pair, original, copy)) return false;

  for (const auto& [from, to] : objects) {
    to->SetTag(from->Tag());
    to->SetLayer(from->Layer());
    // Whether the top is active is left to the caller.
    if (to != &copy) to->SetActive(from->ActiveSelf());
    for (size_t i = 0; i < from->Components().size(); ++i)
      if (const ClassInfo* type = ClassInfo::Of(*from->Components()[i]))
        aim.Fields(*type, static_cast<Object*>(to->Components()[i]),
                   static_cast<const Object*>(from->Components()[i]));
  }
  return true;
}

// ---------------------------------------------------------------- the end

void SceneObject::TearDown() {
  // Collects each object once, in the order found; everything in it is released together at the
  // end.
  std::vector<SceneObject*> ended;
  // A top is an object whose parent isn't being destroyed. There can be several, once hooks have
  // moved objects elsewhere.
  const auto isTop = [this](const SceneObject* object) {
    const Transform* parent = object->transform_->Parent();
    return object == this || !parent || !parent->Owner()->isTearingDown_;
  };
  const auto collect = [&](SceneObject& object) {
    if (!std::exchange(object.isTearingDown_, true)) ended.push_back(&object);
    return true;
  };
  // Tells whether a component still has a hook to come.
  const auto isLeft = [](const Component* each) { return !each->isStopped_ || each->isCreated_; };

  // Hooks may put new objects below these, and move these elsewhere, so it goes on until nothing is left to
  // end.
  Walk(true, collect);
  // Each round handles the objects found since the last. With 3 at first and one more made by a
  // hook, the rounds cover 0 to 2 and then 3, and it ends when a round finds none.
  for (size_t first = 0, last; first < ended.size(); first = last) {
    last = ended.size();
    // All are disabled before the first OnDestroyed, so that hook finds none of this round's
    // objects still running.
    for (size_t i = first; i < last; ++i)
      for (size_t k = 0; k < ended[i]->components_.size(); ++k) ended[i]->components_[k]->Stop();
    for (size_t i = first; i < last; ++i) {
      const std::vector<Component*>& all = ended[i]->components_;  // hooks may change it
      // Searches from the front after each hook, as an iterator would not outlive a change of the
      // list. Components added meanwhile are found this way too.
      for (auto next = all.begin(); next != all.end(); next = std::ranges::find_if(all, isLeft))
        (*next)->End();
    }
    // Goes over the tops of earlier rounds again, since a hook may have put objects below any of
    // them.
    for (size_t i = 0; i < last; ++i)
      if (isTop(ended[i])) ended[i]->Walk(true, collect);
  }

  // Only tops need to leave a list that lives on; the others go with their parents. This comes
  // before the releases because isTop looks at the parents.
  for (SceneObject* object : ended)
    if (isTop(object)) std::erase(object->transform_->Siblings(), object->transform_);
  for (SceneObject* object : ended) {
    for (Component* component : object->components_) {
      // Catches tasks that were started as late as in the last hooks.
      if (auto* behaviour = dynamic_cast<Behaviour*>(component); behaviour && behaviour->hasTasks_)
        behaviour->EndTasks();
      Release()(component);
    }
    Release()(object);
  }
}

void DestroyNow(Object* object) {
  if (!object || !object->IsAlive()) return;
  if (auto* sceneObject = dynamic_cast<SceneObject*>(object)) {
    // A hook that destroys an object already being torn down changes nothing; the outer call
    // finishes the work.
    if (!sceneObject->isTearingDown_) sceneObject->TearDown();
    return;
  }
  if (auto* component = dynamic_cast<Component*>(object)) {
    SceneObject* owner = component->Owner();
    if (component == &owner->GetTransform()) return Log::Error("A transform goes only with its object");
    component->End();
    // OnDestroyed may have destroyed the component itself, in which case the rest is done.
    if (!component->IsAlive()) return;
    if (auto* behaviour = dynamic_cast<Behaviour*>(component)) behaviour->EndTasks();
    std::erase(owner->components_, component);
  } else if (!dynamic_cast<Asset*>(object)) {
    // A Scene, for example, belongs to the list in Scenes.
    return Log::Error(object->Label() + " can't be destroyed: it has an owner, who frees it");
  }
  Release()(object);
}

// ---------------------------------------------------------------- for scripts

static std::vector<Ref<Component>> GetAllBelow(SceneObject& object, const std::string& name,
                                               std::optional<bool> inactiveToo) {
  std::vector<Ref<Component>> all;
  const ClassInfo* wanted = ClassInfo::Find(name);
  // Inactive objects are left out unless asked for. An unknown class name gives an empty list, not
  // an error.
  object.Walk(inactiveToo.value_or(false), [&](const SceneObject& each) {
    for (Component* component : each.Components())
      if (wanted && wanted->Cast(component)) all.emplace_back(component);
    return true;
  });
  return all;
}

static Component* GetAbove(SceneObject& object, const std::string& name) {
  const ClassInfo* wanted = ClassInfo::Find(name);
  // Starts at the object itself and takes the nearest match on the way up; an unknown class name
  // ends it at once with null.
  for (const Transform* each = &object.GetTransform(); wanted && each; each = each->Parent())
    if (Component* found = each->Owner()->Get(*wanted)) return found;
  return nullptr;
}

// As a field, the layer is a number, while the method SetLayer takes a name. Class names that
// aren't registered give null, and a delay left out counts as 0.
void Describe(Class<SceneObject>& type) {
  type.Scriptable()
      .Field<&SceneObject::Name, &SceneObject::SetName>()
      .Field<&SceneObject::Tag, &SceneObject::SetTag>()
      .Field<&SceneObject::Layer, Overload<int>(&SceneObject::SetLayer)>("Layer")
      .Method<Overload<std::string_view>(&SceneObject::SetLayer)>()
      .Property<&SceneObject::ActiveSelf, &SceneObject::SetActive>()
      .Property<&SceneObject::ActiveInHierarchy>()
      .Method<&SceneObject::SetActive>()
      .Method<&SceneObject::Send>()
      .Method<&SceneObject::GetTransform>()
      .Method<[](SceneObject& object, const std::string& name) -> Component* {
        const ClassInfo* wanted = ClassInfo::Find(name);
        return wanted ? object.Get(*wanted) : nullptr;
      }>("Get")
      .Method<[](SceneObject& object, const std::string& name) -> Component* {
        const ClassInfo* wanted = ClassInfo::Find(name);
        return wanted ? object.Add(*wanted) : nullptr;
      }>("Add")
      .Method<&GetAllBelow>()
      .Method<&GetAbove>()
      .Static<&Scenes::FindObject>("Find")
      .Static<[](const std::string& name, Transform* parent) -> SceneObject* {
        return &SceneObject::New(name, parent);
      }>("New")
      .AllowNil()
      .Static<[](const SceneObject& original, Transform* parent) -> SceneObject* {
        return &SceneObject::Copy(original, parent);
      }>("Copy")
      .AllowNil()
      .Static<[](Object* object, std::optional<float> delay) { Destroy(object, delay.value_or(0)); }>(
          "Destroy")
      .AllowNil();
}

}  // namespace engine
