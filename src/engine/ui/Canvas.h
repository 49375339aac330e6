#pragma once

#include <memory>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Painter.h"
#include "engine/ui/UiPart.h"

namespace engine {

class Graphic;
class UiTree;

// Draws the graphics below it, depth-first, the last sibling on top. The topmost canvas of a tree fills the
// screen; one below it belongs to that, drawn in its place or by a sorting order of its own.
class Canvas : public UiPart, public Layered {
 public:
  // Over the whole screen in pixels, or in front of a camera.
  enum class Mode { Overlay, Camera };

  Canvas();
  ~Canvas() override;

  Mode GetMode() const { return mode_; }
  void SetMode(Mode mode) { mode_ = mode; }
  Camera* GetCamera() const { return camera_; }  // none in an overlay
  void SetCamera(Camera* camera) { camera_ = camera; }
  float PlaneDistance() const { return planeDistance_; }  // from the camera
  void SetPlaneDistance(float distance) { planeDistance_ = distance; }

  int SortingOrder() const override;
  void SetSortingOrder(int order);
  // For a canvas below another one: whether its own order counts.
  bool OverridesSorting() const { return overridesSorting_; }
  void SetOverridesSorting(bool overrides) { overridesSorting_ = overrides; }

  // Pixels of one unit.
  float ScaleFactor() const;
  void SetScaleFactor(float pixels) { scaleFactor_ = pixels; }

  bool IsRoot() const { return Root() == this; }
  Canvas* Root() const;

  // The camera with which points on the screen are turned into points of its graphics; null for an overlay.
  Camera* EventCamera() const;

 private:
  friend class Ui;
  friend class UiTree;
  friend void Describe(Class<Canvas>& type);

  struct Layer;

  float Depth(const Camera& camera) const override;
  void Paint(Painter& painter, const Camera* camera) override;
  void FitToScreen();  // a root's rectangle
  UiTree& Tree();

  Mode mode_ = Mode::Overlay;
  Ref<Camera> camera_;
  float planeDistance_ = 100;
  int sortingOrder_ = 0;
  bool overridesSorting_ = false;
  float scaleFactor_ = 1;
  std::unique_ptr<UiTree> tree_;  // a root's
  std::unique_ptr<Layer> layer_;  // what it draws itself
};

// Chooses the scale factor of the root canvas on the same object, so that a screen of the reference size
// shows it 1:1.
class CanvasScaler : public UiPart {
 public:
  Vector2 ReferenceSize() const { return referenceSize_; }
  void SetReferenceSize(Vector2 size) { referenceSize_ = size; }
  // 0 follows the width, 1 the height.
  float Match() const { return match_; }
  void SetMatch(float match) { match_ = match; }

  float ScaleFor(Vector2 screenSize) const;

 private:
  friend void Describe(Class<CanvasScaler>& type);
  Vector2 referenceSize_{800, 600};
  float match_ = 0;
};

// Fades a part of the tree, or takes it out of use.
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
  float alpha_ = 1;
  bool isInteractable_ = true;
  bool isTarget_ = true;
  bool ignoresParents_ = false;
};

// Hides whatever below it lies outside its rectangle.
class ClipArea : public UiPart {
  friend void Describe(Class<ClipArea>& type);
};

}  // namespace engine
