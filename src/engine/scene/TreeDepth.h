#pragma once

namespace engine {

class Transform;

// Throws when the child would make the tree so deep that walking it overflows the stack. A new child has no
// transform yet.
void CheckDepth(const Transform* parent, const Transform* child = nullptr);

}  // namespace engine
