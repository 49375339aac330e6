/*
 * Fills the editor's scene from text inputs. Chunk rows come either from a tab-separated text or
 * from a Lua table, and both ways end in ReplaceBlocks, which turns them into block objects. A
 * comma-separated table gives existing cities their IDs, matched by name. The chunk readers gather
 * all rows before they hand them over, so a row that fails to parse leaves the old blocks
 * standing.
 */
#include "engine/codecs/Gbk.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "engine/lua/Lua.h"
#include "tools/mapeditor/BlockEntity.h"
#include "tools/mapeditor/CityEntity.h"
#include "tools/mapeditor/MapEditor.h"
#include "tools/mapeditor/MapFiles.h"

namespace MapEditorNS {

using engine::Concat;
using engine::Log;
using engine::ParseNumber;

// Hands over the fields of each line from the given one on, and adds the place to what that throws.
static void ForEachLine(const std::string& path, std::string_view text, int firstLine, char separator,
                        const std::function<void(const std::vector<std::string_view>&)>& read) {
  // Skipped lines are counted too, so the number in an error is the line's place in the file, from
  // 1.
  int number = 0;
  for (std::string_view line : engine::Split(text, '\n')) {
    if (++number < firstLine) continue;
    // Splitting at '\n' leaves the '\r' of Windows line ends, which would stick to the last field.
    if (line.ends_with('\r')) line.remove_suffix(1);
    try {
      read(engine::Split(line, separator));
    } catch (const std::exception& error) {
      throw std::runtime_error(Concat(path, ':', number, ": ", error.what()));
    }
  }
}

// The old blocks go only once all rows are known to be good.
void MapEditor::ReplaceBlocks(std::vector<WorldData> rows) {
  std::vector<WorldData> blocks;
  for (WorldData& row : rows) {
    const auto pos = PosOfDescript(row.Descript);
    // Blocks count from 1 up to and including the world border; other rows are dropped with a
    // warning.
    if (!pos || pos->x < 1 || pos->y < 1 || pos->x > WorldBorderX || pos->y > WorldBorderY) {
      Log::Warning(Concat("Chunk ", row.ID, " names no block of the world: ", row.Descript));
      continue;
    }
    row.Pos = *pos;
    blocks.push_back(std::move(row));
  }

  ClearBlock();
  for (WorldData& data : blocks) {
    constexpr float chunkSide = 15;
    engine::SceneObject& object = engine::SceneObject::New(data.Descript, &BlockFolder->GetTransform());
    // Block (3, 2) goes to (2, 0, 1) * 15 = (30, 0, 15).
    object.GetTransform().SetPosition(engine::Vector3(data.Pos.x - 1, 0, data.Pos.y - 1) * chunkSide);
    // The move comes last because the name and the position are read from data before it.
    object.Add<BlockEntity>().ReadWorldData(std::move(data));
  }
}

void MapEditor::ReadMapTxt() {
  const std::string path = MapFiles::Instance()->BlockText(), text = MapFiles::Instance()->Read(path);
  constexpr int headerLines = 5;
  std::vector<WorldData> rows;
  ForEachLine(path, text, headerLines + 1, '\t', [&](const std::vector<std::string_view>& fields) {
    // Short lines, such as an empty one at the end, are passed over; the fifth field may be
    // absent.
    if (fields.size() < 4) return;
    rows.push_back({ParseNumber<int>(fields[0]), std::string(fields[1]), std::string(fields[2]),
                    ParseNumber<float>(fields[3]), std::string(fields.size() > 4 ? fields[4] : "")});
  });
  ReplaceBlocks(std::move(rows));
  Log::Info(text);
}

void MapEditor::ReadWorldMapConfigLuaTable() {
  // Of rows with the same id the last one counts, in the place of the first, as in the game.
  std::vector<WorldData> rows;
  std::map<int, size_t> places;
  for (WorldData& row : ReadChunkTable()) {
    // With the IDs 7, 9, 7 the third row finds place 0 and overwrites it, so the result is 7, 9.
    const auto [place, isNew] = places.emplace(row.ID, rows.size());
    (isNew ? rows.emplace_back() : rows[place->second]) = std::move(row);
  }
  ReplaceBlocks(std::move(rows));
}

void MapEditor::readCityID() {
  const std::string path = MapFiles::Instance()->WorldEntryTable();
  // Converted before the split, so that the names compare equal to the UTF-8 text in CityName.
  const std::string text = getGBKString(MapFiles::Instance()->Read(path));
  const auto cities = Cities();
  ForEachLine(path, text, 1, ',', [&](const std::vector<std::string_view>& fields) {
    if (fields.size() < 4) return;
    const auto city =
        std::ranges::find_if(cities, [&](const auto& each) { return each->CityName == fields[3]; });
    // The ID is parsed only once a city matches, so a heading line is merely logged.
    if (city == cities.end())
      Log::Info(Concat("未找到城市:", fields[3]));
    else
      (*city)->CityID = ParseNumber<int>(fields[1]);
  });
}

std::unique_ptr<engine::Lua> MapEditor::ReadLuaTable(const std::string& luaFilePath,
                                                     const FieldCallback& callback) {
  // Keys may be numbers or strings; as text both can go through ParseNumber.
  const auto textOf = [](const engine::Value& key) {
    return key.IsNumber() ? engine::ToText(key.Number()) : key.Text();
  };
  auto lua = std::make_unique<engine::Lua>();
  const engine::LuaTable table(lua->RunText(MapFiles::Instance()->Read(luaFilePath), luaFilePath));
  for (const auto& [key, row] : table.Table("data").Pairs()) {
    const int id = ParseNumber<int>(textOf(key));
    for (const auto& [field, value] : engine::LuaTable(row).Pairs()) callback(id, textOf(field), value);
  }
  // The state would end with this call if it were not handed to the caller.
  return lua;
}

std::string MapEditor::getGBKString(std::string_view byteArr) {
  return engine::GbkToUtf8(byteArr);
}

// The detour through GBK leaves a text that GBK is able to express.
std::string MapEditor::gbk_utf8(std::string_view text) {
  return engine::GbkToUtf8(engine::Utf8ToGbk(text));
}

}  // namespace MapEditorNS
