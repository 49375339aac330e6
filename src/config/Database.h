#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/core/ClassFwd.h"

struct sqlite3;
struct sqlite3_stmt;

class DatabaseError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// What may still be read through a connection: even a small file can describe rows without an end.
struct DatabaseLimits {
  size_t bytes = 256 << 20;
  int millionSteps = 200;  // of SQLite's machine
};

// The rows of one query, one after the other. Cells are checked against the kind of value that they hold.
class DatabaseReader {
 public:
  ~DatabaseReader() { Close(); }
  DatabaseReader(const DatabaseReader&) = delete;
  DatabaseReader& operator=(const DatabaseReader&) = delete;

  // False once the rows are used up.
  bool HasRows() const { return state_ != State::End; }
  // Goes on to the next row, the first one at first. Throws DatabaseError when the database is damaged.
  bool Read();
  int ColumnCount() const;

  // Each throws DatabaseError for a cell that holds something else or isn't there.
  int32_t GetInt32(int column) const;
  float GetFloat(int column) const;            // whole numbers, too
  std::string_view GetText(int column) const;  // good until the next row is read

  void Close();

 private:
  friend class Database;
  enum class State { BeforeFirst, AtRow, End };

  DatabaseReader(sqlite3_stmt* statement, std::shared_ptr<DatabaseLimits> left)
      : statement_(statement), left_(std::move(left)) {}
  void Step();
  void Spend(size_t bytes) const;

  sqlite3_stmt* statement_;
  std::shared_ptr<DatabaseLimits> left_;
  State state_ = State::BeforeFirst;
};
void Describe(engine::Class<DatabaseReader>& type);

// A read-only connection to a database file. It shows tables, but no views.
class Database {
 public:
  // Throws DatabaseError when the file can't be opened, or has generated columns or virtual tables.
  explicit Database(const std::string& path);

  // Null when the statement fails, for whatever reason.
  std::shared_ptr<DatabaseReader> Query(const std::string& sql) const;

 private:
  struct Close {
    void operator()(sqlite3* connection) const;
  };
  std::unique_ptr<sqlite3, Close> connection_;
  std::shared_ptr<DatabaseLimits> left_ = std::make_shared<DatabaseLimits>();
};
