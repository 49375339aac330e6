#pragma once

#include <functional>
#include <vector>

#include "engine/core/Math.h"

namespace orvikNS {

// A node of a quad tree of points. Nothing in the editor uses it: MyQuadTree finds what lies in a rectangle.
class QuadTree {
 public:
  static constexpr size_t max_objects = 4;  // a leaf with more splits
  static constexpr int max_levels = 50;     // unless it lies this deep

  QuadTree(int level, const engine::Rect& bounds) : level(level), bounds(bounds) {}

  bool isSplited() const { return !nodes.empty(); }
  // Makes the four children; no point moves.
  void Split();
  // Of the child that contains the point, or -1.
  int getIndex(engine::Vector2 pos) const;
  // The level at which the point, or the last one that made room for it, was stored. -1 for a point outside
  // a node that is split.
  int Insert(engine::Vector2 pos);
  // The points of all nodes on the way to the position, the deepest first.
  std::vector<engine::Vector2> Retrieve(engine::Vector2 pos) const;
  // Inserts the points that have left their leaves anew, from the root or else from this node.
  void RefreshTree(QuadTree* root = nullptr);
  // The points of all leaves, each with its level.
  void forEachCallback(const std::function<void(engine::Vector2, int)>& callback) const;

  int level;
  engine::Rect bounds;
  std::vector<engine::Vector2> objects;
  std::vector<QuadTree> nodes;  // none or four
};

}  // namespace orvikNS

namespace orvikP {

// The same tree under other names; this one logs its way down.
class QuadTree : public orvikNS::QuadTree {
 public:
  using orvikNS::QuadTree::QuadTree;

  void split() { Split(); }
  int insert(engine::Vector2 pos) { return Insert(pos); }
  std::vector<engine::Vector2> retrieve(engine::Vector2 pos) const;
};

}  // namespace orvikP
