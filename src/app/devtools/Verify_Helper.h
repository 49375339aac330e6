#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "engine/core/ClassInfo.h"
#include "engine/models/SkinnedMeshRenderer.h"
#include "engine/scene/SceneObject.h"

// What a model or an effect is made of, for checks of content. Inactive objects always count.
struct Verify_Helper {
  using Objects = std::vector<engine::Ref<engine::SceneObject>>;
  using Materials = std::vector<engine::Ref<engine::Material>>;

  // The descendants of that name, parents first.
  static Objects GetObjectsByName(engine::SceneObject* root, std::string_view TargetObjectName);
  static void CollectObjectsByName(engine::SceneObject* current, std::string_view TargetObjectName,
                                   Objects& targetObjects);

  static int GetTriangleCount(engine::Mesh* TargetMesh);
  static int GetParticleSystemCount(engine::SceneObject* root);
  static int GetBoneCount(engine::SkinnedMeshRenderer* SMR) { return static_cast<int>(SMR->Bones().size()); }

  // Adds the first material of each such renderer, unless it is there already.
  template <class T>
  static void RetriveMaterial(engine::SceneObject* root, Materials& collector) {
    for (const engine::Ref<T>& renderer : root->GetAllBelow<T>(true))
      if (const engine::Ref<engine::Material> material = renderer->SharedMaterial())
        if (std::ranges::count(collector, material) == 0) collector.push_back(material);
  }
  // The number of different materials that have a texture. Textures of one name count once, and their sizes
  // are their widths. Skinned meshes aren't among the meshes.
  static int GetDistinguishingMaterialCount(engine::SceneObject* root, int& nTexCount,
                                            std::vector<int>& kTexSizeList, int& nParticleCount,
                                            int& nMeshCount, int& nMeshTriangleCount);

  // The one of the above that has this name, takes such an object first and then arguments of these kinds
  // (Out for a result); or null.
  static const engine::ClassInfo::Method* GetMethod(const engine::ClassInfo* instanceType,
                                                    std::span<const engine::Kind> ParametersType,
                                                    std::string_view MemberName);
};
void Describe(engine::Class<Verify_Helper>& type);
