#include "engine/graphics/Camera.h"

#include <algorithm>
#include <tuple>

#include "engine/core/Class.h"
#include "engine/graphics/FrameDrawing.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/Transform.h"

namespace engine {

static std::vector<Camera*> enabled;

Ref<Camera> Camera::Main() {
  const auto found = std::ranges::find_if(enabled, &Camera::isMain_);
  return found == enabled.end() ? nullptr : *found;
}

std::vector<Camera*> Camera::All() {
  std::vector<Camera*> cameras = enabled;
  std::ranges::stable_sort(cameras, {}, &Camera::order_);
  return cameras;
}

void Camera::OnEnabled() {
  enabled.push_back(this);
}
void Camera::OnDisabled() {
  std::erase(enabled, this);
  shadowMap_ = {};  // frees its memory
}

float Camera::Aspect() const {
  if (aspect_ > 0) return aspect_;
  const Rect area = PixelArea();
  return area.height > 0 ? area.width / area.height : 1;
}

void Camera::CopyFrom(const Camera& other) {
  const auto settings = [](auto& camera) {
    return std::tie(camera.isOrthographic_, camera.fieldOfView_, camera.orthographicSize_, camera.aspect_,
                    camera.near_, camera.far_, camera.order_, camera.layers_, camera.clear_,
                    camera.clearColor_, camera.viewport_, camera.target_, camera.allowsHdr_,
                    camera.wantsDepthTexture_, camera.forcesIntermediate_);
  };
  settings(*this) = settings(other);
  GetTransform().SetPosition(other.GetTransform().Position());
  GetTransform().SetRotation(other.GetTransform().Rotation());
}

void Camera::Render() {
  DrawCamera(*this);
}

Matrix4 Camera::ToView() const {
  const Quaternion turn = GetTransform().Rotation().Inverse();
  return Matrix4::Pose(turn * -GetTransform().Position(), turn, Vector3::One());
}

Matrix4 Camera::Projection() const {
  if (!isOrthographic_) return Matrix4::Perspective(fieldOfView_, Aspect(), near_, far_);
  const float width = orthographicSize_ * Aspect();
  return Matrix4::Orthographic(-width, width, -orthographicSize_, orthographicSize_, near_, far_);
}

Rect Camera::PixelArea() const {
  const Vector2 size = target_ ? target_->Size() : Screen::Current().Size();
  return {viewport_.x * size.x, viewport_.y * size.y, viewport_.width * size.x, viewport_.height * size.y};
}

Vector3 Camera::WorldToViewport(const Vector3& point) const {
  const Vector3 seen = ToView().Point(point);
  const Matrix4 projection = Projection();
  const float depth = isOrthographic_ ? 1 : seen.z;
  const float scale = depth == 0 ? 0 : 0.5f / depth;
  return {0.5f + projection.At(0, 0) * seen.x * scale, 0.5f + projection.At(1, 1) * seen.y * scale, seen.z};
}

Vector3 Camera::ViewportToWorld(const Vector3& point) const {
  const Matrix4 projection = Projection();
  const float depth = isOrthographic_ ? 1 : point.z;
  const Vector3 seen((point.x * 2 - 1) * depth / projection.At(0, 0),
                     (point.y * 2 - 1) * depth / projection.At(1, 1), point.z);
  return GetTransform().Position() + GetTransform().Rotation() * seen;
}

Vector3 Camera::WorldToScreen(const Vector3& point) const {
  const Vector3 viewport = WorldToViewport(point);
  const Rect area = PixelArea();
  return {area.x + viewport.x * area.width, area.y + viewport.y * area.height, viewport.z};
}

static Vector2 ToViewport(const Rect& area, Vector2 point) {
  return {(point.x - area.x) / area.width, (point.y - area.y) / area.height};
}

Vector3 Camera::ScreenToWorld(const Vector3& point) const {
  const Vector2 viewport = ToViewport(PixelArea(), Vector2(point));
  return ViewportToWorld({viewport.x, viewport.y, point.z});
}

Ray Camera::ViewportRay(Vector2 point) const {
  const Vector3 start = ViewportToWorld({point.x, point.y, near_});
  const Vector3 end = ViewportToWorld({point.x, point.y, near_ + 1});
  return {start, (end - start).Normalized()};
}

Ray Camera::ScreenRay(Vector2 point) const {
  return ViewportRay(ToViewport(PixelArea(), point));
}

void Describe(Class<Camera>& type) {
  using enum Camera::Clear;
  type.Base<Component>()
      .Scriptable()
      .Enum<Sky, Color, Depth, Nothing>()
      .Field<&Camera::isMain_>("IsMain")
      .Field<&Camera::isOrthographic_>("IsOrthographic")
      .Field<&Camera::fieldOfView_>("FieldOfView")
      .Field<&Camera::orthographicSize_>("OrthographicSize")
      .Property<&Camera::Aspect, &Camera::SetAspect>()
      .Field<&Camera::near_>("Near")
      .Field<&Camera::far_>("Far")
      .Field<&Camera::order_>("Order")
      .Field<&Camera::layers_>("Layers")
      .Field<&Camera::clear_>("Clear")
      .Field<&Camera::clearColor_>("ClearColor")
      .Field<&Camera::viewport_>("Viewport")
      .Field<&Camera::target_>("Target")
      .Field<&Camera::allowsHdr_>("AllowsHdr")
      .Field<&Camera::wantsDepthTexture_>("WantsDepthTexture")
      .Field<&Camera::forcesIntermediate_>("ForcesIntermediate")
      .Property<&Camera::PixelArea>()
      .Method<&Camera::ResetAspect>()
      .Method<&Camera::Render>()
      .Method<&Camera::WorldToScreen>()
      .Method<&Camera::WorldToViewport>()
      .Method<&Camera::ScreenToWorld>()
      .Method<&Camera::ViewportToWorld>()
      .Method<&Camera::ScreenRay>()
      .Method<&Camera::ViewportRay>()
      .Static<&Camera::Main>();
}

}  // namespace engine
