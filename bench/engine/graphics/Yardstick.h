#pragma once

#include <map>
#include <span>
#include <string>
#include <vector>

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/RenderTexture.h"

// A bare OpenGL loop over ready arrays, with small shaders of its own and one call for each mesh: the least
// that a picture can cost. It culls, sorts and moves nothing.
class Yardstick {
 public:
  struct Look {
    bool isLit = true;  // else it is blended, as particles and blob shadows are
    const engine::Texture* texture = nullptr;
    int shadowSamples = 0;  // of a shadow map that is never drawn
  };

  Yardstick(int width, int height);

  // They are drawn in the order of these calls. Give only what the camera sees.
  void Add(const engine::Mesh& mesh, std::span<const engine::Matrix4> places, const Look& look);
  void Draw(const engine::Matrix4& toClip);

 private:
  using Memory = engine::GraphicsMemory;

  struct Batch {
    Look look;
    int indexCount, instanceCount;
    unsigned program;
    Memory layout{Memory::Kind::VertexArray};
    std::vector<Memory> buffers;
  };

  unsigned ProgramFor(const Look& look);

  engine::Held<engine::RenderTexture> target_;
  Memory shadowMap_{Memory::Kind::Texture};
  std::map<std::string, Memory> programs_;  // by their definitions
  std::vector<Batch> batches_;
};
