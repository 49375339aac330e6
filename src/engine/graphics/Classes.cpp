/*
 * Hands the types of the graphics folder to the class registry one by one and registers the asset
 * kinds last.
 */
#include "engine/graphics/Classes.h"

#include "engine/core/Class.h"
#include "engine/graphics/AssetKinds.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/MeshCombiner.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/ScreenEffects.h"
#include "engine/graphics/Shader.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/graphics/Texture.h"

namespace engine {

// A type's base, enumerations and fields stand in its own Describe function, like the one in
// Light.cpp, so a new field needs no change here, but a new type needs a line.
void RegisterGraphicsClasses() {
  Register<Texture>();
  Register<RenderTexture>();
  Register<Sprite>();
  Register<Mesh>();
  Register<Shader>();
  Register<ShaderCollection>();
  Register<Material>();

  Register<Bounds>();
  Register<Camera>();
  Register<Light>();
  Register<Renderer>();
  Register<MeshRenderer>();
  Register<SpriteRenderer>();
  Register<MeshCombiner>();
  Register<ScreenEffects>();

  RegisterGraphicsAssetKinds();
}

}  // namespace engine
