#pragma once

namespace engine {
class Material;
class Transform;
}  // namespace engine

// The plate that is drawn under the city's roads.
class LC_Scene_MainCityPlane {
 public:
  void Init(engine::Material* material, engine::Transform* parent);
};
