// The world map: 600 decorations of 120 triangles that are drawn anew in each frame, 100 entries of 1,000,
// and 100 marches, each a line and 20 particles.
#include "Stage.h"
#include "engine/effects/Ribbons.h"
#include "engine/graphics/FrameMeshes.h"
#include "engine/scene/Behaviour.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace {

// Centre and half-sizes. The centre is at 0.5, a decoration's radius, and the half-height is 0, so
// the lowest point of each ball is at height 0.
const Bounds land{{0, 0.5f, 0}, {Stage::reach, 0, Stage::reach}};

struct Decorations : Behaviour {
  void OnStep() override {
    for (const Matrix4& place : places) FrameMeshes::Draw(look, place);
  }

  MeshLook look;
  std::vector<Matrix4> places;
};

void AddDecorations(Stage& stage, int count) {
  auto& all = SceneObject::New("Decorations").Add<Decorations>();
  // 2 * 6 * 10 = 120 triangles each.
  all.look = {.mesh = Ball(0.5f, 6, 10), .material = stage.material};
  for (const Vector3& position : Scatter(count, land))
    all.places.push_back(Matrix4::Pose(position, {}, Vector3::One()));
  // The same places, but as one batch, which the yardstick draws with a single instanced call.
  stage.yardstick.Add(*all.look.mesh, all.places, stage.lit);
}

void AddLines(Stage& stage, int count) {
  constexpr float width = 0.2f;
  const std::vector<Vector3> ends = Scatter(2 * count, land);
  std::vector<Vector3> corners;
  std::vector<int> triangles;
  for (size_t i = 0; i < ends.size(); i += 2) {
    auto& line = SceneObject::New("Line").Add<LineRenderer>();
    line.SetPoints({ends[i], ends[i + 1]});
    line.SetStartWidth(width);
    line.SetEndWidth(width);
    line.SetFlat(true);
    // Level and at right angles to the line, as both ends are at the same height. 0.1 to each side
    // gives the engine's width of 0.2.
    const Vector3 side = Cross(Vector3::Up(), ends[i + 1] - ends[i]).Normalized() * (width / 2);
    // corners.size() is read before this line's four corners go in: the second line gets 4, 5, 6,
    // 4, 6, 7.
    for (const int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(corners.size() + corner);
    corners.insert(corners.end(), {ends[i] - side, ends[i + 1] - side, ends[i + 1] + side, ends[i] + side});
  }
  const Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions(std::move(corners));
  mesh->SetTriangles(std::move(triangles));
  // The corners are already in world space, hence the one identity matrix. Unlit also turns
  // culling off, so the winding doesn't matter.
  stage.yardstick.Add(*mesh, std::array{Matrix4()}, {.isLit = false});
}

void WorldMap(benchmark::State& state) {
  Stage stage;
  AddDecorations(stage, 600);
  stage.AddMeshes(*Ball(1, 20, 25), Scatter(100, {{0, 1, 0}, land.extents}));
  AddLines(stage, 100);
  stage.AddParticles(100, 20);
  stage.Compare(state);
}
BENCHMARK(WorldMap)->Iterations(60)->Unit(benchmark::kMillisecond);

}  // namespace
