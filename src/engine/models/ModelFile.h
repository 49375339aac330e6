#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/BoneTrack.h"
#include "engine/core/Math.h"
#include "engine/graphics/Picture.h"

namespace engine {

// The bones that move a vertex, as indices into its skin's bones. The weights add up to 1.
struct BoneWeights {
  std::array<uint16_t, 4> bones{};
  std::array<float, 4> weights{1, 0, 0, 0};
};

// What a binary glTF 2.0 file holds, checked and converted to the engine's axes and colour space. Every index
// is in range, or -1 for none where that is the default. It is plain data, so any thread may read a file.
struct ModelFile {
  // Throws std::exception, which says what is wrong with the file.
  static ModelFile Read(std::string_view bytes);

  struct Texture {
    std::string name;
    Picture picture;
    bool repeats = true;
    bool isSmooth = true;
  };
  struct Material {
    enum class Alpha { Opaque, Cutout, Transparent };

    std::string name;
    Color color = Color::White();
    Color emission = Color::Black();
    int texture = -1;
    int emissionTexture = -1;
    Alpha alpha = Alpha::Opaque;
    float cutoff = 0.5f;
    bool isLit = true;
    bool isTwoSided = false;
  };
  struct SubMesh {
    std::vector<int> triangles;
    int material = 0;
  };
  struct Mesh {
    std::string name;
    // One entry for each vertex; colours and weights are empty in a mesh without any.
    std::vector<Vector3> positions, normals;
    std::vector<Vector2> texturePoints;
    std::vector<Color> colors;
    std::vector<BoneWeights> weights;
    std::vector<SubMesh> subMeshes;
  };
  struct Node {
    std::string name, path;  // the path leads to it from above the roots: "Hips/Spine"
    int parent = -1;
    Vector3 position, scale = Vector3::One();
    Quaternion rotation;
    int mesh = -1;
    int skin = -1;  // only with a mesh that has weights
  };
  struct Skin {
    std::vector<int> bones;             // nodes
    std::vector<Matrix4> inverseBinds;  // from the mesh into each bone's space
  };
  struct Clip {
    std::string name;
    // Every clip has a track for each node that any clip moves, so that none leaves a pose behind.
    std::vector<BoneTrack> tracks;
  };

  // No two nodes share a name, nor two clips, nor any two of the meshes, materials and textures.
  std::vector<Texture> textures;
  std::vector<Material> materials;
  std::vector<Mesh> meshes;
  std::vector<Node> nodes;  // parents first
  std::vector<Skin> skins;
  std::vector<Clip> clips;
};

}  // namespace engine
