/*
 * Collects items and draws runs of equal ones with one instanced call each. Draw sorts the items,
 * writes their matrices to one buffer in that order, and hands each run the part of the buffer
 * where it starts. Items keep only pointers, so what they point to must live until Draw is done.
 */
#include "engine/graphics/MeshBatches.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <tuple>

#include "engine/graphics/VertexLayout.h"

namespace engine {

void MeshBatches::Add(Item item) {
  item.isMirrored = IsMirrored(*item.toWorld);
  items_.push_back(item);
}

void MeshBatches::Draw(const Matrix4& toClip, int shadowSamples) {
  if (items_.empty()) return;
  const auto look = [](const Item& item) {
    return std::tie(item.shader, item.receivesShadows, item.material);
  };
  const auto kind = [&](const Item& item) {
    return std::tuple_cat(look(item), std::tie(item.mesh, item.subMesh, item.isMirrored));
  };
  std::ranges::sort(items_, {}, kind);

  std::vector<WorldRows> worlds;
  worlds.reserve(items_.size());
  // Only after sorting, so that matrix i belongs to item i.
  for (const Item& item : items_) worlds.emplace_back(*item.toWorld);
  static GraphicsMemory buffer(GraphicsMemory::Kind::Buffer);
  const unsigned name = buffer.Name() ? buffer.Name() : buffer.Make();
  glBindBuffer(GL_ARRAY_BUFFER, name);
  glBufferData(GL_ARRAY_BUFFER, worlds.size() * sizeof(WorldRows), worlds.data(), GL_STREAM_DRAW);

  for (size_t start = 0, end; start < items_.size(); start = end) {
    const Item& item = items_[start];
    // Items A A A B B give two calls: 3 times from matrix 0, then 2 times from matrix 3.
    for (end = start + 1; end < items_.size() && kind(items_[end]) == kind(item);) ++end;
    if (start == 0 || look(items_[start - 1]) != look(item)) {
      Shader::SetShadowSamples(item.receivesShadows ? shadowSamples : 0);
      item.shader->Use(toClip, item.material);
    }
    item.mesh->Bind();
    // Binding the mesh may have uploaded it, which leaves its own vertex buffer bound here.
    glBindBuffer(GL_ARRAY_BUFFER, name);
    SetWorldsFromBuffer(start * sizeof(WorldRows), item.isMirrored);
    item.mesh->Draw(item.subMesh, end - start);
  }
}

}  // namespace engine
