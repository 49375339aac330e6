// Makes a game database from readable sources: varnmark-tables <schema.sql> <folder>[:<folder>...] <database>
//
// <folder>/<Table>.csv holds the rows of a table: first a line with the names of columns, then a line for
// each row. Columns that a file leaves out are 0 or empty, tables without a file are empty. A cell that holds
// a comma or a quote stands in quotes, with its own quotes doubled; lines that start with "#" are remarks.
// The text table of each language is made of Language.csv; a text that isn't translated stands there in
// English.

#include <sqlite3.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <memory>
#include <set>
#include <sstream>
#include <stdexcept>

#include "Schema.h"
#include "engine/codecs/Text.h"

namespace {

using Row = std::vector<std::string>;

// Binary mode leaves line ends as they are; FillTable removes a carriage return itself.
std::string ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("cannot read " + path);
  return std::string(std::istreambuf_iterator<char>(file), {});
}

Row SplitLine(const std::string& line) {
  Row cells(1);
  bool quoted = false;
  for (size_t i = 0; i < line.size(); ++i) {
    // This test has to come first: taken singly, the two quotes would close and reopen the cell
    // and both would be lost.
    if (line[i] == '"' && quoted && i + 1 < line.size() && line[i + 1] == '"')
      cells.back() += line[++i];
    else if (line[i] == '"')
      quoted = !quoted;
    else if (line[i] == ',' && !quoted)
      cells.emplace_back();
    else
      cells.back() += line[i];
  }
  // Lines are split before cells are, so a quoted cell can't run on into the next line.
  if (quoted) throw std::runtime_error("a quote is not closed");
  return cells;
}

class Database {
 public:
  explicit Database(const std::string& path) {
    if (sqlite3_open(path.c_str(), &connection_) != SQLITE_OK) Fail();
  }
  ~Database() { sqlite3_close(connection_); }
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  // sqlite3_exec takes several statements in one text, which lets Build send BEGIN together with
  // the whole schema.
  void Run(const std::string& sql) {
    if (sqlite3_exec(connection_, sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) Fail();
  }
  // Cells are numbers or texts as their columns are.
  void Insert(const Table& table, const Row& cells) {
    // The statement names no columns, so `cells` needs one value for each column, in the table's
    // order. Three cells give VALUES (?,?,?).
    std::string sql = "INSERT INTO " + table.name + " VALUES (?";
    for (size_t i = 1; i < cells.size(); ++i) sql += ",?";
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(connection_, (sql + ")").c_str(), -1, &statement, nullptr) != SQLITE_OK) Fail();
    // The owner finalizes the statement also when Bind or the step throws; an open statement would
    // keep sqlite3_close from closing the connection.
    const std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> owner(statement, sqlite3_finalize);
    for (size_t i = 0; i < cells.size(); ++i) Bind(statement, i, table.columns[i], cells[i]);
    // An INSERT has no rows to return, so anything but SQLITE_DONE is an error, for instance a
    // broken constraint.
    if (sqlite3_step(statement) != SQLITE_DONE) Fail();
  }

 private:
  [[noreturn]] void Fail() const { throw std::runtime_error(sqlite3_errmsg(connection_)); }

  static void Bind(sqlite3_stmt* statement, size_t index, const Column& column, const std::string& cell) {
    // SQLite counts parameters from 1.
    const int place = static_cast<int>(index) + 1;
    // Only the number branches use this; a text column binds the cell itself and stays empty.
    const std::string number = cell.empty() ? "0" : cell;
    try {
      if (column.kind == "int")
        sqlite3_bind_int(statement, place, engine::ParseNumber<int32_t>(number));
      else if (column.kind == "real")
        sqlite3_bind_double(statement, place, engine::ParseNumber<double>(number));
      else
        sqlite3_bind_text(statement, place, cell.data(), static_cast<int>(cell.size()), SQLITE_TRANSIENT);
    } catch (const std::exception&) {
      throw std::runtime_error(column.name + " is no number: " + cell);
    }
  }

  sqlite3* connection_ = nullptr;
};

size_t PlaceOf(const Table& table, const std::string& column) {
  const auto found = std::ranges::find(table.columns, column, &Column::name);
  if (found == table.columns.end()) throw std::runtime_error(table.name + " has no column " + column);
  return found - table.columns.begin();
}

// Gives whole rows, in the order of the table's columns.
std::vector<Row> FillTable(Database& database, const Table& table, const std::string& path) {
  std::istringstream lines(ReadFile(path));
  // Maps a cell's position in the file to its column in the table. While it is empty, the heading
  // line hasn't been read yet.
  std::vector<size_t> places;
  std::vector<Row> rows;
  std::set<std::string> ids;
  std::string line;
  // The counter runs over remarks and empty lines too, so an error names the line as an editor
  // shows it. The try block is the loop's body, and the handler adds path and line to whatever
  // failed inside.
  for (int number = 1; std::getline(lines, line); ++number) try {
      if (line.ends_with('\r')) line.pop_back();
      if (line.empty() || line.starts_with('#')) continue;
      const Row cells = SplitLine(line);
      if (places.empty()) {
        for (const std::string& name : cells) places.push_back(PlaceOf(table, name));
        continue;
      }
      if (cells.size() != places.size())
        throw std::runtime_error(engine::Concat(cells.size(), " cells in place of ", places.size()));
      // The row starts with an empty cell for each column. For a table Id, Name, Level the heading
      // "Name,Id" gives places 1 and 0, and "Ada,7" becomes 7, Ada and an empty cell.
      Row& row = rows.emplace_back(table.columns.size());
      for (size_t i = 0; i < cells.size(); ++i) row[places[i]] = cells[i];
      // The first column of the table serves as the id, wherever the file puts it. Ids are
      // compared as text, so 7 and 07 count as different here.
      if (!ids.insert(row[0]).second) throw std::runtime_error("there is another row " + row[0]);
      database.Insert(table, row);
    } catch (const std::exception& error) {
      throw std::runtime_error(engine::Concat(path, ':', number, ": ", error.what()));
    }
  return rows;
}

void FillLanguage(Database& database, const Table& language, const Table& all, const std::vector<Row>& rows) {
  // The second column of a language's table must bear the name of that language's column in
  // Language, since it is looked up there by this name.
  const size_t text = PlaceOf(all, language.columns[1].name), english = PlaceOf(all, "EnText");
  for (const Row& row : rows)
    database.Insert(language, {row[0], row[text].empty() ? row[english] : row[text]});
}

void Build(const std::string& schemaPath, std::string_view folders, const std::string& path) {
  const std::vector<Table> schema = ReadSchema(schemaPath);
  std::map<std::string, std::string> sources;  // the file of each table
  for (const std::string_view folder : engine::Split(folders, ':'))
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
      if (file.path().extension() != ".csv") continue;
      const std::string name = file.path().stem();
      // A file without a table is an error, so a misspelt name can't leave a table empty
      // unnoticed.
      if (std::ranges::find(schema, name, &Table::name) == schema.end())
        throw std::runtime_error("there is no table for " + file.path().string());
      if (!sources.emplace(name, file.path()).second)
        throw std::runtime_error("there are two files for " + name);
    }

  Database database(path);
  // Schema and rows share one transaction, which spares a commit for each row. If something throws
  // before COMMIT, closing the connection rolls everything back.
  database.Run("BEGIN;" + ReadFile(schemaPath));
  for (const Table& table : schema) {
    const auto source = sources.find(table.name);
    if (source == sources.end()) continue;
    const std::vector<Row> rows = FillTable(database, table, source->second);
    // Every table exists since the schema ran, so the languages can be filled here wherever they
    // stand in it.
    if (table.name == "Language")
      for (const Table& language : schema)
        if (language.name.starts_with("Language_")) FillLanguage(database, language, table, rows);
  }
  database.Run("COMMIT");
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 4)
    throw std::runtime_error("usage: varnmark-tables <schema.sql> <folder>[:<folder>...] <database>");
  const std::string path = arguments[3], draft = path + ".new";
  // A draft left by a failed run would already hold tables, and creating them again would fail.
  // Removing a file that isn't there is no error.
  std::filesystem::remove(draft);
  Build(arguments[1], arguments[2], draft);
  // Build has closed the database by now. The old file is replaced only after a complete build, so
  // a failed one leaves it untouched.
  std::filesystem::rename(draft, path);
  return 0;
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
