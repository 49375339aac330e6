#include "app/devtools/Verify_Helper.h"

#include <set>

#include "engine/core/Class.h"
#include "engine/effects/ParticleSystem.h"

using engine::MeshRenderer;
using engine::Ref;
using engine::SceneObject;

Verify_Helper::Objects Verify_Helper::GetObjectsByName(SceneObject* root, std::string_view TargetObjectName) {
  Objects found;
  CollectObjectsByName(root, TargetObjectName, found);
  return found;
}

void Verify_Helper::CollectObjectsByName(SceneObject* current, std::string_view TargetObjectName,
                                         Objects& targetObjects) {
  current->Walk(true, [&](SceneObject& object) {
    if (&object != current && object.Name() == TargetObjectName) targetObjects.push_back(&object);
    return true;
  });
}

int Verify_Helper::GetTriangleCount(engine::Mesh* TargetMesh) {
  size_t indices = 0;
  for (int i = 0; i < TargetMesh->SubMeshCount(); ++i) indices += TargetMesh->Triangles(i).size();
  return static_cast<int>(indices / 3);
}

int Verify_Helper::GetParticleSystemCount(SceneObject* root) {
  return static_cast<int>(root->GetAllBelow<engine::ParticleSystem>(true).size());
}

int Verify_Helper::GetDistinguishingMaterialCount(SceneObject* root, int& nTexCount,
                                                  std::vector<int>& kTexSizeList, int& nParticleCount,
                                                  int& nMeshCount, int& nMeshTriangleCount) {
  nParticleCount = GetParticleSystemCount(root);
  nMeshCount = nMeshTriangleCount = 0;
  for (const Ref<MeshRenderer>& renderer : root->GetAllBelow<MeshRenderer>(true)) {
    if (!renderer->GetMesh() || dynamic_cast<engine::SkinnedMeshRenderer*>(renderer.Get())) continue;
    ++nMeshCount;
    nMeshTriangleCount += GetTriangleCount(renderer->GetMesh());
  }

  Materials materials;
  RetriveMaterial<engine::ParticleSystem>(root, materials);
  RetriveMaterial<MeshRenderer>(root, materials);  // skinned ones, too
  std::erase_if(materials, [](const auto& material) { return !material->MainTexture(); });
  std::set<std::string> names;
  kTexSizeList.clear();
  for (const Ref<engine::Material>& material : materials)
    if (const engine::Texture* texture = material->MainTexture(); names.insert(texture->Name()).second)
      kTexSizeList.push_back(texture->Width());
  nTexCount = static_cast<int>(names.size());
  return static_cast<int>(materials.size());
}

const engine::ClassInfo::Method* Verify_Helper::GetMethod(const engine::ClassInfo* instanceType,
                                                          std::span<const engine::Kind> ParametersType,
                                                          std::string_view MemberName) {
  for (const engine::ClassInfo::Method& method : engine::classOf<Verify_Helper>->OwnMethods()) {
    if (method.name != MemberName || *method.parameters->type != instanceType) continue;
    std::vector<engine::Kind> others;
    for (const engine::Parameter* each = method.parameters + 1; each->kind != engine::Kind::None; ++each)
      others.push_back(each->kind);
    if (std::ranges::equal(others, ParametersType)) return &method;
  }
  return nullptr;
}

// For GetMethod. Each of them takes an object first.
void Describe(engine::Class<Verify_Helper>& type) {
  using T = Verify_Helper;
  type.Static<&T::GetObjectsByName>()
      .Static<&T::CollectObjectsByName>()
      .Static<&T::GetTriangleCount>()
      .Static<&T::GetParticleSystemCount>()
      .Static<&T::GetBoneCount>()
      .Static<&T::GetDistinguishingMaterialCount>();
}
