// Writes the row classes of the game tables: generate-tables <schema.sql> <header> <source>

#include <filesystem>
#include <fstream>
#include <iostream>

#include "Schema.h"

namespace {

struct Kind {
  const char* type;
  const char* name;
};
Kind KindOf(const Column& column) {
  if (column.kind == "int") return {"int32_t", "Integer"};
  if (column.kind == "real") return {"float", "Real"};
  return {"std::string_view", "Text"};
}

void WriteClass(std::ostream& out, const Table& table) {
  const std::string name = "CF_" + table.name;
  out << "\n// " << table.meaning << ".\nclass " << name
      << " : public ConfigTable {\n public:\n  struct DataEntry {\n";
  for (const Column& column : table.columns) {
    out << "    " << KindOf(column).type << ' ' << column.name << (column.kind == "text" ? ";" : " = 0;");
    if (!column.meaning.empty()) out << "  // " << column.meaning;
    out << '\n';
  }
  out << "    using Table = " << name << ";\n  };\n\n  " << name
      << "() : ConfigTable(shape, m_kDataEntryTable) {}\n"
      << "  const DataEntry* GetEntryPtr(int32_t ID) const { return m_kDataEntryTable.Find(ID); }\n\n"
      << "  ConfigRows<DataEntry> m_kDataEntryTable;\n  static const Shape shape;\n};\n";
}

void WriteShape(std::ostream& out, const Table& table) {
  const std::string name = "CF_" + table.name;
  out << "\nstatic const ConfigTable::Column columnsOf" << table.name << "[] = {\n";
  for (const Column& column : table.columns)
    out << "    {\"" << column.name << "\", ConfigTable::Kind::" << KindOf(column).name << ", offsetof("
        << name << "::DataEntry, " << column.name << ")},\n";
  out << "};\nconst ConfigTable::Shape " << name << "::shape{\n    \"" << table.name
      << "\", sizeof(DataEntry), columnsOf" << table.name << ", engine::classOf<DataEntry>};\n";
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 4) throw std::runtime_error("usage: generate-tables <schema.sql> <header> <source>");
  const std::vector<Table> tables = ReadSchema(arguments[1]);
  std::filesystem::create_directories(std::filesystem::path(arguments[2]).parent_path());

  std::ofstream header(arguments[2]);
  header << "// Written from schema/tables.sql.\n#pragma once\n\n#include <tuple>\n\n"
         << "#include \"config/ConfigTable.h\"\n";
  for (const Table& table : tables) WriteClass(header, table);
  header << "\nusing AllTables = std::tuple<";
  for (const Table& table : tables) header << (&table == tables.data() ? "CF_" : "*, CF_") << table.name;
  header << "*>;\n";

  std::ofstream source(arguments[3]);
  source << "// Written from schema/tables.sql.\n#include \"config/Tables.h\"\n\n#include <cstddef>\n\n"
         << "#include \"engine/core/Class.h\"\n";
  for (const Table& table : tables) WriteShape(source, table);

  if (!header.flush() || !source.flush()) throw std::runtime_error("cannot write the classes");
  return 0;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
