#pragma once

namespace engine {

// Lets bundles hold textures, sprites, materials, meshes and collections of shaders.
void RegisterGraphicsAssetKinds();
// Also new code for shaders. Graphics drivers trust it, so only developers' tools call this.
void LetBundlesHoldShaderCode();

}  // namespace engine
