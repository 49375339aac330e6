#pragma once

#include <concepts>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

namespace detail {
class Piece;
template <class T>
concept Joinable = std::constructible_from<Piece, const T&>;
template <class T>
concept Number = std::is_arithmetic_v<T> && !std::same_as<T, char>;
}  // namespace detail

// Numbers as text, the same in every locale.
std::string ToText(std::integral auto value);
std::string ToText(bool value);    // "True" or "False"
std::string ToText(float value);   // up to 7 significant digits: 1.5, 1234567, 1.234568E+07, 1E-05
std::string ToText(double value);  // the content in UTF-16 with 15
// The fewest digits that read back as the same number, in plain decimals below 1E+15.
std::string ExactText(float value);
std::string ExactText(double value);
// Always so many decimals; a half is rounded away from zero.
std::string FixedText(float value, int decimals);
std::string FixedText(double value, int decimals);
// Commas between the thousands of a number's text: 1,234,567.5
std::string GroupedText(std::string number);

// The whole text read as a number, with blanks around it if need be. None when it isn't one or doesn't fit T.
template <class T>
std::optional<T> ReadNumber(std::string_view text);
// The same, but throws std::invalid_argument.
template <class T>
T ParseNumber(std::string_view text);

// Texts and numbers joined: Concat("x=", 3, ", y=", 1.5f).
template <detail::Joinable... A>
std::string Concat(const A&... parts);

// Fills "{0}", "{1}" ... with the arguments; "{{" and "}}" stand for single braces. The rest stays as it is.
std::string Format(std::string_view pattern, std::span<const std::string> arguments);
template <detail::Joinable... A>
std::string Format(std::string_view pattern, const A&... arguments);

// All parts between the separators, empty ones too. They are views of the given text, as a trimmed text is.
std::vector<std::string_view> Split(std::string_view text, char separator);
std::string_view Trim(std::string_view text);
std::string ReplaceAll(std::string_view text, std::string_view what, std::string_view with);
// Changes the letters A to Z only.
std::string LowerCase(std::string_view text);

// Deleted for temporary strings, since the views would dangle.
template <std::same_as<std::string> S>
std::vector<std::string_view> Split(S&& text, char separator) = delete;
template <std::same_as<std::string> S>
std::string_view Trim(S&& text) = delete;

namespace detail {

// One part of a joined text. Numbers are written into the part itself.
class Piece {
 public:
  Piece(std::string_view text) : text_(text) {}
  Piece(const char& character) : text_(&character, 1) {}
  template <Number T>
  Piece(const T& number) : number_(ToText(number)), text_(number_) {}
  Piece(const Piece&) = delete;
  Piece& operator=(const Piece&) = delete;

  std::string_view Text() const { return text_; }

 private:
  std::string number_;
  std::string_view text_;
};

std::string Join(std::initializer_list<Piece> pieces);
std::string IntegerText(long long value);
std::string IntegerText(unsigned long long value);

}  // namespace detail

std::string ToText(std::integral auto value) {
  if constexpr (std::is_signed_v<decltype(value)>)
    return detail::IntegerText(static_cast<long long>(value));
  else
    return detail::IntegerText(static_cast<unsigned long long>(value));
}

template <detail::Joinable... A>
std::string Concat(const A&... parts) {
  return detail::Join({detail::Piece(parts)...});
}

template <detail::Joinable... A>
std::string Format(std::string_view pattern, const A&... arguments) {
  const std::string texts[] = {Concat(arguments)..., std::string()};
  return Format(pattern, std::span(texts, sizeof...(A)));
}

}  // namespace engine
