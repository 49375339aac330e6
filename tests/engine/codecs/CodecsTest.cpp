/*
 * Checks the conversions between bytes and text: Unicode, MD5, Base64, compression, GBK, colors
 * and JSON. Most converters are run in both directions, and then given damaged input to pin down
 * how each one fails. Some put a replacement mark into the result, some return an empty optional,
 * and the unpackers and the JSON reader throw. Packed data and JSON also have limits on how much
 * they may grow.
 */
#include <gmock/gmock.h>

#include "engine/codecs/Base64.h"
#include "engine/codecs/ColorText.h"
#include "engine/codecs/Compression.h"
#include "engine/codecs/Gbk.h"
#include "engine/codecs/Hash.h"
#include "engine/codecs/Json.h"
#include "engine/codecs/Unicode.h"

namespace engine {
namespace {

TEST(Unicode, CountsAndConvertsIn16BitUnits) {
  // The first three characters take one unit each and the last one a surrogate pair, which makes
  // 5.
  const std::string text = "a\u00E9\u738B\U0001F600";
  EXPECT_EQ(Utf16Length(text), 5u);
  EXPECT_EQ(ToUtf16(text), u"a\u00E9\u738B\U0001F600");
  EXPECT_EQ(ToUtf8(ToUtf16(text)), text);
}

TEST(Unicode, DamagedTextStaysHarmless) {
  // Each byte that can't be used gives its own mark, so a sequence cut after two bytes gives two,
  // and the sound character after it is kept. The other cases are overlong forms, a surrogate and
  // a value above U+10FFFF, which UTF-8 forbids even though the bytes look well formed.
  const std::pair<std::string, const char16_t*> cases[] = {
      {"\x80x", u"\uFFFDx"},          // a rest without its beginning
      {"\xE7\x8E", u"\uFFFD\uFFFD"},  // cut short
      {"\xE7\x8Ex", u"\uFFFD\uFFFDx"},
      {"\xC0\xAF", u"\uFFFD\uFFFD"},  // a "/" in disguise
      {"\xE0\x80\xAF", u"\uFFFD\uFFFD\uFFFD"},
      {"\xED\xA0\x80", u"\uFFFD\uFFFD\uFFFD"},  // half of a pair
      {"\xF4\x90\x80\x80", u"\uFFFD\uFFFD\uFFFD\uFFFD"},
      {"\xFF", u"\uFFFD"},
  };
  for (const auto& [bytes, units] : cases) EXPECT_EQ(ToUtf16(bytes), units) << HexText(bytes);
  // A low half without a high one before it, and a high half at the end of the text.
  const char16_t halves[] = {0xDC00, 'a', 0xD800, 0};
  EXPECT_EQ(ToUtf8(halves), "\uFFFDa\uFFFD");
}

TEST(Hash, GivesLowerCaseDigits) {
  EXPECT_EQ(Md5Text(""), "d41d8cd98f00b204e9800998ecf8427e");
  EXPECT_EQ(Md5Text("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
}

TEST(Base64, GoesBothWays) {
  // The bytes FB FF FE split into the six-bit values 62, 63, 63 and 62, so both signs of the
  // alphabet appear. The zero bytes are built by count, as a literal would end at the first of
  // them.
  for (const auto& [bytes, text] : {std::pair<std::string, std::string>{"", ""},
                                    {"\x08\x2A", "CCo="},
                                    {"f", "Zg=="},
                                    {"\xFB\xFF\xFE", "+//+"},
                                    {std::string(2, '\0'), "AAA="}}) {
    EXPECT_EQ(ToBase64(bytes), text);
    EXPECT_EQ(FromBase64(text), bytes);
  }
  // Reading is strict: missing or misplaced padding, white space, foreign signs and data after the
  // padding are all refused.
  for (const char* damaged : {"CCo", "CC=o", "C C=", "====", "CCo*", "\nCCo", "AAA=AAA="})
    EXPECT_FALSE(FromBase64(damaged)) << damaged;
}

TEST(Compression, UnpacksInStepsWhatWasPacked) {
  std::string bytes;
  for (int i = 0; i < 60000; ++i) bytes += ToText(i * 7919 % 10007);
  for (const Packing packing : {Packing::Gzip, Packing::Brotli}) {
    const std::string packed = Pack(packing, bytes);
    EXPECT_LT(packed.size(), bytes.size());
    EXPECT_EQ(Unpack(packing, packed, bytes.size()), bytes);
    EXPECT_EQ(Unpack(packing, Pack(packing, ""), 0), "");

    std::string unpacked;
    // The second argument is the most that may come out. Pieces reach the callback as they are
    // unpacked, and Finish is called once all input has been fed.
    Unpacker unpacker(packing, bytes.size());
    for (size_t i = 0; i < packed.size(); i += 1000)
      unpacker.Feed(std::string_view(packed).substr(i, 1000),
                    [&](std::string_view piece) { unpacked += piece; });
    unpacker.Finish();
    EXPECT_EQ(unpacked, bytes);
  }
}

TEST(Compression, RefusesDamagedAndOversizedData) {
  const std::string bytes(1000000, 'x');
  for (const Packing packing : {Packing::Gzip, Packing::Brotli}) {
    const std::string packed = Pack(packing, bytes);
    // The limit is one byte too small. The next lines cut off the last packed byte and add one
    // after the end; both count as damage.
    EXPECT_THROW(Unpack(packing, packed, bytes.size() - 1), std::runtime_error);
    EXPECT_THROW(Unpack(packing, packed.substr(0, packed.size() - 1), bytes.size()), std::runtime_error);
    EXPECT_THROW(Unpack(packing, packed + "!", bytes.size()), std::runtime_error);
    EXPECT_THROW(Unpack(packing, "no packed data at all", 100), std::runtime_error);
  }
}

TEST(Gbk, GoesBothWaysAndMarksWhatItCantConvert) {
  EXPECT_EQ(GbkToUtf8("ID,\xD6\xD0\xCE\xC4\r\n"), "ID,\u4E2D\u6587\r\n");
  EXPECT_EQ(Utf8ToGbk("\u4E2D\u6587!"), "\xD6\xD0\xCE\xC4!");
  // FF begins no character and the final D6 lacks its second byte. GBK has no replacement
  // character, so the other direction writes a question mark.
  EXPECT_EQ(GbkToUtf8("x\xFFy\xD6"), "x\uFFFDy\uFFFD");
  EXPECT_EQ(Utf8ToGbk("x\U0001F600y"), "x?y");
}

TEST(ColorText, ReadsWhatHtmlWrites) {
  EXPECT_EQ(ReadColor("#ff0000"), (Color{1, 0, 0, 1}));
  // The alpha digits 33 are 51, and 51 / 255 is 0.2. In the short forms each digit stands for two
  // equal ones, so 0f03 means 00FF0033.
  EXPECT_EQ(ReadColor("#00FF0033"), (Color{0, 1, 0, 0.2f}));
  EXPECT_EQ(ReadColor("#F80"), ReadColor("#FF8800"));
  EXPECT_EQ(ReadColor("#0f03"), ReadColor("#00FF0033"));
  EXPECT_EQ(ReadColor("Red"), ReadColor("#FF0000"));
  for (const char* text : {"", "#", "ff0000", "#ff", "#ff00f", "redd", "#ff00zz", "#-f0000", "#ff000000f"})
    EXPECT_FALSE(ReadColor(text)) << text;
  // A half becomes 127.5 and rounds up to 80 in hexadecimal, -1 is clamped to 0, and alpha is left
  // out.
  EXPECT_EQ(ColorDigits({1, 0.5f, -1, 0}), "FF8000");
}

TEST(Json, KeepsOrderAndReadsNumbersGivenAsText) {
  // The big number is 2^53 + 1, which a double can't hold, so it comes back intact only if it is
  // kept as an integer.
  const Json json =
      ReadJson(R"({"z": "12", "a": 12.0, "m": true, "big": 9007199254740993, "no": null, "o": {}})");
  EXPECT_EQ(WriteJson(json), R"({"z":"12","a":12.0,"m":true,"big":9007199254740993,"no":null,"o":{}})");
  EXPECT_EQ(NumberOf<int32_t>(json.at("z")), 12);
  EXPECT_EQ(NumberOf<int32_t>(json.at("a")), 12);
  EXPECT_EQ(NumberOf<int64_t>(json.at("big")), 9007199254740993);
  EXPECT_FALSE(NumberOf<int32_t>(json.at("big")));
  EXPECT_FALSE(NumberOf<int32_t>(json.at("m")));
  EXPECT_EQ(TextOf(json.at("m")), "True");
  EXPECT_EQ(TextOf(json.at("no")), "");
  EXPECT_THROW(json.at("missing"), std::exception);
  EXPECT_THROW(TextOf(json.at("o")), std::exception);
  EXPECT_THROW(ReadJson("{\"a\": "), std::exception);
  EXPECT_EQ(WriteJson(Json("\xFF")), "\"\uFFFD\"");
}

TEST(Json, RefusesWhatIsNestedTooDeeplyOrHasTooManyValues) {
  const auto nested = [](size_t depth) { return std::string(depth, '[') + std::string(depth, ']'); };
  // The outer list adds one level, so both halves reach the permitted 256. Two of them side by
  // side show that closed lists no longer count.
  EXPECT_NO_THROW(ReadJson("[" + nested(255) + "," + nested(255) + "]"));
  // Brackets within a string aren't nesting, and the escaped quote doesn't end that string. In the
  // key further down the backslash itself is escaped, so there the quote does end it.
  EXPECT_NO_THROW(ReadJson(R"(["\")" + nested(300) + R"("])"));
  EXPECT_THROW(ReadJson(nested(257)), std::runtime_error);
  EXPECT_THROW(ReadJson(R"({"a\\": )" + nested(200'000) + R"(, "b": 1})"), std::runtime_error);

  // Each value takes two characters, which makes about 1.25 million of them. The same characters
  // within a string are a single value and pass.
  std::string numbers = "[0";
  while (numbers.size() < 2'500'000) numbers += ",0";
  EXPECT_THROW(ReadJson(numbers + "]"), std::runtime_error);
  EXPECT_NO_THROW(ReadJson("[\"" + numbers + "\"]"));
}

}  // namespace
}  // namespace engine
