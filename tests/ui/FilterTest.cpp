#include <gmock/gmock.h>

#include "engine/codecs/Unicode.h"
#include "ui/widgets/ChineseForms.h"
#include "ui/widgets/FilterKeyWordsNode.h"

namespace {

using Spans = std::map<int32_t, int32_t>;

TEST(WordFilter, FindsWordsHoweverTheyAreWritten) {
  struct Case {
    std::vector<std::u16string> words;
    std::u16string text;
    Spans found;
  };
  const Case cases[] = {
      {{u"ab", u"abcd"}, u"abcd", {{0, 4}}},
      {{u"ab", u"abcd"}, u"ab!", {{0, 2}}},
      {{u"ab", u"abcd"}, u"xx ab", {{3, 2}}},
      {{u"ab", u"abcd"}, u"abcx", {}},  // only the longest way counts
      {{u"abc"}, u"a.b c", {{0, 5}}},
      {{u"abc"}, u"ab.", {}},
      {{u"abc"}, u"ＡＢＣ", {{0, 3}}},
      {{u"ABC"}, u"Abc abc", {{0, 3}, {4, 3}}},
      {{u"ab"}, u"...!", {}},
      {{u"ab"}, u"", {}},
      {{}, u"ab", {}},
      {{u""}, u"ab", {}},
      {{u"愛國"}, u"x爱国", {{1, 2}}},
      {{u"疊"}, u"疊叠", {{0, 1}}},  // each is read as another one, but only once
      {{u"a"}, u"\U0001F600a", {{2, 1}}},
      // Blanks and punctuation that belong to a word.
      {{u"Worse Word"}, u"a worse word.", {{2, 10}}},
      {{u"Worse Word"}, u"worse, word", {{0, 11}}},
      {{u"Worse Word"}, u"worseword", {}},
      {{u"worse word", u"worsen"}, u"worse n, worse word", {{0, 7}, {9, 10}}},
      {{u"$$", u" x"}, u" a$$ x", {{2, 2}, {4, 2}}},
      {{u"a-b", u"abc"}, u"a-b a-b-c a.bc", {{0, 3}, {4, 3}, {10, 4}}},
  };
  for (const Case& each : cases) {
    FilterKeyWordsNode root;
    for (const std::u16string& word : each.words) root.Insert(word);
    EXPECT_EQ(root.Find(each.text), each.found) << engine::ToUtf8(each.text);
  }
}

TEST(WordFilter, ReadsTraditionalCharactersAsSimplifiedOnes) {
  ASSERT_EQ(TraditionalChinese.size(), 1273u);
  EXPECT_EQ(FilterKeyWordsNode::Translation(TraditionalChinese), SimplifiedChinese);
  for (const auto& [at, from, to] :
       {std::tuple(0, u'皚', u'皑'), {7, u'壩', u'坝'}, {500, u'藍', u'蓝'}, {1272, u'洩', u'泄'}}) {
    EXPECT_EQ(TraditionalChinese[at], from);
    EXPECT_EQ(SimplifiedChinese[at], to);
  }
}

}  // namespace
