#pragma once

#include <memory>
#include <vector>

#include "protocol/World.h"
#include "protocol/WorldMapFile.h"
#include "server/Area.h"
#include "server/World.h"

struct Tile {
  int32_t x, y;

  static Tile Of(int32_t id) { return {(id & 0xFFFFF) % 1000, (id & 0xFFFFF) / 1000}; }
  int32_t Id(int32_t server = 1) const { return x + 1000 * y + (server << 20); }
  Area Square(int64_t side) const { return {x, y, side, side}; }
};

// The entries of the shared world. Mines and monsters of the wilds follow from their place alone, and are
// only kept once they have changed.
class Land {
 public:
  using Info = Protocol::ST_WorldDataSimpleInfo_PB;
  using Entry = std::shared_ptr<const Protocol::ST_WorldDataEntry_PB>;

  // Of the table WorldEntryConfig.
  static constexpr int32_t cityKind = 100001, firstMineKind = 200001, monsterKind = 300001,
                           stationKind = 600001;
  static constexpr uint64_t fullHealth = 10000;
  static constexpr Tile firstHome{310, 300};

  explicit Land(World& world);

  const WorldMapFile& Map() const;
  const GameTables::Row& RowOf(int32_t kind, int32_t level) const;
  const GameTables::Row& RowOf(const Info& info) const { return RowOf(info.dataEntry->Y, info.dataEntry->Z); }
  Protocol::WorldEntryType TypeOf(const Info& info) const;
  Area AreaOf(const Info& info) const { return Tile::Of(info.tileId).Square(RowOf(info).Number("Width")); }

  // ---- Looking. Null where there is none.
  Entry Find(uint64_t id) const;
  Entry At(Tile tile) const;
  Entry CityOf(uint64_t uid) const;
  std::vector<Entry> Within(const Area& area) const;
  const std::vector<std::shared_ptr<Protocol::ST_WorldDataEntry_PB>>& Kept() const { return kept_; }

  bool IsFree(const Area& area) const;  // of entries and obstacles, and within the world
  Tile FreeNear(Tile wanted, int64_t side, int64_t margin = 0) const;

  // ---- Changing
  uint64_t Add(int32_t kind, int32_t level, Tile tile);
  Info& Change(uint64_t id);  // raises its version
  void Remove(uint64_t id);

 private:
  std::shared_ptr<Protocol::ST_WorldDataEntry_PB> Make(uint64_t id, int32_t kind, int32_t level,
                                                       Tile tile) const;
  std::shared_ptr<Protocol::ST_WorldDataEntry_PB> Wild(uint64_t cell) const;
  bool IsBlocked(Tile tile) const;

  World& world_;
  std::vector<std::shared_ptr<Protocol::ST_WorldDataEntry_PB>>& kept_;
};
