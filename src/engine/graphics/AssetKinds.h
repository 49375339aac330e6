#pragma once

namespace engine {

// Lets bundles hold textures, sprites, materials, meshes and collections of shaders.
void RegisterGraphicsAssetKinds();

}  // namespace engine
