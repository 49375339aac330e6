#pragma once

#include <string>
#include <string_view>
#include <vector>

// A line of a layout without its comment, and the lines that are indented below it.
struct LayoutLine {
  std::string text;
  std::string place;  // "file:number"
  std::vector<LayoutLine> body;
};

// A line goes on while a bracket is open or after a backslash. Throws std::runtime_error, which tells the
// place.
std::vector<LayoutLine> ReadLayoutLines(const std::string& text, const std::string& file);

// Reads a line from left to right, passing over blanks. Throws std::runtime_error at what it doesn't expect.
class LineReader {
 public:
  explicit LineReader(std::string_view text) : rest_(text) {}

  bool AtEnd();
  // Reads the sign or keyword if it comes next.
  bool Take(std::string_view sign);
  bool TakeKeyword(std::string_view keyword);
  void Expect(std::string_view sign);
  // Like Take, but only if no space comes before it.
  bool TakeAdjacent(char sign);
  // Up to the next space, bracket, comma or assignment.
  std::string Word();
  // The word before "=", if such a pair comes next; otherwise nothing is read.
  std::string TakeKey();
  // After its opening quotation mark, with JSON's escapes.
  std::string RestOfQuotation();
  std::string_view Rest() const { return rest_; }

 private:
  [[noreturn]] void Fail(std::string_view expected) const;
  size_t WordLength() const;

  std::string_view rest_;
};
