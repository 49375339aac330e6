/*
 * Keeps the objects below a root canvas as a flat list, parents before their children, and works
 * out from it what must be laid out, drawn and hit. Settle collects the list again if the tree
 * differs and looks for moved or resized nodes; BuildMeshes then updates the graphics, and
 * BuildLayers hands down layers, alpha and clips before filling the layers that changed. The
 * isChanged_ mark of a graphic gathers through these steps and is cleared at the end of
 * BuildLayers. Refresh does only the collecting and handing down, for the pointer between layouts.
 */
#include "engine/ui/UiTree.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasLayer.h"
#include "engine/ui/events/PointerEvents.h"
#include "engine/ui/events/TapMeaning.h"
#include "engine/ui/layout/LayoutGroups.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/widgets/Selectable.h"

namespace engine {

// ---------------------------------------------------------------- what is there

// Whether the tree is the one that was collected.
bool UiTree::IsSame(const Transform& transform, int parent, size_t& index) const {
  // Walks in the same order as Collect, with index moving along the list. Running out of nodes
  // means that something was added; nodes left over at the end are for the caller to find by the
  // count.
  if (index == nodes_.size()) return false;
  const UiNode& node = nodes_[index];
  if (node.transform != &transform || node.parent != parent ||
      node.parentVersion != transform.ParentVersion())
    return false;
  const int self = static_cast<int>(index++);
  for (const Transform* child : transform.Children())
    if (child->Owner()->ActiveSelf() && !IsSame(*child, self, index)) return false;
  return true;
}

void UiTree::Collect(SceneObject& object, int parent) {
  const int self = static_cast<int>(nodes_.size());
  UiNode node;
  node.transform = &object.GetTransform();
  node.rect = object.GetRect();
  node.parent = parent;
  node.parentVersion = node.transform->ParentVersion();
  node.firstPart = static_cast<int>(parts_.size());
  // Only active and enabled parts join the node. A canvas that is switched off leaves a mark
  // instead, as it hides what is below it.
  for (Component* component : object.Components()) {
    if (auto* meaning = As<TapMeaning>(component)) node.meaning = meaning;
    if (component->Enabled()) {
      if (As<PointerClickHandler>(component)) node.hearsClicks = true;
      if (As<PointerDownHandler>(component)) node.hearsPresses = true;
    }
    if (auto* part = As<UiPart>(component)) {
      if (part->IsActiveAndEnabled()) {
        parts_.push_back(part);
        part->Join(node);
      } else if (As<Canvas>(part)) {
        node.isHidden = true;
      }
    }
  }
  node.partCount = static_cast<int>(parts_.size()) - node.firstPart;
  // One less than the present version, so that Look can't take the new node for one it has seen.
  node.version = node.transform->Version() - 1;  // to be looked at
  if (node.rect) node.size = node.rect->Size();
  // Stored before the children are collected, so that self is the index they find their parent at.
  nodes_.push_back(node);
  for (Transform* child : node.transform->Children())
    if (child->Owner()->ActiveSelf()) Collect(*child->Owner(), self);
}

static bool IsTheSame(const UiNode& a, const UiNode& b) {
  return a.transform == b.transform && a.parent == b.parent && a.parentVersion == b.parentVersion &&
         a.partCount == b.partCount && a.isHidden == b.isHidden && a.meaning == b.meaning;
}

bool UiTree::CollectIfChanged() {
  size_t count = 0;
  // The counter tells of parts that were switched, the walk of objects that came, went or moved in
  // the tree. Only if both agree is the list kept without collecting.
  if (uiChanges == seenChanges_ && IsSame(root_.GetTransform(), -1, count) && count == nodes_.size())
    return false;
  seenChanges_ = uiChanges;
  std::vector<UiNode> nodes = std::exchange(nodes_, {});
  const std::vector<UiPart*> parts = std::exchange(parts_, {});
  nodes_.reserve(nodes.size());
  parts_.reserve(parts.size());
  Collect(*root_.Owner(), -1);
  // A part switched off and on again has the same address as before; its NaN size is what gives it
  // away.
  const auto isNew = [](const UiPart* part) { return std::isnan(part->seenSize_.x); };
  if (parts == parts_ && std::ranges::equal(nodes, nodes_, IsTheSame) &&
      std::ranges::none_of(parts_, isNew)) {
    // The old nodes hold the versions already looked at and the values handed down. The fresh ones
    // would make Look go through every node again.
    nodes_ = std::move(nodes);  // something changed elsewhere
    return false;
  }
  for (const UiNode& node : nodes_)
    if (node.layout) node.layout->LookForChildren();
  return true;
}

void UiTree::Refresh() {
  // Fresh nodes have no layer or clip yet, and nothing could be hit before these are handed down.
  if (CollectIfChanged()) Inherit();
}

// ---------------------------------------------------------------- what changed

bool UiTree::Look(UiNode& node) {
  if (node.version == node.transform->Version()) return false;
  // Must come before the version is read and stored below.
  node.transform->ToWorld();  // settled, it counts the next change
  node.version = node.transform->Version();
  if (node.graphic) node.graphic->isChanged_ = true;
  if (!node.rect) return false;

  const Vector2 size = node.rect->Size();
  // The exchange stores the new size in any case; only a parent with a layout group needs to
  // arrange its children again.
  if (size != std::exchange(node.size, size) && node.parent >= 0 && nodes_[node.parent].layout)
    MarkForLayout(*node.rect);
  bool isResized = false;
  for (int i = node.firstPart; i < node.firstPart + node.partCount; ++i) {
    UiPart* part = parts_[i];
    if (part->seenSize_ == size) continue;
    part->seenSize_ = size;
    isResized = true;
    Guarded(*part, [&] { part->Resized(); });
    // The list of parts no longer fits, so the loop must not go on with it. Reporting a change
    // leads to another round, which collects first.
    if (uiChanges != seenChanges_) return true;  // parts came or went in there
  }
  return isResized;
}

bool UiTree::Settle() {
  bool isChanged = CollectIfChanged();
  // Another scale or atlas asks for other letters; at another scale these may need more lines.
  const float scale = root_.ScaleFactor();
  // A new scale marks vertices and layout of each graphic, a rebuilt font atlas only the vertices.
  const bool isScaled = std::exchange(seenScale_, scale) != scale;
  const bool isRebuilt = std::exchange(seenRebuilds_, Font::Rebuilds()) != Font::Rebuilds();
  if (isScaled || isRebuilt)
    for (const UiNode& node : nodes_) {
      if (!node.graphic) continue;
      node.graphic->MarkVertices();
      if (isScaled) node.graphic->MarkLayout();
    }

  for (UiNode& node : nodes_) {
    if (Look(node)) isChanged = true;
    if (uiChanges != seenChanges_) return true;
  }
  return isChanged;
}

// Rectangles that don't meet give a size of zero, not a negative one: 0 to 10 and 20 to 30 have
// left = 20 and a width of max(0, 10 - 20) = 0.
Rect Common(const Rect& a, const Rect& b) {
  const float left = std::max(a.Left(), b.Left()), bottom = std::max(a.Bottom(), b.Bottom());
  return {left, bottom, std::max(0.0f, std::min(a.Right(), b.Right()) - left),
          std::max(0.0f, std::min(a.Top(), b.Top()) - bottom)};
}

// The upright box around all corners, so a turned rectangle gets a larger area than its own: a
// square of 10 turned by 45 degrees covers about 14 by 14.
Rect PixelArea(const RectTransform& rect, const Matrix4& toPixels) {
  Vector2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
  for (const Vector3& corner : rect.Corners()) {
    const Vector3 point = toPixels.Point(corner);
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Hands down what canvases, groups and clip areas mean for all below them.
void UiTree::Inherit() {
  // Keeps the clips of the previous pass, for BuildLayers to compare with.
  std::swap(clips_, formerClips_);
  clips_.clear();
  layers_.clear();
  const Matrix4 toPixels = root_.ToPixels();
  // One pass is enough, as a parent's values are final before its children read them. Each node is
  // worked out in a fresh one first, so that the old values are still there to compare.
  for (UiNode& node : nodes_) {
    UiNode now;
    if (node.parent >= 0) {
      const UiNode& parent = nodes_[node.parent];
      now.layer = parent.layer;
      now.alpha = parent.alpha;
      now.isTarget = parent.isTarget;
      now.isUsable = parent.isUsable;
      now.clip = parent.clip;
    }
    // The root and canvases with a sorting of their own start a layer. Below a canvas that is
    // switched off the layer is null, and no nested canvas can bring it back.
    if (Canvas* canvas = node.canvas;
        canvas && (canvas == &root_ || (now.layer && canvas->OverridesSorting()))) {
      now.layer = canvas;
      layers_.push_back(canvas);
    } else if (node.isHidden) {
      now.layer = nullptr;
    }
    if (const CanvasGroup* group = node.group) {
      const bool isApart = group->IgnoresParents();
      // Alphas multiply on the way down: 0.5 within 0.5 gives 0.25. A group that ignores its
      // parents starts again from its own.
      now.alpha = group->Alpha() * (isApart ? 1 : now.alpha);
      now.isTarget = group->IsTarget() && (isApart || now.isTarget);
      now.isUsable = group->IsInteractable() && (isApart || now.isUsable);
    }
    if (node.clipArea) {
      Rect clip = PixelArea(*node.rect, toPixels);
      // A clip area within another shows only what both cover, so each node needs just one index.
      if (now.clip >= 0) clip = Common(clip, clips_[now.clip]);
      now.clip = static_cast<int>(clips_.size());
      clips_.push_back(clip);
    }
    // Compares only the index of the clip; a clip whose rectangle changed under the same index
    // shows in the comparison of whole lists in BuildLayers.
    if (node.graphic && (now.layer != node.layer || now.alpha != node.alpha || now.clip != node.clip))
      node.graphic->isChanged_ = true;
    if (node.selectable) node.selectable->SetGroupsAllowUse(now.isUsable);
    node.layer = now.layer;
    node.alpha = now.alpha;
    node.isTarget = now.isTarget;
    node.isUsable = now.isUsable;
    node.clip = now.clip;
  }
}

// ---------------------------------------------------------------- what is drawn

bool UiTree::BuildMeshes() {
  // Update is asked of every graphic, even after one has changed, as each call may have a mesh to
  // build.
  bool isChanged = false;
  for (const UiNode& node : nodes_)
    if (node.graphic && node.graphic->Update()) isChanged = true;
  return isChanged;
}

void UiTree::BuildLayers() {
  Inherit();
  const bool isClippedAnew = clips_ != formerClips_ || layers_ != formerLayers_;
  formerLayers_ = layers_;
  for (Canvas* canvas : layers_) {
    CanvasLayer& layer = canvas->Layer();
    // The count finds a graphic that has left the layer, since none of those remaining need be
    // marked for that.
    const size_t count = std::ranges::count_if(
        nodes_, [&](const UiNode& node) { return node.graphic && node.layer == canvas; });
    const bool isChanged =
        isClippedAnew || layer.Count() != count || std::ranges::any_of(nodes_, [&](const UiNode& node) {
          return node.graphic && node.layer == canvas && node.graphic->isChanged_;
        });
    if (!isChanged) continue;
    layer.Begin(root_.ToPixels(), root_.ScaleFactor());
    // The order of the nodes is the order of drawing, so children come over their parents.
    for (const UiNode& node : nodes_)
      if (node.graphic && node.layer == canvas) layer.Add(*node.graphic, node.alpha, ClipOf(node));
    layer.End();
  }
  // Cleared only after all layers have read the marks. A graphic without a layer loses its mark,
  // too, but getting a layer later marks it again.
  for (const UiNode& node : nodes_)
    if (node.graphic) node.graphic->isChanged_ = false;
}

// ---------------------------------------------------------------- what can be hit

std::vector<ShownCanvas> ShownCanvases() {
  std::vector<ShownCanvas> all;
  for (Canvas* root : Canvas::Roots()) {
    if (!root->IsOnScreen()) continue;
    // Brings nodes and layers up to date before they are read, as objects may have come or gone
    // since the last layout.
    root->Tree().Refresh();
    Camera* camera = root->EventCamera();
    const Rect view = camera ? camera->PixelArea() : Rect{};
    for (Canvas* canvas : root->Tree().Layers()) all.push_back({canvas, root, camera, {view.x, view.y}});
  }
  // What is drawn last comes first: overlays, then cameras of higher order. Within one camera the
  // higher sorting order leads, and between equals the canvas with the higher join order.
  std::ranges::sort(all, [](const ShownCanvas& a, const ShownCanvas& b) {  // overlays, then each camera's
    if (a.camera != b.camera) return !a.camera || (b.camera && a.camera->Order() > b.camera->Order());
    if (a.canvas->SortingOrder() != b.canvas->SortingOrder())
      return a.canvas->SortingOrder() > b.canvas->SortingOrder();
    return a.canvas->JoinOrder() > b.canvas->JoinOrder();
  });
  return all;
}

}  // namespace engine
