#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

// The game's tables as the servers read them. They have a reader of their own, because in tests the client's
// tables come and go in the same process.
class GameTables {
 public:
  class Row {
   public:
    // A column that the table lacks throws.
    const std::string& Text(const std::string& column) const;
    int64_t Number(const std::string& column) const;  // its whole part; 0 for a cell that is none
    // "1 1 0 10|1 2 0 5" is two lists of four.
    std::vector<std::vector<int64_t>> Lists(const std::string& column) const;

   private:
    friend class GameTables;
    std::map<std::string, std::string> cells_;
  };
  using Rows = std::map<int64_t, Row>;  // by id

  explicit GameTables(std::string file) : file_(std::move(file)) {}

  // Read at first use. A table that isn't there throws.
  const Rows& Table(const std::string& name);
  const Row* Find(const std::string& table, int64_t id);  // null when there is none

 private:
  std::string file_;
  std::map<std::string, Rows> tables_;
};
