#include <array>
#include <cstdlib>
#include <utility>

#include "config/ConfigRows.h"
#include "config/Tables.h"
#include "engine/core/Class.h"

namespace {

using engine::Call;

// The cells of all rows are read and written by a few functions, one for each kind and place in the row. With
// functions of its own for each of the 1,256 columns this file would take a minute to compile.
struct Access {
  void (*read)(void* row, Call& call);
  void (*write)(void* row, Call& call);
};

void Read(const int32_t& cell, Call& call) {
  call.GiveInt(cell);
}
void Read(const float& cell, Call& call) {
  call.GiveNumber(cell);
}
void Read(const std::string_view& cell, Call& call) {
  call.GiveText(cell);
}
void Write(int32_t& cell, Call& call) {
  cell = call.Int(0);
}
void Write(float& cell, Call& call) {
  cell = static_cast<float>(call.Number(0));
}
void Write(std::string_view& cell, Call& call) {
  cell = engine::detail::KeepText(call.Text(0));
}

template <class V, size_t offset>
V& Cell(void* row) {
  return *reinterpret_cast<V*>(static_cast<std::byte*>(row) + offset);
}

template <class V, size_t... place>
constexpr std::array<Access, sizeof...(place)> AccessByPlace(std::index_sequence<place...>) {
  return {Access{[](void* row, Call& call) { Read(Cell<V, place * alignof(V)>(row), call); },
                 [](void* row, Call& call) { Write(Cell<V, place * alignof(V)>(row), call); }}...};
}

constexpr size_t longestRow = 1024;

template <class V>
const Access& AccessTo(const ConfigTable::Column& column) {
  static constexpr auto access = AccessByPlace<V>(std::make_index_sequence<longestRow / alignof(V)>());
  return access[column.offset / alignof(V)];
}

const Access& AccessOf(const ConfigTable::Column& column) {
  switch (column.kind) {
    case ConfigTable::Kind::Integer:
      return AccessTo<int32_t>(column);
    case ConfigTable::Kind::Real:
      return AccessTo<float>(column);
    default:
      return AccessTo<std::string_view>(column);
  }
}

// All zeros: every number is 0 and every text empty.
engine::Value MakeRow(size_t size, const engine::ClassInfo* type) {
  return engine::Record{std::shared_ptr<void>(std::calloc(1, size), std::free), type};
}
template <class Row>
engine::Value New() {
  return MakeRow(sizeof(Row), engine::classOf<Row>);
}

template <class... Table>
void RegisterRows(std::tuple<Table*...>*) {
  (engine::Register<typename Table::DataEntry>("CF_" + std::string(Table::shape.name) + ".DataEntry"), ...);
}

}  // namespace

// Of the rows of every table.
template <class Row>
requires std::same_as<typename Row::Table::DataEntry, Row>
void Describe(engine::Class<Row>& type) {
  static_assert(sizeof(Row) <= longestRow);
  type.Scriptable().template Static<&New<Row>>("New");
  for (const ConfigTable::Column& column : Row::Table::shape.columns) {
    const Access& access = AccessOf(column);
    type.Field(column.name, {access.read}, {access.write});
  }
}

void RegisterConfigRows() {
  RegisterRows(static_cast<AllTables*>(nullptr));
}
