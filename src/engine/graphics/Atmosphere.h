#pragma once

#include "engine/graphics/Material.h"

namespace engine {

// What all cameras see around the things of the world: the light from everywhere, the sky and the fog.
struct Atmosphere {
  static Atmosphere& Current();

  // Light on what faces up and on what faces down.
  Color ambientAbove{0.56f, 0.61f, 0.7f};
  Color ambientBelow{0.4f, 0.37f, 0.34f};
  void SetAmbient(const Color& color) { ambientAbove = ambientBelow = color; }

  // Cameras that clear to the sky show their clear colour where there is none.
  Held<Material> sky = MakeAsset<Material>("Sky");

  bool hasFog = false;
  Color fogColor{0.78f, 0.88f, 0.95f};
  float fogStart = 100, fogEnd = 500;

  // Beyond it nothing casts shadows.
  float shadowDistance = 150;
};

}  // namespace engine
