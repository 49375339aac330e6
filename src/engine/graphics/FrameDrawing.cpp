#include "engine/graphics/FrameDrawing.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/graphics/Atmosphere.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/MeshBatches.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/Painter.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/ShadowMap.h"
#include "engine/graphics/VertexLayout.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

constexpr size_t maxPointLights = 4;

// As the shaders read it.
struct Lighting {
  Matrix4 toShadow;
  Vector4 view;
  Vector4 sunDirection;
  Vector4 sunColor;
  Vector4 ambientAbove;
  Vector4 ambientBelow;
  Vector4 fogColor;
  Vector4 fogRange{1, 0, 0, 0};
  std::array<Vector4, maxPointLights> pointPosition;
  std::array<Vector4, maxPointLights> pointColor;
};

// Drawn after the opaque world: a layered thing or a transparent part of a mesh.
struct Late {
  int order;
  float depth;
  Layered* layered;
  const MeshRenderer* mesh = nullptr;
  const Material* material = nullptr;
  int subMesh = 0;
};

// What one camera sees of the world.
struct View {
  const Camera& camera;
  Matrix4 toView = camera.ToView();
  Matrix4 toClip = camera.Projection() * toView;
  Frustum frustum{toClip};
  MeshBatches opaque;
  std::vector<Late> late;
  std::optional<Bounds> shaded;  // around all opaque things

  void Collect();
  void Add(const MeshRenderer& renderer);
};

void View::Add(const MeshRenderer& renderer) {
  if (!renderer.GetMesh() || !(camera.Layers() >> renderer.Owner()->Layer() & 1)) return;
  const Bounds bounds = renderer.WorldBounds();
  if (!frustum.Sees(bounds)) return;
  const Matrix4& toWorld = renderer.GetTransform().ToWorld();
  renderer.ForEachPart([&](const Material& material, int subMesh) {
    if (material.GetShader()->IsTransparent()) {
      const float depth = toView.Point(bounds.center).z;
      late.push_back({renderer.SortingOrder(), depth, nullptr, &renderer, &material, subMesh});
      return;
    }
    opaque.Add(
        {material.GetShader(), &material, renderer.GetMesh(), subMesh, renderer.ReceivesShadows(), &toWorld});
    if (shaded)
      shaded->Include(bounds);
    else
      shaded = bounds;
  });
}

void View::Collect() {
  for (const MeshRenderer* renderer : MeshRenderer::All()) Add(*renderer);
  for (Layered* layered : Layered::All())
    late.push_back({layered->SortingOrder(), layered->Depth(camera), layered});
  std::ranges::stable_sort(late, [](const Late& a, const Late& b) {
    return a.order != b.order ? a.order < b.order : a.depth > b.depth;
  });
}

Vector4 Scaled(const Color& color, float strength, float last) {
  return {color.r * strength, color.g * strength, color.b * strength, last};
}

const Light* SunOf(const Camera& camera) {
  const Light* brightest = nullptr;
  for (const Light* light : Light::All())
    if (light->GetType() == Light::Type::Directional && light->Layers() & camera.Layers() &&
        (!brightest || light->Intensity() > brightest->Intensity()))
      brightest = light;
  return brightest;
}

// The point lights that matter most to what the camera sees.
void PlacePointLights(const View& view, Lighting& lighting) {
  std::vector<std::pair<float, const Light*>> lights;
  for (const Light* light : Light::All()) {
    const Vector3 position = light->GetTransform().Position();
    const float range = light->Range();
    if (light->GetType() != Light::Type::Point || range <= 0) continue;
    if (!(light->Layers() & view.camera.Layers())) continue;
    if (!view.frustum.Sees({position, {range, range, range}})) continue;
    const float distance = Distance(position, view.camera.GetTransform().Position());
    lights.emplace_back(light->Intensity() * range / std::max(distance, 0.01f), light);
  }
  std::ranges::sort(lights, std::greater(), &std::pair<float, const Light*>::first);
  lights.resize(std::min(lights.size(), maxPointLights));
  for (size_t i = 0; i < lights.size(); ++i) {
    const Light& lamp = *lights[i].second;
    const Vector3 position = lamp.GetTransform().Position();
    lighting.pointPosition[i] = {position.x, position.y, position.z, 1 / (lamp.Range() * lamp.Range())};
    lighting.pointColor[i] = Scaled(lamp.GetColor(), lamp.Intensity(), 0);
  }
  lighting.pointColor[0].w = lights.size();
}

// Tells the shaders about light and fog, and draws the shadow map when there is one to draw. Gives the number
// of its points that surfaces look up.
int Illuminate(const View& view) {
  const Atmosphere& air = Atmosphere::Current();
  Lighting lighting;
  int shadowSamples = 0;

  const Matrix4& toView = view.toView;
  lighting.view = {toView.At(2, 0), toView.At(2, 1), toView.At(2, 2), toView.At(2, 3)};
  lighting.ambientAbove = Scaled(air.ambientAbove, 1, 0);
  lighting.ambientBelow = Scaled(air.ambientBelow, 1, 0);
  if (air.hasFog) {
    const float length = std::max(air.fogEnd - air.fogStart, 0.01f);
    lighting.fogColor = Scaled(air.fogColor, 1, 0);
    lighting.fogRange = {air.fogEnd / length, -1 / length, 0, 0};
  }
  if (const Light* sun = SunOf(view.camera)) {
    const Vector3 towards = -sun->GetTransform().Forward();
    lighting.sunColor = Scaled(sun->GetColor(), sun->Intensity(), 0);
    const int quality = Screen::Current().Quality();
    if (sun->GetShadows() != Light::Shadows::None && quality > 0 && view.shaded) {
      const int resolution = sun->ShadowResolution() ? sun->ShadowResolution() : quality > 1 ? 2048 : 1024;
      const ShadowMap map = ShadowMap::Draw(*sun, view.camera, *view.shaded, resolution);
      shadowSamples = sun->GetShadows() == Light::Shadows::Soft ? 4 : 1;
      lighting.toShadow = map.toMap;
      lighting.sunDirection.w = map.step * (1 + 2 * sun->ShadowNormalBias());
      lighting.sunColor.w = sun->ShadowStrength();
    }
    lighting.sunDirection = {towards.x, towards.y, towards.z, lighting.sunDirection.w};
  }
  PlacePointLights(view, lighting);

  static GraphicsMemory buffer(GraphicsMemory::Kind::Buffer);
  glBindBufferBase(GL_UNIFORM_BUFFER, 0, buffer.Name() ? buffer.Name() : buffer.Make());
  glBufferData(GL_UNIFORM_BUFFER, sizeof lighting, &lighting, GL_STREAM_DRAW);
  return shadowSamples;
}

bool ShowsSky(const Camera& camera) {
  const Material* sky = Atmosphere::Current().sky;
  return camera.GetClear() == Camera::Clear::Sky && sky && sky->GetShader();
}

// Clears the camera's part of the target.
void Clear(const Camera& camera, const Rect& area) {
  if (camera.GetClear() == Camera::Clear::Nothing) return;
  glEnable(GL_SCISSOR_TEST);
  glScissor(std::lround(area.x), std::lround(area.y), std::lround(area.width), std::lround(area.height));
  glDepthMask(true);
  const Color& color = camera.ClearColor();
  glClearColor(color.r, color.g, color.b, color.a);
  const bool keepsColor = camera.GetClear() == Camera::Clear::Depth || ShowsSky(camera);
  glClear(GL_DEPTH_BUFFER_BIT | (keepsColor ? 0 : GL_COLOR_BUFFER_BIT));
  glDisable(GL_SCISSOR_TEST);
}

// After the opaque things, so that only what stays free is painted.
void DrawSky(const View& view) {
  static const Held<Mesh> cover = [] {
    Held<Mesh> mesh = MakeAsset<Mesh>();
    mesh->SetPositions({{-1, -1}, {-1, 3}, {3, -1}});
    mesh->SetTriangles({0, 1, 2});
    return mesh;
  }();
  const Material& sky = *Atmosphere::Current().sky;
  // Only the directions matter; far from the origin the place would cost precision.
  Matrix4 turn = view.toView;
  turn.m[12] = turn.m[13] = turn.m[14] = 0;
  sky.GetShader()->Use(view.camera.Projection() * turn, &sky);
  cover->Bind();
  SetWorld(Matrix4());
  cover->Draw(0);
}

void Paint(Layered& layered, Painter& painter, const Camera* camera) {
  try {
    layered.Paint(painter, camera);
  } catch (const std::exception& error) {
    Log::Write(Log::Kind::Exception, error.what());
  }
}

}  // namespace

void DrawCamera(const Camera& camera) {
  RenderTexture* target = camera.Target() ? camera.Target() : Screen::Current().Target();
  const Rect area = camera.PixelArea();
  if (!GraphicsMemory::HasContext() || !target || area.width < 1 || area.height < 1) return;

  View view{camera};
  view.Collect();
  const int shadowSamples = Illuminate(view);

  target->DrawHere();
  glViewport(std::lround(area.x), std::lround(area.y), std::lround(area.width), std::lround(area.height));
  Clear(camera, area);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  view.opaque.Draw(view.toClip, shadowSamples);
  if (ShowsSky(camera)) DrawSky(view);

  Shader::SetShadowSamples(shadowSamples);
  Painter painter(target->Size(), &view.toClip);
  for (const Late& late : view.late)
    if (late.layered)
      Paint(*late.layered, painter, &camera);
    else
      painter.Draw(view.toClip, *late.mesh->GetMesh(), late.subMesh, late.mesh->GetTransform().ToWorld(),
                   late.material);
}

void DrawFrame(RenderTexture& screen) {
  const std::vector<Camera*> cameras = Camera::All();
  screen.DrawHere(std::ranges::all_of(cameras, &Camera::Target));
  glDisable(GL_SCISSOR_TEST);
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);
  for (const Camera* camera : cameras) DrawCamera(*camera);

  screen.DrawHere(true);
  glViewport(0, 0, screen.Width(), screen.Height());
  std::vector<Layered*> over = Layered::All();
  std::ranges::stable_sort(over, {}, &Layered::SortingOrder);
  Painter painter(screen.Size());
  for (Layered* layered : over) Paint(*layered, painter, nullptr);
}

}  // namespace engine
