#include "engine/ui/text/TextTags.h"

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <string>

#include "engine/codecs/ColorText.h"

namespace engine {
namespace {

constexpr size_t longestTag = 128;

float ReadNumber(std::string_view text, float otherwise) {
  const float number = std::strtof(std::string(text).c_str(), nullptr);
  return number > 0 ? std::min(number, 1000.0f) : otherwise;
}

float NumberAfter(std::string_view words, std::string_view name, float otherwise) {
  const size_t at = words.find(name);
  return at == std::string_view::npos ? otherwise : ReadNumber(words.substr(at + name.size()), otherwise);
}

// The words between < and >, in lower case and without quotation marks.
std::optional<TextTag> ReadTag(std::string_view words) {
  TextTag tag;
  tag.isClosing = words.starts_with('/');
  if (tag.isClosing) words.remove_prefix(1);
  const std::string_view name = words.substr(0, words.find_first_of("= "));
  const std::string_view value = words.substr(std::min(name.size() + 1, words.size()));

  if (name == "quad" && !tag.isClosing) {
    tag.kind = TextTag::Kind::Quad;
    tag.size = NumberAfter(words, " size=", 0);
    tag.scale = {NumberAfter(words, " width=", 1), NumberAfter(words, " height=", 1)};
    return tag;
  }
  if (name == "size") {
    tag.kind = TextTag::Kind::Size;
    tag.size = ReadNumber(value, 0);
    if (tag.isClosing || tag.size > 0) return tag;
  } else if (name == "color") {
    tag.kind = TextTag::Kind::Color;
    if (tag.isClosing) return tag;
    if (const auto color = ReadColor(value)) {
      tag.color = *color;
      return tag;
    }
  } else if (words == "b" || words == "i") {
    tag.kind = words == "b" ? TextTag::Kind::Bold : TextTag::Kind::Italic;
    return tag;
  }
  return {};
}

}  // namespace

std::vector<TextTag> ReadTextTags(std::u16string_view text) {
  std::vector<TextTag> found;
  std::vector<bool> counts;
  std::vector<size_t> open;  // tags that wait for their end
  for (size_t start = text.find(u'<'); start != std::u16string_view::npos;
       start = text.find(u'<', start + 1)) {
    std::string words;
    size_t end = start + 1;
    for (; end < text.size() && end - start < longestTag && text[end] != u'>' && text[end] != u'<'; ++end)
      if (text[end] != u'"') words += text[end] < 128 ? static_cast<char>(std::tolower(text[end])) : '?';
    if (end == text.size() || text[end] != u'>') continue;
    std::optional<TextTag> tag = ReadTag(words);
    if (!tag) continue;
    tag->start = static_cast<int>(start);
    tag->end = static_cast<int>(end) + 1;
    if (tag->isClosing) {
      const auto opening = std::find_if(open.rbegin(), open.rend(),
                                        [&](size_t each) { return found[each].kind == tag->kind; });
      if (opening == open.rend()) continue;
      counts[*opening] = true;
      open.erase(std::next(opening).base());
    } else if (tag->kind != TextTag::Kind::Quad) {
      open.push_back(found.size());
    }
    counts.push_back(tag->isClosing || tag->kind == TextTag::Kind::Quad);
    found.push_back(*tag);
  }
  std::vector<TextTag> tags;
  for (size_t i = 0; i < found.size(); ++i)
    if (counts[i]) tags.push_back(found[i]);
  return tags;
}

}  // namespace engine
