#pragma once

#include <map>
#include <string>

#include "engine/codecs/Json.h"
#include "tools/pack/LayoutLine.h"

// The named values and parts that a line of a layout sees, and the reading of values with them.
// Throws std::runtime_error at a name that it doesn't know.
class LayoutScope {
 public:
  struct Part {
    LayoutLine line;  // its text begins after the part's name
    const LayoutScope* scope;
  };
  // An asset's name stays {"$find": name, "place": place, "isText": flag} until all assets are known.
  static constexpr const char* unresolved = "$find";

  explicit LayoutScope(const LayoutScope* outer = nullptr) : outer_(outer) {}

  void Define(const std::string& name, engine::Json value);
  void DefinePart(const std::string& name, LayoutLine line);
  const Part& FindPart(const std::string& name) const;

  // What a value is written for: "@" is the object at this path.
  struct Origin {
    std::string path, place;
  };
  // Null for "none".
  engine::Json ReadValue(LineReader& reader, const Origin& origin) const;
  // A word or a quotation, with the values of "$name" and "${name}" put in.
  std::string ReadName(LineReader& reader) const;

 private:
  const engine::Json& Find(const std::string& name) const;
  engine::Json ReadSingleValue(LineReader& reader, const Origin& origin) const;
  std::string Substitute(const std::string& text) const;

  const LayoutScope* outer_;
  std::map<std::string, engine::Json> values_;
  std::map<std::string, Part> parts_;
};
