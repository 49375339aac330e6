/*
 * Turns a target into the pixel where a touch would land, and names what would take that touch
 * instead. Texts and widgets are sought among everything drawn on the canvases and in the world;
 * the fitting ones are ranked after asking the interface what lies on top at each one's pixel.
 * Objects and points of the world skip that list and are projected by the main camera. No result
 * is kept between calls, so a place holds only until the next frame.
 */
#include "walks/Target.h"

#include <algorithm>

#include "engine/codecs/Text.h"
#include "engine/graphics/Screen.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Ui.h"
#include "engine/ui/UiTree.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/text/WorldText.h"
#include "ui/core/UI_Manager.h"
#include "ui/widgets/InlineText.h"

using engine::Camera;
using engine::Ref;
using engine::SceneObject;
using engine::Transform;
using engine::Vector2;
using engine::Vector3;
using Place = Target::Place;

namespace {

// A widget or a text of the world that is drawn on the screen.
struct Visible {
  Ref<SceneObject> object;
  Vector2 pixel;  // the middle of its visible part
  // Empty if the widget draws no text, or draws it fully transparent.
  std::string text;
};

// Names from the root down, as in "Chapter1/Sign/Background". FindWidget compares the end of this
// path.
std::string PathOf(const Transform& transform) {
  const std::string& name = transform.Owner()->Name();
  return transform.Parent() ? PathOf(*transform.Parent()) + "/" + name : name;
}

// Cuts from each known opening to the next '>', so "<color=red>5</color>" gives "5". Other angle
// brackets stay, as does an opening that no '>' follows; the inner loop stops there instead of
// running forever.
std::string WithoutTags(std::string text) {
  for (const char* start : {"<b>", "<i>", "<color=", "<size=", "<quad ", "<a ", "</"})
    for (size_t at; (at = text.find(start)) != text.npos && text.find('>', at) != text.npos;)
      text.erase(at, text.find('>', at) + 1 - at);
  return text;
}

// Tags that don't take effect are there to read.
std::string ShownBy(const engine::Text& text) {
  return text.IsRich() ? WithoutTags(text.Content()) : text.Content();
}

// None without a main camera, or when the point is outside its view. The depth is checked as well,
// since a point behind the camera can also project to a pixel inside the view.
std::optional<Vector2> PixelOf(const Vector3& world) {
  const Ref<Camera> camera = Camera::Main();
  if (!camera) return {};
  const Vector3 point = camera->WorldToScreen(world);
  if (point.z <= 0 || !camera->PixelArea().Contains(Vector2(point))) return {};
  return Vector2(point);
}

// The middle of what is left of the widget after cutting it to the screen and to its clip. On a
// screen 1000 pixels wide, a widget from 950 to 1050 is cut to 950 to 1000 and gives 975, where
// its uncut middle would lie on the very edge.
std::optional<Vector2> PixelOf(engine::Canvas& root, const engine::UiNode& node) {
  const Camera* camera = root.EventCamera();
  const auto corners = node.rect->Corners();
  const auto project = [&](const Vector3& at) { return Vector2(camera ? camera->WorldToScreen(at) : at); };
  const Vector2 a = project(corners[0]), b = project(corners[2]);
  // Two opposite corners are sorted, because a turned or mirrored widget may have its first corner
  // on any side.
  Vector2 low{std::min(a.x, b.x), std::min(a.y, b.y)}, high{std::max(a.x, b.x), std::max(a.y, b.y)};
  // If the areas don't meet, low ends up beyond high, which the check after the cuts turns into
  // none.
  const auto cut = [&](Vector2 from, Vector2 size) {
    low = {std::max(low.x, from.x), std::max(low.y, from.y)};
    high = {std::min(high.x, from.x + size.x), std::min(high.y, from.y + size.y)};
  };
  cut({}, engine::Screen::Current().Size());
  // The clip is measured from the corner of the camera's view, so that corner is added to get
  // pixels of the screen.
  const engine::Rect view = camera ? camera->PixelArea() : engine::Rect{};
  if (const engine::Rect* clip = root.Tree().ClipOf(node))
    cut({view.x + clip->x, view.y + clip->y}, clip->Size());
  if (low.x > high.x || low.y > high.y) return {};
  return (low + high) / 2;
}

std::vector<Visible> AllVisible() {
  std::vector<Visible> all;
  for (engine::Canvas* root : engine::Canvas::Roots()) {
    if (!root->IsOnScreen()) continue;
    // The tree is brought up to date before its nodes are read, so that changes since the last
    // frame count.
    root->Tree().Refresh();
    for (const engine::UiNode& node : root->Tree().Nodes()) {
      if (!node.rect || !node.layer || node.alpha <= 0) continue;
      const std::optional<Vector2> pixel = PixelOf(*root, node);
      if (!pixel) continue;
      const auto* text = dynamic_cast<const engine::Text*>(node.graphic);
      // A widget with invisible text is still listed, for it can be found by path and take
      // touches; only its text is left out.
      all.push_back({node.rect->Owner(), *pixel, text && text->GetColor().a > 0 ? ShownBy(*text) : ""});
    }
  }
  for (const Ref<engine::WorldText>& text : engine::Scenes::FindAll<engine::WorldText>())
    if (const auto pixel = PixelOf(text->GetTransform().Position()); pixel && text->Enabled())
      all.push_back({text->Owner(), *pixel, WithoutTags(text->Content())});
  return all;
}

// Any one component that handles clicks, presses or drags is enough.
bool IsControl(const SceneObject& object) {
  return std::ranges::any_of(object.Components(), [](const engine::Component* component) {
    return dynamic_cast<const engine::PointerClickHandler*>(component) ||
           dynamic_cast<const engine::PointerDownHandler*>(component) ||
           dynamic_cast<const engine::DragHandler*>(component);
  });
}

// The object that a press on the graphic goes to, or else the graphic's own.
const Transform& ReceiverOf(const engine::Graphic& graphic) {
  // Climbs from the graphic to the nearest control, so a press on a button's label counts for the
  // button.
  for (const Transform* each = &graphic.GetTransform(); each; each = each->Parent())
    if (IsControl(*each->Owner())) return *each;
  return graphic.GetTransform();
}

// Without an object the point is one of the world, which any widget covers.
Place PlaceOf(Ref<SceneObject> object, Vector2 pixel) {
  // The first hit is the topmost one. Without any hit nothing of the interface is in the way, also
  // for objects of the world.
  const auto hits = engine::Ui::Pick(pixel);
  if (hits.empty()) return {object, pixel};
  const Transform& hit = hits.front()->GetTransform();
  // The object is reached if the hit is part of it, such as a button's label, or if both belong to
  // the same control, such as a label under its button's icon.
  const bool isReached = object && (hit.IsBelow(&object->GetTransform()) ||
                                    object->GetTransform().IsBelow(&ReceiverOf(*hits.front())));
  return {object, pixel, isReached ? "" : PathOf(hit)};
}

template <class Condition>
std::optional<Place> Best(const std::vector<Visible>& all, const Condition& fits) {
  std::optional<Place> best;
  // Being uncovered counts first and height second: a free widget at y 100 beats a covered one at
  // y 900. On a tie the earlier one stays. A covered place is still returned when there is no
  // better, so that the caller can say what covers it.
  const auto rank = [](const Place& place) { return std::pair(place.coveredBy.empty(), place.pixel.y); };
  for (const Visible& each : all) {
    if (!fits(each)) continue;
    const Place place = PlaceOf(each.object, each.pixel);
    if (!best || rank(place) > rank(*best)) best = place;
  }
  return best;
}

// A whole match wins over a partial one even when it is covered: "17" finds the text "17" before
// "170".
std::optional<Place> FindText(const std::string& text) {
  const std::vector<Visible> all = AllVisible();
  const auto whole = Best(all, [&](const Visible& each) { return each.text == text; });
  return whole ? whole : Best(all, [&](const Visible& each) { return each.text.find(text) != text.npos; });
}

std::optional<Place> FindWidget(const std::string& screen, const std::string& path) {
  const Ref<UI_Manager> screens = UI_Manager::Instance();
  // A screen that is open goes by its id; any other name is looked up among the objects of the
  // scenes.
  Ref<SceneObject> root = screens && screens->IsUIOpened(screen) ? screens->GetUISystem(screen) : nullptr;
  if (!root) root = engine::Scenes::FindObject(screen);
  if (!root) return {};
  return Best(AllVisible(), [&](const Visible& each) {
    const Transform& transform = each.object->GetTransform();
    if (path.empty()) return each.object == root;
    // The slash keeps "Bag" from matching an object called "OldBag".
    return transform.IsBelow(&root->GetTransform()) && PathOf(transform).ends_with("/" + path);
  });
}

std::optional<Place> FindInWorld(Ref<SceneObject> object, const Vector3& point) {
  const std::optional<Vector2> pixel = PixelOf(point);
  if (!pixel) return {};
  return PlaceOf(object, *pixel);
}

std::optional<Place> FindObject(Ref<SceneObject> object) {
  if (!object || !object->ActiveInHierarchy()) return {};
  // Without a RectTransform the object belongs to the world, and its position stands for it.
  if (!object->Get<engine::RectTransform>()) return FindInWorld(object, object->GetTransform().Position());
  return Best(AllVisible(), [&](const Visible& each) { return each.object == object; });
}

}  // namespace

std::optional<Place> Target::Find() const {
  if (const auto* text = std::get_if<std::string>(&what_)) return FindText(*text);
  if (const auto* widget = std::get_if<Widget>(&what_)) return FindWidget(widget->screen, widget->path);
  if (const auto* world = std::get_if<Vector3>(&what_)) return FindInWorld(nullptr, *world);
  // Neither the bounds of the screen nor covering widgets are checked here.
  if (const auto* fraction = std::get_if<Vector2>(&what_))
    return Place{nullptr, *fraction * engine::Screen::Current().Size()};
  return FindObject(std::get<Ref<SceneObject>>(what_));
}

// Looks nothing up on the screen, so it also serves the failure messages about targets that can't
// be found.
std::string Target::Description() const {
  using engine::Concat;
  if (const auto* text = std::get_if<std::string>(&what_)) return Concat("the text \"", *text, "\"");
  if (const auto* widget = std::get_if<Widget>(&what_)) return Concat(widget->screen, " ", widget->path);
  if (const auto* world = std::get_if<Vector3>(&what_))
    return Concat("the world's point ", world->x, ", ", world->y, ", ", world->z);
  if (const auto* at = std::get_if<Vector2>(&what_)) return Concat("the screen's point ", at->x, ", ", at->y);
  const Ref<SceneObject>& object = std::get<Ref<SceneObject>>(what_);
  return object ? PathOf(object->GetTransform()) : "an object that doesn't exist";
}

std::vector<std::string> VisibleTexts(const SceneObject* below) {
  std::vector<std::string> texts;
  for (const Visible& each : AllVisible())
    if (!each.text.empty() && (!below || each.object->GetTransform().IsBelow(&below->GetTransform())))
      texts.push_back(each.text);
  return texts;
}

// One pixel for each link, in the middle of its first box, since a link may have several. Links
// without boxes are skipped and don't count in the index that TapLink takes. The text must be
// below a canvas whose root has an event camera.
std::vector<Vector2> LinksIn(const SceneObject& text) {
  std::vector<Vector2> pixels;
  const Ref<InlineText> words = text.Get<InlineText>();
  if (!words) return pixels;
  const Camera& camera = *text.GetAbove<engine::Canvas>()->Root()->EventCamera();
  for (const auto& link : words->pro_HrefInfoList())
    if (!link->boxes.empty())
      pixels.emplace_back(camera.WorldToScreen(text.GetTransform().ToWorld(link->boxes[0].Center())));
  return pixels;
}

std::vector<Place> VisibleControls() {
  std::vector<Place> controls;
  for (const Visible& each : AllVisible()) {
    if (!IsControl(*each.object)) continue;
    controls.push_back({each.object, each.pixel});
    for (const Vector2 link : LinksIn(*each.object)) controls.push_back({each.object, link});
  }
  return controls;
}

// Asks anew what is on top at this pixel. For a place without an object, any widget there covers
// it.
bool IsCovered(const Place& place) {
  return !PlaceOf(place.object, place.pixel).coveredBy.empty();
}
