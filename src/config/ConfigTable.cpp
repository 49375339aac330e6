#include "config/ConfigTable.h"

#include <cstring>

#include "config/Database.h"
#include "config/LC_DBManager.h"
#include "engine/core/Log.h"

namespace {

template <class T>
void Put(std::byte* field, const T& value) {
  std::memcpy(field, &value, sizeof(T));
}

}  // namespace

void ConfigTable::Init() {
  if (m_bInit) return;
  rows_.Clear();
  const auto reader = LC_DBManager::Instance()->Query(std::string("SELECT * FROM ") + shape_.name);
  if (!reader) return;
  const int columnCount = static_cast<int>(shape_.columns.size());
  if (reader->ColumnCount() < columnCount) {
    engine::Log::Error(std::string("Table ") + shape_.name + " has " + std::to_string(reader->ColumnCount()) +
                       " columns in place of " + std::to_string(columnCount));
    return;
  }

  while (reader->Read()) {
    std::byte* row = rows_.NewRow();
    try {
      for (int i = 0; i < columnCount; ++i) {
        const Column& column = shape_.columns[i];
        std::byte* field = row + column.offset;
        switch (column.kind) {
          case Kind::Integer:
            Put(field, reader->GetInt32(i));
            break;
          case Kind::Real:
            Put(field, reader->GetFloat(i));
            break;
          case Kind::Text:
            Put(field, rows_.KeepText(reader->GetText(i)));
            break;
        }
      }
    } catch (const DatabaseError& error) {
      int32_t id;
      std::memcpy(&id, row, sizeof(id));
      engine::Log::Error(std::string("CF_") + shape_.name + "+DataEntry" + std::to_string(id));
      engine::Log::Error(error.what());
      continue;
    }
    int32_t id;
    std::memcpy(&id, row, sizeof(id));
    rows_.Store(id);
  }
  rows_.Finish();
  m_bInit = true;
}

engine::Value ConfigTable::RowForScripts(int32_t ID) const {
  void* row = rows_.FindRow(ID);
  if (!row) return {};
  return engine::Record{std::shared_ptr<void>(std::shared_ptr<void>(), row), shape_.rowClass};  // never freed
}
