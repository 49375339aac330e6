#pragma once

// The sprites of the screens.
struct UI_SpriteManager {
  static constexpr const char* BASE_NAME = "pt_atlas";  // of the bundles that hold them
};
