/*
 * Gathers what a layout's lines say about an object and its children, then writes it as JSON.
 * Attributes are sorted into members, transform and rectangle as they come, but anchors and sizes
 * are worked out only in ToJson, when all edges are known. New children go to the object's slot,
 * which may lie deeper in the tree. Children and components are kept in lists because slots,
 * parent pointers and returned references must survive later insertions.
 */
#include "tools/pack/LayoutObject.h"

#include <optional>
#include <set>
#include <stdexcept>

#include "engine/core/ClassInfo.h"

using engine::Json;

std::string LayoutObject::Path() const {
  return parent_ ? parent_->Path() + "/" + name_ : name_;
}

// ---------------------------------------------------------------- children

LayoutObject* LayoutObject::FindChild(std::string_view name) {
  // The slot's children come first, so a name added by a part's user wins over one of the object's
  // own.
  for (LayoutObject* parent : {slot_.parent, this})
    for (LayoutObject& child : parent->children_)
      if (child.name_ == name) return &child;
  return nullptr;
}

LayoutObject& LayoutObject::Child(std::string_view path) {
  // Always appends a new object here, without a search.
  if (path.starts_with("./")) return children_.emplace_back(std::string(path.substr(2)), this);
  const size_t slash = path.find('/');
  const std::string name(path.substr(0, slash));
  LayoutObject* child = FindChild(name);
  if (slash == path.npos)
    return child ? *child : *slot_.parent->children_.emplace(slot_.before, name, slot_.parent);
  // Only the last object of a path is made; those before it must exist.
  if (!child) throw std::runtime_error(name_ + " has no child " + name);
  return child->Child(path.substr(slash + 1));
}

LayoutObject::Slot LayoutObject::NewSlot() {
  // The nameless child is a fixed mark: what goes into the slot is inserted before it, and the
  // object's later children land behind it. With A, the slot and B, a user's X gives A, X, mark,
  // B.
  return {slot_.parent, slot_.parent->children_.emplace(slot_.before, "", slot_.parent)};
}

// ---------------------------------------------------------------- attributes and components

void LayoutObject::SetAttribute(const std::string& key, const Json& value) {
  static const std::set<std::string> members = {"active", "layer", "tag", "model"};
  static const std::set<std::string> distances = {"left",  "right",  "top", "bottom",
                                                  "width", "height", "x",   "y"};
  static const std::map<std::string, std::string> transform = {
      {"position", "LocalPosition"}, {"angles", "LocalAngles"}, {"scale", "LocalScale"}};
  const auto set = [](auto& values, const std::string& name, const Json& to) {
    values[name] = to;
    if (to.is_null()) values.erase(name);
  };
  // One number serves both axes, and so does null: "size=none" clears width and height, while
  // "inset=8,4" sets left and right to 8, top and bottom to 4.
  const auto along = [&](int axis) { return value.is_array() ? value.at(axis) : value; };

  if (members.contains(key)) {
    set(members_, key, value);
  } else if (transform.contains(key)) {
    set(transform_, transform.at(key), value.is_number() ? Json{value, value, value} : value);
  } else if (key == "size") {
    SetAttribute("width", along(0));
    SetAttribute("height", along(1));
  } else if (key == "inset") {
    for (const char* edge : {"left", "right"}) SetAttribute(edge, along(0));
    for (const char* edge : {"top", "bottom"}) SetAttribute(edge, along(1));
  } else if (distances.contains(key)) {
    if (!value.is_number() && !value.is_null()) throw std::runtime_error(key + " must be a number");
    set(rectangle_, key, value);
  } else if (key == "pivot" || key == "anchors") {
    const size_t count = key == "pivot" ? 2 : 4;
    // A plain number has size 1 and is refused here too.
    if (!value.is_null() && value.size() != count)
      throw std::runtime_error(key + " takes " + std::to_string(count) + " numbers");
    set(rectangle_, key, value);
  } else {
    throw std::runtime_error("objects have no attribute " + key);
  }
}

Json* LayoutObject::FindComponent(const std::string& type) {
  // Searches from the back, so later settings go to the component added last.
  for (auto each = components_.rbegin(); each != components_.rend(); ++each)
    if (each->at("$class") == type) return &*each;
  return nullptr;
}

Json& LayoutObject::Component(const std::string& type) {
  Json* found = FindComponent(type);
  return found ? *found : AddComponent(type);
}

Json& LayoutObject::AddComponent(const std::string& type) {
  if (!engine::ClassInfo::Find(type)) throw std::runtime_error("there is no class " + type);
  return components_.emplace_back(Json{{"$class", type}});
}

LayoutObject& LayoutObject::Around(const std::string& type) {
  return FindComponent(type) || !parent_ ? *this : parent_->Around(type);
}

// ---------------------------------------------------------------- the client's form

Json LayoutObject::Rectangle() const {
  // For each axis: lower edge, upper edge, length, shift. Vertically the lower edge is the bottom.
  constexpr const char* keys[2][4] = {{"left", "right", "width", "x"}, {"bottom", "top", "height", "y"}};
  const auto given = [&](const char* key, std::optional<int> index = {}) -> std::optional<double> {
    const auto found = rectangle_.find(key);
    if (found == rectangle_.end()) return std::nullopt;
    return (index ? found->second.at(*index) : found->second).get<double>();
  };
  Json rect;
  for (int axis = 0; axis < 2; ++axis) {
    const auto low = given(keys[axis][0]), high = given(keys[axis][1]), length = given(keys[axis][2]);
    // Anchors are written as min x, min y, max x, max y; without them the rectangle spans its
    // parent.
    double min = given("anchors", axis).value_or(0), max = given("anchors", axis + 2).value_or(1);
    double side = 0.5;                                  // the point that it is held by, as a fraction
    double start = low.value_or(0);                     // from the lower anchor to the lower edge
    // Used when both edges or no length are given: left=10, right=20 yields size -30, start 10
    // and, with the pivot at 0.5, the position 10 - 15 = -5. A width given besides both edges has
    // no effect.
    double size = -low.value_or(0) - high.value_or(0);  // beyond the distance between the anchors
    if (length && !(low && high)) {
      side = low ? 0 : high ? 1 : 0.5;
      // With a length, both anchors meet at the edge that is given, or in the middle. right=20,
      // width=100 puts them at 1, start at -20 - 100 = -120 and, with the pivot at 1, the position
      // at -20.
      min = max = min + (max - min) * side;
      size = *length;
      start = low.value_or(-high.value_or(0) - size * side);
    }
    const double pivot = given("pivot", axis).value_or(side);
    rect["AnchorMin"].push_back(min);
    rect["AnchorMax"].push_back(max);
    rect["Pivot"].push_back(pivot);
    rect["AnchoredPosition"].push_back(start + size * pivot + given(keys[axis][3]).value_or(0));
    rect["SizeDelta"].push_back(size);
  }
  return rect;
}

Json LayoutObject::ToJson(bool isParentRect) const {
  Json json = {{"name", name_}};
  json.update(members_);
  // Below a rectangle, an object without a position of its own becomes one too and fills its
  // parent, so children need to know what this object became.
  const bool isRect = !rectangle_.empty() || (isParentRect && !transform_.contains("LocalPosition"));
  if (isRect) json["rect"] = Rectangle();
  if (!transform_.empty()) json[isRect ? "rect" : "transform"].update(transform_);
  if (!components_.empty()) json["components"] = components_;
  // Slot marks have no name and are left out.
  for (const LayoutObject& child : children_)
    if (!child.name_.empty()) json["children"].push_back(child.ToJson(isRect));
  return json;
}
