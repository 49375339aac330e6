#pragma once

#include "engine/graphics/Material.h"
#include "engine/scene/Component.h"

// The lines' materials, by how fast their marches are.
class LC_LineMat : public engine::Component {
 public:
  engine::Held<engine::Material> m_kMatSpeedOne, m_kMatSpeedTwo, m_kMatSpeedFour, m_kMatSpeedEight;
};
void Describe(engine::Class<LC_LineMat>& type);
