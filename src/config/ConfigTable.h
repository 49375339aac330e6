#pragma once

#include <cstdint>
#include <span>

#include "config/ConfigRows.h"
#include "engine/core/Value.h"

class DatabaseReader;

// What the classes of all game tables (config/Tables.h) share. A table is read whole, once, and its rows stay
// to the end of the program, so they may be kept, and so may their texts.
class ConfigTable {
 public:
  enum class Kind : uint8_t { Integer, Real, Text };
  struct Column {
    const char* name;
    Kind kind;
    uint16_t offset;  // in the row
  };
  struct Shape {
    const char* name;  // of the table in the database
    size_t rowSize;
    std::span<const Column> columns;           // the first one is ID, at offset 0
    const engine::ClassInfo* const& rowClass;  // null until scripts know the rows
  };

  virtual ~ConfigTable() = default;

  // Reads the rows through the loader's open connection; does nothing once that has worked.
  // Throws DatabaseError when the database is damaged.
  void Init();
  bool ContainsID(int32_t ID) const { return rows_.Has(ID); }
  // The row itself, not a copy, or none.
  engine::Value RowForScripts(int32_t ID) const;
  const char* Name() const { return shape_.name; }

  bool m_bInit = false;

 protected:
  ConfigTable(const Shape& shape, ConfigRowStore& rows) : shape_(shape), rows_(rows) {}

 private:
  void ReadRows(DatabaseReader& reader);
  // Throws DatabaseError when a cell doesn't fit its column.
  void ReadRow(const DatabaseReader& reader, std::byte* row);
  std::string_view KeepText(std::string_view text);

  const Shape& shape_;
  ConfigRowStore& rows_;
};
void Describe(engine::Class<ConfigTable>& type);
