#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>

// Forbidden words as a tree: each path spells the beginning of one. Texts are read in small letters of normal
// width and in simplified Chinese; positions and lengths count 16-bit units.
struct FilterKeyWordsNode {
  std::map<char16_t, std::unique_ptr<FilterKeyWordsNode>> Child;
  bool IsEnd = false;  // of a word

  static std::u16string Translation(std::u16string_view src);

  void Insert(std::u16string_view word);
  // From start to length, in order. Punctuation and blanks within a word are passed over, unless the word has
  // them itself.
  std::map<int32_t, int32_t> Find(std::u16string_view text) const;

 private:
  const FilterKeyWordsNode* Next(char16_t unit) const;
  // Of the word at the beginning of the text, or 0. A word's own blanks and punctuation count, or are passed
  // over like all others.
  size_t LengthOfWord(std::u16string_view units, bool hasOwnBlanks) const;
};
