/*
 * Does the longer calculations for rotations, boxes and matrices. Rotations are unit quaternions,
 * and both quaternion and matrix products apply their right operand first. Angle, Slerp and
 * TurnTowards all work on the relative turn, the inverse of from times to, and treat a quaternion
 * and its negative as the same rotation. The matrix builders list their numbers column by column,
 * and the products and the inverse rely on that layout.
 */
#include "engine/core/Math.h"

#include "engine/core/Class.h"

namespace engine {

// Lengths up to 1e-6 give an exact zero vector instead of a division by almost nothing. Look
// depends on this to recognise directions it can't use.
Vector3 Vector3::Normalized() const {
  const float length = Length();
  return length > 1e-6f ? *this / length : Vector3();
}

// A quaternion holds the sine and cosine of half the angle: 90 degrees about up has a half of 45
// and gives about (0, 0.707, 0, 0.707).
Quaternion Quaternion::AngleAxis(float degrees, const Vector3& axis) {
  const Vector3 unit = axis.Normalized();
  const float half = degrees * degreesToRadians / 2;
  const float sine = std::sin(half);
  return {unit.x * sine, unit.y * sine, unit.z * sine, std::cos(half)};
}

Quaternion Quaternion::Euler(const Vector3& degrees) {
  // The rightmost factor turns first, so the z turn must stand last.
  return AngleAxis(degrees.y, Vector3::Up()) * AngleAxis(degrees.x, Vector3::Right()) *
         AngleAxis(degrees.z, Vector3::Forward());
}

Quaternion Quaternion::Look(const Vector3& direction, const Vector3& up) {
  const Vector3 forward = direction.Normalized();
  const Vector3 right = Cross(up, forward).Normalized();
  if (forward == Vector3() || right == Vector3()) return {};
  // Derived anew instead of using up, which may be slanted against forward; the conversion below
  // needs three perpendicular axes.
  const Vector3 above = Cross(forward, right);
  // The quaternion of the turned axes, by the largest of its four parts.
  const float trace = right.x + above.y + forward.z;
  // The trace plus 1 is four times w squared, so s is 4w. Looking along forward gives a trace of
  // 3, s of 4 and w of 1. The other branches do the same with x, y or z, so that the divisor never
  // comes close to zero.
  if (trace > 0) {
    const float s = std::sqrt(trace + 1) * 2;
    return {(above.z - forward.y) / s, (forward.x - right.z) / s, (right.y - above.x) / s, s / 4};
  }
  if (right.x > above.y && right.x > forward.z) {
    const float s = std::sqrt(1 + right.x - above.y - forward.z) * 2;
    return {s / 4, (above.x + right.y) / s, (forward.x + right.z) / s, (above.z - forward.y) / s};
  }
  // Looking backward ends up here: right.x is -1, above.y is 1 and forward.z is -1, so s is 4 and
  // y is 1, a half turn about up.
  if (above.y > forward.z) {
    const float s = std::sqrt(1 + above.y - right.x - forward.z) * 2;
    return {(above.x + right.y) / s, s / 4, (forward.y + above.z) / s, (forward.x - right.z) / s};
  }
  const float s = std::sqrt(1 + forward.z - right.x - above.y) * 2;
  return {(forward.x + right.z) / s, (forward.y + above.z) / s, s / 4, (right.y - above.x) / s};
}

Vector3 Quaternion::ToEuler() const {
  const auto positive = [](float radians) {
    const float degrees = radians * radiansToDegrees;
    // A hair below zero is zero, not a hair below 360.
    if (std::abs(degrees) < 1e-4f) return 0.0f;
    // Brings negative angles into the range: -90 becomes 270.
    return degrees < 0 ? degrees + 360 : degrees;
  };
  // The sine of the turn about x. Beyond 0.99999, about a quarter of a degree from vertical, z is
  // set to 0 and y takes the whole remaining turn. This also keeps asin away from values that
  // rounding has pushed past 1, for which it gives NaN.
  const float sine = 2 * (w * x - y * z);
  if (std::abs(sine) > 0.99999f)  // straight up or down: only the sum of the other two turns can be told
    return {positive(std::copysign(std::numbers::pi_v<float> / 2, sine)),
            positive(std::atan2(2 * (w * y - x * z), 1 - 2 * (y * y + z * z))), 0};
  return {positive(std::asin(sine)), positive(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y))),
          positive(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)))};
}

// Takes out the drift in length that repeated products build up. All zero parts give the identity.
Quaternion Quaternion::Normalized() const {
  const float length = std::sqrt(x * x + y * y + z * z + w * w);
  return length > 0 ? Quaternion{x / length, y / length, z / length, w / length} : Quaternion();
}

Quaternion Quaternion::operator*(const Quaternion& o) const {
  return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
          w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
}

// Gives the same result as multiplying by the quaternion on one side and its inverse on the other,
// with fewer steps, provided the length is 1. For 90 degrees about up and the point (0, 0, 1),
// twice is (1.414, 0, 0), and the sum (0, 0, 1) + (1, 0, 0) + (0, 0, -1) is (1, 0, 0).
Vector3 Quaternion::operator*(const Vector3& point) const {
  const Vector3 axis(x, y, z);
  const Vector3 twice = Cross(axis, point) * 2;
  return point + twice * w + Cross(axis, twice);
}

// The sine of half the angle of a rotation.
static float HalfSine(const Quaternion& turn) {
  return Vector3(turn.x, turn.y, turn.z).Length();
}

float Angle(const Quaternion& from, const Quaternion& to) {
  const Quaternion turn = from.Inverse() * to;
  // Dropping the sign of w picks the shorter way round, so the result is at most 180. The arc
  // tangent stays exact for tiny angles, where an arc cosine of w would lose its digits.
  return 2 * std::atan2(HalfSine(turn), std::abs(turn.w)) * radiansToDegrees;
}

Quaternion Slerp(const Quaternion& from, const Quaternion& to, float fraction) {
  if (fraction >= 1) return to;
  const Quaternion turn = from.Inverse() * to;
  const float sine = HalfSine(turn);
  // Equal rotations have no axis, and the division by sine below would fail.
  if (fraction <= 0 || sine == 0) return from;
  const float half = std::atan2(sine, std::abs(turn.w)) * fraction;
  // The vector part has the length sine, so this rescales it to the sine of the partial half
  // angle. Taking the sign of w flips the axis when the relative turn is stored the long way
  // round. Half of a 90 degree turn has a half angle of 22.5 degrees.
  const float scale = std::copysign(std::sin(half) / sine, turn.w);
  return from * Quaternion{turn.x * scale, turn.y * scale, turn.z * scale, std::cos(half)};
}

Quaternion TurnTowards(const Quaternion& from, const Quaternion& to, float maxDegrees) {
  const float angle = Angle(from, to);
  // With 90 degrees to go and a limit of 30 the fraction is 1/3. A limit of zero or more never
  // divides by a zero angle, as that case returns to.
  return angle <= maxDegrees ? to : Slerp(from, to, maxDegrees / angle);
}

void Bounds::Include(const Vector3& point) {
  Include(Bounds{point, {}});
}

// There is no empty box: a default one is the point at the origin, which stays inside after
// growing. Start from the first box or point to enclose others tightly.
void Bounds::Include(const Bounds& other) {
  const Vector3 low = Low(), otherLow = other.Low(), high = High(), otherHigh = other.High();
  *this =
      Around({std::min(low.x, otherLow.x), std::min(low.y, otherLow.y), std::min(low.z, otherLow.z)},
             {std::max(high.x, otherHigh.x), std::max(high.y, otherHigh.y), std::max(high.z, otherHigh.z)});
}

// The columns are the turned and scaled axes followed by the position, so a point is scaled first,
// then rotated, then moved.
Matrix4 Matrix4::Pose(const Vector3& position, const Quaternion& rotation, const Vector3& scale) {
  const Vector3 x = rotation * Vector3::Right() * scale.x;
  const Vector3 y = rotation * Vector3::Up() * scale.y;
  const Vector3 z = rotation * Vector3::Forward() * scale.z;
  return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

// The lone 1 copies the view depth into w, by which x, y and z are later divided. With near 1 and
// far 3 the depth terms are 2 and -3: a depth of 1 gives -1 / 1, and 3 gives 3 / 3. The two
// distances must differ.
Matrix4 Matrix4::Perspective(float verticalDegrees, float aspect, float near, float far) {
  const float scale = 1 / std::tan(verticalDegrees * degreesToRadians / 2);
  const float depth = far - near;
  return {{scale / aspect, 0, 0, 0, 0, scale, 0, 0, 0, 0, (far + near) / depth, 1, 0, 0,
           -2 * far * near / depth, 0}};
}

// Maps each range to -1..1 and leaves w at 1, so distance doesn't shrink anything. From left 0 to
// right 10 the scale is 0.2 and the offset -1. No range may have zero width.
Matrix4 Matrix4::Orthographic(float left, float right, float bottom, float top, float near, float far) {
  return {{2 / (right - left), 0, 0, 0, 0, 2 / (top - bottom), 0, 0, 0, 0, 2 / (far - near), 0,
           -(right + left) / (right - left), -(top + bottom) / (top - bottom), -(far + near) / (far - near),
           1}};
}

Matrix4 Matrix4::operator*(const Matrix4& other) const {
  Matrix4 product;
  for (int column = 0; column < 4; ++column)
    for (int row = 0; row < 4; ++row) {
      float sum = 0;
      for (int k = 0; k < 4; ++k) sum += At(row, k) * other.At(k, column);
      product.At(row, column) = sum;
    }
  return product;
}

Vector4 Matrix4::operator*(const Vector4& p) const {
  return {m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12] * p.w,
          m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13] * p.w,
          m[2] * p.x + m[6] * p.y + m[10] * p.z + m[14] * p.w,
          m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15] * p.w};
}

// Takes w as 1 and doesn't divide by the resulting w, so it suits poses; a perspective matrix
// needs the Vector4 product and the division.
Vector3 Matrix4::Point(const Vector3& p) const {
  return {m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12], m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13],
          m[2] * p.x + m[6] * p.y + m[10] * p.z + m[14]};
}

Vector3 Matrix4::Direction(const Vector3& v) const {
  return {m[0] * v.x + m[4] * v.y + m[8] * v.z, m[1] * v.x + m[5] * v.y + m[9] * v.z,
          m[2] * v.x + m[6] * v.y + m[10] * v.z};
}

Matrix4 Matrix4::Inverse() const {
  // Gauss and Jordan: rows of this become those of identity, the same steps turn identity into the inverse.
  Matrix4 from = *this, inverse;
  for (int column = 0; column < 4; ++column) {
    int pivot = column;
    // The largest entry serves as pivot, which avoids dividing by a zero on the diagonal and keeps
    // rounding errors small.
    for (int row = column + 1; row < 4; ++row)
      if (std::abs(from.At(row, column)) > std::abs(from.At(pivot, column))) pivot = row;
    // No pivot is left, so there is no inverse. The inner braces matter: they zero the array,
    // whereas a default Matrix4 is the identity.
    if (from.At(pivot, column) == 0) return {{}};
    for (int k = 0; k < 4; ++k) {
      std::swap(from.At(pivot, k), from.At(column, k));
      std::swap(inverse.At(pivot, k), inverse.At(column, k));
    }
    // Kept in a local because the loop overwrites the diagonal entry it comes from; the same goes
    // for factor below.
    const float scale = 1 / from.At(column, column);
    for (int k = 0; k < 4; ++k) {
      from.At(column, k) *= scale;
      inverse.At(column, k) *= scale;
    }
    for (int row = 0; row < 4; ++row) {
      const float factor = from.At(row, column);
      if (row == column || factor == 0) continue;
      for (int k = 0; k < 4; ++k) {
        from.At(row, k) -= factor * from.At(column, k);
        inverse.At(row, k) -= factor * inverse.At(column, k);
      }
    }
  }
  return inverse;
}

void Describe(Class<Ray>& type) {
  type.Scriptable().New<Vector3, Vector3>().Field<&Ray::origin>().Field<&Ray::direction>().Method<&Ray::At>();
}

void Describe(Class<Bounds>& type) {
  // Include has two overloads, so each one has to be picked by its parameter type.
  type.Scriptable()
      .New<Vector3, Vector3>()
      .Static<&Bounds::Around>()
      .Field<&Bounds::center>()
      .Field<&Bounds::extents>()
      .Property<&Bounds::Low>()
      .Property<&Bounds::High>()
      .Property<&Bounds::Size>()
      .Method<Overload<const Vector3&>(&Bounds::Include)>()
      .Method<Overload<const Bounds&>(&Bounds::Include)>();
}

}  // namespace engine
