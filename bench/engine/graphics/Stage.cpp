/*
 * Sets up a scene for the engine and a matching one for a bare yardstick, then compares the
 * processor time of their frames. Meshes and particles are added to both sides, while loose quads
 * go to the yardstick alone. The view is tested and quads are turned to the camera as they are
 * added, so the camera must have its place by then and keep it. The comparison comes last, when
 * both sides are complete.
 */
#include "Stage.h"

#include <epoxy/gl.h>

#include <random>

#include "Timings.h"
#include "engine/core/Allocator.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace {

// For a scale of 1. The stage's scale multiplies it, both for the camera's place and for lengths
// in pixels.
constexpr float cameraDistance = 130;

// A grid of quads; the function gives the position for each (u, v) from 0 to 1.
Held<Mesh> Surface(int columns, int rows, const auto& positionAt) {
  std::vector<Vector3> positions;
  std::vector<int> triangles;
  for (int row = 0; row <= rows; ++row)
    for (int column = 0; column <= columns; ++column) {
      // A row has columns + 1 corners, and the last row and column begin no quad. With 15 columns,
      // corner 0 has 16 above it and gives the triangles 0, 16, 17 and 0, 17, 1.
      const int here = positions.size(), above = here + columns + 1;
      positions.push_back(positionAt(float(column) / columns, float(row) / rows));
      if (row < rows && column < columns)
        triangles.insert(triangles.end(), {here, above, above + 1, here, above + 1, here + 1});
    }
  Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions(std::move(positions));
  mesh->SetTriangles(std::move(triangles));
  mesh->RecomputeNormals();
  return mesh;
}

// Counts the samples that pass the depth test, so a pixel painted twice counts twice. The frame
// must not begin such a query itself, as GL allows one at a time.
double PixelsFilled(const auto& frame) {
  unsigned query = 0, count = 0;
  glGenQueries(1, &query);
  glBeginQuery(GL_SAMPLES_PASSED, query);
  frame();
  glEndQuery(GL_SAMPLES_PASSED);
  // Waits until the GPU has the count.
  glGetQueryObjectuiv(query, GL_QUERY_RESULT, &count);
  glDeleteQueries(1, &query);
  return count;
}

}  // namespace

Held<Mesh> Ball(float radius, int rings, int segments) {
  return Surface(segments, rings, [&](float u, float v) {
    // The rings run from 88 to -88 degrees, short of the poles, where the corners of a ring would
    // all meet in one point. The first and last corner of a ring coincide and close the ball.
    return Quaternion::Euler({88 - 176 * v, -360 * u, 0}) * Vector3::Forward() * radius;
  });
}

std::vector<Vector3> Scatter(int count, const Bounds& box) {
  // Begins with the default seed at each call, so that the same count and box give the same points
  // in each run.
  std::mt19937 random;
  std::uniform_real_distribution<float> part(-1, 1);
  std::vector<Vector3> points(count);
  for (Vector3& point : points)
    point = box.center + box.extents * Vector3{part(random), part(random), part(random)};
  return points;
}

Stage::Stage(int shadowSamples, float scale)
    : scale(scale), camera(SceneObject::New("Camera").Add<Camera>()), lit{.shadowSamples = shadowSamples} {
  camera.SetClear(Camera::Clear::Color);
  camera.SetFieldOfView(35);
  camera.GetTransform().SetAngles({50, 0, 0});
  // Moves back along its own line of sight, which keeps the origin in the middle of the picture.
  // The angles must be set before this.
  camera.GetTransform().SetPosition(camera.GetTransform().Forward() * (-cameraDistance * scale));
  camera.SetNear(camera.Near() * scale);
  camera.SetFar(camera.Far() * scale);
  Light& sun = SceneObject::New("Sun").Add<Light>();
  sun.GetTransform().SetAngles({60, -40, 0});
  sun.SetShadows(shadowSamples > 1 ? Light::Shadows::Soft
                 : shadowSamples   ? Light::Shadows::Hard
                                   : Light::Shadows::None);

  // 30 chunks of 450 triangles, which fill the screen.
  for (int row = 0; row < 6; ++row)
    for (int column = 0; column < 5; ++column) {
      // The chunks adjoin: at a scale of 1, five of 14 reach from -35 to 35 in x, and six of 21
      // from -48 to 78 in z.
      const Vector3 corner = Vector3(column * 14 - 35, 0, row * 21 - 48) * scale;
      AddMeshes(*Surface(15, 15, [=](float u, float v) { return Vector3(u * 14, 0, v * 21) * scale; }),
                {&corner, 1});
    }
}

std::vector<Transform*> Stage::AddMeshes(Mesh& mesh, std::span<const Vector3> positions) {
  std::vector<Transform*> transforms;
  std::vector<Matrix4> places;
  for (const Vector3& position : positions) {
    MeshRenderer& renderer = SceneObject::New("Mesh").Add<MeshRenderer>();
    renderer.SetMesh(&mesh);
    renderer.SetSharedMaterial(material);
    renderer.GetTransform().SetPosition(position);
    transforms.push_back(&renderer.GetTransform());
    // The engine gets all the meshes, the yardstick only those in view. The position must be set
    // first, as bounds and matrix depend on it.
    if (camera.GetFrustum().Sees(renderer.WorldBounds())) places.push_back(renderer.GetTransform().ToWorld());
  }
  yardstick.Add(mesh, places, lit);
  return transforms;
}

void Stage::AddQuads(std::span<const Vector3> positions, float side, const Texture& texture) {
  std::vector<Vector3> corners;
  std::vector<Vector2> uvs;
  std::vector<int> triangles;
  for (const Vector3& position : positions) {
    // Runs before the quad's corners are added, so the size is the index of its first one: 8 for
    // the third quad.
    for (const int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(corners.size() + corner);
    for (const Vector2 uv : {Vector2{0, 0}, {0, 1}, {1, 1}, {1, 0}}) {
      corners.push_back(position +
                        camera.GetTransform().Rotation() * Vector3(uv - Vector2{0.5f, 0.5f}) * side);
      uvs.push_back(uv);
    }
  }
  const Held<Mesh> mesh = MakeAsset<Mesh>();
  mesh->SetPositions(std::move(corners));
  mesh->SetTexturePoints(std::move(uvs));
  mesh->SetTriangles(std::move(triangles));
  // The corners are already in world space, so one default matrix places the whole mesh.
  yardstick.Add(*mesh, std::array{Matrix4()}, {.isLit = false, .texture = &texture});
}

void Stage::AddParticles(int systems, int each) {
  const Bounds air{Vector3(0, 4, 0) * scale, Vector3(reach, 1, reach) * scale};
  for (int i = 0; i < systems; ++i) {
    ParticleSystem& system = SceneObject::New("Particles").Add<ParticleSystem>();
    system.GetTransform().SetPosition(air.center);
    system.shape = ParticleSystem::Shape::Box;
    system.box = air.Size();
    system.prewarms = true;
    system.rate = each;
    system.size = LengthOf(16);
    system.gravity = 2 * scale;
    system.spin = 20;
    system.colorOverLife.SetAlphas({{0, 1}, {1, 0.2f}});
  }
  // The yardstick's quads don't move; they are scattered through the same box, with the same size
  // and picture as the particles.
  AddQuads(Scatter(systems * each, air), LengthOf(16), *TextureOf(ParticlePicture::Glow));
}

// Gives the world length that spans so many pixels at the camera's distance from the origin;
// nearer things look larger.
float Stage::LengthOf(float pixels) const {
  const float distance = cameraDistance * scale;
  return Distance(camera.ScreenToWorld({0, 0, distance}), camera.ScreenToWorld({pixels, 0, distance}));
}

void Stage::Compare(benchmark::State& state) {
  const auto bareFrame = [&] { yardstick.Draw(camera.ToClip()); };
  const auto engineFrame = [&] { app.Step(1.0f / 30); };
  // Three rounds go unmeasured, so that work done only at first use stays out of the medians.
  for (int i = 0; i < 3; ++i) {
    bareFrame();
    engineFrame();
  }
  // Near 1 if both sides fill about as many samples; otherwise the times compare different amounts
  // of drawing.
  state.counters["pixels"] = PixelsFilled(engineFrame) / PixelsFilled(bareFrame);

  Timings bare, whole, own;
  for (auto _ : state) {
    bare.Take(bareFrame);
    whole.Take(engineFrame);
    // With empty functions in place of the draw calls, what remains is the engine's own work for a
    // frame.
    own.Take([&] { WithoutDrawCalls(engineFrame); });
  }
  state.counters["yardstick_ms"] = Median(bare.allThreads);
  state.counters["yardstick_main_ms"] = Median(bare.mainThread);
  state.counters["frame"] = Median(whole.allThreads) / Median(bare.allThreads);
  // Sets the main thread's time without draw calls against the yardstick's with them: 3 ms over 2
  // ms gives 1.5.
  state.counters["own_work"] = Median(own.mainThread) / Median(bare.mainThread);
}

int main(int argc, char** argv) {
  ConfigureAllocator();
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
