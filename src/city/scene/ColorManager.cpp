#include "city/scene/ColorManager.h"

#include "engine/graphics/Material.h"
#include "engine/graphics/Renderer.h"
#include "engine/scene/SceneObject.h"

static constexpr const char* paramList[] = {"_Color", "_Emission", "_MainTexcolor"};

ColorManager::Record* ColorManager::_find(const engine::SceneObject* tar) {
  std::erase_if(allParamDic, [](const Record& record) { return !record.object; });
  const auto found =
      std::ranges::find_if(allParamDic, [tar](const Record& record) { return record.object.Get() == tar; });
  return found != allParamDic.end() ? &*found : nullptr;
}

void ColorManager::ChangeColor(engine::SceneObject* tar, const engine::Color& color) {
  if (!tar) return;
  std::vector<FormerColor> former;
  for (const auto& renderer : tar->GetAllBelow<engine::Renderer>(true)) {
    for (const auto& material : renderer->OwnMaterials()) {
      for (const char* property : paramList) {
        if (!material || !material->Has(property)) continue;
        former.push_back({material.Reference(), property, material->GetColor(property)});
        material->SetColor(property, color);
      }
    }
  }
  if (!hasRecord(tar)) allParamDic.push_back({tar, std::move(former)});
}

void ColorManager::ChangeColor(engine::Component* component, const engine::Color& color) {
  if (component) ChangeColor(component->Owner(), color);
}

void ColorManager::RevertColor(engine::SceneObject* tar) {
  const Record* record = _find(tar);
  if (!record) return;
  for (const auto& [material, property, color] : record->colors)
    if (material) material->SetColor(property, color);
}

void ColorManager::RevertColor(engine::Component* component) {
  if (component) RevertColor(component->Owner());
}

void ColorManager::UnregeisterColor(const engine::SceneObject* tar) {
  if (Record* record = _find(tar)) record->colors.clear();
}
