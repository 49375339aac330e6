/*
 * Tells whether a tap at a point would have meant the same throughout the last moment. TapMap
 * flattens the shown canvases into pixel areas, for which HandDown passes hearers, meaning and
 * place from parent to child. TapMemory keeps a short queue of such maps: Remember ages and
 * extends it, and Knows compares a fresh map with each one kept.
 */
#include "engine/ui/events/TapMemory.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiTree.h"
#include "engine/ui/events/TapMeaning.h"
#include "engine/ui/layout/LayoutGroups.h"

namespace engine {
namespace {

constexpr float secondsBetweenSights = 0.045f;

template <class... T>
size_t Hash(const T&... parts) {
  size_t hash = 1;
  ((hash = hash * 1099511628211 + std::hash<T>()(parts)), ...);
  return hash;
}

// What a node of a tree has from itself and those above.
struct Heard {
  int clicks = -1, presses = -1;  // the nodes that hear them
  size_t meaning = 0, place = 0;
  int child = 0;  // the one that was reached last
};

// A parent must stand before its children in the list, since they copy its finished entry.
// Siblings must come in the order of Children(), as the search for a child's number runs forward
// and does not start again.
std::vector<Heard> HandDown(const std::vector<UiNode>& nodes) {
  std::vector<Heard> all(nodes.size());
  for (size_t i = 0; i < nodes.size(); ++i) {
    const UiNode& node = nodes[i];
    const SceneObject& object = *node.transform->Owner();
    Heard& heard = all[i];
    if (node.parent >= 0) {
      Heard& above = all[node.parent];
      heard = above;
      heard.child = 0;
      if (const LayoutGroup* list = nodes[node.parent].layout) {
        const std::vector<Transform*>& children = list->GetTransform().Children();
        while (children[above.child] != node.transform) ++above.child;  // hidden ones keep their numbers
        // The index stands in for the row's object: the fourth child gets the hash of the list and
        // 3, also after the rows have been made anew.
        heard.place = Hash(above.place ? above.place : size_t(list->InstanceId()), above.child);
      } else if (above.place) {
        heard.place = Hash(above.place, object.Name());
      }
    }
    // A meaning replaces the place as well, so places below it no longer depend on the row's
    // index.
    if (node.meaning && node.meaning->Number() != 0) heard.meaning = heard.place = node.meaning->Number();
    if (node.hearsClicks) heard.clicks = static_cast<int>(i);
    if (node.hearsPresses) heard.presses = static_cast<int>(i);
  }
  return all;
}

}  // namespace

bool TapArea::MeansSame(const TapArea& other) const {
  // Place 0 means outside any list, so two such areas do not match by it.
  return meaning == other.meaning && (object.SameTarget(other.object) || (place && place == other.place));
}

TapMap::TapMap() {
  std::map<const Canvas*, std::pair<std::vector<Heard>, Matrix4>> roots;
  VisitTargets([&](const ShownCanvas& shown, size_t index) {
    const UiTree& tree = shown.root->Tree();
    const auto [root, isNew] = roots.try_emplace(shown.root);
    auto& [heard, toPixels] = root->second;
    if (isNew) heard = HandDown(tree.Nodes()), toPixels = shown.root->ToPixels();

    const UiNode& node = tree.Nodes()[index];
    // The clip is in the root canvas's own pixels, so it is applied before the shift by the
    // corner.
    Rect pixels = PixelArea(*node.rect, toPixels);
    if (const Rect* clip = tree.ClipOf(node)) pixels = Common(pixels, *clip);
    pixels.x += shown.corner.x;
    pixels.y += shown.corner.y;
    // A click hearer wins even if a press hearer is nearer to the node.
    const int hearer = heard[index].clicks >= 0 ? heard[index].clicks : heard[index].presses;
    // Stored without an object, the area still hides from At what lies below it.
    if (hearer < 0) return areas_.push_back({pixels});
    const UiNode& target = tree.Nodes()[hearer];
    areas_.push_back(
        {pixels, target.transform->Owner(), heard[hearer].meaning, heard[hearer].place, target.isTapOnly});
  });
  const Ref<Camera> camera = Camera::Main();
  areas_.push_back(
      {{}, camera ? camera->Owner() : nullptr, camera ? TapMeaning::Of(*camera->Owner()) : 0, 0, true});
}

const TapArea& TapMap::At(Vector2 point) const {
  // The search leaves out the world's area, so a miss ends on that element and the reference is
  // valid.
  const auto end = areas_.end() - 1;
  return *std::find_if(areas_.begin(), end, [&](const TapArea& area) { return area.pixels.Contains(point); });
}

bool TapMap::Has(const TapArea& area) const {
  return std::ranges::any_of(areas_, [&](const TapArea& each) { return each.MeansSame(area); });
}

// Drops the oldest sight once the next one is old enough too, so one sight from before the limit
// remains to compare with.
void TapMemory::Remember() {
  for (Sight& sight : sights_) sight.age += Clock::UnscaledDelta();
  if (sights_.empty() || sights_.front().age >= std::min(secondsBetweenSights, secondsToSee_))
    sights_.emplace_front();
  // What has changed between two sights has done so about halfway.
  const float enough = secondsToSee_ - secondsBetweenSights / 2;
  while (sights_.size() > 1 && sights_[sights_.size() - 2].age >= enough) sights_.pop_back();
}

bool TapMemory::Knows(Vector2 point) const {
  const TapMap present;
  const TapArea& now = present.At(point);
  // With no sights yet, every point counts as known.
  return std::ranges::all_of(sights_, [&](const Sight& sight) {
    const TapArea& then = sight.map.At(point);
    // Otherwise two world areas pass if each is also found in the other's map: a label may have
    // moved, but not just appeared.
    if (now.MeansSame(then)) return true;
    // What floats over the world moves with it, and the player's eyes follow.
    return now.isInWorld && then.isInWorld && sight.map.Has(now) && present.Has(then);
  });
}

}  // namespace engine
