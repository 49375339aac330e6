#pragma once

#include "engine/scene/RectTransform.h"

namespace engine {

enum class Axis { Horizontal, Vertical };

// What is asked for along one axis. Below 0 means unspecified.
struct LayoutSizes {
  float min = -1, preferred = -1;
  float flexible = -1;  // a fraction of the room that is left over
};

// A component that tells the groups which arrange its object how large that wants to be.
class LayoutPart {
 public:
  virtual ~LayoutPart() = default;
  virtual LayoutSizes SizesAlong(Axis axis) const = 0;
  // Of several parts on an object the highest priority counts; among equals, the largest size.
  virtual int LayoutPriority() const { return 0; }
};

// What the parts on an object say together: 0 where none says anything, and at least the minimum preferred.
LayoutSizes SizesOf(const RectTransform& rect, Axis axis);

// Has the groups at and above it arrange their children in this frame's layout pass.
void MarkForLayout(RectTransform& rect);
// Arranges everything at and below it now.
void LayoutNow(RectTransform& rect);

}  // namespace engine
