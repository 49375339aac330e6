#include "ui/widgets/FilterKeyWordsNode.h"

#include <unordered_map>

#include "ui/widgets/ChineseForms.h"

static std::unordered_map<char16_t, char16_t> ReadForms() {
  std::unordered_map<char16_t, char16_t> forms;
  for (size_t i = 0; i < TraditionalChinese.size(); ++i)
    forms.emplace(TraditionalChinese[i], SimplifiedChinese[i]);
  return forms;
}

std::u16string FilterKeyWordsNode::Translation(std::u16string_view src) {
  static const std::unordered_map<char16_t, char16_t> TranslationChinese = ReadForms();
  std::u16string text(src);
  for (char16_t& unit : text) {
    if (unit >= 0xFF01 && unit <= 0xFF5E) unit -= 0xFEE0;  // of full width
    if (unit >= u'A' && unit <= u'Z') unit += u'a' - u'A';
    if (unit <= 0x4E00 || unit >= 0x9FFF) continue;
    if (const auto form = TranslationChinese.find(unit); form != TranslationChinese.end())
      unit = form->second;
  }
  return text;
}

void FilterKeyWordsNode::Insert(std::u16string_view word) {
  if (word.empty()) return;
  FilterKeyWordsNode* node = this;
  for (const char16_t unit : Translation(word)) {
    auto& child = node->Child[unit];
    if (!child) child = std::make_unique<FilterKeyWordsNode>();
    node = child.get();
  }
  node->IsEnd = true;
}

const FilterKeyWordsNode* FilterKeyWordsNode::Next(char16_t unit) const {
  const auto child = Child.find(unit);
  return child == Child.end() ? nullptr : child->second.get();
}

// ASCII other than digits and letters.
static bool IsSkipped(char16_t unit) {
  return unit < u'0' || (unit > u'9' && unit < u'A') || (unit > u'Z' && unit < u'a') ||
         (unit > u'z' && unit <= 0x7F);
}

std::map<int32_t, int32_t> FilterKeyWordsNode::Find(std::u16string_view text) const {
  std::map<int32_t, int32_t> found;
  const std::u16string units = Translation(text);
  const size_t end = units.size();
  for (size_t start = 0; start < end;) {
    while (start + 1 < end && !Next(units[start])) ++start;

    const FilterKeyWordsNode* node = this;
    size_t at = start;
    while (at < end) {
      // Some words have blanks and punctuation of their own.
      while (at > start && at + 1 < end && !node->IsEnd && IsSkipped(units[at]) && !node->Next(units[at]))
        ++at;
      const FilterKeyWordsNode* next = node->Next(units[at]);
      if (!next) break;
      node = next;
      ++at;
    }
    if (node->IsEnd) {
      found.emplace(static_cast<int32_t>(start), static_cast<int32_t>(at - start));
      start = at;
    } else {
      ++start;
    }
  }
  return found;
}
