#include "util/UT_Helper.h"

#include <array>
#include <cmath>
#include <stdexcept>

#include "config/Database.h"
#include "engine/codecs/Text.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Log.h"
#include "util/UT_Math.h"

namespace {

// The components of a vector, or none when there are more or fewer.
template <class T, size_t count>
bool ReadComponents(std::string_view text, std::array<T, count>& components) {
  const std::vector<std::string_view> parts = engine::Split(text, ' ');
  if (parts.size() != count) return false;
  for (size_t i = 0; i < count; ++i) components[i] = engine::ParseNumber<T>(parts[i]);
  return true;
}

template <class F>
auto ReadEach(std::string_view text, char separator, const F& read) {
  std::vector<std::invoke_result_t<F, std::string_view>> items;
  for (const std::string_view part : engine::Split(text, separator)) items.push_back(read(part));
  return items;
}

std::string TextOf(const engine::Value& value) {
  if (value.IsText()) return value.Text();
  if (const bool* flag = value.As<bool>()) return engine::ToText(*flag);
  if (const double* number = value.As<double>()) return engine::ToText(*number);
  if (const uint64_t* number = value.As<uint64_t>()) return engine::ToText(*number);
  return engine::ToText(value.Integer());
}

}  // namespace

UT_Helper::Texts UT_Helper::ParseKeyValue(std::string_view kContent, char split) {
  Texts texts;
  for (const std::string_view entry : engine::Split(kContent, split)) {
    const auto parts = engine::Split(entry, '=');
    if (parts.size() != 2) {
      Log(LogLevel::LL_ERROR, engine::Concat("Parse Error with: ", kContent));
      break;
    }
    if (!texts.Add(std::string(parts[0]), std::string(parts[1]))) {
      Log(LogLevel::LL_ERROR, engine::Concat("Parse Error with Duplicate Key: ", kContent));
      break;
    }
  }
  return texts;
}

UT_Helper::Texts UT_Helper::ParseParameterDic(std::string_view kContent) {
  Texts texts;
  for (const std::string_view entry : engine::Split(kContent, ';')) {
    const auto parts = engine::Split(entry, '=');
    if (parts.size() == 2) texts.Set(std::string(parts[0]), std::string(parts[1]));
  }
  return texts;
}

std::vector<std::pair<std::string, std::vector<std::string>>> UT_Helper::ParseParameterList(
    std::string_view kContent) {
  std::vector<std::pair<std::string, std::vector<std::string>>> list;
  for (const std::string_view entry : engine::Split(kContent, ';')) {
    if (entry.empty()) continue;
    const auto parts = engine::Split(entry, '=');
    if (parts.size() != 2) {
      Log(LogLevel::LL_ERROR, engine::Concat("Parse Error with: ", kContent));
      break;
    }
    const auto values = engine::Split(parts[1], '|');
    list.emplace_back(parts[0], std::vector<std::string>(values.begin(), values.end()));
  }
  return list;
}

std::shared_ptr<Protocol::ST_Vector2Int_PB> UT_Helper::ParseVectorInt2Parameter(
    std::string_view ParameterList) {
  auto vector = std::make_shared<Protocol::ST_Vector2Int_PB>();
  if (std::array<int32_t, 2> parts; ReadComponents(ParameterList, parts)) {
    vector->X = parts[0];
    vector->Y = parts[1];
  }
  return vector;
}

std::shared_ptr<Protocol::ST_Vector3Int_PB> UT_Helper::ParseVectorInt3Parameter(
    std::string_view ParameterList) {
  auto vector = std::make_shared<Protocol::ST_Vector3Int_PB>();
  if (std::array<int32_t, 3> parts; ReadComponents(ParameterList, parts)) {
    vector->X = parts[0];
    vector->Y = parts[1];
    vector->Z = parts[2];
  }
  return vector;
}

std::shared_ptr<Protocol::ST_Vector4Int_PB> UT_Helper::ParseVectorInt4Parameter(
    std::string_view ParameterList) {
  auto vector = std::make_shared<Protocol::ST_Vector4Int_PB>();
  if (std::array<int32_t, 4> parts; ReadComponents(ParameterList, parts)) {
    vector->X = parts[0];
    vector->Y = parts[1];
    vector->Z = parts[2];
    vector->W = parts[3];
  }
  return vector;
}

engine::Vector3 UT_Helper::ParseVector3Parameter(std::string_view ParameterList) {
  std::array<float, 3> parts;
  return ReadComponents(ParameterList, parts) ? engine::Vector3(parts[0], parts[1], parts[2])
                                              : engine::Vector3();
}

UT_Helper::Messages<Protocol::ST_Vector2Int_PB> UT_Helper::ParseVectorInt2List(
    std::string_view ParameterList) {
  return ReadEach(ParameterList, '|', ParseVectorInt2Parameter);
}

UT_Helper::Messages<Protocol::ST_Vector3Int_PB> UT_Helper::ParseVectorInt3List(
    std::string_view ParameterList) {
  return ReadEach(ParameterList, '|', ParseVectorInt3Parameter);
}

UT_Helper::Messages<Protocol::ST_Vector4Int_PB> UT_Helper::ParseVectorInt4List(
    std::string_view ParameterList) {
  return ReadEach(ParameterList, '|', ParseVectorInt4Parameter);
}

std::vector<engine::Vector3> UT_Helper::ParseVector3List(std::string_view ParameterList) {
  return ReadEach(ParameterList, '|', ParseVector3Parameter);
}

void UT_Helper::AddVectorInt2List(const Messages<Protocol::ST_Vector2Int_PB>& kInput,
                                  Messages<Protocol::ST_Vector2Int_PB>& kOutPut) {
  kOutPut.insert(kOutPut.end(), kInput.begin(), kInput.end());
}

std::vector<int32_t> UT_Helper::ParseIntArray(std::string_view kParameter, char splitor) {
  return ReadEach(kParameter, splitor, UT_Math::ParseInt);
}

std::vector<int32_t> UT_Helper::ParseIntList(std::string_view kParameter, char splitor) {
  return ReadEach(kParameter, splitor, UT_Math::ParseInt);
}

std::vector<uint32_t> UT_Helper::ParseUIntList(std::string_view kParameter, char splitor) {
  return ReadEach(kParameter, splitor, UT_Math::ParseUInt);
}

std::vector<float> UT_Helper::ParseFloatList(std::string_view kParameter, char splitor) {
  return ReadEach(kParameter, splitor, UT_Math::ParseFloat);
}

std::vector<std::string> UT_Helper::ParseDataToStringList(std::string_view kSourceCode) {
  return ReadEach(kSourceCode, ' ', [](std::string_view part) { return std::string(part); });
}

uint64_t UT_Helper::ParseVersionText(std::string_view kVersion) {
  const auto parts = ReadEach(kVersion, '.', UT_Math::ParseULong);
  if (parts.size() < 3) return 0;
  return parts[0] * 10000000 + parts[1] * 100000 + parts[2] * 1000 + (parts.size() > 3 ? parts[3] * 10 : 0);
}

int32_t UT_Helper::GetVersion(std::string_view kBytes) {
  if (kBytes.size() < 4) throw std::out_of_range("a value without its version");
  uint32_t version = 0;
  for (int i = 0; i < 4; ++i) version = version << 8 | static_cast<uint8_t>(kBytes[i]);
  return static_cast<int32_t>(version);
}

std::string UT_Helper::GetRealBytes(std::string_view kBytes) {
  return std::string(kBytes.substr(4));
}

std::vector<uint8_t> UT_Helper::Int64ToLuaTable(int64_t llValue) {
  std::vector<uint8_t> bits(64);
  for (int i = 0; i < 64; ++i) bits[i] = static_cast<uint64_t>(llValue) >> i & 1;
  return bits;
}

int64_t UT_Helper::LuaTableToInt64(const std::vector<double>& kLuaTable) {
  if (kLuaTable.size() > 64) throw std::out_of_range("more than 64 bits");
  std::array<int, 8> bytes{};
  for (size_t i = 0; i < kLuaTable.size(); ++i) {
    const double bit = std::nearbyint(kLuaTable[i]);
    if (!(bit >= 0 && bit <= 255)) throw std::out_of_range("a bit that is no byte");
    bytes[i / 8] += static_cast<int>(bit) << i % 8;
  }
  uint64_t value = 0;
  for (int i = 0; i < 8; ++i) {
    if (bytes[i] > 255) throw std::out_of_range("bits that fill more than a byte");
    value |= static_cast<uint64_t>(bytes[i]) << 8 * i;
  }
  return static_cast<int64_t>(value);
}

std::string UT_Helper::GetStringFromDB(int nColumnIndex, const DatabaseReader& kDataReader) {
  std::string text;
  try {
    text = kDataReader.GetText(nColumnIndex);
  } catch (const DatabaseError&) {
    engine::Log::Error("GetStringFromDB error, Please fix it!");
  }
  if (!ms_Polluters.empty())
    for (size_t i = 0; i < text.size(); ++i) text[i] ^= ms_Polluters[i % ms_Polluters.size()];
  return text;
}

engine::Value UT_Helper::AppendString(const engine::Value& args) {
  if (args.IsNone()) return {};
  std::string text;
  for (const engine::Value& argument : args.Items())
    if (!argument.IsNone()) text += TextOf(argument);
  return text;
}

std::string UT_Helper::MatchString(std::string_view kInput, std::string_view kStandard, int num) {
  std::string matching;
  while (!kInput.empty() && num > 0) {
    std::string character;
    engine::AppendCharacter(character, engine::TakeCharacter(kInput));
    if (kStandard.find(character) == kStandard.npos) continue;
    matching += character;
    --num;
  }
  return matching;
}

std::string UT_Helper::TrimString(std::string_view InputStr, std::string_view trimType) {
  if (trimType == "TrimStart" || trimType == "Trim")
    InputStr.remove_prefix(std::min(InputStr.find_first_not_of(' '), InputStr.size()));
  if (trimType == "TrimEnd" || trimType == "Trim")
    InputStr = InputStr.substr(0, InputStr.find_last_not_of(' ') + 1);
  return std::string(InputStr);
}

void UT_Helper::Log(LogLevel eLogLevel, std::string_view kLog) {
  if (eLogLevel == LogLevel::LL_WARNING) engine::Log::Warning(kLog);
  if (eLogLevel == LogLevel::LL_ERROR) engine::Log::Error(kLog);
}
