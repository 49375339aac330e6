#pragma once

#include "engine/scene/RectTransform.h"

namespace engine {

enum class Axis { Horizontal, Vertical };

// What a component tells the groups that arrange its object. A negative size says nothing.
class LayoutPart {
 public:
  virtual ~LayoutPart() = default;
  virtual float MinSize(Axis) const { return -1; }
  virtual float PreferredSize(Axis) const { return -1; }
  virtual float FlexibleSize(Axis) const { return -1; }  // a share of the room that is left over
  // Of several parts on an object the highest priority counts; among equals, the largest size.
  virtual int LayoutPriority() const { return 0; }
};

// What the parts on an object say together; 0 where none says anything.
float MinSize(const RectTransform& rect, Axis axis);
float PreferredSize(const RectTransform& rect, Axis axis);  // never below the minimum
float FlexibleSize(const RectTransform& rect, Axis axis);

// Has the groups at and above it arrange their children in this frame's layout pass.
void MarkForLayout(RectTransform& rect);
// Arranges everything at and below it now.
void LayoutNow(RectTransform& rect);

}  // namespace engine
