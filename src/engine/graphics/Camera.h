#pragma once

#include <vector>

#include "engine/graphics/Frustum.h"
#include "engine/graphics/RenderTexture.h"
#include "engine/graphics/ShadowMap.h"
#include "engine/scene/Component.h"

namespace engine {

// Shows the scenes from its object's place, along its forward axis. Screen points are pixels from the lower
// left corner; their z is the distance along the view.
class Camera : public Component {
 public:
  enum class Clear { Sky, Color, Depth, Nothing };

  // The first enabled camera that is marked as main.
  static Ref<Camera> Main();
  // Enabled ones in drawing order.
  static std::vector<Camera*> All();

  bool IsMain() const { return isMain_; }
  void SetMain(bool main) { isMain_ = main; }

  bool IsOrthographic() const { return isOrthographic_; }
  void SetOrthographic(bool orthographic) { isOrthographic_ = orthographic; }
  float FieldOfView() const { return fieldOfView_; }  // vertical, in degrees
  void SetFieldOfView(float degrees) { fieldOfView_ = degrees; }
  float OrthographicSize() const { return orthographicSize_; }  // half the height of the view
  void SetOrthographicSize(float size) { orthographicSize_ = size; }
  float Aspect() const;  // width / height: as set, or that of its pixel area
  void SetAspect(float aspect) { aspect_ = aspect; }
  void ResetAspect() { aspect_ = 0; }
  float Near() const { return near_; }
  void SetNear(float distance) { near_ = distance; }
  float Far() const { return far_; }
  void SetFar(float distance) { far_ = distance; }

  // Cameras with a higher order draw later.
  float Order() const { return order_; }
  void SetOrder(float order) { order_ = order; }
  // A bit for each layer that it shows.
  uint32_t Layers() const { return layers_; }
  void SetLayers(uint32_t layers) { layers_ = layers; }
  bool Shows(int layer) const { return layer >= 0 && layer < 32 && layers_ >> layer & 1; }
  Clear GetClear() const { return clear_; }
  void SetClear(Clear clear) { clear_ = clear; }
  const Color& ClearColor() const { return clearColor_; }
  void SetClearColor(const Color& color) { clearColor_ = color; }
  // The part that it fills, as a fraction of what it draws on.
  const Rect& Viewport() const { return viewport_; }
  void SetViewport(const Rect& viewport) { viewport_ = viewport; }
  // None: the screen.
  RenderTexture* Target() const { return target_; }
  void SetTarget(RenderTexture* target) { target_ = target; }

  // Kept for scripts and templates; the drawing decides these by itself.
  bool AllowsHdr() const { return allowsHdr_; }
  void SetAllowsHdr(bool allow) { allowsHdr_ = allow; }
  bool WantsDepthTexture() const { return wantsDepthTexture_; }
  void SetWantsDepthTexture(bool want) { wantsDepthTexture_ = want; }
  bool ForcesIntermediate() const { return forcesIntermediate_; }
  void SetForcesIntermediate(bool force) { forcesIntermediate_ = force; }

  // Takes over all settings and the pose of another camera, but not its mark as the main one.
  void CopyFrom(const Camera& other);

  // Draws now, besides its turn in each frame.
  void Render();

  Matrix4 ToView() const;      // from the world, without its scale
  Matrix4 Projection() const;  // from there to clip space
  Matrix4 ToClip() const { return Projection() * ToView(); }
  Frustum GetFrustum() const { return Frustum(ToClip()); }
  Rect PixelArea() const;

  // Points behind the camera have a negative z.
  Vector3 WorldToScreen(const Vector3& point) const;
  Vector3 WorldToViewport(const Vector3& point) const;  // 0 to 1 within the picture
  Vector3 ScreenToWorld(const Vector3& point) const;
  Vector3 ViewportToWorld(const Vector3& point) const;
  Ray ScreenRay(Vector2 point) const;
  Ray ViewportRay(Vector2 point) const;

  // For the drawing classes.
  ShadowMap& GetShadowMap() { return shadowMap_; }

 private:
  friend void Describe(Class<Camera>& type);

  void OnEnabled() override;
  void OnDisabled() override;

  bool isMain_ = false;
  bool isOrthographic_ = false;
  float fieldOfView_ = 60;
  float orthographicSize_ = 5;
  float aspect_ = 0;
  float near_ = 0.3f, far_ = 1000;
  float order_ = 0;
  uint32_t layers_ = ~0u;
  Clear clear_ = Clear::Sky;
  Color clearColor_{0.19f, 0.3f, 0.47f, 1};
  Rect viewport_{0, 0, 1, 1};
  Held<RenderTexture> target_;
  bool allowsHdr_ = false;
  bool wantsDepthTexture_ = false;
  bool forcesIntermediate_ = false;
  ShadowMap shadowMap_;
};

}  // namespace engine
