#include "Schema.h"

#include <fstream>
#include <regex>
#include <stdexcept>

std::vector<Table> ReadSchema(const std::string& path) {
  static const std::regex comment("-- (.+)\\."), create("CREATE TABLE (\\w+) \\("),
      column(" +(\\w+),? +-- (int|real|text)(?:: (.+))?");
  std::ifstream file(path);
  if (!file) throw std::runtime_error("cannot read " + path);

  std::vector<Table> tables;
  std::string meaning, line;
  bool inside = false;
  for (int number = 1; std::getline(file, line); ++number) {
    std::smatch match;
    if (inside && line == ");") {
      inside = false;
    } else if (inside && std::regex_match(line, match, column)) {
      tables.back().columns.push_back({match[1], match[2], match[3]});
    } else if (!inside && std::regex_match(line, match, create)) {
      tables.push_back({match[1], meaning, {}});
      inside = true;
    } else if (!inside && (line.empty() || line.starts_with("--"))) {
      meaning = std::regex_match(line, match, comment) ? match[1].str() : "";
    } else {
      throw std::runtime_error(path + ":" + std::to_string(number) + ": not understood: " + line);
    }
  }
  return tables;
}
