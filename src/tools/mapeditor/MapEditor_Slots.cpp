/*
 * Carries tile data between the slot objects below a block and that block's slot file. Saving goes
 * from the slots to the file, refreshing from the file to the slots, and other code changes tiles
 * by reading and writing the file's data. Edits in the scene must therefore be saved before that
 * data is read. The last functions convert between a slot's index in its block and its position
 * there.
 */
#include "tools/mapeditor/BlockEntity.h"
#include "tools/mapeditor/MapEditor.h"
#include "tools/mapeditor/MapFiles.h"
#include "tools/mapeditor/SlotEntity.h"

namespace MapEditorNS {

using engine::Ref;
using engine::Transform;
using engine::Vector2;
using Protocol::ST_TileData_PB;

// Blocks without this child have no slots in the scene; saving and refreshing skip them.
static Ref<Transform> SlotsOf(const BlockEntity& block) {
  return block.GetTransform().Child("Slots");
}

MapEditor::WorldMap MapEditor::NewSlotData() const {
  WorldMap data;
  data.worldBorderX = WorldBorderX;
  data.worldBorderY = WorldBorderY;
  return data;
}

std::shared_ptr<MapEditor::WorldMap> MapEditor::readBlockSlotData(const BlockEntity& block) const {
  const std::string path = MapFiles::Instance()->SlotFile(block.Pos);
  if (MapFiles::Instance()->Exists(path)) {
    const auto data = ReadWorldMap(path);
    // Raises levels in the returned data alone; the file changes when a caller writes it back. The
    // 64-bit cast keeps the comparison free of sign conversion.
    for (const auto& tile : data->tileList)
      if (int64_t{tile->resourceLevel} < MinResourceLevel) tile->resourceLevel = MinResourceLevel;
    return data;
  }

  const auto data = std::make_shared<WorldMap>(NewSlotData());
  const auto [column, row] = PosOf(block);
  engine::RecordMemory memory;
  // Blocks count from 1 and tiles from 0: with a side of 30, column 2 covers x from 30 to 59.
  ForeachPos((column - 1) * BlockBorderL, (row - 1) * BlockBorderL, column * BlockBorderL - 1,
             row * BlockBorderL - 1, [&](int x, int y) {
               ST_TileData_PB& tile = *data->tileList.emplace_back(memory.Make<ST_TileData_PB>());
               tile.px = x;
               tile.py = y;
               tile.isAvaliable = true;
               tile.resourceLevel = 1;
             });
  // Stored at once, so the next read finds a file instead of making the defaults again.
  writeBlockSlotData(block, *data);
  return data;
}

void MapEditor::writeBlockSlotData(const BlockEntity& block, const WorldMap& mapDataPB) {
  MapFiles::Instance()->Write(MapFiles::Instance()->SlotFile(block.Pos), SerializeProtocol(mapDataPB));
}

void MapEditor::SaveSlotByBlock(const BlockEntity& block) const {
  const Ref<Transform> slots = SlotsOf(block);
  if (!slots) return;
  // Starts from an empty list: the new file holds just the slots found here and isn't merged with
  // the old one.
  WorldMap data = NewSlotData();
  for (const Transform* child : slots->Children()) {
    const Ref<SlotEntity> slot = child->Get<SlotEntity>();
    if (!slot) continue;
    // Raises the slot itself too, so that scene and file agree.
    slot->ResourceLevel = std::max(slot->ResourceLevel, MinResourceLevel);
    data.tileList.push_back(slot->ToPB());
  }
  writeBlockSlotData(block, data);
}

void MapEditor::refreshSlotByBlock(const BlockEntity& block) const {
  const Ref<Transform> slots = SlotsOf(block);
  if (!slots) return;
  const auto data = readBlockSlotData(block);
  for (const Ref<SlotEntity>& slot : slots->Owner()->GetAllBelow<SlotEntity>()) {
    const auto tile = std::ranges::find_if(data->tileList, [&](const auto& each) {
      // Compared as 64-bit numbers, so a negative slot position can't equal a large unsigned one.
      // Slots without a tile keep their state.
      return int64_t{each->px} == slot->Px && int64_t{each->py} == slot->Py;
    });
    if (tile != data->tileList.end()) slot->ReadPB(**tile);
  }
}

void MapEditor::SaveAndRemoveSlotByBlock(const BlockEntity& block) const {
  // Has to come first, since edits held by the slots are gone once they are destroyed.
  SaveSlotByBlock(block);
  if (const Ref<Transform> slots = SlotsOf(block)) DestroyRecursivelyImmediate(slots);
}

void MapEditor::SaveAllSlot() const {
  for (const Ref<BlockEntity>& block : Blocks()) SaveSlotByBlock(*block);
}

const MapEditor::WorldMap& MapEditor::TheWorldMapData() {
  // Read once and kept; later changes to the file don't show here while the pointer is set.
  if (!theWorldMapData) theWorldMapData = ReadWorldMap(MapFiles::Instance()->WholeMapSlotFile());
  return *theWorldMapData;
}

// With a side of 30, slot 65 is at (2, 5): x is the quotient and y the remainder.
Vector2 MapEditor::slotIndex2DecoPos(int slot) const {
  return {float(slot / BlockBorderL), float(slot % BlockBorderL)};
}

// The reverse: (2, 5) gives 2 * 30 + 5 = 65. Wants whole numbers, as the sum is cut only at the
// end: an x of 2.5 would add 15.
int MapEditor::decoPos2SlotIndex(Vector2 decoPos) const {
  return static_cast<int>(decoPos.x * BlockBorderL + decoPos.y);
}

std::vector<int> MapEditor::decPosBorder2SlotIndexArr(Vector2 decoPos, Vector2 decoBorder) const {
  std::vector<int> indexes;
  // Offsets start at 1, so decoPos lies one step before the first covered cell. With a side of 30,
  // (2, 5) and a border of (2, 1) give (3, 6) and (4, 6), which are 96 and 126.
  for (int dy = 1; dy <= decoBorder.y; ++dy)
    for (int dx = 1; dx <= decoBorder.x; ++dx)
      indexes.push_back(decoPos2SlotIndex(decoPos + Vector2{float(dx), float(dy)}));
  return indexes;
}

}  // namespace MapEditorNS
