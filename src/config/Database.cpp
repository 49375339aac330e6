/*
 * Opens an SQLite file for reading and hands out its query results row by row. Query takes the
 * first step itself, so a fresh reader already stands on its first row: the first Read only
 * changes the state, and later ones step on. The connection and its readers share one
 * DatabaseLimits, which is used up and not refilled.
 */
#include "config/Database.h"

#include <sqlite3.h>

#include <algorithm>
#include <utility>

#include "engine/core/Class.h"

namespace {

// The index is SQLite's type code, which runs from 1 to 5, so the entry at 0 just fills the gap.
const char* NameOf(int type) {
  static constexpr const char* names[] = {"", "a whole number", "a real number", "a text", "bytes", "NULL"};
  return names[type];
}

[[noreturn]] void Refuse(sqlite3_stmt* statement, int column, const char* wanted) {
  const std::string where = "column " + std::to_string(column);
  if (column < 0 || column >= sqlite3_column_count(statement)) throw DatabaseError(where + " does not exist");
  throw DatabaseError(where + " (" + sqlite3_column_name(statement, column) + ") holds " +
                      NameOf(sqlite3_column_type(statement, column)) + " in place of " + wanted);
}

}  // namespace

bool DatabaseReader::Read() {
  if (state_ == State::BeforeFirst)
    state_ = State::AtRow;
  else if (state_ == State::AtRow)
    Step();
  // At the end nothing is stepped any more. SQLite would otherwise start the finished statement
  // over and give its rows again.
  if (state_ != State::AtRow) return false;
  // Rows without texts have a price, too: with 16-byte views, ten columns cost 160 bytes. So even
  // endless rows of numbers come to an end.
  Spend(ColumnCount() * sizeof(std::string_view));
  if (left_->bytes == 0) throw DatabaseError("the tables are too large");
  return true;
}

void DatabaseReader::Step() {
  const int result = sqlite3_step(statement_);
  if (result == SQLITE_ROW) return;
  // Set before the throw, so that a reader that has failed counts as used up.
  state_ = State::End;
  if (result != SQLITE_DONE) throw DatabaseError(sqlite3_errmsg(sqlite3_db_handle(statement_)));
}

void DatabaseReader::Spend(size_t bytes) const {
  // Stops at 0, as an unsigned count would wrap round to a huge one: 160 from 100 leaves 0.
  // GetText doesn't throw when it gets there; the next Read does.
  left_->bytes -= std::min(bytes, left_->bytes);
}

int DatabaseReader::ColumnCount() const {
  return sqlite3_column_count(statement_);
}

int32_t DatabaseReader::GetInt32(int column) const {
  sqlite3_value* cell = sqlite3_column_value(statement_, column);
  // Strict: a real number is refused even if it is whole, like 3.0, and so is NULL.
  if (sqlite3_value_type(cell) != SQLITE_INTEGER) Refuse(statement_, column, "a whole number");
  return sqlite3_value_int(cell);
}

float DatabaseReader::GetFloat(int column) const {
  sqlite3_value* cell = sqlite3_column_value(statement_, column);
  const int type = sqlite3_value_type(cell);
  if (type != SQLITE_FLOAT && type != SQLITE_INTEGER) Refuse(statement_, column, "a number");
  return static_cast<float>(sqlite3_value_double(cell));
}

std::string_view DatabaseReader::GetText(int column) const {
  sqlite3_value* cell = sqlite3_column_value(statement_, column);
  const int type = sqlite3_value_type(cell);
  if (type != SQLITE_TEXT && type != SQLITE_BLOB) Refuse(statement_, column, "a text");
  // Asked for a text, SQLite makes a copy with a closing zero; the bytes come straight from the page.
  const bool asBytes = type == SQLITE_BLOB || sqlite3_value_encoding(cell) == SQLITE_UTF8;
  const void* text = asBytes ? sqlite3_value_blob(cell) : sqlite3_value_text(cell);
  // The length has to be asked for after the text, because turning UTF-16 into UTF-8 changes the
  // number of bytes.
  const std::string_view bytes(static_cast<const char*>(text), sqlite3_value_bytes(cell));
  Spend(bytes.size());
  return bytes;
}

void DatabaseReader::Close() {
  // The destructor closes again after an explicit Close. The pointer is null by then, and
  // finalizing null does nothing.
  sqlite3_finalize(std::exchange(statement_, nullptr));
  state_ = State::End;
}

Database::Database(const std::string& path) {
  sqlite3* connection = nullptr;
  // No lock of its own: a connection stays on the thread that made it.
  int result =
      sqlite3_open_v2(path.c_str(), &connection, SQLITE_OPEN_READONLY | SQLITE_OPEN_NOMUTEX, nullptr);
  // Owned before the result is looked at: SQLite usually gives a connection even when opening
  // fails, and it must be closed then, too.
  connection_.reset(connection);
  const auto isTooMuch = [](void* left) {
    // Called after about every million steps; anything but 0 interrupts the running statement. The
    // count covers all queries of the connection together.
    return int(--static_cast<DatabaseLimits*>(left)->millionSteps < 0);
  };
  sqlite3_progress_handler(connection, 1'000'000, isTooMuch, left_.get());
  // Opening doesn't look into the file yet.
  if (result == SQLITE_OK)
    result = sqlite3_exec(connection, "PRAGMA schema_version", nullptr, nullptr, nullptr);
  if (result == SQLITE_OK) {
    sqlite3_limit(connection, SQLITE_LIMIT_ATTACHED, 0);  // scripts query, but no other file
    sqlite3_limit(connection, SQLITE_LIMIT_LENGTH, 2 << 20);
    sqlite3_db_config(connection, SQLITE_DBCONFIG_ENABLE_VIEW, 0, nullptr);
    sqlite3_drop_modules(connection, nullptr);  // of virtual tables
  }
  if (result != SQLITE_OK) throw DatabaseError("cannot open " + path + ": " + sqlite3_errstr(result));

  // What a generated column or virtual table works out as it is read can take for ever. A virtual one makes
  // this query fail.
  const auto generated = Query(
      "SELECT 1 FROM sqlite_master AS listed, pragma_table_xinfo(listed.name) "
      "WHERE listed.type = 'table' AND hidden");
  // HasRows can answer without a Read because Query has already taken the first step.
  if (!generated || generated->HasRows())
    throw DatabaseError(path + " has generated columns or virtual tables, or is damaged");
}

void Database::Close::operator()(sqlite3* connection) const {
  // This kind of close waits for the last statement, so a reader may outlive its Database. The
  // reader's share of the limits keeps the counter alive that the progress handler points to.
  sqlite3_close_v2(connection);
}

std::shared_ptr<DatabaseReader> Database::Query(const std::string& sql) const {
  sqlite3_stmt* statement = nullptr;
  // A blank text or a mere comment prepares without an error but gives no statement, which counts
  // as a failure here.
  if (sqlite3_prepare_v2(connection_.get(), sql.c_str(), -1, &statement, nullptr) != SQLITE_OK || !statement)
    return nullptr;
  // Made before the step, so that the statement is finalized on the failing path as well.
  const std::shared_ptr<DatabaseReader> reader(new DatabaseReader(statement, left_));
  switch (sqlite3_step(statement)) {
    case SQLITE_ROW:
      return reader;
    case SQLITE_DONE:
      // No rows is a success: the caller gets a reader whose HasRows is false, not null.
      reader->state_ = DatabaseReader::State::End;
      return reader;
    default:
      return nullptr;
  }
}

void Describe(engine::Class<DatabaseReader>& type) {
  using R = DatabaseReader;
  type.Property<&R::HasRows>()
      .Method<&R::Read>()
      .Method<&R::GetInt32>()
      .Method<&R::GetFloat>()
      .Method<&R::GetText>()
      .Method<&R::Close>();
}
