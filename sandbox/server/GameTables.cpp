#include "server/GameTables.h"

#include <sqlite3.h>

#include <memory>
#include <stdexcept>

#include "engine/codecs/Text.h"

const std::string& GameTables::Row::Text(const std::string& column) const {
  const auto found = cells_.find(column);
  if (found == cells_.end()) throw std::out_of_range("no column " + column);
  return found->second;
}

int64_t GameTables::Row::Number(const std::string& column) const {
  return static_cast<int64_t>(engine::ReadNumber<double>(Text(column)).value_or(0));
}

std::vector<std::vector<int64_t>> GameTables::Row::Lists(const std::string& column) const {
  std::vector<std::vector<int64_t>> lists;
  for (const std::string_view list : engine::Split(Text(column), '|')) {
    if (list.empty()) continue;
    lists.emplace_back();
    for (const std::string_view number : engine::Split(list, ' '))
      lists.back().push_back(engine::ReadNumber<int64_t>(number).value_or(0));
  }
  return lists;
}

const GameTables::Rows& GameTables::Table(const std::string& name) {
  if (const auto known = tables_.find(name); known != tables_.end()) return known->second;

  sqlite3* opened = nullptr;
  sqlite3_open_v2(file_.c_str(), &opened, SQLITE_OPEN_READONLY, nullptr);
  const std::unique_ptr<sqlite3, decltype(&sqlite3_close)> database(opened, &sqlite3_close);
  sqlite3_stmt* prepared = nullptr;
  if (sqlite3_prepare_v2(opened, ("SELECT * FROM " + name).c_str(), -1, &prepared, nullptr) != SQLITE_OK)
    throw std::runtime_error(engine::Concat(file_, ": ", sqlite3_errmsg(opened)));
  const std::unique_ptr<sqlite3_stmt, decltype(&sqlite3_finalize)> query(prepared, &sqlite3_finalize);

  Rows& rows = tables_[name];
  while (sqlite3_step(prepared) == SQLITE_ROW) {
    Row& row = rows[sqlite3_column_int64(prepared, 0)];
    for (int column = 0; column < sqlite3_column_count(prepared); ++column) {
      const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(prepared, column));
      row.cells_[sqlite3_column_name(prepared, column)] = text ? text : "";
    }
  }
  return rows;
}

const GameTables::Row* GameTables::Find(const std::string& table, int64_t id) {
  const Rows& rows = Table(table);
  const auto found = rows.find(id);
  return found == rows.end() ? nullptr : &found->second;
}
