#pragma once

#include <list>
#include <map>
#include <string>

#include "engine/codecs/Json.h"

// An object of a layout while its lines and parts are applied to it. Throws std::runtime_error at a wrong
// name.
class LayoutObject {
 public:
  explicit LayoutObject(std::string name, LayoutObject* parent = nullptr)
      : name_(std::move(name)), parent_(parent) {}
  LayoutObject(const LayoutObject&) = delete;

  // Among an object's children: where those go that the user of a part adds.
  struct Slot {
    LayoutObject* parent = nullptr;
    std::list<LayoutObject>::iterator before;
  };

  const std::string& Name() const { return name_; }
  // From the topmost object on, which is named too.
  std::string Path() const;

  // The child at the path "Panel/Close", whose last object is made unless it is there. "./Name" ignores the
  // slot.
  LayoutObject& Child(std::string_view path);
  // The place at which a new child would go now.
  Slot NewSlot();
  void SetSlot(Slot slot) { slot_ = slot; }

  // Null takes the attribute away.
  void SetAttribute(const std::string& key, const engine::Json& value);
  // The last component of the class, or a new one.
  engine::Json& Component(const std::string& type);
  engine::Json& AddComponent(const std::string& type);
  // The nearest object from this one upwards that has such a component, else the topmost.
  LayoutObject& Around(const std::string& type);

  // As the client reads it.
  engine::Json ToJson(bool isParentRect = false) const;

 private:
  LayoutObject* FindChild(std::string_view name);
  engine::Json* FindComponent(const std::string& type);
  engine::Json Rectangle() const;

  std::string name_;  // empty: only marks a slot
  LayoutObject* parent_;
  engine::Json members_ = engine::Json::object(), transform_ = engine::Json::object();
  std::map<std::string, engine::Json> rectangle_;
  std::list<engine::Json> components_;
  std::list<LayoutObject> children_;
  Slot slot_{this, children_.end()};
};
