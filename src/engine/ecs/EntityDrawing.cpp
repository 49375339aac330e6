/*
 * Draws entities in batches, one for each pair of look and mesh, so that entities that look alike
 * share their draw calls. In each step the system asks the look of an entity for its current mesh,
 * adds the entity's matrix to the batch of that pair, and then submits each batch once per drawn
 * sub-mesh. The map lives for one step and decides which of the kept batches count in it.
 */
#include "engine/ecs/EntityDrawing.h"

#include <map>

#include "engine/graphics/FrameMeshes.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace engine {

std::shared_ptr<EntityLook> EntityLook::Of(const SceneObject& object) {
  const std::vector<Ref<MeshRenderer>> renderers = object.GetAllBelow<MeshRenderer>(true);
  if (renderers.empty()) return nullptr;
  const MeshRenderer& renderer = *renderers.front();
  return std::make_shared<EntityLook>(EntityLook{.mesh = renderer.GetMesh(),
                                                 .materials = renderer.SharedMaterials(),
                                                 .layer = renderer.Owner()->Layer(),
                                                 .castsShadows = renderer.CastsShadows(),
                                                 .receivesShadows = renderer.ReceivesShadows()});
}

Mesh* EntityLook::MeshAt(float coordinate) const {
  if (clips.empty() || std::isnan(coordinate)) return mesh;
  const float place = Clamp01(coordinate) * static_cast<float>(clips.size());
  // With two clips of four frames, 0.75 gives place 1.5, which is clip 1 and, half way through it,
  // frame 2. A coordinate of 1 gives place 2, one past the end; the limits here and below turn
  // that into the last frame of the last clip.
  const size_t clip = std::min(static_cast<size_t>(place), clips.size() - 1);
  const std::vector<Held<Mesh>>& frames = clips[clip];
  if (frames.empty()) return mesh;
  const float frame = (place - static_cast<float>(clip)) * static_cast<float>(frames.size());
  return frames[std::min(static_cast<size_t>(frame), frames.size() - 1)];
}

void EntityDrawing::OnStep() {
  const EntityStore& entities = Entities();
  std::map<std::pair<const EntityLook*, Mesh*>, size_t> batchOf;
  shown_.ForEach([&](Entity entity, const Position& position, const EntityRenderer& renderer) {
    if (!renderer.look) return;
    const MaterialValue* own = entities.Find<MaterialValue>(entity);
    Mesh* mesh = renderer.look->MeshAt(own ? own->value.w : 0);
    if (!mesh) return;
    // The size is read before the insertion, so new pairs are numbered 0, 1, 2 and so on, and at
    // most one batch is missing at a time.
    const auto [found, isNew] = batchOf.try_emplace({renderer.look.get(), mesh}, batchOf.size());
    if (found->second == batches_.size()) batches_.emplace_back();
    Batch& batch = batches_[found->second];
    if (isNew) {
      batch.look = renderer.look.get();
      batch.mesh = mesh;
      batch.places.clear();
    }
    const Rotation* rotation = entities.Find<Rotation>(entity);
    const Scale* scale = entities.Find<Scale>(entity);
    batch.places.push_back(Matrix4::Pose(position.value, rotation ? rotation->value : Quaternion(),
                                         scale ? scale->value : Vector3::One()));
  });

  // Batches past this count are left from earlier steps, and their raw pointers may no longer be
  // good.
  for (const Batch& batch : std::span(batches_).first(batchOf.size())) {
    const EntityLook& look = *batch.look;
    // A sub-mesh without a material is not drawn.
    const int parts = std::min(batch.mesh->SubMeshCount(), static_cast<int>(look.materials.size()));
    for (int part = 0; part < parts; ++part)
      FrameMeshes::Draw({.mesh = batch.mesh,
                         .material = look.materials[part],
                         .subMesh = part,
                         .layer = look.layer,
                         .castsShadows = look.castsShadows,
                         .receivesShadows = look.receivesShadows},
                        batch.places);
  }
}

}  // namespace engine
