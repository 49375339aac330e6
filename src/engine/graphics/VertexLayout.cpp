#include "engine/graphics/VertexLayout.h"

#include <epoxy/gl.h>

namespace engine {

constexpr int worldRows[] = {int(Attribute::ToWorldX), int(Attribute::ToWorldY), int(Attribute::ToWorldZ)};

void SetAttribute(Attribute attribute, size_t stride, size_t offset) {
  const int index = static_cast<int>(attribute);
  const void* start = reinterpret_cast<const void*>(offset);
  glEnableVertexAttribArray(index);
  if (attribute == Attribute::Color)
    glVertexAttribPointer(index, 4, GL_UNSIGNED_BYTE, true, stride, start);
  else
    glVertexAttribPointer(index, attribute == Attribute::Texel ? 2 : 3, GL_FLOAT, false, stride, start);
}

WorldRows::WorldRows(const Matrix4& toWorld)
    : rows{{{toWorld.m[0], toWorld.m[4], toWorld.m[8], toWorld.m[12]},
            {toWorld.m[1], toWorld.m[5], toWorld.m[9], toWorld.m[13]},
            {toWorld.m[2], toWorld.m[6], toWorld.m[10], toWorld.m[14]}}} {}

bool IsMirrored(const Matrix4& matrix) {
  const auto axis = [&](int column) {
    return Vector3(matrix.At(0, column), matrix.At(1, column), matrix.At(2, column));
  };
  return Dot(Cross(axis(0), axis(1)), axis(2)) < 0;
}

void SetWorld(const Matrix4& toWorld) {
  const WorldRows rows(toWorld);
  for (size_t i = 0; i < rows.rows.size(); ++i) {
    glDisableVertexAttribArray(worldRows[i]);
    glVertexAttrib4fv(worldRows[i], &rows.rows[i].x);
  }
  glFrontFace(IsMirrored(toWorld) ? GL_CCW : GL_CW);
}

void SetWorldsFromBuffer(size_t offset, bool areMirrored) {
  for (const int index : worldRows) {
    glEnableVertexAttribArray(index);
    glVertexAttribPointer(index, 4, GL_FLOAT, false, sizeof(WorldRows),
                          reinterpret_cast<const void*>(offset));
    glVertexAttribDivisor(index, 1);
    offset += sizeof(Vector4);
  }
  glFrontFace(areMirrored ? GL_CCW : GL_CW);
}

}  // namespace engine
