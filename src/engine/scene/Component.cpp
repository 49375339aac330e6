/*
 * Works out from a few flags which hooks a component is due. Update compares the wanted state with
 * the one reached and runs hooks to close the gap; Stop and End lead out of it for good. Flags
 * change before their hook runs, so that a nested call finds the new state.
 */
#include "engine/scene/Component.h"

#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void ReportError(const Object& of, const std::exception& error) {
  Log::Write(Log::Kind::Exception, of.Label() + ": " + error.what());
}

Transform& Component::GetTransform() const {
  return owner_->GetTransform();
}

bool Component::IsActiveAndEnabled() const {
  return enabled_ && owner_ && owner_->ActiveInHierarchy();
}

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  if (owner_) Update();
}

void Component::Update() {
  // A change made inside OnCreated returns here and is settled by the outer call: a component that
  // disables itself there gets no OnEnabled.
  if (isStopped_ || isCreating_) return;
  const Ref<Component> self = this;  // a hook may destroy it
  // The own flag isn't asked: a disabled component on an active object is created too.
  if (!isCreated_ && owner_->ActiveInHierarchy()) {
    isCreated_ = isCreating_ = true;
    Guarded(*this, [this] { OnCreated(); });
    isCreating_ = false;
  }
  if (!self || isStopped_ || IsActiveAndEnabled() == isRunning_) return;
  isRunning_ = !isRunning_;
  if (isRunning_) {
    // If OnDisabled switches it on again, it is still entered, so Enter isn't repeated.
    if (!std::exchange(isEntered_, true)) Enter();
    Guarded(*this, [this] { OnEnabled(); });
  } else {
    Guarded(*this, [this] { OnDisabled(); });
    if (!isRunning_) LeaveIfEntered();  // the hook may have switched it on again
  }
}

void Component::LeaveIfEntered() {
  if (std::exchange(isEntered_, false)) Leave();
}

void Component::Stop() {
  if (isStopped_) return;
  // Set first, so that no hook can switch it on again through Update.
  isStopped_ = true;
  if (!isRunning_) return;
  isRunning_ = false;
  Guarded(*this, [this] { OnDisabled(); });
  LeaveIfEntered();
}

void Component::End() {
  Stop();
  // Without OnCreated there is no OnDestroyed, and a second call runs nothing.
  if (std::exchange(isCreated_, false)) Guarded(*this, [this] { OnDestroyed(); });
}

Object* Component::StandIn(const ClassInfo& wanted) {
  if (Object* self = Object::StandIn(wanted)) return self;
  return owner_ ? owner_->StandIn(wanted) : nullptr;
}

std::string Component::Label() const {
  return Object::Label() + (owner_ ? " on " + owner_->Name() : std::string());
}

void Describe(Class<Component>& type) {
  type.Scriptable().Field<&Component::Enabled, &Component::SetEnabled>();
  type.Property<&Component::Owner>();
  type.Method<&Component::GetTransform>();
  type.Method<[](const Component& component, const std::string& name) -> Component* {
    const ClassInfo* wanted = ClassInfo::Find(name);
    return wanted ? component.Owner()->Get(*wanted) : nullptr;
  }>("Get");
  type.Property<&Component::IsActiveAndEnabled>();
}

}  // namespace engine
