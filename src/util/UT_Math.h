#pragma once

#include <string_view>
#include <vector>

#include "util/UT_Shape.h"

struct UT_Line {
  engine::Vector2 p0, p1;
};
void Describe(engine::Class<UT_Line>& type);

// Small maths on the ground plane, which is x and z, and readers of numbers that never fail.
struct UT_Math {
  using Vector3 = engine::Vector3;

  // Despite the names, these use x and z.
  static float ComputeLineLengthXY(const Vector3& a, const Vector3& b);
  static float ComputeLineLengthXYSqr(const Vector3& a, const Vector3& b);
  static float GetVectorLengthOnXZ(const Vector3& kStart, const Vector3& kEnd) {
    return ComputeLineLengthXY(kStart, kEnd);
  }
  static bool IsPostionEqual(const Vector3& kLeft, const Vector3& kRight);

  static bool TestShapeCollision(const UT_Shape_Circle& a, const UT_Shape_Circle& b);
  // Of the circle's centre, once the circle is near enough; angles below some 8 degrees count as 8.
  static bool TestShapeCollision(const UT_Shape_Fan& kFan, const UT_Shape_Circle& kCircle);
  static bool TestShapeCollision(const UT_Shape_Rect& kRect, const UT_Shape_Circle& kCircle);
  // False for segments that only touch at an end.
  static bool Intersect(const UT_Line& l1, const UT_Line& l2);

  static bool GetDigitalOnBinaryPos(uint32_t uiValue, int iPos) {
    return iPos >= 0 && iPos < 32 && (uiValue >> iPos & 1);
  }
  // False, with the value as it was, when there is no such place.
  static bool SetDigitalOnBinaryPos(uint32_t uiValue, int iPos, bool bValue, uint32_t& uiChanged);

  // 0 for whatever isn't such a number.
  static int32_t ParseInt(std::string_view text);
  static uint32_t ParseUInt(std::string_view text);
  static int64_t ParseLong(std::string_view text);
  static uint64_t ParseULong(std::string_view text);
  static float ParseFloat(std::string_view text);
  static double ParseDouble(std::string_view text);

  static bool IsEqual(float fA, float fB);
  static bool InRange(int iValue, int iMin, int iMax, bool bCloseLeft, bool bCloseRight);
  static bool InRange(float fValue, float fMin, float fMax, bool bCloseLeft, bool bCloseRight);

  static Vector3 ProjectVectorOnPlane(const Vector3& kPlaneNormal, const Vector3& kVector);
  // In degrees.
  static float SignedVectorAngle(const Vector3& kReferenceVector, const Vector3& kOtherVector,
                                 const Vector3& kNormal);
  // The same points in random order.
  static std::vector<Vector3> RandomList(std::vector<Vector3> points);
};
void Describe(engine::Class<UT_Math>& type);

// Numbers out of a text's characters, as many as there are; for code that runs for each unit and frame.
struct UT_MathHelper {
  // Starts at the first digit, "-" or ".". An exponent needs its sign: "1e5" is 1, "1e+5" 100000.
  static float StringToFloat(std::string_view s);
  // Starts at the first character.
  static int32_t StringToInt(std::string_view s);
};

struct MathUtil {
  // One step of at most that length.
  static engine::Vector2 MoveTowards2(engine::Vector2 lhs, engine::Vector2 rhs, float clampedDistance);
  static engine::Vector3 MoveTowards(const engine::Vector3& lhs, const engine::Vector3& rhs,
                                     float clampedDistance);
  static bool Approximately(float a, float b);
  // Some unit vector at right angles to this one.
  static engine::Vector3 OrthoNormalVectorFast(const engine::Vector3& n);
};
