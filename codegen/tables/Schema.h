#pragma once

#include <string>
#include <vector>

// schema/tables.sql as the generator and the sandbox's database builder need it.
struct Column {
  std::string name;
  std::string kind;     // int, real or text
  std::string meaning;  // may be empty
};

struct Table {
  std::string name;
  std::string meaning;
  std::vector<Column> columns;
};

// Throws std::runtime_error that names the line.
std::vector<Table> ReadSchema(const std::string& path);
