#pragma once

#include <functional>
#include <vector>

#include "engine/core/Math.h"

// A quad tree of things that cover rectangles.
namespace QuadTreeLib {

using engine::Rect;

struct IHasRect {
  virtual ~IHasRect() = default;
  virtual Rect Rectangle() const = 0;
};

// Rectangles that only touch don't overlap.
inline bool Overlaps(const Rect& a, const Rect& b) {
  return a.Right() > b.x && b.Right() > a.x && a.Top() > b.y && b.Top() > a.y;
}

// Keeps the items that lie in its bounds but fit none of its four children. The items must outlive it.
template <std::derived_from<IHasRect> T>
class QuadTreeNode {
 public:
  explicit QuadTreeNode(const Rect& bounds) : m_bounds(bounds) {}

  // Of children: a node that is empty may well hold items.
  bool IsEmpty() const { return m_bounds == Rect() || m_nodes.empty(); }
  const Rect& Bounds() const { return m_bounds; }
  const std::vector<T*>& Contents() const { return m_contents; }

  int Count() const {
    int count = static_cast<int>(m_contents.size());
    for (const QuadTreeNode& node : m_nodes) count += node.Count();
    return count;
  }

  std::vector<T*> SubTreeContents() const {
    std::vector<T*> items;
    for (const QuadTreeNode& node : m_nodes) Append(items, node.SubTreeContents());
    Append(items, m_contents);
    return items;
  }

  // A rectangle that reaches the far edge of the big one is not contained.
  static bool IsContain(const Rect& big, const Rect& small) {
    return big.Contains({small.x, small.y}) && big.Contains({small.Right(), small.Top()});
  }

  // All items that overlap the area.
  std::vector<T*> Query(const Rect& queryArea) const {
    std::vector<T*> items;
    for (T* item : m_contents)
      if (Overlaps(item->Rectangle(), queryArea)) items.push_back(item);
    for (const QuadTreeNode& node : m_nodes) {
      if (IsContain(node.m_bounds, queryArea)) {
        Append(items, node.Query(queryArea));
        break;
      }
      if (IsContain(queryArea, node.m_bounds))
        Append(items, node.SubTreeContents());
      else if (Overlaps(node.m_bounds, queryArea))
        Append(items, node.Query(queryArea));
    }
    return items;
  }

  // An item that the bounds don't contain is not stored.
  void Insert(T* item) {
    const Rect area = item->Rectangle();
    if (!IsContain(m_bounds, area)) return;
    if (m_nodes.empty()) CreateSubNodes();
    for (QuadTreeNode& node : m_nodes)
      if (IsContain(node.m_bounds, area)) return node.Insert(item);
    m_contents.push_back(item);
  }

  // The children keep theirs.
  void ClearContents() { m_contents.clear(); }

  // Parents first.
  void ForEach(const std::function<void(QuadTreeNode&)>& action) {
    action(*this);
    for (QuadTreeNode& node : m_nodes) node.ForEach(action);
  }

 private:
  static constexpr float largestLeafArea = 10;

  static void Append(std::vector<T*>& items, const std::vector<T*>& more) {
    items.insert(items.end(), more.begin(), more.end());
  }

  void CreateSubNodes() {
    if (m_bounds.width * m_bounds.height <= largestLeafArea) return;
    const float width = m_bounds.width / 2, height = m_bounds.height / 2;
    for (const float x : {m_bounds.x, m_bounds.x + width})
      for (const float y : {m_bounds.y, m_bounds.y + height}) m_nodes.emplace_back(Rect{x, y, width, height});
  }

  Rect m_bounds;
  std::vector<T*> m_contents;
  std::vector<QuadTreeNode> m_nodes;  // none or four
};

template <std::derived_from<IHasRect> T>
class MyQuadTree {
 public:
  explicit MyQuadTree(const Rect& rectangle) : m_root(rectangle) {}

  int Count() const { return m_root.Count(); }
  void Insert(T* item) { m_root.Insert(item); }
  std::vector<T*> Query(const Rect& area) const { return m_root.Query(area); }
  void ForEach(const std::function<void(QuadTreeNode<T>&)>& action) { m_root.ForEach(action); }
  // Drops only the items that the root itself keeps.
  void ClearTreeNode() { m_root.ClearContents(); }

 private:
  QuadTreeNode<T> m_root;
};

}  // namespace QuadTreeLib
