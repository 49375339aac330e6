/*
 * Turns the mesh renderers and one-frame meshes that pass a camera's tests into draw items, and
 * draws them with instancing. Collect gathers the items inside the frustum and picks each one's
 * mesh; for the shadow map their shaders are then replaced. SortForBatching brings items with
 * equal state together. DrawItems joins only neighbours, so an unsorted list still draws, but in
 * more calls. Items hold pointers to matrices, meshes and materials that belong to others, so
 * these must stay in place from collecting to drawing.
 */
#include "engine/graphics/DrawItems.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/graphics/Camera.h"
#include "engine/graphics/FrameMeshes.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/VertexLayout.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

enum class Pass { View, Shadow };

void AddRenderers(std::vector<DrawItem>& items, const Camera& camera, const Frustum& frustum, Pass pass) {
  for (MeshRenderer* renderer : MeshRenderer::All()) {
    if (!renderer->GetMesh() || !camera.Shows(renderer->Owner()->Layer())) continue;
    if (pass == Pass::Shadow && !renderer->CastsShadows()) continue;
    const Bounds bounds = renderer->WorldBounds();
    if (!frustum.Sees(bounds)) continue;
    // A renderer outside the picture whose shadow falls into it does not count as seen.
    if (pass == Pass::View) renderer->MarkSeen();
    const Matrix4& toWorld = renderer->GetTransform().ToWorld();
    renderer->ForEachPart([&](const Material& material, int subMesh) {
      items.push_back({material.GetShader(), &material, renderer->GetMesh(), subMesh, &toWorld, bounds,
                       renderer->SortingOrder(), renderer->InstanceId(), renderer->ReceivesShadows(),
                       IsMirrored(toWorld)});
    });
  }
}

void AddFrameMeshes(std::vector<DrawItem>& items, const Camera& camera, const Frustum& frustum, Pass pass) {
  int64_t serial = INT32_MAX;  // after all renderers
  FrameMeshes::ForEach([&](const MeshLook& look, std::span<const Matrix4> places) {
    const Mesh* mesh = look.mesh;
    const Material* material = look.material;
    if (!mesh || look.subMesh < 0 || look.subMesh >= mesh->SubMeshCount()) return;
    if (!material || !material->GetShader() || !camera.Shows(look.layer)) return;
    // A look whose camera was never set goes to all cameras; otherwise it must be this very one.
    if (!look.camera.SameTarget({}) && look.camera != &camera) return;
    if (pass == Pass::Shadow && !look.castsShadows) return;
    // The items take the address of each matrix in the frame's queue, so a FrameMeshes::Draw or
    // Clear before they are drawn could leave them dangling.
    for (const Matrix4& toWorld : places)
      if (const Bounds bounds = Transformed(toWorld, mesh->GetBounds()); frustum.Sees(bounds))
        items.push_back({material->GetShader(), material, mesh, look.subMesh, &toWorld, bounds,
                         look.sortingOrder, ++serial, look.receivesShadows, IsMirrored(toWorld)});
  });
}

// What is small on the screen shows its coarse mesh.
void ChooseMeshes(std::vector<DrawItem>& items, const Camera& camera) {
  constexpr float coarseBelowPixels = 24;
  const Matrix4 toClip = camera.ToClip();
  // The bottom row of the matrix gives w, which for a perspective camera is the depth. For an
  // orthographic one it is 1 everywhere, so distance plays no part.
  const Vector3 forward(toClip.At(3, 0), toClip.At(3, 1), toClip.At(3, 2));  // zero if it is orthographic
  const float pixelsPerExtent = camera.Projection().At(1, 1) * camera.PixelArea().height;  // at depth 1
  for (DrawItem& item : items) {
    if (const Mesh* coarse = item.mesh->Coarse(); coarse && item.subMesh < coarse->SubMeshCount()) {
      const Vector3& extents = item.bounds.extents;
      const float depth = Dot(forward, item.bounds.center) + toClip.At(3, 3);
      // With 1 in the projection and a height of 1000 pixels, an extent of 0.5 gives 500. At depth
      // 20 that is not below 480 and the full mesh stays; at 21 it is below 504 and the coarse one
      // is taken. Multiplying by the depth avoids a division by zero, and at a depth of zero or
      // less the full mesh stays.
      if (std::max({extents.x, extents.y, extents.z}) * pixelsPerExtent < coarseBelowPixels * depth)
        item.mesh = coarse;
    }
    item.mesh->Prepare();
  }
}

std::vector<DrawItem> Collect(const Camera& camera, const Frustum& frustum, Pass pass) {
  size_t most = MeshRenderer::All().size();  // unless they have several parts
  FrameMeshes::ForEach([&](const MeshLook&, std::span<const Matrix4> places) { most += places.size(); });
  std::vector<DrawItem> items;
  items.reserve(most);
  AddRenderers(items, camera, frustum, pass);
  AddFrameMeshes(items, camera, frustum, pass);
  ChooseMeshes(items, camera);
  return items;
}

bool SameMaterial(const DrawItem& a, const DrawItem& b) {
  return a.material == b.material && a.shader == b.shader && a.receivesShadows == b.receivesShadows;
}

bool GoInOneCall(const DrawItem& a, const DrawItem& b) {
  // One call has one mirrored flag for all its instances. Items without a material, as opaque
  // shadow casters are, can always be joined.
  return SameMaterial(a, b) && a.mesh == b.mesh && a.subMesh == b.subMesh && a.isMirrored == b.isMirrored &&
         (!a.material || a.material->UsesInstancing());
}

}  // namespace

std::vector<DrawItem> CollectSeen(const Camera& camera, const Frustum& frustum) {
  return Collect(camera, frustum, Pass::View);
}

std::vector<DrawItem> CollectCasters(const Camera& camera, const Frustum& frustum) {
  static const Held<Shader> whole = Shader::Find("Shadow"), cutout = Shader::Find("Shadow Cutout");
  std::vector<DrawItem> items = Collect(camera, frustum, Pass::Shadow);
  // This and the cutout test below ask the item's own shader, so they must come before it is
  // replaced.
  std::erase_if(items, [](const DrawItem& item) { return item.shader->IsTransparent(); });
  for (DrawItem& item : items) {
    // Without their materials, opaque casters that share a mesh can go in one call however
    // different they look.
    if (!item.shader->IsCutout()) item.material = nullptr;
    item.shader = item.material ? cutout : whole;
    item.receivesShadows = false;
  }
  return items;
}

void SortForBatching(std::vector<const DrawItem*>& items) {
  // Instance ids in place of addresses give the same order in every run.
  struct Entry {
    std::array<uint64_t, 3> key;
    const DrawItem* item;
  };
  const auto pair = [](uint64_t high, uint32_t low) { return high << 32 | low; };
  std::vector<Entry> entries;
  entries.reserve(items.size());
  for (const DrawItem* item : items) {
    const Material* material = item->material;
    // Compared from left to right: queue and shader, then shadows and material, then mesh and
    // part. The last number keeps mirrored items apart: sub-mesh 3 gives 6, or 7 if mirrored.
    entries.push_back({{pair(material ? material->Queue() : 0, item->shader->InstanceId()),
                        pair(item->receivesShadows, material ? material->InstanceId() : 0),
                        pair(item->mesh->InstanceId(), item->subMesh * 2 + item->isMirrored)},
                       item});
  }
  std::ranges::stable_sort(entries, {}, &Entry::key);
  std::ranges::transform(entries, items.begin(), &Entry::item);
}

void DrawItems(std::span<const DrawItem* const> items, const Matrix4& toClip, int shadowSamples) {
  if (items.empty()) return;
  std::vector<WorldRows> worlds;
  worlds.reserve(items.size());
  // In the order of the items, so that a run's first index also gives its offset in the buffer.
  for (const DrawItem* item : items) worlds.emplace_back(*item->toWorld);
  static GraphicsMemory buffer(GraphicsMemory::Kind::Buffer);
  const unsigned name = buffer.Name() ? buffer.Name() : buffer.Make();
  glBindBuffer(GL_ARRAY_BUFFER, name);
  glBufferData(GL_ARRAY_BUFFER, worlds.size() * sizeof(WorldRows), worlds.data(), GL_STREAM_DRAW);
  // Clearing a camera's area leaves the scissor test on.
  glDisable(GL_SCISSOR_TEST);
  glEnable(GL_DEPTH_TEST);

  for (size_t start = 0, end; start < items.size(); start = end) {
    const DrawItem& item = *items[start];
    // Items A, A, A, B give one call for three instances and one for a single instance that starts
    // at the fourth matrix.
    for (end = start + 1; end < items.size() && GoInOneCall(item, *items[end]);) ++end;
    if (start == 0 || !SameMaterial(*items[start - 1], item))
      item.shader->Use(toClip, item.material, nullptr, item.receivesShadows ? shadowSamples : 0);
    item.mesh->Bind();
    // The instance matrices come from the array buffer that is bound now, and Bind may have put
    // another in its place.
    glBindBuffer(GL_ARRAY_BUFFER, name);
    SetWorldsFromBuffer(start * sizeof(WorldRows), item.isMirrored);
    item.mesh->Draw(item.subMesh, end - start);
  }
}

}  // namespace engine
