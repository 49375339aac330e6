#include "engine/animation/Tweens.h"
#include "engine/codecs/ColorText.h"
#include "engine/core/Log.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/Layers.h"
#include "util/LC_Helper.h"
#include "util/UT_Helper.h"

using engine::Material;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;

namespace {

// Besides those that the engine names.
[[maybe_unused]] const bool layersAreNamed = [] {
  using engine::Layers;
  Layers::SetName(8, "StaticObstacles");
  Layers::SetName(11, "UI3DRender");
  Layers::SetName(12, "CityBuilding");
  Layers::SetName(20, "Units");
  Layers::SetName(30, "Terrain");
  return true;
}();

// Of the renderers whose look may be changed.
template <class Visitor>
void ForEachMaterial(const SceneObject& object, const Visitor& visit) {
  for (const Ref<engine::Renderer>& part : object.GetAllBelow<engine::Renderer>()) {
    if (part->Owner()->Tag() == "Render_NoShaderChange") continue;
    Material* material = part->OwnMaterial();
    if (!material) continue;
    const engine::Shader* shader = material->GetShader();
    if (!shader || shader->Name() != "Blob Shadow") visit(*material);
  }
}

}  // namespace

void UT_Helper::SetLayer(SceneObject* go, std::string_view layerName) {
  if (const std::optional<int> layer = engine::Layers::Find(layerName))
    LC_Helper::SetGameObjectLayer(go, *layer, true);
  else
    engine::Log::Error("there is no layer \"" + std::string(layerName) + "\"");
}

void UT_Helper::SetAllChildState(Transform* t, bool state) {
  SetAllChildStateExcept(t, nullptr, state);
}

void UT_Helper::SetAllChildStateExcept(Transform* parent, Transform* except, bool state) {
  for (const Transform* child : std::vector(parent->Children()))
    if (child != except && child->Owner()->ActiveSelf() != state) child->Owner()->SetActive(state);
}

Ref<Transform> UT_Helper::FindChildRecursive(Transform* kRoot, std::string_view kChindName) {
  if (const Ref<Transform> child = kRoot->Child(kChindName)) return child;
  for (Transform* child : kRoot->Children())
    if (const Ref<Transform> found = FindChildRecursive(child, kChindName)) return found;
  return {};
}

void UT_Helper::ChangeShaderToSelect(SceneObject* m_kMeshObject, std::shared_ptr<FormerShaders>& map) {
  if (!m_kMeshObject || map) return;
  map = std::make_shared<FormerShaders>();
  ForEachMaterial(*m_kMeshObject, [&](Material& material) {
    map->m_kShaders.emplace_back(&material, material.GetShader());
    material.SetShader(engine::Shader::Find("Mobile/Diffuse-hsl"));
  });
}

void UT_Helper::ChangeShaderToNormal(SceneObject* m_kMeshObject, std::shared_ptr<FormerShaders>& map) {
  if (!m_kMeshObject || !map) return;
  ForEachMaterial(*m_kMeshObject, [&](Material& material) {
    for (const auto& [changed, shader] : map->m_kShaders)
      if (changed == &material) material.SetShader(shader);
  });
  map = nullptr;
}

void UT_Helper::DoShake(SceneObject* tar) {
  if (!tar) return;
  Transform* node = &tar->GetTransform();
  engine::Tweens::Rewind(node);
  engine::Tweens::Kill(node);
  engine::Tweens::ShakeScale(node, 0.5f, {0, 0.3f, 0}, 5, 0, true);
}

void UT_Helper::DelayFunc(engine::Callback<void()> action, float delayTime) {
  if (action) engine::Tweens::Call(delayTime, std::move(action));
}

engine::Color UT_Helper::GetColor(std::string_view strColor) {
  return engine::ReadColor(strColor).value_or(engine::Color::White());
}
