/*
 * Provides the plain value types for geometry and colour, along with their short operations; the
 * longer ones are defined in Math.cpp. Rotations act on vectors directly or go into a Matrix4
 * through Pose, which combines with the projections by multiplication. Equality, where a type has
 * it, compares the parts exactly, so calculated values that differ by rounding are unequal.
 */
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <numbers>

#include "engine/core/ClassFwd.h"

// Left-handed axes: y up, forward +z. Angles in degrees.
namespace engine {

inline constexpr float degreesToRadians = std::numbers::pi_v<float> / 180.0f;
inline constexpr float radiansToDegrees = 180.0f / std::numbers::pi_v<float>;

inline float Clamp01(float value) {
  return std::clamp(value, 0.0f, 1.0f);
}
// The fraction isn't clamped, here or in the overloads below: from 0 to 10 at 1.5 gives 15. Use
// Clamp01 first where overshoot is unwanted.
inline float Lerp(float from, float to, float fraction) {
  return from + (to - from) * fraction;
}

struct Vector2 {
  float x = 0, y = 0;

  Vector2 operator+(Vector2 o) const { return {x + o.x, y + o.y}; }
  Vector2 operator-(Vector2 o) const { return {x - o.x, y - o.y}; }
  Vector2 operator-() const { return {-x, -y}; }
  Vector2 operator*(float by) const { return {x * by, y * by}; }
  // Multiplies part by part; this is not a dot product.
  Vector2 operator*(Vector2 o) const { return {x * o.x, y * o.y}; }
  Vector2 operator/(float by) const { return {x / by, y / by}; }
  Vector2& operator+=(Vector2 o) { return *this = *this + o; }
  Vector2& operator-=(Vector2 o) { return *this = *this - o; }
  bool operator==(const Vector2&) const = default;
  float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vector3 {
  float x = 0, y = 0, z = 0;

  Vector3() = default;
  Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  // A flat vector turns into one with z 0 without a cast. The way back is explicit because it
  // loses z.
  Vector3(Vector2 flat) : x(flat.x), y(flat.y) {}
  explicit operator Vector2() const { return {x, y}; }

  Vector3 operator+(const Vector3& o) const { return {x + o.x, y + o.y, z + o.z}; }
  Vector3 operator-(const Vector3& o) const { return {x - o.x, y - o.y, z - o.z}; }
  Vector3 operator-() const { return {-x, -y, -z}; }
  Vector3 operator*(float by) const { return {x * by, y * by, z * by}; }
  Vector3 operator*(const Vector3& o) const { return {x * o.x, y * o.y, z * o.z}; }
  Vector3 operator/(float by) const { return {x / by, y / by, z / by}; }
  Vector3& operator+=(const Vector3& o) { return *this = *this + o; }
  Vector3& operator-=(const Vector3& o) { return *this = *this - o; }
  Vector3& operator*=(float by) { return *this = *this * by; }
  bool operator==(const Vector3&) const = default;

  // Saves the square root when lengths are only compared with each other.
  float LengthSquared() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(LengthSquared()); }
  // Zero stays zero.
  Vector3 Normalized() const;

  static Vector3 One() { return {1, 1, 1}; }
  static Vector3 Up() { return {0, 1, 0}; }
  static Vector3 Right() { return {1, 0, 0}; }
  static Vector3 Forward() { return {0, 0, 1}; }
};

inline float Dot(const Vector3& a, const Vector3& b) {
  return a.x * b.x + a.y * b.y + a.z * b.z;
}
// The order of the arguments matters, as swapping them flips the sign. With these axes up cross
// forward is right, and right cross up is forward. Parallel vectors give zero.
inline Vector3 Cross(const Vector3& a, const Vector3& b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline Vector3 Lerp(const Vector3& from, const Vector3& to, float fraction) {
  return from + (to - from) * fraction;
}
inline Vector2 Lerp(Vector2 from, Vector2 to, float fraction) {
  return from + (to - from) * fraction;
}
inline float Distance(const Vector3& a, const Vector3& b) {
  return (a - b).Length();
}

struct Vector4 {
  // Unlike a quaternion, w starts at 0, so a position to be moved by a matrix must set it to 1.
  float x = 0, y = 0, z = 0, w = 0;
  bool operator==(const Vector4&) const = default;
};

struct Quaternion {
  // The default is the identity, which turns nothing.
  float x = 0, y = 0, z = 0, w = 1;

  // Rotates about z, then x, then y.
  static Quaternion Euler(const Vector3& degrees);
  // The axis may have any length above 1e-6, since it is normalized first.
  static Quaternion AngleAxis(float degrees, const Vector3& axis);
  // Looks along the direction; the identity for a zero direction or an up hint that is parallel to it.
  static Quaternion Look(const Vector3& direction, const Vector3& up = Vector3::Up());

  // The angles of Euler, each from 0 to 360.
  Vector3 ToEuler() const;
  // Flipping the axis undoes the turn only at length 1. A quaternion of length 2 times this would
  // give 4 instead of 1 in w, so normalize first when in doubt.
  Quaternion Inverse() const { return {-x, -y, -z, w}; }
  Quaternion Normalized() const;

  // First other, then this.
  Quaternion operator*(const Quaternion& other) const;
  Vector3 operator*(const Vector3& point) const;
  // A quaternion and its negative are the same rotation but compare unequal; Angle tells whether
  // two turns agree.
  bool operator==(const Quaternion&) const = default;
};

// The degrees of the shortest turn from one to the other.
float Angle(const Quaternion& from, const Quaternion& to);
// Spherical blend along the shortest turn; the fraction is clamped to 0..1.
Quaternion Slerp(const Quaternion& from, const Quaternion& to, float fraction);
// Goes at most maxDegrees along the shortest turn and returns exactly to once it is within reach,
// so repeated calls arrive without overshooting.
Quaternion TurnTowards(const Quaternion& from, const Quaternion& to, float maxDegrees);

struct Color {
  // Opaque black unless set. Nothing clamps the parts to 0..1.
  float r = 0, g = 0, b = 0, a = 1;

  static Color White() { return {1, 1, 1, 1}; }
  static Color Black() { return {0, 0, 0, 1}; }
  static Color Clear() { return {0, 0, 0, 0}; }
  // Tints part by part, alpha included: white leaves the other colour as it is, and clear makes
  // everything zero.
  Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  bool operator==(const Color&) const = default;
};

inline Color Lerp(const Color& from, const Color& to, float fraction) {
  return {Lerp(from.r, to.r, fraction), Lerp(from.g, to.g, fraction), Lerp(from.b, to.b, fraction),
          Lerp(from.a, to.a, fraction)};
}

// Lower left corner and size.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  float Left() const { return x; }
  float Right() const { return x + width; }
  float Bottom() const { return y; }
  float Top() const { return y + height; }
  Vector2 Size() const { return {width, height}; }
  Vector2 Center() const { return {x + width / 2, y + height / 2}; }
  // The left and bottom edges belong to the rectangle, the right and top ones don't: from x 0 with
  // width 10, 0 is inside and 10 is not. Neighbours therefore don't both claim a point on their
  // shared edge, and a rectangle of zero size contains nothing.
  bool Contains(Vector2 point) const {
    return point.x >= x && point.x < Right() && point.y >= y && point.y < Top();
  }
  bool operator==(const Rect&) const = default;
};

struct Bounds {
  Vector3 center;
  Vector3 extents;  // half the size

  // No part of low may exceed that of high, or the extents turn negative. From 2 to 6 the center
  // is 4 and the extent 2.
  static Bounds Around(const Vector3& low, const Vector3& high) {
    return {(low + high) / 2, (high - low) / 2};
  }
  Vector3 Low() const { return center - extents; }
  Vector3 High() const { return center + extents; }
  Vector3 Size() const { return extents * 2; }
  void Include(const Vector3& point);
  void Include(const Bounds& other);
  bool operator==(const Bounds&) const = default;
};
void Describe(Class<Bounds>& type);

struct Ray {
  Vector3 origin;
  Vector3 direction = Vector3::Forward();  // of length 1

  // The parameter is a true distance only while direction has length 1; nothing here normalizes
  // it.
  Vector3 At(float distance) const { return origin + direction * distance; }
};
void Describe(Class<Ray>& type);

// Column-major, as the graphics card takes them.
struct Matrix4 {
  // Each group of four is one column, and the position sits in elements 12 to 14. The default is
  // the identity.
  std::array<float, 16> m{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

  static Matrix4 Pose(const Vector3& position, const Quaternion& rotation, const Vector3& scale);
  // A camera's view onto clip space, for the left-handed axes: depth runs from -1 at near to 1 at far.
  static Matrix4 Perspective(float verticalDegrees, float aspect, float near, float far);
  // Uses the same depth range as Perspective, -1 at near to 1 at far.
  static Matrix4 Orthographic(float left, float right, float bottom, float top, float near, float far);

  // Row 0 of column 3, the x of the position, is element 3 * 4 + 0 = 12.
  float& At(int row, int column) { return m[column * 4 + row]; }
  float At(int row, int column) const { return m[column * 4 + row]; }
  Matrix4 operator*(const Matrix4& other) const;
  Vector4 operator*(const Vector4& point) const;
  Vector3 Point(const Vector3& point) const;       // translated, rotated and scaled
  Vector3 Direction(const Vector3& vector) const;  // rotated and scaled only
  Matrix4 Inverse() const;                         // all zero when there is none
  bool operator==(const Matrix4&) const = default;
};

}  // namespace engine
