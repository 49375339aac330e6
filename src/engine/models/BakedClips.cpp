/*
 * Turns an animated model into still meshes, one for each frame, so that playing it needs no
 * bones. The constructor checks the size, merges the nodes' meshes into a rest mesh with a
 * sub-mesh for each material, then copies that for every frame and replaces the positions and
 * normals. Merge and PlaceVertices must walk the nodes in the same order, since triangles, texture
 * points and colors refer to vertices by their place alone.
 */
#include "engine/models/BakedClips.h"

#include <map>

#include "engine/core/Class.h"
#include "engine/models/Model.h"
#include "engine/models/Simplification.h"

namespace engine {
namespace {

constexpr size_t coarseTriangles = 50;
constexpr size_t maxElements = 8'000'000;  // vertices and triangle corners in all frames together

size_t CornerCount(const Mesh& mesh) {
  size_t count = 0;
  for (int i = 0; i < mesh.SubMeshCount(); ++i) count += mesh.Triangles(i).size();
  return count;
}

// A frame count given by the model goes first. A clip without length still gets one frame, which
// FrameAt relies on.
double FrameCount(const Model::Clip& source) {
  if (source.frames > 0) return source.frames;
  return std::max(std::round(double{source.clip->Length()} * BakedClips::framesPerSecond), 1.0);
}

void CheckSize(const Model& model) {
  constexpr double emptyFrame = 100;  // what a frame costs in itself
  // Starts at 1 for the rest pose. One mesh of 1000 vertices and 3000 corners costs 4100 a frame,
  // so 1951 frames fit and 1952 are too many. Counting in double keeps huge models from
  // overflowing.
  double frames = 1, perFrame = emptyFrame;
  for (const Model::Clip& clip : model.Clips()) frames += FrameCount(clip);
  for (const ModelFile::Node& node : model.Nodes()) {
    const Mesh* mesh = node.mesh == -1 ? nullptr : &*model.ShapeAt(node.mesh).mesh;
    perFrame += static_cast<double>(mesh ? mesh->Positions().size() + CornerCount(*mesh) : 1);
  }
  if (frames * perFrame > maxElements)
    throw std::runtime_error("the model " + model.Name() + " is too large to bake");
}

// From each node's space into the model's, with the tracks at that time.
std::vector<Matrix4> NodeMatrices(const Model& model, const std::vector<BoneTrack>& tracks, float time) {
  std::map<std::string_view, const BoneTrack*> byPath;
  for (const BoneTrack& track : tracks) byPath[track.path] = &track;
  std::vector<Matrix4> matrices;
  for (const ModelFile::Node& node : model.Nodes()) {
    // A node without a track gets a null entry here and keeps its own pose. If two tracks have the
    // same path, the later one counts.
    const BoneTrack* track = byPath[node.path];
    const Matrix4 local =
        track ? Matrix4::Pose(track->PositionAt(time), track->RotationAt(time), track->ScaleAt(time))
              : Matrix4::Pose(node.position, node.rotation, node.scale);
    // Parents have to come before their children in Nodes(), as their matrix is read here.
    matrices.push_back(node.parent == -1 ? local : matrices[node.parent] * local);
  }
  return matrices;
}

// A negative product means that the matrix turns right-handed into left-handed or back: a scale of
// -1 along one axis does so, along two it doesn't.
bool Mirrors(const Matrix4& matrix) {
  return Dot(Cross(matrix.Direction(Vector3::Right()), matrix.Direction(Vector3::Up())),
             matrix.Direction(Vector3::Forward())) < 0;
}

// Gives the merged mesh the positions and normals of all nodes' meshes, one after the other.
void PlaceVertices(const Model& model, const std::vector<Matrix4>& matrices, Mesh& merged) {
  std::vector<Vector3> allPositions, allNormals, positions, normals;
  for (size_t i = 0; i < matrices.size(); ++i) {
    const ModelFile::Node& node = model.Nodes()[i];
    if (node.mesh == -1) continue;
    if (node.skin == -1) {
      positions = model.ShapeAt(node.mesh).mesh->Positions();
      normals = model.ShapeAt(node.mesh).mesh->Normals();
      for (Vector3& position : positions) position = matrices[i].Point(position);
      for (Vector3& normal : normals) normal = matrices[i].Direction(normal);
    } else {
      std::vector<Matrix4> pose;
      // A skinned mesh follows its bones alone; the matrix of its own node is not applied.
      for (const int bone : model.BonesOf(node.skin)) pose.push_back(matrices[bone]);
      model.SkinAt(node.skin).Bend(pose, positions, normals);
    }
    allPositions.insert(allPositions.end(), positions.begin(), positions.end());
    allNormals.insert(allNormals.end(), normals.begin(), normals.end());
  }
  merged.SetPositions(std::move(allPositions));
  merged.SetNormals(std::move(allNormals));
}

// All the model's meshes as one, in the nodes' own pose, with a sub-mesh for each of the materials.
Held<Mesh> Merge(const Model& model, std::vector<Held<Material>>& materials) {
  const std::vector<Matrix4> matrices = NodeMatrices(model, {}, 0);
  std::vector<Vector2> texturePoints;
  std::vector<Color> colors;
  std::vector<std::vector<int>> subMeshes;
  for (size_t i = 0; i < matrices.size(); ++i) {
    const ModelFile::Node& node = model.Nodes()[i];
    if (node.mesh == -1) continue;
    const auto& [mesh, meshMaterials] = model.ShapeAt(node.mesh);
    // Colors are filled up to the vertex count after each mesh, so their number is the index of
    // this mesh's first vertex.
    const int first = static_cast<int>(colors.size());
    // As 0 or 1 it turns the corner order 0, 1, 2 into 0, 2, 1. Mirroring flips the winding, and
    // without this swap such triangles would face the wrong way.
    const int reversed = node.skin == -1 && Mirrors(matrices[i]);
    for (int part = 0; part < mesh->SubMeshCount(); ++part) {
      // A material that several meshes use gets one sub-mesh, at the place where it was first met.
      const size_t place = std::ranges::find(materials, meshMaterials.at(part)) - materials.begin();
      if (place == materials.size()) materials.push_back(meshMaterials[part]);
      subMeshes.resize(materials.size());
      const std::vector<int>& corners = mesh->Triangles(part);
      for (size_t k = 0; k < corners.size(); k += 3)
        for (const int corner : {0, 1 + reversed, 2 - reversed})
          subMeshes[place].push_back(first + corners[k + corner]);
    }
    texturePoints.insert(texturePoints.end(), mesh->TexturePoints().begin(), mesh->TexturePoints().end());
    colors.insert(colors.end(), mesh->Colors().begin(), mesh->Colors().end());
    // Meshes may lack texture points or colors. Filling both up keeps the next mesh's own in line
    // with its vertices: after 4 vertices without colors, 4 whites stand before them.
    texturePoints.resize(first + mesh->Positions().size());
    colors.resize(texturePoints.size(), Color::White());
  }

  const Held<Mesh> merged = MakeAsset<Mesh>();
  PlaceVertices(model, matrices, *merged);
  merged->SetTexturePoints(std::move(texturePoints));
  merged->SetColors(std::move(colors));
  merged->SetSubMeshCount(static_cast<int>(subMeshes.size()));
  for (int i = 0; i < merged->SubMeshCount(); ++i) merged->SetTriangles(std::move(subMeshes[i]), i);
  return merged;
}

}  // namespace

BakedClips::BakedClips(const Model& model) {
  CheckSize(model);
  SetName(model.Name());
  restPose_ = Merge(model, materials_);
  // Worked out once, from the rest pose, and applied to the positions of each frame, which works
  // because all frames share one vertex order. A model of up to 75 triangles gets no coarse form.
  std::optional<Simplification> simplification;
  if (CornerCount(*restPose_) / 3 > coarseTriangles * 3 / 2)
    simplification.emplace(*restPose_, coarseTriangles);
  const auto addCoarse = [&](Mesh& mesh) {
    if (simplification) mesh.SetCoarse(simplification->Apply(mesh.Positions()));
  };
  addCoarse(*restPose_);

  for (const Model::Clip& each : model.Clips()) {
    const AnimationClip& source = *each.clip;
    Clip& clip = clips_.emplace_back(Clip{source.name, source.Length(), source.loops, source.events});
    const int count = static_cast<int>(FrameCount(each));
    // A loop's end is its first frame again; any other clip ends on a frame of its own.
    const float interval = clip.length / static_cast<float>(clip.loops ? count : std::max(count - 1, 1));
    // With 4 frames over 1 s, a loop is sampled at 0, 0.25, 0.5 and 0.75, any other clip at 0,
    // 1/3, 2/3 and 1. A single frame is taken at 0.
    for (int i = 0; i < count; ++i) {
      Mesh& frame = *clip.frames.emplace_back(restPose_->Copy());
      PlaceVertices(model, NodeMatrices(model, source.bones, interval * static_cast<float>(i)), frame);
      addCoarse(frame);
    }
  }
}

const BakedClips::Clip* BakedClips::Find(std::string_view name) const {
  // The first of several clips with the same name is found.
  const auto found = std::ranges::find(clips_, name, &Clip::name);
  return found == clips_.end() ? nullptr : &*found;
}

Mesh* BakedClips::Clip::FrameAt(float fraction) const {
  // Of 4 frames, 0.5 gives frame 2, while 1 gives 4 and is held at the last, 3. Negative fractions
  // and NaN give the first.
  const float place = fraction > 0 ? std::min(fraction, 1.0f) * static_cast<float>(frames.size()) : 0;
  return frames[std::min(static_cast<size_t>(place), frames.size() - 1)];
}

void Describe(Class<BakedClips>& type) {
  type.Property<&BakedClips::Name>();
}

}  // namespace engine
