/*
 * Pins down how numbers become text and are read back, and how texts are joined, filled, split and
 * replaced. ToText shortens, ExactText keeps enough digits to give the same number again, and
 * FixedText rounds to a set number of places. GroupedText works on the text that such a call
 * returns.
 */
#include <gmock/gmock.h>

#include <limits>

#include "engine/codecs/Text.h"

namespace engine {
namespace {

using testing::ElementsAre;

TEST(NumberText, HasSevenSignificantDigitsAndNoIdleZeros) {
  // Seven digits decide the form: 1234567 stays plain, while 12345678 is rounded and gets an
  // exponent. Floats of this size are whole numbers, so 9999999.6f is already 10000000 when it
  // arrives.
  const std::pair<float, const char*> cases[] = {
      {1.5f, "1.5"},          {12, "12"},
      {999.999f, "999.999"},  {0.1f + 0.2f, "0.3"},
      {-0.0f, "0"},           {0.0001f, "0.0001"},
      {1e-5f, "1E-05"},       {-1.25e-12f, "-1.25E-12"},
      {1234567, "1234567"},   {12345678, "1.234568E+07"},
      {9999999.6f, "1E+07"},  {std::numeric_limits<float>::max(), "3.402823E+38"},
      {std::nanf(""), "NaN"}, {-std::numeric_limits<float>::infinity(), "-Infinity"},
  };
  for (const auto& [value, text] : cases) EXPECT_EQ(ToText(value), text);
  EXPECT_EQ(ToText(0.1 + 0.2), "0.3");
  EXPECT_EQ(ToText(1e15), "1E+15");
}

TEST(NumberText, ExactFormReadsBackAsTheSameNumber) {
  EXPECT_EQ(ExactText(100000.0f), "100000");
  EXPECT_EQ(ExactText(0.1 + 0.2), "0.30000000000000004");
  for (const float value : {1.0f / 3, 16777216.0f, 117.74f, 1e-30f, -7.1e20f})
    EXPECT_EQ(ReadNumber<float>(ExactText(value)), value);
}

TEST(NumberText, FixedFormRoundsAHalfAwayFromZero) {
  // The double nearest to 2.675 lies slightly below it, so rounding the stored value would give
  // 2.67. The expected result follows the decimal digits instead.
  EXPECT_EQ(FixedText(2.675, 2), "2.68");
  EXPECT_EQ(FixedText(0.285f, 2), "0.29");
  EXPECT_EQ(FixedText(-2.25f, 3), "-2.250");
  // What rounds to zero loses its minus sign.
  EXPECT_EQ(FixedText(-0.001, 2), "0.00");
  EXPECT_EQ(FixedText(0.06, 1), "0.1");
  EXPECT_EQ(FixedText(99.96, 1), "100.0");
  EXPECT_EQ(FixedText(0.5, 0), "1");
  EXPECT_EQ(FixedText(1e21, 1), "1000000000000000000000.0");
}

TEST(NumberText, GroupsThousandsOfTheWholePartOnly) {
  EXPECT_EQ(GroupedText("1234567"), "1,234,567");
  EXPECT_EQ(GroupedText("-123"), "-123");
  EXPECT_EQ(GroupedText(FixedText(-1234.5, 4)), "-1,234.5000");
}

TEST(ReadNumber, TakesWholeTextsThatFitTheType) {
  EXPECT_EQ(ReadNumber<int32_t>(" +42\r"), 42);
  EXPECT_EQ(ReadNumber<int32_t>("-2147483648"), std::numeric_limits<int32_t>::min());
  EXPECT_EQ(ReadNumber<uint64_t>("18446744073709551615"), std::numeric_limits<uint64_t>::max());
  EXPECT_EQ(ReadNumber<float>("-1.5e2"), -150);
  // The text 2147483648 is one more than an int32_t holds; it is refused, not wrapped or clamped.
  for (const char* text : {"", " ", "+", "4.2", "1x", "+-1", "2147483648", "0x10"})
    EXPECT_FALSE(ReadNumber<int32_t>(text)) << text;
  EXPECT_FALSE(ReadNumber<uint32_t>("-1"));
  EXPECT_FALSE(ReadNumber<float>("1,5"));
  EXPECT_THROW(ParseNumber<int32_t>("x"), std::invalid_argument);
}

TEST(Text, JoinsAndFills) {
  const std::string name = "Ann";
  // The shifted number is too large for a signed 64-bit integer, so it must be written as
  // unsigned.
  EXPECT_EQ(Concat(name, ':', 7, "/", uint64_t(1) << 63, ' ', 0.5f, true),
            "Ann:7/9223372036854775808 0.5True");
  EXPECT_EQ(Format("{1} x {0}, {{0}} {", 3, "a"), "a x 3, {0} {");
  EXPECT_EQ(Format("{0}{2}{-1}{}", "a"), "a{2}{-1}{}") << "what can't be filled stays visible";
  // A list supplies the arguments one by one, and text that was filled in isn't searched for
  // places again.
  EXPECT_EQ(Format("{0}", std::vector<std::string>{"{0}"}), "{0}");
}

TEST(Text, SplitsTrimsAndReplaces) {
  EXPECT_THAT(Split("a;;b", ';'), ElementsAre("a", "", "b"));
  EXPECT_THAT(Split("", ';'), ElementsAre(""));
  EXPECT_EQ(Trim(" \ta b\r\n"), "a b");
  EXPECT_EQ(Trim("  "), "");
  // The replacement contains the pattern, so searching the result again would not end.
  EXPECT_EQ(ReplaceAll("$1$ and $1$", "$1$", "$1$!"), "$1$! and $1$!");
  EXPECT_EQ(ReplaceAll("abc", "", "x"), "abc");
  // Letters outside ASCII keep their case.
  EXPECT_EQ(LowerCase("UI/\u00C4X"), "ui/\u00C4x");
}

}  // namespace
}  // namespace engine
