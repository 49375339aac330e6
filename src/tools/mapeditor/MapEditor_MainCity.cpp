/*
 * Keeps the main city's cells as SlotEntity objects below SlotFolder, and saves and loads them.
 * The objects themselves hold the marks: saving walks over them, and loading replaces them. The
 * file has the two side lengths and two lists of marked cells, so a cell in neither list loads as
 * free and reachable. Cells have to be created or loaded before MarkMainCitySlots finds something
 * to mark.
 */
#include "engine/assets/Resources.h"
#include "engine/codecs/Text.h"
#include "engine/core/Log.h"
#include "protocol/CityGrid.h"
#include "tools/mapeditor/MapEditor.h"
#include "tools/mapeditor/MapFiles.h"
#include "tools/mapeditor/SlotEntity.h"

namespace MapEditorNS {

using engine::Concat;
using engine::Log;
using engine::SceneObject;
using Protocol::ST_MapData_PB;
using Protocol::ST_Vector2Int_PB;

static const SceneObject& SlotTemplate() {
  const auto slot = engine::Resources::Load<SlotEntity>("MapEditor/Slot");
  if (!slot) throw std::runtime_error("the resources have no slot MapEditor/Slot");
  return *slot->Owner();
}

// The 64-bit parameters hold any 32-bit size, signed or not, so a huge one from a file can't wrap
// around and pass. Zero is accepted.
static void CheckGridSize(int64_t columns, int64_t rows) {
  if (columns < 0 || rows < 0 || columns > CityGrid::kMaxSide || rows > CityGrid::kMaxSide)
    throw std::runtime_error(Concat("the main city can't have ", columns, " by ", rows, " cells"));
}

SlotEntity& MapEditor::AddMainCitySlot(const SceneObject& slotTemplate, int x, int y) {
  SlotEntity& slot =
      *SceneObject::Copy(slotTemplate, &Required(SlotFolder, "SlotFolder").GetTransform()).Get<SlotEntity>();
  slot.Px = x;
  slot.Py = y;
  slot.SlotW = slot.SlotH = 2;
  return slot;
}

// Children without a SlotEntity are left out.
std::vector<SlotEntity*> MapEditor::MainCitySlots() const {
  std::vector<SlotEntity*> slots;
  for (const engine::Transform* child : Required(SlotFolder, "SlotFolder").GetTransform().Children())
    if (const auto slot = child->Get<SlotEntity>()) slots.push_back(slot);
  return slots;
}

// Adds to what SlotFolder already holds, so clearMainCitySlot has to run first where a fresh grid
// is wanted.
void MapEditor::createMainCitySlot() {
  CheckGridSize(MainCityBorderBorderX, MainCityBorderBorderY);
  const SceneObject& slotTemplate = SlotTemplate();
  // The bounds are inclusive: a side of 40 cells runs from 0 to 39.
  ForeachPos(0, 0, MainCityBorderBorderX - 1, MainCityBorderBorderY - 1,
             [&](int x, int y) { AddMainCitySlot(slotTemplate, x, y); });
}

void MapEditor::clearMainCitySlot() {
  DestroyChildren(Required(SlotFolder, "SlotFolder"));
}

void MapEditor::refreshMainCitySlot() {
  for (SlotEntity* slot : MainCitySlots()) slot->RefreshView();
}

void MapEditor::MarkMainCitySlots(int x, int y, int width, int height, Mark mark) {
  const engine::Rect area{float(x), float(y), float(width), float(height)};
  bool isAnyMarked = false;
  for (SlotEntity* slot : MainCitySlots()) {
    if (!area.Contains({float(slot->Px), float(slot->Py)})) continue;
    isAnyMarked = true;
    // The two flags are independent. Free clears both marks, Obstacle leaves isUnreachable as it
    // was, and Unreachable leaves isAvaliable as it was, so a cell can carry both marks.
    if (mark != Mark::Unreachable) slot->isAvaliable = mark == Mark::Free;
    if (mark != Mark::Obstacle) slot->isUnreachable = mark == Mark::Unreachable;
    slot->RefreshColor();
  }
  // An area that lies partly outside the grid still marks the cells it covers; it is an error only
  // if it covers none.
  if (!isAnyMarked)
    throw std::runtime_error("no cell lies there; createMainCitySlot or loadMainCitySlot makes them");
}

void MapEditor::saveMainCitySlot() const {
  ST_MapData_PB data;
  data.cityBorderX = MainCityBorderBorderX;
  data.cityBorderY = MainCityBorderBorderY;
  for (const SlotEntity* slot : MainCitySlots()) {
    const auto cell = std::make_shared<ST_Vector2Int_PB>();
    cell->X = slot->Px;
    cell->Y = slot->Py;
    // A cell with both marks goes into both lists, which then share one record.
    if (!slot->isAvaliable) data.obstacleList.push_back(cell);
    if (slot->isUnreachable) data.unreachableList.push_back(cell);
  }
  MapFiles& files = *MapFiles::Instance();
  // Serialized once, so the backup and the main file get the same bytes.
  const std::string bytes = SerializeProtocol(data);
  files.Write(files.MainCityBackup(), bytes);
  files.Write(files.MainCityFile(), bytes);
  Log::Info("主城阻挡文件已保存到: " + files.MainCityFile());
}

void MapEditor::loadMainCitySlot() {
  const MapFiles& files = *MapFiles::Instance();
  const std::string path = files.MainCityFile();
  Log::Info("准备读取主城阻挡文件: " + path);
  if (!files.Exists(path)) throw std::runtime_error("未找到:" + path);
  // Reading, parsing, the size check and the template lookup come before the old cells are
  // cleared, so a bad file leaves the grid as it is.
  const auto data = DeserializeProtocol<ST_MapData_PB>(files.Read(path));
  CheckGridSize(data->cityBorderX, data->cityBorderY);
  const SceneObject& slotTemplate = SlotTemplate();
  // Sets make the lookup for each cell cheap, and a cell listed twice counts once.
  const auto cellsOf = [](const std::vector<std::shared_ptr<ST_Vector2Int_PB>>& list) {
    std::set<Tile> cells;
    for (const auto& cell : list) cells.emplace(cell->X, cell->Y);
    return cells;
  };
  const std::set<Tile> obstacles = cellsOf(data->obstacleList), unreachable = cellsOf(data->unreachableList);

  clearMainCitySlot();
  // The grid takes over the file's size, which the next save then writes again.
  MainCityBorderBorderX = data->cityBorderX;
  MainCityBorderBorderY = data->cityBorderY;
  ForeachPos(0, 0, MainCityBorderBorderX - 1, MainCityBorderBorderY - 1, [&](int x, int y) {
    SlotEntity& slot = AddMainCitySlot(slotTemplate, x, y);
    slot.isAvaliable = !obstacles.contains({x, y});
    slot.isUnreachable = unreachable.contains({x, y});
    slot.RefreshColor();
  });
}

}  // namespace MapEditorNS
