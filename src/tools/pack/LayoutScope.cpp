/*
 * Reads the values of a layout line into JSON, with names looked up from the innermost scope
 * outwards. ReadValue joins comma lists out of single values, and these come from quotations,
 * brackets, asset names or plain words. Outer scopes and the scopes of parts are held by plain
 * pointers, so they must stay in place while anything refers to them.
 */
#include "tools/pack/LayoutScope.h"

#include <algorithm>
#include <stdexcept>

using engine::Json;

namespace {

size_t EndOfName(const std::string& text, size_t from) {
  // The cast matters: isalnum is undefined for negative characters, which bytes beyond ASCII can
  // be.
  while (from < text.size() && (std::isalnum(static_cast<unsigned char>(text[from])) || text[from] == '_'))
    ++from;
  return from;
}

Json ColorOf(const std::string& digits) {
  if ((digits.size() != 6 && digits.size() != 8) ||
      digits.find_first_not_of("0123456789abcdefABCDEF") != digits.npos)
    throw std::runtime_error("a colour is written #rrggbb or #rrggbbaa");
  Json color;
  // Each pair of digits becomes a fraction of 255: "ff8000" gives 1, 0.502, 0. Opacity is a fourth
  // number only if it is written.
  for (size_t i = 0; i < digits.size(); i += 2)
    color.push_back(std::stoi(digits.substr(i, 2), nullptr, 16) / 255.0);
  return color;
}

}  // namespace

void LayoutScope::Define(const std::string& name, Json value) {
  // Only this scope is checked, so an inner one may hide an outer name.
  if (!values_.emplace(name, std::move(value)).second) throw std::runtime_error(name + " is defined twice");
}

void LayoutScope::DefinePart(const std::string& name, LayoutLine line) {
  // Keeps this scope with the part, so that its lines can be read with the names seen where it was
  // defined.
  if (!parts_.emplace(name, Part{std::move(line), this}).second)
    throw std::runtime_error("the part " + name + " is defined twice");
}

const Json& LayoutScope::Find(const std::string& name) const {
  if (const auto found = values_.find(name); found != values_.end()) return found->second;
  if (!outer_) throw std::runtime_error("there is no value " + name);
  return outer_->Find(name);
}

const LayoutScope::Part& LayoutScope::FindPart(const std::string& name) const {
  if (const auto found = parts_.find(name); found != parts_.end()) return found->second;
  if (!outer_) throw std::runtime_error("there is no part " + name);
  return outer_->FindPart(name);
}

std::string LayoutScope::Substitute(const std::string& text) const {
  const size_t sign = text.find('$');
  if (sign == text.npos) return text;
  // "$$" stands for a single "$", and the search goes on behind both.
  if (text[sign + 1] == '$') return text.substr(0, sign + 1) + Substitute(text.substr(sign + 2));
  const size_t braces = text[sign + 1] == '{', start = sign + 1 + braces, end = EndOfName(text, start);
  // The value's own text isn't searched for "$" again; only the rest of the text is.
  return text.substr(0, sign) + engine::TextOf(Find(text.substr(start, end - start))) +
         Substitute(text.substr(std::min(end + braces, text.size())));
}

std::string LayoutScope::ReadName(LineReader& reader) const {
  return Substitute(reader.Take("\"") ? reader.RestOfQuotation() : reader.Word());
}

Json LayoutScope::ReadValue(LineReader& reader, const Origin& origin) const {
  const Json first = ReadSingleValue(reader, origin);
  if (!reader.TakeAdjacent(',')) return first;
  // Commas join lists: "$gold,0.5" is a colour with its opacity.
  Json list = Json::array();
  // Lists are flattened one level. Inside brackets blanks separate the items, so "[1,2 3,4]" gives
  // [[1,2],[3,4]].
  for (const Json& each : {first, ReadValue(reader, origin)})
    if (each.is_array())
      list.insert(list.end(), each.begin(), each.end());
    else
      list.push_back(each);
  return list;
}

Json LayoutScope::ReadSingleValue(LineReader& reader, const Origin& origin) const {
  // A quotation stays text, even if it looks like a number or a colour.
  if (reader.Take("\"")) return Substitute(reader.RestOfQuotation());
  if (reader.Take("[")) {
    Json list = Json::array();
    while (!reader.Take("]")) list.push_back(ReadValue(reader, origin));
    return list;
  }
  if (reader.Take("{")) {
    Json record = Json::object();
    while (!reader.Take("}")) {
      const std::string key = reader.Word();
      reader.Expect("=");
      // A field set to "none" is left out of the record.
      if (Json value = ReadValue(reader, origin); !value.is_null()) record[key] = std::move(value);
    }
    return record;
  }
  if (const bool isText = reader.Take("*"); isText || reader.Take("&"))
    return {{unresolved, ReadName(reader)}, {"place", origin.place}, {"isText", isText}};

  const std::string written = reader.Word();
  // A word that is just "$name" keeps the value's type, such as a list; in any other word the
  // value is put in as text.
  if (written[0] == '$' && EndOfName(written, 1) == written.size()) return Find(written.substr(1));
  const std::string word = Substitute(written);
  if (word == "none") return nullptr;
  // For an object at "Shop/Panel/Close", "@@" is "Shop", "@/Icon" is "Shop/Panel/Close/Icon" and
  // "@Shop/Panel" is "Shop/Panel". The general case must come last, since all of them begin with
  // "@".
  if (word == "@@") return {{"$ref", origin.path.substr(0, origin.path.find('/'))}};
  if (word == "@" || word.starts_with("@/")) return {{"$ref", origin.path + word.substr(1)}};
  if (word[0] == '@') return {{"$ref", word.substr(1)}};
  if (word[0] == '#') return ColorOf(word.substr(1));
  // Valid JSON such as 0.5 or true keeps its type; any other word is a string.
  return Json::accept(word) ? engine::ReadJson(word) : Json(word);
}
