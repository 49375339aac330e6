#include "engine/graphics/Classes.h"

#include "engine/core/Class.h"
#include "engine/graphics/AssetKinds.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/MeshCombiner.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/ScreenEffects.h"
#include "engine/graphics/SpriteRenderer.h"

namespace engine {

void RegisterGraphicsClasses() {
  RegisterEnum<Texture::Wrap>("Texture.Wrap", {{"Repeat", 0}, {"Clamp", 1}});
  RegisterEnum<Camera::Clear>("Camera.Clear", {{"Sky", 0}, {"Color", 1}, {"Depth", 2}, {"Nothing", 3}});
  RegisterEnum<Light::Type>("Light.Type", {{"Directional", 0}, {"Point", 1}});
  RegisterEnum<Light::Shadows>("Light.Shadows", {{"None", 0}, {"Hard", 1}, {"Soft", 2}});
  RegisterEnum<Light::Importance>("Light.Importance", {{"Auto", 0}, {"Important", 1}, {"Unimportant", 2}});
  RegisterEnum<SpriteRenderer::Mode>("SpriteRenderer.Mode", {{"Simple", 0}, {"Sliced", 1}, {"Tiled", 2}});

  Register<Texture>("Texture");
  Register<RenderTexture>("RenderTexture");
  Register<Sprite>("Sprite");
  Register<Mesh>("Mesh");
  Register<Shader>("Shader");
  Register<ShaderCollection>("ShaderCollection");
  Register<Material>("Material");

  Register<Camera>("Camera");
  Register<Light>("Light");
  Register<Renderer>("Renderer");
  Register<MeshRenderer>("MeshRenderer");
  Register<SpriteRenderer>("SpriteRenderer");
  Register<MeshCombiner>("MeshCombiner");
  Register<ScreenEffects>("ScreenEffects");

  RegisterGraphicsAssetKinds();
}

}  // namespace engine
