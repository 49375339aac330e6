/*
 * Fetches texts in the player's language and puts arguments into their placeholders. Assign
 * decides which placeholder gets which argument, and GetString then builds the result in one pass.
 * The bonus functions turn an attribute's name into a row of the buff table, rewrite the amount in
 * the caller's arguments and end in GetString. The tables and the language come from LC_DBManager.
 */
#include "config/LC_DBHelper.h"

#include <algorithm>

#include "config/LC_DBManager.h"
#include "config/Languages.h"
#include "engine/codecs/Text.h"
#include "engine/codecs/Unicode.h"
#include "engine/core/Convert.h"
#include "protocol/Attribute.h"
#include "util/TimeText.h"
#include "util/UT_Math.h"

namespace {

// The first digit, 0, of each script that texts may be written in.
constexpr char16_t zeros[] = {u'0',   0x0660, 0x06F0, 0x07C0, 0x0966, 0x09E6, 0x0A66, 0x0AE6, 0x0B66, 0x0BE6,
                              0x0C66, 0x0CE6, 0x0D66, 0x0DE6, 0x0E50, 0x0ED0, 0x0F20, 0x1040, 0x1090, 0x17E0,
                              0x1810, 0x1946, 0x19D0, 0x1A80, 0x1A90, 0x1B50, 0x1BB0, 0x1C40, 0x1C50, 0xA620,
                              0xA8D0, 0xA900, 0xA9D0, 0xA9F0, 0xAA50, 0xABF0, 0xFF10};

bool IsDigit(char32_t character) {
  return std::ranges::any_of(zeros,
                             [=](char32_t zero) { return character >= zero && character < zero + 10; });
}

// The next "$", digits, "$" from a place on; empty at the end of the text.
std::string_view NextPlaceholder(std::string_view text, size_t from) {
  // After a "$" that opens no placeholder, the search goes on with the very next byte, so a "$"
  // that ended the attempt may open one itself: in "$a$1$" it finds "$1$".
  for (; (from = text.find('$', from)) != text.npos; ++from) {
    std::string_view rest = text.substr(from + 1);
    while (!rest.empty()) {
      const char32_t character = engine::TakeCharacter(rest);
      // The rest begins after the closing "$". In "a$12$b" the size is 6, the rest 1 and from 1,
      // which leaves the 4 bytes of "$12$".
      if (character == '$') return text.substr(from, text.size() - rest.size() - from);
      if (!IsDigit(character)) break;
    }
  }
  return {};
}

struct Filling {
  std::string_view placeholder;
  std::string_view argument;
};

// The results are views of the text and the arguments, so both must outlive them.
std::vector<Filling> Assign(std::string_view text, const std::vector<std::string>& arguments) {
  std::vector<Filling> fillings;
  size_t from = 0, next = 0;
  while (next < arguments.size()) {
    const std::string_view placeholder = NextPlaceholder(text, from);
    if (placeholder.empty()) break;
    from = placeholder.end() - text.begin();
    if (placeholder == "$$") continue;
    if (std::ranges::find(fillings, placeholder, &Filling::placeholder) == fillings.end())
      fillings.push_back({placeholder, arguments[next]});
    // With the arguments a, b and c, "$2$ $1$ $2$ $3$" becomes "a b a $3$": the second "$2$" has
    // used up c.
    ++next;  // used up, even by a placeholder that has its argument already
  }
  return fillings;
}

// 250 is 2.5%.
std::string Percentage(std::string_view hundredths) {
  return engine::ToText(UT_Math::ParseFloat(hundredths) / 100) + "%";
}

}  // namespace

std::string LC_DBHelper::GetString(int32_t iID, const std::vector<std::string>& kArguments) {
  const std::string_view stored = TextsOf(LC_DBManager::m_iLanguageId).Text(*LC_DBManager::Instance(), iID);
  const std::vector<Filling> fillings = Assign(stored, kArguments);
  if (fillings.empty()) return std::string(stored);

  // In one pass, so that an argument that looks like a placeholder (a player may be called "$2$") stays.
  std::string text;
  for (size_t at = 0; at < stored.size();) {
    // At most one can match, whatever their order: each ends at its second "$", so none is the
    // beginning of another, not even "$1$" of "$12$".
    const auto filling = std::ranges::find_if(
        fillings, [&](const Filling& each) { return stored.substr(at).starts_with(each.placeholder); });
    if (filling == fillings.end()) {
      // Going byte by byte doesn't harm UTF-8, as "$" never occurs inside a longer character.
      text += stored[at++];
    } else {
      text += filling->argument;
      at += filling->placeholder.size();
    }
  }
  return text;
}

engine::Value LC_DBHelper::GetQualityString(int32_t iQuality) {
  if (iQuality < 1 || iQuality > 5) return {};
  // Qualities 1 to 5 have their texts in rows 44 to 48. A missing row gives an empty text, while a
  // quality out of range gives no value at all.
  const auto* row = LC_DBManager::Instance()->m_kCSVGameConfig->GetEntryPtr(43 + iQuality);
  return row ? GetString(row->ValueInt) : std::string();
}

int32_t LC_DBHelper::GetBuffCSVID(std::string_view kName) const {
  const engine::EnumInfo* types = engine::enumOf<Protocol::AtttibuteType>;
  const int64_t* value = types ? types->ValueOf(kName) : nullptr;
  return value ? static_cast<int32_t>(*value) : 0;
}

std::string LC_DBHelper::GetBuffName(std::string_view kName, std::vector<std::string>& kArguments) const {
  // The number of the attribute is also the ID of its row. An unknown name asks for row 0.
  const auto* buff = LC_DBManager::Instance()->m_kCSVBuff->GetEntryPtr(GetBuffCSVID(kName));
  if (!buff) return {};
  // Changes the caller's own list, so each call needs the plain amount again: a second one would
  // take "2.5%" for hundredths.
  if (buff->AdditionType == 1 && !kArguments.empty()) kArguments[0] = Percentage(kArguments[0]);
  return GetString(buff->LanguageID, kArguments);
}

std::string LC_DBHelper::GetBuffNameColor(std::string_view kName, std::string_view kColor,
                                          std::vector<std::string>& kArguments) const {
  const auto* buff = LC_DBManager::Instance()->m_kCSVBuff->GetEntryPtr(GetBuffCSVID(kName));
  if (!buff) return {};
  if (!kArguments.empty()) {
    std::string& amount = kArguments[0];
    // A percentage takes precedence over a duration. Durations are the one form that gets no
    // colour.
    const bool isDuration =
        buff->AdditionType != 1 && buff->ID == static_cast<int32_t>(Protocol::AtttibuteType::Talent16);
    if (isDuration) {
      amount = DurationText(UT_Math::ParseFloat(amount));
    } else {
      // Before the colour is added, so that the percent sign is coloured along with the number.
      if (buff->AdditionType == 1) amount = Percentage(amount);
      amount = engine::Concat("<color=#", kColor, ">", amount, "</color>");
    }
  }
  return GetString(buff->LanguageID, kArguments);
}
