#include "util/UT_Math.h"

#include <limits>

#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Random.h"

using engine::Vector2;
using engine::Vector3;

float UT_Math::ComputeLineLengthXY(const Vector3& a, const Vector3& b) {
  return std::sqrt(ComputeLineLengthXYSqr(a, b));
}

float UT_Math::ComputeLineLengthXYSqr(const Vector3& a, const Vector3& b) {
  return (a.x - b.x) * (a.x - b.x) + (a.z - b.z) * (a.z - b.z);
}

bool UT_Math::IsPostionEqual(const Vector3& kLeft, const Vector3& kRight) {
  const auto near = [](double difference) { return std::abs(difference) < 1e-5; };
  const Vector3 difference = kLeft - kRight;
  return near(difference.x) && near(difference.y) && near(difference.z);
}

bool UT_Math::TestShapeCollision(const UT_Shape_Circle& a, const UT_Shape_Circle& b) {
  const float reach = a.fRadius + b.fRadius;
  return ComputeLineLengthXYSqr(a.kCenter, b.kCenter) < reach * reach;
}

bool UT_Math::TestShapeCollision(const UT_Shape_Fan& kFan, const UT_Shape_Circle& kCircle) {
  const float reach = kFan.fRadius + kCircle.fRadius;
  if (ComputeLineLengthXYSqr(kFan.kCenter, kCircle.kCenter) >= reach * reach) return false;
  Vector3 direction = kCircle.kCenter - kFan.kCenter;
  direction.y = 0;
  const float cosine = std::clamp(Dot(direction.Normalized(), kFan.kAxis), -0.99f, 0.99f);
  return std::acos(cosine) * engine::radiansToDegrees <= kFan.fAngle * 0.5f;
}

bool UT_Math::TestShapeCollision(const UT_Shape_Rect& kRect, const UT_Shape_Circle& kCircle) {
  const Vector3 d = kCircle.kCenter - kRect.kBase;
  const float along = kRect.kAxis.x * d.x + kRect.kAxis.z * d.z;
  if (along < -kCircle.fRadius || along >= 2 * kRect.fHalfHeight + kCircle.fRadius) return false;
  return std::abs(kRect.kAxis.z * d.x - kRect.kAxis.x * d.z) < kRect.fHalfWidth + kCircle.fRadius;
}

bool UT_Math::Intersect(const UT_Line& l1, const UT_Line& l2) {
  const Vector2 r = l1.p1 - l1.p0, u = l2.p1 - l2.p0, w = l2.p0 - l1.p0;
  const float den = r.y * u.x - r.x * u.y;
  if (den == 0) return false;  // parallel
  const float s = w.y * (u.x / den) - w.x * (u.y / den);
  const float t = w.y * (r.x / den) - w.x * (r.y / den);
  return 0 < s && s < 1 && 0 < t && t < 1;
}

bool UT_Math::SetDigitalOnBinaryPos(uint32_t uiValue, int iPos, bool bValue, uint32_t& uiChanged) {
  uiChanged = uiValue;
  if (iPos < 0 || iPos >= 32) return false;
  const uint32_t bit = 1u << iPos;
  uiChanged = bValue ? uiValue | bit : uiValue & ~bit;
  return true;
}

int32_t UT_Math::ParseInt(std::string_view text) {
  return engine::ReadNumber<int32_t>(text).value_or(0);
}
uint32_t UT_Math::ParseUInt(std::string_view text) {
  return engine::ReadNumber<uint32_t>(text).value_or(0);
}
int64_t UT_Math::ParseLong(std::string_view text) {
  return engine::ReadNumber<int64_t>(text).value_or(0);
}
uint64_t UT_Math::ParseULong(std::string_view text) {
  return engine::ReadNumber<uint64_t>(text).value_or(0);
}
float UT_Math::ParseFloat(std::string_view text) {
  return engine::ReadNumber<float>(text).value_or(0);
}
double UT_Math::ParseDouble(std::string_view text) {
  return engine::ReadNumber<double>(text).value_or(0);
}

bool UT_Math::IsEqual(float fA, float fB) {
  return std::abs(fA - fB) <= std::numeric_limits<float>::min();
}

bool UT_Math::InRange(int iValue, int iMin, int iMax, bool bCloseLeft, bool bCloseRight) {
  return (iMin < iValue && iValue < iMax) || (bCloseLeft && iValue == iMin) ||
         (bCloseRight && iValue == iMax);
}

bool UT_Math::InRange(float fValue, float fMin, float fMax, bool bCloseLeft, bool bCloseRight) {
  return (fMin < fValue && fValue < fMax) || (bCloseLeft && IsEqual(fValue, fMin)) ||
         (bCloseRight && IsEqual(fValue, fMax));
}

Vector3 UT_Math::ProjectVectorOnPlane(const Vector3& kPlaneNormal, const Vector3& kVector) {
  return kVector - kPlaneNormal * Dot(kVector, kPlaneNormal);
}

float UT_Math::SignedVectorAngle(const Vector3& kReferenceVector, const Vector3& kOtherVector,
                                 const Vector3& kNormal) {
  const float lengths = kReferenceVector.Length() * kOtherVector.Length();
  if (lengths == 0) return 0;
  const float cosine = std::clamp(Dot(kReferenceVector, kOtherVector) / lengths, -1.0f, 1.0f);
  const float sign = Dot(Cross(kNormal, kReferenceVector), kOtherVector) >= 0 ? 1 : -1;
  return std::acos(cosine) * engine::radiansToDegrees * sign;
}

std::vector<Vector3> UT_Math::RandomList(std::vector<Vector3> points) {
  for (size_t left = points.size(); left > 1; --left)
    std::swap(points[left - 1], points[engine::Random::Range(0, static_cast<int>(left))]);
  return points;
}

namespace {

// A walk over the characters of a number. Values beyond 32 bits wrap around.
struct Scanner {
  std::string_view text;
  size_t at = 0;

  char Now() const { return at < text.size() ? text[at] : '\0'; }
  bool AtDigit() const { return Now() >= '0' && Now() <= '9'; }
  bool Take(char wanted) { return Now() == wanted && ++at; }
  uint32_t Digits() {
    uint32_t value = 0;
    for (; AtDigit(); ++at) value = value * 10 + (text[at] - '0');
    return value;
  }
};

template <class V>
V Towards(const V& from, const V& to, float distance) {
  const V way = to - from;
  const float length = way.Length();
  return length > std::abs(distance) ? from + way / length * distance : to;
}

}  // namespace

float UT_MathHelper::StringToFloat(std::string_view s) {
  Scanner scanner{s, std::min(s.find_first_of("0123456789-."), s.size())};
  const float sign = scanner.Take('-') ? -1 : 1;
  float result = static_cast<float>(scanner.Digits());
  if (scanner.Take('.')) {
    const size_t begin = scanner.at;
    const float fraction = static_cast<float>(scanner.Digits());
    result += fraction / static_cast<float>(std::pow(10.0, scanner.at - begin));
  }
  if (scanner.Take('e') || scanner.Take('E')) {
    const bool negative = scanner.Now() == '-';
    ++scanner.at;  // the sign, whatever it is
    const float power = static_cast<float>(std::pow(10.0, scanner.Digits()));
    result = negative ? result / power : result * power;
  }
  return sign * result;
}

int32_t UT_MathHelper::StringToInt(std::string_view s) {
  Scanner scanner{s};
  const bool negative = scanner.Take('-');
  const uint32_t value = scanner.Digits();
  return static_cast<int32_t>(negative ? -value : value);
}

Vector2 MathUtil::MoveTowards2(Vector2 lhs, Vector2 rhs, float clampedDistance) {
  return Towards(lhs, rhs, clampedDistance);
}

Vector3 MathUtil::MoveTowards(const Vector3& lhs, const Vector3& rhs, float clampedDistance) {
  return Towards(lhs, rhs, clampedDistance);
}

bool MathUtil::Approximately(float a, float b) {
  return std::abs(b - a) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 9.403955e-38f);
}

Vector3 MathUtil::OrthoNormalVectorFast(const Vector3& n) {
  if (std::abs(n.z) > 0.70710677f) {
    const float k = 1 / std::sqrt(n.y * n.y + n.z * n.z);
    return {0, -n.z * k, n.y * k};
  }
  const float k = 1 / std::sqrt(n.x * n.x + n.y * n.y);
  return {-n.y * k, n.x * k, 0};
}

void Describe(engine::Class<UT_Math>& type) {
  using engine::Overload;
  using T = UT_Math;
  type.Scriptable()
      .Static<&T::ComputeLineLengthXY>()
      .Static<&T::ComputeLineLengthXYSqr>()
      .Static<&T::GetVectorLengthOnXZ>()
      .Static<&T::IsPostionEqual>()
      .Static<Overload<const UT_Shape_Circle&, const UT_Shape_Circle&>(&T::TestShapeCollision)>()
      .Static<Overload<const UT_Shape_Fan&, const UT_Shape_Circle&>(&T::TestShapeCollision)>()
      .Static<Overload<const UT_Shape_Rect&, const UT_Shape_Circle&>(&T::TestShapeCollision)>()
      .Static<&T::Intersect>()
      .Static<&T::GetDigitalOnBinaryPos>()
      .Static<&T::SetDigitalOnBinaryPos>()
      .Static<&T::ParseInt>()
      .Static<&T::ParseUInt>()
      .Static<&T::ParseLong>()
      .Static<&T::ParseULong>()
      .Static<&T::ParseFloat>()
      .Static<&T::ParseDouble>()
      .Static<&T::IsEqual>()
      .Static<Overload<int, int, int, bool, bool>(&T::InRange)>()
      .Static<Overload<float, float, float, bool, bool>(&T::InRange)>()
      .Static<&T::ProjectVectorOnPlane>()
      .Static<&T::SignedVectorAngle>()
      .Static<&T::RandomList>();
}

void Describe(engine::Class<UT_Line>& type) {
  type.Scriptable().New<>().Field<&UT_Line::p0>().Field<&UT_Line::p1>();
}
