#pragma once

#include <cstddef>
#include <new>
#include <vector>

// The rows of a game table from now on.
template <class Table>
void Fill(Table* table, const std::vector<typename Table::DataEntry>& rows) {
  using Row = typename Table::DataEntry;
  table->m_kDataEntryTable.Clear();
  for (const Row& row : rows)
    table->m_kDataEntryTable.Add(reinterpret_cast<std::byte*>(
        new (table->m_kDataEntryTable.Allocate(sizeof(Row), alignof(Row))) Row(row)));
  table->m_kDataEntryTable.Index();
}
