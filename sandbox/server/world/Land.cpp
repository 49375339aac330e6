#include "server/world/Land.h"

#include <algorithm>

#include "engine/platform/Files.h"

using namespace Protocol;

namespace {

// The wilds have at most one entry in each cell of a grid. Its id tells the cell.
constexpr int32_t cellSide = 6, cellsInRow = 165;
constexpr uint64_t firstWildId = 1'000'000'000;
constexpr Area settled = {292, 284, 38, 34};  // around the first home, where all is placed by hand

uint64_t Scrambled(uint64_t number) {
  for (int round = 0; round < 3; ++round) number = (number ^ number >> 29) * 0x9E3779B97F4A7C15 + 1;
  return number >> 16;
}

auto WithId(uint64_t id) {
  return [id](const auto& each) { return each->versionEntry->id == id; };
}

}  // namespace

Land::Land(World& world) : world_(world), kept_(world.Shared<ST_WorldDataEntryList_PB>("entries").dataList) {}

// There is one package.
const WorldMapFile& Land::Map() const {
  static const WorldMapFile map(GamePBSerializer::Decode<ST_WorldMapData_PB>(
      engine::Files::Read(world_.Package() + "/GameData/WorldMapWithoutTiles.bytes")));
  return map;
}

bool Land::IsBlocked(Tile tile) const {
  constexpr int side = WorldMapFile::kBlockSide;
  static const auto chunks = [this] {
    std::map<int64_t, const WorldMapFile::Obstacles*> byId;
    for (const auto& [id, row] : world_.Tables().Table("WorldMapConfig"))
      byId[id] = &Map().ObstaclesOf(row.Text("ResName"));
    return byId;
  }();
  if (tile.x < 0 || tile.y < 0 || tile.x >= Map().Width() || tile.y >= Map().Height()) return true;
  return chunks.at(1 + tile.x / side + tile.y / side * (Map().Width() / side))
      ->At(tile.x % side, tile.y % side);
}

const GameTables::Row& Land::RowOf(int32_t kind, int32_t level) const {
  return world_.Tables().Table("WorldEntryConfig").at(10 * kind + level);
}

WorldEntryType Land::TypeOf(const Info& info) const {
  return static_cast<WorldEntryType>(RowOf(info).Number("EntryType"));
}

// ---------------------------------------------------------------- looking

std::shared_ptr<ST_WorldDataEntry_PB> Land::Wild(uint64_t cell) const {
  if (cell >= cellsInRow * cellsInRow) return nullptr;
  uint64_t dice = Scrambled(cell);
  const auto roll = [&](uint64_t sides) {
    return static_cast<int32_t>(std::exchange(dice, dice / sides) % sides);
  };
  const Tile tile{static_cast<int32_t>(cell % cellsInRow) * cellSide + roll(cellSide - 1),
                  static_cast<int32_t>(cell / cellsInRow) * cellSide + roll(cellSide - 1)};
  if (settled.Overlaps(tile.Square(1)) || IsBlocked(tile)) return nullptr;
  for (const auto& city : Map().Cities())
    if (Area{city->px, city->py, 6, 6}.Grown(3).Overlaps(tile.Square(1))) return nullptr;
  const int32_t choice = roll(9);
  return Make(firstWildId + cell, choice < 6 ? firstMineKind + choice : monsterKind, 1 + roll(3), tile);
}

Land::Entry Land::Find(uint64_t id) const {
  const auto found = std::ranges::find_if(kept_, WithId(id));
  return found != kept_.end() ? *found : id >= firstWildId ? Wild(id - firstWildId) : nullptr;
}

Land::Entry Land::At(Tile tile) const {
  const std::vector<Entry> entries = Within(tile.Square(1));
  return entries.empty() ? nullptr : entries.front();
}

Land::Entry Land::CityOf(uint64_t uid) const {
  for (const auto& entry : kept_)
    if (entry->simpleEntry->uid == uid && entry->simpleEntry->dataEntry->Y == cityKind) return entry;
  return nullptr;
}

std::vector<Land::Entry> Land::Within(const Area& area) const {
  std::vector<Entry> entries;
  const auto offer = [&](const Entry& entry) {
    if (entry && AreaOf(*entry->simpleEntry).Overlaps(area)) entries.push_back(entry);
  };
  for (const auto& entry : kept_)
    if (entry->versionEntry->id < firstWildId) offer(entry);
  const auto cellAt = [](int64_t place) { return std::clamp<int64_t>(place / cellSide, 0, cellsInRow - 1); };
  for (int64_t row = cellAt(area.y); row <= cellAt(area.y + area.height - 1); ++row)
    for (int64_t column = cellAt(area.x); column <= cellAt(area.x + area.width - 1); ++column)
      offer(Find(firstWildId + static_cast<uint64_t>(row * cellsInRow + column)));
  return entries;
}

bool Land::IsFree(const Area& area) const {
  for (int64_t y = area.y; y < area.y + area.height; ++y)
    for (int64_t x = area.x; x < area.x + area.width; ++x)
      if (IsBlocked({static_cast<int32_t>(x), static_cast<int32_t>(y)})) return false;
  return Within(area).empty();
}

// In ever wider rings. The margin is kept from other entries.
Tile Land::FreeNear(Tile wanted, int64_t side, int64_t margin) const {
  for (int32_t ring = 0; ring < Map().Width(); ++ring)
    for (int32_t y = -ring; y <= ring; ++y)
      for (int32_t x = -ring; x <= ring; x += std::abs(y) == ring ? 1 : 2 * ring) {
        const Tile tile{wanted.x + x, wanted.y + y};
        if (IsFree(tile.Square(side)) && Within(tile.Square(side).Grown(margin)).empty()) return tile;
      }
  throw std::runtime_error("the world is full");
}

// ---------------------------------------------------------------- changing

std::shared_ptr<ST_WorldDataEntry_PB> Land::Make(uint64_t id, int32_t kind, int32_t level, Tile tile) const {
  const auto entry = std::make_shared<ST_WorldDataEntry_PB>();
  entry->versionEntry =
      std::make_shared<ST_WorldDataVersion_PB>(ST_WorldDataVersion_PB{.id = id, .version = 1});
  entry->simpleEntry = std::make_shared<Info>();
  entry->simpleEntry->tileId = tile.Id();
  entry->simpleEntry->dataEntry = std::make_shared<ST_Vector4Int_PB>(ST_Vector4Int_PB{.Y = kind, .Z = level});
  if (RowOf(kind, level).Number("MonsterID")) entry->simpleEntry->hp = fullHealth;
  return entry;
}

uint64_t Land::Add(int32_t kind, int32_t level, Tile tile) {
  return kept_.emplace_back(Make(world_.NextId(), kind, level, tile))->versionEntry->id;
}

Land::Info& Land::Change(uint64_t id) {
  const auto found = std::ranges::find_if(kept_, WithId(id));
  ST_WorldDataEntry_PB& entry = found != kept_.end() ? **found : *kept_.emplace_back(Wild(id - firstWildId));
  ++entry.versionEntry->version;
  return *entry.simpleEntry;
}

void Land::Remove(uint64_t id) {
  std::erase_if(kept_, WithId(id));
}
