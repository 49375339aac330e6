#pragma once

#include "engine/ui/Images.h"

// Repeats its texture upwards, each copy in its own height and as wide as the rectangle.
class TiledImage : public engine::TextureImage {
 private:
  friend void Describe(engine::Class<TiledImage>& type);
  void OnResized() override;
};
