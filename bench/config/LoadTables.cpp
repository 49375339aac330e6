// Loading the game tables beside SQLite stepping over the same rows and reading every cell.

#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include <filesystem>

#include "Schema.h"
#include "config/LC_DBManager.h"
#include "engine/core/Log.h"
#include "engine/platform/Folders.h"

namespace {

constexpr int rowsOfEach = 2250;  // 200,000 rows in the tables that are loaded

// Owns a database in the temporary folder: written by the constructor from the schema, and deleted
// with its folder by the destructor.
struct Sample {
  Sample() {
    std::filesystem::create_directories(std::filesystem::path(path).parent_path());
    std::filesystem::remove(path);
    sqlite3* database = nullptr;
    sqlite3_open(path.c_str(), &database);
    // One transaction around all tables, as SQLite would otherwise commit to the disk after each
    // statement.
    sqlite3_exec(database, "BEGIN", nullptr, nullptr, nullptr);
    for (const Table& table : schema) {
      std::string columns, cells;
      for (const Column& column : table.columns) {
        columns += (columns.empty() ? "" : ", ") + column.name;
        // The first column holds the row's number, whatever its kind, so that row 1 can be looked
        // up by 1. Other integers are spread below 100,000: row 13 gets 13 * 7919 % 100000 = 2947.
        // Texts are lists of numbers if the length of the column's name is a multiple of 3, else
        // short names.
        cells += cells.empty()            ? "i"
                 : column.kind == "int"   ? ", i * 7919 % 100000"
                 : column.kind == "real"  ? ", i / 8.0"
                 : column.name.size() % 3 ? ", 'icon_' || i"
                                          : ", '1 ' || i || ' 0 250|2 5180001 0 12|3 1010000 5 0'";
      }
      // The recursive query counts i from 1 to rowsOfEach, so a single INSERT fills the table.
      const std::string sql = "CREATE TABLE " + table.name + "(" + columns +
                              "); WITH RECURSIVE n(i) AS (SELECT 1 " +
                              "UNION ALL SELECT i + 1 FROM n WHERE i < " + std::to_string(rowsOfEach) +
                              ") INSERT INTO " + table.name + " SELECT " + cells + " FROM n;";
      if (sqlite3_exec(database, sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) std::abort();
    }
    sqlite3_exec(database, "COMMIT", nullptr, nullptr, nullptr);
    sqlite3_close(database);
    // The engine looks in the sample's folder from here on, so the sample has to exist before the
    // tables are loaded.
    engine::Folders::Set({folder, folder});
  }
  ~Sample() { std::filesystem::remove_all(folder); }

  // Members are initialized in this order, before the constructor's body uses them; the path needs
  // the folder above it.
  const std::vector<Table> schema = ReadSchema(VARNMARK_SCHEMA);
  const std::string folder = std::filesystem::temp_directory_path() / "varnmark-config-bench";
  const std::string path = folder + "/files/PackageAssets/Android/Assets/GameData/GameLogicData.db3";
};

// Written at the first call, then shared by both benchmarks until the program exits.
const Sample& TheSample() {
  static const Sample sample;
  return sample;
}

void LoadAllTables(benchmark::State& state) {
  TheSample();
  for (auto _ : state) {
    state.PauseTiming();  // tables are never freed while the client runs
    // Each iteration gets a new manager, so that Init doesn't meet the tables of the one before.
    LC_DBManager::CreateInstance(std::make_unique<LC_DBManager>());
    state.ResumeTiming();
    LC_DBManager::Instance()->Init(false);
  }
  if (!LC_DBManager::Instance()->m_bInit) state.SkipWithError("not every table could be read");
}

void StepWithSqlite(benchmark::State& state) {
  const Sample& sample = TheSample();
  LC_DBManager::Instance()->Init(false);
  // SQLite should read the same tables as the manager. Two are picked by name, the others by
  // whether the manager has an entry 1, which the sample gives to each table.
  std::vector<const Table*> loaded;
  for (const Table& table : sample.schema)
    if (table.name == "Explore" || table.name == "Language_en" ||
        !LC_DBManager::Instance()->GetEntryPtr("CF_" + table.name, 1).IsNone())
      loaded.push_back(&table);
  // Starts again from 0 in each iteration, so the counter gives the rows of one pass.
  int64_t rows = 0;
  for (auto _ : state) {
    rows = 0;
    sqlite3* database = nullptr;
    // Opening, preparing and closing are timed too. The connection needs no mutex, as a single
    // thread uses it.
    sqlite3_open_v2(sample.path.c_str(), &database, SQLITE_OPEN_READONLY | SQLITE_OPEN_NOMUTEX, nullptr);
    for (const Table* table : loaded) {
      sqlite3_stmt* statement = nullptr;
      sqlite3_prepare_v2(database, ("SELECT * FROM " + table->name).c_str(), -1, &statement, nullptr);
      for (; sqlite3_step(statement) == SQLITE_ROW; ++rows)
        for (size_t i = 0; i < table->columns.size(); ++i) {
          // The first letter tells int and real from the rest, which is read as text.
          // DoNotOptimize keeps the compiler from dropping results that nobody uses.
          const std::string& kind = table->columns[i].kind;
          if (kind[0] == 'i')
            benchmark::DoNotOptimize(sqlite3_column_int(statement, i));
          else if (kind[0] == 'r')
            benchmark::DoNotOptimize(sqlite3_column_double(statement, i));
          else
            benchmark::DoNotOptimize(sqlite3_column_text(statement, i));
        }
      sqlite3_finalize(statement);
    }
    sqlite3_close(database);
  }
  state.counters["rows"] = static_cast<double>(rows);
}

BENCHMARK(StepWithSqlite)->Unit(benchmark::kMillisecond);
BENCHMARK(LoadAllTables)->Unit(benchmark::kMillisecond);

}  // namespace
