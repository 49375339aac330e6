#include <gtest/gtest.h>

#include "util/UT_Math.h"

namespace {

using engine::Vector2;
using engine::Vector3;

TEST(MathHelper, ReadsAsMuchOfANumberAsThereIs) {
  const std::pair<const char*, float> floats[] = {
      {"1e5", 1.0f},       {"1e+5", 1e5f}, {"1e-5", 1e-5f}, {"1e05", 1e5f}, {"x=2.5", 2.5f}, {"-.5", -0.5f},
      {"-12.25", -12.25f}, {"", 0.0f},     {"none", 0.0f},  {"--5", 0.0f},  {"3.", 3.0f},    {"1e", 1.0f}};
  for (const auto& [text, number] : floats)
    EXPECT_FLOAT_EQ(UT_MathHelper::StringToFloat(text), number) << text;
  const std::pair<const char*, int> integers[] = {{"12ab", 12}, {"-7", -7}, {"-", 0}, {" 5", 0}, {"", 0}};
  for (const auto& [text, number] : integers) EXPECT_EQ(UT_MathHelper::StringToInt(text), number) << text;

  for (const char* text : {"x", "", "-1", "1.5", "99999999999999999999"})
    EXPECT_EQ(UT_Math::ParseULong(text), 0u) << text;
  EXPECT_EQ(UT_Math::ParseInt(" -12 "), -12);
  EXPECT_EQ(UT_Math::ParseFloat("1.5e2"), 150);
}

TEST(Math, ShapesOverlapOnTheGround) {
  const auto circle = [](Vector3 center, float radius) {
    UT_Shape_Circle shape;
    shape.kCenter = center;
    shape.fRadius = radius;
    return shape;
  };
  EXPECT_TRUE(UT_Math::TestShapeCollision(circle({0, 9, 0}, 3), circle({3, 0, 4}, 2.1f)));
  EXPECT_FALSE(UT_Math::TestShapeCollision(circle({0, 0, 0}, 3), circle({3, 0, 4}, 2)));

  UT_Shape_Fan fan;
  fan.kAxis = Vector3::Forward();
  fan.fRadius = 10;
  fan.fAngle = 90;
  EXPECT_TRUE(UT_Math::TestShapeCollision(fan, circle({4, 0, 5}, 1)));
  EXPECT_FALSE(UT_Math::TestShapeCollision(fan, circle({5, 0, 4}, 3))) << "its centre lies outside the angle";
  EXPECT_FALSE(UT_Math::TestShapeCollision(fan, circle({0, 0, 11}, 1)));
  fan.fAngle = 16;
  EXPECT_FALSE(UT_Math::TestShapeCollision(fan, circle({0, 0, 5}, 1))) << "too narrow to hit anything";

  UT_Shape_Rect rect;
  rect.kAxis = Vector3::Right();
  rect.fHalfWidth = 1;
  rect.fHalfHeight = 5;
  EXPECT_TRUE(UT_Math::TestShapeCollision(rect, circle({10.5f, 0, 1.5f}, 1)));
  EXPECT_FALSE(UT_Math::TestShapeCollision(rect, circle({11, 0, 0}, 1)));
  EXPECT_FALSE(UT_Math::TestShapeCollision(rect, circle({5, 0, 2}, 1)));
}

TEST(Math, SegmentsCrossOnlyInside) {
  EXPECT_TRUE(UT_Math::Intersect({{0, 0}, {1, 1}}, {{0, 1}, {1, 0}}));
  EXPECT_FALSE(UT_Math::Intersect({{0, 0}, {1, 1}}, {{1, 1}, {2, 0}}));
  EXPECT_FALSE(UT_Math::Intersect({{0, 0}, {1, 1}}, {{0, 1}, {1, 2}}));
}

TEST(Math, RangesBitsAnglesAndSteps) {
  EXPECT_EQ(UT_Math::ComputeLineLengthXY({0, 5, 0}, {3, -2, 4}), 5);
  EXPECT_TRUE(UT_Math::GetDigitalOnBinaryPos(5, 2));
  for (const int place : {1, 32, -1}) EXPECT_FALSE(UT_Math::GetDigitalOnBinaryPos(5, place));
  uint32_t changed = 0;
  EXPECT_TRUE(UT_Math::SetDigitalOnBinaryPos(5, 1, true, changed));
  EXPECT_EQ(changed, 7u);
  EXPECT_TRUE(UT_Math::SetDigitalOnBinaryPos(5, 2, false, changed));
  EXPECT_EQ(changed, 1u);
  EXPECT_FALSE(UT_Math::SetDigitalOnBinaryPos(5, 32, true, changed));
  EXPECT_EQ(changed, 5u);
  EXPECT_FALSE(UT_Math::InRange(5, 5, 10, false, true));
  EXPECT_TRUE(UT_Math::InRange(10, 5, 10, false, true));
  EXPECT_TRUE(UT_Math::InRange(5.0f, 5.0f, 10.0f, true, false));

  EXPECT_FLOAT_EQ(UT_Math::SignedVectorAngle(Vector3::Forward(), Vector3::Right(), Vector3::Up()), 90);
  EXPECT_FLOAT_EQ(UT_Math::SignedVectorAngle(Vector3::Right(), Vector3::Forward(), Vector3::Up()), -90);
  EXPECT_EQ(UT_Math::SignedVectorAngle({}, Vector3::Forward(), Vector3::Up()), 0);

  const Vector2 step = MathUtil::MoveTowards2({0, 0}, {3, 4}, 2);
  EXPECT_FLOAT_EQ(step.x, 1.2f);
  EXPECT_FLOAT_EQ(step.y, 1.6f);
  EXPECT_EQ(MathUtil::MoveTowards2({0, 0}, {3, 4}, 5), Vector2(3, 4));
  for (const Vector3& n : {Vector3(0, 0, 1), Vector3(1, 0, 0), Vector3(0.6f, 0, 0.8f)}) {
    EXPECT_NEAR(Dot(MathUtil::OrthoNormalVectorFast(n), n), 0, 1e-6f);
    EXPECT_NEAR(MathUtil::OrthoNormalVectorFast(n).Length(), 1, 1e-6f);
  }
}

}  // namespace
