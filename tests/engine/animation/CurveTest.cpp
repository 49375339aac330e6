/*
 * Checks curves and gradients at single moments, and that they can be read from plain values.
 * Outside the keys both hold the first or last value; between them a curve bends by its slopes and
 * a gradient blends evenly.
 */
#include <gtest/gtest.h>

#include "engine/animation/Classes.h"
#include "engine/animation/Curve.h"
#include "engine/animation/Gradient.h"

namespace engine {
namespace {

Value Numbers(std::initializer_list<float> numbers) {
  return Value(Value::List(numbers.begin(), numbers.end()));
}

TEST(CurveTest, IsSmoothBetweenKeysAndHeldOutside) {
  const Curve usual;
  EXPECT_EQ(usual.At(-1), 0);
  // The default curve is 3t² - 2t³, which is 0.1875 - 0.03125 at a quarter.
  EXPECT_FLOAT_EQ(usual.At(0.25f), 0.15625f);
  EXPECT_FLOAT_EQ(usual.At(0.5f), 0.5f);
  EXPECT_EQ(usual.At(7), 1);
  // Keys are sorted by time. Halfway, the mean of 0 and 10 is 5, and the slope of 5 at the start
  // adds 2 seconds * 5 * 0.125.
  const Curve steep({{2, 10, 0, 0}, {0, 0, 0, 5}});
  EXPECT_EQ(steep.Keys().front().time, 0);
  EXPECT_FLOAT_EQ(steep.At(1), 5 + 2 * 5 * 0.125f);
  // Of two keys at one time the later one holds.
  EXPECT_EQ(Curve({{1, 3}, {1, 4}}).At(1), 4);
  EXPECT_EQ(Curve(std::vector<Curve::Key>()).At(1), 0);
}

TEST(CurveTest, IsWrittenAsPointsOrKeys) {
  RegisterAnimationClasses();
  // Bare points are joined by straight lines, so 2.5 lies three quarters of the way down from 2 to
  // 0.
  const auto lines = FromValue<Curve>(Value(Value::List{Numbers({0, 0}), Numbers({1, 2}), Numbers({3, 0})}));
  EXPECT_FLOAT_EQ(lines.At(0.25f), 0.5f);
  EXPECT_FLOAT_EQ(lines.At(2.5f), 0.5f);
  const Value key(Value::Map{{"time", 1}, {"value", 5}});
  EXPECT_EQ(FromValue<Curve>(Value(Value::Map{{"keys", Value(Value::List{key})}})), Curve({{1, 5}}));
  EXPECT_EQ(FromValue<Curve>(ToValue(lines)), lines);
}

TEST(GradientTest, BlendsColoursAndOpacityApart) {
  RegisterAnimationClasses();
  EXPECT_EQ(Gradient().At(0.5f), Color::White());
  const Value black(Value::Map{{"time", 0}, {"color", Numbers({0, 0, 0})}});
  const Value red(Value::Map{{"time", 1}, {"color", Numbers({1, 0, 0})}});
  const Value clear(Value::Map{{"time", 0.5}, {"alpha", 0}});
  const Value full(Value::Map{{"time", 1}, {"alpha", 1}});
  const auto gradient = FromValue<Gradient>(Value(
      Value::Map{{"colors", Value(Value::List{red, black})}, {"alphas", Value(Value::List{clear, full})}}));
  // Colours and opacities have keys of their own: at 0.25 red is a quarter up, while opacity is
  // still held at its first key's 0.
  EXPECT_EQ(gradient.At(0.25f), (Color{0.25f, 0, 0, 0}));
  EXPECT_EQ(gradient.At(0.75f), (Color{0.75f, 0, 0, 0.5f}));
  EXPECT_EQ(gradient.At(2), (Color{1, 0, 0, 1}));
}

}  // namespace
}  // namespace engine
