/*
 * Fixes the conventions of the math types: left-handed turns in degrees, z as forward and y as up.
 * Rotations are checked by what they do to a direction, or by reading their angles back.
 */
#include <gtest/gtest.h>

#include "engine/core/Math.h"

namespace engine {

static void ExpectNear(const Vector3& a, const Vector3& b, float error = 1e-4f) {
  EXPECT_NEAR(a.x, b.x, error);
  EXPECT_NEAR(a.y, b.y, error);
  EXPECT_NEAR(a.z, b.z, error);
}

TEST(Math, TurnsAreLeftHandedAndReadBack) {
  ExpectNear(Quaternion::Euler({0, 90, 0}) * Vector3::Forward(), Vector3::Right());
  ExpectNear(Quaternion::Euler({90, 0, 0}) * Vector3::Forward(), -Vector3::Up());
  ExpectNear(Quaternion::Euler({0, 0, 90}) * Vector3::Right(), Vector3::Up());
  ExpectNear(Quaternion::Euler({0, 0, 90}).ToEuler(), {0, 0, 90});
  // At 90 and 270 degrees about x, the other two axes coincide, so these cases have no turn about
  // z. The tolerance is wider for all of them.
  for (const Vector3& angles : {Vector3(10, 20, 30), Vector3(340, 200, 300), Vector3(0, 359, 0),
                                Vector3(90, 40, 0), Vector3(270, 40, 0), Vector3(0, 0, 0)})
    ExpectNear(Quaternion::Euler(angles).ToEuler(), angles, 0.05f);
}

TEST(Math, LooksAlongADirection) {
  for (const Vector3& direction : {Vector3(1, 0, 0), Vector3(0, 0, -1), Vector3(-1, 2, 3),
                                   Vector3(0.1f, -5, -0.2f), Vector3(-1, 0, -1)}) {
    const Quaternion look = Quaternion::Look(direction);
    ExpectNear(look * Vector3::Forward(), direction.Normalized());
    // Looking somewhere must not turn the viewer upside down.
    EXPECT_GE((look * Vector3::Up()).y, -1e-4f);
  }
  // No direction, or one straight up, leaves the turn undefined, and the result is no rotation.
  EXPECT_EQ(Quaternion::Look({}), Quaternion());
  EXPECT_EQ(Quaternion::Look(Vector3::Up()), Quaternion());
}

TEST(Math, BlendsRotationsTheShortWay) {
  // The short way from 350 to 70 leads through 0 and is 80 degrees long. A quarter of it is 20,
  // which gives 10 one way and 50 the other.
  const Quaternion from = Quaternion::Euler({0, 350, 0}), to = Quaternion::Euler({0, 70, 0});
  EXPECT_NEAR(Angle(from, to), 80, 1e-3);
  ExpectNear(Slerp(from, to, 0.25f).ToEuler(), {0, 10, 0});
  ExpectNear(Slerp(to, from, 0.25f).ToEuler(), {0, 50, 0});
  EXPECT_EQ(Slerp(from, to, 2), to);
  EXPECT_EQ(Slerp(from, from, 0.5f), from);
  ExpectNear(TurnTowards(from, to, 30).ToEuler(), {0, 20, 0});
  EXPECT_EQ(TurnTowards(from, to, 81), to);
}

TEST(Math, MatricesMoveProjectAndInvert) {
  const Matrix4 pose = Matrix4::Pose({1, 2, 3}, Quaternion::Euler({0, 90, 0}), {2, 2, 2});
  // Scaling comes first and gives (0, 0, 2), the turn makes that (2, 0, 0), and the move ends at
  // (3, 2, 3).
  ExpectNear(pose.Point({0, 0, 1}), {3, 2, 3});
  ExpectNear(pose.Inverse().Point({3, 2, 3}), {0, 0, 1});
  const Matrix4 view = Matrix4::Perspective(90, 2, 1, 100);
  // With 90 degrees of height the near plane at distance 1 reaches up to 1, and the aspect of 2
  // makes that 2 sideways.
  const Vector4 edge = view * Vector4{2, 1, 1, 1};  // the upper right corner of the near plane
  EXPECT_NEAR(edge.x / edge.w, 1, 1e-5);
  EXPECT_NEAR(edge.y / edge.w, 1, 1e-5);
  EXPECT_NEAR(edge.z / edge.w, -1, 1e-5);
}

}  // namespace engine
