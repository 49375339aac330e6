/*
 * Turns a layout's text into a tree of lines by their indentation, and splits a single line into
 * signs, words and quotations. Comments are cut and continued lines joined first, so a reader gets
 * each logical line whole. The reader holds only a view of what is left, so the text must outlive
 * it; each successful read shortens that view.
 */
#include "tools/pack/LayoutLine.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

#include "engine/codecs/Json.h"

namespace {

// Cuts the comment off, and gives how many more brackets the line opens than closes.
int CutComment(std::string& line) {
  int open = 0;
  bool isQuoted = false;
  for (size_t i = 0; i < line.size(); ++i) {
    const char c = line[i];
    if (c == '"') isQuoted = !isQuoted;
    // Skips the escaped character, so that \" doesn't end the quotation.
    if (isQuoted && c == '\\') ++i;
    if (isQuoted) continue;
    if (c == '(' || c == '[' || c == '{') ++open;
    if (c == ')' || c == ']' || c == '}') --open;
    // "#" starts a comment only before a blank or at the end of the line, which leaves colours
    // such as #ff8000 alone.
    if (c == '#' && (i + 1 == line.size() || line[i + 1] == ' ' || line[i + 1] == '\t')) line.resize(i);
  }
  line.resize(line.find_last_not_of(" \t\r") + 1);
  return open;
}

}  // namespace

std::vector<LayoutLine> ReadLayoutLines(const std::string& text, const std::string& file) {
  std::vector<LayoutLine> top;
  // levels[n] is the list that a line of depth n goes into; the last one is the body of the latest
  // line.
  std::vector<std::vector<LayoutLine>*> levels = {&top};
  std::istringstream lines(text);
  int number = 0;
  for (std::string line, more; std::getline(lines, line);) {
    const std::string place = file + ":" + std::to_string(++number);
    int open = CutComment(line);
    if (line.empty()) continue;
    while (open > 0 || line.ends_with('\\')) {
      if (!std::getline(lines, more)) throw std::runtime_error(place + ": the line has no end");
      if (line.ends_with('\\')) line.pop_back();
      ++number;
      open += CutComment(more);
      line += " " + more;
    }
    const size_t indent = line.find_first_not_of(' '), level = indent / 2;
    if (indent % 2 != 0 || level >= levels.size() || line[indent] == '\t')
      throw std::runtime_error(place + ": a line is indented by two spaces more than the one it belongs to");
    // Drops the deeper lists before the push: it may move the lines of this level, and pointers to
    // their bodies would dangle.
    levels.resize(level + 1);
    levels.back()->push_back({line.substr(indent), place, {}});
    levels.push_back(&levels.back()->back().body);
  }
  return top;
}

bool LineReader::AtEnd() {
  rest_.remove_prefix(std::min(rest_.find_first_not_of(" \t"), rest_.size()));
  return rest_.empty();
}

bool LineReader::Take(std::string_view sign) {
  if (AtEnd() || !rest_.starts_with(sign)) return false;
  rest_.remove_prefix(sign.size());
  return true;
}

bool LineReader::TakeKeyword(std::string_view keyword) {
  // Compares the whole word's length, so "if" isn't taken from the start of "iffy".
  return !AtEnd() && WordLength() == keyword.size() && Take(keyword);
}

void LineReader::Expect(std::string_view sign) {
  if (!Take(sign)) Fail(sign);
}

bool LineReader::TakeAdjacent(char sign) {
  // Looks at the sign before Take can pass over blanks.
  return rest_.starts_with(sign) && Take({&sign, 1});
}

std::string LineReader::Word() {
  if (AtEnd() || WordLength() == 0) Fail("a name or a value");
  const std::string word(rest_.substr(0, WordLength()));
  rest_.remove_prefix(word.size());
  return word;
}

std::string LineReader::TakeKey() {
  if (AtEnd() || !rest_.substr(WordLength()).starts_with('=')) return {};
  const std::string key = Word();
  Expect("=");
  return key;
}

std::string LineReader::RestOfQuotation() {
  for (size_t i = 0; i < rest_.size(); i += rest_[i] == '\\' ? 2 : 1) {
    if (rest_[i] != '"') continue;
    // Puts the opening mark back, so that the JSON reader can decode the escapes.
    const std::string quotation = '"' + std::string(rest_.substr(0, i + 1));
    rest_.remove_prefix(i + 1);
    return engine::ReadJson(quotation);
  }
  Fail("a closing quotation mark");
}

void LineReader::Fail(std::string_view expected) const {
  throw std::runtime_error("expected " + std::string(expected) +
                           (rest_.empty() ? " at the end" : " before " + std::string(rest_.substr(0, 20))));
}

size_t LineReader::WordLength() const {
  constexpr std::string_view ends = " \t()[]{},=\"";
  size_t length = 0;
  while (length < rest_.size() && ends.find(rest_[length]) == ends.npos &&
         !rest_.substr(length).starts_with("+=")) {
    const bool isBraced = rest_.substr(length).starts_with("${");
    // "${...}" counts as part of the word although braces end one otherwise: "${gold}_icon=" has a
    // word of 12 characters.
    length = isBraced ? std::min(rest_.find('}', length), rest_.size() - 1) + 1 : length + 1;
  }
  return length;
}
