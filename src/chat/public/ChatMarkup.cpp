#include "chat/public/ChatMarkup.h"

#include <set>
#include <unordered_map>

#include "engine/codecs/Text.h"
#include "engine/codecs/Unicode.h"

namespace markup {
namespace {

using engine::Concat;
using std::string_view;

constexpr size_t npos = string_view::npos;
constexpr string_view linkOpening = "[-1#";

int32_t Integer(string_view text) {
  return engine::ReadNumber<int32_t>(text).value_or(0);
}
string_view Between(string_view text, size_t start, size_t end) {
  return text.substr(start, end - start);
}
std::string Without(string_view text, string_view characters) {
  std::string rest(text);
  std::erase_if(rest, [&](char each) { return characters.find(each) != npos; });
  return rest;
}
// A block of parameters without its brackets.
std::string Bare(string_view block) {
  return Without(engine::ReplaceAll(block, "<&", ""), ">");
}

// ---------------------------------------------------------------- scanners
// Each finds the first tag of its kind from a position on. Where the end of one tag is missing, that of every
// later one is missing too, and the search stops: this keeps them linear.

struct Tag {
  size_t start = 0, end = 0;
  std::array<string_view, 4> parts;
};
using Scanner = std::optional<Tag> (*)(string_view text, size_t from);

// Parts: the name.
std::optional<Tag> FindFace(string_view text, size_t from) {
  const size_t start = text.find("<#", from);
  const size_t end = start == npos ? npos : text.find('>', start + 3);
  if (end == npos) return std::nullopt;
  return Tag{start, end + 1, {Between(text, start + 2, end)}};
}

// Takes the prefix and a number such as "12", ".5" or "50%" off the front. Empty when they aren't there.
string_view TakeCoordinate(string_view& text, string_view prefix) {
  if (!text.starts_with(prefix)) return {};
  text.remove_prefix(prefix.size());
  const auto afterDigits = [&](size_t at) {
    return std::min(text.find_first_not_of("0123456789", at), text.size());
  };
  size_t end = afterDigits(0);
  if (text.substr(end).starts_with('.') && afterDigits(end + 1) > end + 1) end = afterDigits(end + 1);
  if (end > 0 && text.substr(end).starts_with('%')) ++end;
  const string_view number = text.substr(0, end);
  text.remove_prefix(end);
  return number;
}

// Parts: the label, which holds no "[", the server, x and y.
std::optional<Tag> FindLocation(string_view text, size_t from) {
  size_t start = npos;
  for (size_t at = from; (at = text.find_first_of("[(", at)) != npos; ++at) {
    if (text[at] == '[') start = at;
    if (start == npos || at < start + 2) continue;
    string_view rest = text.substr(at);
    const string_view server = TakeCoordinate(rest, "(S:"), x = TakeCoordinate(rest, ",X:"),
                      y = TakeCoordinate(rest, ",Y:");
    if (!server.empty() && !x.empty() && !y.empty() && rest.starts_with(")]"))
      return Tag{start, text.size() - rest.size() + 2, {Between(text, start + 1, at), server, x, y}};
  }
  return std::nullopt;
}

// Parts: the target and the text.
std::optional<Tag> FindHref(string_view text, size_t from) {
  constexpr string_view opening = "<a href=", closing = "</a>";
  for (size_t start = from; (start = text.find(opening, start)) != npos; ++start) {
    const size_t target = start + opening.size(), targetEnd = text.find_first_of("> \t\n\v\f\r", target);
    if (targetEnd == npos) break;
    if (targetEnd == target || text[targetEnd] != '>') continue;
    const size_t end = text.find(closing, targetEnd);
    if (end == npos) break;
    return Tag{
        start, end + closing.size(), {Between(text, target, targetEnd), Between(text, targetEnd + 1, end)}};
  }
  return std::nullopt;
}

// Parts: the content.
std::optional<Tag> FindInlineLink(string_view text, size_t from) {
  for (auto tag = FindInlineTag(text, from); tag; tag = FindInlineTag(text, tag->end))
    if (tag->id < 0) return Tag{tag->start, tag->end, {tag->content}};
  return std::nullopt;
}

// Parts: the four fields, none of them empty.
std::optional<Tag> FindSystemMessage(string_view text, size_t from) {
  Tag tag;
  tag.start = text.find('[', from);
  if (tag.start == npos) return std::nullopt;
  tag.end = tag.start + 1;
  for (string_view& field : tag.parts) {
    const string_view closing = &field == &tag.parts.back() ? "]" : "][";
    const size_t end = text.find(closing, tag.end + 1);
    if (end == npos) return std::nullopt;
    field = Between(text, tag.end, end);
    tag.end = end + closing.size();
  }
  return tag;
}

template <class Action>
void ForEach(string_view text, Scanner find, const Action& action) {
  for (auto tag = find(text, 0); tag; tag = find(text, tag->end)) action(*tag);
}

template <class Replacement>
std::string Replace(string_view text, Scanner find, const Replacement& replacement) {
  std::string result;
  size_t copied = 0;
  ForEach(text, find, [&](const Tag& tag) {
    result.append(Between(text, copied, tag.start)).append(replacement(tag));
    copied = tag.end;
  });
  return result.append(text.substr(copied));
}

// ---------------------------------------------------------------- the display form

// The label is a name, or the id of a text with "|" and its argument.
std::string PlaceName(string_view label, const Lookups& lookups) {
  std::string name = Without(label, ":");
  const std::vector<string_view> parts = engine::Split(name, '|');
  if (const int32_t id = parts.empty() ? 0 : Integer(parts[0]); id >= 1) {
    std::vector<std::string> arguments;
    if (parts.size() > 1) arguments.emplace_back(parts[1]);
    name = lookups.text(id, arguments);
  }
  return name.find(':') == npos ? name + ":" : name;
}

std::string LocationLink(const Tag& tag, const Lookups& lookups) {
  const int32_t server = Integer(tag.parts[1]), x = Integer(tag.parts[2]), y = Integer(tag.parts[3]);
  return Concat(linkOpening, "<&tileid=", lookups.tileId(x, y, server), ">", PlaceName(tag.parts[0], lookups),
                "(S:", server, ",X:", x, ",Y:", y, ")]");
}

// Who asks for help with a chest. The name may be shown many times, so one of absurd length is cut.
std::string ChestOwner(string_view block) {
  constexpr size_t longest = 256;  // bytes
  const std::string parameters = Bare(block);
  for (const string_view parameter : engine::Split(parameters, '|'))
    if (const auto pieces = engine::Split(parameter, '='); pieces.size() > 1 && pieces[0] == "user_name")
      return std::string(pieces[1].substr(0, longest));
  return {};
}

// Where a link shows just the id of a text, that text takes the id's place: everywhere but in parameters.
std::string ResolveTextIds(const std::string& content, const Lookups& lookups) {
  constexpr int32_t chestShare = 11000508;
  constexpr size_t longestId = 16;  // with any blanks and zeros in front
  std::unordered_map<std::string, std::string> texts;
  std::set<size_t, std::greater<>> lengths;
  ForEach(content, FindInlineLink, [&](const Tag& tag) {
    const string_view block = FindParameters(tag.parts[0]);
    std::string shown(tag.parts[0]);
    if (!block.empty()) shown.erase(static_cast<size_t>(block.data() - tag.parts[0].data()), block.size());
    const int32_t id = shown.size() <= longestId ? Integer(shown) : 0;
    if (id < 1 || texts.contains(shown)) return;
    lengths.insert(shown.size());
    texts[shown] = lookups.text(id, {id == chestShare ? ChestOwner(block) : std::string()});
  });
  if (texts.empty()) return content;

  std::string result;
  const size_t lastClosing = content.rfind('>');
  for (size_t at = 0; at < content.size();) {
    size_t length = 1;
    const std::string* text = nullptr;
    if (content.compare(at, 2, "<&") == 0 && lastClosing != npos && at < lastClosing)
      length = content.find('>', at) - at;
    else
      for (const size_t each : lengths)
        if (const auto found = texts.find(content.substr(at, each)); found != texts.end()) {
          text = &found->second;
          length = found->first.size();
          break;
        }
    result += text ? string_view(*text) : string_view(content).substr(at, length);
    at += length;
  }
  return result;
}

}  // namespace

std::string ToDisplayForm(string_view content, int32_t sheet, const Lookups& lookups) {
  std::string text =
      Replace(content, FindFace, [&](const Tag& tag) { return Concat("[", sheet, "#", tag.parts[0], "]"); });
  text = Replace(text, FindLocation, [&](const Tag& tag) { return LocationLink(tag, lookups); });
  text = Replace(text, FindHref, [](const Tag& tag) {
    return Concat(linkOpening, "<&", tag.parts[0], ">", Without(tag.parts[1], "[]"), "]");
  });
  return ResolveTextIds(text, lookups);
}

std::string WithoutSizeTags(string_view text) {
  // Texts read the names of tags in any case, and pass over quotation marks.
  const auto isSizeTag = [](string_view rest) {
    std::string name;
    for (size_t i = 0; i < rest.size() && name.size() < 4 && rest[i] != '<'; ++i)
      if (rest[i] != '"') name += rest[i];
    name = engine::LowerCase(name);
    return name == "size" || name == "quad";
  };
  std::string result;
  for (size_t at = 0; at < text.size(); ++at) {
    result += text[at];
    if (text[at] == '<' && isSizeTag(text.substr(at + 1))) result += ' ';
  }
  return result;
}

std::string Plain(string_view text) {
  return engine::ReplaceAll(text, "<", "<\u034F");
}

std::string AsParameter(string_view text) {
  constexpr char32_t toWide = U'\uFF01' - U'!';
  std::string result;
  for (const char each : text)
    if (string_view("[]<>|;=").find(each) == npos)
      result += each;
    else
      engine::AppendCharacter(result, static_cast<char32_t>(each) + toWide);
  return result;
}

// ---------------------------------------------------------------- questions about a text

bool HasLocation(string_view content) {
  return FindLocation(content, 0).has_value();
}

std::vector<std::string> LinkParameters(string_view shown) {
  std::vector<std::string> all;
  ForEach(shown, FindInlineLink, [&](const Tag& tag) {
    if (std::string parameters = Bare(FindParameters(tag.parts[0])); !parameters.empty())
      all.push_back(std::move(parameters));
  });
  return all;
}

Length Measure(string_view content) {
  if (content.empty()) return {};
  constexpr int32_t faceLength = 6;
  const auto units = [](string_view text) { return static_cast<int32_t>(engine::Utf16Length(text)); };
  const auto whole = [&](const Tag& tag) { return units(Between(content, tag.start, tag.end)); };
  Length length;
  ForEach(content, FindFace, [&](const Tag& tag) {
    ++length.faces;
    length.ofFaces += whole(tag);
  });
  int32_t counted = units(content) + faceLength * length.faces - length.ofFaces;
  ForEach(content, FindInlineLink, [&](const Tag& tag) { counted += units(tag.parts[0]) - whole(tag); });
  ForEach(content, FindHref, [&](const Tag& tag) { counted += units(tag.parts[1]) - whole(tag); });
  length.counted = std::max(counted, 1);
  return length;
}

std::vector<std::array<string_view, 4>> SystemMessages(string_view content) {
  std::vector<std::array<string_view, 4>> messages;
  ForEach(content, FindSystemMessage, [&](const Tag& tag) { messages.push_back(tag.parts); });
  return messages;
}

// ---------------------------------------------------------------- titled links and colours

std::string WithoutAddress(string_view text, string_view opening) {
  if (text.find(linkOpening) == npos) return std::string(text);
  const size_t title = text.find('#') + 1, titleEnd = text.find('@', title), end = text.find(']');
  return Concat(text.substr(0, text.find('[')), opening,
                titleEnd == npos ? string_view() : Between(text, title, titleEnd),
                end == npos ? string_view("]") : text.substr(end));
}

std::optional<std::string> AddressOf(string_view text) {
  const size_t start = text.find('['), end = text.find(']'), at = text.find('@', start);
  if (text.find(linkOpening) == npos || end == npos || at > end) return std::nullopt;
  return std::string(Between(text, at + 1, end));
}

std::optional<std::string> WithAlpha(string_view text, int32_t alpha) {
  constexpr string_view tag = "<color=", digits = "0123456789abcdef";
  constexpr size_t opaque = 7;  // "#rrggbb"
  const auto byte = static_cast<size_t>(std::clamp(alpha, 0, 255));
  std::string result;
  size_t copied = 0;
  for (size_t start = 0, end = 0; (start = text.find(tag, end)) != npos;) {
    start += tag.size();
    if ((end = text.find('>', start)) == npos) break;
    if (end - start < opaque) continue;
    result += Between(text, copied, start + opaque);
    result += {digits[byte / 16], digits[byte % 16]};
    copied = end;
  }
  if (result.empty()) return std::nullopt;
  return result.append(text.substr(copied));
}

}  // namespace markup
