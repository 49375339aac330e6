#pragma once

#include <string>

#include "engine/scene/Component.h"

// A box that an author marks in a scene or an object template.
class UT_DummyNode : public engine::Component {
 public:
  engine::Vector3 size = engine::Vector3::One();
  engine::Color color{0, 0, 1, 1};
};
void Describe(engine::Class<UT_DummyNode>& type);

// A point that an author marks, found by its name.
class UT_DummyPoint : public engine::Component {
 public:
  bool DrawGizmos = false;
  std::string ID;
};
void Describe(engine::Class<UT_DummyPoint>& type);
