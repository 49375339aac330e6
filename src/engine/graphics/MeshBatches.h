#pragma once

#include <vector>

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"

namespace engine {

// Draws many meshes with few calls: equal ones with equal materials go together.
class MeshBatches {
 public:
  struct Item {
    const Shader* shader;
    const Material* material;
    const Mesh* mesh;
    int subMesh;
    bool receivesShadows;
    const Matrix4* toWorld;
    bool isMirrored = false;
  };

  void Add(Item item);
  bool Empty() const { return items_.empty(); }
  // Lit ones that receive shadows look up so many points of the shadow map.
  void Draw(const Matrix4& toClip, int shadowSamples = 0);

 private:
  std::vector<Item> items_;
};

}  // namespace engine
