/*
 * Gives every object a slot and the slot's current generation. Retiring raises the generation, so
 * all references carrying the old number read null at once, while the memory is freed later by
 * FreeReleased. Destroyed objects return their slot for reuse under the new number.
 */
#include "engine/core/Object.h"

#include <utility>
#include <vector>

#include "engine/core/Class.h"

namespace engine {
namespace {

// Slots are never given back to the system: references outlive every object.
struct Slots {
  std::vector<uint32_t> generations{0};  // slot 0 is nobody's
  std::vector<uint32_t> free;
  std::vector<Object*> released;
  int32_t lastId = 0;
};

Slots& TheSlots() {
  static Slots& slots = *new Slots;
  return slots;
}

}  // namespace

uint32_t* detail::slotGenerations = TheSlots().generations.data();

Object::Object() {
  Slots& slots = TheSlots();
  if (slots.free.empty()) {
    slots.free.push_back(static_cast<uint32_t>(slots.generations.size()));
    slots.generations.push_back(1);
    // Growing the vector may move its storage, and references read generations through this
    // pointer.
    detail::slotGenerations = slots.generations.data();
  }
  slot_ = slots.free.back();
  slots.free.pop_back();
  generation_ = slots.generations[slot_];
  id_ = ++slots.lastId;
}

Object::~Object() {
  Retire();
  TheSlots().free.push_back(slot_);
}

void Object::Retire() {
  // Raised once only, though both Release and the destructor retire the object.
  if (IsAlive()) ++detail::slotGenerations[slot_];
}

void Release::operator()(Object* object) const {
  object->Retire();
  TheSlots().released.push_back(object);
}

void FreeReleased() {
  std::vector<Object*>& released = TheSlots().released;
  // Destructors may release further objects, so this repeats until none are left.
  while (!released.empty()) {
    const std::vector<Object*> batch = std::exchange(released, {});
    for (Object* object : batch) delete object;
  }
}

void Describe(Class<Object>& type) {
  type.Property<&Object::InstanceId>();
}

}  // namespace engine
