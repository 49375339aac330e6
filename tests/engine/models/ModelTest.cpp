/*
 * Tests the way of a model from glTF bytes to the screen. The first tests call ModelFile::Read or
 * Simplification directly; the later ones use a fixture that packs a model into a bundle, opens
 * it, copies the template "Thing" and steps an App by quarters of a second. They then look at
 * transforms, vertices, pixels or the collected log. Expected positions have the opposite x of
 * those in the file, and triangles the opposite order of corners, because the reader changes the
 * handedness.
 */
#include <gmock/gmock.h>

#include "engine/animation/Animator.h"
#include "engine/animation/Classes.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/assets/BundleWriter.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Content.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Classes.h"
#include "engine/graphics/Screen.h"
#include "engine/models/BakedClipPlayer.h"
#include "engine/models/Classes.h"
#include "engine/models/GlbWriter.h"
#include "engine/models/Model.h"
#include "engine/models/Simplification.h"
#include "engine/models/SkinnedMeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/scene/Classes.h"
#include "engine/scene/SceneObject.h"
#include "support/TemporaryFolder.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Compares by distance, so rounding below a thousandth of a unit doesn't matter.
MATCHER_P3(IsAt, x, y, z, "") {
  *result_listener << "at " << arg.x << " " << arg.y << " " << arg.z;
  return Distance(arg, Vector3(x, y, z)) < 1e-3f;
}

// ---------------------------------------------------------------- files

TEST(ModelFile, ReadsInterleavedQuantizedAndSparseData) {
  // The text already holds accessors 0 and 1, so the calls below add 2 to 6. Modes 1, 5 and 6 are
  // lines, a triangle strip and a triangle fan.
  GlbWriter file(R"({
    "nodes": [{"mesh": 0}],
    "meshes": [{"primitives": [
      {"attributes": {"POSITION": 0, "NORMAL": 1, "COLOR_0": 2, "TEXCOORD_0": 3}, "indices": 4},
      {"attributes": {"POSITION": 0}, "mode": 1},
      {"attributes": {"POSITION": 5}, "mode": 5},
      {"attributes": {"POSITION": 5, "NORMAL": 5}, "mode": 6, "indices": 6}]}],
    "accessors": [{"bufferView": 0, "type": "VEC3", "componentType": 5126, "count": 3},
                  {"bufferView": 0, "type": "VEC3", "componentType": 5126, "count": 3, "byteOffset": 12}]})");
  // This must be the first view, as both accessors in the text read view 0. A vertex is 24 bytes:
  // three floats of position, then three of normal, hence the byteOffset of 12.
  file.View<float>({0, 0, 0, 0, 0, 1, 1, 0, 0, 0, 0, 1, 0, 1, 0, 1, 0, 0});
  file.Set("/bufferViews/0/byteStride", "24");
  // 14027 / 65535 is 0.214 in linear light, which is 0.5 in sRGB.
  file.Accessor<uint16_t>({65535, 0, 0, 0, 14027, 0, 0, 0, 65535}, 3, file.UnsignedShort, true);
  // -128 / 127 is below -1 and has to be clamped to it.
  file.Accessor<int8_t>({0, 0, 127, 0, -128, 127}, 2, file.Byte, true);
  file.Accessor<uint32_t>({0, 1, 2}, 1, file.UnsignedInt);
  // The last corner, 9 9 9, is a placeholder that the sparse data below replaces by 2 2 0.
  file.Accessor<int16_t>({0, 0, 0, 2, 0, 0, 0, 2, 0, 9, 9, 9}, 3, file.Short);
  file.Accessor<uint8_t>({0, 1, 3, 2}, 1, file.UnsignedByte);
  const int places = file.View<uint8_t>({3}), values = file.View<int16_t>({2, 2, 0});
  file.json["accessors"][5]["sparse"] = {{"count", 1},
                                         {"indices", {{"bufferView", places}, {"componentType", 5121}}},
                                         {"values", {{"bufferView", values}}}};

  const ModelFile model = ModelFile::Read(file.Bytes());
  const ModelFile::Mesh& mesh = model.meshes.at(0);
  ASSERT_EQ(mesh.subMeshes.size(), 3u) << "lines are left out";
  EXPECT_THAT(mesh.positions[1], IsAt(-1, 0, 0));
  EXPECT_THAT(mesh.normals[2], IsAt(-1, 0, 0));
  EXPECT_THAT(mesh.subMeshes[0].triangles, ElementsAre(0, 2, 1));
  EXPECT_NEAR(mesh.colors[1].g, 0.5f, 1e-3) << "from linear to sRGB";
  // The vertical texture coordinate is flipped: 0 in the file becomes 1 here, and 1 becomes 0.
  EXPECT_EQ(mesh.texturePoints[1], (Vector2{1, 1}));
  EXPECT_EQ(mesh.texturePoints[2], (Vector2{-1, 0}));

  // The strip of 4 corners makes 2 triangles. Flat shading needs separate corners for both, so it
  // takes 6 vertices, while the fan keeps its 4.
  ASSERT_EQ(mesh.positions.size(), 3u + 6 + 4) << "the strip has no normals, so it is shaded flat";
  for (int i = 3; i < 9; ++i) EXPECT_THAT(mesh.normals[i], IsAt(0, 0, 1));
  // The fan's indices 0 1 3 2 give the triangles 0 1 3 and 0 3 2. With the last two corners
  // swapped and the 9 vertices before them added, they become 9 12 10 and 9 11 12.
  EXPECT_THAT(mesh.subMeshes[2].triangles, ElementsAre(9, 12, 10, 9, 11, 12));
  EXPECT_THAT(mesh.positions[12], IsAt(-2, 2, 0));
  // Vertices of a primitive without colors are white, since the mesh shares one color list among
  // its primitives.
  EXPECT_EQ(mesh.colors.at(12), Color::White());
  EXPECT_EQ(model.materials.at(mesh.subMeshes[0].material).color, Color::White());
}

TEST(ModelFile, NodesGetUniqueNamesAndTheSamePoseFromMatrixAndParts) {
  GlbWriter file = Arm();
  // Nodes 3 and 4 describe the same pose, once as parts and once as a matrix. The negative scale
  // makes it a reflection, which the reader has to recover from the matrix.
  file.Set("/scenes/0/nodes", "[0, 1, 3, 4]")
      .Set("/nodes/3", R"({"name": "A/B", "translation": [1, 2, 3], "rotation": [0, 0.7071068, 0, 0.7071068],
                           "scale": [-2, 3, 4]})")
      .Set("/nodes/4", R"({"name": "A/B", "matrix": [0, 0, 2, 0, 0, 3, 0, 0, 4, 0, 0, 0, 1, 2, 3, 1]})");
  const std::vector<ModelFile::Node> nodes = ModelFile::Read(file.Bytes()).nodes;
  EXPECT_EQ(nodes[2].path, "Hips/Elbow");
  // A slash separates the names in a path, so it can't stay within a name.
  EXPECT_EQ(nodes[3].name + " " + nodes[4].name, "A_B A_B.1");
  // In the file, the point 1 1 1 goes to 4 3 2 by rotation and scale, then to 5 5 5 by
  // translation. Both ends have their x negated here.
  for (const ModelFile::Node& node : {nodes[3], nodes[4]})
    EXPECT_THAT(Matrix4::Pose(node.position, node.rotation, node.scale).Point({-1, 1, 1}), IsAt(-5, 5, 5));
}

TEST(ModelFile, ClipsFollowTheirInterpolation) {
  GlbWriter file = Arm();
  // Changes the file and reads it anew at each call, so a later change to the sampler's output
  // also counts.
  const auto heightAt = [&](const char* interpolation, float time) {
    file.json["animations"][1]["samplers"][0]["interpolation"] = interpolation;
    return ModelFile::Read(file.Bytes()).clips[1].tracks[1].PositionAt(time).y;
  };
  EXPECT_FLOAT_EQ(heightAt("LINEAR", 0.25f), 0.25f);
  EXPECT_EQ(heightAt("STEP", 0.9f), 0);
  EXPECT_EQ(heightAt("STEP", 1), 1);
  // A cubic key holds an incoming tangent, a value and an outgoing tangent. The heights in use are
  // 0 with tangent 4 and 1 with tangent 2; the 9s lie outside the two keys and must have no
  // effect.
  file.json["animations"][1]["samplers"][0]["output"] =
      file.Accessor({0, 9, 0, 0, 0, 0, 0, 4, 0, 0, 2, 0, 0, 1, 0, 0, 9, 0}, 3);
  // Halfway, a Hermite curve is the mean of the values plus an eighth of the difference of the
  // tangents: 0.5 + 0.25.
  EXPECT_FLOAT_EQ(heightAt("CUBICSPLINE", 0.5f), 0.5f + (4 - 2) / 8.0f);
}

// Gives "none" for a file that can be read. Only a std::exception counts as a refusal; anything
// else would end the test.
std::string ErrorOf(const std::string& bytes) {
  try {
    ModelFile::Read(bytes);
    return "none";
  } catch (const std::exception& error) {
    return error.what();
  }
}

TEST(ModelFile, RefusesWhatIsDamaged) {
  const TemporaryFolder folder;
  const std::string outside = folder / "outside.bin";
  BundleWriter("any file").Save(outside);
  // WriteJson adds the quotes and escapes that a path needs within JSON text.
  const std::string uri = WriteJson(outside);
  // A case makes one change to a copy of the whole file, so its error can come only from that
  // change.
  const struct {
    std::string pointer, value, error;
  } cases[] = {
      {"/bufferViews/0/byteOffset", "100000", "beyond its buffer"},
      {"/bufferViews/0/byteLength", "18446744073709551615", "beyond its buffer"},
      {"/bufferViews/0/byteStride", "16", "beyond its buffer view"},
      {"/accessors/0/count", "5", "beyond its buffer view"},
      {"/accessors/0", R"({"type": "VEC3", "componentType": 5126, "count": 6148914691236517206})",
       "too large"},
      {"/accessors/0/type", R"("VEC2")", "wrong type"},
      {"/accessors/1/count", "3", "NORMAL has the wrong number"},
      {"/accessors/4/bufferView", "0", "vertex is missing"},
      {"/meshes/0/primitives/0/attributes/POSITION", "99", "accessor 99 is missing"},
      {"/meshes/0/primitives/0/material", "1", "material 1 is missing"},
      {"/nodes/0/mesh", "-2", "mesh -2 is missing"},
      {"/nodes/2/children", "[1]", "no tree"},
      {"/nodes/2/translation", "[1]", "wrong length"},
      {"/skins/0/joints", "[1]", "joint 1 is missing"},
      {"/skins/0/joints", "[1, 7]", "joint 7 is missing"},
      {"/skins/0/joints", "[1, 2, 0]", "no inverse bind matrix"},
      {"/animations/0/channels/0/sampler", "3", "sampler 3 is missing"},
      {"/accessors/6/count", "1", "don't match"},
      {"/extensionsRequired", R"(["KHR_draco_mesh_compression"])", "needs the extension"},
      {"/images/0", R"({"bufferView": 0, "mimeType": "image/png"})", "no PNG or JPEG"},
      {"/images/0", R"({"bufferView": 10, "mimeType": "image/png"})", "beyond its buffer"},
      {"/images/0", R"({"uri": )" + uri + "}", "outside the file"},
      {"/buffers/1", R"({"byteLength": 1, "uri": )" + uri + "}", "not found"},
  };
  GlbWriter whole = Arm();
  // Arm() fills views 0 to 8, so the picture is view 9.
  whole.json["images"][0] = {{"bufferView", whole.View(Picture{1, 1, {0, 0, 0, 0}}.EncodePng())}};
  whole.Set("/textures", R"([{"source": 0}])")
      .Set("/materials/0/pbrMetallicRoughness/baseColorTexture/index", "0")
      .Set("/bufferViews/10", R"({"buffer": 0, "byteOffset": 8, "byteLength": 1000000})");
  // Without this, a fault in the common file could pass for the error of a case.
  ASSERT_EQ(ErrorOf(whole.Bytes()), "none");
  for (const auto& [pointer, value, error] : cases)
    EXPECT_THAT(ErrorOf(GlbWriter(whole).Set(pointer, value).Bytes()), HasSubstr(error)) << pointer;

  const std::string deep = std::string(100000, '[') + std::string(100000, ']');
  // Parsing that recurses for each bracket could exhaust the stack here. The text goes in
  // directly, so the test need not build such a deep value itself.
  EXPECT_NE(ErrorOf(whole.BytesWith(R"({"asset": {"version": "2.0"}, "extras": )" + deep + "}")), "none");
  const std::string bytes = whole.Bytes();
  // The header and the first chunk's header take 20 bytes, so 19 ends just within them. 40 ends
  // within the JSON, and the last length cuts off the end of the buffer.
  for (const size_t length : {size_t{0}, size_t{19}, size_t{40}, bytes.size() - 4})
    EXPECT_NE(ErrorOf(bytes.substr(0, length)), "none") << length;
}

TEST(Simplification, ReducesAMeshWithHardEdgesAndKeepsItsColours) {
  std::vector<Vector3> positions;  // a ball, red above and blue below; no two triangles share a vertex
  std::vector<Color> colors;
  std::vector<int> corners;
  // The poles are given exactly and the side wraps at 20, so corners that meet have identical
  // positions, although they are separate vertices.
  const auto point = [](int ring, int side) {
    if (ring % 10 == 0) return Vector3(0, ring ? -1 : 1, 0);
    return Quaternion::Euler({18.0f * ring, 18.0f * (side % 20), 0}) * Vector3::Up();
  };
  for (int ring = 0; ring < 10; ++ring)
    for (int side = 0; side < 20; ++side)
      for (const int corner : {0, 2, 3, 0, 3, 1}) {
        corners.push_back(static_cast<int>(positions.size()));
        positions.push_back(point(ring + corner / 2, side + corner % 2));
        colors.push_back(ring < 5 ? Color{1, 0, 0, 1} : Color{0, 0, 1, 1});
      }
  const Held<Mesh> ball = MakeAsset<Mesh>();
  ball->SetPositions(positions);
  ball->SetColors(colors);
  ball->SetTriangles(corners);

  // The mesh is already built, so only the positions given to Apply move. The result must lie
  // around x = 5, which shows that a simplification found for one pose can be applied to another.
  for (Vector3& position : positions) position.x += 5;
  const Held<Mesh> coarse = Simplification(*ball, 50).Apply(positions);
  EXPECT_THAT(coarse->Triangles().size() / 3, testing::AllOf(testing::Ge(30u), testing::Le(50u)));
  EXPECT_NEAR(coarse->GetBounds().center.x, 5, 0.2);
  EXPECT_GT(coarse->GetBounds().extents.y, 0.8f);
  for (size_t i = 0; i < coarse->Positions().size(); ++i)
    if (const float height = coarse->Positions()[i].y; std::abs(height) > 0.8f) {
      EXPECT_EQ(coarse->Colors()[i].r, height > 0 ? 1 : 0);
    }
}

// ---------------------------------------------------------------- in bundles

class Listener : public Component {
 public:
  void Fire(int shot) { shots.push_back(shot); }
  std::vector<int> shots;
};
// Registers the method by name, as the clip events in the settings below refer to "Fire".
void Describe(Class<Listener>& type) {
  type.Base<Component>().Method<&Listener::Fire>("Fire");
}

struct ModelTest : testing::Test {
  ModelTest() {
    RegisterSceneClasses();
    RegisterAssetClasses();
    RegisterGraphicsClasses();
    RegisterAnimationClasses();
    RegisterModelClasses();
    Register<Listener>("Listener");
  }
  // A copy of a template in a bundle that holds the model "Arm".
  SceneObject& Make(const std::string& object, const std::string& settings = "{}",
                    const std::string& model = Arm().Bytes()) {
    BundleWriter("test.bd")
        .Add("Arm", "model", model, settings)
        .Add("Blue", "material", R"({"shader": "Unlit", "_Color": [0, 0, 1]})")
        .Add("Thing", "template", object)
        .Save(folder / "test.bd");
    bundle = Bundle::Open(folder / "test.bd");
    return Another();
  }
  SceneObject& Another() { return SceneObject::Copy(*bundle->Load<SceneObject>("Thing")); }
  void Step(int frames = 1) {
    while (frames-- > 0) app.Step(0.25f);
  }

  TemporaryInstallation folder;
  // Stands before the subscription, which writes to it: members are destroyed in reverse order, so
  // the list outlives the callback.
  std::vector<std::string> log;
  std::shared_ptr<void> subscription = Log::Subscribe(Log::Delivery::AtOnce, [this](const Log::Entry& entry) {
    // Ordinary messages are dropped, so an empty list means that no other kind of entry was
    // logged.
    if (entry.kind != Log::Kind::Message) log.push_back(entry.text);
  });
  Content content;
  App app;
  Ref<Bundle> bundle;
};

TEST_F(ModelTest, ATemplateTakesTheWholeTreeAndAddsToItsNodes) {
  // "Elbow" stands directly below the root here but under "Hips" in the model, so it has to be
  // found by name at any depth. "Shadow" is not in the model and becomes a new child.
  SceneObject& thing = Make(R"({"model": {"$asset": "Arm"}, "layer": 9, "children": [
    {"name": "Elbow", "children": [{"name": "Sword", "transform": {"LocalPosition": [0, 1, 0]}}]},
    {"name": "Body", "components": [{"$class": "SkinnedMeshRenderer", "Materials": [{"$asset": "Blue"}]}]},
    {"name": "Shadow", "components": [{"$class": "MeshRenderer", "Mesh": {"$asset": "Arm"},
                                       "Materials": [{"$asset": "Arm", "part": "Red"}]}]}]})");
  const Transform& root = thing.GetTransform();
  EXPECT_THAT(log, IsEmpty());
  EXPECT_EQ(root.ChildCount(), 3);
  // "Elbow" is at height 1 and the sword another 1 above it.
  EXPECT_THAT(root.Child("Hips/Elbow/Sword")->Position(), IsAt(0, 2, 0));
  EXPECT_EQ(root.Child("Body")->Owner()->Layer(), 9);
  // The template's entry changes the renderer that the model brought, rather than adding a second.
  EXPECT_EQ(root.Child("Body")->Owner()->GetAll<Renderer>().size(), 1u);
  EXPECT_EQ(root.Child("Body")->Get<Renderer>()->SharedMaterial()->Name(), "Blue");
  EXPECT_EQ(root.Child("Shadow")->Get<MeshRenderer>()->GetMesh()->Name(), "Bar");
  EXPECT_EQ(root.Child("Shadow")->Get<Renderer>()->SharedMaterial()->MainColor(), (Color{1, 0, 0, 1}));
}

TEST_F(ModelTest, ADamagedModelIsALogLine) {
  SceneObject& thing = Make(R"({"model": {"$asset": "Arm"}, "children": [{"name": "Flag"}]})", "{}", "glTF?");
  // The first line comes from the model, the second from the template that asks for it. The
  // template is still made, with its own child.
  EXPECT_THAT(log, ElementsAre(HasSubstr("no binary glTF"), HasSubstr("no asset Arm")));
  EXPECT_EQ(thing.GetTransform().ChildCount(), 1);
}

// It shows 4 by 4 units around the origin, on black.
void AddCamera(const Vector3& position) {
  Camera& camera = SceneObject::New("Camera").Add<Camera>();
  // 4 units on a target of 40 pixels make 10 pixels a unit, which the pixel checks below build on.
  camera.SetOrthographic(true);
  camera.SetOrthographicSize(2);
  camera.SetClear(Camera::Clear::Color);
  camera.SetClearColor(Color::Black());
  camera.GetTransform().SetPosition(position);
  camera.GetTransform().LookAt({});
}

TEST_F(ModelTest, MaterialsShowTexturesEmissionAndBacks) {
  const Screen screen{Screen::Kind::OffScreen, 40, 40};
  // The bar faces +z, so this camera sees its back, which shows only while the material is
  // two-sided.
  AddCamera({0, 0, -10});
  GlbWriter file = Arm();
  // Without clips the bar stays upright, so fixed pixels can be compared.
  file.json.erase("animations");
  file.json["meshes"][0]["primitives"][0]["attributes"]["TEXCOORD_0"] =
      file.Accessor({0, 1, 1, 1, 1, 0, 0, 0}, 2);
  // Rows run from the bottom up, so the black pixel is the lower one.
  const Picture whiteAbove{1, 2, {0, 0, 0, 255, 255, 255, 255, 255}};
  file.json["images"][0] = {{"bufferView", file.View(whiteAbove.EncodePng())}};
  file.Set("/textures", R"([{"source": 0, "sampler": 0}])")
      .Set("/samplers", R"([{"magFilter": 9728}])")
      .Set("/materials/0/pbrMetallicRoughness/baseColorTexture/index", "0")
      .Set("/materials/0/emissiveFactor", "[0, 0, 1]")
      .Set("/materials/0/emissiveTexture/index", "0")
      .Set("/materials/0/doubleSided", "true");
  const Ref<Renderer> renderer =
      Make(R"({"model": {"$asset": "Arm"}})", "{}", file.Bytes()).GetBelow<Renderer>();
  // Draws a new frame first, so changes to the material show. Row 35 is at height 1.55, in the
  // white half, and row 25 at 0.55, in the black half.
  const auto colorAt = [&](int y) {
    Step();
    const auto picture = screen.Target()->Pixels();
    return std::vector<int>(&picture.pixels[(y * 40 + 20) * 4], &picture.pixels[(y * 40 + 20) * 4 + 3]);
  };
  EXPECT_THAT(colorAt(35), ElementsAre(255, 0, 255));
  EXPECT_THAT(colorAt(25), ElementsAre(0, 0, 0));
  // Without its texture the emission is plain blue, while the base color is still multiplied by
  // black.
  renderer->SharedMaterial()->SetTexture("_EmissionTex", nullptr);
  EXPECT_THAT(colorAt(25), ElementsAre(0, 0, 255));
  renderer->SharedMaterial()->SetKeyword("_TwoSided", false);
  EXPECT_THAT(colorAt(35), ElementsAre(0, 0, 0));
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(ModelTest, EachCopyIsBentByItsOwnBonesWhenItIsSeen) {
  const Screen screen{Screen::Kind::OffScreen, 40, 40};
  AddCamera({0, 0, 10});
  SceneObject& seen =
      Make(R"({"model": {"$asset": "Arm"}})", R"({"clips": [{"name": "bend", "loops": false}]})");
  SceneObject& unseen = Another();
  unseen.GetTransform().SetPosition({50, 0, 0});
  // 1.25 seconds pass the end of the clip, which doesn't loop and so stays bent by 90 degrees.
  Step(5);

  const Ref<SkinnedMeshRenderer> bent = seen.GetBelow<SkinnedMeshRenderer>();
  EXPECT_THAT(bent->GetMesh()->Positions(),
              ElementsAre(IsAt(0.5f, 0, 0), IsAt(-0.5f, 0, 0), IsAt(1, 1.5f, 0), IsAt(1, 0.5f, 0)));
  const Picture picture = screen.Target()->Pixels();
  const auto redAt = [&](int x, int y) { return picture.pixels[(y * 40 + x) * 4]; };
  EXPECT_EQ(redAt(12, 29), 255) << "seen from the front, it leans to the left, as in the file";
  // An upright bar would cover this pixel.
  EXPECT_EQ(redAt(20, 36), 0);

  const Ref<SkinnedMeshRenderer> straight = unseen.GetBelow<SkinnedMeshRenderer>();
  // Its bones have moved, but its mesh is not bent while no camera sees it. The bounds must follow
  // the bones all the same, or it could not be noticed when it comes into view.
  EXPECT_THAT(straight->GetMesh()->Positions()[2], IsAt(-0.5f, 2, 0));
  EXPECT_THAT(straight->WorldBounds().High(), IsAt(51, 1.5f, 0));

  seen.Get<Animator>()->Play("lift", 0.5f);
  Step();
  // The clip starts at 0.5 and runs for 0.25 seconds, so the corner is raised by 0.75. "lift" has
  // no track for the elbow, which must return to its rest pose.
  EXPECT_THAT(bent->GetMesh()->Positions()[2], IsAt(-0.5f, 2.75f, 0)) << "the elbow is straight again";
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(ModelTest, AClipPlayerTakesTheClipsInPlaceOfAnAnimator) {
  SceneObject& thing = Make(
      R"({"model": {"$asset": "Arm"}, "components": [{"$class": "ClipPlayer", "DefaultClip": "lift"}]})");
  Step(2);
  EXPECT_FALSE(thing.Get<Animator>());
  EXPECT_THAT(thing.GetTransform().Child("Hips")->Position(), IsAt(0, 0.5f, 0));
}

constexpr const char* bakedUnit = R"({"model": {"$asset": "Arm"}, "components": [
  {"$class": "BakedClipPlayer", "NamePrefix": "Arm_"}, {"$class": "Listener"}]})";

TEST_F(ModelTest, BakedClipsAreSharedAndGoWithTheirLastUser) {
  // Clip names get the prefix, so "lift" is played as "Arm_lift". "bend" has no settings and gets
  // 16 frames.
  SceneObject& unit = Make(bakedUnit, R"({"clips": [{"name": "lift", "loops": false, "frames": 5}],
                                          "materials": {"Red": {"$asset": "Blue"}}})");
  const Ref<BakedClipPlayer> player = unit.Get<BakedClipPlayer>();
  EXPECT_EQ(unit.GetTransform().ChildCount(), 0);
  EXPECT_EQ(unit.Get<Renderer>()->SharedMaterial()->Name(), "Blue");
  EXPECT_EQ(player->Frames("Arm_bend"),
            bundle->Load<SceneObject>("Thing")->Get<BakedClipPlayer>()->Frames("Arm_bend"));
  EXPECT_EQ(player->Frames("Arm_die"), nullptr);
  EXPECT_EQ(player->Frames("Arm_bend")->size(), 16u);
  // Frame 8 of 16 is half a second of a looping clip, a turn of 45 degrees.
  EXPECT_THAT(player->Frames("Arm_bend")->at(8)->Positions()[2], IsAt(0.35355f, 2.06066f, 0));
  // A clip that doesn't loop includes its end: the last of 5 frames is at a full second. A looping
  // one leaves the end out, as it equals the next start.
  EXPECT_THAT(player->Frames("Arm_lift")->at(4)->Positions()[0], IsAt(0.5f, 1, 0));

  // These refs must not keep their objects alive, or the checks after the release would fail.
  const Ref<BakedClips> clips = player->GetClips();
  const Ref<Model> model = bundle->Load<Model>("Arm");
  DestroyNow(&unit);
  Content::ReleaseUnused();
  Step(6);
  EXPECT_FALSE(clips);
  EXPECT_FALSE(model);
  EXPECT_THAT(log, IsEmpty());
}

TEST_F(ModelTest, TheBakedPlayerShowsFramesSendsEventsAndFinishes) {
  SceneObject& unit =
      Make(bakedUnit,
           R"({"clips": [{"name": "lift", "events": [{"time": 0.3, "message": "Fire", "argument": 7}]}]})");
  const Ref<BakedClipPlayer> player = unit.Get<BakedClipPlayer>();
  const auto height = [&] { return unit.Get<MeshRenderer>()->GetMesh()->Positions()[0].y; };
  std::vector<std::string> finished;
  player->SetFinished([&](const std::string& name) { finished.push_back(name); });
  EXPECT_EQ(player->CurrentClip(), "Arm_bend");

  player->Play("Arm_lift");
  // 1.5 seconds pass the event at 0.3 and again at 1.3, hence two shots, and end at frame 8 of the
  // second round.
  Step(6);
  player->Play("Arm_lift", true, BakedClipPlayer::Wrap::Once);
  EXPECT_FLOAT_EQ(height(), 0.5f) << "a clip that is playing is left alone";
  EXPECT_THAT(unit.Get<Listener>()->shots, ElementsAre(7, 7));
  player->Restart();
  EXPECT_EQ(height(), 0);

  Listener& other = SceneObject::New("other").Add<Listener>();
  player->SetEventReceiver(other.Owner());
  // Switches away first, as playing the current clip again would change nothing.
  player->Play(0);
  player->Play(1, false, BakedClipPlayer::Wrap::Once);
  Step(9);
  EXPECT_THAT(finished, ElementsAre("Arm_lift"));
  EXPECT_THAT(other.shots, ElementsAre(7));
  // The clip was baked as a looping one, so its last frame is at 15/16 of a second, not at 1.
  EXPECT_FLOAT_EQ(height(), 15 / 16.0f);
  player->Play("Arm_lift");
  Step(4);
  EXPECT_EQ(finished.size(), 2u) << "it has kept its wrap";

  std::set<const Mesh*> starts;
  for (int i = 0; i < 20; ++i) {
    // Leaves the clip, so that the next call picks a new random start rather than being ignored.
    player->Play(0);
    player->Play(1, true);
    starts.insert(unit.Get<MeshRenderer>()->GetMesh());
  }
  EXPECT_GT(starts.size(), 3u);
  player->Play("lift");
  EXPECT_THAT(log, ElementsAre("Thing(Clone) has no baked clip lift"));
}

TEST_F(ModelTest, AClipTooLongToBakeIsALogLine) {
  Make(bakedUnit, R"({"clips": [{"name": "lift", "frames": 2000000000}]})");
  EXPECT_THAT(log, ElementsAre(HasSubstr("too large to bake")));
  // The unit must still get through a frame after the refusal.
  Step();
}

}  // namespace
}  // namespace engine
