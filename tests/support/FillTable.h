#pragma once

#include <cstddef>
#include <new>
#include <vector>

// Further rows of a game table.
template <class Table>
void AddRows(Table* table, const std::vector<typename Table::DataEntry>& rows) {
  using Row = typename Table::DataEntry;
  for (const Row& row : rows)
    table->m_kDataEntryTable.Add(reinterpret_cast<std::byte*>(
        new (table->m_kDataEntryTable.Allocate(sizeof(Row), alignof(Row))) Row(row)));
  table->m_kDataEntryTable.Index();
}

// The rows of a game table from now on.
template <class Table>
void Fill(Table* table, const std::vector<typename Table::DataEntry>& rows) {
  table->m_kDataEntryTable.Clear();
  AddRows(table, rows);
}
