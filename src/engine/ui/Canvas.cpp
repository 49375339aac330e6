/*
 * Keeps the list of enabled canvases, fits root canvases to the screen or a camera's view, and
 * paints canvas layers. Fit takes the scale factor from a CanvasScaler, if there is an enabled
 * one, and ScaleFactor and ToPixels then build on it. A nested canvas asks its root for scale,
 * camera and tree, so Paint checks the root before it draws the layer. The Join overrides enter
 * canvas, group and clip area into the tree's nodes.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Class.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasLayer.h"
#include "engine/ui/UiTree.h"

namespace engine {

// Sorted by JoinOrder, which the search in Enter relies on.
static std::vector<Canvas*> canvases;  // those switched on

std::vector<Canvas*> Canvas::Roots() {
  std::vector<Canvas*> roots;
  std::ranges::copy_if(canvases, std::back_inserter(roots), &Canvas::IsRoot);
  return roots;
}

Canvas::Canvas() : layer_(std::make_unique<CanvasLayer>()) {}
Canvas::~Canvas() = default;

UiTree& Canvas::Tree() {
  if (!tree_) tree_ = std::make_unique<UiTree>(*this);
  return *tree_;
}

void Canvas::Enter() {
  UiPart::Enter();
  static int joined = 0;
  // 0 means never enabled before, as the numbers start at 1. The number is kept for good: of
  // canvases 1, 2 and 3, the second goes back between the others after being switched off and on.
  if (!joinOrder_) {
    joinOrder_ = ++joined;
    JoinDrawing();  // for good, so that equal orders keep their places
  }
  canvases.insert(std::ranges::upper_bound(canvases, joinOrder_, {}, &Canvas::JoinOrder), this);
}
void Canvas::Leave() {
  std::erase(canvases, this);
  UiPart::Leave();
}
void Canvas::Join(UiNode& node) {
  node.canvas = this;
}

Canvas* Canvas::Root() const {
  const Canvas* root = this;
  // Goes on to the top instead of stopping at the first canvas found, so the last one seen is the
  // root.
  for (const Transform* each = GetTransform().Parent(); each; each = each->Parent())
    if (const Ref<Canvas> above = each->Owner()->Get<Canvas>()) root = above;
  return const_cast<Canvas*>(root);
}

int Canvas::SortingOrder() const {
  // Without its own order a nested canvas takes that of the nearest canvas above, which may in
  // turn ask further up; the root ends the recursion. Not being a root implies that a parent and
  // such a canvas exist.
  return overridesSorting_ || IsRoot() ? sortingOrder_
                                       : GetTransform().Parent()->Owner()->GetAbove<Canvas>()->SortingOrder();
}

void Canvas::SetOverridesSorting(bool overrides) {
  overridesSorting_ = overrides;
  ++uiChanges;
}

float Canvas::ScaleFactor() const {
  return Root()->scaleFactor_;
}

Camera* Canvas::EventCamera() const {
  const Canvas* root = Root();
  return root->mode_ == Mode::Camera ? root->camera_.Get() : nullptr;
}

bool Canvas::IsOnScreen() const {
  const engine::Camera* camera = EventCamera();
  // A camera with a target draws into that instead of the screen.
  return !camera ||
         (camera->IsActiveAndEnabled() && !camera->Target() && camera->Shows(Root()->Owner()->Layer()));
}

// ---------------------------------------------------------------- a root on the screen

void Canvas::Fit() {
  const engine::Camera* camera = EventCamera();
  const Vector2 pixels = camera ? camera->PixelArea().Size() : Screen::Current().Size();
  // An empty area leaves the last fit in place and keeps zero out of the divisions and logarithms
  // that follow.
  if (pixels.x <= 0 || pixels.y <= 0) return;
  if (const Ref<CanvasScaler> scaler = Get<CanvasScaler>(); scaler && scaler->Enabled())
    scaleFactor_ = scaler->ScaleFor(pixels);
  if (scaleFactor_ <= 0) return;

  // An overlay's world is the screen itself, in pixels.
  Vector3 position = pixels / 2;
  Quaternion rotation;
  float scale = scaleFactor_;
  if (camera) {
    const Transform& eye = camera->GetTransform();
    // The height of the view at the plane's distance, in world units. In perspective, distance 100
    // and a field of view of 60 degrees give 2 * 100 * tan(30°), about 115.5.
    const float height = camera->IsOrthographic()
                             ? camera->OrthographicSize() * 2
                             : 2 * planeDistance_ * std::tan(camera->FieldOfView() * degreesToRadians / 2);
    position = eye.Position() + eye.Forward() * planeDistance_;
    rotation = eye.Rotation();
    // Turns pixels per unit into world size per unit. With a height of 10, 1000 pixels and a scale
    // factor of 2, the scale is 0.02; the rectangle is then 500 units high, and 500 * 0.02 fills
    // the 10 again.
    scale *= height / pixels.y;
  }
  RectTransform& rect = GetRect();
  rect.SetAnchorMin({0.5f, 0.5f});
  rect.SetAnchorMax({0.5f, 0.5f});
  rect.SetPivot({0.5f, 0.5f});
  rect.SetSizeDelta(pixels / scaleFactor_);
  // A write to a transform reaches all its descendants, so unchanged values are not written. The
  // position gets a tolerance, because rounding may shift it slightly.
  if (rect.LocalScale() != Vector3{scale, scale, scale}) rect.SetLocalScale({scale, scale, scale});
  if (rect.Rotation() != rotation) rect.SetRotation(rotation);
  if (Distance(rect.Position(), position) > 1e-4f) rect.SetPosition(position);
}

Matrix4 Canvas::ToPixels() const {
  // The world of an overlay is in pixels already.
  if (!EventCamera()) return {};
  const Rect area = GetRect().Area();
  // Applied after the inverse, to points in the root's own units. With area.x at -480 and a factor
  // of 2, the left edge goes to -960 + 960 = 0 and the right edge, 480, to 1920.
  const Matrix4 toCorner =
      Matrix4::Pose(Vector3{-area.x, -area.y} * scaleFactor_, {}, {scaleFactor_, scaleFactor_, scaleFactor_});
  return toCorner * GetRect().ToWorld().Inverse();
}

void Canvas::Paint(Painter& painter, const engine::Camera* camera) {
  if (!IsAlive() || !IsActiveAndEnabled()) return;
  Canvas* root = Root();
  // Each pass draws only the canvases whose root uses its camera; a null camera stands for the
  // overlay pass. A root whose tree was not yet built draws nothing.
  if (root->EventCamera() != camera || !root->IsActiveAndEnabled() || !root->tree_) return;
  if (std::ranges::count(root->tree_->Layers(), this) == 0) return;
  if (!camera) {
    const Vector2 size = painter.Size();
    return layer_->Paint(painter, Matrix4::Orthographic(0, size.x, 0, size.y, -10000, 10000), {});
  }
  if (!camera->Shows(root->Owner()->Layer())) return;
  const Rect area = camera->PixelArea();
  // Read from right to left: from the root's pixels back to the world, then to the camera's clip
  // space. It takes the root's matrix because a nested canvas shares the root's pixels.
  layer_->Paint(painter, camera->ToClip() * root->ToPixels().Inverse(), {area.x, area.y});
}

// ---------------------------------------------------------------- beside it

float CanvasScaler::ScaleFor(Vector2 pixels) const {
  if (referenceSize_.x <= 0 || referenceSize_.y <= 0) return 1;
  // Blending logarithms treats doubling and halving alike. For 1600 x 600 against 800 x 600 with
  // match 0.5, they are 1 and 0, so the result is 2^0.5, about 1.41; twice the width and half the
  // height would give exactly 1.
  const float byWidth = std::log2(pixels.x / referenceSize_.x),
              byHeight = std::log2(pixels.y / referenceSize_.y);
  return std::exp2(Lerp(byWidth, byHeight, Clamp01(match_)));
}

void CanvasGroup::Join(UiNode& node) {
  node.group = this;
}
void ClipArea::Join(UiNode& node) {
  node.clipArea = this;
}

// SortingOrder and ScaleFactor are bound to the fields, because the getters of those names may
// answer with the value of a canvas above.
void Describe(Class<Canvas>& type) {
  using enum Canvas::Mode;
  type.Base<UiPart>()
      .Scriptable()
      .Enum<Overlay, Camera>()
      .Field<&Canvas::GetMode, &Canvas::SetMode>("Mode")
      .Field<&Canvas::GetCamera, &Canvas::SetCamera>("Camera")
      .Field<&Canvas::PlaneDistance, &Canvas::SetPlaneDistance>()
      .Field<&Canvas::sortingOrder_>("SortingOrder")
      .Field<&Canvas::OverridesSorting, &Canvas::SetOverridesSorting>()
      .Field<&Canvas::scaleFactor_>("ScaleFactor")
      .Property<&Canvas::Root>();
}
void Describe(Class<CanvasScaler>& type) {
  type.Base<UiPart>()
      .Field<&CanvasScaler::ReferenceSize, &CanvasScaler::SetReferenceSize>()
      .Field<&CanvasScaler::Match, &CanvasScaler::SetMatch>();
}
void Describe(Class<CanvasGroup>& type) {
  type.Base<UiPart>()
      .Scriptable()
      .Field<&CanvasGroup::Alpha, &CanvasGroup::SetAlpha>()
      .Field<&CanvasGroup::IsInteractable, &CanvasGroup::SetInteractable>("Interactable")
      .Field<&CanvasGroup::IsTarget, &CanvasGroup::SetIsTarget>()
      .Field<&CanvasGroup::IgnoresParents, &CanvasGroup::SetIgnoresParents>();
}
void Describe(Class<ClipArea>& type) {
  type.Base<UiPart>();
}

}  // namespace engine
