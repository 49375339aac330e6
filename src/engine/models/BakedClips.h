#pragma once

#include <string_view>
#include <vector>

#include "engine/animation/AnimationClip.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"

namespace engine {

class Model;

// A model's clips as lists of ready meshes, one for each frame, so that a crowd needs no bones. A frame holds
// all the model's meshes, with a sub-mesh for each material, and has a coarse mesh unless it is simple
// itself.
class BakedClips : public Asset {
 public:
  static constexpr float framesPerSecond = 16;

  struct Clip {
    std::string name;
    float length;
    bool loops;
    std::vector<AnimationClip::Event> events;
    std::vector<Held<Mesh>> frames;  // at least one

    Mesh* FrameAt(float fraction) const;  // of the length, from 0 to 1
  };

  explicit BakedClips(const Model& model);

  const std::vector<Clip>& Clips() const { return clips_; }
  const Clip* Find(std::string_view name) const;  // null when there is none
  Mesh* RestPose() const { return restPose_; }
  const std::vector<Held<Material>>& Materials() const { return materials_; }

 private:
  std::vector<Clip> clips_;
  Held<Mesh> restPose_;
  std::vector<Held<Material>> materials_;
};
void Describe(Class<BakedClips>& type);

}  // namespace engine
