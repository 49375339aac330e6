#pragma once

#include <string>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Object.h"
#include "engine/core/Singletons.h"

namespace engine {
class Component;
class Material;
class SceneObject;
}  // namespace engine

// Tints an object and all below it, and later gives them their former colours back. A missing object is
// passed over. Nothing in the client uses it.
class ColorManager {
 public:
  static constexpr engine::Color PeachPuff{1, 218 / 255.0f, 185 / 255.0f};
  static constexpr engine::Color CadetBlue1{152 / 255.0f, 245 / 255.0f, 1};
  static constexpr engine::Color Yellow2{238 / 255.0f, 238 / 255.0f, 0};
  static constexpr engine::Color GrayGreen{60 / 255.0f, 68 / 255.0f, 24 / 255.0f};
  static constexpr engine::Color Brown{82 / 255.0f, 56 / 255.0f, 12 / 255.0f};
  static constexpr engine::Color Orange{1, 128 / 255.0f, 71 / 255.0f};

  static ColorManager* GetIns() { return engine::PerGame<ColorManager>(); }

  // Only an object's first change records its colours.
  void ChangeColor(engine::SceneObject* tar, const engine::Color& color);
  void ChangeColor(engine::Component* component, const engine::Color& color);
  void RevertColor(engine::SceneObject* tar);
  void RevertColor(engine::Component* component);
  bool hasRecord(const engine::SceneObject* tar) { return _find(tar) != nullptr; }
  // Forgets its colours. It still counts as recorded.
  void UnregeisterColor(const engine::SceneObject* tar);

 private:
  struct FormerColor {
    engine::Ref<engine::Material> material;
    std::string property;
    engine::Color color;
  };
  struct Record {
    engine::Ref<engine::SceneObject> object;
    std::vector<FormerColor> colors;
  };

  Record* _find(const engine::SceneObject* tar);

  std::vector<Record> allParamDic;
};
