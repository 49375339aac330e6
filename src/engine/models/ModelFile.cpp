/*
 * Converts a glTF file into plain arrays in the engine's conventions: x mirrored, colours in sRGB,
 * v counted from the bottom and keys blended linearly. Importer::Run fixes the order of the steps.
 * Nodes look at the finished meshes, clips and skins need the nodes' places, and clips can be
 * completed only when all have been read. Meshes and materials keep their index from the file,
 * while nodes and textures get new places that are looked up in maps. Sizes are charged to the
 * GltfDocument's budget, and any fault throws, which ends the whole import.
 */
#include "engine/models/ModelFile.h"

#include <algorithm>
#include <map>
#include <numeric>
#include <set>

#include "engine/models/GltfDocument.h"

namespace engine {
namespace {

// ---------------------------------------------------------------- conversions

// glTF's axes are right-handed. Mirroring x leaves a model upright and facing +z.
Vector3 MirroredVector(const float* v) {
  return {-v[0], v[1], v[2]};
}
// Mirroring x keeps the x part of the turning axis and reverses the other two: a quarter turn
// about y, (0, 0.707, 0, 0.707), becomes (0, -0.707, 0, 0.707), the same turn the other way.
// Normalizing also repairs rotations that were rounded or blended.
Quaternion MirroredRotation(const float* q) {
  return Quaternion{q[0], -q[1], -q[2], q[3]}.Normalized();
}
Matrix4 MirroredMatrix(const float* numbers) {
  Matrix4 matrix;
  std::copy_n(numbers, 16, matrix.m.begin());
  // Mirrors both the input and the output of the matrix, which negates its first row and first
  // column. The corner element would be negated twice, so the loop starts at 1.
  for (int i = 1; i < 4; ++i) {
    matrix.At(0, i) *= -1;
    matrix.At(i, 0) *= -1;
  }
  return matrix;
}
// For scales, which stay the same: the mirror's two signs cancel on the diagonal.
Vector3 PlainVector(const float* v) {
  return {v[0], v[1], v[2]};
}

// glTF's colours are linear; the shaders work with sRGB values, as textures hold them.
Color SrgbColor(const float* rgb, float alpha) {
  // The sRGB curve, limited to the range from 0 to 1: a linear 0.5 becomes about 0.735. Alpha is
  // no colour and is only clamped.
  const auto encode = [](float linear) {
    if (linear >= 1) return 1.0f;
    return linear <= 0.0031308f ? std::max(linear, 0.0f) * 12.92f
                                : 1.055f * std::pow(linear, 1 / 2.4f) - 0.055f;
  };
  return {encode(rgb[0]), encode(rgb[1]), encode(rgb[2]), Clamp01(alpha)};
}

float Finite(double number) {
  // The negated test also refuses NaN. The limit lies well below the greatest float, so the cast
  // can't give infinity.
  if (!(std::abs(number) < 1e30)) throw std::runtime_error("a number is out of range");
  return static_cast<float>(number);
}

// A list of numbers from the JSON, or its default when the file leaves it out.
std::vector<float> NumbersOr(const std::vector<double>& given, std::vector<float> numbers) {
  // The default also sets the length that the file's list must have.
  if (given.empty()) return numbers;
  if (given.size() != numbers.size()) throw std::runtime_error("a list of numbers has the wrong length");
  std::ranges::transform(given, numbers.begin(), Finite);
  return numbers;
}

// A member of an extension, or null.
const tinygltf::Value* FindMember(const tinygltf::ExtensionMap& extensions, const char* extension,
                                  const char* member) {
  const auto found = extensions.find(extension);
  return found != extensions.end() && found->second.Has(member) ? &found->second.Get(member) : nullptr;
}

// Hands out names that are neither empty nor taken, and that can stand in a path.
class UniqueNames {
 public:
  std::string Take(std::string wish, const char* otherwise) {
    if (wish.empty()) wish = otherwise;
    // Node names are joined with slashes to form paths, so a slash within a name would read as
    // another level.
    std::ranges::replace(wish, '/', '_');
    // A second "Arm" becomes "Arm.1", or "Arm.2" if the file has used "Arm.1" itself. The counter
    // is kept for each wish, so a thousand equal names don't each start the search at 1.
    std::string name = wish;
    while (!taken_.insert(name).second) name = wish + "." + std::to_string(++repeats_[wish]);
    return name;
  }

 private:
  std::set<std::string> taken_;
  std::map<std::string, int> repeats_;
};

// ---------------------------------------------------------------- meshes

// Which texture coordinates a material reads, and how it moves them.
struct TextureMapping {
  int set = 0;
  Vector2 offset, scale{1, 1};
  float radians = 0;

  TextureMapping() = default;
  explicit TextureMapping(const tinygltf::TextureInfo& info) : set(info.texCoord) {
    const auto find = [&](const char* name) {
      return FindMember(info.extensions, "KHR_texture_transform", name);
    };
    const auto read = [](const tinygltf::Value* pair, Vector2& into) {
      // A member that is absent or has the wrong length leaves the default in place.
      if (pair && pair->ArrayLen() == 2)
        into = {Finite(pair->Get(0).GetNumberAsDouble()), Finite(pair->Get(1).GetNumberAsDouble())};
    };
    read(find("offset"), offset);
    read(find("scale"), scale);
    if (const tinygltf::Value* rotation = find("rotation")) radians = Finite(rotation->GetNumberAsDouble());
  }

  // glTF counts v from the top, the engine from the bottom.
  Vector2 Apply(const float* uv) const {
    // The order is scale, rotation, offset, then the flip of v. With a scale of 2, an offset of
    // (0.5, 0) and no rotation, (0.25, 0.25) becomes (0.5, 0.5), then (1, 0.5), and the flip gives
    // (1, 0.5) again.
    const Vector2 scaled = Vector2{uv[0], uv[1]} * scale;
    const float sine = std::sin(radians), cosine = std::cos(radians);
    return {offset.x + cosine * scaled.x + sine * scaled.y,
            1 - (offset.y - sine * scaled.x + cosine * scaled.y)};
  }
};

// Lists, strips and fans have consecutive mode numbers. Points, lines and primitives without
// positions are left out.
bool HasTriangles(const tinygltf::Primitive& primitive) {
  return primitive.mode >= TINYGLTF_MODE_TRIANGLES && primitive.mode <= TINYGLTF_MODE_TRIANGLE_FAN &&
         primitive.attributes.contains("POSITION");
}

// Three corners for each triangle of a list, strip or fan, reversed because the mesh is mirrored.
std::vector<int> Triangulate(const std::vector<int>& indices, int mode) {
  std::vector<int> corners;
  // The corners 0 1 2 3 as a strip give 0 2 1 and 1 2 3: every second triangle of a strip runs the
  // other way round, which `odd` makes up for. As a fan they give 0 2 1 and 0 3 2. Indices left
  // over at the end are dropped, and fewer than three give nothing.
  for (size_t i = 0; i + 2 < indices.size(); i += mode == TINYGLTF_MODE_TRIANGLES ? 3 : 1) {
    const int first = indices[mode == TINYGLTF_MODE_TRIANGLE_FAN ? 0 : i];
    const size_t odd = mode == TINYGLTF_MODE_TRIANGLE_STRIP ? i % 2 : 0;
    corners.insert(corners.end(), {first, indices[i + 2 - odd], indices[i + 1 + odd]});
  }
  return corners;
}

BoneWeights NormalizedWeights(const float* bones, const float* weights) {
  BoneWeights result;
  const float sum = weights[0] + weights[1] + weights[2] + weights[3];
  // A vertex without any weight keeps the default BoneWeights.
  if (!(sum > 0)) return result;
  for (int i = 0; i < 4; ++i) {
    if (bones[i] < 0 || bones[i] > UINT16_MAX || weights[i] < 0)
      throw std::runtime_error("a vertex has a joint or weight out of range");
    // A bone without weight becomes 0, since files may hold any number there and AttachSkins
    // checks the greatest bone of each vertex. Weights of 2, 1, 1 and 0 become 0.5, 0.25, 0.25 and
    // 0.
    result.bones[i] = weights[i] > 0 ? static_cast<uint16_t>(bones[i]) : 0;
    result.weights[i] = weights[i] / sum;
  }
  return result;
}

// The attributes of a primitive; those it lacks are empty.
class Vertices {
 public:
  Vertices(GltfDocument& file, const tinygltf::Primitive& primitive, const TextureMapping& mapping)
      : mapping_(mapping), positions_(file.Numbers(primitive.attributes.at("POSITION"), 3)) {
    const auto read = [&](const std::string& name, int width) {
      const auto found = primitive.attributes.find(name);
      if (found == primitive.attributes.end()) return std::vector<float>();
      std::vector<float> numbers = file.Numbers(found->second, width);
      // Append indexes all the lists by the same vertex without further checks, so each must match
      // the positions, which are read first.
      if (numbers.size() != Count() * width)
        throw std::runtime_error(name + " has the wrong number of entries");
      return numbers;
    };
    const auto colors = primitive.attributes.find("COLOR_0");
    // Colours may have three or four parts. The width must be settled before the read below, as
    // Numbers refuses any other.
    if (colors != primitive.attributes.end() && file.Width(colors->second) == 3) colorWidth_ = 3;
    normals_ = read("NORMAL", 3);
    texturePoints_ = read("TEXCOORD_" + std::to_string(mapping.set), 2);
    colors_ = read("COLOR_0", colorWidth_);
    bones_ = read("JOINTS_0", 4);
    weights_ = read("WEIGHTS_0", 4);
  }

  size_t Count() const { return positions_.size() / 3; }
  bool HasNormals() const { return !normals_.empty(); }

  void Append(size_t i, ModelFile::Mesh& mesh) const {
    const size_t place = mesh.positions.size();
    mesh.positions.push_back(MirroredVector(&positions_[i * 3]));
    // The zero vector is a placeholder that AddPrimitive overwrites with the triangle's normal.
    mesh.normals.push_back(HasNormals() ? MirroredVector(&normals_[i * 3]).Normalized() : Vector3());
    mesh.texturePoints.push_back(texturePoints_.empty() ? Vector2() : mapping_.Apply(&texturePoints_[i * 2]));
    if (!colors_.empty()) {
      // Colours start only with the first primitive that has them. If 100 vertices without any
      // came before, they are filled in as white here, so that the lists stay in step. ReadMesh
      // does the same for vertices that follow.
      mesh.colors.resize(place, Color::White());
      mesh.colors.push_back(SrgbColor(&colors_[i * colorWidth_], colorWidth_ == 4 ? colors_[i * 4 + 3] : 1));
    }
    // Joints are of use only together with weights. The gap before them is filled as for the
    // colours.
    if (!bones_.empty() && !weights_.empty()) {
      mesh.weights.resize(place);
      mesh.weights.push_back(NormalizedWeights(&bones_[i * 4], &weights_[i * 4]));
    }
  }

 private:
  TextureMapping mapping_;
  std::vector<float> positions_, normals_, texturePoints_, colors_, bones_, weights_;
  int colorWidth_ = 4;
};

// ---------------------------------------------------------------- clips

// The keys of a channel. Steps and cubic splines become keys that are blended linearly.
template <class T>
std::vector<BoneTrack::Key<T>> ReadKeys(GltfDocument& file, const tinygltf::AnimationSampler& sampler,
                                        T (*convert)(const float*)) {
  // The number of floats in T: 3 for a vector, 4 for a rotation.
  constexpr size_t width = sizeof(T) / sizeof(float);
  constexpr int splinePieces = 8;
  const bool isSpline = sampler.interpolation == "CUBICSPLINE", isStep = sampler.interpolation == "STEP";
  const size_t stride = isSpline ? 3 * width : width;  // a spline's value lies between its two tangents
  const std::vector<float> times = file.Numbers(sampler.input, 1);
  const std::vector<float> numbers = file.Numbers(sampler.output, width);
  // Numbers never returns an empty list, so front() is there to read. Equal times are allowed.
  if (numbers.size() != times.size() * stride || times.front() < 0 || !std::ranges::is_sorted(times))
    throw std::runtime_error("the times of a clip are out of order, or don't match its values");
  // The most keys that can come out: two for each time with steps, eight with a spline.
  file.Spend(times.size() * (isSpline ? splinePieces : 2) * sizeof(BoneTrack::Key<T>));

  std::vector<BoneTrack::Key<T>> keys;
  for (size_t i = 0; i < times.size(); ++i) {
    const float* value = &numbers[i * stride + (isSpline ? width : 0)];
    keys.push_back({times[i], convert(value)});
    if (i + 1 == times.size()) break;
    // Repeats the old value at the next key's time, and the next round adds the new value at that
    // same time. Steps from A at 0 to B at 1 give the keys (0, A), (1, A), (1, B), so nothing is
    // blended in between.
    if (isStep) keys.push_back({times[i + 1], convert(value)});
    const float seconds = times[i + 1] - times[i];
    for (int piece = 1; isSpline && piece < splinePieces; ++piece) {
      const float t = static_cast<float>(piece) / splinePieces, rest = 1 - t;
      // From the value, the layout runs on to its own out-tangent, the next key's in-tangent and
      // the next key's value. The last key has left the loop by now, so these lie within the list.
      const float *outTangent = value + width, *inTangent = value + 2 * width, *next = value + 3 * width;
      float between[width];
      // A cubic Hermite curve: a smooth blend of the two values plus the pull of the tangents,
      // which are given per second and so are multiplied by the key distance. From 0 to 1 with
      // flat tangents, piece 2 of 8 has t = 0.25 and gives about 0.156.
      for (size_t k = 0; k < width; ++k)
        between[k] = Lerp(value[k], next[k], t * t * (3 - 2 * t)) +
                     seconds * t * rest * (outTangent[k] * rest - inTangent[k] * t);
      // Converted only after blending, so that a blended rotation is normalized.
      keys.push_back({times[i] + seconds * t, convert(between)});
    }
  }
  return keys;
}

// ---------------------------------------------------------------- the file

class Importer {
 public:
  // Relies on file_ being declared before nodePlaces_, as members are initialized in that order.
  explicit Importer(std::string_view bytes) : file_(bytes), nodePlaces_(file_->nodes.size(), -1) {}

  ModelFile Run() {
    // Meshes are named first: they are what content asks for most.
    for (const tinygltf::Mesh& mesh : file_->meshes) model_.meshes.push_back(ReadMesh(mesh));
    for (const tinygltf::Material& material : file_->materials)
      model_.materials.push_back(ReadMaterial(material));
    // Comes straight after the file's materials, at the index that AddPrimitive has already given
    // to primitives without one.
    if (needsPlainMaterial_) model_.materials.push_back({partNames_.Take("", "Material")});
    for (const int root : Roots()) AddNode(root, -1, 0);
    for (const tinygltf::Animation& clip : file_->animations) model_.clips.push_back(ReadClip(clip));
    AttachSkins();
    CompleteClips();
    // A member isn't moved on return by itself. The importer is spent afterwards.
    return std::move(model_);
  }

 private:
  int TextureFor(int index);
  ModelFile::Material ReadMaterial(const tinygltf::Material& source);
  ModelFile::Mesh ReadMesh(const tinygltf::Mesh& source);
  void AddPrimitive(const tinygltf::Primitive& primitive, ModelFile::Mesh& mesh);
  std::vector<int> Roots() const;
  void AddNode(int index, int parent, int depth);
  ModelFile::Skin ReadSkin(const tinygltf::Skin& source);
  void AttachSkins();
  ModelFile::Clip ReadClip(const tinygltf::Animation& source);
  void CompleteClips();

  GltfDocument file_;
  ModelFile model_;
  // Meshes, materials and textures share one set of names, so no two of these parts have the same
  // name. Nodes and clips are counted apart from them.
  UniqueNames partNames_, nodeNames_, clipNames_;
  bool needsPlainMaterial_ = false;
  std::map<int, int> texturePlaces_;   // in the model, by index in the file
  std::vector<int> nodePlaces_;        // the same; -1 for a node outside the scene
  std::map<int, size_t> trackPlaces_;  // in every clip, by the model's node
};

int Importer::TextureFor(int index) {
  if (index == -1) return -1;
  // Each texture is decoded once, however many materials use it, and one that no material asks for
  // is never decoded.
  if (const auto known = texturePlaces_.find(index); known != texturePlaces_.end()) return known->second;
  const tinygltf::Texture& source = file_.At(file_->textures, index, "texture");
  std::optional<Picture> picture = Picture::Decode(file_.ImageBytes(source.source));
  if (!picture) throw std::runtime_error("an image is no PNG or JPEG picture, or a damaged or too large one");
  file_.Spend(picture->pixels.size());
  // A texture without a sampler takes tinygltf's defaults, which repeat and count as smooth below.
  const tinygltf::Sampler sampler =
      source.sampler == -1 ? tinygltf::Sampler() : file_.At(file_->samplers, source.sampler, "sampler");
  // There is one wrap setting for both directions, so a texture is clamped only if both ask for
  // it. Mirrored repeating counts as repeating, and an unset filter as smooth.
  model_.textures.push_back({partNames_.Take(file_->images[source.source].name, "Texture"),
                             std::move(*picture),
                             sampler.wrapS != TINYGLTF_TEXTURE_WRAP_CLAMP_TO_EDGE ||
                                 sampler.wrapT != TINYGLTF_TEXTURE_WRAP_CLAMP_TO_EDGE,
                             sampler.magFilter != TINYGLTF_TEXTURE_FILTER_NEAREST});
  return texturePlaces_[index] = static_cast<int>(model_.textures.size()) - 1;
}

ModelFile::Material Importer::ReadMaterial(const tinygltf::Material& source) {
  using Alpha = ModelFile::Material::Alpha;
  ModelFile::Material material{partNames_.Take(source.name, "Material")};
  const std::vector<float> color = NumbersOr(source.pbrMetallicRoughness.baseColorFactor, {1, 1, 1, 1});
  std::vector<float> emission = NumbersOr(source.emissiveFactor, {0, 0, 0});
  // The strength is applied while the colour is still linear. SrgbColor then cuts off at 1, so a
  // part of 0.5 with a strength of 4 ends up as 1.
  if (const auto* strength =
          FindMember(source.extensions, "KHR_materials_emissive_strength", "emissiveStrength"))
    for (float& part : emission) part *= Finite(strength->GetNumberAsDouble());
  if (source.alphaMode == "MASK") material.alpha = Alpha::Cutout;
  if (source.alphaMode == "BLEND") material.alpha = Alpha::Transparent;
  // The alpha of an opaque material has no meaning in glTF and is replaced by 1.
  material.color = SrgbColor(color.data(), material.alpha == Alpha::Opaque ? 1 : color[3]);
  material.emission = SrgbColor(emission.data(), 1);
  material.texture = TextureFor(source.pbrMetallicRoughness.baseColorTexture.index);
  material.emissionTexture = TextureFor(source.emissiveTexture.index);
  material.cutoff = Finite(source.alphaCutoff);
  material.isLit = !source.extensions.contains("KHR_materials_unlit");
  material.isTwoSided = source.doubleSided;
  return material;
}

ModelFile::Mesh Importer::ReadMesh(const tinygltf::Mesh& source) {
  // A mesh without any triangles still takes its place in the list, so that the indices stay those
  // of the file. AddNode passes over it.
  ModelFile::Mesh mesh{partNames_.Take(source.name, "Mesh")};
  for (const tinygltf::Primitive& primitive : source.primitives)
    if (HasTriangles(primitive)) AddPrimitive(primitive, mesh);
  // Fills up for primitives without colours or weights that came after the last one that had them.
  if (!mesh.colors.empty()) mesh.colors.resize(mesh.positions.size(), Color::White());
  if (!mesh.weights.empty()) mesh.weights.resize(mesh.positions.size());
  // Appending one by one leaves spare room, which would live on in the engine's mesh, since
  // MakeMesh moves these lists.
  mesh.positions.shrink_to_fit();
  mesh.normals.shrink_to_fit();
  mesh.texturePoints.shrink_to_fit();
  mesh.colors.shrink_to_fit();
  return mesh;
}

void Importer::AddPrimitive(const tinygltf::Primitive& primitive, ModelFile::Mesh& mesh) {
  constexpr size_t vertexBytes = 2 * sizeof(Vector3) + sizeof(Vector2) + sizeof(Color) + sizeof(BoneWeights);
  const bool isPlain = primitive.material == -1;
  needsPlainMaterial_ |= isPlain;
  TextureMapping mapping;
  // The texture points are baked with the base colour texture's mapping.
  if (!isPlain)
    mapping = TextureMapping(
        file_.At(file_->materials, primitive.material, "material").pbrMetallicRoughness.baseColorTexture);
  const Vertices vertices(file_, primitive, mapping);

  std::vector<int> indices;
  // Without indices, the vertices are used in the order they are stored.
  if (primitive.indices == -1) {
    indices.resize(vertices.Count());
    std::iota(indices.begin(), indices.end(), 0);
  } else {
    for (const double index : file_.Numbers(primitive.indices, 1)) {
      if (index < 0 || index >= double(vertices.Count()))
        throw std::runtime_error("a triangle's vertex is missing");
      indices.push_back(static_cast<int>(index));
    }
  }
  // A bound for the corners to come: a strip of 1000 indices makes 998 triangles, which is 2994
  // corners.
  file_.Spend(indices.size() * 3 * sizeof(int));
  std::vector<int> corners = Triangulate(indices, primitive.mode);

  const int first = static_cast<int>(mesh.positions.size());
  // With normals each vertex is stored once, without them once for each corner that uses it.
  file_.Spend((vertices.HasNormals() ? vertices.Count() : corners.size()) * vertexBytes);
  if (vertices.HasNormals()) {
    for (size_t i = 0; i < vertices.Count(); ++i) vertices.Append(i, mesh);
    // Corners count from the primitive's own first vertex. All primitives share one vertex list,
    // so they are shifted by what was there before.
    for (int& corner : corners) corner += first;
  } else {  // flat shading: each triangle gets vertices of its own
    // A cube of 8 vertices and 12 triangles becomes 36 vertices here, and its corners are then
    // simply numbered in order.
    for (const int corner : corners) vertices.Append(corner, mesh);
    std::iota(corners.begin(), corners.end(), first);
    for (size_t i = first; i < mesh.positions.size(); i += 3) {
      const Vector3* p = &mesh.positions[i];
      // Worked out from the mirrored positions and the reversed corners, so it fits the mesh as
      // stored. The edges are normalized first so that the product doesn't vanish for tiny
      // triangles.
      const Vector3 normal = Cross((p[1] - p[0]).Normalized(), (p[2] - p[0]).Normalized()).Normalized();
      std::fill_n(&mesh.normals[i], 3, normal);
    }
  }
  // One sub-mesh for each primitive, even if two use the same material.
  mesh.subMeshes.push_back(
      {std::move(corners), isPlain ? static_cast<int>(file_->materials.size()) : primitive.material});
}

// Those of the default scene; without any scene, the nodes that have no parent.
std::vector<int> Importer::Roots() const {
  // An unset default scene is -1, which the maximum turns into the first scene.
  if (!file_->scenes.empty()) return file_.At(file_->scenes, std::max(file_->defaultScene, 0), "scene").nodes;
  std::set<int> roots;
  for (size_t i = 0; i < file_->nodes.size(); ++i) roots.insert(static_cast<int>(i));
  for (const tinygltf::Node& node : file_->nodes)
    for (const int child : node.children) roots.erase(child);
  return {roots.begin(), roots.end()};
}

void Decompose(const Matrix4& matrix, ModelFile::Node& node) {
  const Vector3 x = matrix.Direction(Vector3::Right()), y = matrix.Direction(Vector3::Up()),
                z = matrix.Direction(Vector3::Forward());
  node.position = matrix.Point({});
  // The lengths of the transformed axes are the scale. If the axes have changed handedness, x
  // takes the minus sign: a matrix that only scales x by -2 gives the scale (-2, 1, 1) and no
  // rotation. The rotation is taken from z and y alone, so the sign of x doesn't disturb it, and
  // any skew is lost.
  node.scale = {Dot(Cross(y, z), x) < 0 ? -x.Length() : x.Length(), y.Length(), z.Length()};
  node.rotation = Quaternion::Look(z, y.Normalized());
}

// Adds the node and then everything below it, so a parent always has a lower place than its
// children. Model::BuildNodes depends on this.
void Importer::AddNode(int index, int parent, int depth) {
  constexpr int deepest = 100, mostNodes = 20'000;
  const tinygltf::Node& source = file_.At(file_->nodes, index, "node");
  // Reaching a node twice means that it has two parents or lies in a loop.
  if (nodePlaces_[index] != -1) throw std::runtime_error("the nodes are no tree");
  // Limits the recursion, which would otherwise use up the stack on a long chain.
  if (depth > deepest) throw std::runtime_error("the nodes are nested too deeply");
  if (model_.nodes.size() == mostNodes) throw std::runtime_error("too many nodes");

  ModelFile::Node node{nodeNames_.Take(source.name, "Node")};
  node.path = parent == -1 ? node.name : model_.nodes[parent].path + "/" + node.name;
  // Each path repeats the names of all the nodes above, so a deep tree of long names takes far
  // more memory than the file.
  file_.Spend(node.path.size());
  node.parent = parent;
  if (source.matrix.empty()) {
    node.position = MirroredVector(NumbersOr(source.translation, {0, 0, 0}).data());
    node.rotation = MirroredRotation(NumbersOr(source.rotation, {0, 0, 0, 1}).data());
    node.scale = PlainVector(NumbersOr(source.scale, {1, 1, 1}).data());
  } else {
    // The list of 16 zeros only sets the expected length, as the matrix is known to be given.
    Decompose(MirroredMatrix(NumbersOr(source.matrix, std::vector<float>(16)).data()), node);
  }
  if (source.mesh != -1 && !file_.At(model_.meshes, source.mesh, "mesh").positions.empty()) {
    node.mesh = source.mesh;
    // A skin counts only if the mesh has weights; otherwise the node shows it as a rigid mesh.
    if (!model_.meshes[node.mesh].weights.empty()) node.skin = source.skin;  // until AttachSkins
  }
  // The place is noted before the children are visited, so that a loop back to this node is
  // noticed. Children get the place and no reference, because the list can move in memory as it
  // grows.
  const int place = nodePlaces_[index] = static_cast<int>(model_.nodes.size());
  model_.nodes.push_back(std::move(node));
  for (const int child : source.children) AddNode(child, place, depth + 1);
}

ModelFile::Skin Importer::ReadSkin(const tinygltf::Skin& source) {
  ModelFile::Skin skin;
  file_.Spend(source.joints.size() * sizeof(Matrix4));
  for (const int joint : source.joints) {
    // Translates the joint from the file's node index to the model's.
    skin.bones.push_back(file_.At(nodePlaces_, joint, "joint"));
    if (skin.bones.back() == -1) throw std::runtime_error("a joint lies outside the scene");
  }
  skin.inverseBinds.resize(skin.bones.size());
  // Without matrices, each bone keeps Matrix4's default.
  if (source.inverseBindMatrices == -1) return skin;
  const std::vector<float> numbers = file_.Numbers(source.inverseBindMatrices, 16);
  // More matrices than joints are accepted, and the surplus is ignored.
  if (numbers.size() < skin.bones.size() * 16) throw std::runtime_error("a joint has no inverse bind matrix");
  for (size_t i = 0; i < skin.bones.size(); ++i) skin.inverseBinds[i] = MirroredMatrix(&numbers[i * 16]);
  return skin;
}

// Each skinned node gets a skin of its own.
void Importer::AttachSkins() {
  for (ModelFile::Node& node : model_.nodes) {
    if (node.skin == -1) continue;
    // Up to here node.skin is the file's index; below it becomes the place in the model's list.
    // Places are given out in node order, which Model::MakeSkins relies on.
    ModelFile::Skin skin = ReadSkin(file_.At(file_->skins, node.skin, "skin"));
    const std::vector<BoneWeights>& weights = model_.meshes[node.mesh].weights;
    file_.Spend(weights.size() * 4 * sizeof(BoneWeights));  // its weights and its bent mesh
    // Called only for its exception. The greatest bone of a vertex is enough to check, as bones
    // are never negative.
    for (const BoneWeights& vertex : weights) file_.At(skin.bones, std::ranges::max(vertex.bones), "joint");
    node.skin = static_cast<int>(model_.skins.size());
    model_.skins.push_back(std::move(skin));
  }
}

ModelFile::Clip Importer::ReadClip(const tinygltf::Animation& source) {
  ModelFile::Clip clip{clipNames_.Take(source.name, "Clip")};
  for (const tinygltf::AnimationChannel& channel : source.channels) {
    if (channel.target_node == -1 || channel.target_path == "weights")
      continue;  // morph targets aren't shown
    const int node = file_.At(nodePlaces_, channel.target_node, "node");
    // A channel for a node outside the scene is ignored, unlike a joint there, which is an error.
    if (node == -1) continue;
    // A node new to all clips gets the next free place. If the first clip moves only node 5 and
    // the second only node 7, they get places 0 and 1, and the second clip's list has an empty
    // track at 0 until CompleteClips.
    const size_t place = trackPlaces_.try_emplace(node, trackPlaces_.size()).first->second;
    if (place >= clip.tracks.size()) {
      file_.Spend((place + 1 - clip.tracks.size()) * sizeof(BoneTrack));
      clip.tracks.resize(place + 1);
    }
    BoneTrack& track = clip.tracks[place];
    const tinygltf::AnimationSampler& sampler = file_.At(source.samplers, channel.sampler, "sampler");
    if (channel.target_path == "translation") track.positions = ReadKeys(file_, sampler, MirroredVector);
    if (channel.target_path == "rotation") track.rotations = ReadKeys(file_, sampler, MirroredRotation);
    if (channel.target_path == "scale") track.scales = ReadKeys(file_, sampler, PlainVector);
  }
  return clip;
}

// What a clip leaves alone stays as the node has it.
void Importer::CompleteClips() {
  for (ModelFile::Clip& clip : model_.clips) {
    // Only now is the number of tracks final, since a later clip may have added nodes that an
    // earlier one doesn't move. Afterwards the same place means the same node in every clip.
    clip.tracks.resize(trackPlaces_.size());
    for (const auto& [index, place] : trackPlaces_) {
      const ModelFile::Node& node = model_.nodes[index];
      file_.Spend(2 * sizeof(BoneTrack) + node.path.size());
      BoneTrack& track = clip.tracks[place];
      track.path = node.path;
      // A single key at time 0 holds the node's own value for the whole clip.
      if (track.positions.empty()) track.positions = {{0, node.position}};
      if (track.rotations.empty()) track.rotations = {{0, node.rotation}};
      if (track.scales.empty()) track.scales = {{0, node.scale}};
    }
  }
}

}  // namespace

// Throws when any step of the import fails, so a caller gets a complete model or none.
ModelFile ModelFile::Read(std::string_view bytes) {
  return Importer(bytes).Run();
}

}  // namespace engine
