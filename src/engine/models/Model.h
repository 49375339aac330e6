#pragma once

#include <memory>
#include <vector>

#include "engine/animation/AnimationClip.h"
#include "engine/assets/AssetReader.h"
#include "engine/assets/TreeAsset.h"
#include "engine/graphics/Material.h"
#include "engine/models/ModelFile.h"
#include "engine/models/Skin.h"

namespace engine {

class BakedClips;

// A glTF file as an asset: a tree of nodes with meshes, materials, skins and clips.
class Model : public TreeAsset {
 public:
  // What the manifest says about a model.
  struct ClipSettings {
    std::string name;
    bool loops = true;
    int frames = 0;  // when it is baked; 0: by its length
    std::vector<AnimationClip::Event> events;
  };
  struct Settings {
    std::vector<ClipSettings> clips;
    OrderedMap<std::string, Held<Material>> materials;  // to use in place of the file's of that name
  };

  struct Shape {
    Held<Mesh> mesh;
    std::vector<Held<Material>> materials;  // one for each sub-mesh
  };
  struct Clip {
    std::shared_ptr<AnimationClip> clip;
    int frames;  // when it is baked; 0: by its length
  };

  // The reader of the asset kind "model". The sub-assets are meshes, materials, textures and skins.
  static AssetMaker Read(const StoredAsset& stored);

  Model(ModelFile file, const Settings& settings);

  // The nodes become objects with renderers, and the clips go to the object's ClipPlayer or Animator, which
  // is added if need be. An object with a BakedClipPlayer gets the baked clips in place of all that.
  void BuildBelow(SceneObject& object) override;

  // Baked when first asked for, and shared while anybody holds them. Throws when they would be too large.
  Held<BakedClips> Baked();

  // A node's mesh and skin are places in these lists; a skin's bones are places among the nodes.
  const std::vector<ModelFile::Node>& Nodes() const { return nodes_; }
  const Shape& ShapeAt(int mesh) const { return shapes_[mesh]; }
  const Skin& SkinAt(int skin) const { return *skins_[skin]; }
  const std::vector<int>& BonesOf(int skin) const { return bones_[skin]; }
  const std::vector<Clip>& Clips() const { return clips_; }

  // Where a mesh is wanted, it stands for the mesh that has the model's name, or else for its first.
  Object* StandIn(const ClassInfo& wanted) override;

 private:
  void MakeShapes(ModelFile& file, const Settings& settings);
  void MakeSkins(ModelFile& file);
  void MakeClips(ModelFile& file, const Settings& settings);
  void BuildNodes(SceneObject& object) const;

  AssetObjects parts_;
  std::vector<ModelFile::Node> nodes_;
  std::vector<Shape> shapes_;
  std::vector<Held<Skin>> skins_;
  std::vector<std::vector<int>> bones_;
  std::vector<Clip> clips_;
  Ref<BakedClips> baked_;  // not held: they hold our materials, which would then never count as unused
};
void Describe(Class<Model::ClipSettings>& type);
void Describe(Class<Model>& type);

}  // namespace engine
