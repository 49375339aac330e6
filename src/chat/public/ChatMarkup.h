#pragma once

#include <algorithm>
#include <array>
#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The tags in the text of a chat message:
//
//   <#smile>                       a face, as it is typed
//   [Fort(S:3,X:100,Y:200)]        a place on the world map
//   <a href=target>text</a>        a link
//   [-1#<&key=value>text]          a link as InlineText shows it; a share has the id of a text there
//   [2#smile]                      a face as InlineText shows it, from sheet 2
//   [-1#title@address]             a titled link
//   [kind][a][b][c]                a message of the system
//
// Other players write these texts. So everything here takes linear time, without recursion, whatever the
// text.
namespace markup {

// "[", a number that may be missing, "#", the content, "]". A negative number makes it a link.
template <class Char>
struct InlineTag {
  size_t start = 0, end = 0;
  int32_t id = 0;
  std::basic_string_view<Char> content;
};
template <class Char>
std::optional<InlineTag<Char>> FindInlineTag(std::basic_string_view<Char> text, size_t from) {
  for (size_t start = from; (start = text.find('[', start)) != text.npos; ++start) {
    size_t at = start + 1;
    const bool isNegative = at < text.size() && text[at] == '-';
    if (isNegative) ++at;
    constexpr int64_t largest = std::numeric_limits<int32_t>::max();
    int64_t id = 0;
    for (; at < text.size() && text[at] >= '0' && text[at] <= '9'; ++at)
      id = std::min(id * 10 + (text[at] - '0'), largest + 1);
    if (at == text.size() || text[at] != '#' || id > largest) continue;
    const size_t end = text.find(']', at + 2);
    if (end == text.npos) break;
    return InlineTag<Char>{start, end + 1, static_cast<int32_t>(isNegative ? -id : id),
                           text.substr(at + 1, end - at - 1)};
  }
  return std::nullopt;
}

// The block of parameters in a link's content, from "<&" to the last ">"; empty when there is none.
template <class Char>
std::basic_string_view<Char> FindParameters(std::basic_string_view<Char> content) {
  constexpr Char opening[] = {'<', '&', 0};
  const size_t start = content.find(opening), end = content.rfind('>');
  if (start == content.npos || end == content.npos || end < start) return {};
  return content.substr(start, end + 1 - start);
}

// What the display form needs of the game.
struct Lookups {
  std::function<std::string(int32_t id, const std::vector<std::string>& arguments)> text;
  std::function<int32_t(int32_t x, int32_t y, int32_t server)> tileId;
};
// A message as InlineText shows it, with its faces from that sheet.
std::string ToDisplayForm(std::string_view content, int32_t sheet, const Lookups& lookups);

// With a blank after the "<" of each tag that would size letters or reserve room, so that it shows as text.
std::string WithoutSizeTags(std::string_view text);
// For names: a joiner that nobody sees after each "<" keeps all tags from taking effect.
std::string Plain(std::string_view text);
// For names among the parameters of a link: with the wide forms of those signs that would end them or it.
std::string AsParameter(std::string_view text);

bool HasLocation(std::string_view content);
// Of each link in a display form that has any: "tileid=5".
std::vector<std::string> LinkParameters(std::string_view shown);

// In 16-bit units.
struct Length {
  int32_t counted = 0;  // against a channel's limit: a face counts 6, a link as much as what is inside it
  int32_t faces = 0;
  int32_t ofFaces = 0;  // of all their tags
};
Length Measure(std::string_view content);

// The kind and the three arguments of each message of the system in a text.
std::vector<std::array<std::string_view, 4>> SystemMessages(std::string_view content);

// The text with its titled link as `opening`, the title and "]".
std::string WithoutAddress(std::string_view text, std::string_view opening);
std::optional<std::string> AddressOf(std::string_view text);

// The text with that opacity, 0 to 255, in each colour tag; none when it has no such tag.
std::optional<std::string> WithAlpha(std::string_view text, int32_t alpha);

}  // namespace markup
