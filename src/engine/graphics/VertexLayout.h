#pragma once

#include <cstddef>

#include "engine/core/Math.h"

namespace engine {

// The vertex attributes; the last three are the rows of the world matrix.
enum class Attribute { Position, Normal, Texel, Color, ToWorldX, ToWorldY, ToWorldZ };

// Reads an attribute from the bound vertex buffer.
void SetAttribute(Attribute attribute, size_t stride, size_t offset);

// The rows of a matrix as the shaders read them.
struct WorldRows {
  explicit WorldRows(const Matrix4& toWorld);
  std::array<Vector4, 3> rows;
};
// What is drawn next is drawn once, with this matrix...
void SetWorld(const Matrix4& toWorld);
// ... or many times, with the matrices from the bound vertex buffer.
void SetWorldsFromBuffer(size_t offset, bool areMirrored);

// Whether a matrix turns left into right, so that triangles show their other side.
bool IsMirrored(const Matrix4& matrix);

}  // namespace engine
