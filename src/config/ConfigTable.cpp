/*
 * Fills one game table from the database and finds its rows. Init runs a single SELECT, ReadRows
 * takes memory for each row from rows_, and ReadRow writes the cells there at the offsets that the
 * shape gives. Texts are copied into the same store, so a row and its texts live equally long.
 */
#include "config/ConfigTable.h"

#include <cstring>

#include "config/Database.h"
#include "config/LC_DBManager.h"
#include "engine/codecs/Text.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"

void ConfigTable::Init() {
  if (m_bInit) return;
  rows_.Clear();
  const auto reader = LC_DBManager::Instance()->Query(engine::Concat("SELECT * FROM ", shape_.name));
  if (!reader) return;
  // ReadRow matches cells by position, not by name, so extra columns at the end are ignored but
  // missing ones can't be read. m_bInit stays false here, and a later Init starts afresh.
  if (reader->ColumnCount() < static_cast<int>(shape_.columns.size())) {
    engine::Log::Error(engine::Concat("Table ", shape_.name, " has ", reader->ColumnCount(),
                                      " columns in place of ", shape_.columns.size()));
    return;
  }
  try {
    ReadRows(*reader);
  } catch (...) {
    rows_.Index();  // what was read before the damage stays until another copy fills the table
    throw;
  }
  rows_.Index();
  m_bInit = true;
}

void ConfigTable::ReadRows(DatabaseReader& reader) {
  while (reader.Read()) {
    std::byte* row = rows_.Allocate(shape_.rowSize, alignof(std::max_align_t));
    int32_t& id = *reinterpret_cast<int32_t*>(row);
    // This is the memory of the row's first cell. Zeroed so that the log below has a defined
    // number to show when that very cell is refused.
    id = 0;
    try {
      ReadRow(reader, row);
      rows_.Add(row);
    } catch (const DatabaseError& error) {
      // A refused cell costs this row alone, which isn't added. An error from Read() is raised
      // outside this try and ends Init.
      engine::Log::Error(engine::Concat("CF_", shape_.name, "+DataEntry", id));
      engine::Log::Error(error.what());
    }
  }
}

void ConfigTable::ReadRow(const DatabaseReader& reader, std::byte* row) {
  int index = 0;
  for (const Column& column : shape_.columns) {
    std::byte* field = row + column.offset;
    switch (column.kind) {
      case Kind::Integer:
        *reinterpret_cast<int32_t*>(field) = reader.GetInt32(index);
        break;
      case Kind::Real:
        *reinterpret_cast<float*>(field) = reader.GetFloat(index);
        break;
      case Kind::Text:
        *reinterpret_cast<std::string_view*>(field) = KeepText(reader.GetText(index));
        break;
    }
    ++index;
  }
}

std::string_view ConfigTable::KeepText(std::string_view text) {
  constexpr std::string_view lineBreak = "\\n";
  // The inner call finds no pair left and copies the characters while the temporary string still
  // exists.
  if (text.find(lineBreak) != text.npos) return KeepText(engine::ReplaceAll(text, lineBreak, "\n"));
  if (text.empty()) return {};
  auto* characters = reinterpret_cast<char*>(rows_.Allocate(text.size(), 1));
  std::memcpy(characters, text.data(), text.size());
  return {characters, text.size()};
}

engine::Value ConfigTable::RowForScripts(int32_t ID) const {
  void* row = rows_.FindRow(ID);
  if (!row) return {};
  return engine::Record{std::shared_ptr<void>(std::shared_ptr<void>(), row), shape_.rowClass};  // never freed
}

void Describe(engine::Class<ConfigTable>& type) {
  type.Property<[](const ConfigTable& table) { return table.m_bInit; }>("m_bInit")
      .Method<&ConfigTable::RowForScripts>("GetEntryPtr")
      .Method<&ConfigTable::ContainsID>();
}
