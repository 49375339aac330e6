/*
 * Turns touches and the mouse into events for the components under them, and brings sizes, layouts
 * and meshes of the canvases up to date. In the input phase each touch first has what lies under
 * it looked up, and is then pressed, or dragged and perhaps released. What the press found stays
 * with the pointer, so a drag goes on after leaving its object. Handlers run in the midst of this
 * and may change tree and pointers, so each pointer is worked on as a copy and stored afterwards.
 */
#include "engine/ui/Ui.h"

#include <algorithm>
#include <cmath>

#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/UiTree.h"
#include "engine/ui/events/TapMeaning.h"
#include "engine/ui/layout/PendingLayouts.h"
#include "engine/ui/widgets/Selectable.h"

namespace engine {

static Ref<Ui> current;

Ui::Ui(float secondsToSee) : memory_(secondsToSee) {
  current = this;
  App::Current().At(App::Phase::Input).Add(Bind<&Ui::HandleInput>(this));
  App::Current().At(App::Phase::Layout).Add({this, &Ui::Layout});
}

Ui* Ui::Current() {
  return current;
}

// ---------------------------------------------------------------- layout

void Ui::Layout() {
  const std::vector<Canvas*> roots = Canvas::Roots();
  for (Canvas* root : roots) root->Fit();
  // A layout changes sizes, a size changes texts, and texts ask for another layout.
  constexpr int mostRounds = 10;
  // Meshes wait until sizes and layouts report no change, and the loop ends only after a round in
  // which nothing changed at all. A single resize thus takes at least two rounds.
  for (int round = 1; round <= mostRounds; ++round) {
    bool isChanged = false;
    // The |= settles every root, even after an earlier one has reported a change; a
    // short-circuiting || would skip the rest.
    for (Canvas* root : roots) isChanged |= root->Tree().Settle();
    isChanged |= LayoutMarked();
    if (isChanged && round < mostRounds) continue;  // one that never settles is drawn, too
    for (Canvas* root : roots) isChanged |= root->Tree().BuildMeshes();
    if (!isChanged) break;
  }
  for (Canvas* root : roots) root->Tree().BuildLayers();
}

// ---------------------------------------------------------------- what lies where

bool ScreenToLocal(const RectTransform& rect, Vector2 screenPoint, const Camera* camera, Vector2& local) {
  // Without rotation or camera, undoing offset and scale is enough: at offset 100 and scale 2, a
  // screen x of 140 is 20 in the rectangle. A scale of zero can't be undone, so it fails.
  const Matrix4& place = rect.ToWorld();
  if (!camera && place.At(0, 1) == 0 && place.At(1, 0) == 0) {  // upright, as nearly everything is
    if (place.At(0, 0) == 0 || place.At(1, 1) == 0) return false;
    local = {(screenPoint.x - place.At(0, 3)) / place.At(0, 0),
             (screenPoint.y - place.At(1, 3)) / place.At(1, 1)};
    return true;
  }
  const Ray ray = camera ? camera->ScreenRay(screenPoint) : Ray{{screenPoint.x, screenPoint.y, -1000}};
  const Matrix4 inverse = place.Inverse();
  const Vector3 start = inverse.Point(ray.origin), direction = inverse.Direction(ray.direction);
  if (std::abs(direction.z) < 1e-9f) return false;
  // The rectangle lies at z = 0 of its own space. A start at z = -10 with a direction of z = 2
  // meets it at distance 5; a direction along the plane was turned away above.
  const float distance = -start.z / direction.z;
  local = Vector2(start + direction * distance);
  // What lies behind a camera can't be hit, while an overlay takes the point on either side of the
  // start.
  return !camera || distance >= 0;
}

std::vector<Ref<Graphic>> Ui::Pick(Vector2 screenPoint) {
  std::vector<Ref<Graphic>> hits;
  VisitTargets([&](const ShownCanvas& shown, size_t index) {
    const UiTree& tree = shown.root->Tree();
    const UiNode& node = tree.Nodes()[index];
    // Clips are in pixels of the canvas's picture, so its corner comes off first: in a view that
    // starts at x = 200, the screen's 250 is 50.
    if (const Rect* clip = tree.ClipOf(node); clip && !clip->Contains(screenPoint - shown.corner)) return;
    Vector2 local;
    if (ScreenToLocal(*node.rect, screenPoint, shown.camera, local) && node.graphic->Contains(local))
      hits.emplace_back(node.graphic);
  });
  return hits;
}

// ---------------------------------------------------------------- who hears what

// The nearest object at or above the graphic with a component that handles such events.
template <class... Handler>
static Ref<SceneObject> HandlerOf(const Graphic* graphic) {
  if (!graphic) return {};
  for (const Transform* each = &graphic->GetTransform(); each; each = each->Parent())
    for (const Component* component : each->Owner()->Components())
      if ((dynamic_cast<const Handler*>(component) || ...) && component->Enabled()) return each->Owner();
  return {};
}

// Works on a copy of the component list, since a handler may add or remove components. Whether one
// is active is asked right before its call, so a handler that switches off a later one keeps it
// from hearing the event.
template <class Handler>
static void Tell(const Ref<SceneObject>& object, void (Handler::*what)(PointerEvent&), PointerEvent& event) {
  if (!object) return;
  const std::vector<Ref<Component>> components(object->Components().begin(), object->Components().end());
  for (const Ref<Component>& component : components)
    if (auto* handler = dynamic_cast<Handler*>(component.Get()); handler && component->IsActiveAndEnabled())
      Guarded(*component, [&] { (handler->*what)(event); });
}

// Who takes the drag that has just begun.
static Ref<SceneObject> TakerOf(const PointerEvent& event) {
  // Needs event.dragged to be set. The nearest handler that wants this drag gets it, so an inner
  // one that declines leaves it to one further up; if all decline, the first choice keeps it.
  for (const Transform* each = &event.dragged->GetTransform(); each; each = each->Parent())
    for (const Component* component : each->Owner()->Components())
      if (const auto* handler = dynamic_cast<const DragHandler*>(component);
          handler && component->Enabled() && handler->TakesDrag(event))
        return each->Owner();
  return event.dragged;
}

// The reference holds only until another pointer is added or erased, as the vector may move its
// elements.
Ui::Pointer& Ui::PointerOf(int id) {
  const auto found = std::ranges::find(pointers_, id, [](const Pointer& each) { return each.event.id; });
  if (found != pointers_.end()) return *found;
  pointers_.emplace_back().event.id = id;
  return pointers_.back();
}

bool Ui::HasTakenPress(int finger) {
  // A finger without an entry counts as taken, too: only a stored press that was turned down gives
  // false.
  const auto isLost = [&](const Pointer& each) { return each.event.id == finger && !each.counts; };
  return !Current() || std::ranges::none_of(Current()->pointers_, isLost);
}

void Ui::HandleInput() {
  memory_.Remember();
  const Input& input = Input::Current();
  const std::vector<Touch> touches = input.Touches();
  for (const Touch& touch : touches) {
    Pointer pointer = PointerOf(touch.id);  // a copy: handlers may come back here
    Follow(pointer, touch);
    isMouseAway_ = touch.id != Input::mouse;
    // A finger's entry goes when it lifts, but the mouse keeps its own, as it still hovers over
    // things.
    const bool isGone = touch.IsOver() && isMouseAway_;
    if (isGone)
      std::erase_if(pointers_, [&](const Pointer& each) { return each.event.id == touch.id; });
    else
      PointerOf(touch.id) = pointer;
  }
  if (input.PointerMovement() != Vector2() && touches.empty()) isMouseAway_ = false;
  if (touches.empty() && !isMouseAway_) {  // the mouse without a button
    Pointer mouse = PointerOf(Input::mouse);
    // Measured from the position stored last, which Follow or an earlier frame has left there.
    mouse.event.movement = input.Pointer() - mouse.event.position;
    mouse.event.position = input.Pointer();
    Look(mouse);
    PointerOf(Input::mouse) = mouse;
  }
  if (input.Wheel() != Vector2()) {
    Pointer mouse = PointerOf(Input::mouse);
    // Set on a copy that isn't stored, so later events of the mouse don't carry this wheel
    // movement along.
    mouse.event.wheel = input.Wheel();
    Tell(HandlerOf<WheelHandler>(mouse.event.over), &WheelHandler::OnWheel, mouse.event);
  }
}

void Ui::Follow(Pointer& pointer, const Touch& touch) {
  pointer.event.position = touch.position;
  pointer.event.movement = touch.movement;
  // Comes first, because press and release both go by what is under the pointer now.
  Look(pointer);
  if (touch.phase == Touch::Phase::Began) return Press(pointer);
  Drag(pointer);
  // News may have given the row to another record meanwhile.
  if (pointer.target.object && TapMeaning::Of(*pointer.target.object) != pointer.target.meaning) {
    pointer.mayClick = false;
    // Emptying the field while telling keeps Release from sending a second pointer up.
    Tell(std::exchange(pointer.event.pressed, nullptr), &PointerUpHandler::OnPointerUp, pointer.event);
  }
  if (!touch.IsOver()) return;
  // A touch that is over without having ended normally is released as well, but never clicks.
  Release(pointer, touch.phase == Touch::Phase::Ended);
  // A lifted finger is over nothing, so what it had entered hears that it leaves.
  if (touch.id != Input::mouse) Look(pointer, true);
}

// Finds what lies under the pointer, and tells who it enters and leaves.
void Ui::Look(Pointer& pointer, bool isGone) {
  PointerEvent& event = pointer.event;
  const std::vector<Ref<Graphic>> hits = isGone ? std::vector<Ref<Graphic>>() : Pick(event.position);
  event.over = hits.empty() ? Ref<Graphic>() : hits.front();
  // Compares the objects that handle the event, not the graphics: moving from a button's picture
  // to its text enters and leaves nothing, if the handler sits on the button above both.
  const Ref<SceneObject> entered = HandlerOf<PointerEnterHandler, PointerExitHandler>(event.over);
  if (entered == pointer.entered) return;
  const Ref<SceneObject> left = std::exchange(pointer.entered, entered);
  Tell(left, &PointerExitHandler::OnPointerExit, event);
  Tell(entered, &PointerEnterHandler::OnPointerEnter, event);
}

void Ui::Press(Pointer& pointer) {
  PointerEvent& event = pointer.event;
  event.pressPosition = event.position;
  event.isDragging = false;
  const Canvas* canvas = event.over ? event.over->GetCanvas() : nullptr;
  event.camera = canvas ? canvas->EventCamera() : nullptr;
  event.pressed = HandlerOf<PointerDownHandler>(event.over);
  event.dragged = HandlerOf<DragHandler>(event.over);
  pointer.clicked = HandlerOf<PointerClickHandler>(event.over);
  // An object that hears clicks but not presses still becomes the pressed one.
  if (!event.pressed) event.pressed = pointer.clicked;
  pointer.target = TapMap().At(event.position);
  pointer.counts = memory_.Knows(event.position);
  pointer.mayClick = pointer.counts && pointer.clicked;
  // A press that doesn't count must not show on a button either. The dragged object stays, so the
  // finger can still scroll.
  if (!pointer.counts && event.pressed && event.pressed->Get<Selectable>()) event.pressed = nullptr;
  // Goes from the dragged object up to the top, since any handler above may become the taker
  // later. The parent is read after the handlers have run, so the walk follows the tree as they
  // leave it.
  for (Ref<SceneObject> each = event.dragged; each;) {
    Tell(each, &DragHandler::OnPossibleDrag, event);
    const Transform* above = each ? each->GetTransform().Parent() : nullptr;
    each = above ? above->Owner() : nullptr;
  }
  Tell(event.pressed, &PointerDownHandler::OnPointerDown, event);
}

void Ui::Drag(Pointer& pointer) {
  PointerEvent& event = pointer.event;
  if (event.movement == Vector2()) return;
  // Measured straight from the press: from (100, 100) to (106, 108) is 10 pixels, which just
  // reaches the default threshold.
  const bool isDrag = (event.position - event.pressPosition).Length() >= dragThreshold_;
  // In the world, moving that far loses the click even when nothing takes drags. Elsewhere the
  // click is lost only when another object takes the drag.
  if (isDrag && pointer.target.isInWorld) pointer.mayClick = false;
  if (!event.dragged) return;
  if (!event.isDragging) {
    if (!isDrag) return;
    event.dragged = TakerOf(event);
    if (pointer.clicked != event.dragged) pointer.mayClick = false;  // another object takes it
    // The pressed object hears its pointer up now, as the drag belongs to another one; Release
    // then finds nothing to tell.
    if (event.pressed != event.dragged)
      Tell(std::exchange(event.pressed, nullptr), &PointerUpHandler::OnPointerUp, event);
    // Beginning and first movement are told in the same frame, one after the other.
    event.isDragging = true;
    Tell(event.dragged, &DragHandler::OnBeginDrag, event);
  }
  Tell(event.dragged, &DragHandler::OnDrag, event);
}

void Ui::Release(Pointer& pointer, bool clicks) {
  PointerEvent& event = pointer.event;
  // The order is pointer up, click, end of drag. The click goes to the handler under the release,
  // found anew, and isDragging is still set while it runs.
  Tell(event.pressed, &PointerUpHandler::OnPointerUp, event);
  // The row of a list may have been made anew, or show another record by now.
  if (clicks && pointer.mayClick && TapMap().At(event.position).MeansSame(pointer.target))
    Tell(HandlerOf<PointerClickHandler>(event.over), &PointerClickHandler::OnPointerClick, event);
  if (event.isDragging) Tell(event.dragged, &DragHandler::OnEndDrag, event);
  event.isDragging = false;
  // The entry of the mouse outlives its release, so nothing of this press may stay in it.
  event.pressed = event.dragged = pointer.clicked = nullptr;
  pointer.mayClick = false;
}

}  // namespace engine
