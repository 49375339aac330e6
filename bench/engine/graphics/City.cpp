// A city: 200 buildings of 1,000 triangles, 400 road squares as one mesh, 500 particles, and a shadow map
// that is kept.
#include "Stage.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

// Streets of squares of 2 by 2, with a quad for each tile.
static Held<Mesh> Roads(int squares) {
  constexpr int tilesInARow = 2 * Stage::reach;
  std::vector<Vector3> corners;
  std::vector<int> triangles;
  for (int tile = 0; tile < 4 * squares; ++tile) {
    const int row = tile / tilesInARow;
    const Vector3 origin(tile % tilesInARow - Stage::reach, 0.05f, row + row / 2 - 1.5f * Stage::reach);
    for (const int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(corners.size() + corner);
    for (const Vector3 offset : {Vector3(0, 0, 0), {0, 0, 1}, {1, 0, 1}, {1, 0, 0}})
      corners.push_back(origin + offset);
  }
  Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions(std::move(corners));
  mesh->SetTriangles(std::move(triangles));
  mesh->RecomputeNormals();
  return mesh;
}

static void City(benchmark::State& state) {
  Stage stage(4);
  stage.AddMeshes(*Ball(1.2f, 20, 25), Scatter(200, {{0, 1, 0}, {Stage::reach, 0, Stage::reach}}));
  stage.AddMeshes(*Roads(400), std::array{Vector3()});
  stage.AddParticles(10, 50);
  stage.Compare(state);
}
BENCHMARK(City)->Iterations(60)->Unit(benchmark::kMillisecond);
