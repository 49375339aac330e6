/*
 * Draws a frame: each camera in turn, then the overlays, and last it empties the queue of frame
 * meshes and sends the visibility notices. For a camera, a View collects what is seen and splits
 * it into opaque and transparent things. Light and shadow map come next; then the target is
 * cleared and takes the opaque items, the sky, the transparent things and the screen effects. The
 * passes share OpenGL's state, such as the bound target and the scissor test, so their order
 * matters. Without a context the View is still built, since building it marks renderers as seen.
 */
#include "engine/graphics/FrameDrawing.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <variant>

#include "engine/core/Log.h"
#include "engine/graphics/Atmosphere.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/DrawItems.h"
#include "engine/graphics/FrameMeshes.h"
#include "engine/graphics/Light.h"
#include "engine/graphics/Lighting.h"
#include "engine/graphics/PaintedRenderer.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/ScreenEffects.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

// Something that is drawn after the opaque world, with its place in the order.
struct Transparent {
  int sortingOrder;
  int queue;
  float depth;
  int64_t serial;
  std::variant<const DrawItem*, PaintedRenderer*, Layered*> what;

  bool operator<(const Transparent& other) const {  // the farthest first
    // Only the depths change sides, so of depths 4 and 9 in the same queue the 9 comes first. The
    // other members sort upwards, and the lower serial wins at equal depth.
    return std::tie(sortingOrder, queue, other.depth, serial) <
           std::tie(other.sortingOrder, other.queue, depth, other.serial);
  }
};

// What one camera sees of the world.
struct View {
  explicit View(Camera& camera);
  // The lists point into items, so those of a copy would still point into the original.
  View(const View&) = delete;

  void AddTransparent(int sortingOrder, int queue, float depth, int64_t serial, auto* what) {
    // A NaN would break the strict order that std::sort requires.
    transparent.push_back({sortingOrder, queue, std::isnan(depth) ? 0 : depth, serial, what});
  }

  Camera& camera;
  // Members are initialized from top to bottom, and each of these four builds on one above it, so
  // their order must stay.
  const Matrix4 toView = camera.ToView();
  const Matrix4 toClip = camera.Projection() * toView;
  const Frustum frustum{toClip};
  const std::vector<DrawItem> items = CollectSeen(camera, frustum);
  std::vector<const DrawItem*> opaque;
  std::vector<Transparent> transparent;
  std::optional<Bounds> shaded;  // around everything that receives shadows
};

View::View(Camera& camera) : camera(camera) {
  opaque.reserve(items.size());
  transparent.reserve(items.size());
  for (const DrawItem& item : items) {
    if (const int queue = item.material->Queue(); queue > Shader::lastOpaqueQueue)
      AddTransparent(item.sortingOrder, queue, toView.Point(item.bounds.center).z, item.serial, &item);
    else
      opaque.push_back(&item);
    if (!item.receivesShadows || !item.shader->IsLit()) continue;
    // Starts from a real box, as an empty one at the origin would pull the origin in.
    if (!shaded) shaded = item.bounds;
    shaded->Include(item.bounds);
  }
  for (PaintedRenderer* renderer : PaintedRenderer::All()) {
    if (!camera.Shows(renderer->Owner()->Layer()) || !frustum.Sees(renderer->WorldBounds())) continue;
    renderer->MarkSeen();
    const Material* material = renderer->SharedMaterial();
    AddTransparent(renderer->SortingOrder(), material ? material->Queue() : Shader::transparentQueue,
                   toView.Point(renderer->GetTransform().Position()).z, renderer->InstanceId(), renderer);
  }
  int64_t serial = INT64_MAX / 2;  // after all meshes and renderers
  // There is no test of layer or frustum here: every layered thing joins, and its Paint is given
  // the camera.
  for (Layered* layered : Layered::All())
    AddTransparent(layered->SortingOrder(), Shader::transparentQueue, layered->Depth(camera), ++serial,
                   layered);
}

// Tells the shaders about light and fog, and updates the shadow map if there are shadows. Gives the number of
// samples that surfaces take of it.
int Illuminate(const View& view) {
  Lighting lighting = Lighting::Of(view.camera, view.frustum);
  const Light* sun = Lighting::SunOf(view.camera);
  const int quality = Screen::Current().Quality();
  int samples = 0;
  // Soft shadows ask for 4 samples and hard ones for 1, up to what the shaders allow. If 0 remain,
  // the map is not updated.
  if (sun && sun->GetShadows() != Light::Shadows::None && quality > 0 && view.shaded)
    samples = std::min(sun->GetShadows() == Light::Shadows::Soft ? 4 : 1, Shader::MaxShadowSamples());
  if (samples > 0) {
    // The light's own size goes first. If that is 0, quality 2 gives 2048 and quality 1 gives
    // 1024; a light that asks for 8192 gets 4096.
    const int resolution = sun->ShadowResolution() > 0 ? sun->ShadowResolution() : quality > 1 ? 2048 : 1024;
    view.camera.GetShadowMap().Update(*sun, view.camera, *view.shaded, std::min(resolution, 4096), lighting);
  }
  // Needed without shadows too, as the block also holds ambient light, fog and point lights.
  lighting.Bind();
  return samples;
}

// Clear and DrawCamera both ask this, so a camera set to Sky without a usable sky material falls
// back to its clear color.
bool ShowsSky(const Camera& camera) {
  const Material* sky = Atmosphere::Current().sky;
  return camera.GetClear() == Camera::Clear::Sky && sky && sky->GetShader();
}

// Clears the camera's part of the target.
void Clear(const Camera& camera, const Rect& area) {
  if (camera.GetClear() == Camera::Clear::Nothing) return;
  // glClear ignores the viewport but heeds the scissor box; without it the parts of other cameras
  // would be wiped too.
  glEnable(GL_SCISSOR_TEST);
  glScissor(area.x, area.y, area.width, area.height);
  // With depth writing off, glClear would leave the old depth in place.
  glDepthMask(true);
  const Color& color = camera.ClearColor();
  glClearColor(color.r, color.g, color.b, color.a);
  const bool keepsColor = camera.GetClear() == Camera::Clear::Depth || ShowsSky(camera);
  glClear(GL_DEPTH_BUFFER_BIT | (keepsColor ? 0 : GL_COLOR_BUFFER_BIT));
}

// After the opaque things, so that only the pixels that stay free are painted.
void DrawSky(const View& view, Painter& painter) {
  // Only the directions matter; far from the origin the position would cost precision.
  Matrix4 turn = view.toView;
  turn.m[12] = turn.m[13] = turn.m[14] = 0;
  painter.Cover(*Atmosphere::Current().sky, nullptr, view.camera.Projection() * turn);
}

// An exception from one layered thing is logged and the rest of the frame goes on. A null camera
// stands for the overlay pass.
void Paint(Layered& layered, Painter& painter, const Camera* camera) {
  try {
    layered.Paint(painter, camera);
  } catch (const std::exception& error) {
    Log::Write(Log::Kind::Exception, error.what());
  }
}

void DrawTransparent(View& view, Painter& painter, int shadowSamples) {
  std::sort(view.transparent.begin(), view.transparent.end());
  std::vector<const DrawItem*> run;  // meshes that follow each other
  run.reserve(view.items.size() - view.opaque.size());
  const auto drawRun = [&] {
    if (run.empty()) return;
    // What the painter was given before this run lies beneath it, so it must reach the target
    // first.
    painter.Finish();
    DrawItems(run, view.toClip, shadowSamples);
    run.clear();
  };
  // Mesh, mesh, painted renderer, mesh becomes a run of two, the renderer, and a run of one.
  for (const Transparent& each : view.transparent) {
    if (const auto* item = std::get_if<const DrawItem*>(&each.what)) {
      run.push_back(*item);
      continue;
    }
    drawRun();
    if (PaintedRenderer* const* renderer = std::get_if<PaintedRenderer*>(&each.what))
      Guarded(**renderer, [&] { (*renderer)->Paint(painter, view.camera); });
    else
      Paint(*std::get<Layered*>(each.what), painter, &view.camera);
  }
  drawRun();
  painter.Finish();
}

void DrawOverlays(RenderTexture& screen) {
  screen.DrawHere(true);
  glViewport(0, 0, screen.Width(), screen.Height());
  std::vector<Layered*> overlays = Layered::All();
  std::ranges::stable_sort(overlays, {}, &Layered::SortingOrder);
  Painter painter(screen.Size());
  for (Layered* layered : overlays) Paint(*layered, painter, nullptr);
}

}  // namespace

void DrawCamera(Camera& camera) {
  const Rect exact = camera.PixelArea();
  // Viewport and scissor box take whole pixels. A width of 0.4 becomes 0, and such a camera marks
  // nothing as seen.
  const Rect area{std::round(exact.x), std::round(exact.y), std::round(exact.width),
                  std::round(exact.height)};
  if (area.width < 1 || area.height < 1) return;
  View view(camera);
  RenderTexture* target = camera.Target() ? camera.Target() : Screen::Current().Target();
  if (!GraphicsMemory::HasContext() || !target) return;

  // Comes before the target is bound, so that target and viewport are the camera's own again after
  // the shadow map was updated.
  const int shadowSamples = Illuminate(view);
  target->DrawHere();
  glViewport(area.x, area.y, area.width, area.height);
  Clear(camera, area);
  SortForBatching(view.opaque);
  DrawItems(view.opaque, view.toClip, shadowSamples);
  Painter painter(target->Size(), &view.toClip);
  if (ShowsSky(camera)) DrawSky(view, painter);
  DrawTransparent(view, painter, shadowSamples);

  if (const Ref<ScreenEffects> effects = camera.Get<ScreenEffects>(); effects && effects->Enabled())
    effects->Apply(*target, area);
}

void DrawFrame(RenderTexture* screen) {
  const std::vector<Camera*> cameras = Camera::All();
  if (screen) {
    // True if no camera draws onto the screen itself, also when there are no cameras.
    screen->DrawHere(std::ranges::all_of(cameras, &Camera::Target));
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    for (Camera* camera : cameras) DrawCamera(*camera);
    DrawOverlays(*screen);
  } else {
    for (Camera* camera : cameras) const View seen(*camera);
  }
  // Not before the last camera is done, because the draw items point into the queue's matrices.
  FrameMeshes::Clear();
  Renderer::SendVisibilityNotices();
}

}  // namespace engine
