#pragma once

#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"

namespace engine {

class LayoutGroup;
class Selectable;
class TapMeaning;

// What a canvas knows of one object below it.
struct UiNode {
  const Transform* transform = nullptr;
  RectTransform* rect = nullptr;  // null for a plain transform
  int parent = -1;
  uint32_t parentVersion = 0;  // of the transform, when it was collected
  int firstPart = 0, partCount = 0;

  Graphic* graphic = nullptr;
  Canvas* canvas = nullptr;
  CanvasGroup* group = nullptr;
  ClipArea* clipArea = nullptr;
  LayoutGroup* layout = nullptr;
  Selectable* selectable = nullptr;
  const TapMeaning* meaning = nullptr;

  bool isHidden = false;  // a canvas that is switched off hides it and all below
  bool hearsClicks = false, hearsPresses = false;
  bool isTapOnly = false;

  uint32_t version = 0;  // of the transform, when it was last looked at
  Vector2 size;
  // From the groups and canvases above.
  Canvas* layer = nullptr;  // draws it; null where a canvas is switched off
  float alpha = 1;
  bool isTarget = true;
  bool isUsable = true;
  int clip = -1;
};

// Everything active below a root canvas, in drawing order. It is looked over once a frame, so that no object
// has to tell when it moves in the tree.
class UiTree {
 public:
  explicit UiTree(Canvas& root) : root_(root) {}

  // Each tells whether something changed.
  bool Settle();       // finds what came, went, moved and got another size
  bool BuildMeshes();  // of the graphics that ask for it
  void BuildLayers();  // what is drawn
  void Refresh();      // only what is there, for the pointer

  const std::vector<UiNode>& Nodes() const { return nodes_; }
  // In pixels of the canvas; everything when there is none.
  const Rect* ClipOf(const UiNode& node) const { return node.clip < 0 ? nullptr : &clips_[node.clip]; }
  const std::vector<Canvas*>& Layers() const { return layers_; }

 private:
  bool IsSame(const Transform& transform, int parent, size_t& index) const;
  void Collect(SceneObject& object, int parent);
  bool CollectIfChanged();
  bool Look(UiNode& node);
  void Inherit();

  Canvas& root_;
  std::vector<UiNode> nodes_;
  std::vector<UiPart*> parts_;
  std::vector<Canvas*> layers_, formerLayers_;
  std::vector<Rect> clips_, formerClips_;
  uint32_t seenChanges_ = 0;
  float seenScale_ = 0;
  int seenRebuilds_ = 0;
};

// Rises whenever a part is enabled or disabled.
extern uint32_t uiChanges;

// The part of a canvas's picture that a rectangle covers.
Rect PixelArea(const RectTransform& rect, const Matrix4& toPixels);
Rect Common(const Rect& a, const Rect& b);

// What draws some of a tree's nodes to the screen.
struct ShownCanvas {
  Canvas* canvas;
  Canvas* root;
  Camera* camera;  // null for an overlay
  Vector2 corner;  // of its picture, on the screen
};
// As they are drawn, but the last one first.
std::vector<ShownCanvas> ShownCanvases();

// Every graphic that the pointer can hit, topmost first.
template <class Visitor>
void VisitTargets(const Visitor& visit) {
  for (const ShownCanvas& shown : ShownCanvases()) {
    const std::vector<UiNode>& nodes = shown.root->Tree().Nodes();
    for (size_t i = nodes.size(); i-- > 0;)
      if (nodes[i].graphic && nodes[i].layer == shown.canvas && nodes[i].isTarget &&
          nodes[i].graphic->IsTarget())
        visit(shown, i);
  }
}

}  // namespace engine
