/*
 * Turns a parsed ModelFile into engine assets and builds scene objects from them. Read parses at
 * once and returns a maker, which resolves the links in the settings and constructs the Model. The
 * constructor fills the lists in a fixed order, moving data out of the file as it goes: skins need
 * the meshes that MakeShapes has made. BuildBelow later either shows the baked clips on the object
 * itself or creates an object for each node and passes the clips on. Nodes refer to shapes, skins
 * and bones by index, so those lists must keep the file's order.
 */
#include "engine/models/Model.h"

#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/models/BakedClipPlayer.h"
#include "engine/models/SkinnedMeshRenderer.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

// Under "materials", each key is a material's name in the file and each value the asset that
// replaces it. An unknown key is only logged, so the model still loads.
Model::Settings SettingsFrom(const Value& values) {
  Model::Settings settings;
  for (const auto& [name, value] : values.Entries())
    if (name == "clips") {
      settings.clips = FromValue<std::vector<Model::ClipSettings>>(value);
    } else if (name == "materials") {
      for (const auto& [own, other] : value.Entries())
        settings.materials.Set(own, FromValue<Held<Material>>(other));
    } else {
      Log::Warning("Unknown setting " + name + " of a model");
    }
  return settings;
}

Held<Texture> MakeTexture(ModelFile::Texture& source) {
  const Held<Texture> texture = MakeAsset<Texture>(std::move(source.picture));
  texture->SetName(source.name);
  texture->SetWrap(source.repeats ? Texture::Wrap::Repeat : Texture::Wrap::Clamp);
  texture->SetSmooth(source.isSmooth);
  // A texture that shows hard pixels gets no mipmaps either, as they would blend its pixels at a
  // distance.
  texture->SetMipmaps(source.isSmooth);
  return texture;
}

Held<Material> MakeMaterial(const ModelFile::Material& source, const std::vector<Held<Texture>>& textures) {
  using Alpha = ModelFile::Material::Alpha;
  // The name is put together from two parts: an unlit material with a cutoff gives "Unlit Cutout".
  // Each combination must exist as a shader of exactly that name.
  std::string shader = source.isLit ? "Lit" : "Unlit";
  if (source.alpha != Alpha::Opaque) shader += source.alpha == Alpha::Cutout ? " Cutout" : " Transparent";
  const Held<Material> material = MakeAsset<Material>(shader);
  material->SetName(source.name);
  material->SetMainColor(source.color);
  if (source.texture != -1) material->SetMainTexture(textures[source.texture]);
  if (source.alpha == Alpha::Cutout) material->SetNumber("_Cutoff", source.cutoff);
  if (source.emission != Color::Black()) material->SetColor("_EmissionColor", source.emission);
  if (source.emissionTexture != -1) material->SetTexture("_EmissionTex", textures[source.emissionTexture]);
  if (source.isTwoSided) material->SetKeyword("_TwoSided", true);
  return material;
}

// Empties the vertex and triangle lists but leaves the sub-meshes' material indices and the bone
// weights, which MakeShapes and MakeSkins still read afterwards.
Held<Mesh> MakeMesh(ModelFile::Mesh& source) {
  const Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetName(source.name);
  mesh->SetPositions(std::move(source.positions));
  mesh->SetNormals(std::move(source.normals));
  mesh->SetTexturePoints(std::move(source.texturePoints));
  mesh->SetColors(std::move(source.colors));
  mesh->SetSubMeshCount(static_cast<int>(source.subMeshes.size()));
  for (int i = 0; i < mesh->SubMeshCount(); ++i)
    mesh->SetTriangles(std::move(source.subMeshes[i].triangles), i);
  return mesh;
}

template <class T>
T& GetOrAdd(SceneObject& object) {
  // A component that the object already has is used again, together with whatever was set on it.
  const Ref<T> present = object.Get<T>();
  return present ? *present : object.Add<T>();
}

}  // namespace

AssetMaker Model::Read(const StoredAsset& stored) {
  // The captures are const inside the lambda, but what the pointer leads to can still be moved
  // from. So the maker yields a full model only the first time; a second call would find the file
  // emptied.
  return [file = std::make_shared<ModelFile>(ModelFile::Read(stored.bytes)),
          settings = Value(stored.settings)](const AssetLinks& links) {
    const Held<Model> model = MakeAsset<Model>(std::move(*file), SettingsFrom(links.Resolve(settings)));
    // The model comes first and its parts follow.
    AssetObjects objects{model};
    objects.insert(objects.end(), model->parts_.begin(), model->parts_.end());
    return objects;
  };
}

// The nodes are moved out before the body runs, so the functions below must read nodes_ and not
// file.nodes.
Model::Model(ModelFile file, const Settings& settings) : nodes_(std::move(file.nodes)) {
  MakeShapes(file, settings);
  MakeSkins(file);
  MakeClips(file, settings);
}

void Model::MakeShapes(ModelFile& file, const Settings& settings) {
  std::vector<Held<Texture>> textures;
  for (ModelFile::Texture& source : file.textures) textures.push_back(MakeTexture(source));
  std::vector<Held<Material>> materials;
  for (const ModelFile::Material& source : file.materials) {
    const Held<Material>* other = settings.materials.Find(source.name);
    // A replacement that is named but null counts as none, and the file's own material is made.
    materials.push_back(other && *other ? *other : MakeMaterial(source, textures));
    // Only materials made here are parts of this model; a replacement is an asset of its own.
    if (!other || !*other) parts_.emplace_back(materials.back());
  }
  for (ModelFile::Mesh& source : file.meshes) {
    Shape& shape = shapes_.emplace_back(Shape{MakeMesh(source)});
    for (const ModelFile::SubMesh& part : source.subMeshes)
      shape.materials.push_back(materials[part.material]);
    parts_.emplace_back(shape.mesh);
  }
  // All the file's textures become parts, even one whose only material was replaced.
  parts_.insert(parts_.end(), textures.begin(), textures.end());
}

void Model::MakeSkins(ModelFile& file) {
  for (const ModelFile::Node& node :
       nodes_) {  // each skin belongs to one node, and they are in the same order
    if (node.skin == -1) continue;
    ModelFile::Skin& source = file.skins[node.skin];
    // The weights are not moved, because several nodes can show the same mesh, each with its own
    // skin. The inverse binds and bones belong to this skin alone and can be moved.
    skins_.push_back(MakeAsset<Skin>(shapes_[node.mesh].mesh, file.meshes[node.mesh].weights,
                                     std::move(source.inverseBinds)));
    bones_.push_back(std::move(source.bones));
    parts_.emplace_back(skins_.back());
  }
}

void Model::MakeClips(ModelFile& file, const Settings& settings) {
  for (const ClipSettings& each : settings.clips)
    if (std::ranges::find(file.clips, each.name, &ModelFile::Clip::name) == file.clips.end())
      Log::Warning("A model has settings for a missing clip " + each.name);
  for (ModelFile::Clip& source : file.clips) {
    const auto given = std::ranges::find(settings.clips, source.name, &ClipSettings::name);
    // A clip without settings gets the defaults: it loops, has no events, and its length decides
    // the number of baked frames.
    const ClipSettings own = given == settings.clips.end() ? ClipSettings() : *given;
    AnimationClip clip{
        .name = source.name, .loops = own.loops, .bones = std::move(source.tracks), .events = own.events};
    clips_.push_back({std::make_shared<AnimationClip>(std::move(clip)), own.frames});
  }
}

void Model::BuildBelow(SceneObject& object) {
  if (const Ref<BakedClipPlayer> player = object.Get<BakedClipPlayer>()) {
    // The local handle keeps the clips alive during this block, as baked_ alone doesn't hold them.
    const Held<BakedClips> baked = Baked();
    MeshRenderer& renderer = GetOrAdd<MeshRenderer>(object);
    renderer.SetMesh(baked->RestPose());
    renderer.SetSharedMaterials(baked->Materials());
    return player->SetClips(baked);
  }
  BuildNodes(object);
  // A model without clips gets no Animator.
  if (clips_.empty()) return;
  Animator::Clips clips;
  for (const Clip& each : clips_) clips.push_back(each.clip);
  if (const Ref<ClipPlayer> player = object.Get<ClipPlayer>())
    player->SetClips(clips);
  else
    GetOrAdd<Animator>(object).SetStates(std::move(clips));
}

void Model::BuildNodes(SceneObject& object) const {
  // Holds the new transforms by node index. A parent stands before its children in nodes_, so
  // made[node.parent] always exists by the time it is needed.
  std::vector<Transform*> made;
  for (const ModelFile::Node& node : nodes_) {
    SceneObject& child =
        SceneObject::New(node.name, node.parent == -1 ? &object.GetTransform() : made[node.parent]);
    child.SetLayer(object.Layer());
    Transform& transform = *made.emplace_back(&child.GetTransform());
    transform.SetLocalPosition(node.position);
    transform.SetLocalRotation(node.rotation);
    transform.SetLocalScale(node.scale);
  }
  // A second pass, because a skin's bones can be nodes that come later in the list than the node
  // that shows the skin.
  for (size_t i = 0; i < nodes_.size(); ++i) {
    const ModelFile::Node& node = nodes_[i];
    if (node.mesh == -1) continue;
    SceneObject& child = *made[i]->Owner();
    if (node.skin == -1) {
      child.Add<MeshRenderer>().SetMesh(shapes_[node.mesh].mesh);
    } else {
      std::vector<Ref<Transform>> bones;
      for (const int bone : bones_[node.skin]) bones.emplace_back(made[bone]);
      SkinnedMeshRenderer& renderer = child.Add<SkinnedMeshRenderer>();
      renderer.SetSkin(skins_[node.skin]);
      renderer.SetBones(std::move(bones));
    }
    // Asking for the base class finds whichever of the two renderers was just added.
    child.Get<Renderer>()->SetSharedMaterials(shapes_[node.mesh].materials);
  }
}

Held<BakedClips> Model::Baked() {
  // Once the last holder lets go, baked_ tests as null, and the next call bakes again. Two objects
  // built while the first still holds the clips share one set.
  const Held<BakedClips> baked = baked_ ? Held<BakedClips>(baked_) : MakeAsset<BakedClips>(*this);
  baked_ = baked.Reference();
  return baked;
}

Object* Model::StandIn(const ClassInfo& wanted) {
  // Other classes, and a model without any mesh, are left to the base class.
  if (&wanted != classOf<Mesh> || shapes_.empty()) return Object::StandIn(wanted);
  const auto hasOurName = [&](const Shape& shape) { return shape.mesh && shape.mesh->Name() == Name(); };
  const auto named = std::ranges::find_if(shapes_, hasOurName);
  return (named == shapes_.end() ? shapes_.front() : *named).mesh;
}

void Describe(Class<Model::ClipSettings>& type) {
  using T = Model::ClipSettings;
  type.Field<&T::name>().Field<&T::loops>().Field<&T::frames>().Field<&T::events>();
}

void Describe(Class<Model>& type) {
  type.Property<&Model::Name>();
}

}  // namespace engine
