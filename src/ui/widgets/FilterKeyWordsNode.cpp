#include "ui/widgets/FilterKeyWordsNode.h"

#include <algorithm>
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

size_t FilterKeyWordsNode::LengthOfWord(std::u16string_view units, bool hasOwnBlanks) const {
  const FilterKeyWordsNode* node = this;
  size_t at = 0;
  for (; at < units.size(); ++at) {
    const FilterKeyWordsNode* next = node->Next(units[at]);
    const bool isWithin = at > 0 && at + 1 < units.size() && !node->IsEnd;
    if (isWithin && IsSkipped(units[at]) && !(next && hasOwnBlanks)) continue;
    if (!next) break;
    node = next;
  }
  return node->IsEnd ? at : 0;
}

std::map<int32_t, int32_t> FilterKeyWordsNode::Find(std::u16string_view text) const {
  std::map<int32_t, int32_t> found;
  const std::u16string units = Translation(text);
  for (size_t start = 0; start < units.size();) {
    while (start + 1 < units.size() && !Next(units[start])) ++start;
    const auto rest = std::u16string_view(units).substr(start);
    size_t length = LengthOfWord(rest, true);
    if (length == 0) length = LengthOfWord(rest, false);
    if (length > 0) found.emplace(static_cast<int32_t>(start), static_cast<int32_t>(length));
    start += std::max<size_t>(length, 1);
  }
  return found;
}
