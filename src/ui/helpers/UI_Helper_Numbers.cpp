// Times and amounts as texts.
#include <cmath>
#include <cstdlib>

#include "config/LC_DBHelper.h"
#include "engine/codecs/Text.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Log.h"
#include "ui/helpers/UI_Helper.h"
#include "util/TimeText.h"

using engine::Concat;
using engine::ToText;
using ShowType = UI_TextThousandsSeparator::ShowType;

// ---------------------------------------------------------------- times

void UI_Helper::AppendTimeInt(int32_t value) {
  const std::string digits = ToText(std::abs(int64_t{value}));
  const std::string number = Concat(value < 0 ? "-" : "", digits.size() < 2 ? "0" : "", digits);
  m_buffer.assign(number.begin(), number.end());
  m_buffer.resize(64);
  m_bufferPos = static_cast<int32_t>(number.size());
  sStringBuilder += number;
}

void UI_Helper::AppendTimeChar(char16_t ch) {
  engine::AppendCharacter(sStringBuilder, ch);
}

std::string UI_Helper::GetTimeString(float leftTime) {
  return sStringBuilder = DurationText(leftTime);
}

std::string UI_Helper::GetTimeStringLanguage(float leftTime) {
  const Duration left(leftTime);
  sStringBuilder.clear();
  for (const auto& [amount, text] :
       {std::pair(left.days, 20001791), {left.hours, 20001025}, {left.minutes, 10000286}})
    if (amount) sStringBuilder += LC_DBHelper::GetString(text, {ToText(amount)});
  return sStringBuilder;
}

std::string UI_Helper::GetServerProtectionTime(float leftTime) {
  const Duration left(leftTime);
  for (const auto& [amount, unit] : {std::pair(left.days, "d"), {left.hours, "h"}, {left.minutes, "m"}})
    if (amount) return sStringBuilder = Concat(amount, unit);
  return sStringBuilder = leftTime > 0 ? Concat(left.seconds, "s") : "0d";
}

// ---------------------------------------------------------------- amounts

// Up to seven digits, and never a power of ten.
static std::string PlainText(float value) {
  return std::abs(value) < 1e7f ? ToText(value) : engine::FixedText(value, 0);
}

std::string UI_Helper::GetItemDesCount(float iAssetCount) {
  if (iAssetCount >= 1'000'000) return PlainText(iAssetCount / 1'000'000) + "M";
  if (iAssetCount >= 1000) return PlainText(iAssetCount / 1000) + "K";
  return PlainText(iAssetCount);
}

std::string UI_Helper::ParseValueToString(float fValue) {
  const std::string text = PlainText(fValue);
  const size_t point = text.find('.');
  if (point == std::string::npos) return text;
  return text.substr(0, text[point + 1] == '0' ? point : point + 2);
}

std::string UI_Helper::GetAssetCount(uint64_t iAssetCount) {
  struct Unit {
    uint64_t size;
    const char* letter;
  };
  static constexpr Unit units[]{
      {1'000'000'000'000, "T"}, {1'000'000'000, "G"}, {1'000'000, "M"}, {1000, "K"}};
  for (const Unit& unit : units)
    if (iAssetCount >= unit.size)
      return ParseValueToString(static_cast<float>(iAssetCount) / static_cast<float>(unit.size)) +
             unit.letter;
  return ToText(iAssetCount);
}

std::string UI_Helper::GetAssetCount(double fAssetCount) {
  if (!(fAssetCount > 0)) return "0";
  constexpr double limit = 0x1p64;
  return GetAssetCount(fAssetCount < limit ? static_cast<uint64_t>(fAssetCount) : UINT64_MAX);
}

std::string UI_Helper::FormatText(const std::string& kContent, ShowType eType) {
  if (kContent.find_first_of("KMGT") != std::string::npos) return kContent;
  const auto number = engine::ReadNumber<uint64_t>(engine::ReplaceAll(kContent, ",", ""));
  if (!number) {
    engine::Log::Error("Text content is not a Number or overflow.Content=" + kContent);
    return kContent;
  }
  if (eType == ShowType::ST_THOUSANDS_SEPARATOR) return engine::GroupedText(ToText(*number));
  if (eType == ShowType::ST_BYTE) return GetAssetCount(*number);
  return {};
}
std::string UI_Helper::FormatText(const std::string& kContent, int32_t iType) {
  return FormatText(kContent, static_cast<ShowType>(iType));
}
std::string UI_Helper::FormatText(int64_t iContent, int32_t iType) {
  return FormatText(ToText(iContent), iType);
}
