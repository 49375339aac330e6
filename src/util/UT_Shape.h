#pragma once

#include "engine/core/Math.h"

enum class ShapeType { ST_NONE = 0, ST_CIRCLE = 1, ST_RECT = 2, ST_FAN = 3 };

// Areas on the ground, for overlap tests (UT_Math) and flat meshes.
struct UT_ShapeBase {
  ShapeType _eShapeType = ShapeType::ST_NONE;
};

struct UT_Shape_Circle : UT_ShapeBase {
  UT_Shape_Circle() { _eShapeType = ShapeType::ST_CIRCLE; }
  void Clone(UT_Shape_Circle& kShape) const { kShape = *this; }

  engine::Vector3 kCenter;
  float fRadius = 0;
};
void Describe(engine::Class<UT_Shape_Circle>& type);

struct UT_Shape_Fan : UT_ShapeBase {
  UT_Shape_Fan() { _eShapeType = ShapeType::ST_FAN; }
  void Clone(UT_Shape_Fan& kShape) const { kShape = *this; }

  engine::Vector3 kCenter;
  engine::Vector3 kAxis;  // unit direction of its middle
  float fRadius = 0;
  float fAngle = 0;  // full opening in degrees
  float fRotWithY = 0;
};
void Describe(engine::Class<UT_Shape_Fan>& type);

// Runs from the middle of its near edge along the axis for twice the half height.
struct UT_Shape_Rect : UT_ShapeBase {
  UT_Shape_Rect() { _eShapeType = ShapeType::ST_RECT; }
  void Clone(UT_Shape_Rect& kShape) const { kShape = *this; }

  engine::Vector3 kBase;
  engine::Vector3 kAxis;  // unit direction
  float fHalfWidth = 0;   // across the axis
  float fHalfLength = 0;
  float fHalfHeight = 0;
  float fRotWithY = 0;
};
void Describe(engine::Class<UT_Shape_Rect>& type);
