// Times and amounts as texts.
#include <algorithm>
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

// Numbers of this size are whole, and far from what any time is.
static float Bounded(float seconds) {
  return std::min(seconds, 1e9f);
}

std::string UI_Helper::GetTimeStringLanguage(float leftTime) {
  sStringBuilder.clear();
  if (!(leftTime > 0)) return {};
  leftTime = Bounded(leftTime);
  const int days = static_cast<int>(leftTime / 86400);
  const float ofDay = leftTime - static_cast<float>(days * 86400);
  const int hours = static_cast<int>(ofDay / 3600);
  const int minutes = static_cast<int>((ofDay - static_cast<float>(hours * 3600)) / 60);
  for (const auto& [amount, text] : {std::pair(days, 20001791), {hours, 20001025}, {minutes, 10000286}})
    if (amount) sStringBuilder += LC_DBHelper::GetString(text, {ToText(amount)});
  return sStringBuilder;
}

std::string UI_Helper::GetServerProtectionTime(float leftTime) {
  if (!(leftTime > 0)) return sStringBuilder = "0d";
  leftTime = Bounded(leftTime);
  for (const auto& [length, unit] : {std::pair(86400.0f, "d"), {3600.0f, "h"}, {60.0f, "m"}})
    if (leftTime >= length) return sStringBuilder = Concat(static_cast<int>(leftTime / length), unit);
  return sStringBuilder = Concat(static_cast<int>(leftTime), "s");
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

std::string UI_Helper::GetAssetCount(float fAssetCount) {
  if (!(fAssetCount > 0)) return "0";
  constexpr float limit = 0x1p64f;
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
std::string UI_Helper::FormatText(int32_t iContent, int32_t iType) {
  return FormatText(ToText(iContent), iType);
}
