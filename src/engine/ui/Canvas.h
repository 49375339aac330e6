#pragma once

#include <memory>
#include <vector>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Painter.h"
#include "engine/ui/UiPart.h"

namespace engine {

class CanvasLayer;
class UiTree;

// Draws the graphics below it, depth-first, the last sibling on top. The topmost canvas of a tree fills the
// screen; one below it belongs to that, drawn in its place or by a sorting order of its own.
class Canvas : public UiPart, public Layered {
 public:
  // Over the whole screen in pixels, or in front of a camera.
  enum class Mode { Overlay, Camera };

  Canvas();
  ~Canvas() override;

  // The enabled canvases without a canvas above them, in order of creation.
  static std::vector<Canvas*> Roots();
  // Breaks ties between canvases of the same sorting order.
  int JoinOrder() const { return joinOrder_; }

  Mode GetMode() const { return mode_; }
  void SetMode(Mode mode) { mode_ = mode; }
  engine::Camera* GetCamera() const { return camera_; }
  void SetCamera(engine::Camera* camera) { camera_ = camera; }
  float PlaneDistance() const { return planeDistance_; }  // from the camera
  void SetPlaneDistance(float distance) { planeDistance_ = distance; }

  int SortingOrder() const override;
  void SetSortingOrder(int order) { sortingOrder_ = order; }
  // For a canvas below another one: whether its own order counts.
  bool OverridesSorting() const { return overridesSorting_; }
  void SetOverridesSorting(bool overrides);

  // Pixels of one unit; the scaler on the same object decides it.
  float ScaleFactor() const;
  void SetScaleFactor(float pixels) { scaleFactor_ = pixels; }

  Canvas* Root() const;
  bool IsRoot() const { return Root() == this; }

  // With it, points on the screen are turned into points of its graphics; null for an overlay.
  engine::Camera* EventCamera() const;
  // True for overlays, and for others while their camera draws to the screen.
  bool IsOnScreen() const;

  UiTree& Tree();  // of a root
  CanvasLayer& Layer() { return *layer_; }
  // From the world to the pixels of this root, counted from its lower left corner.
  Matrix4 ToPixels() const;
  // Fits a root's rectangle to the screen or the camera's view.
  void Fit();

 private:
  friend void Describe(Class<Canvas>& type);

  void Enter() override;
  void Leave() override;
  void Join(UiNode& node) override;
  void Paint(Painter& painter, const engine::Camera* camera) override;

  Mode mode_ = Mode::Overlay;
  Ref<engine::Camera> camera_;
  float planeDistance_ = 100;
  int sortingOrder_ = 0;
  bool overridesSorting_ = false;
  float scaleFactor_ = 1;
  int joinOrder_ = 0;
  std::unique_ptr<UiTree> tree_;
  std::unique_ptr<CanvasLayer> layer_;
};

// Chooses the scale factor of the root canvas on the same object: a screen of the reference size shows it
// 1:1.
class CanvasScaler : public UiPart {
 public:
  Vector2 ReferenceSize() const { return referenceSize_; }
  void SetReferenceSize(Vector2 size) { referenceSize_ = size; }
  // 0 follows the width, 1 the height.
  float Match() const { return match_; }
  void SetMatch(float match) { match_ = match; }

  float ScaleFor(Vector2 pixels) const;

 private:
  friend void Describe(Class<CanvasScaler>& type);
  Vector2 referenceSize_{800, 600};
  float match_ = 0;
};

// Fades a part of the tree, or makes it non-interactive.
class CanvasGroup : public UiPart {
 public:
  float Alpha() const { return alpha_; }  // multiplied down the tree
  void SetAlpha(float alpha) { alpha_ = alpha; }
  bool IsInteractable() const { return isInteractable_; }
  void SetInteractable(bool is) { isInteractable_ = is; }
  // Whether what lies in it can be hit by the pointer.
  bool IsTarget() const { return isTarget_; }
  void SetIsTarget(bool is) { isTarget_ = is; }
  bool IgnoresParents() const { return ignoresParents_; }
  void SetIgnoresParents(bool ignores) { ignoresParents_ = ignores; }

 private:
  friend void Describe(Class<CanvasGroup>& type);
  void Join(UiNode& node) override;

  float alpha_ = 1;
  bool isInteractable_ = true;
  bool isTarget_ = true;
  bool ignoresParents_ = false;
};

// Hides whatever below it lies outside its rectangle.
class ClipArea : public UiPart {
  friend void Describe(Class<ClipArea>& type);
  void Join(UiNode& node) override;
};

}  // namespace engine
