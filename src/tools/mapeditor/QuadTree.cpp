/*
 * Spreads points over a tree in which a node gets four children once it holds more than four
 * points, unless it lies at the deepest level. Insert, Retrieve and the orvikP walk all find their
 * way down with getIndex, the first child whose bounds hold the position. Calling Split alone
 * leaves the points in the parent, and it is Insert that hands them on.
 */
#include "tools/mapeditor/QuadTree.h"

#include "engine/codecs/Text.h"
#include "engine/core/Log.h"

using engine::Rect;
using engine::Vector2;

namespace orvikNS {

void QuadTree::Split() {
  if (isSplited()) return;
  const float width = bounds.width / 2, height = bounds.height / 2;
  for (const float y : {bounds.y, bounds.y + height})
    for (const float x : {bounds.x, bounds.x + width})
      nodes.emplace_back(level + 1, Rect{x, y, width, height});
}

int QuadTree::getIndex(Vector2 pos) const {
  for (size_t i = 0; i < nodes.size(); ++i)
    if (nodes[i].bounds.Contains(pos)) return static_cast<int>(i);
  return -1;
}

int QuadTree::Insert(Vector2 pos) {
  if (isSplited()) {
    const int index = getIndex(pos);
    return index < 0 ? -1 : nodes[index].Insert(pos);
  }
  objects.push_back(pos);
  if (objects.size() <= max_objects || level >= max_levels) return level;

  Split();
  int lastLevel = level;
  // Runs backwards so that erasing a point doesn't shift those still to be visited. The level
  // returned is thus that of the oldest point that moved: when a fifth point splits a leaf, that
  // is the first of the five.
  for (size_t i = objects.size(); i-- > 0;) {
    const int index = getIndex(objects[i]);
    if (index < 0) continue;
    lastLevel = nodes[index].Insert(objects[i]);
    objects.erase(objects.begin() + i);
  }
  return lastLevel;
}

std::vector<Vector2> QuadTree::Retrieve(Vector2 pos) const {
  const int index = getIndex(pos);
  std::vector<Vector2> points = index < 0 ? std::vector<Vector2>() : nodes[index].Retrieve(pos);
  points.insert(points.end(), objects.begin(), objects.end());
  return points;
}

void QuadTree::RefreshTree(QuadTree* root) {
  if (!root) root = this;
  if (isSplited()) {
    for (QuadTree& node : nodes) node.RefreshTree(root);
    return;
  }
  // The strays are gathered before one is inserted: if this leaf is the root itself, Insert pushes
  // onto the very list that the loop would be walking.
  std::vector<Vector2> staying, strays;
  for (const Vector2 point : objects) (bounds.Contains(point) ? staying : strays).push_back(point);
  objects = std::move(staying);
  for (const Vector2 point : strays) root->Insert(point);
}

void QuadTree::forEachCallback(const std::function<void(Vector2, int)>& callback) const {
  for (const QuadTree& node : nodes) node.forEachCallback(callback);
  if (isSplited()) return;
  for (const Vector2 point : objects) callback(point, level);
}

}  // namespace orvikNS

std::vector<Vector2> orvikP::QuadTree::retrieve(Vector2 pos) const {
  // This walk only logs; Retrieve then goes the same way again to collect the points.
  for (const orvikNS::QuadTree* node = this; node;) {
    engine::Log::Info(engine::Concat("retrieve-level:", node->level));
    const int index = node->getIndex(pos);
    node = index < 0 ? nullptr : &node->nodes[index];
  }
  return Retrieve(pos);
}
